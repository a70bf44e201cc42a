/*
 * Draws a bar with a gradient, split into one or two halves that are tapped separately.
 * `GradientDividedButton` sets the background and corners and passes each half's options on to
 * `DividedButton`, which fills in the gold defaults and draws icon or picture, text and badge.
 */
import type { ComponentType, CSSProperties } from 'react';
import styles from './DividedButton.module.css';
import { KtBadge } from './KtBadge.tsx';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtImage } from './KtImage.tsx';
import { KtText } from './KtText.tsx';

type Half = {
  text: string;
  textColor?: string;
  textWeight?: number;
  /**
   * The component itself, not an element, because the half gives it its size and colour. It wins
   * if `image` is given as well.
   */
  icon?: ComponentType<{ size: number; color: string }>;
  iconColor?: string;
  /** A picture in place of the icon. */
  image?: string;
  /**
   * Nothing is drawn for undefined, 0 or less; 120 shows as "99+".
   */
  badgeValue?: number;
  onTap?: () => void;
};

type Options = {
  left: Half;
  right?: Half;
  /**
   * Joined in order from left to right: the default becomes `linear-gradient(to right,
   * #132b2c,#23314c)`.
   */
  gradientColors?: string[];
  borderRadius?: number;
};

/** One or two actions side by side in one bar. */
export const GradientDividedButton = ({
  left,
  right,
  gradientColors = ['#132b2c', '#23314c'],
  borderRadius = 8,
}: Options) => (
  <div
    className={styles.bar}
    style={{ background: `linear-gradient(to right, ${gradientColors.join()})`, borderRadius } as CSSProperties}
  >
    <DividedButton {...left} />
    {right && <DividedButton {...right} />}
  </div>
);

function DividedButton({
  text,
  textColor = 'var(--gold)',
  textWeight = 500,
  icon: Icon,
  iconColor = 'var(--gold)',
  image,
  badgeValue,
  onTap,
}: Half) {
  return (
    <KtGestureDetector className={styles.half} onTap={onTap}>
      <span className={styles.content}>
        {Icon ? <Icon size={17.2} color={iconColor} /> : image && <KtImage src={image} width={17.2} height={17.2} />}
        <KtText fontSize={15} color={textColor} fontWeight={textWeight}>
          {text}
        </KtText>
        <span className={styles.badge}>
          <KtBadge value={badgeValue} />
        </span>
      </span>
    </KtGestureDetector>
  );
}
