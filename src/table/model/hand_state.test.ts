/*
 * Drives a hand the way a player does, by taps, groups, hints, plays and tribute, and compares
 * what then stands on the table. Hands are written as short card texts, and columns are read back
 * as text from left to right, bottom card first. The helpers look cards up in the hand itself,
 * because selection and groups compare card objects, not values. The level is five throughout,
 * which lifts the fives above the aces.
 */
import { expect, test } from 'vitest';
import { formatCards, fullDeck, parseCards, seededRandom, shuffled, takeCards } from '../../cards/index.ts';
import { GameModel } from './game_model.ts';
import { HandState } from './hand_state.ts';

const [level] = parseCards('d5');
const handOf = (text: string) => new HandState(parseCards(text), level);
const text = (cards: readonly { value: number }[]) => formatCards(cards.map(({ value }) => value));
const columns = (hand: HandState) => hand.columns.map(text).join(' | ');
const tap = (hand: HandState, cards: string) => {
  for (const card of takeCards(hand.mHandCardList, parseCards(cards)).taken) hand.tap(card);
};
/**
 * Uses select, since a first tap on a grouped card would take its whole group. Cards that are
 * already selected would join the new group.
 */
const group = (hand: HandState, cards: string) => {
  for (const card of takeCards(hand.mHandCardList, parseCards(cards)).taken) hand.select(card);
  hand.tidyCard();
};

test('a hand stands in columns: jokers, level cards, then by rank, each by suit from the bottom', () => {
  const hand = handOf('d3 sA h5 small d5 big c3 small hA s3 h5');
  expect(columns(hand)).toBe('big | small small | h5 h5 d5 | sA hA | s3 c3 d3');
});

test('groups stand apart from the ranks: strong bombs first, long plays last', () => {
  const hand = handOf('dK cK hK sK d9 c9 s9 s9 d2 c3 h4 s6 h5 h7 h8 h9 h10 hJ dA sA cA d4 c4 s7 small');
  for (const cards of ['s9 c9 d9 s9', 'hJ h7 h8 h10 h9', 'd2 c3 h4 h5 s6', 'dK cK hK sK', 'dA sA cA d4 c4'])
    group(hand, cards);
  // Both fours of a kind have the same type, so their rank puts the kings before the nines. The
  // triple with a pair precedes the straight by plainOrder.
  expect(columns(hand)).toBe(
    'h7 h8 h9 h10 hJ | dK cK hK sK | d9 c9 s9 s9 | small | s7 | dA cA sA d4 c4 | d2 c3 h4 h5 s6',
  );
});

test('the first tap on a group selects all of it, further taps single cards', () => {
  const hand = handOf('dK cK hK sK d2 c2');
  group(hand, 'dK cK hK sK');
  tap(hand, 'cK');
  expect([text(hand.mSelectCardList), hand.canRecover, hand.canTidy]).toEqual(['dK cK hK sK', true, true]);
  tap(hand, 'cK d2');
  // Four cards are selected and the group has four, too, so it is d2 that rules out recovering.
  expect([text(hand.mSelectCardList), hand.canRecover]).toEqual(['dK hK sK d2', false]);
});

// A triple is still too small. The last case has the type ambiguity, which canTidy accepts
// separately from its comparison with triple.
test.each([
  ['sA', false],
  ['sA hA dA', false],
  ['sA hA d3 c3', false],
  ['sA hA dA d3 c3', true],
  ['s7 h7 s8 h8 h5 h5', true], // reads two ways
])('worth a group: %s (%s)', (cards, worth) => {
  const hand = handOf(`${cards} d10`);
  tap(hand, cards);
  expect(hand.canTidy).toBe(worth);
});

test('a card that goes into a new group dissolves its old one; a recovered card leaves the others together', () => {
  const hand = handOf('d2 c3 h4 s5 s6 d6 c6 h6');
  group(hand, 'd2 c3 h4 s5 s6');
  group(hand, 's6 d6 c6 h6');
  expect(columns(hand)).toBe('d6 c6 h6 s6 | s5 | h4 | c3 | d2');
  tap(hand, 'c6');
  // The tap on c6 selected the whole group, so these taps deselect the other three and leave c6
  // alone to be recovered.
  tap(hand, 'd6 h6 s6');
  hand.recoverCard();
  expect(columns(hand)).toBe('s5 | c6 | h4 | c3 | d2 | d6 h6 s6');
});

test('one key groups plays of four cards and more, and no card stands in two of them', () => {
  for (let seed = 1; seed <= 40; seed++) {
    const cards = shuffled(fullDeck, seededRandom(seed)).slice(0, 27);
    const hand = new HandState(cards, level);
    hand.oneTidyCard();
    expect(
      hand.columns
        .flat()
        .map(({ value }) => value)
        .sort(),
    ).toEqual(cards.sort());
    // Equal cards share a value, so the comparison above would miss one object standing in for its
    // twin. The set counts objects.
    expect(new Set(hand.columns.flat()).size).toBe(27);
  }
});

test('played cards leave the hand once each, in the order of the play, and take their group with them', () => {
  const hand = handOf('small small big d2 c3 h4 s6 h5 s3');
  group(hand, 'd2 c3 h4 h5 s6');
  tap(hand, 's3');
  expect(text(hand.play(parseCards('small')))).toBe('small');
  expect(text(hand.play(parseCards('s3 c3')))).toBe('s3 c3');
  // Playing c3 dissolves the straight, and its other four cards return to their ranks.
  expect(columns(hand)).toBe('big | small | h5 | s6 | h4 | d2');
  expect(hand.mSelectCardList).toEqual([]);
});

test('hints go round: single cards from the lowest for a lead, plays that beat the other for an answer', () => {
  const hand = handOf('d10 c10 sJ hJ d4 c4 h4 s4 small');
  const presses = (count: number) =>
    Array.from({ length: count }, () => {
      hand.hint(table.playToBeat);
      return text(hand.mSelectCardList);
    });
  const table = new GameModel({});
  expect(presses(10)).toEqual(['d4', 'c4', 'h4', 's4', 'd10', 'c10', 'hJ', 'sJ', 'small', 'd4']);

  Object.assign(table, { mMagicCard: level, mLastCards: parseCards('d9 c9'), mLastCardType: 2 });
  // The tenth press above wrapped round to index 0. Without this reset the answers would begin
  // with the second one.
  hand.mHintIndex = -1;
  expect(presses(4)).toEqual(['d10 c10', 'hJ sJ', 'd4 c4 h4 s4', 'd10 c10']);
  // Grouping the selected tens sets the index to 0, so the next press shows the second hint.
  hand.tidyCard();
  expect(presses(1)).toEqual(['hJ sJ']);
});

test('a saved hand gets its groups back, but only if it holds the very same cards', () => {
  const hand = handOf('small small d2 c3 h4 s5 s6 d6 c6');
  group(hand, 'd2 c3 h4 s5 s6');
  const again = (cards: string) => {
    const other = handOf(cards);
    other.restore(JSON.parse(JSON.stringify(hand.save())));
    return columns(other);
  };
  expect(again('c6 small d6 s6 s5 h4 c3 d2 small')).toBe(columns(hand));
  expect(again('c6 small d6 s6 s5 h4 c3 d2 big')).toBe('big | small | s5 | s6 c6 d6 | h4 | c3 | d2');
  // Here no card is left over, and it is the count, eight taken against nine saved, that keeps the
  // groups from being restored.
  expect(again('c6 small d6 s6 s5 h4 c3 d2')).toBe('small | s5 | s6 c6 d6 | h4 | c3 | d2');
});

// The level card d5 is the tribute, not the ace, and h5 is refused although it has the same rank.
// In return d10 will do, but cJ won't.
test.each([
  ['d5', '', false, true],
  ['sA', '', false, false],
  ['d5', 'sA', false, false],
  ['h5', '', false, false],
  ['d10', '', true, true],
  ['cJ', '', true, false],
])('selected %s %s, in return %s: can be given %s', (card, other, isReturn, expected) => {
  const hand = handOf('d5 sA h5 d10 cJ c3');
  tap(hand, `${card} ${other}`);
  expect(hand.canGive(isReturn)).toBe(expected);
});

test('a received card joins the loose ones, the second of two equal jokers, too; groups stay', () => {
  const hand = handOf('small dK cK hK sK c3 d7');
  group(hand, 'dK cK hK sK');
  tap(hand, 'd7');
  // The selected d7 stays in the hand, but receiving cards clears the selection.
  hand.receive(parseCards('small d3'));
  expect([columns(hand), text(hand.mSelectCardList)]).toEqual(['dK cK hK sK | small small | d7 | c3 d3', '']);
});
