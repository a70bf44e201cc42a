import type { ReactNode } from 'react';
import styles from './FoldableWrap.module.css';

/** Tags side by side. What doesn't fit into two lines isn't shown. */
export const FoldableWrap = ({ children }: { children: ReactNode }) => <div className={styles.wrap}>{children}</div>;
