/*
 * Checks the log of past deals against what happened at the table and against its own arithmetic.
 * Deals come from two sources: matches that the seeded world already has behind it, and deals that
 * the tests play or end at the practice table. open fetches a match from somebody's log with its
 * standings and gives access to the rounds of a team; replay then goes through a recorded deal
 * card by card. The tests share the variable world, which beforeEach fills anew, so nothing
 * collected or noted in one is there in the next.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { fullDeck, takeCards } from '../../../src/cards/index.ts';
import { TableState } from '../../../src/common/enums.ts';
import { hasPlayed } from '../../../src/models/deals.ts';
import { byFormat } from '../../../src/models/formats.ts';
import type { Game } from '../../../src/models/hands.ts';
import { PBDealFlopCards, PBFinalGame, PBTableInfoGuandan } from '../../../src/net/generated/messages.ts';
import { ReplayedDeal } from '../../../src/table/replay/replayed_deal.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import { Visitor, waitUntil } from '../visitor.ts';
import { sum } from '../world/sum.ts';
import { playPast } from './past.ts';
import { practice } from './seeded_ids.ts';

let world: World;

// Runs once, before any clock is faked, and may take 60 seconds. Its world isn't kept, as the
// tests get their own from beforeEach.
beforeAll(() => playPast(seedWorld()), 60_000);
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
  world.game.speed = 50;
});
afterEach(() => vi.useRealTimers());

const day = 86_400_000;
const logOf = (phone: TestPhone) => phone.hall('getAllHandRecordsV2', {}).records;

/** A match in somebody's log, with its standings and the rounds of each team. */
function open(phone: TestPhone, id: number) {
  // The id alone doesn't tell which time a match was held, since one that is held again is listed
  // twice under the same id. Its start time therefore goes along in the key.
  const match = logOf(phone).find((one) => one.id === id)!;
  const key = { matchid: id, starttime: match.start_time! };
  const page = (pageno: number) => phone.hall('getMatchlogRank', { ...key, pageno, pagesize: 20 });
  // Two pages of 20 reach as far as 40 teams; a larger match would need more pages here.
  const rankings = [...page(0).rankings, ...page(1).rankings];
  const roundsOf = (teamid: number) =>
    phone.hall('getMatchHandRecordsV2', { ...key, teamid, uid: 0, uid_close: null }).records;
  return { match, own: page(1).my_rank, rankings, roundsOf };
}

/** Plays a deal by its record: nobody plays a card twice, or one that another one holds. */
function replay({ table_info, records, result }: Game): void {
  // The hands as they were before the first play. They shrink with the records below, so a card
  // that is played twice is missing the second time.
  const seats = table_info!.seatInfos!;
  const hands = new Map(seats.map(({ sid, cards }) => [sid, cards!]));
  // Every card of the deck is in exactly one hand. sort works in place, hence the copy of
  // fullDeck.
  expect([...hands.values()].flat().sort()).toEqual([...fullDeck].sort());
  const out: string[] = [];
  for (const { sid, uid, cards, leftcardsnum, finish_num } of records!) {
    // A pass has null for its cards and takes nothing. If a card weren't in the hand, taken would
    // come out shorter than cards.
    const { taken, rest } = takeCards(hands.get(sid)!, cards ?? []);
    expect(taken).toEqual(cards ?? []);
    hands.set(sid, rest);
    // Has to come before the comparison: whoever plays the last card is counted already, so the
    // first to finish gets finish_num 1. As long as cards are left it is null.
    if (!rest.length) out.push(uid!);
    expect([uid, leftcardsnum, finish_num]).toEqual([
      seats[sid! - 1].player!.uid,
      rest.length,
      rest.length ? null : out.length,
    ]);
  }
  expect(out.length).toBeGreaterThan(1);
  // A deal may end while others still hold cards. They have no place in out, so just the beginning
  // of the result is compared.
  expect(result!.uids!.slice(0, out.length)).toEqual(out);
}

/**
 * Sorted copies, because two views of a hand may show the same cards in a different order.
 */
const handsBySeat = (hands: (readonly [sid: number, cards: readonly number[]])[]) =>
  Object.fromEntries(hands.map(([sid, cards]) => [sid, cards.toSorted()]));

test('a deal played at a table stands in the log of all its players and is replayed from there, card for card', () => {
  const people = [10001, 10006, 10007, 10008].map((uid) => new Visitor(world, uid, practice));
  controls.startDeal(world, practice, { seed: 1 });
  for (const sid of [1, 2, 3, 4]) controls.playFor(world, practice, sid);
  const table = () => controls.lookAtTable(world, practice)!;
  waitUntil(() => table().phase === TableState.settled);
  // The first deal has to be settled before this, or the wait would end with that one still dealt.
  waitUntil(() => table().phase === TableState.dealt); // the next deal begins with a tribute
  // Forgets the first deal, so that plays counts from the start of the second.
  for (const person of people) person.told = [];
  const plays = () => people[0].told.filter((message) => message instanceof PBDealFlopCards);
  const held: Record<number, number[]>[] = []; // after so many plays, as the table shows each player the own hand
  // The condition also does the recording: at each look all four ask for the table, and each notes
  // the own hand.
  waitUntil(() => {
    if (table().phase === TableState.settled) return true;
    const hands = people.map((person) => {
      person.ask('tableInfo');
      const { seatInfos } = person.last(PBTableInfoGuandan);
      const { sid, cards } = seatInfos.find(({ player }) => player.uid === person.uid)!;
      return [sid, cards] as const;
    });
    // Until somebody plays, the same entry is written over, so held[0] ends up with the hands
    // after the tribute. Nothing is noted once the deal is settled, which leaves as many entries
    // as plays: with 60 plays, the indices 0 to 59.
    held[plays().length] = handsBySeat(hands);
    return false;
  });

  const heard = plays();
  // Two of the players open their own logs; index 1 is the second deal, and it has to be the same
  // for both.
  const deals = ['13800000001', '13800000007'].map((tel) => {
    const { match, own, roundsOf } = open(new TestPhone(world, tel), practice);
    expect(match.rank).toBe(own.rank);
    return roundsOf(own.teamid!)[0].games![1];
  });
  expect(deals[1]).toEqual(deals[0]);
  // The log writes some things otherwise than the table: user ids as texts, and null for a pass
  // without cards or a finishNum of 0.
  expect(deals[0].records).toMatchObject(
    heard.map(({ sid, uid, cards, cardstype, leftcardsnum, finishNum }) => ({
      ...{ sid, cardstype, leftcardsnum },
      uid: String(uid),
      cards: cards.length ? cards : null,
      finish_num: finishNum || null,
    })),
  );
  expect(deals[0].result!.uids).toEqual(people[0].last(PBFinalGame).uids.map(String));
  replay(deals[0]);

  const deal = new ReplayedDeal(deals[1], 10_007);
  let stepped = deal.dealt();
  expect(held).toHaveLength(heard.length);
  // Goes through the deal in two ways that have to agree: step by step, and by a jump to a
  // position. Position 2 is position 1 with the play at index 1 added, hence index - 1.
  held.forEach((hands, index) => {
    if (index) stepped = deal.next(stepped, index - 1);
    for (const state of [stepped, deal.at(index)])
      expect(handsBySeat([...state].map(([sid, { hand }]) => [sid, hand.map(({ value }) => value)]))).toEqual(hands);
  });
});

test('a match that is held again leaves its deals in the log', () => {
  const me = new TestPhone(world, '13800000001');
  // The second time around, the log has to hold the first match as well as the new one, though
  // both have the same id.
  for (const expected of [1, 2]) {
    controls.endDeal(world, practice, [1, 3, 2, 4]);
    expect(logOf(me).filter(({ id }) => id === practice)).toHaveLength(expected);
    const { own, roundsOf } = open(me, practice);
    // The deal was ended by a control and not played out, and still all its hands are in the
    // record.
    expect(roundsOf(own.teamid!)[0].games![0].table_info!.seatInfos!.every(({ cards }) => cards!.length)).toBe(true);
    controls.restartMatch(world, practice);
    vi.advanceTimersByTime(5000);
  }
});

test.each([101, 201, 301, 401, 601, 602, 701, 702, 801, 802, 811])('the figures of match %i add up', (id) => {
  const { match, own, rankings, roundsOf } = open(new TestPhone(world, '13800000001'), id);
  // Ranks run from 1 to the number of entries without a gap, and equal teams don't share one.
  expect(rankings.map(({ rank }) => rank)).toEqual(Array.from({ length: match.entry_count! }, (_, i) => i + 1));
  expect(match.rank).toBe(own.rank);
  expect(byFormat([match], ({ game_type }) => game_type)).toHaveLength(1);
  for (const team of rankings) {
    const rounds = roundsOf(team.teamid!);
    expect(team).toMatchObject({
      total_lvups: sum(rounds, ({ lvups }) => lvups!),
      total_score: sum(rounds, ({ score }) => score!),
      total_diff_score: sum(rounds, ({ diff_score }) => diff_score!),
      total_wins: rounds.filter(({ result }) => result === 1).length,
    });
    // The score of the opponents is a mean in each round, so the sums may differ in their last
    // digits.
    expect(team.total_vs_score).toBeCloseTo(sum(rounds, ({ vs_score }) => vs_score!));
    for (const { games, lvups } of rounds) {
      // Looks up the team's own figures in each deal; together they have to give the levels of the
      // round.
      const ofTeam = games!.map(({ result }) => result!.userdata!.find(({ teamid }) => teamid === team.teamid)!);
      expect(sum(ofTeam, (figures) => figures.lvups!)).toBe(lvups);
      for (const deal of games!) {
        expect(team.groups!.some(({ uid }) => hasPlayed(deal, uid))).toBe(true);
        // With card_playing_mode 1 the log has no plays, so there is nothing to replay and records
        // must be null.
        if (match.card_playing_mode === 1) expect(deal.records).toBeNull();
        else replay(deal);
      }
    }
  }
});

test('the log has every format, a bye, several pages, and reaches back thirty days', () => {
  const me = new TestPhone(world, '13800000001');
  expect(byFormat(logOf(me), ({ game_type }) => game_type)).toHaveLength(5);
  const { rankings, roundsOf } = open(me, 801);
  // A bye is a round without games. The three are counted over all teams of the match.
  expect(rankings.flatMap(({ teamid }) => roundsOf(teamid!)).filter(({ games }) => !games!.length)).toHaveLength(3);
  const pages = [0, 1].map((pageno) => me.hall('getMatchlogRecordsV2', { game_type: '8', pageno, pagesize: 20 }));
  expect(pages[0].records).toHaveLength(20);
  expect(pages[1].records.length).toBeGreaterThan(0);
  // Of the thirty days 1.5 are left, so what lies further back than that from the seeded present
  // drops out.
  controls.moveClock(world, 28.5 * day);
  expect(logOf(me).map(({ id }) => id)).toEqual([811, 601]); // those of the last evening
  controls.setPast(world, false);
  expect(logOf(me)).toEqual([]);
});

test('players collect their own deals, as long as they like', () => {
  const me = new TestPhone(world, '13800000001');
  const { own, rankings, roundsOf } = open(me, 101);
  const [first, second] = roundsOf(own.teamid!)[0].games!;
  const collected = () =>
    me
      .hall('getMatchCollectRecords', {})
      .records.map(({ conf, hands }) => [conf!.id, ...hands!.map((h) => h.detail!.id)]);
  // Collected in the wrong order and one of them twice: the list still has each once, in the order
  // of play.
  for (const { detail } of [second, first, first]) me.hall('collectMatchRecord', { id: detail!.id! });
  expect(collected()).toEqual([[101, first.detail!.id, second.detail!.id]]);
  expect(roundsOf(own.teamid!)[0].games!.map(({ detail }) => detail!.is_collect)).toEqual([true, true]);

  // A deal of the first round at which this player had no seat.
  const others = rankings
    .flatMap(({ teamid }) => roundsOf(teamid!)[0].games!)
    .find((deal) => !hasPlayed(deal, me.uid))!;
  expect(() => me.hall('collectMatchRecord', { id: others.detail!.id! })).toThrow('只能收藏自己参加的牌局');
  // By now the match has left the log, which reaches back thirty days, but what was collected
  // stays and can still be given up.
  controls.moveClock(world, 40 * day);
  me.hall('cancelCollectMatchRecord', { id: first.detail!.id! });
  expect(collected()).toEqual([[101, second.detail!.id]]);
  me.hall('cancelCollectMatchRecord', { id: second.detail!.id! });
  // With its last deal the match itself leaves the list, too; no empty entry remains.
  expect(collected()).toEqual([]);
});

test('a note is rewritten where it stands', () => {
  const me = new TestPhone(world, '13800000001');
  const notes = () => me.hall('getRemarkList', {}).logs;
  const before = notes();
  me.hall('modifyRemark', { dstuid: before[3].dstuid!, remark: '' });
  me.hall('modifyRemark', { dstuid: 10_008, remark: '新搭档' });
  // An emptied note keeps its place and isn't removed, while one about somebody new goes to the
  // end.
  expect(notes()).toMatchObject([
    ...before.with(3, { ...before[3], remark: '' }),
    { dstuid: 10_008, remark: '新搭档' },
  ]);
  expect(() => me.hall('modifyRemark', { dstuid: 5, remark: '' })).toThrow('用户不存在');
});
