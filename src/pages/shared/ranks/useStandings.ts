import { type RefObject, useRef } from 'react';
import type { MatchDetailsProvider } from '../../../state/match.ts';
import type { KtListViewState } from '../../../ui/display/list_view_state.ts';
import { usePolling } from '../../../ui/usePolling.ts';

/**
 * For a list of how everybody stands: it comes anew once the score board tells that a round has begun or ended. To ask for
 * all teams each time would be too much.
 */
export function useStandings<T>({ scoreboard }: MatchDetailsProvider): RefObject<KtListViewState<T> | null> {
  const list = useRef<KtListViewState<T>>(null);
  const listed = useRef('');
  usePolling((isStart) => {
    const { matchStatus, currentRound, matchRoundStatus, unfinishedTableNum, rank } = scoreboard;
    const progress = [matchStatus, currentRound, matchRoundStatus, unfinishedTableNum === 0, rank].join();
    if (!isStart && progress !== listed.current) void list.current?.renew();
    listed.current = progress;
  });
  return list;
}
