import { type CSSProperties, type MouseEvent, type ReactNode, useRef } from 'react';
import { KtAudio } from '../../common/audio.ts';
import { pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtText } from '../display/KtText.tsx';
import { useKeyboardHeight } from '../keyboard.ts';
import { useIsSettled } from '../useIsSettled.ts';
import styles from './KtDialog.module.css';

type Options = {
  children: ReactNode;
  backgroundColor?: string;
  titleText?: string;
  /** What a screen reader calls the dialog, where that isn't its `titleText`. */
  label?: string;
  /** A whole title in place of the title line. */
  titleSlot?: ReactNode;
  titleSize?: number;
  showCancelButton?: boolean;
  showConfirmButton?: boolean;
  confirmText?: string;
  cancelText?: string;
  onConfirm?: () => void;
  onCancel?: () => void;
  closeOnClickOverlay?: boolean;
  margin?: CSSProperties['margin'];
  padding?: CSSProperties['padding'];
  borderRadius?: number;
};

/** The frame of every dialog: a dimmed screen, a box, and up to two buttons. It never closes by its own buttons. */
export function KtDialog({
  children,
  backgroundColor,
  titleText,
  label = titleText,
  titleSlot,
  titleSize = 18,
  showCancelButton = true,
  showConfirmButton = true,
  confirmText,
  cancelText = pick('取消', '取消', 'Cancel'),
  onConfirm,
  onCancel,
  closeOnClickOverlay = true,
  margin,
  padding,
  borderRadius,
}: Options) {
  const view = useView();
  const keyboard = useKeyboardHeight();
  const isSettled = useIsSettled();
  const pressed = useRef<EventTarget>(null);
  const tapBeside = ({ currentTarget }: MouseEvent) => {
    // A mouse that selects text in the box may be let go beside it.
    if (!closeOnClickOverlay || pressed.current !== currentTarget || !isSettled()) return;
    KtRouter.pop(view);
    void KtAudio.instance.tap();
  };
  const button = (text: string | undefined, onTap?: () => void) => (
    <KtButton text={text} className={styles.button} onTap={onTap ?? (() => {})} />
  );
  return (
    <div
      className={styles.layer}
      style={{ paddingBottom: keyboard }}
      onPointerDown={({ target }) => {
        pressed.current = target;
      }}
      onClick={tapBeside}
    >
      <section
        role="dialog"
        aria-modal="true"
        aria-label={label}
        className={styles.box}
        style={{ background: backgroundColor, margin, padding, borderRadius }}
      >
        {titleSlot ??
          (titleText && (
            <KtText fontSize={titleSize} fontWeight={600} marginTop={8} textAlign="center">
              {titleText}
            </KtText>
          ))}
        {children}
        {(showCancelButton || showConfirmButton) && (
          <div className={styles.buttons}>
            {showCancelButton && button(cancelText, onCancel)}
            {showConfirmButton && button(confirmText, onConfirm)}
          </div>
        )}
      </section>
    </div>
  );
}
