import type { ReactNode } from 'react';
import styles from './KtDottedBorder.module.css';

/** Draws dashes along the edge of what it holds. CSS can't say how long they are. */
export const KtDottedBorder = ({
  radius,
  strokeWidth,
  children,
}: {
  radius: number;
  strokeWidth: number;
  children: ReactNode;
}) => (
  <div className={styles.box}>
    {children}
    <svg className={styles.border} aria-hidden="true">
      <rect width="100%" height="100%" rx={radius} strokeWidth={strokeWidth} />
    </svg>
  </div>
);
