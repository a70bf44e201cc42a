/*
 * Exercises a guandan table through visitors who speak the game protocol, while fake timers
 * replace real time and `controls` puts the table into chosen states. Before each test a new world
 * is seeded, so nothing carries over between tests. Whole automatic deals are replayed from the
 * messages alone by `audit`; the other tests enter a prepared moment, send one or a few requests
 * and compare the messages that follow. A visitor's `told` list is the evidence, so tests empty it
 * before a step whose messages they want to see alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  cardTypeConvert,
  cardTypeLocalConvert,
  fullDeck,
  Hand,
  parseCards,
  returnCards,
  takeCards,
  tributeCards,
} from '../../../src/cards/index.ts';
import { TableState } from '../../../src/common/enums.ts';
import type { Message } from '../../../src/net/codec.ts';
import {
  PBDealCard,
  PBDealFlopCards,
  PBFinalGame,
  PBGameStartGuandan,
  PBGongCardNotify,
  PBHuiGong,
  PBJinGong,
  PBMatchLiveTrust,
  PBNotifyChangeTableState,
  type PBSeatGuandan,
  PBTableInfoGuandan,
  PBUpdateSeat,
} from '../../../src/net/generated/messages.ts';
import { Gift, SeatTurn } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { practice } from '../match/seeded_ids.ts';
import { Visitor, waitUntil } from '../visitor.ts';
import { type Moment, type MomentName, moments } from './moments.ts';
import { seatOf } from './table.ts';

const { leads, follows, leadsForPartner, showsCards } = SeatTurn;
let world: World;
const table = () => controls.lookAtTable(world, practice)!;

beforeEach(() => {
  vi.useFakeTimers();
  world = seedWorld();
  // The server advances its tables every 20 ms. At speed 50 such a tick is 20 × 50 = 1000 ms of
  // match time, which is why waits below are written as a number of match seconds times 20.
  world.game.speed = 50; // the table looks at its clock once in a second
});
afterEach(() => vi.useRealTimers());

test('whole deals of automatic players keep to the rules, and nobody is shown the cards of others', () => {
  const people = [new Visitor(world, world.users[0].user_id)];
  controls.setMatch(world, practice, { per_round_count: 20 });
  controls.startDeal(world, practice, { seed: 1 });
  people.push(...[2, 3, 4].map((sid) => new Visitor(world, table().seats[sid]!.player.uid)));
  for (const sid of [1, 2, 3, 4]) controls.playFor(world, practice, sid);
  people.push(new Visitor(world, world.users[1].user_id)); // only looks on

  // Twelve deals run on one table, so that later ones also go through the exchange of cards that
  // follows a result.
  for (let deal = 1; deal <= 12; deal++) {
    waitUntil(() => table().deal);
    const dealt = people.slice(0, 4).map((person) => person.last(PBDealCard).cards);
    // Four hands of 27 make up the 108 cards of the double deck. Both sides go through the same
    // sort, so its order doesn't matter as long as no card is lost or doubled.
    expect(dealt.flat().sort()).toEqual([...fullDeck].sort());
    const { magicCard } = table();
    // Emptied only after the hands have been read from it: `audit` throws on a message that it
    // doesn't know, and the one that deals the cards is among those.
    for (const person of people) person.told = [];
    // The condition has a side effect: whenever it is looked at, everybody asks for a snapshot. So
    // snapshots lie between the plays in `told` and are checked against many stages of the deal.
    waitUntil(() => {
      for (const person of people) person.ask('tableInfo');
      return table().phase === TableState.settled;
    });
    // The position in `people` plus one is the viewer's seat, so the order in which they were
    // added matters. The onlooker becomes viewer 5, a seat that doesn't exist, and therefore may
    // see no hand at all.
    for (const [i, { told }] of people.entries()) audit(told, i + 1, dealt, magicCard);
    waitUntil(() => table().phase === TableState.dealt);
  }
}, 60_000);

/** Goes through what somebody was told in a deal, with the cards on the table before them. */
function audit(told: Message[], viewer: number, dealt: number[][], magicCard: number): void {
  // The empty first entry lets seat numbers 1 to 4 serve as indexes.
  const hands = [[], ...dealt];
  const out: number[] = [];
  let toBeat: Hand | undefined;
  let trick: PBDealFlopCards[] = []; // the latest first

  // Applies one play or pass to the hands and the trick. A play must consist of held cards and
  // beat `toBeat`; a pass is accepted only when there is something to beat.
  const seePlay = (message: PBDealFlopCards) => {
    const { sid, cards, cardstype, leftcardsnum, finishNum } = message;
    trick.unshift(message);
    const { taken, rest } = takeCards(hands[sid], cards);
    expect(taken).toEqual(cards);
    if (cards.length) {
      const refType = cardTypeLocalConvert(cardstype);
      const hand = Hand.createFromValues(cards, magicCard, { refType });
      // The same cards can be read as several plays, so the reading with the announced type is the
      // one compared and remembered.
      const play = hand.readings().find((it) => cardTypeConvert(it.type) === cardstype)!;
      expect(toBeat ? play.compareTo(toBeat) : 1).toBeGreaterThan(0);
      toBeat = play;
    } else {
      expect(toBeat).toBeDefined();
    }
    hands[sid] = rest;
    if (!rest.length) out.push(sid);
    // `finishNum` is a place and not a flag: it stays 0 while cards are left, and the second
    // player to go out gets [0, 2].
    expect([leftcardsnum, finishNum]).toEqual([rest.length, rest.length ? 0 : out.length]);
  };
  // Compares a seat's record with what the replay knows: its latest act in this trick, its number
  // of cards, and its cards only if the viewer may see them.
  const seeSeat = ({ sid, cards, cardsnum, outcards, outcardstype, needShow }: PBSeatGuandan) => {
    // Finds the latest act of the seat because new acts are put at the front. A pass counts as an
    // act too: no cards, type 0, but `needShow` 1.
    const act = trick.find((one) => one.sid === sid);
    expect({ outcards, outcardstype, needShow }).toEqual({
      outcards: act?.cards ?? [],
      outcardstype: act?.cardstype ?? 0,
      needShow: act ? 1 : 0,
    });
    // A hand is open to its owner, and to the partner once that partner is out. If seat 1 has gone
    // out, it sees seat 3 but still neither 2 nor 4.
    const isOpen = sid === viewer || (out.includes(viewer) && sid === partnerOf(viewer));
    expect({ sid, cardsnum, cards }).toEqual({ sid, cardsnum: hands[sid].length, cards: isOpen ? hands[sid] : [] });
  };

  for (const message of told) {
    if (message instanceof PBDealFlopCards) {
      seePlay(message);
    } else if (message instanceof PBUpdateSeat) {
      // A lead begins a new trick. It has to be cleared before `seeSeat` runs, since the leader's
      // record must no longer show an act from the old one.
      if (message.seatInfo.state === leads || message.seatInfo.state === leadsForPartner) {
        toBeat = undefined;
        trick = [];
      }
      seeSeat(message.seatInfo);
    } else if (message instanceof PBTableInfoGuandan) {
      if (message.state === TableState.settled) continue;
      for (const seat of message.seatInfos) seeSeat(seat);
      // Passes are skipped: `lastPos` names the seat whose cards must be beaten. Without such a
      // play it is the seat in turn, which leads.
      const last = trick.find(({ cards }) => cards.length);
      expect(message.lastPos).toBe(last?.sid ?? message.pos);
      expect(message.finishUid.length).toBe(out.length);
    } else if (message instanceof PBFinalGame) {
      // A deal ends when somebody goes out whose partner is out already. With 1, 2, 3 in `out`,
      // the last is 3 and its partner 1 is there.
      expect(out).toContain(partnerOf(out.at(-1)!));
    } else if (message instanceof PBJinGong || message instanceof PBHuiGong) {
      const sid = seatOf(table(), message.uid)!.sid;
      // Checked against the hand before the card leaves it, as the choice depends on what the
      // player held at that time.
      const allowed = message instanceof PBJinGong ? tributeCards(hands[sid], magicCard) : returnCards(hands[sid]);
      expect(allowed).toContain(message.card);
      hands[sid] = takeCards(hands[sid], [message.card]).rest;
    } else if (message instanceof PBGongCardNotify) {
      // Cards given away were taken out of their hands by the messages above; only this one adds
      // them to the receivers, `uid2`.
      for (const { card, uid2 } of message.cards) hands[seatOf(table(), uid2)!.sid].push(card);
    } else if (!(message instanceof PBNotifyChangeTableState)) {
      throw new Error(`Nothing else belongs to a deal: ${JSON.stringify(message)}`);
    }
  }
}

/**
 * Partners sit two seats apart: 1 with 3, and 2 with 4.
 */
const partnerOf = (sid: number) => (sid > 2 ? sid - 2 : sid + 2);

/** The first user at seat 1, in the middle of a deal. */
function enter(moment: Moment | MomentName): Visitor {
  // The visitor comes first because `goToMoment` sends its snapshot to those who are at the table
  // by then; some tests read that snapshot without asking for one.
  const person = new Visitor(world, world.users[0].user_id);
  controls.goToMoment(world, practice, moment);
  return person;
}

/**
 * Seat 1 has to beat the tens of seat 4. Its hand holds a pair that could (jacks), one that
 * couldn't (nines), four threes, a wild card and a small joker, so each case below can fail for
 * its own reason.
 */
const pair: Moment = {
  hands: ['d4 d9 c9 d6 dJ sJ d3 c3 h3 s3 h2 small', 'cA', 'c7', 'c8'],
  trick: [[4, 'd10 c10']],
};

// A pass is no cards together with type 0; one without the other is refused, and so is a pass on a
// lead. The last case leads, so it needn't beat anything: only the order of its ranks, from 8
// down, matches no reading of the straight.
test.each<[string, Moment, cards: string, chipType: number]>([
  ['cards of somebody else', pair, 'hJ cJ', 2],
  ['one card twice', pair, 'dJ dJ', 2],
  ['a lower play', pair, 'd9 c9', 2],
  ['another type', pair, 'd3 c3 h3', 3],
  ['cards that are no play', pair, 'dJ d9', 2],
  ['a play under the name of another', pair, 'd3 c3 h3 s3', 9],
  ['a play without a name', pair, 'dJ sJ', 0],
  ['a joker and a wild card', pair, 'small h2', 2],
  ['a name without cards', pair, '', 2],
  ['a pass on a lead', { hands: pair.hands }, '', 0],
  ['a play out of turn', { ...pair, turn: 2 }, 'dJ sJ', 2],
  ['a pass out of turn', { ...pair, turn: 2 }, '', 0],
  ['a straight that is named lower than it lies', { hands: ['h2 d5 c6 s7 h8', 'cA', 'c7', 'c8'] }, 'h8 s7 c6 d5 h2', 7],
])('%s changes nothing and is answered by nothing', (_, moment, cards, chipType) => {
  const person = enter(moment);
  // Kept as text because the table is changed in place: a reference would compare the object with
  // itself.
  const before = JSON.stringify(table());
  person.told = [];
  person.play(cards, chipType);
  expect(person.told).toEqual([]);
  expect(JSON.stringify(table())).toBe(before);
});

test('a player who has a new name is called by it from the next look at the table', () => {
  const person = new Visitor(world, world.users[0].user_id);
  controls.startDeal(world, practice, { seed: 1 });
  const partner = table().seats[3]!.player;
  // Seats hold a player object that was made from the user when the table or seat was filled.
  // Changing the user alone therefore tests that the name is looked up again.
  world.users.find(({ user_id }) => user_id === partner.uid)!.mnick = '玄武湖老王';
  person.ask('tableInfo');
  expect(person.last(PBTableInfoGuandan).seatInfos[2].player).toMatchObject({ uid: partner.uid, nick: '玄武湖老王' });
});

test('a table tells real names only in a match that shows them', () => {
  const person = new Visitor(world, world.users[0].user_id);
  controls.startDeal(world, practice, { seed: 1 });
  const names = [1, 2].map((show_realname_switch) => {
    controls.setMatch(world, practice, { show_realname_switch });
    person.ask('tableInfo');
    return person.last(PBTableInfoGuandan).seatInfos[2].player!.name;
  });
  // Switch 1 leaves the name empty, and 2 fills it.
  expect(names).toEqual(['', expect.stringMatching(/./)]);
});

test('a play that is sent twice counts once, and its order tells how it is read', () => {
  const straight = 'c5 d6 s7 h8 h2'; // the wild card stands for the nine
  const person = enter({ hands: [`${straight} cK`, 'cA d4', 'c7 d4', 'c8 s4'], trick: [[4, 's4 c5 h6 h7 s8']] });
  person.told = [];
  // `slice(0, -3)` cuts off " h2", which goes to the front instead. There the wild card is read as
  // a four, and 4 to 8 only equals the straight of seat 4; at the end it is a nine, and 5 to 9
  // wins.
  person.play(`h2 ${straight.slice(0, -3)}`, 7); // four to eight beats nothing here
  expect(person.told).toEqual([]);
  person.play(straight, 7);
  // By now the turn has passed to seat 2, so the repetition is out of turn.
  person.play(straight, 7);
  expect(person.told.filter((message) => message instanceof PBDealFlopCards)).toMatchObject([
    { sid: 1, cards: parseCards(straight), cardstype: 7, leftcardsnum: 1 },
  ]);
  expect(person.last(PBUpdateSeat)).toMatchObject({
    state: TableState.playing,
    seatInfo: { sid: 2, state: follows, cardsnum: 2 },
  });
});

test('a silent player has the turn and the time bank, then the server plays the least', () => {
  controls.moveClock(world, 86_400_000);
  const person = enter('lastSeconds');
  controls.moveClock(world, -86_400_000); // takes nothing from them and adds nothing
  person.ask('tableInfo');
  const ownSeat = () => person.last(PBTableInfoGuandan).seatInfos.find(({ sid }) => sid === 1);
  expect(ownSeat()).toMatchObject({ totaltime: 15, lefttime: 3, timeout: 5 });
  // Five match seconds: the first three use up the turn, the other two come out of the bank, which
  // falls from 5 to 3.
  vi.advanceTimersByTime(5 * 20);
  person.ask('tableInfo');
  expect(ownSeat()).toMatchObject({ lefttime: 0, timeout: 3 });
  expect(person.last(PBDealFlopCards)).toBeUndefined();
  waitUntil(() => person.last(PBDealFlopCards));
  expect(person.last(PBDealFlopCards)).toMatchObject({ sid: 1, cards: parseCards('d5'), cardstype: 1 });
  // The bank is used up: the next time there is only the turn.
  waitUntil(() => table().deal?.turn.sid === 1);
  expect(person.last(PBUpdateSeat).seatInfo).toMatchObject({ sid: 1, lefttime: 15, timeout: 0 });
});

test.each([
  ['lastSeconds', TableState.playing],
  ['payTribute', TableState.returning],
] as const)(
  'after "%s" nobody waits again for a player who is gone, and whoever comes back has the turn',
  (moment, phase) => {
    const person = enter(moment);
    person.leave();
    // Tables advance only while some connection to the game server is open. Without this onlooker
    // the clock would stop when the player leaves.
    new Visitor(world, world.users[1].user_id); // somebody still looks on
    waitUntil(() => table().seats[1]!.automatic);
    // The phase shows how early the seat became automatic: within this deal or exchange, not some
    // deals later.
    expect(table().phase).toBe(phase);
    controls.goToMoment(world, practice, { hands: ['d5 d6', 'c5 c6', 's7 s8', 'h9 h10'] });
    const back = new Visitor(world, person.uid);
    // The seat was automatic a moment ago. That the turn is still there after five match seconds
    // shows that nobody plays for the returned player.
    vi.advanceTimersByTime(20 * 5);
    expect(table().deal!.turn.sid).toBe(1);
    back.play('d5', 1);
    expect(table().deal!.hands[1]).toHaveLength(1);
  },
);

test('the server plays for a player who asks for it, at once and until the deal is over', () => {
  const person = enter('lastCard');
  person.ask('trust', { isTrusteeship: true });
  expect(person.last(PBMatchLiveTrust)).toMatchObject({ isTrusteeship: true });
  // One tick is a single match second, far less than a turn, so this pass comes from the request
  // and not from a clock that ran out.
  vi.advanceTimersByTime(20);
  expect(person.last(PBDealFlopCards)).toMatchObject({ sid: 1, cards: [], cardstype: 0 });
  waitUntil(() => table().phase === TableState.dealt && table().deal);
  expect(table().seats[1]!.isTrusteeship).toBe(false);
});

test('who goes out looks on with the partner, who takes over the wind', () => {
  const person = enter('goOut');
  person.told = [];
  person.play('big big', 2);
  // The order counts: the play, then the partner's hand, which is open from now on, then the next
  // turn with its cards hidden.
  expect(person.told).toMatchObject([
    { sid: 1, leftcardsnum: 0, finishNum: 1 },
    { seatInfo: { sid: 3, state: showsCards, cards: table().deal!.hands[3] } },
    { seatInfo: { sid: 2, state: follows, cards: [] } },
  ]);
  // When the turn comes round to seat 1 unbeaten, that hand is empty, so `nextTurn` gives the lead
  // to seat 3.
  waitUntil(() => person.last(PBUpdateSeat).seatInfo.state === leadsForPartner);
  expect(person.last(PBUpdateSeat).seatInfo).toMatchObject({ sid: 3, cardsnum: 5, cards: table().deal!.hands[3] });
});

test('the clock of the play that ends a deal runs out with it', () => {
  const person = enter({ ...moments.win, time: [2, 2] });
  person.play('sA', 1);
  expect(person.last(PBFinalGame)).toMatchObject({ winscore: 3 });
  // Counted after the result has arrived; a turn that still expired would add messages during the
  // seven match seconds that follow.
  const { length } = person.told;
  vi.advanceTimersByTime(7 * 20);
  expect(person.told.length).toBe(length);
});

test('a player pays the highest card, once, and leads after the exchange', () => {
  const person = enter('payTribute');
  const pay = (cards: string) => person.ask('jinGong', { card: parseCards(cards)[0] });
  const before = JSON.stringify(table());
  person.told = [];
  for (const card of ['h2', 'd3', 'big']) pay(card);
  person.ask('huanGong', { card: parseCards('s2')[0] }); // nobody returns anything yet
  // Refused requests must leave no trace, neither a message nor a change of the table.
  expect([person.told, JSON.stringify(table())]).toEqual([[], before]);
  pay('s2');
  // Of the same rank as the card just paid, but the payment has been made: only one message about
  // it may follow.
  pay('c2');
  const { uid } = person;
  const winUid = table().seats[2]!.player.uid;
  expect(person.told).toMatchObject([
    { uid, winUid, card: parseCards('s2')[0], state: 1 },
    { state: TableState.returning, huigongUid: winUid, huigongUid2: 0 },
  ]);
  waitUntil(() => person.last(PBUpdateSeat));
  // 27 again: one card was paid and one came back.
  expect(person.last(PBUpdateSeat).seatInfo).toMatchObject({ sid: 1, state: leads, cardsnum: 27 });
});

test('who lost together pays together, also when partners have changed since', () => {
  const person = new Visitor(world, world.users[0].user_id);
  controls.setMatch(world, practice, { player_match_type: 1 });
  controls.endDeal(world, practice, [1, 3, 2, 4]);
  // Kept as user ids and read before the next deal, so that the check follows the people and not
  // the seat numbers.
  const losers = [2, 4].map((sid) => table().seats[sid]!.player.uid);
  // Wishes are listed by seat, so the first entry gives both big jokers of the double deck to seat
  // 1. They are used up by the next deal.
  controls.setTable(world, practice, { wishes: ['big big'] }); // else they might resist
  waitUntil(() => person.last(PBNotifyChangeTableState));
  const { state, jingongUid, jingongUid2 } = person.last(PBNotifyChangeTableState);
  expect([state, jingongUid, jingongUid2]).toEqual([TableState.tribute, ...losers]);
});

test('for a silent player the server gives the least when the time is up, also after a new snapshot', () => {
  const person = enter('returnDouble');
  const own = () => person.last(PBTableInfoGuandan).seatInfos[0];
  waitUntil(() => table().phase === TableState.returning);
  vi.advanceTimersByTime(5 * 20);
  person.ask('tableInfo');
  const { state, leftTime, stateTime, currentTime } = person.last(PBTableInfoGuandan);
  // Time gone by plus time left makes the whole allowance: 5 + 10 = 15 seconds.
  expect([state, leftTime, currentTime - stateTime + leftTime]).toEqual([TableState.returning, 10, 15]);
  expect(own()).toMatchObject({ gongState: Gift.return, huigongCard: 0, cardsnum: 27 });
  person.told = [];
  waitUntil(() => person.last(PBGongCardNotify));
  expect(person.last(PBHuiGong)).toMatchObject({ uid: person.uid, card: parseCards('d3')[0], other: 1 });
  person.ask('tableInfo');
  expect(own()).toMatchObject({ gongState: 0, cardsnum: 27 });
});

test.each(Object.keys(moments) as MomentName[])('the moment "%s" goes on to the next deal', (moment) => {
  const person = enter(moment);
  const { hands, turn, lastPos } = table().deal!;
  const info = person.last(PBTableInfoGuandan);
  expect(info).toMatchObject({ state: table().phase, pos: turn.sid, lastPos });
  expect(info.seatInfos[0].cards).toEqual(hands[1]);
  // Entering a moment sends a snapshot but no dealt cards, so this message can only come from the
  // following deal.
  waitUntil(() => person.last(PBDealCard));
  expect(person.last(PBFinalGame).uids.length).toBe(4);
});

// The score depends on where the winner's partner finishes: second gives 3, third 2, last 1. The
// level starts at 2 and rises by the score, so a score of 3 leads to level 5 and the wild card
// 0x305.
test.each([
  ['win', [1, 3, 4, 2], [1, 3], 3, 5],
  ['win', [1, 2, 3, 4], [1, 3], 2, 4],
  ['lose', [4, 1, 3, 2], [4, 2], 1, 3],
])('a deal can be made to %s with the places %j', (_, places, winners, winscore, level) => {
  const person = new Visitor(world, world.users[0].user_id);
  controls.endDeal(world, practice, places);
  const uids = (sids: number[]) => sids.map((sid) => table().seats[sid]!.player.uid);
  expect(person.last(PBFinalGame)).toMatchObject({ uids: uids(places), winuids: uids(winners), winscore });
  waitUntil(() => person.last(PBGameStartGuandan));
  expect(person.last(PBGameStartGuandan)).toMatchObject({ games: 2, magicCard: 0x300 + level, pos: places[0] });
});

test('wished cards are dealt once, and the rest is shuffled around them', () => {
  const person = new Visitor(world, world.users[0].user_id);
  // Wishes are parsed before the table is touched, so a wrong one throws without leaving a
  // half-begun deal.
  expect(() => controls.startDeal(world, practice, { wishes: ['h2 h1'] })).toThrow('No such card');
  // Two seats wish for the same cards, which works because each card exists twice. Seat 1 then
  // gets 27 − 2 = 25 cards from the shuffled rest, placed behind the wished ones.
  controls.startDeal(world, practice, { seed: 5, wishes: ['h2 big', 'h2 big', 'sA'] });
  waitUntil(() => person.last(PBDealCard));
  const { hands } = table().deal!;
  expect(Object.values(hands).flat().sort()).toEqual([...fullDeck].sort());
  expect(person.last(PBDealCard).cards).toEqual(hands[1]);
  expect(hands[1].slice(0, 2)).toEqual(parseCards('h2 big'));
  expect(hands[3][0]).toBe(parseCards('sA')[0]);
});
