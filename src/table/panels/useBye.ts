import { KtWsApi } from '../../api/ws_api.ts';
import { useLoaded } from '../../ui/useLoaded.ts';
import type { GameModel } from '../game/game_model.ts';

/**
 * Whether the player of this seat has nobody to play against in the next round. The table's messages name a seat all the
 * same; the score board also tells who else is to sit there.
 */
export function useBye({ match }: GameModel, nextSeat: number): boolean {
  const ask = async () => {
    if (!nextSeat) return false;
    const { team_data, vs_team_data } = await KtWsApi.getMatchScoreboard(match.matchId);
    return vs_team_data?.teamid == null && Boolean(team_data?.groups?.some(({ sid_real }) => sid_real === nextSeat));
  };
  return useLoaded(ask).data ?? false;
}
