import type { CSSProperties, ReactNode } from 'react';
import { useIsSettled } from '../../ui/useIsSettled.ts';
import styles from './PopUp.module.css';

type Options = {
  /** What a screen reader calls it. */
  label: string;
  onClose: () => void;
  /** How far the table behind it steps back. */
  dim?: number;
  className: string;
  style?: CSSProperties;
  children: ReactNode;
};

/** A box over the table. A tap beside it closes it. */
export function PopUp({ label, onClose, dim = 0, className, style, children }: Options) {
  const isSettled = useIsSettled();
  return (
    <div
      className={`${styles.layer} ${dim ? styles.dim : ''}`}
      style={{ background: `rgb(0 0 0 / ${dim})` }}
      onPointerDown={() => isSettled() && onClose()}
    >
      <div
        role="dialog"
        aria-label={label}
        className={className}
        style={style}
        onPointerDown={(event) => event.stopPropagation()}
      >
        {children}
      </div>
    </div>
  );
}
