import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import type { KtOptionOverlayData } from '../feedback/KtOptionOverlay.tsx';
import styles from './KtMultiSelect.module.css';

type Options<T> = {
  /** What a screen reader calls them together. */
  label: string;
  items: KtOptionOverlayData<T>[];
  /** As long as it is none of the items, the first one is shown as chosen. */
  value: T | null;
  onChanged: (value: T) => void;
};

/** A few options side by side, one of which is chosen. */
export function KtMultiSelect<T>({ label, items, value, onChanged }: Options<T>) {
  const chosen = items.find((item) => item.value === value) ?? items[0];
  return (
    <div role="radiogroup" aria-label={label} className={styles.items}>
      {items.map((item) => {
        const isChosen = item === chosen;
        return (
          <KtGestureDetector
            key={item.label}
            role="radio"
            aria-checked={isChosen}
            className={isChosen ? `${styles.item} ${styles.chosen}` : styles.item}
            onTap={() => isChosen || onChanged(item.value)}
          >
            <KtText color={isChosen ? 'var(--gold)' : 'var(--text-dim)'} fontSize={13} isFitting textAlign="center">
              {item.label}
            </KtText>
          </KtGestureDetector>
        );
      })}
    </div>
  );
}
