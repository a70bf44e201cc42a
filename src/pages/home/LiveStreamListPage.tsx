/*
 * Lists the live streams page by page, each with its picture, title and memo. The request function
 * goes to the list view as it is, which calls it with the page and the page size.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { CardWords, ListCard } from '../../ui/display/ListCard.tsx';
import styles from '../shared/lists.module.css';

/** What is on the air, to look up: the streams are watched elsewhere. */
export default function LiveStreamListPage() {
  // The cards get no onTap, unlike those of the news and the videos, so a row leads nowhere. A
  // query that needs more than page and page size would have to be wrapped in a function here.
  return (
    <KtScaffold appBar={<KtAppBar title="视频直播" />}>
      <div className={styles.content}>
        <KtListView
          query={HttpApi.getLiveStreamList}
          innerPaddingTop={10}
          itemBuilder={({ image, title, memo }) => (
            <ListCard>
              <KtImage src={image} width={124} height={70} borderRadius={6} />
              <CardWords title={title} color="#fff" fontWeight={700}>
                <KtText fontSize="small" color="var(--text-dim)">
                  {memo}
                </KtText>
              </CardWords>
            </ListCard>
          )}
        />
      </div>
    </KtScaffold>
  );
}
