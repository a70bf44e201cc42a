/*
 * Asks a held hand what beats a play and how it is best arranged, and compares the answers as card
 * text. The fixed cases pin down the order of the suggestions as well as their content. A random
 * run at the end sets the same code against an exhaustive search, for positions that no table
 * names.
 */
import { expect, test } from 'vitest';
import { formatCards, Hand, HandCards, parseCards } from './index.ts';
import { checkPositions } from './random_check.ts';

// The level is five, so h5 is the wild card.
const level = parseCards('d5')[0];
const read = (text: string) => Hand.createFromValues(parseCards(text), level);
const hold = (text: string) => HandCards.createFromValues(parseCards(text), level);
/**
 * Type and rank are left out, so an expectation shows just the cards, in the order in which the
 * play lays them out.
 */
const show = (hands: readonly Hand[]) => hands.map(({ cards }) => formatCards(cards.map((card) => card.value)));

test.each([
  [
    'single cards before broken pairs, wild cards last',
    'd8 s8 d9 sK small h5',
    'd7',
    ['d9', 'sK', 'small', 'd8', 'h5'],
  ],
  ['nothing above the big joker but bombs', 'small dA d3 s3 c3 h3', 'big', ['d3 c3 h3 s3']],
  ['a bomb only as a whole', 'd6 s6 c6 h6 d6 s6 d9', 'd3 s3 c3 h3', ['d6 d6 c6 h6 s6 s6']],
  ['no straight above the ace', 'd10 sJ dQ sK dA', 'd10 dJ dQ dK sA', []],
  ['straights from the two upwards', 'dA s2 d3 s4 d6 h5', 'dA d2 d3 d4 s5', ['s2 d3 s4 h5 d6']],
  ['a straight to the ace with the wild card below', 'dJ sQ dK sA h5', 's9 d10 dJ dQ dK', ['h5 dJ sQ dK sA']],
  ['each wild card once', 'd9 s9 d8 h5', 'd3 s3 c3 d4 s4', []],
  ['nine cards against eight', 'd9 s9 c9 h9 d9 s9 c9 h9 h5', 'dA sA cA hA dA sA cA hA', ['d9 d9 c9 c9 h9 h9 s9 s9 h5']],
  ['pairs that spare a straight flush', 'd6 s6 c6 d7 d8 d9 d10', 's4 c4', ['c6 s6', 'd6 d7 d8 d9 d10']],
])('hints: %s', (_, hand, play, hints) => {
  expect(show(hold(hand).cue(read(play)))).toEqual(hints);
  // `hasBiggerHand` doesn't call `cue`, so both must be held to the same hints or they could drift
  // apart.
  expect(hold(hand).hasBiggerHand(read(play))).toBe(hints.length > 0);
});

test('what the player has arranged is suggested first, and once', () => {
  const hand = hold('d3 s4 d6 s7 d8 s9 d10 sJ');
  const straight = read('d6 s7 d8 s9 d10');
  const toBeat = read('d2 s3 d4 s5 d6');
  expect(show(hand.cue(toBeat))).toEqual(['d6 s7 d8 s9 d10', 's7 d8 s9 d10 sJ']);
  expect(show(hand.cue(toBeat, [read('s7 d8 s9 d10 sJ')]))).toEqual(['s7 d8 s9 d10 sJ', 'd6 s7 d8 s9 d10']);
  // The loose d3, s4 and sJ come before the cards that would break the straight, and aren't
  // repeated among the whole hand's singles.
  expect(show(hand.cue(read('d2'), [straight]))).toEqual(['d3', 's4', 'sJ', 'd6', 's7', 'd8', 's9', 'd10']);
  const withBomb = hold('d3 s3 c3 h3 dK');
  expect(show(withBomb.cue(read('dQ'), [read('d3 s3 c3 h3')]))).toEqual(['dK', 'd3 c3 h3 s3']); // a bomb isn't wasted
});

test('the four jokers can never be beaten', () => {
  expect(hold('d2 s2 c2 h2 d2 s2 c2 h2 h5 h5').hasBiggerHand(read('small small big big'))).toBe(false);
});

test('only straight flushes from a held card upwards are found', () => {
  // A sequence must start at a held card: nine to king needs one wild card, ten to ace would need
  // two, and eight to queen starts at a card that isn't held.
  expect(show(hold('s9 s10 sJ sQ h5').straightFlushes)).toEqual(['s9 s10 sJ sQ h5']);
});

test.each([
  ['one group a rank', 'd9 small s3 d3 s3 c9 c3', ['d3 c3 s3 s3', 'd9 c9', 'small']],
  ['two straights', 'd3 s4 d5 s6 d7 s7 d8 s9 d10 sJ', ['d3 s4 d5 s6 d7', 's7 d8 s9 d10 sJ']],
  ['the first straight of several', 'd3 s4 d5 s6 d7 d8 s9 d10 sJ', ['d3 s4 d5 s6 d7', 'd8', 's9', 'd10', 'sJ']],
  ['wild cards make the highest bomb', 'd6 s6 dK sK h5 h5', ['dK sK h5 h5', 'd6 s6']],
  ['wild cards join the largest group when there is no bomb', 'd6 s6 dK h5', ['d6 s6 h5', 'dK']],
  ['wild cards leave jokers alone', 'big big h5 h5', ['h5 h5', 'big big']],
  ['the four jokers stay together', 'big small d3 big small', ['small small big big', 'd3']],
])('one-key: %s', (_, hand, groups) => {
  expect(show(hold(hand).findOptimalHandCombinations())).toEqual(groups);
});

/**
 * The seed changes with the clock but stands in the test's name, so a failed run can be repeated
 * by passing that number to `checkPositions`.
 */
const seed = Date.now() % 1_000_000;
test(
  `2,000 random positions agree with a search over everything (seed ${seed})`,
  () => checkPositions(2000, seed),
  60_000,
);
