import { useEffect } from 'react';
import { KtWsApi } from '../../../api/ws_api.ts';
import { useView } from '../../../navigation/hooks.ts';
import { stack } from '../../../navigation/stack.ts';
import { read } from '../../../state/holder.ts';
import { goneMatch, MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { useLoaded } from '../../../ui/useLoaded.ts';

/**
 * The match that a page is about, loaded where no page below has done so. The page is drawn again once that is there; what
 * shows the match's news follows it with `useHolder(match)`. With a match that is called off the page closes.
 */
export function useMatch(matchId: number): MatchDetailsProvider {
  const match = read(MatchDetailsProvider, matchId);
  useHolderValue(match, ({ isLoaded }) => isLoaded);
  useLoaded(async () => match.isLoaded || KtWsApi.getMatchDetail(matchId));
  useLeaveWith(match);
  return match;
}

function useLeaveWith(match: MatchDetailsProvider): void {
  const { entry } = useView();
  const isGone = useHolderValue(match, ({ isGone }) => isGone);
  useEffect(() => {
    if (!isGone) return;
    if (entry !== stack.topPage) return entry.close();
    KtToast.showToast(goneMatch);
    stack.popPage(); // with the questions that lie on it
  }, [entry, isGone]);
}
