import { useRef, useState } from 'react';
import { KtWsApi } from '../api/ws_api.ts';
import { MatchScoreBoardDetailsEvent, ShowBlackMaskEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { ScreenAdapter } from '../common/screen_adapter.ts';
import { type StackView, useFirstFrame, useKtEvent, useView, useVisibility } from '../navigation/hooks.ts';
import { ProLoginInfoProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { useHolder } from '../state/useHolder.ts';
import { KtGestureDetector } from '../ui/display/KtGestureDetector.tsx';
import { KtDots } from '../ui/feedback/KtDots.tsx';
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
  const [loading, setLoading] = useState<GdGame>();
  const [masked, setMasked] = useState(false);
  const { matchType } = useHolder(MatchDetailsProvider);

  useKtEvent(ShowBlackMaskEvent, ({ state }) => setMasked(state === 1));
  useSeatDevice(view);
  useFirstFrame(() => {
    const game = new GdGame(view, host.current!);
    setLoading(game);
    game.load().then(
      () => setLoading(undefined),
      (cause) => {
        if (!game.isActive) return; // nobody waits for it any more
        // Nothing on this page leads back without a table.
        logger.error('[GameViewGd] ', cause);
        KtToast.showToast(errorMessage(cause));
        game.backHall();
      },
    );
    return () => game.release();
  });

  return (
    <KtPreventSwipeExit enabled={false}>
      <div className={`${styles.room} ${matchType === 2 ? styles.offline : ''}`}>
        {masked && <div className={styles.mask} />}
        <div ref={host} className={`${styles.game} ${ScreenAdapter.isUsed ? styles.onTablet : ''}`}>
          {loading && <Loading game={loading} />}
        </div>
        <OverlayLayer />
      </div>
    </KtPreventSwipeExit>
  );
}

/** A slow network takes its time: the way back is open from the start, where the table has it, too. */
const Loading = ({ game }: { game: GdGame }) => (
  <div className={styles.loading}>
    <KtDots size={42} />
    {!game.isDedicatedDevice && (
      <KtGestureDetector className={styles.back} label="返回" onTap={game.leave}>
        <img src="assets/images/gameGd/replay/replay_back.png" alt="" />
      </KtGestureDetector>
    )}
  </div>
);

/** On a seat device nobody has chosen the match: the page asks for the one that the device is bound to. */
function useSeatDevice(view: StackView) {
  const matchId = read(ProLoginInfoProvider).matchId ?? 0;
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const isAsking = useRef(false);
  const refresh = async () => {
    if (isAsking.current) return;
    isAsking.current = true;
    await KtWsApi.getMatchScoreboard(view, matchId).catch((e) => logger.error('_getMatchScoreboard e: ', e));
    isAsking.current = false;
  };
  // A count-down is over: what comes next shouldn't take another five seconds.
  useKtEvent(MatchScoreBoardDetailsEvent, () => void (matchId > 0 && refresh()));

  useFirstFrame(() => {
    if (matchId <= 0) return;
    read(MatchDetailsProvider).setMatchId(matchId); // the seat's code names it, and can be scanned before any reply
    void userRequest(view, async () => void (await KtWsApi.getMatchDetail(view, matchId)));
  });
  useVisibility({
    onShow() {
      if (matchId <= 0) return;
      void refresh();
      timer.current = setInterval(() => {
        void refresh();
        // Without its details nobody could play here.
        if (read(MatchDetailsProvider).serverId === null) KtWsApi.getMatchDetail(view, matchId).catch(() => {});
      }, 5000);
    },
    onHide: () => clearInterval(timer.current),
  });
}
