/*
 * Runs the retry on fake time against a request that always fails: each ask notes its second and
 * starts the next wait.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { askLater } from './ask_later.ts';
import { HallLoginEvent, KtEvent, OnlineEvent } from './events.ts';

let phone: ReturnType<typeof fakePlatform>;
let failures = 0;
let stop = () => {};
/** When it was asked, in seconds from the start. */
let asked: number[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  phone = fakePlatform();
  asked = [];
  failures = 0;
  const start = performance.now();
  const fail = () => {
    // Without this the earlier listeners would stay, and one event would ask several times.
    stop();
    stop = askLater(++failures, () => {
      asked.push(Math.round((performance.now() - start) / 1000));
      fail();
    });
  };
  fail();
  return () => stop();
});

const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

test('what is refused is asked for less and less often, by each phone in its own time', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  await later(121);
  // With 0.5 a second lasts exactly 1000 ms: waits of 2, 4, 8, 16, then 32 cut to 30.
  expect(asked).toEqual([2, 6, 14, 30, 60, 90, 120]);
  stop();
  await later(60);
  expect(asked).toHaveLength(7);
});

test('a better line is used at once, and in the background nothing is asked', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  await later(20);
  KtEvent.fire(new HallLoginEvent());
  await later(0);
  phone.setResumed(false);
  KtEvent.fire(new OnlineEvent());
  await later(600);
  phone.setResumed(true);
  await later(3);
  // The fourth wait would end at 30, but the login asks at 20; back at 620, the wait is 2 seconds.
  expect(asked).toEqual([2, 6, 14, 20, 622]);
});
