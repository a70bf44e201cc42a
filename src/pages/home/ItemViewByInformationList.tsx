import { KtTimeUtil } from '../../common/time.ts';
import type { GetNewsListData } from '../../models/content.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './lists.module.css';
import { goToWebPage } from './web_page.ts';

/** An article in a list. A tap opens it. */
export function ItemViewByInformationList({ article }: { article: GetNewsListData }) {
  const view = useView();
  const { title, tag, start_time, image, html_url } = article;
  return (
    <KtGestureDetector className={styles.row} onTap={() => goToWebPage(view, html_url, article)}>
      <span className={styles.words}>
        <KtText fontSize={14} color="var(--text)" lineHeight={1.45} maxLines={2}>
          {title}
        </KtText>
        <span className={styles.line}>
          {tag && (
            <KtText fontSize={11.33} color={tag.includes('官方') ? 'var(--gold)' : '#5c77a8'}>
              {tag}
            </KtText>
          )}
          <KtText fontSize={11.33} color="var(--text-dim)">
            {KtTimeUtil.timeFormat(start_time ?? 0, 'yyyy-MM-dd')}
          </KtText>
        </span>
      </span>
      <KtImage src={image} width={112} height={70} borderRadius={6} />
    </KtGestureDetector>
  );
}
