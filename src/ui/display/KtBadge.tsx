import styles from './KtBadge.module.css';

type Options = { value?: number | null; mode?: 'dot' | 'number'; smallSize?: number; bgColor?: string };

/** A red count, or nothing for none; as a dot it is always there. */
export function KtBadge({ value, mode = 'number', smallSize = 5.33, bgColor }: Options) {
  if (mode === 'dot')
    return <i className={styles.dot} style={{ width: smallSize, height: smallSize, background: bgColor }} />;
  if (!value || value < 0) return null;
  return (
    <span className={`${styles.badge} ${value > 99 ? styles.many : ''}`} style={{ background: bgColor }}>
      {value > 99 ? '99+' : value}
    </span>
  );
}
