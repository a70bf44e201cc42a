import { KtText } from '../../ui/display/KtText.tsx';
import styles from './MatchFact.module.css';

/** A line about a match: what it is, and at the right what it says. */
export const MatchFact = ({ label, value }: { label: string; value: string }) => (
  <div className={styles.fact}>
    <KtText fontSize="small" color="var(--text-dim)">
      {label}
    </KtText>
    <KtText className={styles.value} fontSize="small" color="var(--text)" textAlign="right" maxLines={10}>
      {value}
    </KtText>
  </div>
);
