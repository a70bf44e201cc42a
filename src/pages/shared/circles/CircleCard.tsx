/*
 * Draws the card by which a venue or zone presents itself: background, picture, title and ID, then
 * whatever the caller puts below. It holds no state and reads everything from the circle it is
 * given; the kind sets both the wording and the look.
 */
import type { ReactNode } from 'react';
import type { CommunityDetailsProvider, UnionDetailsProvider } from '../../../state/circles.ts';
import { KtImage } from '../../../ui/display/KtImage.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './CircleCard.module.css';

export type Circle = { circle: CommunityDetailsProvider | UnionDetailsProvider; kind: '赛馆' | '赛区' };
type Options = Circle & {
  /** With its ring. */
  pictureSize: number;
  /**
   * Added to the card's own classes, not put in their place.
   */
  className: string;
  children: ReactNode;
};

/** A venue or a zone as it introduces itself to people outside, and below that the way there. */
export function CircleCard({ circle, kind, pictureSize, className, children }: Options) {
  const { id, title, image, background } = circle;
  // Venues get their picture in avatar mode, zones a plain one.
  const isVenue = kind === '赛馆';
  // The ring takes 6 of the size, so a pictureSize of 84 leaves 78 for the picture.
  const size = pictureSize - 6;
  return (
    <div className={`${styles.card} ${isVenue ? styles.venue : styles.zone} ${className}`}>
      <div className={styles.backdrop}>
        {background && <KtImage src={background} width={340} height={200} showLoading={false} />}
      </div>
      <div className={styles.picture}>
        <KtImage src={image} avatarMode={isVenue} width={size} height={size} borderRadius={17} />
      </div>
      <KtText color="var(--gold)" fontSize={18} fontWeight={700} maxLines={2} textAlign="center">
        {title}
      </KtText>
      <KtText color="var(--text-soft)" fontSize="text">
        {kind}ID: {id}
      </KtText>
      {children}
    </div>
  );
}
