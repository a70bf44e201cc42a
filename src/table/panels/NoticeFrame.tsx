/*
 * Draws the darkened layer with a titled box of fixed size, and the two tap targets that go with
 * it, a corner cross and a gold button. The box holds no state and closes nothing itself: callers
 * pass the handlers and take the panel away.
 */
import { type CSSProperties, type ReactNode, useId } from 'react';
import { CloseIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './NoticeFrame.module.css';

type Options = {
  title: ReactNode;
  width: number;
  height: number;
  /** Of the darker band that carries the title. */
  bandHeight: number;
  /**
   * Left out, the box has no cross, and only its buttons lead on.
   */
  onClose?: () => void;
  children: ReactNode;
  buttons: ReactNode;
};

/** A box in the middle of the darkened table. */
export function NoticeFrame({ title, width, height, bandHeight, onClose, children, buttons }: Options) {
  // Title and content together name the dialog for screen readers. Their ids need a prefix of
  // their own, or two boxes on one page would share them.
  const id = useId();
  return (
    <div className={styles.dim}>
      <div
        role="dialog"
        aria-labelledby={`${id}title ${id}content`}
        className={styles.box}
        style={{ width, height, '--band': `${bandHeight}px` } as CSSProperties}
      >
        <header id={`${id}title`}>{title}</header>
        <div id={`${id}content`} className={styles.content}>
          {children}
        </div>
        <footer>{buttons}</footer>
        {onClose && <CloseMark onTap={onClose} />}
      </div>
    </div>
  );
}

/** In the corner of a table panel. */
export const CloseMark = ({ onTap }: { onTap: () => void }) => (
  <KtGestureDetector className={styles.close} label="关闭" onTap={onTap}>
    <CloseIcon size={16} stroke={1.8} />
  </KtGestureDetector>
);

/**
 * Width and height are both required, as the button sets no default size.
 */
export const GoldButton = ({
  text,
  width,
  height,
  onTap,
}: Record<'width' | 'height', number> & { text: string; onTap: () => void }) => (
  <KtGestureDetector className={styles.gold} style={{ width, height }} onTap={onTap}>
    <KtText color="#000" fontSize={14} fontWeight={700}>
      {text}
    </KtText>
  </KtGestureDetector>
);
