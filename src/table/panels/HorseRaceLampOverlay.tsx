/*
 * Runs a text across a strip from right to left and removes the strip after the last pass. The
 * browser's own animation does the moving, so nothing is drawn anew on the way. Its end also
 * clears the text in the model.
 */
import { useEffect, useRef } from 'react';
import { KtText } from '../../ui/display/KtText.tsx';
import type { BaseGame } from '../stage/base_game.ts';
import styles from './HorseRaceLampOverlay.module.css';
import { OverlayManager } from './OverlayManager.tsx';

/**
 * This is also where the text starts, just beyond the right edge.
 */
const width = 424;
/** Pixels a second. */
const pace = 60;
const passes = 3;

/** The organiser's announcement. It runs through three times and goes. */
export function HorseRaceLampOverlay({
  game,
  text,
  menuVisible,
}: {
  game: BaseGame;
  text: string;
  menuVisible: boolean;
}) {
  const line = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The text has to cross the strip and its own length: 536 pixels of text make a way of 960,
    // from 424 to -536, in 16 seconds.
    const way = line.current!.scrollWidth + width;
    const running = line.current!.animate(
      [{ transform: `translateX(${width}px)` }, { transform: `translateX(${width - way}px)` }],
      { duration: Math.round(way / pace) * 1000, iterations: passes },
    );
    running.onfinish = () => {
      game.gameModel.mHorseRaceLampText = '';
      OverlayManager.removeOverlay('horseRaceLampOverlay');
    };
    // A cancelled animation doesn't finish, so unmounting leaves the model's text alone.
    return () => running.cancel();
  }, [game]);
  const place = !menuVisible ? styles.bottom : game.gameModel.isHandGrabbedCard ? styles.belowSide : styles.top;
  return (
    <div className={`${styles.strip} ${place}`}>
      <div ref={line} className={styles.line}>
        <KtText fontSize={16}>{text}</KtText>
      </div>
    </div>
  );
}
