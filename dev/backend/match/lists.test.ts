/*
 * Plays seeded matches through the controls and checks that what phones are shown agrees: score
 * board, ranking, round history, lists and sign-up status. Each test gets a fresh world on a fake
 * clock, drives a match to a certain point and then asks the hall as a user would. Waiting moves
 * that world on, so what is read before and after a wait may differ.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  DirectionType,
  noLimit,
  RoomStatus,
  RoundStatus,
  SignupStatus,
  TableState,
} from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import { Visitor, waitUntil } from '../visitor.ts';
import { sum } from '../world/sum.ts';
import { byRate, duplicate, practice, rotation, roundRobin, singles, tournament, twoRooms } from './seeded_ids.ts';

let world: World;
beforeEach(() => {
  // The clock is faked before the world is seeded, so that the world starts at the same moment in
  // every test.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
  world.game.speed = 50;
});
// Fake timers would otherwise stay in place after the test.
afterEach(() => vi.useRealTimers());

test('at a single table each deal stands for itself, with the partners of that deal', () => {
  const matchid = rotation;
  const me = new TestPhone(world, '13800000001');
  controls.startDeal(world, matchid);
  const [table] = world.game.courses[matchid].tables;
  const partners: (string | null)[][] = [];
  // Seats in the order they finish: 1 and 3 come first in one deal, 2 and 4 in the other, so each
  // pair of opposite seats wins once.
  for (const finished of [
    [1, 3, 2, 4],
    [2, 4, 1, 3],
  ]) {
    // Read before the deal ends, while the board still shows the partners of this deal.
    const { team_data } = me.hall('getMatchScoreboard', { matchid }).scoreboard;
    partners.push(team_data!.groups!.map(({ uid }) => uid));
    controls.endDeal(world, matchid, finished);
    waitUntil(() => table.phase === TableState.settled);
    // Once the table leaves the settled phase the next deal is on its way. Without this wait the
    // second pass could still see the first deal.
    waitUntil(() => table.phase !== TableState.settled);
  }
  expect(partners[0]).not.toEqual(partners[1]);
  const { rank } = me.hall('getMatchRank', { matchid });
  const { teamid, total_score } = rank.find(({ groups }) => groups![0].uid === me.uid)!;
  const { rouds } = me.hall('getMatchRoundList', { matchid, teamid: teamid!, tab_filter: null });
  // The history must list the deals in the order they were played, each with the partners noted at
  // the time.
  expect(rouds.map(({ team }) => team!.groups!.map(({ uid }) => uid))).toEqual(partners);
  // What one side gains the other loses, so the two scores of a deal cancel out.
  expect(rouds.map(({ team, vs_team }) => team!.round!.score! + vs_team!.round!.score!)).toEqual([0, 0]);
  expect(sum(rouds, ({ team }) => team!.round!.score!)).toBe(total_score);
});

test('a team with a bye has no opponent, on its score board and in its history', () => {
  const matchid = tournament;
  // Six teams can all be paired, so the bye in this test comes from moving the team by hand below.
  controls.setMatch(world, matchid, { entry_count: 6 });
  const me = new TestPhone(world, '13800000001');
  controls.goOn(world, matchid);
  controls.moveTeam(world, matchid, '13800000001', 'rests');
  controls.endRound(world, matchid);
  // Stops between the rounds, when the next seating is known but has not begun.
  waitUntil(() => world.game.courses[matchid].coming);
  // A function, because the board is asked for twice, before and after the round begins.
  const seats = () => me.hall('getMatchScoreboard', { matchid }).scoreboard;
  expect(seats()).toMatchObject({
    round_status: RoundStatus.seated,
    vs_team_data: { teamid: null }, // without a record they would only not be named yet
    team_data: { rounds: [{}, { sid_real: 10003 }] },
  });
  controls.goOn(world, matchid);
  // With the round running, the team that rests is done at once, and the opponent is null as a
  // whole instead of a record with an empty id.
  expect(seats()).toMatchObject({ round_status: RoundStatus.finished, vs_team_data: null });
  const { rouds } = me.hall('getMatchRoundList', { matchid, teamid: 1, tab_filter: null });
  // The first round was against team 2. The second has no opponent but still names both players of
  // the resting team.
  expect(rouds).toMatchObject([{ vs_team: { teamid: 2 } }, { vs_team: null, team: { groups: [{}, {}] } }]);
});

test('a team of four without opponents has won in both rooms', () => {
  const matchid = twoRooms;
  // An odd number of teams leaves one without opponents, here the third.
  controls.setMatch(world, matchid, { entry_count: 3 });
  const me = new TestPhone(world, '13800000001');
  controls.goOn(world, matchid);
  controls.endRound(world, matchid);
  waitUntil(() => world.game.courses[matchid].coming);
  const { rouds } = me.hall('getMatchRoundList', { matchid, teamid: 3, tab_filter: null });
  // Expected three times over: for the round as a whole and for each of its rooms.
  const won = { result: 1 };
  expect(rouds).toMatchObject([{ vs_team: null, team: { round: { ...won, open: won, close: won } } }]);
});

test('where players have no names at the card table, lists, rankings and referees still name them', () => {
  const matchid = tournament;
  controls.setMatch(world, matchid, { entry_count: 4, hidden_nick_switch: 2 });
  const me = new TestPhone(world, '13800000001');
  const referee = new TestPhone(world, '13800000005');
  controls.goOn(world, matchid);
  // Taken from the world itself and not from an answer, so it is the real name that the answers
  // are compared with.
  const { nick } = world.game.courses[matchid].tables[0].seats[1]!.player;
  const named = { groups: expect.arrayContaining([expect.objectContaining({ name: nick })]) };
  expect(me.hall('getMatchRank', { matchid }).rank).toContainEqual(expect.objectContaining(named));
  expect(me.hall('getMatchScoreboard', { matchid }).scoreboard.team_data).toMatchObject(named);
  // Only the match is named. The filters left out ask for nothing, so all tables of the latest
  // round come back.
  const { tdata } = referee.hall('getMatchLiveTableList', { matchid } as never).data;
  expect(tdata[0].team).toMatchObject(named);
});

test('no clock is made up for a round that nothing limits', () => {
  const matchid = tournament;
  const me = new TestPhone(world, '13800000001');
  // Plays the first table to its end and gives the time left that the board then shows. The match
  // is restarted at the end so that the next call can set it up anew.
  const clock = (per_round_count: number) => {
    controls.setMatch(world, matchid, { entry_count: 4, per_round_time: noLimit, per_round_count });
    controls.goOn(world, matchid);
    controls.endTable(world, matchid);
    const { round_status, round_lefttime } = me.hall('getMatchScoreboard', { matchid }).scoreboard;
    // Makes sure that the time is read while this player has finished and waits for others.
    expect(round_status).toBe(RoundStatus.finished);
    controls.restartMatch(world, matchid);
    return round_lefttime;
  };
  // Without a time limit the number of deals still gives one: 4 times 240 is 960.
  expect(clock(4)).toBe(4 * 240);
  expect(clock(noLimit)).toBeGreaterThan(86_400); // phones show none then
});

test.each([duplicate, byRate, twoRooms, roundRobin, singles, tournament])(
  'score board, ranking and round history of match %d say the same',
  (matchid) => {
    // Singles enter one by one, so it takes eight of them to fill two tables of four.
    const entry_count = matchid === singles ? 8 : 4;
    controls.setMatch(world, matchid, { entry_count, total_round: matchid < 6000 ? 2 : 1 });
    new Visitor(world, 10001, matchid);
    controls.goOn(world, matchid);
    // The seats are set to automatic again at each look, because a new round may bring new tables,
    // and one player who is waited for would hold up the match.
    waitUntil(() => {
      for (const { seats } of world.game.courses[matchid].tables) {
        for (const seat of Object.values(seats)) seat!.automatic = true;
      }
      return world.game.courses[matchid].state === MatchState.over;
    });
    const me = new TestPhone(world, '13800000001');
    const { team_data: own, vs_team_data: vs, detail } = me.hall('getMatchScoreboard', { matchid }).scoreboard;
    const teamid = own!.teamid!;
    const ranking = me.hall('getMatchRank', { matchid }).rank;
    // Ranks count from 1 and the list from 0, so rank 1 is found at index 0.
    expect(ranking[detail!.rank! - 1]).toMatchObject({
      teamid,
      total_lvups: own!.total_lvups,
      avg_points: own!.avg_points,
    });

    const isOfFour = matchid === twoRooms || matchid === roundRobin;
    // Null asks for no room in particular, as these matches have only one.
    for (const room of isOfFour ? [RoomStatus.open, RoomStatus.close] : [null]) {
      const { rouds } = me.hall('getMatchRoundList', { matchid, teamid, tab_filter: room });
      // Holds for either room, because the level-ups listed with a round are those of the whole
      // round, whichever room was asked for.
      expect(sum(rouds, ({ team }) => team!.round!.lvups!)).toBe(own!.total_lvups);
      const { team, vs_team } = rouds.at(-1)!;
      expect(team!.round).toMatchObject({ lvups: own!.rounds!.at(-1)!.lvups, vs_teamid: vs!.teamid });
      expect(vs_team).toMatchObject({ teamid: vs!.teamid, round: { lvups: vs!.rounds!.at(-1)!.lvups } });
      // Four people sit there, partners opposite each other, in the room that was asked for.
      const sides = [team!, vs_team!].map(({ groups }) =>
        groups!.map(({ sid_real }) => DirectionType.getSeatSide(sid_real)),
      );
      // Sorted because the own team may sit on either side.
      expect(sides.sort()).toEqual([
        [1, 3],
        [2, 4],
      ]);
      // Without a choice of room the seats are those of the open one.
      expect(DirectionType.isOpenRoom(team!.groups![0].sid_real)).toBe(room !== RoomStatus.close);
    }
  },
);

test('a match that is recommended comes first, and hidden groups of online matches are missed', () => {
  const me = new TestPhone(world, '13800000001');
  // Asks for two matches only, so a newly recommended one must push out the second.
  const recommended = () =>
    me
      .hall('getOfficialMatchesList', { match_type: 2, pageno: 0, pagesize: 2, only_recommend: 1 })
      .matches.map(({ id }) => id);
  const [first] = recommended();
  controls.recommendMatch(world, tournament, true);
  expect(recommended()).toEqual([tournament, first]);

  // Counts the online matches by group: those of level 1 by their free VIP level, all others
  // together as zones.
  const levels = () => {
    const { matches } = me.hall('getOfficialMatchesList', {
      match_type: 1,
      pageno: null,
      pagesize: null,
      only_recommend: 0,
    });
    const groups = matches.map(({ match_level, vip_free_level }) => (match_level === 1 ? vip_free_level : 'zones'));
    return Object.fromEntries(
      [...new Set(groups)].map((group) => [group, groups.filter((one) => one === group).length]),
    );
  };
  expect(levels()).toEqual({ 0: 3, 1: 3, 2: 3, 3: 3, zones: 3 });
  controls.showOnlineGroup(world, 0, false);
  controls.showOnlineGroup(world, 'zones', false);
  // Hidden groups are gone from the result and not counted as 0, since only groups that occur in
  // the list get a key.
  expect(levels()).toEqual({ 1: 3, 2: 3, 3: 3 });
});

// The same match is asked about by two users, of whom only the second has a seat there.
test.each([
  ['13800000001', SignupStatus.open],
  ['13800000006', SignupStatus.signedIn],
])('a table without a sign-up: whoever sits there is in, and only they are (%s)', (tel, status) => {
  const { match } = new TestPhone(world, tel).hall('getMatchDetail', { matchid: practice });
  expect(match.signup_status).toBe(status);
});
