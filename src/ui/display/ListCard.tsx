import type { ReactNode } from 'react';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import { KtText, type TextStyle } from './KtText.tsx';
import styles from './ListCard.module.css';

/** A card of a list, with its parts side by side. A tap opens what it stands for. */
export const ListCard = ({ onTap, children }: { onTap?: () => void; children: ReactNode }) => (
  <KtGestureDetector className={styles.card} onTap={onTap}>
    {children}
  </KtGestureDetector>
);

/** The words of a card beside its picture: what it is, and what else is to be said at the bottom. */
export const CardWords = ({ title, children, ...look }: TextStyle & { title: string | null; children?: ReactNode }) => (
  <span className={styles.words}>
    <KtText fontSize="text" color="var(--text)" lineHeight={1.45} maxLines={2} {...look}>
      {title}
    </KtText>
    {children}
  </span>
);
