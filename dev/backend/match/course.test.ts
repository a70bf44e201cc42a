/*
 * Plays whole matches in a seeded world under a fake clock and checks what is told to the people
 * in them against what the course has recorded. A test sets the rules of a match, lets visitors
 * come, starts it, then steps in through the controls and waits for a state or a message. The
 * checks read the last message of a kind, what a fresh connection is shown, the course itself, or
 * the scoreboard. The tests share one variable, the world, which is built anew before each of them
 * and which two of them also replace halfway. Since players are made automatic seat by seat, this
 * has to be repeated as new tables appear.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MatchStatus, RoundStatus, TableState, TeamState } from '../../../src/common/enums.ts';
import {
  JoinTableFailCode,
  PBFinalGame,
  PBFinishNotify,
  PBGameStartGuandan,
  PBJoinTableFail,
  PBMatchLivePauseNotify,
  PBMatchLiveTableNotify,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  PBNotifyNotPlaying,
  PBRespGetRank,
  PBTableInfoGuandan,
} from '../../../src/net/generated/messages.ts';
import { FinishType, LastDeal, MatchState, PauseState, RoundEnd } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { Visitor, waitUntil } from '../visitor.ts';
import type { Seating } from '../world/course.ts';
import { findMatch } from '../world/matches.ts';
import { rank } from './ranking.ts';
import { scoreboard } from './scoreboard.ts';
import { duplicate, openPairs, practice, rotation, singles, tournament, twoRooms } from './seeded_ids.ts';

const { JoinTableFailCode_NotAssignTable: notSeated, JoinTableFailCode_MatchNoExist: isOver } = JoinTableFailCode;
const { dealt, settled, finished } = TableState;
const { eliminated, gaveUp } = TeamState;
let world: World;
/**
 * Looks the course up in the current world at each call. The world is replaced during some tests,
 * and a course kept from before would then belong to the old one.
 */
const courseOf = (matchId: number) => world.game.courses[matchId];

beforeEach(() => {
  // The fake clock has to be in place before the world is seeded, so that times read or timers set
  // while seeding belong to it as well.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
  // Shortens what the rules count in seconds: a rest of 600 then takes 600 / 50 = 12 seconds. The
  // wait before the start isn't shortened, as the 300 seconds in the tests below show.
  world.game.speed = 50;
});
afterEach(() => vi.useRealTimers());

/** People come to a match, which then begins. */
function come(matchId: number, ...uids: number[]): Visitor[] {
  // Visitors are made before the match goes on, so they are already there when it begins and hear
  // its first messages.
  const people = uids.map((uid) => new Visitor(world, uid, matchId));
  controls.goOn(world, matchId);
  letThemPlay(matchId);
  return people;
}

/** All players are automatic ones, so that nobody has to wait for a turn to run out. */
function letThemPlay(matchId: number): void {
  // The flag belongs to the seat at a table, not to the person, so setting it once doesn't cover
  // the tables of a later round.
  for (const { seats } of courseOf(matchId).tables) for (const seat of Object.values(seats)) seat!.automatic = true;
}

/**
 * Sets the flag again at every check, because a wait may run across a round whose tables didn't
 * exist when it began. It is met by the current state too: to reach the next round’s playing, wait
 * for seated first.
 */
function waitForState(matchId: number, state: number): void {
  waitUntil(() => {
    letThemPlay(matchId);
    return courseOf(matchId).state === state;
  });
}

test('a match goes the same way in each world of one name', () => {
  const play = (name: string, match = singles) => {
    // Replaces the world made before the test, so the speed has to be set again. Both the helpers
    // and the controls then work on the new one.
    world = seedWorld(name);
    world.game.speed = 50;
    controls.setMatch(world, match, { entry_count: 12, total_round: 3, per_round_count: 2 });
    come(match, 10001);
    waitForState(match, MatchState.over);
    const { rounds } = courseOf(match);
    // Keeps who finished in which order at which table and in which game. The list is sorted
    // below, so that it doesn't matter which table was recorded first.
    const deals = rounds.flatMap(({ deals }) => deals.map(({ table, game, order }) => `${table} ${game}: ${order}`));
    const seats = rounds.map((round) => round.seats.map(({ uids }) => uids));
    return {
      seats,
      deals: deals.sort(),
      ranks: rank(findMatch(world, match)!, courseOf(match)).map(({ team }) => team.id),
    };
  };
  const first = play('one');
  expect(first.ranks).toHaveLength(12);
  expect(play('one')).toEqual(first);
  // It is enough that seats, deals or ranks differ in one place; this shows that the name really
  // reaches the draw and the cards, and that the equality above isn't trivial.
  expect(play('another')).not.toEqual(first);
});

test.each([
  ['pairs', tournament, 1],
  ['single players', singles, 3],
])(
  'a match of %s for which too few have come is over, also for those who wait at the table',
  (_, matchId, entry_count) => {
    // One pair has no opponents, and three single players can't fill a table of four.
    controls.setMatch(world, matchId, { entry_count });
    const me = new Visitor(world, 10001, matchId);
    expect(me.last(PBJoinTableFail)).toMatchObject({ code: notSeated });
    const { experience } = world.users[0];
    const before = experience.length;
    // The start is 300 seconds away; the 40 milliseconds more let the steps due at that moment
    // run.
    vi.advanceTimersByTime(300_040);
    expect(courseOf(matchId).state).toBe(MatchState.over);
    // The first has waited since before the start, the second comes only now, and both have to
    // hear the same code.
    for (const person of [me, new Visitor(world, 10001, matchId)])
      expect(person.last(PBJoinTableFail)).toMatchObject({ code: isOver });
    expect(experience).toHaveLength(before); // nobody has played
  },
);

test('whoever is left without opponents between two rounds gets the result of the match', () => {
  controls.setMatch(world, tournament, { entry_count: 2 });
  const [me] = come(tournament, 10001);
  controls.endRound(world, tournament);
  waitForState(tournament, MatchState.seated);
  controls.moveTeam(world, tournament, '13800000003', 'gives up');
  // Reads a field of the last result without a guard. That works because the end of round 1 has
  // already brought one; before any result, the lookup gives undefined.
  waitUntil(() => me.last(PBMatchLiveTeamResult).matchState === MatchState.over);
  // The round stays 1, since the second one was drawn but didn't begin.
  expect(me.last(PBMatchLiveTeamResult)).toMatchObject({ round: 1, unfinishedTableNum: 0 });
});

test('a table ends its round once, and not before somebody plays', () => {
  new Visitor(world, 10003, practice);
  // With a single visitor and no start, the table is still waiting, and the call must leave it so.
  controls.endTable(world, practice);
  expect(controls.lookAtTable(world, practice)).toMatchObject({ phase: TableState.waiting });

  controls.goOn(world, tournament);
  // The second call finds the table finished. If it ended the round there again, a second deal
  // would be recorded.
  for (const _ of ['once', 'again']) controls.endTable(world, tournament);
  expect(courseOf(tournament).rounds[0].deals).toHaveLength(1);
});

test('a round that has ended can’t be ended again: the rest after it keeps its time', () => {
  // The rest has to be planned before the round ends, because the state after the round depends on
  // it.
  controls.addRest(world, tournament, 60);
  come(tournament, 10001);
  controls.endRound(world, tournament);
  waitForState(tournament, MatchState.resting);
  const { until } = courseOf(tournament);
  controls.endRound(world, tournament);
  expect(courseOf(tournament).until).toBe(until);
});

test('whoever begins a match is told who plays it, and who plays by themselves', () => {
  // Comes to one of the two practice-like matches only: there 10003 gets the place that 10001 has
  // in the other, where nobody has come.
  new Visitor(world, 10003, rotation);
  const begin = (matchId: number) => controls.goOn(world, matchId)!.map(({ tel, automatic }) => [tel, automatic]);
  const byThemselves = ['13800000006', '13800000007', '13800000008'].map((tel) => [tel, true]);
  expect(begin(practice)).toEqual([['13800000001', false], ...byThemselves]);
  expect(begin(rotation)).toEqual([['13800000003', false], ...byThemselves]);
  // The order is that of the seats, where partners sit opposite each other: 1 and 2 are one pair,
  // 3 and 4 the other, so they alternate as 1, 3, 2, 4.
  expect(begin(tournament).map(([tel]) => tel)).toEqual(['13800000001', '13800000003', '13800000002', '13800000004']);
});

test.each([
  [duplicate, 10003],
  [twoRooms, 10005],
  [practice, 10006],
  [rotation, 10007],
  [singles, 10002],
  [tournament, 10003],
])('match %d is played to its end, and all that is told of it agrees', (matchId, opponent) => {
  // Single players are counted by head, so 16 of them fill four tables. Five is odd on purpose for
  // pairs: one of them has a bye, and the sums must hold with that too.
  controls.setMatch(world, matchId, { entry_count: matchId === singles ? 16 : 5, total_round: matchId < 6000 ? 2 : 1 });
  const [me, other] = come(matchId, 10001, opponent);
  waitForState(matchId, MatchState.over);

  const { teams, rounds } = courseOf(matchId);
  const results = [me, other].map((person) => person.last(PBMatchLiveTeamResult));
  for (const [i, { team, matchState, unfinishedTableNum }] of results.entries()) {
    expect([matchState, unfinishedTableNum]).toEqual([MatchState.over, 0]);
    const { uids } = teams.find(({ id }) => id === team.teamid)!;
    // The order counts as well: members are listed in the result as they are in the team.
    expect(team.groups.map(({ uid }) => uid)).toEqual(uids);
    expect(uids).toContain([me, other][i].uid);
    expect(team.totalLvups).toBe(team.rounds.reduce((sum, { lvups }) => sum + lvups, 0));
    for (const [number, { games, lvups }] of team.rounds.entries()) {
      // Level-ups are added up twice, from games to a round and from rounds to the total, and both
      // rooms count, the open and the closed one.
      expect(lvups).toBe(games.reduce((sum, { lvupOpen, lvupClose }) => sum + lvupOpen + lvupClose, 0));
      // The number of the round serves as index in the result and in the course alike. Deals are
      // picked by the first member, whose table is the open one in the result; a closed room
      // enters only through the level-ups above.
      const own = rounds[number].deals.filter(({ seats }) => seats.includes(uids[0]));
      expect(games.map(({ finishedUidOpen }) => finishedUidOpen)).toEqual(own.map(({ order }) => order));
    }
  }

  me.ask('getRank', { pageno: 1, pagesize: 50, context: '2' });
  const { teams: ranking, context } = me.last(PBRespGetRank);
  expect(context).toBe('2');
  // Fifty places on a page hold all teams, so the ranks must run from 1 to the number of teams,
  // without gaps or shared places.
  expect(ranking.map(({ rank }) => rank)).toEqual(teams.map((_, i) => i + 1));
  for (const [i, { team }] of results.entries()) {
    // The rounds are taken out because only the remaining figures are compared with the ranking’s
    // entry for the team.
    const { rounds: _, ...figures } = team;
    expect(ranking.find(({ teamid }) => teamid === team.teamid)).toMatchObject(figures);
    const board = scoreboard(world, findMatch(world, matchId)!, courseOf(matchId), [me, other][i].uid);
    expect(board).toMatchObject({
      match_status: MatchStatus.over,
      detail: { rank: team.rank },
      round_status: RoundStatus.finished,
    });
    expect(board.team_data).toMatchObject({ teamid: team.teamid, total_lvups: team.totalLvups });
  }
  // The second page begins after the fiftieth team, so it is empty. The context comes back as it
  // was sent, which lets a caller tell the answers apart.
  me.ask('getRank', { pageno: 2, pagesize: 50, context: '1' });
  expect(me.last(PBRespGetRank)).toMatchObject({ teams: [], context: '1' });
});

test('who comes too early hears the hour, the own seat and then the first deal; who comes late sees what the others see', () => {
  const me = new Visitor(world, 10001, duplicate);
  expect(me.last(PBJoinTableFail)).toMatchObject({ code: notSeated, matchName: '江苏复式双人公开赛', sidReal: 0 });
  const { startTime, currentTime } = me.last(PBJoinTableFail);
  expect(startTime - currentTime).toBe(300);
  vi.advanceTimersByTime(250_000);
  // The seat is told before the start. In this number the ten-thousands are the seat and the rest
  // is the table: 10001 is seat 1 at table 1, and 30001, which the partner gets below, is seat 3
  // there.
  expect(me.last(PBJoinTableFail)).toMatchObject({ code: notSeated, sidReal: 10001 });
  controls.pauseMatch(world, duplicate, true);
  // Goes past the planned start, 250 + 60 = 310 seconds, but the pause holds the match back, so
  // the partner still hears that nobody is seated.
  vi.advanceTimersByTime(60_000);
  const late = new Visitor(world, 10002, duplicate);
  expect(late.last(PBJoinTableFail)).toMatchObject({ code: notSeated, sidReal: 30001 });
  expect(late.last(PBMatchLivePauseNotify)).toMatchObject({ pauseState: PauseState.paused });
  controls.pauseMatch(world, duplicate, false);
  // When the pause began, 50 of the 300 seconds were left. Going on takes a count-down of 5
  // seconds first, so the first deal comes after 55 seconds and a little.
  vi.advanceTimersByTime(55_040);
  expect(me.last(PBTableInfoGuandan)).toMatchObject({ tid: 1, round: 1, games: 1 });
  expect(me.last(PBGameStartGuandan)).toMatchObject({ state: dealt, round: 1, games: 1 });
});

/** What a phone is shown that comes now: after the snapshot, the result that lies over the table. */
function comeBack(matchId: number, uid: number) {
  const person = new Visitor(world, uid, matchId);
  person.ask('tableInfo');
  const { told } = person;
  // Starts at the last snapshot, so that an earlier one, sent on coming, isn't counted twice.
  // Without any snapshot the index is -1, and the slice holds just the last message.
  return told.slice(told.findLastIndex((message) => message instanceof PBTableInfoGuandan));
}

// The arrays compared here must also agree in length. That is how "once" is checked: a result sent
// twice after the snapshot would fail, and so would one sent while cards are being played.
test('whoever comes back between deals and rounds gets the result of that moment once', () => {
  controls.setMatch(world, tournament, { entry_count: 4, total_round: 2 });
  controls.addRest(world, tournament, 600);
  const [me] = come(tournament, 10001);
  const { uid } = me;
  /** What the pages around the match are told at the same time. */
  const roundStatus = () => scoreboard(world, findMatch(world, tournament)!, courseOf(tournament), uid).round_status;
  waitUntil(() => courseOf(tournament).tables[0].phase === settled);
  expect(roundStatus()).toBe(RoundStatus.playing);
  expect(comeBack(tournament, uid)).toMatchObject([{ state: settled }, { winscore: me.last(PBFinalGame).winscore }]);
  // Four teams make two tables. One ends its round here while the other still plays, hence the one
  // unfinished table below, with the match still in its playing state.
  controls.endTable(world, tournament);
  waitUntil(() => me.last(PBMatchLiveTeamResult));
  expect(comeBack(tournament, uid)).toMatchObject([
    { state: finished },
    { matchState: MatchState.playing, round: 1, unfinishedTableNum: 1 },
  ]);
  expect(roundStatus()).toBe(RoundStatus.finished);
  waitForState(tournament, MatchState.resting);
  expect(roundStatus()).toBe(RoundStatus.resting);
  const [, resting] = comeBack(tournament, uid) as [never, PBMatchLiveTeamResult];
  // The next seat is 0 during the rest, for the draw comes after it. Once the seats are drawn, the
  // same field agrees with the seat that was announced.
  expect(resting).toMatchObject({ matchState: MatchState.resting, unfinishedTableNum: 0, nextRoundSidReal: 0 });
  // A precision of -1 allows a difference of less than 5, so between 7 and 17 seconds pass for the
  // 12 expected. This makes room for time already gone and for rounding.
  expect(resting.matchStateTimeEnd - resting.currentTime).toBeCloseTo(600 / 50, -1);
  waitForState(tournament, MatchState.seated);
  expect(roundStatus()).toBe(RoundStatus.seated);
  const { sidReal } = me.last(PBMatchStateChangeNotify);
  expect(comeBack(tournament, uid)).toMatchObject([
    { state: finished },
    { matchState: MatchState.seated, nextRoundSidReal: sidReal },
  ]);
  waitForState(tournament, MatchState.playing);
  expect(comeBack(tournament, uid)).toMatchObject([{ state: dealt, round: 2 }]);
});

test('only whoever runs the match can pause it, and then nothing moves, also what automatic players were about to do', () => {
  const me = new Visitor(world, 10001, practice);
  const chief = new Visitor(world, 10005, practice);
  // Puts the table in the middle of a deal with two cards in each hand and 10 of 10 seconds left
  // for the turn, so that a change in either is easy to see.
  controls.goToMoment(world, practice, { hands: ['d3 d4', 'c5 c6', 's7 s8', 'h9 h10'], time: [10, 10] });
  // This is the live deal, not a copy. Turned into text before and after, it shows whether a card
  // or a turn has moved.
  const { deal } = controls.lookAtTable(world, practice)!;
  const askFor = (person: Visitor, op: number) => person.ask('pause', { op });

  askFor(me, PauseState.paused);
  expect(me.last(PBMatchLivePauseNotify)).toBeUndefined();
  askFor(chief, PauseState.paused);
  expect(me.last(PBMatchLivePauseNotify)).toMatchObject({ pauseState: PauseState.paused, isAllTablePause: true });
  const before = JSON.stringify(deal);
  // A move made during the pause must be dropped, not kept for later: after the count-down the
  // same card is played again, and exactly one card has left the hand.
  me.play('d3', 1);
  vi.advanceTimersByTime(60_000);
  expect(JSON.stringify(deal)).toBe(before);
  const [late] = comeBack(practice, 10002);
  expect(late).toMatchObject({ state: TableState.playing, pauseState: PauseState.paused, pos: 1 });
  // A minute has gone by, yet the turn still has its full 10 seconds: the pause stops its clock
  // too.
  expect((late as PBTableInfoGuandan).seatInfos[0]).toMatchObject({ lefttime: 10, timeout: 10 });

  askFor(chief, PauseState.goingOn);
  expect(me.last(PBMatchLivePauseNotify)).toMatchObject({ pauseState: PauseState.goingOn, leftTime: 5 });
  vi.advanceTimersByTime(2000);
  expect(comeBack(practice, 10002)).toMatchObject([{ pauseState: PauseState.goingOn, pauseStateLeftTime: 3 }]);
  // Three seconds are left here. The new pause has to cancel them, or play would begin again
  // during the minute that follows; the next count-down starts at 5 once more.
  askFor(chief, PauseState.paused); // in the middle of the count-down
  vi.advanceTimersByTime(60_000);
  expect(JSON.stringify(deal)).toBe(before);
  askFor(chief, PauseState.goingOn);
  vi.advanceTimersByTime(5020);
  expect(comeBack(practice, 10002)).toMatchObject([{ pauseState: 0 }]);
  me.play('d3', 1);
  expect(deal!.hands[1]).toHaveLength(1);
});

test.each<[string, object, keyof typeof LastDeal, finishType: number]>([
  ['its number', { per_round_count: 1 }, 'deals', 0],
  ['the time', { per_round_time: 3600 }, 'time', 0],
  ['its number in the last round', { per_round_count: 1, total_round: 1 }, 'deals', FinishType.match],
])('the last deal of a round is announced, as %s says', (_, rules, why, finishType) => {
  controls.setMatch(world, tournament, { entry_count: 4, ...rules });
  const [me] = come(tournament, 10001);
  waitUntil(() => courseOf(tournament).tables[0].phase === TableState.playing);
  // An hour of the rules lasts 3600 / 50 = 72 seconds. The clock is moved while a deal is being
  // played, so that this deal becomes the last one instead of being cut off.
  if (why === 'time') controls.moveClock(world, 3_600_000 / 50);
  waitUntil(() => me.last(PBFinalGame));
  // The list must hold one announcement, no more. The same key then names the reason in two enums,
  // first for the announcement, then for the end of the round.
  expect(me.told.filter((message) => message instanceof PBFinishNotify)).toMatchObject([{ id: LastDeal[why] }]);
  expect(me.last(PBFinalGame)).toMatchObject({ finishType, finishId: RoundEnd[why] });
  waitUntil(() => me.last(PBMatchLiveTeamResult));
  expect(me.last(PBMatchLiveTeamResult).finishType).toBe(finishType);
});

test('a team that gives up ends its table, and everybody there hears of it', () => {
  controls.setMatch(world, tournament, { entry_count: 6 });
  const [me, opponent, spectator] = come(tournament, 10001, 10003, 10005);
  controls.moveTeam(world, tournament, '13800000001', 'gives up');
  waitUntil(() => opponent.last(PBMatchLiveTeamResult));
  // Giving up finishes the table at once, and the round counts against the team: it gets 0 and the
  // opponents 2. Only the opponents’ result names the team that left.
  expect(me.last(PBMatchLiveTeamResult)).toMatchObject({ giveupTeamid: 0, team: { state: gaveUp, totalScore: 0 } });
  expect(opponent.last(PBMatchLiveTeamResult)).toMatchObject({
    giveupTeamid: 1,
    team: { totalScore: 2, state: TeamState.playing },
  });
  expect(spectator.last(PBMatchLiveTeamResult)).toBeUndefined(); // at another table
  waitForState(tournament, MatchState.seated);
  expect(courseOf(tournament).coming!.flatMap(({ uids }) => uids)).not.toContain(10001);
  waitForState(tournament, MatchState.playing);
  // Clears what was heard so far, so that the next check covers just the deal that is now played
  // without this person.
  me.told = [];
  controls.endDeal(world, tournament, [1, 3, 2, 4]);
  expect(me.told).toEqual([]);
  expect(comeBack(tournament, 10001)).toMatchObject([{ state: finished }, { team: { state: gaveUp } }]);
});

test('a team that gives up between two rounds keeps what it has played, and so do its opponents', () => {
  controls.setMatch(world, tournament, { entry_count: 6 });
  const [me, opponent] = come(tournament, 10001, 10003);
  // Seats 1 and 3 finish first, so the team of 10001 wins the round and has 2 points before it
  // leaves.
  controls.endDeal(world, tournament, [1, 3, 2, 4]);
  controls.endRound(world, tournament);
  waitForState(tournament, MatchState.seated);
  const before = opponent.last(PBMatchLiveTeamResult);
  // No table of the team is unfinished now, so it counts as out from round 2 on. Round 1 keeps its
  // score, and its members get a result at once, though no table ends.
  controls.moveTeam(world, tournament, '13800000001', 'gives up');
  expect(me.last(PBMatchLiveTeamResult)).toMatchObject({ team: { state: gaveUp, totalScore: 2 } });
  const [, after] = comeBack(tournament, 10003);
  expect(after).toMatchObject({ giveupTeamid: 0, team: { rounds: before.team.rounds } });
  waitForState(tournament, MatchState.playing);
  expect(comeBack(tournament, 10001)).toMatchObject([{ state: finished }, { team: { state: gaveUp, totalScore: 2 } }]);
});

test('whoever has signed up but not in looks on', () => {
  const me = new Visitor(world, 10001, openPairs);
  // Put straight into the course without the mark for having signed in. The team gets no seat, but
  // its members are shown a table and it has a rank at the end.
  courseOf(openPairs).teams.push({ id: 8, name: '', uids: [10001, 10002] });
  controls.goOn(world, openPairs);
  expect(me.last(PBGameStartGuandan)).toMatchObject({ state: dealt, round: 1 });
  controls.endMatch(world, openPairs);
  waitForState(openPairs, MatchState.over);
  expect(comeBack(openPairs, 10001)).toMatchObject([{ state: finished }, { team: { teamid: 8, rank: 8, rounds: [] } }]);
});

test('a team that is not complete is sent away, and leaves no seat empty that was drawn already', () => {
  controls.setMatch(world, tournament, { entry_count: 6 });
  const [me, partner, opponent] = come(tournament, 10001, 10002, 10003);
  controls.endRound(world, tournament);
  waitForState(tournament, MatchState.seated);
  // Withdrawing tells the members first and takes them off their tables; then it goes the way of
  // giving up, which draws the seats again.
  controls.moveTeam(world, tournament, '13800000001', 'is withdrawn');
  for (const person of [me, partner]) expect(person.last(PBNotifyNotPlaying)).toBeDefined();
  expect(opponent.last(PBNotifyNotPlaying)).toBeUndefined();
  waitForState(tournament, MatchState.playing);
  // Reads the seats of the round that has begun, not the draw before it, so the check covers what
  // is really played.
  const seated = courseOf(tournament).rounds[1].seats.flatMap(({ uids }) => uids);
  expect(seated).not.toContain(10001);
  expect(seated.filter((uid) => !uid)).toHaveLength(2); // five teams are left, and one of them has a bye
});

test.each([
  [duplicate, 6],
  [twoRooms, 6],
  [singles, 18],
  [tournament, 6],
])('in match %d, seats that are drawn again move only those whom it concerns', (matchId, entry_count) => {
  controls.setMatch(world, matchId, { entry_count, eliminate_switch: 1 });
  come(matchId, 10001);
  controls.endRound(world, matchId);
  waitForState(matchId, MatchState.seated);
  const course = courseOf(matchId);
  const drawn = course.coming!;
  const { uids } = course.teams[0];
  // A seat with uid 0 is empty. Seatings with such a gap may change, because whoever loses an
  // opponent can be put there; so may the one the team leaves.
  const isConcerned = (seating: Seating) => [0, ...uids].some((uid) => seating.uids.includes(uid));
  controls.moveTeam(world, matchId, '13800000001', 'gives up');
  // The new draw is looked at only after time has moved on a little, as it need not be there when
  // the call returns.
  vi.advanceTimersByTime(20);
  expect(course.coming).toEqual(expect.arrayContaining(drawn.filter((seating) => !isConcerned(seating))));
  const seated = course.coming!.flatMap((seating) => seating.uids.filter(Boolean));
  const playing = course.teams.slice(1).flatMap((team) => team.uids);
  // Whoever remains must have exactly one seat: a person left out or seated twice would make the
  // lists differ. The order of the tables doesn't matter, so both are sorted.
  expect(seated.toSorted()).toEqual(playing.toSorted());
  expect(new Set(course.coming!.map(({ table }) => table)).size).toBe(course.coming!.length);
});

test('a team that comes when the seats are drawn already plays whoever had a bye', () => {
  controls.setMatch(world, tournament, { entry_count: 5 });
  const [late] = come(tournament, 10007);
  controls.endRound(world, tournament);
  waitForState(tournament, MatchState.seated);
  controls.moveTeam(world, tournament, '13800000007', 'comes late');
  vi.advanceTimersByTime(20);
  const { coming } = courseOf(tournament);
  // Five teams gave two full tables and one with a gap. The sixth fills that gap, so three tables
  // stand without an empty seat.
  expect(coming!.map(({ uids }) => uids.includes(0))).toEqual([false, false, false]);
  expect(coming![2].uids).toContain(10007);
  // The remainder is the number of the table: the third, where the team with the bye was waiting.
  expect(late.last(PBMatchStateChangeNotify).sidReal % 10_000).toBe(3);
});

test('where all tables play the same cards, players wait for the deal at the others, and a team with a bye for the round', () => {
  controls.setMatch(world, duplicate, { entry_count: 3 });
  const [me, resting] = come(duplicate, 10001, 10005);
  controls.endDeal(world, duplicate, [1, 3, 2, 4]);
  vi.advanceTimersByTime(20);
  // Three teams make one table and a bye. For the player that table is done with this deal, so 0
  // are awaited; for the resting team it still has its round to finish, so 1 is.
  expect(me.last(PBFinalGame).unfinishedTableNum).toBe(0);
  expect(resting.last(PBMatchLiveTableNotify).unfinishedTableNum).toBe(1);
  expect(scoreboard(world, findMatch(world, duplicate)!, courseOf(duplicate), 10005).unfinished_table_num).toBe(1);
});

test('a team with a bye waits at its half of a table, and the next round brings it back', () => {
  controls.setMatch(world, tournament, { entry_count: 6 });
  const [me] = come(tournament, 10001);
  controls.moveTeam(world, tournament, '13800000001', 'rests');
  controls.endRound(world, tournament);
  // Seated is awaited first because the match was playing in round 1 too, and only the playing
  // that follows belongs to round 2.
  waitForState(tournament, MatchState.seated);
  waitForState(tournament, MatchState.playing);
  // Just the two seats of the resting pair are filled; those of the opponents are missing from the
  // snapshot.
  expect(me.last(PBTableInfoGuandan).seatInfos.map(({ sid }) => sid)).toEqual([1, 3]);
  expect(comeBack(tournament, 10001)).toHaveLength(1);
  controls.endRound(world, tournament);
  waitUntil(() => me.last(PBMatchLiveTeamResult).round === 2);
  const { team } = me.last(PBMatchLiveTeamResult);
  // A bye counts as a round won, with 2 points against team 0, though it has no games.
  expect(team).toMatchObject({ isByes: true, rounds: [{}, { vsTeamid: 0, result: 1, score: 2, games: [] }] });
});

test('who is out of the match keeps the last result, and after the end everything can begin anew', () => {
  controls.setMatch(world, singles, { entry_count: 8, total_round: 2 });
  const [me] = come(singles, 10001);
  controls.moveTeam(world, singles, '13800000001', 'is eliminated');
  controls.endRound(world, singles);
  waitForState(singles, MatchState.playing);
  waitForState(singles, MatchState.seated);
  // One round and no more: being eliminated ends the list of rounds, while the result itself stays
  // available.
  expect(me.last(PBMatchLiveTeamResult).team).toMatchObject({ state: eliminated, rounds: [{}] });
  expect(me.last(PBMatchStateChangeNotify)).toBeUndefined(); // there is no next seat
  controls.goOn(world, singles);
  controls.endRound(world, singles);
  waitForState(singles, MatchState.over);
  expect(comeBack(singles, 10001)).toMatchObject([
    { state: finished },
    { matchState: MatchState.over, team: { state: eliminated } },
  ]);

  // After the end, going on begins the match anew. The code for a match that is over gives way to
  // the one for a seat not yet given.
  controls.goOn(world, singles);
  expect(new Visitor(world, 10001, singles).last(PBJoinTableFail)).toMatchObject({ code: notSeated });
});

test('a match that is ended between two rounds is over at once, and stays so', () => {
  const [me] = come(singles, 10001);
  controls.endRound(world, singles);
  waitForState(singles, MatchState.seated);
  controls.endMatch(world, singles);
  // Checked without any wait in between: no table is playing, so there is nothing to finish first.
  // The minute after it shows that the drawn round doesn't begin all the same.
  expect(me.last(PBMatchLiveTeamResult)).toMatchObject({ matchState: MatchState.over, round: 1 });
  vi.advanceTimersByTime(60_000);
  expect(courseOf(singles).state).toBe(MatchState.over);
});

test('whoever has no team looks on where somebody plays, or at the table that was chosen, from its first card on', () => {
  controls.setMatch(world, singles, { entry_count: 16 });
  const [looker] = come(singles, 10007, 10005);
  // Sixteen players fill four tables. Nobody has chosen one yet, so the looker is led to table 2,
  // where the other visitor plays.
  expect(looker.last(PBTableInfoGuandan)).toMatchObject({ tid: 2 });
  controls.showTable(world, singles, 4);
  expect(comeBack(singles, 10007)).toMatchObject([{ tid: 4, state: dealt }]);
  waitUntil(() => courseOf(singles).tables[3].phase === TableState.playing);
  // Two packs are 108 cards, 27 for each of four hands. Full hands mean that no card was played
  // before the looker could see it.
  expect(Object.values(courseOf(singles).tables[3].deal!.hands).every(({ length }) => length === 27)).toBe(true);
});

test('a match goes on where it stood when the back end is started again', () => {
  const [me] = come(duplicate, 10001);
  waitUntil(() => courseOf(duplicate).rounds[0].deals.length > 8);
  me.leave();
  // Passing through text keeps plain data only, so whatever a match needs to go on has to live in
  // the world as such. Functions, class instances and undefined fields don't survive this.
  world = JSON.parse(JSON.stringify(world));
  expect(comeBack(duplicate, 10001)).toMatchObject([{ round: 1, games: 2 }]);
  waitForState(duplicate, MatchState.seated);
  // The full number for the round shows that deals recorded before the restart were neither lost
  // nor played again.
  expect(courseOf(duplicate).rounds[0].deals).toHaveLength(24);
});
