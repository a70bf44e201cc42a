/*
 * Turns card text into a Hand and back into text, so that each expected reading stands in a table
 * as it would be written. `read` parses the cards together with the level, and `show` prints type,
 * rank value and cards in play order. The cases go from the default reading to the reference type,
 * the variants that wild cards allow, and the comparison of two plays.
 */
import { expect, test } from 'vitest';
import { CardType, formatCards, Hand, parseCards, Rank } from './index.ts';

/**
 * A card can be named twice at most, because the parser draws from two decks and throws at a third
 * mention.
 */
const read = (text: string, refType?: CardType, level = 'd5') =>
  Hand.createFromValues(parseCards(text), parseCards(level)[0], { refType });
/**
 * The rank value depends on the type: at level five a pair of fives shows 15, but a straight that
 * ends at the five shows 5.
 */
const show = ({ type, rankValue, cards }: Hand) =>
  `${CardType[type]} ${rankValue}: ${formatCards(cards.map((card) => card.value))}`;

// The level is five, so h5 is the wild card.
test.each([
  ['h5', 'single 15: h5'],
  ['h5 h5', 'pair 15: h5 h5'],
  ['small small', 'pair 99: small small'],
  ['small big', 'invalid -1: small big'],
  ['small h5', 'invalid -1: small h5'],
  ['s6 h5 d6', 'triple 6: d6 s6 h5'],
  ['small big small big', 'jokerBomb 100: small small big big'],
  ['small small h5 h5', 'invalid -1: small small h5 h5'],
  ['s5 c5 h5 h5', 'bomb4 15: c5 s5 h5 h5'],
  ['s6 s6 d6 h5 h5', 'bomb5 6: d6 s6 s6 h5 h5'],
  ['s9 s9 d9 d9 c9 c9 h9 h9 h5 h5', 'bomb10 9: d9 d9 c9 c9 h9 h9 s9 s9 h5 h5'],
  ['s9 s9 d9 d9 c9 c9 h9 h9 h5 h5 s5', 'invalid -1: s5 d9 d9 c9 c9 h9 h9 s9 s9 h5 h5'],
  ['c7 h5 d3 s6 s4', 'straight 7: d3 s4 h5 s6 c7'],
  ['s7 h5 s3 s6 s4', 'straightFlush 7: s3 s4 h5 s6 s7'],
  ['s3 d4 d5 h5 h5', 'straight 7: s3 d4 d5 h5 h5'],
  ['dA s2 c3 h5 h5', 'straight 5: dA s2 c3 h5 h5'],
  ['d10 sJ cQ h5 h5', 'straight 14: d10 sJ cQ h5 h5'],
  ['dJ sQ cK dA h5', 'straight 14: h5 dJ sQ cK dA'],
  ['dQ sK cA d2 d3', 'invalid -1: d2 d3 dQ sK cA'],
  ['dQ sQ cK dA sA h5', 'woodPlate 14: dQ sQ cK h5 dA sA'],
  ['dA sA d2 s3 d3 h5', 'woodPlate 3: dA sA d2 h5 d3 s3'],
  ['dA sA cA d2 s2 h5', 'steelPlate 2: dA cA sA d2 s2 h5'],
  ['dK sK cA dA h5 h5', 'ambiguity 14: dK sK dA cA h5 h5'],
  ['small small big big h5 h5', 'invalid -1: small small big big h5 h5'],
  ['d6 s6 dQ sQ h5', 'tripleWithPair 12: dQ sQ h5 d6 s6'],
  ['d5 s5 dQ sQ h5', 'tripleWithPair 15: d5 s5 h5 dQ sQ'],
  ['d6 small small h5 h5', 'tripleWithPair 6: d6 h5 h5 small small'],
  ['d6 s6 small small h5', 'tripleWithPair 6: d6 s6 h5 small small'],
  ['d6 s6 c6 small h5', 'invalid -1: d6 c6 s6 small h5'],
  ['', 'invalid -1: '],
])('%s is %s', (cards, reading) => {
  expect(show(read(cards))).toBe(reading);
});

test('six cards that read two ways follow the reference type', () => {
  const cards = 'd4 s4 d6 s6 h5 h5';
  expect(read('d4 s4 d5 s5 h5 h5').type).toBe(CardType.ambiguity);
  expect(show(read('d4 s4 d5 s5 h5 h5', CardType.steelPlate))).toBe('steelPlate 5: d4 s4 h5 d5 s5 h5');
  expect(show(read('d4 s4 d5 s5 h5 h5', CardType.woodPlate))).toBe('woodPlate 6: d4 s4 d5 s5 h5 h5');
  // Four and six are too far apart for a steel plate, so the reference type fails and the usual
  // order of types finds the wood plate.
  expect(show(read(cards, CardType.steelPlate))).toBe('woodPlate 6: d4 s4 h5 h5 d6 s6');
});

test.each([
  ['d3 s4 d5 h5 h5', ['straight 6: h5 d3 s4 d5 h5', 'straight 5: h5 h5 d3 s4 d5']],
  ['dA s2 c3 h5 h5', []],
  ['s3 s4 s6 s7 h5', ['straight 7: s3 s4 h5 s6 s7']],
  ['s6 s7 s8 s9 h5', ['straightFlush 9: h5 s6 s7 s8 s9', 'straight 10: s6 s7 s8 s9 h5', 'straight 9: h5 s6 s7 s8 s9']],
  ['d6 s6 c6 h5 h5', ['tripleWithPair 6: d6 c6 s6 h5 h5']],
  ['d6 s6 c6 d6 h5', []],
  ['d6 s6 dQ sQ h5', ['tripleWithPair 6: d6 s6 h5 dQ sQ']],
  ['d6 h5 h5 small small', []],
  ['d6 s6 d7 s7 s8 h5', []],
])('%s also reads as %j', (cards, readings) => {
  // The order counts too: each step moves a wild card from the top to the bottom, so d3 s4 d5 h5
  // h5, read as 7, gives 6 and then 5.
  expect(read(cards).variants().map(show)).toEqual(readings);
});

test('a wood plate with both wild cards on top also reads one lower', () => {
  const plate = read('d4 s4 d5 s5 h5 h5', CardType.woodPlate);
  expect(plate.variants().map(show)).toEqual(['woodPlate 5: h5 h5 d4 s4 d5 s5']);
  // The lower plate ends at the five, just like the play to beat, and a tie beats nothing.
  expect(plate.variants(read('d3 s3 d4 s4 d5 s5'))).toEqual([]);
});

test.each([
  ['d10 s10', 'dJ sJ', -1],
  ['dA', 's5', -1],
  ['s5', 'small', -1],
  ['dA sA', 'd2', 0],
  ['d2 s2 c2 h2', 'big big', 1],
  ['s3 s4 s5 s6 s7', 'dA sA cA hA hA', 1],
  ['s3 s4 s5 s6 s7', 'd2 s2 c2 h2 h2 s2', -1],
  ['dA d2 d3 s4 s5', 'd2 d3 s4 s5 s6', -1],
  ['small small big big', 'd2 s2 c2 h2 h2 s2 d2 c2 h5 h5', 1],
])('%s against %s', (cards, other, sign) => {
  // Just the sign is compared, since between different types the difference comes from the numbers
  // of the enum.
  expect(Math.sign(read(cards).compareTo(read(other)))).toBe(sign);
});

test('the level rank counts above the ace only outside sequences', () => {
  expect(read('dA sA', undefined, 'cA').rankValue).toBe(Rank.level);
  expect(read('d10 dJ dQ dK sA', undefined, 'cA').rankValue).toBe(Rank.ace);
});
