/*
 * Feeds hands written as text to the tribute rules and compares the answers as text.
 */
import { expect, test } from 'vitest';
import { formatCards, parseCards, returnCards, tributeCards } from './index.ts';

const [level] = parseCards('d7');

// The wild h7 never goes, and any other seven beats the aces.
test.each([
  ['big small sA s7 h7', 'big'],
  ['small small dA', 'small small'],
  ['s7 c7 h7 dA sA', 's7 c7'],
  ['h7 h7 dA sA d10', 'dA sA'],
  ['h7 d3', 'd3'],
])('at level seven, %s pays %s', (hand, paid) => {
  expect(formatCards(tributeCards(parseCards(hand), level))).toBe(paid);
});

test('up to ten a card can be given in return', () => {
  expect(formatCards(returnCards(parseCards('big small dA cJ s10 s7 d2')))).toBe('s10 s7 d2');
});
