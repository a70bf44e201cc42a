import { KtWsApi } from '../../api/ws_api.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import type { GameModel } from '../game/game_model.ts';

/**
 * Whether the player of this seat has nobody to play against in the next round. The table's messages name a seat all the
 * same; only the score board knows. Undefined until it has answered: nobody is sent to a seat for nothing.
 */
export function useBye({ match }: GameModel, nextSeat: number): boolean | undefined {
  const ask = async () => {
    if (!nextSeat) return false;
    await KtWsApi.getMatchScoreboard(match.matchId);
    const { ownSeat, hasBye } = match.scoreboard;
    return hasBye && ownSeat === nextSeat;
  };
  const { data = false, isSettled } = useLoaded(ask);
  return isSettled ? data : undefined;
}
