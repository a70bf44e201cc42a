/*
 * Checks keepPlaces on lists written as short texts, where order and state can be compared at a
 * glance.
 */
import { expect, test } from 'vitest';
import { keepPlaces } from './keep_places.ts';

const merge = keepPlaces<{ id: string; is: string }>({
  isWaiting: ({ is }) => is === 'open',
  settle: ({ id }) => ({ id, is: 'gone' }),
});
/**
 * "a b:gone" gives a as open and b as gone.
 */
const list = (text: string) =>
  text.split(' ').map((row) => {
    const [id, is = 'open'] = row.split(':');
    return { id, is };
  });

test.each([
  ['a b c', 'a c', 'a b:gone c'],
  ['a b c', 'b c a:in', 'a:in b c'],
  ['a b:gone c:in', 'd a c:in', 'a d b:gone c:in'],
  ['a b:in c', 'c', 'a:gone b:in c'],
])('requests %s stay in place when the server lists %s', (shown, renewed, expected) => {
  // Everything missing counts as gone here, yet "b:in" stays, since it no longer waits.
  expect(merge(list(shown), list(renewed), () => true)).toEqual(list(expected));
});

test('a request that may only have slipped beyond the page still waits', () => {
  const isGone = ({ id }: { id: string }) => id === 'a';
  // The missing c isn't gone, so it stays open and d follows it.
  expect(merge(list('a b c'), list('d b'), isGone)).toEqual(list('a:gone b c d'));
});
