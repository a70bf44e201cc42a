import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './CircleNumber.module.css';

/** The number by which a venue, a zone or a person is found. */
export const CircleNumber = ({ id }: { id: number | null }) => (
  <span className={styles.number}>
    <img src="assets/images/main/scene_module/icon_id_grey.png" alt="ID" width={13.3} height={13.3} />
    <KtText fontSize="small" color="var(--text-soft)">
      {id ?? '--'}
    </KtText>
  </span>
);
