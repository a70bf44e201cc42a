import type { CSSProperties, ReactNode } from 'react';
import styles from './ScoreSheet.module.css';

/** Rows under their titles, which are the first row. What doesn't fit scrolls. */
export const ScoreSheet = ({ dealWidth, children }: { dealWidth: number; children: ReactNode }) => (
  <div className={styles.sheet} style={{ '--deal': `${dealWidth}px` } as CSSProperties}>
    {children}
  </div>
);

type RowOptions = {
  /** Large letters take more. */
  height: number;
  isOwn?: boolean;
  fixed: ReactNode;
  fixedWidth: number;
  deals: ReactNode;
};

/** What is `fixed` stays while the deals scroll sideways. */
export const SheetRow = ({ height, isOwn = false, fixed, fixedWidth, deals }: RowOptions) => (
  <div className={`${styles.row} ${isOwn ? styles.own : ''}`} style={{ minHeight: height }}>
    <div className={styles.fixed} style={{ width: fixedWidth }}>
      {fixed}
    </div>
    {deals}
  </div>
);
