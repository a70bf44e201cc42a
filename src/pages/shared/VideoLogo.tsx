/*
 * Draws videos as pictures with a strip of figures, alone, as tappable cards, or as a titled
 * section. VideoSection loads its list and hands each video to a VideoCard, which puts VideoLogo
 * above the title and opens the detail page on a tap. The two smaller components hold no state, so
 * they can be used in other lists as well.
 */
import type { CSSProperties } from 'react';
import type { VideoListItemData } from '../../models/content.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ViewsIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { Room } from '../../ui/display/Room.tsx';
import { keyOf } from '../../ui/keys.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import styles from './VideoLogo.module.css';

type Options = {
  video: VideoListItemData;
  width: number;
  height: number;
  /**
   * Goes to the strip over the picture, not to the picture itself.
   */
  padding?: CSSProperties['padding'];
  /**
   * Off by default, as VideoCard writes the title below the picture.
   */
  showTitle?: boolean;
};

/** A video's picture with its views and its length. */
export const VideoLogo = ({ video, width, height, padding, showTitle = false }: Options) => (
  <span className={styles.logo}>
    <KtImage src={video.image} width={width} height={height} />
    <span className={styles.strip} style={{ padding }}>
      {showTitle && (
        <KtText className={styles.title} fontSize={13.33} color="var(--text-soft)">
          {video.title}
        </KtText>
      )}
      <ViewsIcon size={12} color="var(--text-dim)" />
      <KtText fontSize="tiny">{video.view_count ?? 0}</KtText>
      <KtText className={styles.duration} fontSize="tiny">
        {video.duration}
      </KtText>
    </span>
  </span>
);

type SectionOptions = { title: string; ask: () => Promise<VideoListItemData[]>; onMore: () => void };

/** Some videos side by side, to be drawn along. Their room is kept until they are there; without any there is nothing. */
export function VideoSection({ title, ask, onMore }: SectionOptions) {
  // The title is also the name under which the list is remembered, so it should differ from
  // section to section.
  const { data: videos, isComing } = useLoaded(ask, { memory: title });
  // Once nothing more is coming and there is still no list, isComing is false and React draws
  // nothing, so a failed request leaves no gap.
  if (!videos) return isComing && <Room height="calc(102px + 47px * var(--text-scale))" />;
  // An empty list takes the heading away too, so it never stands above nothing.
  if (!videos.length) return null;
  return (
    <section>
      <KtTitle title={title} needDefaultRightSlot onTapByRight={onMore} />
      <div className={styles.videos}>
        {videos.map((video) => (
          <VideoCard key={keyOf(video)} video={video} width={171.67} height={97} />
        ))}
      </div>
    </section>
  );
}

type CardOptions = Pick<Options, 'video' | 'width' | 'height'> & { isFramed?: boolean };

/** A video's picture above its title. A tap plays it. */
export function VideoCard({ video, width, height, isFramed = false }: CardOptions) {
  // Only null stops the tap, so an id of 0 would still open. A missing or empty title becomes a
  // non-breaking space, which keeps the line's height and so the cards of a row equally tall.
  const { id, title } = video;
  return (
    <KtGestureDetector
      className={`${styles.card} ${isFramed ? styles.framed : ''}`}
      style={{ width }}
      onTap={() => id !== null && void KtRouter.goVideoDetailPage(id)}
    >
      <VideoLogo video={video} width={width} height={height} />
      <KtText fontSize={13.33} color="var(--text-soft)" marginTop={5}>
        {title || '\u00a0'}
      </KtText>
    </KtGestureDetector>
  );
}
