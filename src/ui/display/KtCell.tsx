/*
 * Lays out one row: icon, title with badge, value and arrow, with a line below if wanted. All of
 * it lies in one gesture detector, so `onTap` answers for the whole row. A slot takes the place of
 * the built-in title, value or arrow, and the colours, sizes and weights meant for the built-in
 * text then have no effect.
 */
import type { CSSProperties, ReactNode } from 'react';
import { ForwardIcon } from './icons.tsx';
import { KtBadge } from './KtBadge.tsx';
import styles from './KtCell.module.css';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtText } from './KtText.tsx';

type Options = {
  title?: string;
  /**
   * Still gets the width, the padding and the badge of the title.
   */
  titleSlot?: ReactNode;
  titleColor?: string;
  titleSize?: number;
  titleWeight?: number;
  /** "auto": as wide as the title, which leaves all the rest to the value. */
  titleWidth?: number | 'auto';
  titlePadding?: CSSProperties['padding'];
  /**
   * Null, 0 and negative counts draw nothing.
   */
  badge?: number | null;
  value?: string;
  valueSlot?: ReactNode;
  valueColor?: string;
  valueSize?: number;
  valueWeight?: number;
  /**
   * "right" moves the value to the far end and aligns its text as well; a `valueSlot` is only
   * moved.
   */
  valueAlign?: 'left' | 'right';
  iconSlot?: ReactNode;
  /** Ends in an arrow, as what leads somewhere does. */
  isLink?: boolean;
  /**
   * Takes the arrow's place, and so is hidden with it when `isLink` is false.
   */
  linkSlot?: ReactNode;
  height?: number;
  bgColor?: string;
  /** Above and below. */
  paddingBlock?: number;
  /**
   * Without it, `borderColor` and `borderWidth` do nothing.
   */
  borderBottom?: boolean;
  borderColor?: string;
  borderWidth?: number;
  /**
   * The arrow doesn't depend on this: a row that leads nowhere needs `isLink={false}`, or it still
   * shows one.
   */
  onTap?: () => void;
};

/** A row as in settings: what it is about, its value, and an arrow. */
export function KtCell({
  title,
  titleSlot,
  titleColor,
  titleSize = 14,
  titleWeight = 500,
  titleWidth = 112,
  titlePadding = '0 5px',
  badge,
  value,
  valueSlot,
  valueColor,
  valueSize = 14,
  valueWeight,
  valueAlign = 'right',
  iconSlot,
  isLink = true,
  linkSlot,
  height,
  bgColor,
  paddingBlock = 15,
  borderBottom = false,
  borderColor = '#242c33',
  borderWidth = 0.33,
  onTap,
}: Options) {
  // A title width in numbers grows with the user's text scale, so the same words keep fitting: 112
  // at a scale of 1.25 gives 140px. "auto" goes to CSS as it is.
  return (
    <KtGestureDetector className={styles.cell} style={{ height, background: bgColor, paddingBlock }} onTap={onTap}>
      {iconSlot}
      <span
        className={styles.title}
        style={{
          width: titleWidth === 'auto' ? titleWidth : `calc(${titleWidth}px * var(--text-scale))`,
          padding: titlePadding,
        }}
      >
        <span className={styles.name}>
          {titleSlot ?? (
            <KtText color={titleColor} fontSize={titleSize} fontWeight={titleWeight}>
              {title}
            </KtText>
          )}
          <span className={styles.badge}>
            <KtBadge value={badge} />
          </span>
        </span>
      </span>
      <span className={styles.value} style={{ justifyContent: valueAlign === 'right' ? 'flex-end' : undefined }}>
        {valueSlot ?? (
          <KtText color={valueColor} fontSize={valueSize} fontWeight={valueWeight} textAlign={valueAlign}>
            {value}
          </KtText>
        )}
      </span>
      {isLink && (linkSlot ?? <ForwardIcon className={styles.arrow} size={16} />)}
      {borderBottom && <i className={styles.line} style={{ borderTop: `${borderWidth}px solid ${borderColor}` }} />}
    </KtGestureDetector>
  );
}
