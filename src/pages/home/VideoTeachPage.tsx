/*
 * Shows a list of lessons that loads page by page, with a short section of highlights on top. The
 * two ask separately and for different types of video. The highlights are asked for once as a
 * fixed first page, and the rest of them is on a page of their own.
 */
import { HttpApi } from '../../api/http_api.ts';
import { VideoType } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import styles from '../shared/lists.module.css';
import { VideoSection } from '../shared/VideoLogo.tsx';
import { ItemViewByTeachingVideos } from './ItemViewByTeachingVideos.tsx';

/** The lessons, below a few highlights. */
export default function VideoTeachPage() {
  // Handed to the list view as its inner top. The section asks for page 1 with 5 videos, and its
  // onMore leads to the full list. The last title is the heading of the lessons below.
  const top = (
    <div className={styles.top}>
      <VideoSection
        title="精彩回顾"
        ask={() => HttpApi.getVideoList(1, 5, VideoType.highlightReviews)}
        onMore={() => void KtRouter.goHighlightReviewsPage()}
      />
      <KtTitle title="视频教学" />
    </div>
  );
  // A tapped lesson opens the detail page, whereas the same row on the detail page swaps the video
  // in place.
  return (
    <KtScaffold appBar={<KtAppBar title="视频" />}>
      <div className={styles.content}>
        <KtListView
          query={(page, pageSize) => HttpApi.getVideoList(page, pageSize, VideoType.teachingVideos)}
          itemBuilder={(video) => (
            <ItemViewByTeachingVideos video={video} onOpen={(id) => void KtRouter.goVideoDetailPage(id)} />
          )}
          innerTop={top}
          innerPaddingTop={16.67}
        />
      </div>
    </KtScaffold>
  );
}
