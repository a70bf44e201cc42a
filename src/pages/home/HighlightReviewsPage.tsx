import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { VideoType } from '../../common/enums.ts';
import { logger } from '../../common/logger.ts';
import type { VideoListItemData } from '../../models/content.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import { useSize } from '../../ui/useSize.ts';
import styles from './HighlightReviewsPage.module.css';
import { VideoCard } from './VideoLogo.tsx';

/** All highlights, two in a row. */
export default function HighlightReviewsPage() {
  const view = useView();
  const [videos, setVideos] = useState<VideoListItemData[]>();
  const [box, { width }] = useSize();
  const load = async () => setVideos(await HttpApi.getVideoList(1, 999, VideoType.highlightReviews));
  useFirstFrame(async () => {
    await userRequest(view, load, {
      onError(e) {
        logger.error('_getVideoList err: ', e);
        return true;
      },
    });
    setVideos((known) => known ?? []);
  });

  const pairs = videos?.flatMap((video, i) => (i % 2 ? [] : [[video, videos[i + 1]]]));
  const cell = (width - 30) / 2;
  return (
    <KtScaffold appBar={<KtAppBar title="精彩回顾" />}>
      <div ref={box} className={styles.page}>
        <KtPaging
          dataList={pairs}
          onRefresh={load}
          itemBuilder={(pair) => (
            <div className={styles.pair}>
              {pair.map(
                (video) =>
                  video && <VideoCard key={video.id} video={video} width={cell} height={(cell * 9) / 16} isFramed />,
              )}
            </div>
          )}
        />
      </div>
    </KtScaffold>
  );
}
