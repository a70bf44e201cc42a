import { KtGestureDetector } from '../../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './CardBagButton.module.css';

/** The way to the cards that a venue or zone holds. */
export const CardBagButton = ({ text, onTap }: { text: string; onTap: () => void }) => (
  <KtGestureDetector className={styles.button} onTap={onTap}>
    <img src="assets/images/main/scene_module/card_bag_yellow.png" alt="" width={19.67} height={19.67} />
    <KtText color="var(--gold)" fontSize={13} fontWeight={600}>
      {text}
    </KtText>
  </KtGestureDetector>
);
