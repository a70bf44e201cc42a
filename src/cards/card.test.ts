/*
 * Pins down how card values are read, ordered, taken from a hand and laid out, and how plays are
 * numbered in the protocol. Most cases go from card names through `parseCards` to values and back
 * through `formatCards`, so the expectations read as hands.
 */
import { expect, test } from 'vitest';
import {
  Card,
  CardCue,
  CardType,
  cardTypeConvert,
  cardTypeLocalConvert,
  formatCards,
  fullDeck,
  parseCards,
  Suit,
  takeCards,
} from './index.ts';

// `toString` leaves out the deck, so the 108 values give 52 suited names and two jokers.
test('the deck holds 108 cards, two of each', () => {
  const names = fullDeck.map((value) => Card.fromValue(value, 0x0105).toString());
  expect(names.length).toBe(108);
  expect(new Set(names).size).toBe(54);
});

// The level value 0x0105 is a diamond, yet the hearts come out wild: suit byte 3 is the heart,
// 0x13 the same in the second deck.
test('hearts of the level rank are wild in both decks, whatever suit the level value names', () => {
  const wild = fullDeck.filter((value) => Card.fromValue(value, 0x0105).isWild);
  expect(wild).toEqual([0x0305, 0x1305]);
});

test('a joker has no suit, whatever its suit byte says', () => {
  expect(Card.fromValue(0x010f, 0x0105).suit).toBe(Suit.joker);
  expect(Card.fromValue(0x0001, 0x0105).suit).toBe(Suit.joker);
});

// In turn: suit 5, suit 0, a suit byte that is still 0x21 without the deck bit, and rank 16.
test.each([0x0509, 0x0009, 0x2109, 0x0110])('%i is no card', (value) => {
  expect(() => Card.fromValue(value, 0x0105)).toThrow(RangeError);
});

test('cards sort by rank with the level above the ace, then by suit', () => {
  const cards = parseCards('big s5 small dA h4 s4 d4 c4').map((value) => Card.fromValue(value, 0x0105));
  const sorted = cards.sort((a, b) => a.compareTo(b)).map((card) => card.value);
  expect(formatCards(sorted)).toBe('d4 c4 h4 s4 dA s5 small big');
});

// Codes 0 and 17 fall outside the list and read as a single. An ambiguous play isn't in it either:
// index -1 is raised to 0 and sent as 1.
test('every play keeps its type on the way through the protocol', () => {
  for (let code = 1; code <= 16; code++) expect(cardTypeConvert(cardTypeLocalConvert(code))).toBe(code);
  expect([0, 17].map(cardTypeLocalConvert)).toEqual([CardType.single, CardType.single]);
  expect(cardTypeConvert(CardType.ambiguity)).toBe(1);
  expect(cardTypeConvert(CardType.woodPlate)).toBe(5);
  expect(cardTypeConvert(CardType.jokerBomb)).toBe(16);
});

test('taking one of two equal jokers leaves the other', () => {
  const hand = parseCards('small small d3 d3');
  const { taken, rest } = takeCards(hand, parseCards('d3 small h9'));
  expect(formatCards(taken)).toBe('d3 small');
  expect(formatCards(rest)).toBe('small d3');
});

test('a hand is laid out in columns from the jokers down, the level above the ace', () => {
  const cards = parseCards('dA h7 small cA s7 big d2').map((value) => CardCue.getGameCardByValue(value, 0x0307));
  const columns = CardCue.groupSameValues(CardCue.cardValueSort(cards));
  expect(columns.map((column) => formatCards(column.map((card) => card.value)))).toEqual([
    'big',
    'small',
    's7 h7',
    'cA dA',
    'd2',
  ]);
});

// Traced: dK swaps with d3, giving dK c3 d3 s3 cK; then cK swaps with c3, giving dK cK d3 s3 c3. A
// stable sort would end in d3 c3 s3.
test('cards of equal rank change places as the layout expects', () => {
  const cards = parseCards('d3 c3 dK s3 cK').map((value) => CardCue.getGameCardByValue(value, 0x0307));
  expect(formatCards(CardCue.cardValueSort(cards).map((card) => card.value))).toBe('dK cK d3 s3 c3');
});
