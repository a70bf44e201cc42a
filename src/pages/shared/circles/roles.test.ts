/*
 * Tries mayRemove with five acting roles, a lost one among them, against targets 1, 2, 3 and 9,
 * and compares the four answers of each at once.
 */
import { expect, test } from 'vitest';
import { mayRemove } from './roles.ts';

test.each([
  // whom: creator, administrator, member, somebody with another role
  ['the creator', 1, [false, true, true, true]],
  ['an administrator', 2, [false, false, true, true]],
  ['a member', 3, [false, false, false, false]],
  ['a visitor', 0, [false, false, false, false]],
  ['somebody whose role has been lost', null, [false, false, false, false]],
])('%s removes only whom they may', (_, role, expected) => {
  expect([1, 2, 3, 9].map((target) => mayRemove(role, target))).toEqual(expected);
});
