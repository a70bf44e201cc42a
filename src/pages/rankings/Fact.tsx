import type { ReactNode } from 'react';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './Fact.module.css';

/** Something known of a player or a match, in a few quiet words behind an icon. */
export const Fact = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className={styles.fact}>
    {icon}
    <KtText color="var(--text-dim)" fontSize="small">
      {children}
    </KtText>
  </span>
);
