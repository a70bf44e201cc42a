/*
 * Shows the world's time and moves it. The world keeps a shift in milliseconds, which is added to
 * the real time when this renders.
 */
import styles from '../phone.module.css';
import { change, useWorld, world } from '../world.ts';

const minute = 60_000;
/**
 * Minutes turned into milliseconds: 43,200 minutes are 30 days of 1,440.
 */
const steps = {
  '+1 min': minute,
  '+10 min': 10 * minute,
  '+1 h': 60 * minute,
  '+1 day': 1440 * minute,
  '+30 days': 43_200 * minute,
};

export function Clock() {
  const clockShift = useWorld(world.look)?.clockShift ?? 0;
  // "now" moves the clock by the negated shift, so after "+1 h" it goes back 3,600,000 ms.
  return (
    <section>
      <h2>
        Clock <time>{new Date(Date.now() + clockShift).toLocaleString('sv')}</time>
      </h2>
      <div className={styles.row}>
        {Object.entries(steps).map(([text, milliseconds]) => (
          <button key={text} type="button" onClick={() => change(world.moveClock(milliseconds))}>
            {text}
          </button>
        ))}
        <button type="button" disabled={!clockShift} onClick={() => change(world.moveClock(-clockShift))}>
          now
        </button>
      </div>
    </section>
  );
}
