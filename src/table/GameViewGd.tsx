import { useRef, useState } from 'react';
import { KtWsApi } from '../api/ws_api.ts';
import { MatchType } from '../common/enums.ts';
import { MatchScoreBoardDetailsEvent, ShowBlackMaskEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { ScreenAdapter } from '../common/screen_adapter.ts';
import { useFirstFrame, useKtEvent, useView } from '../navigation/hooks.ts';
import { platform } from '../platform/index.ts';
import { ProLoginInfoProvider, UserLoginDeviceStateProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { useHolder, useHolderValue } from '../state/useHolder.ts';
import { KtText } from '../ui/display/KtText.tsx';
import { KtPreventSwipeExit } from '../ui/feedback/KtPreventSwipeExit.tsx';
import { userRequest } from '../ui/feedback/request.ts';
import { usePolling } from '../ui/usePolling.ts';
import { GdGame } from './game/gd_game.tsx';
import { OverlayLayer } from './panels/OverlayManager.tsx';
import styles from './TableRoom.module.css';
import { TableRoom } from './TableRoom.tsx';

/** The card table of a match. It is left by its own buttons only. */
export default function GameViewGd({ extra: matchId }: { extra: number }) {
  const match = read(MatchDetailsProvider, matchId);
  const isOffline = useHolderValue(match, ({ matchType }) => matchType === MatchType.offline);
  const [masked, setMasked] = useState(false);

  useKtEvent(ShowBlackMaskEvent, ({ state }) => setMasked(state === 1));
  useNews(match);

  return (
    <KtPreventSwipeExit enabled={false}>
      <TableRoom
        open={(view, host) => new GdGame(view, host, match)}
        className={ScreenAdapter.isUsed ? styles.onTablet : undefined}
        isOffline={isOffline}
      >
        {masked && <div className={styles.mask} />}
      </TableRoom>
      <OverlayLayer />
      <CutOffNotice />
    </KtPreventSwipeExit>
  );
}

/** Nobody holds a seat device in their hand: while its cards only seem to wait for a player, it says why. */
function CutOffNotice() {
  const { isCutOff } = useHolder(UserLoginDeviceStateProvider);
  if (!isCutOff) return null;
  return (
    <div className={styles.cutOff} role="status">
      <KtText fontSize="title">{KtLocalizations.of().networkAbnormalityPleaseTryAgainLater}</KtText>
    </div>
  );
}

/** What the table has to know of its match from the hall. On a seat device no page below keeps it up to date. */
function useNews(match: MatchDetailsProvider) {
  const view = useView();
  const isSeatDevice = read(ProLoginInfoProvider).matchId === match.matchId;
  const isAsking = useRef(false);
  const refresh = async () => {
    if (isAsking.current) return;
    isAsking.current = true;
    await KtWsApi.getMatchScoreboard(match.matchId).catch((e) => logger.error('_getMatchScoreboard e: ', e));
    isAsking.current = false;
  };
  // A count-down is over: what comes next shouldn't take another five seconds.
  useKtEvent(MatchScoreBoardDetailsEvent, () => void (isSeatDevice && refresh()));

  useFirstFrame(() => {
    if (!isSeatDevice) return;
    void platform.patches?.confirm(); // or the phone would take a new patch back in the middle of a deal
    void userRequest(view, () => KtWsApi.getMatchDetail(match.matchId));
  });
  usePolling((isStart) => {
    if (isSeatDevice) void refresh();
    // Nobody can play here before the match names its server, which may be when it begins.
    if (!isStart && !match.serverId) KtWsApi.getMatchDetail(match.matchId).catch(() => {});
  });
}
