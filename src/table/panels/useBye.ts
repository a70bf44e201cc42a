import { RoundStatus } from '../../common/enums.ts';
import { useHolder } from '../../state/useHolder.ts';
import type { GameModel } from '../game/game_model.ts';

/**
 * Whether the player of this seat has nobody to play against in the next round. The table's messages name a seat all the
 * same; only the score board knows, and it may take its time: until then the seat counts.
 */
export function useBye({ match }: GameModel, nextSeat: number): boolean {
  const { ownSeat, hasBye, roundStage } = useHolder(match.scoreboard);
  return nextSeat !== 0 && ownSeat === nextSeat && hasBye && RoundStatus.isWaiting(roundStage);
}
