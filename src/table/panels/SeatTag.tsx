import { KtText } from '../../ui/display/KtText.tsx';
import { SeatName } from '../../ui/display/SeatName.tsx';
import { type GameModel, seatDirection } from '../model/game_model.ts';
import styles from './SeatTag.module.css';

type Options = {
  model: GameModel;
  /** 1 to 4, which gives the colour. */
  side: number;
  sidReal: number;
  isOwn: boolean;
  fontSize?: number;
  /** Its room is written beside it already. */
  isInRoom?: boolean;
};

/** Where somebody sits: the own seat in full, of the others the direction. */
export function SeatTag({ model, side, sidReal, isOwn, fontSize = 10, isInRoom = false }: Options) {
  const text = isOwn ? model.getDirectionTableStr(sidReal) : seatDirection(sidReal);
  return (
    <KtText
      fontSize={fontSize}
      fontWeight={700}
      color={isOwn ? '#fff' : '#c6c6c6'}
      bgColor={colors[side] ?? '#80261c'}
      className={styles.tag}
    >
      {isOwn && !isInRoom ? (
        <SeatName seat={sidReal} gameType={model.mMatchType}>
          {text}
        </SeatName>
      ) : (
        text
      )}
    </KtText>
  );
}

const colors: Record<number, string> = { 1: '#1a54ab', 2: '#992e22', 3: '#1a54ab' };
