/*
 * Runs the countdown on fake timers whose clock begins at 0, so the times at which it finishes can
 * be compared to the millisecond. Advancing the timers moves the clock and the ticks together,
 * while setting the system time moves the clock alone, as sleep or a corrected clock would. States
 * that a test starts are collected and stopped after it, because they share one timer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatCountDown, KtCountDownState } from './count_down_state.ts';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
const states: KtCountDownState[] = [];
afterEach(() => {
  // Before the fake timers go: a state left running would keep the shared timer set, and the next
  // start would not make a new one.
  for (const state of states.splice(0)) state.stop();
  vi.useRealTimers();
});

test.each([
  [3661, 'HH:mm:ss', '01:01:01'],
  [360_000, 'HH:mm:ss', '100:00:00'],
  [3700, 'mmss', '0140'],
  [0, 'HHmmss', '000000'],
])('%d s as %s', (seconds, pattern, text) => expect(formatCountDown(seconds, pattern)).toBe(text));

function start(seconds: number, isPause = false) {
  const finished: number[] = [];
  const state = new KtCountDownState(seconds, isPause, () => finished.push(Date.now()));
  states.push(state);
  state.isVisible = true;
  state.start();
  return { state, finished };
}

test('counts whole seconds down, is up on time and says so again every second', () => {
  const { state, finished } = start(3);
  const drawn = vi.fn();
  state.listen(drawn);
  vi.advanceTimersByTime(500);
  expect(state.seconds).toBe(3);
  vi.advanceTimersByTime(500);
  expect(state.seconds).toBe(2);
  state.isVisible = false;
  vi.advanceTimersByTime(4200);
  expect(drawn).toHaveBeenCalledTimes(1);
  // The tick at 3000 brings the time left to 0, and the one after it tells the owner, at 3050.
  expect(finished).toEqual([3050, 4050, 5050]);
  state.stop();
  vi.advanceTimersByTime(5000);
  expect(finished).toHaveLength(3);
});

test('a phone that slept loses no time, a pause does', () => {
  const { state } = start(60);
  vi.setSystemTime(20_000);
  vi.advanceTimersByTime(50);
  // The tick comes at 20050, so 60000 - 20050 = 39950 ms are left, rounded up to 40.
  expect(state.seconds).toBe(40);
  state.update(40, true);
  vi.advanceTimersByTime(10_000);
  state.update(40, false);
  vi.advanceTimersByTime(1000);
  expect(state.seconds).toBe(39);
});

test('once the time is up, it says so also after the clock was set back', () => {
  const { finished } = start(0);
  vi.advanceTimersByTime(50);
  vi.setSystemTime(-3_600_000);
  vi.advanceTimersByTime(1100);
  expect(finished.length).toBeGreaterThan(1);
});

test('follows its owner only when that is far away', () => {
  const { state, finished } = start(60);
  vi.advanceTimersByTime(10_000);
  state.update(52, false);
  // 52 is 2 s off and within the 3 s allowed; 54 is 4 s off and is taken over.
  expect(state.seconds).toBe(50);
  state.update(54, false);
  expect(state.seconds).toBe(54);
  state.update(-5, false);
  vi.advanceTimersByTime(50);
  expect([state.seconds, finished.length]).toEqual([0, 1]);
});
