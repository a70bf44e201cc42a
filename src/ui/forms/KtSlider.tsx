/*
 * Draws a range input whose filled part follows the number shown. A change is shown here first and
 * then reported to the page.
 */
import { useOwnValue } from '../useOwnValue.ts';
import styles from './KtSlider.module.css';

type Options = {
  onChanged: (value: number) => void;
  value: number;
  /** What a screen reader calls it. */
  label?: string;
};

/** From 0.5 to 3 in steps of a tenth. */
export function KtSlider({ onChanged, value, label }: Options) {
  const [shown, show] = useOwnValue(value);
  // `--done` is the filled share: 1.5 gives (1.5 - 0.5) / 2.5, or 40%. It has to change along with
  // `min` and `max`.
  return (
    <input
      type="range"
      className={styles.slider}
      style={{ '--done': `${((shown - 0.5) / 2.5) * 100}%` } as React.CSSProperties}
      min={0.5}
      max={3}
      step={0.1}
      value={shown}
      aria-label={label}
      onChange={(event) => {
        const next = event.currentTarget.valueAsNumber;
        show(next);
        onChanged(next);
      }}
    />
  );
}
