import { type CSSProperties, type ReactNode, useState } from 'react';
import { pick } from '../../common/language.ts';
import styles from './KtButton.module.css';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtText } from './KtText.tsx';

type Options = {
  text?: string;
  /** Shown instead of the text. */
  children?: ReactNode;
  textColor?: string;
  textSize?: number;
  textWeight?: number;
  bgColor?: string;
  gradientColors?: string[];
  /** The direction of the gradient, as CSS names it. */
  gradientTo?: string;
  borderColor?: string;
  borderWidth?: number;
  borderRadius?: number;
  width?: number;
  height?: number;
  margin?: CSSProperties['margin'];
  marginTop?: number;
  disabled?: boolean;
  onTap?: () => void;
  className?: string;
};

/**
 * The standard button, as wide as its row unless it is given a `width`. It answers a single tap, so two quick ones don't
 * send a request twice: they count as a double tap, which does nothing. A disabled button looks the same.
 */
export function KtButton({
  text,
  children,
  textColor = '#000',
  textSize = 14,
  textWeight = 500,
  bgColor,
  gradientColors,
  gradientTo = 'to right',
  borderColor = 'var(--gold)',
  borderWidth,
  borderRadius,
  width,
  height,
  margin,
  marginTop,
  disabled,
  onTap,
  className = '',
}: Options) {
  const style: CSSProperties = {
    background: gradientColors ? `linear-gradient(${gradientTo}, ${gradientColors.join()})` : bgColor,
    border: borderWidth ? `${borderWidth}px solid ${borderColor}` : undefined,
    borderRadius,
    width,
    height,
    ...(margin === undefined ? { marginTop } : { margin }),
  };
  const able = onTap && !disabled;
  return (
    <KtGestureDetector
      className={`${styles.button} ${className}`}
      style={style}
      onTap={able ? onTap : undefined}
      onDoubleTap={able ? () => {} : undefined}
      aria-disabled={disabled}
    >
      {children ?? (
        <KtText color={textColor} fontSize={textSize} fontWeight={textWeight}>
          {text ?? pick('确认', '確認', 'Confirm')}
        </KtText>
      )}
    </KtGestureDetector>
  );
}

/**
 * For rows that are dealt with one after another: it fades until its own request has ended, and nothing covers the others
 * meanwhile.
 */
export function KtRowButton({ onTap, ...options }: Options & { onTap: () => unknown }) {
  const [isBusy, setIsBusy] = useState(false);
  const tap = async () => {
    setIsBusy(true);
    try {
      await onTap();
    } finally {
      setIsBusy(false);
    }
  };
  return <KtButton className={isBusy ? styles.busy : ''} onTap={tap} {...options} />;
}

/** What a page comes down to: the button at its foot, or below its fields. All pages have the same. */
export const KtFootButton = ({ className = '', ...options }: Options) => (
  <KtButton textSize={15.33} className={`${styles.foot} ${className}`} {...options} />
);

/** Several of them, side by side. A bar sets them off from what scrolls above them. */
export const KtFootButtons = ({ isBar, children }: { isBar?: boolean; children: ReactNode }) => (
  <div className={`${styles.row} ${isBar ? styles.bar : ''}`}>{children}</div>
);
