import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './FoldToggle.module.css';

/** Below the first rows of a list: shows the others, or hides them again. */
export const FoldToggle = ({ isExpanded, onTap }: { isExpanded: boolean; onTap: () => void }) => (
  <KtGestureDetector className={styles.toggle} aria-expanded={isExpanded} onTap={onTap}>
    <KtText color="var(--text-soft)" fontSize="small">
      {isExpanded ? '收起' : '展开'}
    </KtText>
    <img src={`assets/images/common/icon_arrow_${isExpanded ? 'up' : 'down'}.png`} alt="" width={10} />
  </KtGestureDetector>
);
