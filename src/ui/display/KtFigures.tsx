import type { ComponentProps } from 'react';
import styles from './KtFigures.module.css';
import { KtText } from './KtText.tsx';

/** The large figures of a score board: a time, a rank, a score. All digits are of one width, so a clock stands still. */
export const KtFigures = (options: ComponentProps<typeof KtText>) => (
  <KtText className={styles.figures} color="var(--gold)" fontSize={36.67} fontWeight={500} {...options} />
);
