/*
 * Checks what `GameModel.readPlay` makes of selected cards, first when leading, then against a
 * play on the table, and last where several readings are possible. Each case goes through `read`,
 * which fills a new model and turns the answer into one string, so that plain text can be
 * compared.
 */
import { expect, test } from 'vitest';
import { CardType, cardTypeConvert, formatCards, parseCards } from '../../cards/index.ts';
import { GameModel } from './game_model.ts';

const invalid = 'nothing that counts';

/** What the table makes of selected cards at level five, against a play as it was received. */
function read(cards: string, toBeat?: string, type = CardType.invalid, choose = false): string {
  const model = new GameModel({});
  const [mMagicCard] = parseCards('d5');
  const mLastCards = parseCards(toBeat ?? '');
  Object.assign(model, { mMagicCard, mLastCards, mLastCardType: cardTypeConvert(type) });
  model.isMultiCardTypeSelect = choose;
  const answer = model.readPlay(parseCards(cards));
  if (!answer) return invalid;
  // A settled answer carries `play`, an open one `choice`. Both become a list, so a single play
  // contains no ' or ' and the last test can count readings by splitting there.
  return ('play' in answer ? [answer.play] : answer.choice)
    .map((hand) => `${CardType[hand.type]} ${formatCards(hand.cards.map(({ value }) => value))}`)
    .join(' or ');
}

test.each([
  ['s9 d4', invalid],
  ['sJ hJ', 'pair hJ sJ'],
  ['c7 h5 d3 s6 s4', 'straight d3 s4 h5 s6 c7'],
])('leading with %s: %s', (cards, expected) => expect(read(cards)).toBe(expected));

test.each([
  ['s9 h9', 'd10 c10', CardType.pair, invalid],
  ['sJ hJ', 'd10 c10', CardType.pair, 'pair hJ sJ'],
  ['sJ hJ', 'd10', CardType.single, invalid],
  ['s2 h2 c2 d2', 'dA cA', CardType.pair, 'bomb4 d2 c2 h2 s2'],
  ['s6 h6 s7 h7 h5 h5', 'd3 c3 d4 c4 s8 c8', CardType.woodPlate, invalid],
  // The wild card stands below: three to seven was played, and four to eight is enough.
  ['s4 d5 c6 d7 d8', 'h5 d4 d5 s6 s7', CardType.straight, 'straight s4 d5 c6 d7 d8'],
  ['s4 d5 c6 d7 d8', 'd4 d5 s6 s7 h5', CardType.straight, invalid],
])('%s against %s: %s', (cards, toBeat, type, expected) => expect(read(cards, toBeat, type)).toBe(expected));

test('who wants to choose is asked where cards are several plays; two plates are always a choice', () => {
  const straights = 'straight h5 d6 c7 s8 d9 or straight d6 c7 s8 d9 h5';
  expect(read('d6 c7 s8 d9 h5', undefined, undefined, true)).toBe(straights);
  // With h5 wild, the cards run from five to nine or from six to ten. Only the second beats five
  // to nine, so nothing is asked although `choose` is true.
  expect(read('d6 c7 s8 d9 h5', 'd5 c6 d7 c8 c9', CardType.straight, true)).toBe('straight d6 c7 s8 d9 h5');
  expect(read('s7 d7 s8 d8 h5 h5').split(' or ').length).toBeGreaterThan(2);
  expect(read('s7 d7 s8 d8 h5 h5', 'd6 c6 s6 d7 c7 h7', CardType.steelPlate)).toBe('steelPlate d7 s7 h5 d8 s8 h5');
});
