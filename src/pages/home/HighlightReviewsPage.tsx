/*
 * Loads the highlight videos in a single request, groups them in pairs and gives each pair to the
 * paging list as one item. The measured width of the page sets the size of the cards.
 */
import { HttpApi } from '../../api/http_api.ts';
import { VideoType } from '../../common/enums.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtPaging } from '../../ui/display/KtPaging.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { keyOf } from '../../ui/keys.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import { useSize } from '../../ui/useSize.ts';
import { VideoCard } from '../shared/VideoLogo.tsx';
import styles from './HighlightReviewsPage.module.css';

/** All highlights, two in a row. */
export default function HighlightReviewsPage() {
  const [box, { width }] = useSize();
  const videos = useLoaded(() => HttpApi.getVideoList(1, 999, VideoType.highlightReviews), { overlay: true });
  // Each even index opens a pair and each odd one adds nothing. Five videos give [0, 1], [2, 3]
  // and [4, undefined], and the gap is skipped when drawing. The double brackets are needed
  // because flatMap removes one level.
  const pairs = videos.rows?.flatMap((video, i, all) => (i % 2 ? [] : [[video, all[i + 1]]]));
  // Takes 30 off for the space around the cards and halves the rest. A width of 390 gives cards of
  // 180 by 101.25, in the ratio 16 to 9.
  const cell = (width - 30) / 2;
  return (
    <KtScaffold appBar={<KtAppBar title="精彩回顾" />}>
      <div ref={box} className={styles.page}>
        <KtPaging
          dataList={pairs}
          onRefresh={videos.load}
          itemBuilder={(pair, index) => (
            <div className={styles.pair} style={{ paddingTop: index ? undefined : 10 }}>
              {pair.map(
                (video) =>
                  video && (
                    <VideoCard key={keyOf(video)} video={video} width={cell} height={(cell * 9) / 16} isFramed />
                  ),
              )}
            </div>
          )}
        />
      </div>
    </KtScaffold>
  );
}
