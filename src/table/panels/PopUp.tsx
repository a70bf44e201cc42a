import type { CSSProperties, ReactNode } from 'react';
import styles from './PopUp.module.css';

type Options = {
  onClose: () => void;
  /** The table behind it steps back. */
  isDim?: boolean;
  className: string;
  style?: CSSProperties;
  children: ReactNode;
};

/** A box over the table. A tap beside it closes it. */
export const PopUp = ({ onClose, isDim = false, className, style, children }: Options) => (
  <div className={`${styles.layer} ${isDim ? styles.dim : ''}`} onPointerDown={onClose}>
    <div className={className} style={style} onPointerDown={(event) => event.stopPropagation()} role="dialog">
      {children}
    </div>
  </div>
);
