import { KtWsApi } from '../../../api/ws_api.ts';
import { read } from '../../../state/holder.ts';
import { MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { useLoaded } from '../../../ui/useLoaded.ts';

/**
 * The match that a page is about, loaded where no page below has done so. The page is drawn again once that is there; what
 * shows the match's news follows it with `useHolder(match)`.
 */
export function useMatch(matchId: number): MatchDetailsProvider {
  const match = read(MatchDetailsProvider, matchId);
  useHolderValue(match, ({ isLoaded }) => isLoaded);
  useLoaded(async () => match.isLoaded || KtWsApi.getMatchDetail(matchId));
  return match;
}
