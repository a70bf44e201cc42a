import { type RefObject, useRef } from 'react';
import type { MatchDetailsProvider } from '../../../state/match.ts';
import type { KtListViewState } from '../../../ui/display/list_view_state.ts';
import { usePolling } from '../../../ui/usePolling.ts';

/**
 * For a list of how everybody stands. It comes anew once the score board tells that a round has begun or ended, and now and
 * then, as somebody may give up at any time. To ask for all teams whenever one of them has scored would be too much.
 */
export function useStandings<T>(match: MatchDetailsProvider): RefObject<KtListViewState<T> | null> {
  const list = useRef<KtListViewState<T>>(null);
  const listed = useRef('');
  const renew = () => void list.current?.renew();
  usePolling((isStart) => {
    const { matchStatus, currentRound, matchRoundStatus, unfinishedTableNum } = match.scoreboard;
    const progress = [matchStatus, currentRound, matchRoundStatus, unfinishedTableNum === 0].join();
    if (!isStart && progress !== listed.current) renew();
    listed.current = progress;
  });
  usePolling(
    (isStart, isNews) => {
      if (isNews || (!isStart && !match.isAtRest)) renew();
    },
    { isCalm: true },
  );
  return list;
}
