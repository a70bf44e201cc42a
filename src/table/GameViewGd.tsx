import { useRef, useState } from 'react';
import { ShowBlackMaskEvent } from '../common/events.ts';
import { ScreenAdapter } from '../common/screen_adapter.ts';
import { useFirstFrame, useKtEvent, useView } from '../navigation/hooks.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { useHolder } from '../state/useHolder.ts';
import { KtPreventSwipeExit } from '../ui/feedback/KtPreventSwipeExit.tsx';
import styles from './GameViewGd.module.css';
import { GdGame } from './game/gd_game.ts';
import { OverlayLayer } from './panels/OverlayManager.tsx';

/** The card table of the match that the user is looking at. */
export default function GameViewGd() {
  const view = useView();
  const host = useRef<HTMLDivElement>(null);
  const [masked, setMasked] = useState(false);
  const { matchType } = useHolder(MatchDetailsProvider);

  useKtEvent(ShowBlackMaskEvent, ({ state }) => setMasked(state === 1));
  useFirstFrame(() => {
    const game = new GdGame(view, host.current!);
    void game.load();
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
