/*
 * Checks where the cards of a hand lie, which ones a swipe selects and how outlines are divided.
 * Cards are plain strings "column.row", with row 0 at the bottom. The swipe and outline tests take
 * their places from layOut, so they depend on its distances, too.
 */
import { expect, test } from 'vitest';
import { layOut, outlinePart, Swipe } from './hand_layout.ts';

const columns = (...lengths: number[]) => lengths.map((length, i) => Array.from({ length }, (_, k) => `${i}.${k}`));
const place = (lengths: number[], card: string) => layOut(columns(...lengths), 410).find((one) => one.card === card);

// Fifteen columns keep the full pitch of 136: the first lies at 140 - 15 * 136 / 2 = -880, the
// last at -880 + 14 * 136 = 1024. Twenty shrink it to 102 and start at -880 again.
test.each([
  [Array(15).fill(1), '0.0', { x: -880, y: 410, scale: [1, 1], order: 10 }],
  [Array(15).fill(1), '14.0', { x: 1024 }],
  [Array(20).fill(1), '0.0', { x: -880, scale: [0.75, 1], order: 10 }],
  [Array(20).fill(1), '19.0', { x: 1058 }],
  [[5], '0.4', { x: 72, y: 410 - 4 * 85, order: 6 }],
  [[8], '0.7', { y: 410 - 7 * 68 }],
  [[10], '0.9', { y: 410 - 9 * 55 }],
])('%j: card %s lies at %j', (lengths, card, expected) => {
  expect(place(lengths, card)).toMatchObject(expected);
});

test.each([
  ['across the bottom row', ['0.0', '1.0', '2.0', '3.0'], ['0.0', '1.0', '2.0', '3.0']],
  ['to the left', ['3.0', '0.0'], ['3.0', '2.0', '1.0', '0.0']],
  ['back over the last card', ['0.0', '3.0', '2.0'], ['0.0', '1.0', '2.0']],
  ['back to the start', ['0.0', '3.0', '0.0'], ['0.0']],
  ['back and forth', ['0.0', '2.0', '1.0', '3.0'], ['0.0', '1.0', '2.0', '3.0']],
  ['down a column', ['4.2', '4.0'], ['4.2', '4.1', '4.0']],
])('a swipe %s', (_, way, expected) => {
  const places = layOut(columns(1, 1, 1, 1, 3), 410);
  // The part of a card that no other one covers.
  const at = (card: string) => {
    const { x, y } = places.find((one) => one.card === card)!;
    // The next column begins 136 - 90 = 46 right of the middle, the covering row 129 - 85 = 44
    // above it.
    return { x: x - 20, y: y - 100 };
  };
  const selected = new Set<string>();
  const swipe = new Swipe<string>(at(way[0]), { select: (c) => selected.add(c), deselect: (c) => selected.delete(c) });
  // The first move has no length, but still runs one step, which selects the starting card.
  for (const card of way) swipe.moveTo(at(card), places);
  expect([...selected]).toEqual(expected);
});

test.each([
  [
    ['0.2', '0.1', '0.0'],
    ['top', 'middle', 'bottom'],
  ],
  [
    ['0.4', '0.2'],
    ['alone', 'alone'],
  ],
  [
    ['0.1', '0.0', '1.0'],
    ['top', 'bottom', 'alone'],
  ],
])('the outline around %j', (cards, expected) => {
  // Without row 3, rows 4 and 2 don't touch, so both are alone.
  const outlined = layOut(columns(5, 1), 410).filter(({ card }) => cards.includes(card));
  expect(cards.map((card) => outlinePart(outlined.find((one) => one.card === card)!, outlined))).toEqual(expected);
});
