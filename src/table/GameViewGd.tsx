import { useRef, useState } from 'react';
import { KtWsApi } from '../api/ws_api.ts';
import { ShowBlackMaskEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { ScreenAdapter } from '../common/screen_adapter.ts';
import { type StackView, useFirstFrame, useKtEvent, useView, useVisibility } from '../navigation/hooks.ts';
import { ProLoginInfoProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { useHolder } from '../state/useHolder.ts';
import { KtPreventSwipeExit } from '../ui/feedback/KtPreventSwipeExit.tsx';
import { KtToast } from '../ui/feedback/KtToast.tsx';
import { errorMessage, userRequest } from '../ui/feedback/request.ts';
import styles from './GameViewGd.module.css';
import { GdGame } from './game/gd_game.tsx';
import { OverlayLayer } from './panels/OverlayManager.tsx';

/** The card table of the match that the user is looking at. */
export default function GameViewGd() {
  const view = useView();
  const host = useRef<HTMLDivElement>(null);
  const [masked, setMasked] = useState(false);
  const { matchType } = useHolder(MatchDetailsProvider);

  useKtEvent(ShowBlackMaskEvent, ({ state }) => setMasked(state === 1));
  useSeatDevice(view);
  useFirstFrame(() => {
    const game = new GdGame(view, host.current!);
    game.load().catch((cause) => {
      // Nothing on this page leads back without a table.
      logger.error('[GameViewGd] ', cause);
      KtToast.showToast(errorMessage(cause));
      game.backHall();
    });
    return () => game.release();
  });

  return (
    <KtPreventSwipeExit enabled={false}>
      <div className={`${styles.room} ${matchType === 2 ? styles.offline : ''}`}>
        {masked && <div className={styles.mask} />}
        <div ref={host} className={`${styles.game} ${ScreenAdapter.isUsed ? styles.onTablet : ''}`} />
        <OverlayLayer />
      </div>
    </KtPreventSwipeExit>
  );
}

/** On a seat device nobody has chosen the match: the page asks for the one that the device is bound to. */
function useSeatDevice(view: StackView) {
  const matchId = read(ProLoginInfoProvider).matchId ?? 0;
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const getMatchScoreboard = () =>
    KtWsApi.getMatchScoreboard(view, matchId).catch((e) => logger.error('_getMatchScoreboard e: ', e));

  useFirstFrame(() => {
    if (matchId > 0) void userRequest(view, async () => void (await KtWsApi.getMatchDetail(view, matchId)));
  });
  useVisibility({
    onShow() {
      if (matchId <= 0) return;
      void getMatchScoreboard();
      timer.current = setInterval(getMatchScoreboard, 5000);
    },
    onHide: () => clearInterval(timer.current),
  });
}
