/*
 * Checks by identity, not just by content, that unchanged records survive a renewed answer.
 */
import { expect, test } from 'vitest';
import { keepKnown } from './news.ts';

/**
 * The random time differs on each call, so records match only if the comparison leaves it out.
 */
const match = (id: number, more = {}) => ({ id, start_lefttime: Math.random(), ...more });

test('records that say the same stay the same objects, wherever they stand now', () => {
  const known = [match(1), match(2), match(3)];
  expect(keepKnown(known, [match(1), match(2), match(3)])).toBe(known);
  const renewed = keepKnown(known, [match(4), match(3), match(1), match(2, { title: '夜赛' })]);
  expect(renewed.map((item) => known.indexOf(item))).toEqual([-1, 2, 0, -1]);
  expect(new Set(keepKnown(known, [match(1), match(1)])).size).toBe(2); // no row stands for two
  expect(keepKnown(known, [])).toEqual([]);
});
