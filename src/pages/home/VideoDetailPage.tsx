/*
 * Plays one video above a list of recommended ones. The id from the route is the first choice, and
 * a tap in the list replaces the choice in the state instead of pushing another page. Each choice
 * loads its detail, which feeds both the player and the facts at the top of the list. The list
 * itself doesn't depend on the choice.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { VideoType } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { VideoDetailData } from '../../models/content.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtVideo } from '../../ui/media/KtVideo.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { ItemViewByTeachingVideos } from './ItemViewByTeachingVideos.tsx';
import styles from './VideoDetailPage.module.css';

/** Plays a video. One that is chosen below takes its place, and back leads to where the first was opened. */
export default function VideoDetailPage({ extra }: { extra: Extra<'/video-detail-page'> }) {
  // Each choice asks, also one of the same video: its answer may have been lost.
  const [chosen, choose] = useState({ id: extra });
  // The key is the object, not the id in it. A tap makes a new object, so choosing video 7 twice
  // gives two different keys. With the bare number in the state, React would see the same value
  // and the second tap would do nothing.
  const { data: detail } = useLoaded(() => HttpApi.getVideoDetail(chosen.id), { key: chosen, overlay: true });
  return (
    <KtScaffold appBar={<KtAppBar title="视频详情" />}>
      <div className={styles.page}>
        <KtVideo url={detail?.video ?? ''} />
        <div className={styles.list}>
          <KtListView
            query={(page, pageSize) => HttpApi.getVideoList(page, pageSize, VideoType.recommendedForYou)}
            itemBuilder={(video) => <ItemViewByTeachingVideos video={video} onOpen={(id) => choose({ id })} />}
            innerTop={<VideoInfo detail={detail} />}
          />
        </div>
      </div>
    </KtScaffold>
  );
}

/**
 * Also drawn before there is a detail: then it shows a view count of 0 and leaves out title,
 * speaker, date, tags and memo. The date is compared with null because a start_time of 0 is a
 * value too. Boolean around the number of tags matters: for an empty array the bare length would
 * be 0, and React prints a 0 that stands before &&. The heading at the end belongs to the list
 * that follows, as this block is the inner top of that list.
 */
const VideoInfo = ({ detail }: { detail?: VideoDetailData }) => (
  <div className={styles.info}>
    {detail?.title && (
      <KtText fontSize="title" fontWeight={600} maxLines={3} lineHeight={1.4}>
        {detail.title}
      </KtText>
    )}
    <div className={styles.facts}>
      {detail?.speaker && (
        <KtText fontSize="small" color="var(--text-dim)" marginRight={8}>
          主讲人：{detail.speaker}
        </KtText>
      )}
      <img src="assets/images/main/homepage/icon_view_grey.png" alt="" width={14} height={14} />
      <KtText fontSize="small" color="var(--text-dim)">
        {detail?.view_count ?? 0}
      </KtText>
      {detail?.start_time != null && (
        <KtText fontSize="small" color="var(--text-dim)" marginLeft={8}>
          {KtTimeUtil.timeFormat(detail.start_time)}
        </KtText>
      )}
    </div>
    {Boolean(detail?.tags?.length) && (
      <div className={styles.tags}>
        {detail?.tags?.map((tag, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a tag may come twice
          <KtText key={index} fontSize="small" color="var(--text-soft)" bgColor="var(--raised)">
            {tag}
          </KtText>
        ))}
      </div>
    )}
    {detail?.memo && (
      <KtText fontSize="text" color="var(--text-dim)" lineHeight={1.6} maxLines={10}>
        {detail.memo}
      </KtText>
    )}
    <KtTitle title="精选视频" />
  </div>
);
