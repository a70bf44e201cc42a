import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import styles from './KtRadio.module.css';

type Options<T> = {
  /** What is chosen in the group. */
  groupValue: T;
  /** What this one stands for. */
  value: T;
  onChanged: (value: T) => void;
  /** What a screen reader calls it. */
  label?: string;
};

/** One choice of several, which the page holds. The rest of its row can be tapped, too. */
export const KtRadio = <T,>({ groupValue, value, onChanged, label }: Options<T>) => (
  <div className={styles.row}>
    <input
      type="radio"
      className={styles.radio}
      checked={value === groupValue}
      aria-label={label}
      onChange={() => onChanged(value)}
    />
    <KtGestureDetector className={styles.rest} aria-hidden onTap={() => onChanged(value)} />
  </div>
);
