/*
 * Draws one article as a card with its words on the left and its picture on the right. A tap hands
 * the address and the whole article to goToWebPage.
 */
import { KtTimeUtil } from '../../common/time.ts';
import type { GetNewsListData } from '../../models/content.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { CardWords, ListCard } from '../../ui/display/ListCard.tsx';
import styles from '../shared/lists.module.css';
import { goToWebPage } from './web_page.ts';

/** An article in a list. A tap opens it. */
export function ItemViewByInformationList({ article }: { article: GetNewsListData }) {
  // An article without a tag shows just its date. The tag's colour depends on a part of its text:
  // whatever contains 官方 is gold, so 官方公告 is gold as well, and other tags are blue-grey.
  const { title, tag, start_time, image, html_url } = article;
  return (
    <ListCard onTap={() => goToWebPage(html_url, article)}>
      <CardWords title={title}>
        <span className={styles.line}>
          {tag && (
            <KtText fontSize="small" color={tag.includes('官方') ? 'var(--gold)' : '#5c77a8'}>
              {tag}
            </KtText>
          )}
          <KtText fontSize="small" color="var(--text-dim)">
            {KtTimeUtil.timeFormat(start_time ?? 0, 'yyyy-MM-dd')}
          </KtText>
        </span>
      </CardWords>
      <KtImage src={image} width={112} height={70} borderRadius={6} />
    </ListCard>
  );
}
