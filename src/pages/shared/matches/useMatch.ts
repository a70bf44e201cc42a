import { useEffect } from 'react';
import { KtWsApi } from '../../../api/ws_api.ts';
import { MatchListEvent } from '../../../common/events.ts';
import { useKtEvent, useView } from '../../../navigation/hooks.ts';
import { stack } from '../../../navigation/stack.ts';
import { read } from '../../../state/holder.ts';
import { goneMatch, MatchDetailsProvider } from '../../../state/match.ts';
import { useHolderValue } from '../../../state/useHolder.ts';
import { KtToast } from '../../../ui/feedback/KtToast.tsx';
import { useLoaded } from '../../../ui/useLoaded.ts';
import { calmPollTime, usePolling } from '../../../ui/usePolling.ts';

/**
 * The match that a page is about. Whoever holds it may edit it at any time, and the page is drawn again; what shows how it
 * goes on follows it with `useHolder(match)`. With a match that is called off the page closes.
 */
export function useMatch(matchId: number): MatchDetailsProvider {
  const match = read(MatchDetailsProvider, matchId);
  useHolderValue(match, ({ isLoaded }) => isLoaded);
  const details = useLoaded(() => KtWsApi.getMatchDetail(matchId));
  useMatchNews(() => details.isSettled && void details.load());
  useLeaveWith(match);
  return match;
}

/**
 * For what shows matches as they are set up: the hour, the place, what it costs. That may change at any time, and no phone
 * is sure to hear of it. It also runs when the page comes into sight.
 */
export function useMatchNews(load: () => void): void {
  useKtEvent(MatchListEvent, load);
  usePolling(load, calmPollTime);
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
