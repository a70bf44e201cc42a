/*
 * Plays through what referees and door staff can do, and checks that players, lists and
 * scoreboards all show the outcome. Every test gets a newly seeded world on a fake clock, pushes
 * events with `controls` and lets time pass by hand, since nothing scheduled happens otherwise.
 * Phones send the commands, while visitors sit at a table and collect what is told there. A
 * refused `hall` command throws at once and a refused `http` command rejects its promise, hence
 * the two ways of expecting errors. The first tests use a running match with real cards, the last
 * ones matches that people still have to enter.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { commands } from '../../../src/api/commands.ts';
import { MatchStatus, RoundStatus, SignupStatus, TableState, TeamState } from '../../../src/common/enums.ts';
import type { Model } from '../../../src/models/fields.ts';
import {
  PBFinalGame,
  PBGameStartGuandan,
  PBMatchLiveNotify,
  PBMatchLivePauseNotify,
  PBMatchStateChangeNotify,
} from '../../../src/net/generated/messages.ts';
import { MatchState, PauseState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import { Visitor } from '../visitor.ts';
import { carnival, openPairs, openSingles, twoRooms } from './seeded_ids.ts';

/**
 * The gaps skip the second to fourth number, so `organiser` is the fifth. The first belongs to
 * user 10001, who sits at table 1.
 */
const [player, , , , organiser, door, stranger, referee] = Array.from({ length: 8 }, (_, i) => String(13800000001 + i));
const { signedUp, signedIn, withdrawn } = SignupStatus;
/** Its first two players are partners at table 1, their opponents are the next two, and after them comes table 2. */
const match_id = carnival;

let world: World;
beforeEach(() => {
  // The clock is faked before seeding, so that whatever the seed takes from it starts at the same
  // instant in every test.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
});
// Drops the fake clock with its pending timers, so that none of them reaches into the next test.
afterEach(() => vi.useRealTimers());

/** Two tables with real cards, and rounds of a single deal. */
function begin(rules = {}): TestPhone {
  // `rules` come last and win over the defaults: `{ per_round_count: 2 }` gives two deals a round.
  // They have to be set before `goOn` takes the match further.
  controls.setMatch(world, match_id, { entry_count: 4, per_round_count: 1, isBusy: false, ...rules });
  controls.goOn(world, match_id);
  return new TestPhone(world, referee);
}

/**
 * Taken from the command itself, so a renamed filter fails to compile here. A test names only the
 * filters it is about.
 */
type Wanted = Partial<Model<(typeof commands.getMatchLiveTableList)['params']>>;

const tables = (phone: TestPhone, wanted: Wanted = {}) => {
  // Null leaves a filter out. `wanted` is spread last and can replace any of these, even the
  // match, and the large page brings the whole list at once.
  const all = { roundid: null, tab_filter: null, is_referee: null, is_timeout: null, is_objected: null };
  const params = { matchid: match_id, ...all, tableid_list: null, page_no: 1, page_size: 999, ...wanted };
  return phone.hall('getMatchLiveTableList', params).data.tdata;
};
/**
 * The tests read the three numbers by position: tables that call, tables whose score is late,
 * tables in dispute. They depend on the order of the fields in the answer.
 */
const counts = (phone: TestPhone, matchid = match_id) =>
  Object.values(phone.hall('getMatchLiveTableCount', { matchid }).data);
const games = (phone: TestPhone, matchid: number, tableid: number) =>
  phone.hall('getMatchTableGameList', { matchid, tableid, roundid: 0 }).data.data!;
/**
 * The deals come in the order of play, so the last is the latest one, finished or still in
 * dispute.
 */
const lastGame = (phone: TestPhone, tableid: number) => games(phone, match_id, tableid).at(-1)!;

test('who calls from a table is found, helped once, and sees it', async () => {
  // Two deals a round, so that ending the first leads to another deal and not to the end of the
  // round.
  const phone = begin({ per_round_count: 2 });
  // The fifth player of the match, and so the first at table 2.
  const caller = new Visitor(world, 10005, match_id);
  expect(counts(phone)).toEqual([0, 0, 0]);
  caller.ask('callReferee');
  expect(counts(phone)).toEqual([1, 0, 0]);
  controls.endDeal(world, match_id, [1, 2, 3, 4]);
  vi.advanceTimersByTime(9000);
  // Phones take a new deal for the end of a call.
  const latest = caller.told.findLast((one) => one instanceof PBGameStartGuandan || one instanceof PBMatchLiveNotify);
  // Whichever of the two kinds came last has to say that the call stands, or the phone would drop
  // it although nobody has helped yet.
  expect(latest).toMatchObject({ isCall: true });
  expect(tables(phone, { is_referee: true })).toMatchObject([{ tableid: 2, is_call: true, round: 1 }]);
  await phone.http('sendMatchCallRefereeFinish', { match_id, table_id: 2 });
  expect(caller.last(PBMatchLiveNotify).isCall).toBe(false);
  expect(counts(phone)).toEqual([0, 0, 0]);
  // The second referee to answer learns that the call has been dealt with.
  await expect(phone.http('sendMatchCallRefereeFinish', { match_id, table_id: 2 })).rejects.toThrow('已处理');
});

test('a score that stays away is noticed, and counts when it comes', () => {
  const phone = begin();
  controls.needReferee(world, match_id, 1, 'is late');
  // Asked before the clock moves: the table is listed as late from the start.
  expect(tables(phone, { is_timeout: true })).toMatchObject([{ tableid: 1, timeout_diff: 720 }]);
  vi.advanceTimersByTime(120_000);
  // Table 1 still has no result while table 2 is through. Who wins there is left open, so any
  // result but 0 will do.
  expect(tables(phone)).toMatchObject([
    { result: 0 },
    { state: TableState.finished, result: expect.toSatisfy(Boolean) },
  ]);
  expect(counts(phone)).toEqual([0, 1, 0]);
  // No referee steps in. The score arrives by itself with time, and the table leaves the count.
  vi.advanceTimersByTime(900_000);
  expect(counts(phone)).toEqual([0, 0, 0]);
});

test('disputed scores are confirmed or put in order once, and all figures follow', async () => {
  const phone = begin();
  // Opponents at table 1, so that both sides can be checked for the same result.
  const [east, south] = [10001, 10003].map((uid) => new Visitor(world, uid, match_id));
  for (const table of [1, 2]) controls.needReferee(world, match_id, table, 'disputes');
  vi.advanceTimersByTime(90_000);
  expect(counts(phone)).toEqual([0, 0, 2]);
  // A disputed table is marked as calling too, yet the count above has it under disputes alone.
  expect(tables(phone, { is_objected: true })).toMatchObject(
    [1, 2].map((tableid) => ({ tableid, is_call: true, state: TableState.disputed })),
  );

  // The order in which they went out isn't fixed by the test, so only the four names are compared,
  // sorted.
  const entered = lastGame(phone, 1).finished_uid_open!;
  expect(entered.toSorted()).toEqual(['10001', '10002', '10003', '10004']);
  // The opponents of 10001 go out first and second, which is worth three levels.
  const order = ['10003', '10004', '10001', '10002'];
  // No table is named: `settleDispute` finds it by these four players, who all have to sit there.
  await phone.http('changeScoreByReferee', { match_id, finish_uid: order.join() });
  // The table is no longer in dispute, so a second decision is turned down and the first one
  // stays.
  await expect(phone.http('changeScoreByReferee', { match_id, finish_uid: entered.join() })).rejects.toThrow(
    '其他裁判',
  );
  for (const person of [east, south]) expect(person.last(PBFinalGame).uids.map(String)).toEqual(order);
  expect(lastGame(phone, 1).finished_uid_open).toEqual(order);

  const confirmed = lastGame(phone, 2).finished_uid_open!;
  // Confirming is the same command with the entered order sent back unchanged.
  await phone.http('changeScoreByReferee', { match_id, finish_uid: confirmed.join() });
  expect(counts(phone)).toEqual([0, 0, 0]);
  // Timers run only when the clock moves, so anything set off by the last decision needs this
  // step.
  vi.advanceTimersByTime(20);

  const phones = [player, '13800000003'].map((tel) => new TestPhone(world, tel));
  const [own, other] = phones.map((one) => one.hall('getMatchScoreboard', { matchid: match_id }).scoreboard);
  // From the order above: 10001 and its partner rise by 0, the other two by 3.
  expect([own.team_data!.rounds![0].lvups, other.team_data!.rounds![0].lvups]).toEqual([0, 3]);
  expect(other.detail!.rank).toBeLessThan(own.detail!.rank!);
  const { rankings } = await phone.http('getMatchRankByRound', { match_id, round_id: 1 });
  const places = new Map(rankings.map(({ teamid, rank, round }) => [teamid, [rank, round!.round_rank]]));
  // After a single round the place in the match and the place in the round must agree, and both
  // must match what the player sees.
  expect(places.get(2)).toEqual([other.detail!.rank, other.detail!.rank]);
});

test('rates and levels are corrected for one deal and one side, also after the round', async () => {
  const phone = begin({ game_type: 1, per_round_count: 2 });
  const rates = () => lastGame(phone, 1).team_data!.map(({ match_point_rate }) => match_point_rate);
  // Long enough for both deals of the first round, so the correction reaches back to a deal that
  // already counts.
  vi.advanceTimersByTime(400_000);
  const deal = { matchid: match_id, tableid: 1, round: 1, game: 2 };
  phone.hall('changeGameScore', { ...deal, teamid: 2, match_point_rate: '0.875' });
  // Both sides share one rate: 0.875 for team 2 leaves 1 - 0.875 = 0.125 for the other. Eighths
  // are exact in binary, so they can be compared without rounding.
  expect(rates()).toEqual([0.125, 0.875]);
  // Team 3 plays at table 2 and has no rate in a deal of table 1.
  expect(() => phone.hall('changeGameScore', { ...deal, teamid: 3, match_point_rate: '0.5' })).toThrow('没有找到');

  // The side is chosen by `position`; `correctLevels` takes no team.
  const levels = { match_id, table_id: 1, round_id: 1, team_id: 0 };
  await phone.http('changeLevelUpsByReferee', { ...levels, position: 2, lvups: 0 });
  // Setting one side has to keep the other. `correctLevels` merges into what is there, so 0 for
  // the second side and then 9 for the first give 9 to 0.
  await phone.http('changeLevelUpsByReferee', { ...levels, position: 1, lvups: 9 });
  expect(tables(phone, { roundid: 0, tableid_list: [1] })).toMatchObject([
    { team: { lvups: 9 }, vs_team: { lvups: 0 }, result: 1, state: TableState.finished },
  ]);
});

test('whoever has played hears of a correction after the end', async () => {
  // A single round, so that the match is over after it. Only then does `tellCorrection` inform the
  // phones of the teams and referees.
  const phone = begin({ total_round: 1 });
  const own = new TestPhone(world, player);
  vi.advanceTimersByTime(600_000);
  expect(own.hall('getMatchScoreboard', { matchid: match_id }).scoreboard.match_status).toBe(MatchStatus.over);
  // Forgets the messages of the match itself, so that what is counted below comes from the
  // correction.
  own.told.length = 0;
  await phone.http('changeLevelUpsByReferee', {
    match_id,
    table_id: 1,
    round_id: 1,
    team_id: 0,
    position: 1,
    lvups: 9,
  });
  // One message and no more, though the correction goes to whole teams and the referees in one
  // list.
  expect(own.told).toHaveLength(1);
});

test('the rate of a disputed deal is decided before its result, and counts with it', async () => {
  const phone = begin({ game_type: 1, per_round_count: 2 });
  controls.needReferee(world, match_id, 1, 'disputes');
  vi.advanceTimersByTime(90_000);
  const rates = () => lastGame(phone, 1).team_data!.map(({ match_point_rate }) => match_point_rate);
  // A deal in dispute shows no rates until a referee sets one.
  expect(rates()).toEqual([]);
  const deal = { matchid: match_id, tableid: 1, round: 1, game: 1 };
  // The deal isn't among those of the round yet, so `correctRate` falls back on the one that lies
  // disputed at the table.
  phone.hall('changeGameScore', { ...deal, teamid: 2, match_point_rate: '0.875' });
  expect(rates()).toEqual([0.125, 0.875]);
  // `settleDispute` builds the deal anew from the order but carries its rate over. Without that,
  // the referee's 0.875 would be lost here.
  await phone.http('changeScoreByReferee', { match_id, finish_uid: lastGame(phone, 1).finished_uid_open!.join() });
  expect([rates(), counts(phone)]).toEqual([
    [0.125, 0.875],
    [0, 0, 0],
  ]);
});

test('one table stands still, then all, and everything goes on', async () => {
  // Enough deals that the round is still going on after the waiting below.
  const phone = begin({ per_round_count: 9 });
  const first = new Visitor(world, 10001, match_id);
  const paused = () => tables(phone).map(({ state }) => state === TableState.paused);
  const hands = () => tables(phone).map(({ hand }) => hand!);
  // Asks with a new phone every time, so the answer reflects the present state.
  const board = () => new TestPhone(world, player).hall('getMatchScoreboard', { matchid: match_id }).scoreboard;

  await phone.http('stopMatch', { match_id, table_id: 1 });
  expect(first.last(PBMatchLivePauseNotify)).toMatchObject({ pauseState: PauseState.paused, isAllTablePause: false });
  // One table stands still: for its player the round is paused, but the match goes on.
  expect(board()).toMatchObject({ match_status: MatchStatus.playing, round_status: RoundStatus.paused });
  // The pause must hold even when the visitor has left the table.
  first.leave();
  vi.advanceTimersByTime(90_000);
  expect(paused()).toEqual([true, false]);
  // The numbers of the current deals: table 1 is held at its first while table 2 has moved on.
  const [still, going] = hands();
  expect(still).toBe(1);
  expect(going).toBeGreaterThan(1);

  const second = new Visitor(world, 10005, match_id);
  // Without a table the command stops the whole match.
  await phone.http('stopMatch', { match_id });
  vi.advanceTimersByTime(90_000);
  // Another 90 seconds pass and neither table has come any further.
  expect([paused(), hands()]).toEqual([
    [true, true],
    [still, going],
  ]);
  expect(second.last(PBMatchLivePauseNotify).pauseState).toBe(PauseState.paused);
  expect(board().match_status).toBe(MatchStatus.paused);

  await phone.http('resumeMatch', { match_id });
  expect(second.last(PBMatchLivePauseNotify).pauseState).toBe(PauseState.goingOn); // a few seconds for taking up the cards
  // Longer than those few seconds. Table 1, which had been stopped on its own before, is freed
  // along with the other.
  vi.advanceTimersByTime(6000);
  expect(paused()).toEqual([false, false]);
  expect(board()).toMatchObject({ match_status: MatchStatus.playing, round_status: RoundStatus.playing });
});

test('a paused table whose team gives up has nothing to wait for, and the round goes on', async () => {
  const phone = begin();
  const left = new Visitor(world, 10001, match_id);
  await phone.http('stopMatch', { match_id, table_id: 1 });
  // Team 2 are the opponents of 10001 at the paused table.
  await phone.http('giveUpByByReferee', { match_id, team_id: 2 });
  vi.advanceTimersByTime(20);
  // The visitor is told that the pause is gone, although nobody resumed the table.
  expect(left.last(PBMatchLivePauseNotify).pauseState).toBe(0);
  controls.endRound(world, match_id);
  vi.advanceTimersByTime(10_000);
  // A seat for the next round shows that the table no longer holds up the others.
  expect(left.last(PBMatchStateChangeNotify)).toMatchObject({ matchState: MatchState.seated, sidReal: 10001 });
});

test('the tables of a team match lie in two rooms, and a team without an opponent has a bye', () => {
  // Three teams make one pair of opponents and leave one team over, which gets table 2 to itself.
  controls.setMatch(world, twoRooms, { entry_count: 3 });
  controls.goOn(world, twoRooms);
  const phone = new TestPhone(world, referee);
  const room = (tab_filter: number) => tables(phone, { matchid: twoRooms, tab_filter });
  // The filter picks the room. Tables 5001 and 5002 are the counterparts of 1 and 2.
  expect([room(1), room(2)].map((list) => list.map(({ tableid }) => tableid))).toEqual([
    [1, 2],
    [5001, 5002],
  ]);
  expect(room(1)[1]).toMatchObject({ vs_team: null, state: TableState.waiting, result: 0 });

  vi.advanceTimersByTime(90_000);
  const [closed] = room(2);
  const [deal] = games(phone, twoRooms, 5001);
  // Of the whole team, only those who went out in the closed room. The deal was asked for by table
  // 5001 but tells about both rooms.
  const inRoom = closed.team!.groups!.filter(({ uid }) => deal.finished_uid_close!.includes(uid!));
  expect(inRoom).toEqual(closed.team!.groups!.slice(2)); // the others play in the open room
  expect(deal.seats_uid_open).toContain(closed.team!.groups![0].uid);
});

test('only referees decide, and only whoever runs the match chooses them', async () => {
  begin();
  const user_id = new TestPhone(world, stranger).uid;
  // Puts only user 10008 on the list, so neither of the two below is a referee; playing in the
  // match gives no right to decide either.
  controls.setMatch(world, match_id, { referee_list: [10008] });
  for (const tel of [stranger, player]) {
    const phone = new TestPhone(world, tel);
    expect(() => tables(phone)).toThrow('不是该赛事的裁判员');
    expect(() => phone.hall('matchCancelSignup', { matchid: match_id, uid: 10001 })).toThrow('裁判员');
    const asked = [
      phone.http('stopMatch', { match_id }),
      phone.http('changeScoreByReferee', { match_id, finish_uid: '10001,10002,10003,10004' }),
      phone.http('giveUpByByReferee', { match_id, team_id: 1 }),
      phone.http('getLiveSignUpList', { match_id, status: '2,3', page: 1, pageSize: 9 }),
      phone.http('addMatchReferee', { match_id, user_id }),
    ];
    // The requests are already under way, so their rejections are awaited together and none goes
    // unhandled.
    await Promise.all(asked.map((one) => expect(one).rejects.toThrow('裁判员')));
  }
  // Being a referee isn't enough to appoint another; that is left to the creator.
  await expect(new TestPhone(world, referee).http('addMatchReferee', { match_id, user_id })).rejects.toThrow('创建者');

  const creator = new TestPhone(world, organiser);
  const referees = async () => (await creator.http('getMatchRefereeList', { match_id, page: 1, pageSize: 999 })).list;
  await creator.http('addMatchReferee', { match_id, user_id });
  // The new referee can act right away, with no other step in between.
  await new TestPhone(world, stranger).http('stopMatch', { match_id });
  // Removing goes by the id of the list entry and not by that of the user, so it has to be looked
  // up first.
  const { _id } = (await referees()).find((one) => one.user_id === user_id)!;
  await creator.http('removeMatchReferee', { match_id, id: _id! });
  expect((await referees()).map((one) => one.user_id)).toEqual([10008]);
  // The right is gone with the entry, even to resume the match this same person had stopped.
  await expect(new TestPhone(world, stranger).http('resumeMatch', { match_id })).rejects.toThrow('裁判员');
});

/** Matches that begin in some hours, where people show their tickets. */

const entries = async (phone: TestPhone, match_id: number) => {
  // Withdrawn teams have to be among these statuses, since a later test looks one up after it gave
  // up.
  const { list } = await phone.http('getLiveSignUpList', { match_id, status: '2,3,8,9', page: 1, pageSize: 9999 });
  // By captain, so that a team can be found by the player who leads it.
  return new Map(list.map((team) => [team.team_leader, team]));
};

test('at the door each ticket has its answer, and teams are let in, sent back and signed up by hand', async () => {
  const phone = new TestPhone(world, door);
  const signUp = (match_id: number, ...uids: number[]) =>
    phone.http('matchSignUpByReferee', { match_id, user_ids: uids.join(), force_signup: 1 });
  await signUp(openPairs, 10001, 10002);
  // Being entered in one match doesn't keep anybody out of another.
  await signUp(openSingles, 10001);
  // One player who is taken stops the whole team. 10003 isn't entered by the attempt, as the
  // sign-up with 10004 below succeeds.
  await expect(signUp(openPairs, 10003, 10002)).rejects.toThrow('老陈爱掼蛋已在其他队伍中');
  // A pair needs two players, even when a referee signs it up.
  await expect(signUp(openPairs, 10003)).rejects.toThrow('人数');
  await signUp(openPairs, 10003, 10004);

  const check = (qrcode_text: string) => phone.http('staffCheckMatchTicket', { qrcode_text });
  const ticket = controls.ticket(world, openPairs, player);
  // The same ticket is refused too early, accepted once after the clock has moved on, and refused
  // when shown again.
  await expect(check(ticket)).rejects.toThrow('未到签到时间');
  controls.goToNextHour(world, openPairs);
  expect(await check(ticket)).toMatchObject({ match_detail: { id: openPairs }, signup_record: { team_leader: 10001 } });
  await expect(check(ticket)).rejects.toThrow('已验过');
  await expect(check('https://example.com')).rejects.toThrow('门票无效');
  // The ticket is for a match where the door has no say any more, so the person who checks is
  // refused and not the ticket.
  controls.setMatch(world, openSingles, { referee_list: [] });
  await expect(check(controls.ticket(world, openSingles, player))).rejects.toThrow('不是该赛事的工作人员');

  const status = async (captain: number) => (await entries(phone, openPairs)).get(captain)?.status;
  const ids = [...(await entries(phone, openPairs)).values()].map(({ team_id }) => team_id).join();
  // Everybody on the list at once, including 10001, whom the ticket has already let in.
  await phone.http('matchSignInByReferee', { match_id: openPairs, team_ids: ids });
  expect([await status(10001), await status(10003)]).toEqual([signedIn, signedIn]);
  await phone.http('matchCancelSignInByReferee', { match_id: openPairs, team_ids: ids });
  // A set keeps equal values once, so this holds only if every team on the list is back to signed
  // up.
  expect(new Set([...(await entries(phone, openPairs)).values()].map((team) => team.status))).toEqual(
    new Set([signedUp]),
  );
  phone.hall('matchCancelSignup', { matchid: openPairs, uid: 10003 });
  expect(await status(10003)).toBeUndefined();
  // The entry is gone, so cancelling it a second time is refused.
  expect(() => phone.hall('matchCancelSignup', { matchid: openPairs, uid: 10003 })).toThrow('已取消报名');
});

test('who comes late plays from the second round on; who gives up plays no more', async () => {
  const phone = new TestPhone(world, door);
  await phone.http('matchSignUpByReferee', { match_id: openPairs, user_ids: '10001,10002', force_signup: 1 });
  // The first round begins without the pair, which has signed up but not signed in. That is why it
  // has no seat yet.
  controls.goOn(world, openPairs);
  const late = new TestPhone(world, player);
  const seat = () => late.hall('userCheckDevice', { matchid: openPairs });
  const { team_id, status } = (await entries(phone, openPairs)).get(10001)!;
  expect(status).toBe(signedUp);
  expect(() => seat()).toThrow();
  await phone.http('matchSignInByReferee', { match_id: openPairs, team_ids: String(team_id) });
  // Exactly one message, which tells the player's phone that the team has been let in.
  expect(late.told).toMatchObject([{ params: { qrcode_value: { match_id: openPairs } } }]);
  // On to the next round, in which the late pair is given a seat.
  controls.goOn(world, openPairs);
  vi.advanceTimersByTime(10_000);
  expect(seat()).toBeDefined();

  const giveUp = () => phone.http('giveUpByByReferee', { match_id: openPairs, team_id: team_id! });
  await giveUp();
  expect((await entries(phone, openPairs)).get(10001)).toMatchObject({ status: withdrawn, state: TeamState.gaveUp });
  // Giving up works once; after that the team is no longer in the match.
  await expect(giveUp()).rejects.toThrow('不在比赛中');
});

test('a round is put off or begins at once, for everybody and only once', async () => {
  const phone = new TestPhone(world, door);
  const seen = () => new TestPhone(world, player).hall('getMatchScoreboard', { matchid: openPairs }).scoreboard;
  // `round` is the one before the start that moves, so 0 means the first round. The delay is in
  // minutes.
  const move = (round: number, delay_time: number) =>
    phone.http('setMatchStartTimeByReferee', { match_id: openPairs, round, delay_time });
  const { start_lefttime } = seen();
  await move(0, 10);
  // Ten minutes are 600 seconds, added to what was left.
  expect(seen().start_lefttime).toBe(start_lefttime! + 600);
  await move(0, 0);
  expect(seen()).toMatchObject({
    match_status: MatchStatus.playing,
    current_round: 1,
    round_status: RoundStatus.playing,
  });
  // Round 1 has begun by now, so a start after round 0 can't be moved any more.
  await expect(move(0, 0)).rejects.toThrow('已经开始');

  controls.endRound(world, openPairs);
  vi.advanceTimersByTime(20_000);
  expect(seen()).toMatchObject({ round_status: RoundStatus.seated });
  await move(1, 30);
  // The 30 minutes, 1800 seconds, come on top of what was left of the break.
  expect(seen().round_lefttime).toBeGreaterThan(1800);
  await move(1, 0);
  expect(seen()).toMatchObject({ current_round: 2, round_status: RoundStatus.playing });
});
