/*
 * Checks how GameModel turns server messages and selected cards into the state that a table shows.
 * The card tests set the level and the play to beat straight on a model and compare the answer of
 * readPlay as text. Most of the others begin with a snapshot sent through hear, which fills the
 * table's fields and what is known of the match, then send further messages or read the getters.
 * Each test builds its own model, so none depends on another.
 */
import { expect, test, vi } from 'vitest';
import { CardType, cardTypeConvert, formatCards, parseCards } from '../../cards/index.ts';
import { GameType, TableState } from '../../common/enums.ts';
import {
  PBDealFlopCards,
  PBMatchLivePauseNotify,
  PBMatchLiveTableNotify,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  PBPlayerSit,
  PBPlayerStand,
  PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import { GameModel } from './game_model.ts';
import { SeatTurn } from './table_messages.ts';

const invalid = 'nothing that counts';

/** What the table makes of selected cards at level five, against a play as it was received. */
function read(cards: string, toBeat?: string, type = CardType.invalid, choose = false): string {
  // Without a user or a snapshot, only the fields that readPlay needs are set. At level five, h5
  // is the wild card.
  const model = new GameModel({});
  const [mMagicCard] = parseCards('d5');
  const mLastCards = parseCards(toBeat ?? '');
  // The type goes in as the server's number, since playToBeat converts it back. With no cards to
  // beat it is not looked at.
  Object.assign(model, { mMagicCard, mLastCards, mLastCardType: cardTypeConvert(type) });
  model.isMultiCardTypeSelect = choose;
  const answer = model.readPlay(parseCards(cards));
  // Cards that form no play and cards that don't beat the last one give the same undefined, so a
  // row cannot tell which it was.
  if (!answer) return invalid;
  return ('play' in answer ? [answer.play] : answer.choice)
    .map((hand) => `${CardType[hand.type]} ${formatCards(hand.cards.map(({ value }) => value))}`)
    .join(' or ');
}

test.each([
  ['s9 d4', invalid],
  ['sJ hJ', 'pair hJ sJ'],
  ['c7 h5 d3 s6 s4', 'straight d3 s4 h5 s6 c7'],
])('leading with %s: %s', (cards, expected) => expect(read(cards)).toBe(expected));

// The two rows with h5 among 4, 5, 6 and 7 differ only in order, and playToBeat goes by rank at
// each position. With h5 first it stands for three; with h5 last it stands for eight, and an equal
// straight doesn't win.
test.each([
  ['s9 h9', 'd10 c10', CardType.pair, invalid],
  ['sJ hJ', 'd10 c10', CardType.pair, 'pair hJ sJ'],
  ['sJ hJ', 'd10', CardType.single, invalid],
  ['s2 h2 c2 d2', 'dA cA', CardType.pair, 'bomb4 d2 c2 h2 s2'],
  ['s6 h6 s7 h7 h5 h5', 'd3 c3 d4 c4 s8 c8', CardType.woodPlate, invalid],
  // The wild card stands below: three to seven was played, and four to eight is enough.
  ['s4 d5 c6 d7 d8', 'h5 d4 d5 s6 s7', CardType.straight, 'straight s4 d5 c6 d7 d8'],
  ['s4 d5 c6 d7 d8', 'd4 d5 s6 s7 h5', CardType.straight, invalid],
  // Told in an order that says nothing, it is still no straight flush.
  ['s7 d8 c9 d10 dJ', 'd9 h5 d6 d8 d7', CardType.straight, 'straight s7 d8 c9 d10 dJ'],
])('%s against %s: %s', (cards, toBeat, type, expected) => expect(read(cards, toBeat, type)).toBe(expected));

// Other readings come first in a choice, and the one that readPlay found by itself comes last.
test('who wants to choose is asked where cards are several plays; two plates are always a choice', () => {
  const straights = 'straight h5 d6 c7 s8 d9 or straight d6 c7 s8 d9 h5';
  expect(read('d6 c7 s8 d9 h5', undefined, undefined, true)).toBe(straights);
  // Five to nine is already on the table, so only six to ten beats it, and a single reading is no
  // choice.
  expect(read('d6 c7 s8 d9 h5', 'd5 c6 d7 c8 c9', CardType.straight, true)).toBe('straight d6 c7 s8 d9 h5');
  expect(read('s7 d7 s8 d8 h5 h5').split(' or ').length).toBeGreaterThan(2);
  // The type to beat settles whether these are pairs or triples, so nothing is asked even though
  // the cards alone are ambiguous.
  expect(read('s7 d7 s8 d8 h5 h5', 'd6 c6 s6 d7 c7 h7', CardType.steelPlate)).toBe('steelPlate d7 s7 h5 d8 s8 h5');
});

const me = 101;
const sitting = (uid: number, sid: number, values = {}) => ({ sid, player: { uid }, ...values });
const at = (info: ConstructorParameters<typeof PBTableInfoGuandan>[0]) => {
  const model = new GameModel({ uid: me });
  // Going through hear matters: calling onTableInfoMsg alone would leave secondsLeft and
  // mMatchIsPause without news.
  model.hear('onTableInfoMsg', new PBTableInfoGuandan(info));
  return model;
};

test.each([
  ['at seat 1', 1, [0, 1, 2, 3], 3],
  ['at seat 2', 2, [3, 0, 1, 2], 4],
  ['at seat 3', 3, [2, 3, 0, 1], 1],
  ['at seat 4', 4, [1, 2, 3, 0], 2],
  ['without a seat', -1, [0, 1, 2, 3], 1],
])('%s, the table is seen from there', (_, own, localSeats, teammate) => {
  const model = at({ seatInfos: [1, 2, 3, 4].map((sid) => sitting(sid === own ? me : sid, sid)) });
  // Seen from seat 2, seat 1 is (1 − 2 + 4) % 4 = 3. Without an own seat, seat 1 is at the bottom,
  // and the teammate is merely −1 + 2 = 1.
  expect([1, 2, 3, 4].map((sid) => model.getLocalIdxFromServerIdx(sid))).toEqual(localSeats);
  expect([model.mSelfSeatIdx, model.mTeammateSeatIdx]).toEqual([own, teammate]);
});

test('the play to beat: none after the own one, and a pass leaves it', () => {
  const seatInfos = [sitting(me, 1, { outcards: [5] }), sitting(7, 2, { outcards: [0x103, 0x203], outcardstype: 2 })];
  // The own play is not taken over, so both fields keep the values that a snapshot starts from.
  expect(at({ seatInfos, lastPos: 1 })).toMatchObject({ mLastCards: [], mLastCardType: -1 });
  const model = at({ seatInfos, lastPos: 2 });
  model.onDealFlopCardsMsg(new PBDealFlopCards({ sid: 1 }));
  expect(model).toMatchObject({ mLastCards: [0x103, 0x203], mLastCardType: 2 });
  // A finishNum other than zero adds the player of seat 2, whose uid is 7, to those who have gone
  // out.
  model.onDealFlopCardsMsg(new PBDealFlopCards({ sid: 2, cards: [0x104], cardstype: 1, finishNum: 1 }));
  expect(model).toMatchObject({ mLastCards: [0x104], mLastCardType: 1, mFinishUid: [7] });
});

// Each of its times is another one, so that none can stand in the place of another.
const rest = { state: 9, matchState: 7, currentTime: 100, matchStateTime: 70, matchStateTimeEnd: 400 };
const others = { startTime: 120, leftTime: 50, unfinishedTableNum: 3 };

test.each([
  ['onTableInfoMsg', new PBTableInfoGuandan({ ...rest, ...others })],
  ['onMatchLiveTeamResultMsg', new PBMatchLiveTeamResult({ ...rest, ...others })],
  ['onMatchStateChangeNotifyMsg', new PBMatchStateChangeNotify({ ...rest, ...others })],
  ['onMatchLiveTableNotifyMsg', new PBMatchLiveTableNotify({ ...rest, ...others })],
] as const)('%s tells how long a rest lasts', (name, message) => {
  const model = new GameModel({ uid: me });
  model.hear(name, message);
  // The rest lasts 400 − 100 = 300 seconds; counting from matchStateTime would give 330. Rounding
  // absorbs the moment that passes between message and reading.
  expect(Math.round(model.secondsLeft)).toBe(300);
});

test('a rest lasts as much longer as the match is paused in it', () => {
  // The clock is replaced before the snapshot arrives, so that its arrival and all later readings
  // are measured alike.
  vi.useFakeTimers();
  const model = at(rest);
  const pause = (pauseState: number) =>
    model.hear('onMatchLivePauseNotifyMsg', new PBMatchLivePauseNotify({ pauseState }));
  pause(1);
  vi.advanceTimersByTime(60_000);
  expect(model.secondsLeft).toBe(300);
  pause(0);
  vi.advanceTimersByTime(10_000);
  // Only the ten seconds after the pause count, not the sixty within it.
  expect(model.secondsLeft).toBe(290);
  vi.useRealTimers();
});

test.each([
  ['whoever follows', SeatTurn.follows, 1, 3, [5]],
  ['whoever leads for a partner who is out', SeatTurn.leadsForPartner, 1, 3, []],
  ['whoever leads after the last play was another one', SeatTurn.leads, 1, 2, []],
  ['whoever made the last play', 0, 1, 1, []],
  ['whoever leads first', SeatTurn.leads, 1, 0, []],
  ['a spectator of a lead for a partner', SeatTurn.leadsForPartner, 4, 2, []],
])('what a snapshot leaves to beat: %s', (_, state, pos, lastPos, mLastCards) => {
  // Every seat has cards on the table, so an empty result comes from the rules of the turn and not
  // from missing cards.
  const seatInfos = [1, 2, 3, 4].map((sid) =>
    sitting(sid === 1 ? me : sid, sid, { outcards: [5], outcardstype: 1, state: sid === pos ? state : 0 }),
  );
  expect(at({ seatInfos, pos, lastPos })).toMatchObject({ mLastCards, mIsClearPlayArea: !mLastCards.length });
});

test.each([
  ['the own seat', 1, -1, false],
  ['a former seat of the user', 3, 1, true],
])('%s becomes free', (_, sid, own, isTaken) => {
  // The user moves from seat 3 to seat 1, and the record of seat 3 stays behind. Its removal must
  // not cost the user the new seat.
  const model = at({ seatInfos: [sitting(me, 3)] });
  model.onPlayerSitMsg(new PBPlayerSit({ seatInfo: sitting(me, 1) }));
  model.onPlayerStandMsg(new PBPlayerStand({ sid }));
  expect([model.mSelfSeatIdx, model.mSeatMap.has(1)]).toEqual([own, isTaken]);
});

test('a snapshot starts anew, but who watches and what the match is stay', () => {
  const model = at({ seatInfos: [sitting(me, 3, { hasReady: true })], finishUid: [1], pauseState: 1 });
  model.lookerList = [new PBPlayerSit().seatInfo.player];
  expect(model).toMatchObject({ isReady: true, mMatchIsPause: true });
  // The same model hears an empty snapshot. The list of watchers survives because it is not among
  // the fields of noTable.
  model.hear('onTableInfoMsg', new PBTableInfoGuandan());
  expect(model).toMatchObject({ isReady: false, mMatchIsPause: false, mSelfSeatIdx: -1, mFinishUid: [] });
  expect(model.mSeatMap.size).toBe(0);
  expect(model.lookerList).toHaveLength(1);
});

test.each([
  [4, 15003, '东区3号位'],
  [4, 40001, '北区1号位'],
  [7, 30012, '12号桌-西位'],
  [7, 25003, '3号桌-南位'],
])('game type %i, seat code %i: %s', (matchType, code, text) => {
  // The first digit is the side, and numbers above 5000 lose 5000: 25003 is side 2 with 5003, so
  // table 3 in the south.
  expect(at({ matchType }).getDirectionTableStr(code)).toBe(text);
});

test.each([
  ['an organiser in a deal', true, GameType.fourPersonIndividual, TableState.playing, true],
  ['an organiser before the first deal', true, GameType.fourPersonIndividual, TableState.waiting, false],
  ['an organiser where a chief referee sees to it', true, GameType.singlePlayerPoints, TableState.playing, false],
  ['any player', false, GameType.fourPersonIndividual, TableState.playing, false],
])('%s may pause a match or not', (_, isAdmin, mMatchType, mGameState, may) => {
  // Each refused row differs from the first in one condition only: the phase, the game type or the
  // organiser's right.
  expect(Object.assign(new GameModel({}), { isAdmin, mMatchType, mGameState }).mayPause()).toBe(may);
});
