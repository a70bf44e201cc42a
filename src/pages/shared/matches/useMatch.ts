import { useEffect } from 'react';
import { KtWsApi } from '../../../api/ws_api.ts';
import { MatchListEvent } from '../../../common/events.ts';
import { useKtEvent, useView } from '../../../navigation/hooks.ts';
import { stack } from '../../../navigation/stack.ts';
import { read } from '../../../state/holder.ts';
import { MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { usePolled } from '../../../ui/useLoaded.ts';

/**
 * The match that a page is about. Whoever holds it may edit it at any time, and the page is drawn again; what shows how it
 * goes on follows it with `useHolder(match)`. With a match that is called off the page closes.
 */
export function useMatch(matchId: number): MatchDetailsProvider {
  const match = read(MatchDetailsProvider, matchId);
  useHolderValue(match, ({ isLoaded }) => isLoaded);
  const { load } = usePolled(() => KtWsApi.getMatchDetail(matchId), { isCalm: true });
  useKtEvent(MatchListEvent, () => void load());
  useLeaveWith(match);
  return match;
}

function useLeaveWith(match: MatchDetailsProvider): void {
  const { entry } = useView();
  const isGone = useHolderValue(match, ({ isGone }) => isGone);
  useEffect(() => {
    if (!isGone) return;
    if (entry !== stack.topPage) return entry.close();
    KtToast.showToast(match.goneText);
    stack.popPage(); // with the questions that lie on it
  }, [entry, isGone, match]);
}
