import type { ReactNode } from 'react';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtFormItemTheme } from '../../ui/forms/KtFormItem.tsx';
import styles from './real_name.module.css';

/** A part of what the platform knows of somebody's document, or asks. */
export const RealNameRows = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <KtTitle title={title} />
    <div className={styles.rows}>
      <KtFormItemTheme labelColor="var(--text-dim)" labelWeight={300} padding="10px 0">
        {children}
      </KtFormItemTheme>
    </div>
  </section>
);
