/*
 * Checks what a renewed answer keeps of the known one: the very objects where records say the
 * same, and at least the row keys where an id links a changed record to its older self. Identity
 * is compared, as equal content would prove nothing.
 */
import { expect, test } from 'vitest';
import { keepKnown, keyOf } from './keys.ts';

/**
 * The random time differs in each record and must be ignored, or no object could be reused.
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

test('what has changed keeps its row, also in a list inside a record, and nothing else gets it', () => {
  const zone = (title: string, ...matches: object[]) => ({ _id: 7, title, matches });
  const known = [match(1), zone('金陵', match(3), match(4)), { text: 'nobody knows which' }];
  const keys = known.map(keyOf);
  const inner = (known[1] as ReturnType<typeof zone>).matches;
  const innerKeys = inner.map(keyOf);

  const renewed = keepKnown(known, [
    match(2),
    zone('江南', match(4), match(3, { title: '夜赛' })),
    { text: '?' },
    match(1),
  ]);
  // The zone keeps its key through its `_id`, despite the new title. The text has no id to match
  // by, so its key is new: -1.
  expect(renewed.map((item) => keys.indexOf(keyOf(item)))).toEqual([-1, 1, -1, 0]);
  const { title, matches } = renewed[1] as ReturnType<typeof zone>;
  expect([title, matches[0] === inner[1], matches[1] === inner[0]]).toEqual(['江南', true, false]);
  expect(matches.map(keyOf)).toEqual(innerKeys.toReversed());
});
