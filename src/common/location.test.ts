/*
 * Tests the search for a position against a fake phone. Its `watch` hands its two callbacks to the
 * test, which then plays the phone by calling `found` or `fail`. The counters show how many
 * searches were started and how many still run, so a search that is never stopped is noticed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import type { Position } from '../platform/index.ts';
import { KtLocationUtil } from './location.ts';

/** What the phone's own search for its place tells, and whether it still runs. */
let found: (position: Position | null) => void;
let fail: (cause: unknown) => void;
let searches = 0;
let running = 0;

// Only the counters and the platform start afresh. The series and its listeners live in the
// module, so a test has to end the series it began.
beforeEach(() => {
  vi.useFakeTimers();
  searches = 0;
  running = 0;
  fakePlatform({
    location: {
      isEnabled: async () => true,
      permission: async () => 'whileInUse',
      requestPermission: async () => 'whileInUse',
      openSettings: async () => {},
      watch(run, onFailure) {
        [found, fail] = [run, onFailure];
        searches++;
        running++;
        return () => void running--;
      },
    },
  });
});
afterEach(() => void vi.useRealTimers());

// Tiananmen as satellites see it, and as the platform's maps have it.
const satellites = { latitude: 39.90734, longitude: 116.39089 };

test('a position comes in the coordinates of the maps', async () => {
  const position = KtLocationUtil.singleLocation();
  // Works before any await, since `singleLocation` calls `watch` synchronously and `found` is
  // already set.
  found(satellites);
  const { latitude, longitude } = await position;
  expect(latitude).toBeCloseTo(39.915, 2);
  expect(longitude).toBeCloseTo(116.4035, 2);
  expect(running).toBe(0);
});

test.each([
  ['an answer without a position', () => found(null), '获取到无效的定位信息'],
  ['a refusal', () => fail(new Error()), '启动定位失败'],
  ['ten seconds of silence', () => vi.advanceTimersByTime(10_000), '获取定位超时'],
])('%s ends the search', async (_, happen, message) => {
  const position = KtLocationUtil.singleLocation();
  happen();
  await expect(position).rejects.toThrow(message);
  expect(running).toBe(0);
});

test('a series is shared, survives an empty answer, and ends with its last listener or a refusal', () => {
  const told: string[] = [];
  const listen = (name: string) =>
    KtLocationUtil.seriesLocation({
      onPosition: () => told.push(`${name} found`),
      onError: ({ message }) => told.push(`${name} ${message}`),
      onEnd: () => told.push(`${name} ended`),
    });
  const stops = [listen('A'), listen('B')];
  expect(searches).toBe(1);
  found(null);
  // B still listens, so the search goes on and only B hears of the next position.
  stops[0]();
  found(satellites);
  expect(told).toEqual(['A 获取到无效的定位信息', 'B 获取到无效的定位信息', 'B found']);
  stops[1]();
  expect(running).toBe(0);

  told.length = 0;
  listen('C');
  fail(new Error());
  // The end is told after a refusal, but wasn't to A and B, who stopped by themselves.
  expect(told).toEqual(['C 启动连续定位失败', 'C ended']);
  expect([searches, running]).toEqual([2, 0]);
});
