import { LocalIconUtil } from '../../common/pictures.ts';
import styles from './HeadPicture.module.css';

/** A built-in avatar in its rim; whoever has none gets the rim alone. */
export function HeadPicture({ icon, size }: { icon: string | null; size: number }) {
  const head = LocalIconUtil.getAvatarIcon(icon);
  return (
    <span className={styles.rim} style={{ width: size + 2, height: size + 2 }}>
      {head && <img src={head} alt="" style={{ width: size, height: size }} />}
    </span>
  );
}
