/*
 * Draws one video as a card with its picture, title and day. The row doesn't navigate: it passes
 * the id to its owner, so one list can open a page and another can swap the video that is playing.
 */
import { KtTimeUtil } from '../../common/time.ts';
import type { VideoListItemData } from '../../models/content.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import { CardWords, ListCard } from '../../ui/display/ListCard.tsx';
import { VideoLogo } from '../shared/VideoLogo.tsx';

/** A video in a list, with its date. */
export const ItemViewByTeachingVideos = ({
  video,
  onOpen,
}: {
  video: VideoListItemData;
  /**
   * Gets a real id each time: a tap on a video whose id is null does nothing.
   */
  onOpen: (id: number) => void;
}) => (
  <ListCard onTap={() => video.id !== null && onOpen(video.id)}>
    <VideoLogo video={video} width={124} height={70} />
    <CardWords title={video.title}>
      <KtText fontSize="small" color="var(--text-dim)">
        {KtTimeUtil.timeFormat(video.start_time ?? 0, 'yyyy-MM-dd')}
      </KtText>
    </CardWords>
  </ListCard>
);
