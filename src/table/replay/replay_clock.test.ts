/*
 * Runs the replay clock on fake time against a table that writes down the second of each play and
 * jump. Two rules explain the expected numbers: a play spans three seconds of position, and a tick
 * each half second adds half the speed. A play is called as soon as the position enters its span,
 * so from the beginning the first tick already brings one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type Services, setPlatform } from '../../platform/index.ts';
import { ReplayClock } from './replay_clock.ts';

/**
 * The clock reads resumed at each tick, so a test changes this object to send the app away and
 * back.
 */
const app = { resumed: true };
/**
 * Stores nothing, so a place that is handed over has to be remembered by KtSharedPreferences
 * itself.
 */
const preferences = { get: async () => null, set: async () => {} };
let heard: string[];

beforeEach(() => {
  vi.useFakeTimers();
  setPlatform({ app, preferences } as unknown as Services);
  heard = [];
});

/** Writes down at which second a play came, or where the table jumped to. */
function openClock(records: number, delay = 0): { clock: ReplayClock; build: () => void } {
  const clock = new ReplayClock(records);
  // Date is faked along with the timers, so the differences are seconds of fake time.
  const start = Date.now();
  const write = (what: string) => heard.push(`${(Date.now() - start) / 1000}${what}`);
  clock.start(delay);
  return { clock, build: () => clock.drive({ play: () => write(''), seek: (index) => write(` to ${index}`) }) };
}

// At speed 2 a tick adds 1: positions 1, 4 and 7 are reached at 0.5, 2 and 3.5 seconds and enter
// plays 1, 2 and 3.
test.each([
  [3, ['0.5', '1.5', '2.5']],
  [2, ['0.5', '2', '3.5']],
  [1, ['0.5', '3.5', '6.5']],
  [0.5, ['0.5', '6.5', '12.5']],
])('at speed %f each play has its time, and nothing follows the last one', (speed, times) => {
  const { clock, build } = openClock(3);
  build();
  clock.chooseSpeed(speed);
  vi.advanceTimersByTime(60_000);
  expect(heard).toEqual(times);
  // The position stops at 3 * 3 = 9, but the clock still counts as playing.
  expect([clock.position, clock.isPlaying]).toEqual([9, true]);
});

test('no play is lost on a table that comes late, or while nobody looks', () => {
  const { build } = openClock(10, 1000);
  // Ticks without a table move nothing, so the first one that counts comes at 4.5 seconds.
  vi.advanceTimersByTime(4200);
  build();
  vi.advanceTimersByTime(1000);
  app.resumed = false;
  vi.advanceTimersByTime(100_000);
  app.resumed = true;
  // The position waited at 1. Ticks from 105.5 seconds on bring it to 3.5 at 107.5, which is play
  // 2.
  vi.advanceTimersByTime(3000);
  expect(heard).toEqual(['4.5', '107.5']);
});

test('whoever drags before it has started gets one clock, and a table that knows', () => {
  const { clock, build } = openClock(10, 1000);
  vi.advanceTimersByTime(300);
  clock.drag(3);
  clock.drag(4);
  // Dragging has cancelled the delayed start, so ticks now come at 0.8, 1.3 and so on. Position 4
  // lies in play 2, and 6.5 at 2.8 seconds enters play 3.
  clock.drop(4);
  vi.advanceTimersByTime(100);
  build();
  vi.advanceTimersByTime(5600);
  expect(heard).toEqual(['0.4 to 2', '2.8', '5.8']);
  clock.stop();
  vi.advanceTimersByTime(60_000);
  expect(heard.length).toBe(3);
});

test('steps lead from end to end and not beyond, and wait for nobody while it is paused', () => {
  const { clock, build } = openClock(2);
  build();
  // Would lead to index -1 and is refused, like the third step on below.
  clock.step(-1);
  clock.playPause();
  clock.step(1);
  clock.step(1);
  clock.step(1);
  clock.step(-1);
  vi.advanceTimersByTime(10_000);
  expect(heard).toEqual(['0 to 1', '0 to 2', '0 to 1']);
  clock.playPause();
  // The interval kept ticking during the pause without effect; its next tick at 10.5 seconds moves
  // position 3 to 3.5, which is play 2.
  vi.advanceTimersByTime(1000);
  expect(heard.at(-1)).toBe('10.5');
});

test('the full page goes on from where the preview stood, and the next one begins anew', async () => {
  const preview = new ReplayClock(30);
  preview.chooseSpeed(2);
  preview.drag(45);
  preview.handOver();
  const places = [];
  for (const clock of [new ReplayClock(30), new ReplayClock(30)]) {
    // Taking over puts back place 0 and speed 1, so the first clock gets 45 / 3 = 15 and the
    // second starts from nothing.
    await clock.takeOver();
    places.push([clock.index, clock.speed]);
  }
  expect(places).toEqual([
    [15, 2],
    [0, 1],
  ]);
});
