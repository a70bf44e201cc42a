/*
 * Checks how a recorded deal is rebuilt, by going on play by play and by jumping straight to a
 * position. Short strings of cards and plays become a decoded record, and the resulting states
 * become strings or small lists again to be compared. Both ways must agree on the hands, while the
 * plays on the table, the counts and the raised hands may differ.
 */
import { expect, test } from 'vitest';
import { formatCards, parseCards } from '../../cards/index.ts';
import { decode } from '../../models/fields.ts';
import { Game } from '../../models/hands.ts';
import { ReplayedDeal, type TableState } from './replayed_deal.ts';

/** A deal at level nine. Each play names its seat and its cards; a number at its end is the place of who went out. */
function dealOf(hands: string[], plays: string, viewer = 11): ReplayedDeal {
  const left = hands.map((hand) => parseCards(hand).length);
  const records = plays.split(', ').map((play) => {
    // The text is matched lazily, so a closing #2 lands in the last group; a lone seat such as "3"
    // leaves the text empty and becomes a pass.
    const [, seat, text, place] = /^(\d) ?(.*?) ?(#\d)?$/.exec(play)!;
    const cards = parseCards(text);
    // Counts down over all plays, so each record tells what its seat holds after it.
    left[Number(seat) - 1] -= cards.length;
    const passes = { cardstype: 0 };
    return {
      sid: Number(seat),
      ...(cards.length ? { cards } : passes),
      leftcardsnum: left[Number(seat) - 1],
      ...(place && { finish_num: Number(place[1]) }),
    };
  });
  // The uids start at 11, so the default viewer sits in seat 1.
  const seatInfos = hands.map((hand, i) => ({ sid: i + 1, cards: parseCards(hand), player: { uid: `${11 + i}` } }));
  return new ReplayedDeal(decode(Game, { table_info: { magic_card: 0x309, seatInfos }, records }), viewer);
}

/** Goes to a play step by step. */
function step(deal: ReplayedDeal, to: number): TableState {
  let state = deal.dealt();
  for (let index = 0; index < to; index++) state = deal.next(state, index);
  return state;
}

/** What lies in front of the four seats: cards, "-" for a pass, "" for nothing. */
const shown = (state: TableState) =>
  [...state.values()].map(({ shown }) => (shown ? formatCards(shown.cards ?? []) || '-' : '')).join('|');
const hands = (state: TableState) => [...state.values()].map(({ hand }) => formatCards(hand.map(({ value }) => value)));

const fourHands = ['d3 s4 dK d9', 'd5 s6 dA', 'd7 s8 h2', 'd10 sJ h3'];
/**
 * Seat 1 takes the first trick with dK at index 4; three passes follow, and s4 at index 8 opens
 * the next.
 */
const tricks = '1 d3, 2 d5, 3, 4 d10, 1 dK, 2, 3, 4, 1 s4, 2 s6, 3 s8, 4';

// After 4 plays seat 1 is next, and both d5 and d10 came since its d3, so the jump keeps the last
// three records. After 12 nobody is next, so only the s8 and the pass after it stay.
test.each([
  // what has been beaten stays where one goes on, and only while several plays lie there after a jump
  [1, 'd3|||', 'd3|||'],
  [2, 'd3|d5||', 'd3|d5||'],
  [4, 'd3|d5|-|d10', '|d5|-|d10'],
  [5, 'dK|d5|-|d10', 'dK||-|d10'],
  [7, 'dK|-|-|d10', 'dK|-|-|'],
  [8, 'dK|-|-|-', '|-|-|-'],
  // all others have passed: the next play lies there alone
  [9, 's4|||', 's4|||'],
  [11, 's4|s6|s8|', 's4|s6|s8|'],
  [12, 's4|s6|s8|-', '||s8|-'],
])('after %i plays a table that went on shows %s, one that jumped there %s', (index, stepped, jumped) => {
  const deal = dealOf(fourHands, tricks);
  expect([shown(step(deal, index)), shown(deal.at(index))]).toEqual([stepped, jumped]);
});

test('both ways lead to the same hands', () => {
  const deal = dealOf(fourHands, tricks);
  for (let index = 0; index <= 11; index++) expect(hands(deal.at(index))).toEqual(hands(step(deal, index)));
  expect(hands(deal.at(11))).toEqual(['d9', 'dA', 'd7 h2', 'sJ h3']);
});

test('of two equal jokers, one is played', () => {
  const deal = dealOf(['small small d3', 'd4', 'd5', 'd6'], '1 small');
  expect([hands(step(deal, 1))[0], hands(deal.at(1))[0]]).toEqual(['small d3', 'small d3']);
});

test('after a jump only those who have played are counted, and their hands lie as they were dealt', () => {
  const deal = dealOf(fourHands, tricks);
  const facts = (state: TableState) => [...state.values()].map(({ cardNum, isRaised }) => [cardNum, isRaised]);
  expect(facts(step(deal, 3))).toEqual([
    [3, true],
    [2, true],
    [3, false],
    [3, false],
  ]);
  // The pass of seat 3 carries a count, too; seat 4 has no record yet, so its count is unknown
  // here, while stepping still has the 3 from the deal.
  expect(facts(deal.at(3))).toEqual([
    [3, false],
    [2, false],
    [3, false],
    [undefined, false],
  ]);
});

test('the more players are out, the fewer passes clear the table', () => {
  // With one player out, the two passes at index 4 and 5 clear the table for sJ. With three out no
  // earlier record is looked at, which counts as all passed, so h3 lies alone.
  const deal = dealOf(
    ['d3 s4', 'd5', 's8 d7', 'd10 sJ h3'],
    '1 d3, 2 d5 #1, 3 s8, 4 d10, 1, 3, 4 sJ, 1 s4 #2, 3 d7 #3, 4 h3',
  );
  const after = [6, 7, 9, 10].map((index) => shown(step(deal, index)));
  expect(after).toEqual(['-|d5|-|d10', '|||sJ', 's4||d7|sJ', '|||h3']);
  expect([6, 9, 10].map((index) => shown(deal.at(index)))).toEqual(['-||-|', '|||', '|||']);
  // The last 1 is the count of seat 4, which is still in; the others are places.
  const places = [...deal.at(9).values()].map(({ place, cardNum }) => place ?? cardNum);
  expect(places).toEqual([2, 1, 3, 1]);
});

test('a place without a number shows after a jump only', () => {
  // next turns a finish_num of 0 into undefined with ||, at keeps it with ??.
  const deal = dealOf(['d3', 'd5', 'd7', 'd10'], '1 d3 #0');
  expect([step(deal, 1).get(1)!.place, deal.at(1).get(1)!.place]).toEqual([undefined, 0]);
});

test('whoever looks at a deal of others sits where its first player sat', () => {
  expect([dealOf(fourHands, tricks, 13), dealOf(fourHands, tricks, 99)].map(({ selfSeat }) => selfSeat)).toEqual([
    3, 1,
  ]);
});

test('a deal of which nothing is known shows an empty table', () => {
  const deal = new ReplayedDeal(decode(Game, {}), 11);
  expect([deal.dealt().size, deal.at(0).size, deal.selfSeat]).toEqual([0, 0, 1]);
});
