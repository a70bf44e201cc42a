import styles from './Room.module.css';

/** Keeps the place of something that is still on its way, so that what stands below isn't pushed away from a finger. */
export const Room = ({ height, marginBottom }: { height: number | string; marginBottom?: number }) => (
  <div className={styles.room} style={{ height, marginBottom }} />
);
