/*
 * Draws one row: a bar, the title in an h2, a free slot beside it and an area at the far right.
 * With `titleTips` the title becomes the child of a `KtTips`; otherwise it stands alone. The right
 * area takes `rightSlot` first and falls back to the "more" button only when that was asked for.
 */
import { type ReactNode, useRef } from 'react';
import { KtTips } from '../feedback/KtPopup.tsx';
import { ForwardIcon, InfoIcon } from './icons.tsx';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtText } from './KtText.tsx';
import styles from './KtTitle.module.css';

type Options = {
  title: string;
  titleColor?: string;
  titleSize?: number;
  titleWeight?: number;
  /** An explanation, which a mark after the title opens. */
  titleTips?: ReactNode;
  titleRightSlot?: ReactNode;
  /** At the far right, in place of the "more" button. */
  rightSlot?: ReactNode;
  rightText?: string;
  /**
   * Counts only while `rightSlot` is null or undefined; another value, even `false`, keeps the
   * button away. `rightText` and `onTapByRight` have no effect without the button.
   */
  needDefaultRightSlot?: boolean;
  onTapByRight?: () => void;
  /**
   * Both margins belong to the bar, so `marginRight` is the gap between bar and title.
   */
  marginLeft?: number;
  marginRight?: number;
};

/** The heading of a section, behind a bar of gold. */
export function KtTitle({
  title,
  titleColor,
  titleSize = 15,
  titleWeight = 600,
  titleTips,
  titleRightSlot,
  rightSlot,
  rightText = '更多',
  needDefaultRightSlot = false,
  onTapByRight,
  marginLeft,
  marginRight = 7.33,
}: Options) {
  // The popup is anchored to the small mark, while the whole title with its mark is what `KtTips`
  // wraps.
  const mark = useRef<HTMLElement>(null);
  const text = (
    <KtText color={titleColor} fontSize={titleSize} fontWeight={titleWeight}>
      {title}
    </KtText>
  );
  return (
    <div className={styles.title}>
      <i className={styles.bar} style={{ marginLeft, marginRight }} />
      <h2 className={styles.heading}>
        {titleTips ? (
          <KtTips content={titleTips} anchor={mark}>
            <span className={styles.text}>
              {text}
              <span ref={mark} className={styles.mark}>
                <InfoIcon size={13} />
              </span>
            </span>
          </KtTips>
        ) : (
          text
        )}
      </h2>
      {titleRightSlot}
      <div className={styles.right}>
        {rightSlot ??
          (needDefaultRightSlot && (
            <KtGestureDetector className={styles.more} onTap={onTapByRight}>
              <KtText color="var(--text-soft)" fontSize={11.33}>
                {rightText}
              </KtText>
              <ForwardIcon size={9.35} color="var(--text-dim)" />
            </KtGestureDetector>
          ))}
      </div>
    </div>
  );
}
