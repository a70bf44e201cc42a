/*
 * Draws the progress bar and the speed choice for a clock that is passed in. Neither follows the
 * clock by itself: the component that owns it must render again when it changes. While the bar is
 * held, just the clock's position moves; letting go starts the clock and makes the table jump.
 */
import { type ChangeEvent, type CSSProperties, type PointerEvent, useRef, useState } from 'react';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './controls.module.css';
import { type ReplayClock, speeds } from './replay_clock.ts';

/** How far the replay has come. The table follows when a finger lets go. */
export function ReplaySlider({ clock }: { clock: ReplayClock }) {
  // A ref, because the handlers must see a new value at once, without waiting for a render.
  const isHeld = useRef(false);
  const change = ({ currentTarget }: ChangeEvent<HTMLInputElement>) => {
    if (isHeld.current) clock.drag(currentTarget.valueAsNumber);
    else clock.drop(currentTarget.valueAsNumber); // by a key
  };
  const hold = () => {
    isHeld.current = true;
    // Stops the clock at the touch itself, before any movement; otherwise a tick could move the
    // bar under the finger.
    clock.drag(clock.position);
  };
  const drop = ({ currentTarget }: PointerEvent<HTMLInputElement>) => {
    // A release without a press before it must not make the table jump.
    if (!isHeld.current) return;
    isHeld.current = false;
    clock.drop(currentTarget.valueAsNumber);
  };
  // The bar counts in seconds, its spoken text in plays: with four records and position 6.5 it
  // says 3 / 4 and is filled to 6.5 / 12. Without records the end is 0, and the fill stays 0
  // instead of becoming 0 / 0.
  return (
    <input
      type="range"
      className={styles.slider}
      style={{ '--done': clock.end && clock.position / clock.end } as CSSProperties}
      max={clock.end}
      step="any"
      value={clock.position}
      aria-label="进度"
      aria-valuetext={`${clock.index} / ${clock.records}`}
      onChange={change}
      onPointerDown={hold}
      onPointerUp={drop}
      onPointerCancel={drop}
    />
  );
}

type SpeedOptions = {
  clock: ReplayClock;
  /** What stands behind the number. */
  unit: 'X' | ' X';
  fontSize: number;
};

/** The speed, and above it the choice of all speeds. */
export function SpeedChoice({ clock, unit, fontSize }: SpeedOptions) {
  const [isOpen, setOpen] = useState(false);
  const choose = (speed: number) => {
    setOpen(false);
    clock.chooseSpeed(speed);
  };
  // Serves both the list and the button that opens it, so a speed looks the same in each.
  const label = (speed: number, color: string) => (
    <KtText fontSize={fontSize} fontWeight={700} color={color}>
      {speed}
      {unit}
    </KtText>
  );
  return (
    <div className={styles.speed}>
      {isOpen && (
        <div className={styles.choices}>
          {speeds.map((speed) => (
            <KtGestureDetector key={speed} onTap={() => choose(speed)}>
              {label(speed, speed === clock.speed ? '#e6d87a' : 'var(--text-soft)')}
            </KtGestureDetector>
          ))}
        </div>
      )}
      <KtGestureDetector
        className={`${styles.chosen} ${isOpen ? styles.open : ''}`}
        label={`倍速 ${clock.speed}X`}
        onTap={() => setOpen(!isOpen)}
      >
        {label(clock.speed, 'var(--text-soft)')}
      </KtGestureDetector>
    </div>
  );
}
