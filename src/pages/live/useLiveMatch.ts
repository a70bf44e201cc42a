import { useRef, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { SharedLoad } from '../../common/shared_load.ts';
import { useFirstFrame, useKtEvent, useView } from '../../navigation/hooks.ts';
import { ApiError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { goneMatch, MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../ui/feedback/request.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { tellWithdrawal } from './withdrawal.tsx';

/**
 * A match that its page keeps up to date. The page is drawn again once its details are there, and when the match is gone:
 * it may be called off at any time.
 */
export function useLiveMatch(matchId: number, { isQuiet }: { isQuiet: boolean }) {
  const view = useView();
  const match = read(MatchDetailsProvider, matchId);
  useHolderValue(match, ({ isLoaded }) => isLoaded);

  const isGone = useHolderValue(match, ({ isGone }) => isGone);
  const [refusal, setRefusal] = useState<string>();

  const loadDetails = async ({ overlay = false, toast = false } = {}) => {
    const ask = () => KtWsApi.getMatchDetail(matchId);
    try {
      await (overlay ? underOverlay(view, ask) : ask());
    } catch (error) {
      if (match.isGone || match.isLoaded) return;
      // Without its details the match can't be shown.
      if (error instanceof ApiError && error.isRefusal) setRefusal(errorMessage(error));
      else if (toast && view.mounted) KtToast.showToast(errorMessage(undefined));
    }
  };

  /** Referees may put the first round off. The details, asked for only once, would still name the old hour. */
  const startsAt = useRef<number>(undefined);
  const followStart = async (secondsLeft: number | null) => {
    if (!secondsLeft) return;
    const next = Date.now() + secondsLeft * 1000;
    if (Math.abs(next - (startsAt.current ?? next)) > 30_000) await KtWsApi.getMatchDetail(matchId);
    startsAt.current = next;
  };

  const askBoard = async () => {
    try {
      const { signup_status, start_lefttime } = await KtWsApi.getMatchScoreboard(matchId);
      await tellWithdrawal(view, matchId, signup_status);
      await followStart(start_lefttime);
    } catch (e) {
      if (!match.isGone) logger.error('_getMatchScoreboard e: ', e);
    }
  };
  // A clock whose time is up asks every second. A busy hall would get ten questions at once from each phone.
  const [board] = useState(() => new SharedLoad());
  const refresh = async () => {
    if (!match.isGone) await board.run(askBoard);
  };

  useFirstFrame(() => void loadDetails({ overlay: !isQuiet, toast: true }));
  useKtEvent(MatchScoreBoardDetailsEvent, (event) => {
    if (event.matchId === matchId) void refresh();
  });
  usePolling(async (isStart) => {
    // What is there may be old when the page or the app comes back, and what couldn't be had is asked for each time.
    const needsDetails = isStart ? match.isLoaded : !match.isLoaded;
    await refresh(); // first, as the clocks go on from what it has told
    if (needsDetails && !match.isGone) void loadDetails();
  });
  /** Why there is nothing to see, in words. The server may use any code for a match that is gone. */
  const hint = isGone ? goneMatch : match.isLoaded ? undefined : refusal;
  return { match, hint };
}
