import { useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchListEvent, MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { SharedLoad } from '../../common/shared_load.ts';
import { useFirstFrame, useKtEvent, useView } from '../../navigation/hooks.ts';
import { ApiError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../ui/feedback/request.ts';
import { usePolling, useSecondTries } from '../../ui/usePolling.ts';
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

  const [failures, setFailures] = useState(0);
  const loadDetails = async ({ overlay = false, toast = false } = {}) => {
    const ask = () => KtWsApi.getMatchDetail(matchId);
    try {
      await (overlay ? underOverlay(view, ask) : ask());
      setFailures(0);
    } catch (error) {
      setFailures((before) => (match.isCalledOff ? 0 : before + 1));
      if (match.isGone || match.isLoaded) return;
      // Without its details the match can't be shown.
      if (error instanceof ApiError && error.isRefusal) setRefusal(errorMessage(error));
      else if (toast && view.mounted) KtToast.showToast(errorMessage(undefined));
    }
  };

  const askBoard = async () => {
    try {
      const { signup_status } = await KtWsApi.getMatchScoreboard(matchId);
      await tellWithdrawal(view, matchId, signup_status);
    } catch (e) {
      if (!match.isGone) logger.error('_getMatchScoreboard e: ', e);
      throw e;
    }
  };
  // A clock whose time is up asks every second. A busy hall would get ten questions at once from each phone.
  const [board] = useState(() => new SharedLoad(() => view.mounted && !match.isGone));
  const refresh = async () => {
    if (!match.isGone) await board.run(askBoard);
  };

  useFirstFrame(() => void loadDetails({ overlay: !isQuiet && !match.isLoaded, toast: true }));
  useSecondTries(failures, () => void loadDetails());
  useKtEvent(MatchScoreBoardDetailsEvent, (event) => {
    if (event.matchId === matchId) void refresh();
  });
  usePolling(async (isStart) => {
    if (isStart || !match.isAtRest) await refresh();
    if (!isStart && match.isGone && !match.isCalledOff) void loadDetails(); // the hall may only have been busy
  });
  /** Whoever holds the match may edit it at any time, and one that seems to be gone may only have had a busy hall. */
  const renewDetails = () => {
    if (match.isLoaded || match.isGone) void loadDetails();
  };
  useKtEvent(MatchListEvent, renewDetails);
  usePolling(
    (isStart, isNews) => {
      if (isNews) void refresh();
      if (isStart || isNews || !match.isAtRest) renewDetails();
    },
    { isCalm: true },
  );
  /** Why there is nothing to see, in words. The server may use any code for a match that is gone. */
  const hint = isGone ? match.goneText : match.isLoaded ? undefined : refusal;
  return { match, hint };
}
