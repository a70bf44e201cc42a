/*
 * Runs the frame loop against a simulated screen and clock, so that a minute passes at once. The
 * seconds handed to the callback are collected and compared with the time that went by.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Frames } from './frames.ts';

/** A screen that can show so many pictures a second. Time passes only as it does. */
function turnOn(perSecond: number) {
  let now = 1000;
  let next: ((now: number) => void) | undefined;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.stubGlobal('requestAnimationFrame', (run: typeof next) => {
    next = run;
    return 1;
  });
  vi.stubGlobal('cancelAnimationFrame', () => {
    next = undefined;
  });
  return (seconds: number) => {
    // Sixty steps of 1000 / 60 may add up to just under a second; the tiny allowance keeps that
    // from giving one frame more.
    for (const end = now + seconds * 1000 - 1e-6; now < end; ) {
      now += 1000 / perSecond;
      const run = next;
      // Cleared before the run, which may itself ask for the next frame.
      next = undefined;
      run?.(now);
    }
  };
}

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

// At 61 Hz a frame comes every 16.4 ms, and the next is due at most 0.95 * 16.67 = 15.8 ms after
// the last, so none is left out.
test.each([
  [50, 50],
  [60, 60],
  [61, 61], // nearly all phones of 60 are a little off: to leave one out would be seen
  [90, 60],
  [120, 60],
  [144, 60],
])('a screen of %i Hz gets %i pictures a second, and no time is lost', (perSecond, wanted) => {
  const pass = turnOn(perSecond);
  const times: number[] = [];
  const frames = new Frames((seconds) => {
    times.push(seconds);
    frames.wake();
  }, 60);
  frames.wake();
  pass(10);
  expect(Math.round(times.length / 10)).toBe(wanted);
  expect(10 - times.reduce((sum, seconds) => sum + seconds)).toBeLessThan(1 / 60);
});

test('without anybody who needs a frame it sleeps, and its sleep counts for nobody', () => {
  const pass = turnOn(60);
  const times: number[] = [];
  const frames = new Frames((seconds) => times.push(Math.round(seconds * 60)), 60);
  frames.wake();
  pass(60);
  expect(times).toEqual([1]);
  // Two wakes share one request, and the minute asleep is not handed over as elapsed time.
  frames.wake();
  frames.wake();
  pass(60);
  expect(times).toEqual([1, 1]);
  frames.wake();
  frames.stop();
  frames.wake();
  pass(1);
  expect(times).toEqual([1, 1]);
});
