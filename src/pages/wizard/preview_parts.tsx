import type { ReactNode } from 'react';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './preview_parts.module.css';

/** One section of the form. */
export const TitleContainer = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.card}>
    <header className={styles.title}>
      <KtText color="var(--text)" fontSize="text">
        {title}
      </KtText>
    </header>
    {children}
  </section>
);

type Item = {
  label: ReactNode;
  /** What stands alone is the heading of what follows. */
  value?: ReactNode;
};

export const ContentItem = ({ label, value }: Item) => (
  <div className={styles.item}>
    <KtText color="var(--text-dim)" fontSize={13.33} fontWeight={300}>
      {label}
    </KtText>
    <KtText color="var(--text-soft)" fontSize="text" fontWeight={300} maxLines={3} textAlign="right">
      {value}
    </KtText>
  </div>
);

/** The box of what depends on the row above it. */
export const SubContentContainer = ({ children }: { children: ReactNode }) => (
  <div className={styles.box}>{children}</div>
);

export const SubContentItem = ({ label, value }: Item) => (
  <div className={styles.subItem}>
    {typeof label === 'string' ? (
      <KtText color="var(--text-dim)" fontSize={13.33} fontWeight={300}>
        {label}
      </KtText>
    ) : (
      label
    )}
    <KtText color="var(--text-soft)" fontSize="text" textAlign="right">
      {value}
    </KtText>
  </div>
);

/** A text that can be drawn aside to be read to its end. */
export const TextContent = ({ children }: { children: string }) => (
  <SubContentContainer>
    <div className={styles.text}>
      <KtText color="var(--text-soft)" fontSize="text">
        {children}
      </KtText>
    </div>
  </SubContentContainer>
);
