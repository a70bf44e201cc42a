import styles from './KtDots.module.css';

/** Six white dots that walk around a hexagon. */
export const KtDots = ({ size }: { size: number }) => (
  <span className={styles.dots} style={{ width: size, height: size }} role="progressbar" aria-label="…">
    {[0, 1, 2, 3, 4, 5].map((i) => (
      <i key={i} style={{ transform: `rotate(${i * 60}deg)`, animationDelay: `${i * 150 - 900}ms` }} />
    ))}
  </span>
);
