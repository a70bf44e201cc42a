/*
 * Checks how times are read, written and compared by calendar day. Expected moments are built from
 * local date parts, so the results hold in whichever time zone the tests run.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { KtTimeUtil } from './time.ts';

/**
 * Months count from 0 here, so 4 is May.
 */
const seconds = (...local: [number, number, number, number?, number?, number?]) => new Date(...local).getTime() / 1000;

// Month 13 isn't refused but rolls over into January 2025, whereas a text too short for its
// pattern gives 0.
test.each([
  ['2024-05-01 10:20:30', undefined, seconds(2024, 4, 1, 10, 20, 30)],
  ['2024年05月01日', 'yyyy年MM月dd日', seconds(2024, 4, 1)],
  ['2024-13-01', 'yyyy-MM-dd', seconds(2025, 0, 1)],
  ['2024-05-01', undefined, 0],
  ['', undefined, 0],
  ['abc', undefined, 0],
])('"%s" in %s names the time %i', (text, pattern, time) => {
  expect(KtTimeUtil.stringToTimestamp(text, pattern)).toBe(time);
});

test('the servers are told a time as Beijing has it, wherever the phone is', () => {
  // 20:00 UTC plus eight hours is 04:00 on the next day.
  const evening = Date.UTC(2025, 4, 1, 20) / 1000;
  expect(KtTimeUtil.toBeijing(KtTimeUtil.timeFormat(evening))).toBe('2025-05-02 04:00:00');
});

test('a moment that must be there is refused when unreadable', () => {
  expect(() => KtTimeUtil.stringToDateTime('2024-05-01')).toThrow('Error parsing date string');
});

// Fractions are cut off, 754.9 being 12 minutes and 34 seconds, and negative lengths count as 0.
test.each([
  [59, '00:59'],
  [754.9, '12:34'],
  [3600, '01:00:00'],
  [360300, '100:05:00'],
  [-3, '00:00'],
])('%d seconds last %s', (length, text) => {
  expect(KtTimeUtil.formatDuration(length)).toBe(text);
});

describe('late on New Year’s Eve', () => {
  // Ten minutes before midnight, days can't be told apart by counting 24 hours, and tomorrow lies
  // in another year.
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 11, 31, 23, 50) }));
  afterEach(() => void vi.useRealTimers());

  test.each([
    [seconds(2024, 11, 31, 0, 0, 0), 'today', '00:00'],
    [seconds(2024, 11, 30, 23, 59, 59), 'another day', '12月30日'],
    [seconds(2025, 0, 1, 0, 0, 0), 'tomorrow', '01月01日'],
    [seconds(2025, 0, 1, 23, 59, 59), 'tomorrow', '01月01日'],
    [seconds(2025, 0, 2, 12), 'overmorrow', '01月02日'],
    [seconds(2023, 11, 31, 12), 'another day', '12月31日'],
  ])('%d is %s', (time, day, text) => {
    const { isToday, isTomorrow, isOvermorrow } = KtTimeUtil;
    // Exactly one of the three may hold, or none for "another day", such as the same date a year
    // earlier.
    expect([isToday(time), isTomorrow(time), isOvermorrow(time)]).toEqual(
      ['today', 'tomorrow', 'overmorrow'].map((name) => name === day),
    );
    expect(KtTimeUtil.formatTimestampForTodayOrNot(time)).toBe(text);
  });
});
