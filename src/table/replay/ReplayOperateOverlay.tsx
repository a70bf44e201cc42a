/*
 * Lays playback controls over a replayed table and owns the clock behind them. After the first
 * frame the clock takes over the stored place and speed, is tied to the game and starts. From then
 * on the slider and the step, pause and speed buttons speak to the clock, which calls play or seek
 * on the game; the way back goes to the game directly. The clock lives outside the part that
 * hides, so the replay goes on without its controls.
 */
import { type ReactNode, useRef, useState } from 'react';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { ReplaySlider, SpeedChoice } from './controls.tsx';
import type { GdGameReplay } from './gd_game_replay.tsx';
import styles from './ReplayOperateOverlay.module.css';
import { ReplayClock } from './replay_clock.ts';

type Options = { game: Pick<GdGameReplay, 'data' | 'play' | 'seek' | 'backHall'> };

/** Drives the replay on the whole screen. A tap beside its controls hides them, or brings them back. */
export function ReplayOperateOverlay({ game }: Options) {
  const view = useView();
  // A deal without records makes a clock of length zero.
  const [clock] = useState(() => new ReplayClock(game.data.records?.length ?? 0));
  useHolder(clock);
  const [isShown, setShown] = useState(true);

  const start = async () => {
    // This comes before drive, because drive makes the game jump to the place the clock holds:
    // position 45 means 15 plays.
    await clock.takeOver();
    // The page may have gone during the wait. Its cleanup has run by then, and a timer started now
    // would never be stopped.
    if (!view.mounted) return;
    clock.drive(game);
    // After this delay the clock ticks each half second, so a replay from the beginning shows its
    // first play after about one second.
    clock.start(500);
  };
  useFirstFrame(() => {
    void start();
    return () => clock.stop();
  });

  return (
    <div className={styles.overlay}>
      <div className={styles.ground} onClick={() => setShown(!isShown)} />
      {isShown && (
        <div className={styles.controls}>
          <KtGestureDetector className={styles.back} label="返回" onTap={() => game.backHall()}>
            <img src="assets/images/gameGd/replay/replay_back.png" alt="" />
          </KtGestureDetector>
          <div className={styles.row}>
            <div className={styles.steps}>
              <KtText {...grey}>第 </KtText>
              <KtText {...grey} color="var(--gold)">
                {clock.index}
              </KtText>
              <KtText {...grey}>{` / ${clock.records}步`}</KtText>
            </div>
            <ReplaySlider clock={clock} />
            <SpeedChoice clock={clock} unit="X" fontSize={16} />
            <div className={styles.transport}>
              <ThrottleButton label="上一步" onTap={() => clock.step(-1)}>
                <img src="assets/images/gameGd/replay/next_left.png" alt="" />
              </ThrottleButton>
              <KtGestureDetector label={clock.isPlaying ? '暂停' : '播放'} onTap={clock.playPause}>
                <img src={`assets/images/gameGd/replay/${clock.isPlaying ? 'pause' : 'play'}.png`} alt="" />
              </KtGestureDetector>
              <ThrottleButton label="下一步" onTap={() => clock.step(1)}>
                <img src="assets/images/gameGd/replay/next_right.png" alt="" />
              </ThrottleButton>
            </div>
          </div>
        </div>
      )}
    </div>
  );
}

const grey = { fontSize: 18.67, color: 'var(--text-soft)' } as const;

type Throttled = { label: string; onTap: () => void; children: ReactNode };

/** A finger that trembles steps once: for a fifth of a second, no other tap counts. */
function ThrottleButton({ label, onTap, children }: Throttled) {
  // Kept per button, so a step on doesn't block a step back. A refused tap doesn't lengthen the
  // wait: taps at 0, 100 and 250 ms step at 0 and 250.
  const mayTapAt = useRef(0);
  const handleTap = () => {
    if (performance.now() < mayTapAt.current) return;
    mayTapAt.current = performance.now() + 200;
    onTap();
  };
  return (
    <KtGestureDetector label={label} onTap={handleTap}>
      {children}
    </KtGestureDetector>
  );
}
