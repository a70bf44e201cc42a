/*
 * Plays ten fixed seeds; a broken rule makes `playHour` itself throw.
 */
import { test } from 'vitest';
import { playHour } from './hall_hour.ts';

test('ten hours on a bad line: nothing is sent twice, lost or left over', async () => {
  for (let seed = 1; seed <= 10; seed++) await playHour(seed);
});
