import { ForwardIcon } from '../../ui/display/icons.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './VipProgress.module.css';

type Options = { start: number; end: number; current: number; trackColor?: string };

/** How far the user's experience has come between the beginning and the end of a level. */
export function VipProgress({ start, end, current, trackColor }: Options) {
  const part = (current - start) / (end - start);
  // Nothing is known of the level yet.
  if (Number.isNaN(part)) return <span className={styles.bar} />;
  return (
    <span className={styles.bar} style={{ background: trackColor ?? 'rgb(217 217 217 / 10%)' }}>
      <i style={{ width: `${100 * Math.min(Math.max(part, 0), 1)}%` }} />
    </span>
  );
}

/** The same in figures, at the end of a row that leads on. */
export const VipProgressNum = ({ current, total }: { current: number; total: number | string }) => (
  <span className={styles.figures}>
    <KtText color="var(--gold)" fontSize="small">
      {current}
    </KtText>
    <KtText color="var(--text-dim)" fontSize="small">
      /{total}
    </KtText>
    <ForwardIcon size={12} color="var(--text-dim)" />
  </span>
);
