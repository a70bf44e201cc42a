/*
 * Checks how a place in a match turns into points, and that these points agree wherever players
 * meet them. One table feeds made-up results straight to pointsOf; the other tests ask the hall
 * through a phone and compare rankings, places, honours, careers and the log with each other. The
 * past matches are played once and shared, while each test gets its own world at the same fixed
 * time.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { RankListFilterType } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import { waitUntil } from '../visitor.ts';
import { playPast } from './past.ts';
import { pointsOf } from './points.ts';
import { mainTournament } from './seeded_ids.ts';
import { mainEvent } from './seeds.ts';

let world: World;

// Runs before the clock is faked. Once the past is played, withPast answers directly instead of
// with a promise.
beforeAll(() => playPast(seedWorld()), 60_000);
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
});
afterEach(() => vi.useRealTimers());

const me = '13800000001';

// An eighth of the players is rewarded, in whole teams: 129 players give 16.125, so 16 places, and
// 200 pairs give 50 players, so 25 places. Size then raises the first place's 100 to 120 above 128
// players, 150 above 256 and 200 above 512.
test.each([
  ['63 players', { teams: 63, size: 1 }, { rewarded: 0, first: 0 }],
  ['64 players', { teams: 64, size: 1 }, { rewarded: 8, first: 100 }],
  ['128 players', { teams: 128, size: 1 }, { rewarded: 16, first: 100 }],
  ['129 players', { teams: 129, size: 1 }, { rewarded: 16, first: 120 }],
  ['200 pairs', { teams: 200, size: 2 }, { rewarded: 25, first: 150 }],
  ['513 players', { teams: 513, size: 1 }, { rewarded: 64, first: 200 }],
  ['a main event', { teams: 64, size: 2, match_level: 1, match_attr: mainEvent }, { rewarded: 8, first: 150 }],
  ['a side event', { teams: 64, size: 2, match_level: 1 }, { rewarded: 8, first: 120 }],
  ['a zone online', { teams: 64, size: 2, match_type: 1 }, { rewarded: 0, first: 0 }],
  ['a venue', { teams: 64, size: 2, match_level: 3 }, { rewarded: 0, first: 0 }],
])('who is rewarded: %s', (_, { teams, size, ...kind }, { rewarded, first }) => {
  // These defaults count with factor 1, so a row without a kind shows the effect of size alone.
  const match = { match_level: 2, match_type: 2, match_attr: 0, ...kind };
  const places = Array.from({ length: teams }, (_, id) => ({ uids: Array(size).fill(id) }));
  const points = places.map((_, i) => pointsOf({ match, places } as never, i + 1));
  expect([points.filter(Boolean).length, points[0]]).toEqual([rewarded, first]);
  // The ranking stops reading a match at its first place without points, so points must never rise
  // again further down.
  expect(points).toEqual(points.toSorted((a, b) => b - a));
});

test('a great tournament changes points, places, honours and matches of those it rewards, for everybody', () => {
  const matchid = mainTournament;
  const phone = new TestPhone(world, me);
  // The map keeps the order of the ranking, from which the champion's rank is read below.
  const scores = () => {
    const { rankings } = phone.hall('getRankings', { pageno: 0, pagesize: 1000, rank_type: 1, filter_type: 1 });
    return new Map(rankings.map(({ uid, score }) => [uid, score!]));
  };
  const places = (pageno: number) => phone.hall('matchUserRank', { matchid, pageno, pagesize: 20 }).ranks;
  const before = scores();
  expect(places(0)).toEqual([]);

  controls.goOn(world, matchid);
  controls.endMatch(world, matchid);
  waitUntil(() => world.game.courses[matchid].state === MatchState.over);

  const rewarded = [...places(0), ...places(1)].slice(0, 25);
  expect(rewarded[0].points).toBe(225); // 100 for the first place, in a main event, with 400 players
  // Sixth on the second page of 20 is place 26; 26 pairs are 52 players, more than the 50
  // rewarded.
  expect(places(1)[5]).toMatchObject({ rank: 26, points: 0 });
  // Each member gets the team's full points; they aren't shared out.
  const earned = new Map(rewarded.flatMap(({ groups, points }) => groups!.map(({ uid }) => [uid, points!])));
  const expected = [...new Set([...before.keys(), ...earned.keys()])];
  const after = scores();
  expect(after).toEqual(new Map(expected.map((uid) => [uid, (before.get(uid) ?? 0) + (earned.get(uid) ?? 0)])));

  const uid = rewarded[0].groups![0].uid!;
  const champion = phone.hall('userHonorRank', { uid });
  expect(champion).toMatchObject({ points: after.get(uid), rank: [...after.keys()].indexOf(uid) + 1 });
  // Medals stand before the other honours, and their number is 5 plus the place.
  expect(champion.honor_list![0]).toEqual({ honor_id: 6, status: 1, desc: '千人掼蛋大会' });
  const { records } = phone.hall('userMatchRecord', { uid, pageno: 0, pagesize: 20 });
  expect(records[0]).toMatchObject({ matchid, rank: 1, points: 225, entry_count: 200 });
});

test('the ranking has pages, another order for the year, and the own place also for somebody without points', () => {
  const phone = new TestPhone(world, me);
  const page = (filter_type: number, pageno = 0) =>
    phone.hall('getRankings', { pageno, pagesize: 20, rank_type: 1, filter_type });
  const { all, year } = RankListFilterType;
  expect(page(all, 2).rankings[0].rank).toBe(41);
  expect(page(year).rankings.map(({ uid }) => uid)).not.toEqual(page(all).rankings.map(({ uid }) => uid));
  expect(page(year).my_rank.score).toBeLessThan(page(all).my_rank.score!);
  controls.rankPlayers(world, 3);
  expect(page(all)).toMatchObject({ my_rank: { uid: 10001, rank: 0, score: 0 }, rankings: [{}, {}, {}] });
  expect(phone.hall('userHonorRank', { uid: 10001 })).toMatchObject({ rank: 0, points: 0 });
  // Zero is a limit too, unlike null, which leaves the ranking uncut.
  controls.rankPlayers(world, 0);
  expect(page(all).rankings).toEqual([]);
});

test('each match of a career opens its ranking, with the same place and points', () => {
  const phone = new TestPhone(world, me);
  const { records } = phone.hall('userMatchRecord', { uid: 10003, pageno: 0, pagesize: 50 });
  // Without this, an empty career would pass the loop unchecked.
  expect(records.length).toBeGreaterThan(5);
  for (const { matchid, rank, points, entry_count } of records) {
    const { ranks } = phone.hall('matchUserRank', { matchid: matchid!, pageno: 0, pagesize: 1000 });
    const own = ranks.find(({ groups }) => groups!.some(({ uid }) => uid === 10003))!;
    expect([ranks.length, own.points]).toEqual([entry_count, points]);
    // An entry may carry no rank; then just the field and the points are compared.
    if (rank) expect(own.rank).toBe(rank);
  }
});

test('what stands in the log stands in the career, with the same place', () => {
  const phone = new TestPhone(world, me);
  const { records } = phone.hall('userMatchRecord', { uid: 10001, pageno: 0, pagesize: 100 });
  // A match that begins anew keeps its number, so the start time belongs to the key.
  const career = new Map(records.map(({ matchid, starttime, rank }) => [`${matchid} ${starttime}`, rank]));
  const log = phone.hall('getAllHandRecordsV2', {}).records;
  expect(log.length).toBeGreaterThan(20);
  expect(log.map(({ id, start_time }) => career.get(`${id} ${start_time}`))).toEqual(log.map(({ rank }) => rank));
});
