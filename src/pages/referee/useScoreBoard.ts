import { KtWsApi } from '../../api/ws_api.ts';
import { usePolled } from '../../ui/useLoaded.ts';

/**
 * Keeps up to date which round is played, and all else that only the score board tells. The pages beneath one that is in sight
 * ask for nothing, so each that goes by it has to.
 */
export const useScoreBoard = (matchId: number) =>
  usePolled(async () => void (await KtWsApi.getMatchScoreboard(matchId)));
