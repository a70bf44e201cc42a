/*
 * Frames a venue or a zone in the user's lists: a tappable card over a shaded background, a pin
 * where it is set on top, and below it a few of its matches. The caller supplies the inside of the
 * card as children, usually with the logo component from here in it. Card and link to more matches
 * share one `onTap`, while each match handles its own tap.
 */
import type { CSSProperties, ReactNode } from 'react';
import { CircleStatus } from '../../common/enums.ts';
import type { UnionListMatch } from '../../models/listed_matches.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { keyOf } from '../../ui/keys.ts';
import styles from './CircleItem.module.css';
import { MatchItemViewByMainPage } from './MatchItemViewByMainPage.tsx';

type Options = {
  /**
   * Holds just the fields the frame itself reads, so a venue and a zone can both be passed whole.
   */
  circle: { status: number | null; role: number | null; top_priority: number | null };
  matches: UnionListMatch[];
  background: string | null;
  /** How dark the words make their background, from 0 to 1. */
  shade: number;
  /** Opens its page. */
  onTap?: () => void;
  children: ReactNode;
};

/** One of the user's venues or zones: its card, and in the same frame the next of its matches. */
export function CircleItem({ circle, matches, background, shade, onTap, children }: Options) {
  // A null `top_priority` counts as 0 further down, and the pin needs more than 0.
  const { status, role, top_priority } = circle;
  // Who isn't a member gets an empty list, which also drops the link to more matches. A member
  // with three matches sees the first two, and the second is then the one drawn as last.
  const shown = CircleStatus.isMember(status) ? matches.slice(0, 2) : [];
  return (
    <div className={styles.item}>
      <KtGestureDetector className={styles.card} onTap={onTap}>
        <span className={styles.background} style={{ '--shade': shade } as CSSProperties}>
          <KtImage src={background} width={340} height={176} showLoading={false} />
        </span>
        {children}
        {(top_priority ?? 0) > 0 && (
          <img className={styles.pin} src="assets/images/main/union/icon_set_top.png" alt="置顶" width={26} />
        )}
      </KtGestureDetector>
      {shown.map((match, i) => (
        <MatchItemViewByMainPage key={keyOf(match)} match={match} role={role} isLast={i === shown.length - 1} />
      ))}
      {shown.length > 0 && (
        <KtGestureDetector className={styles.more} onTap={onTap}>
          <KtText color="var(--text-dim)" fontSize="small" decoration="underline">
            更多赛事
          </KtText>
        </KtGestureDetector>
      )}
    </div>
  );
}

/** Its picture, with a word on why it is in the list where that needs saying. */
export function CircleLogo({ status, children }: { status: number | null; children: ReactNode }) {
  // A status with an empty name adds no word, and the picture stands alone.
  const reason = CircleStatus.getName(status);
  return (
    <span className={styles.logo}>
      {children}
      {reason && (
        <KtText
          className={styles.reason}
          fontSize="tiny"
          color={status === CircleStatus.created ? '#4cf0ee' : '#54f04c'}
        >
          {reason}
        </KtText>
      )}
    </span>
  );
}
