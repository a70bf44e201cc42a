import type { ComponentProps, ReactNode } from 'react';
import { KtCell } from '../../ui/display/KtCell.tsx';
import styles from './SettingCell.module.css';

/** Rows that belong together, with a line between each two. */
export const CellGroup = ({ children }: { children: ReactNode }) => <div className={styles.group}>{children}</div>;

/** A row of the user's own settings: what it is about, how it stands, and the way to change it. */
export const SettingCell = (options: ComponentProps<typeof KtCell>) => (
  <KtCell
    titleColor="#d9d9d9"
    titleSize={13.33}
    titleWeight={300}
    titleWidth="auto"
    valueColor="var(--text-dim)"
    valueSize={13.33}
    {...options}
  />
);
