import { useRef, useState } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchScoreBoardDetailsEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { useFirstFrame, useKtEvent, useView, useVisibility } from '../../navigation/hooks.ts';
import { ApiError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { lookAtMatch, MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../ui/feedback/request.ts';
import { usePolling } from '../../ui/usePolling.ts';
import { useViewOfMatch } from '../shared/useOpenedMatch.ts';
import { tellWithdrawal } from './withdrawal.tsx';

/**
 * Keeps the match that a page was opened for up to date, in the holders that all pages of a match read. The page of another
 * match above takes them over; until it closes, this one shows nothing, asks nothing, and writes nothing that comes late.
 * Answers whether there is something to show, and whether the match is gone: it may be called off at any time.
 */
export function useMatch({ isQuiet }: { isQuiet: boolean }): { isThere: boolean; isGone: boolean } {
  const view = useView();
  const [matchId] = useState(() => read(MatchDetailsProvider).matchId ?? 0);
  const owner = useViewOfMatch(matchId);

  const [isGone, setIsGone] = useState(false);
  const isAboutGone = (error: unknown) => {
    const isNotFound = error instanceof ApiError && error.isNotFound;
    if (isNotFound) setIsGone(true);
    return isNotFound;
  };

  /** Without its details the match can't be shown. */
  const hasNoDetails = () => owner.mounted && read(MatchDetailsProvider).gameType === null;
  const loadDetails = async ({ overlay = false, toast = false } = {}) => {
    const ask = () => KtWsApi.getMatchDetail(owner, matchId);
    try {
      await (overlay ? underOverlay(view, ask) : ask());
    } catch (error) {
      if (!isAboutGone(error) && toast && hasNoDetails()) KtToast.showToast(errorMessage(undefined));
    }
  };

  /** Referees may put the first round off. The details, asked for only once, would still name the old hour. */
  const startsAt = useRef<number>(undefined);
  const followStart = async (secondsLeft: number | null) => {
    if (!secondsLeft) return;
    const next = Date.now() + secondsLeft * 1000;
    if (Math.abs(next - (startsAt.current ?? next)) > 30_000) await KtWsApi.getMatchDetail(owner, matchId);
    startsAt.current = next;
  };

  const refresh = async () => {
    if (!owner.mounted || isGone) return;
    try {
      const { signup_status, start_lefttime } = await KtWsApi.getMatchScoreboard(owner, matchId);
      await tellWithdrawal(owner, matchId, signup_status);
      await followStart(start_lefttime);
    } catch (e) {
      if (!isAboutGone(e)) logger.error('_getMatchScoreboard e: ', e);
    }
  };

  useFirstFrame(() => void loadDetails({ overlay: !isQuiet, toast: true }));
  useKtEvent(MatchScoreBoardDetailsEvent, () => void refresh());

  // First it takes the match back from a page that lay above; then the polling below goes on.
  useVisibility({
    onPopNext() {
      if (owner.mounted) return;
      lookAtMatch(matchId);
      void loadDetails({ toast: true });
    },
  });
  usePolling((isStart) => {
    void refresh();
    if (!isStart && !isGone && hasNoDetails()) void loadDetails();
  });

  const isThere = useHolderValue(
    MatchDetailsProvider,
    (details) => details.matchId === matchId && details.gameType !== null,
  );
  return { isThere, isGone };
}
