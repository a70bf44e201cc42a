import { HttpApi } from '../../api/http_api.ts';
import { VideoType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from '../shared/lists.module.css';
import { VideoStrip } from '../shared/VideoLogo.tsx';
import { ItemViewByTeachingVideos } from './ItemViewByTeachingVideos.tsx';

/** The lessons, below a few highlights. */
export default function VideoTeachPage() {
  const view = useView();
  const { data: highlights = [] } = useLoaded(() => HttpApi.getVideoList(1, 5, VideoType.highlightReviews));
  const top = (
    <div className={styles.top}>
      {highlights.length > 0 && (
        <section>
          <KtTitle
            title="精彩回顾"
            needDefaultRightSlot
            onTapByRight={() => void KtRouter.goHighlightReviewsPage(view)}
          />
          <VideoStrip videos={highlights} />
        </section>
      )}
      <KtTitle title="视频教学" />
    </div>
  );
  return (
    <KtScaffold appBar={<KtAppBar title="视频" />}>
      <div className={styles.content}>
        <KtListView
          query={(page, pageSize) => HttpApi.getVideoList(page, pageSize, VideoType.teachingVideos)}
          itemBuilder={(video) => (
            <ItemViewByTeachingVideos video={video} onOpen={(id) => void KtRouter.goVideoDetailPage(view, id)} />
          )}
          innerTop={top}
          innerPaddingTop={16.67}
        />
      </div>
    </KtScaffold>
  );
}
