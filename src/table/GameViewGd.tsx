import { useRef, useState } from 'react';
import { KtWsApi } from '../api/ws_api.ts';
import { MatchScoreBoardDetailsEvent, ShowBlackMaskEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import { ScreenAdapter } from '../common/screen_adapter.ts';
import { type StackView, useFirstFrame, useKtEvent, useView, useVisibility } from '../navigation/hooks.ts';
import { ProLoginInfoProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { userRequest } from '../ui/feedback/request.ts';
import { GdGame } from './game/gd_game.tsx';
import { OverlayLayer } from './panels/OverlayManager.tsx';
import styles from './TableRoom.module.css';
import { TableRoom } from './TableRoom.tsx';

/** The card table of the match that the user is looking at. */
export default function GameViewGd() {
  const view = useView();
  const [masked, setMasked] = useState(false);

  useKtEvent(ShowBlackMaskEvent, ({ state }) => setMasked(state === 1));
  useSeatDevice(view);

  return (
    <>
      <TableRoom
        open={(view, host) => new GdGame(view, host)}
        className={ScreenAdapter.isUsed ? styles.onTablet : undefined}
      >
        {masked && <div className={styles.mask} />}
      </TableRoom>
      <OverlayLayer />
    </>
  );
}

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
