/*
 * Draws the head of a page in three parts, each of which shows the node given for it or else its
 * built-in content: the back arrow, the name or title, and `rightText`. The left side goes back
 * through the shared stack, not through a callback, so a page that guards against leaving is still
 * asked.
 */
import type { ReactNode } from 'react';
import { pick } from '../../common/language.ts';
import { stack } from '../../navigation/stack.ts';
import { KtLongText } from '../feedback/KtLongText.tsx';
import { BackIcon } from './icons.tsx';
import styles from './KtAppBar.module.css';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtText } from './KtText.tsx';

type Options = {
  title?: string;
  /** In place of the title, what the page is about: a long name takes two lines, and a tap shows the whole of it. */
  name?: string;
  titleColor?: string;
  titleSize?: number;
  titleWeight?: number;
  /**
   * Changes only what is seen: with `autoBack` on, a tap here still goes back, and null brings the
   * arrow. To show something that does nothing, turn `autoBack` off as well.
   */
  left?: ReactNode;
  /**
   * Replaces `name` and `title` together, and the `h1` around them, so a heading has to come with
   * it.
   */
  center?: ReactNode;
  right?: ReactNode;
  /**
   * Shown only without `right`. `onTapByRight` serves either of them.
   */
  rightText?: string;
  onTapByRight?: () => void;
  leftLayoutWidth?: number;
  rightLayoutWidth?: number;
  /** The left side goes back, and shows so unless it is given something else. */
  autoBack?: boolean;
  bgColor?: string;
};

export function KtAppBar({
  title = '',
  name,
  titleColor = 'var(--text)',
  titleSize = 16,
  titleWeight = 600,
  left,
  center,
  right,
  rightText,
  onTapByRight,
  leftLayoutWidth = 80,
  rightLayoutWidth = 80,
  autoBack = true,
  bgColor,
}: Options) {
  // Shared by both forms of the heading, so `titleColor`, `titleSize` and `titleWeight` hold for
  // `name` too.
  const look = { color: titleColor, fontSize: titleSize, fontWeight: titleWeight };
  return (
    <header className={styles.bar} style={{ background: bgColor }}>
      <KtGestureDetector
        className={styles.left}
        style={{ width: leftLayoutWidth }}
        label={autoBack ? pick('返回', '返回', 'Back') : undefined}
        onTap={autoBack ? () => stack.back() : undefined}
      >
        {left ?? (autoBack && <BackIcon size={24.44} />)}
      </KtGestureDetector>
      <div className={styles.center}>
        {center ??
          ((name || title) && (
            <h1 className={styles.title}>
              {name ? (
                <KtLongText text={name} {...look} lineHeight={1.1} maxLines={2} isFitting />
              ) : (
                <KtText {...look}>{title}</KtText>
              )}
            </h1>
          ))}
      </div>
      <KtGestureDetector className={styles.right} style={{ width: rightLayoutWidth }} onTap={onTapByRight}>
        {right ?? (rightText && <KtText fontSize="text">{rightText}</KtText>)}
      </KtGestureDetector>
    </header>
  );
}
