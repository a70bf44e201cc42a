import { GameType } from '../../../common/enums.ts';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './GameTypeBuilder.module.css';

/** A match's format by its name, in a thin frame. */
export const GameTypeBuilder = ({
  gameType,
  color = 'var(--text-dim)',
}: {
  gameType: number | null;
  color?: string;
}) => (
  <KtText className={styles.label} color={color} fontSize="small">
    {GameType.getName(gameType)}
  </KtText>
);
