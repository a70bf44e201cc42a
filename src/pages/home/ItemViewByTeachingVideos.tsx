import { KtTimeUtil } from '../../common/time.ts';
import type { VideoListItemData } from '../../models/content.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './lists.module.css';
import { VideoLogo } from './VideoLogo.tsx';

/** A video in a list, with its date. */
export const ItemViewByTeachingVideos = ({
  video,
  onOpen,
}: {
  video: VideoListItemData;
  onOpen: (id: number) => void;
}) => (
  <KtGestureDetector className={styles.row} onTap={() => video.id !== null && onOpen(video.id)}>
    <VideoLogo video={video} width={124} height={70} />
    <span className={styles.words}>
      <KtText fontSize={14} color="var(--text)" lineHeight={1.45} maxLines={2}>
        {video.title}
      </KtText>
      <KtText fontSize={11.33} color="var(--text-dim)">
        {KtTimeUtil.timeFormat(video.start_time ?? 0, 'yyyy-MM-dd')}
      </KtText>
    </span>
  </KtGestureDetector>
);
