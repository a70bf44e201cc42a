/*
 * Answers what referees ask and order during a match: letting teams in, pausing tables, settling
 * scores, managing the other referees and checking tickets. Nearly all answers begin with
 * `refereed`, `refereedBy` or `managed`, which find the match with its course and refuse whoever
 * may not act; the two for tickets ask `isStaff` themselves. The work is then handed to functions
 * that change the course, and players are told afterwards where needed. `refuse` doesn't return,
 * so code after a check can rely on it.
 */
import { BoardMode, TableState } from '../../../src/common/enums.ts';
import type { LiveSignUpData } from '../../../src/models/staff.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { callsReferee, endCall } from '../game/calls.ts';
import { linesAt } from '../game/lines.ts';
import { giveUp } from '../match/departures.ts';
import { cancelSignIn, cancelSignUp, letIn, signUpByReferee, tellSignIn } from '../match/door.ts';
import { liveTables, tableCounts, tableGames } from '../match/floor.ts';
import { entryRecord, refereeRanking } from '../match/lists.ts';
import { announce, tellPause } from '../match/notices.ts';
import { matchOf } from '../match/opening.ts';
import { correctLevels, correctRate, moveStart, settleDispute, tableIn } from '../match/refereeing.ts';
import { signIn } from '../match/signup.ts';
import { playerIn, seatIn } from '../match/team_record.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, type Caller, refuse, type Sendable } from '../world/area.ts';
import { type Course, type Team, teamOf } from '../world/course.ts';
import { findMatch, isAdmin, isStaff, type Match } from '../world/matches.ts';
import { inform } from '../world/messages.ts';
import { page } from '../world/paging.ts';
import { clocksOf, pause, resume } from '../world/pause.ts';
import { detailsOf, findPerson, type Person } from '../world/people.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';
import { ticket } from './live.ts';

export const answers = {
  // The door

  getLiveSignUpList(world, request) {
    const { match, course } = refereed(world, request);
    // The status is taken off so that the rest can go to `page` as it is.
    const { status, ...paging } = request.input;
    // Several states can be asked for at once, separated by commas.
    const wanted = status.split(',').map(Number);
    const entries = course.teams.map((team) => signUpRecord(world, match, course, team));
    return {
      list: page(
        entries.filter((entry) => wanted.includes(entry.status!)),
        paging,
      ),
    };
  },

  searchTeamUserByReferee(world, request) {
    const { match, course } = refereed(world, request);
    const { keyword } = request.input;
    const uids = course.teams.flatMap((team) => team.uids);
    // The keyword must be the complete user id or the complete phone number. Only players of
    // signed-up teams are searched, which is why `teamOf` below surely finds a team.
    const uid =
      uids.find((one) => keyword === String(one) || keyword === detailsOf(world, one).tel) ??
      refuse(-1, '该选手没有报名');
    const { name, icon } = playerIn(world, match, uid);
    const { tel } = detailsOf(world, uid);
    return { userinfo: { uid, name, teamid: teamOf(course, uid)!.id, micon: icon, tel } };
  },

  matchSignUpByReferee(world, request) {
    const { match, course } = refereed(world, request);
    signUpByReferee(world, match, course, idsIn(request.input.user_ids));
    return null;
  },

  matchSignInByReferee(world, request) {
    const { course } = refereed(world, request);
    letIn(world, course, idsIn(request.input.team_ids));
    return null;
  },

  matchCancelSignInByReferee(world, request) {
    const { course } = refereed(world, request);
    cancelSignIn(world, course, idsIn(request.input.team_ids));
    return null;
  },

  giveUpByByReferee(world, request) {
    const { course } = refereed(world, request);
    // The refusals go from the general to the particular: no such team, match over, team already
    // out. `giveUp` is thus reached just for a team that is still in the match.
    const team = course.teams.find(({ id }) => id === request.input.team_id) ?? refuse(-1, '没有找到该队伍');
    if (course.state === MatchState.over) refuse(-1, '赛事已结束');
    if (team.out) refuse(-1, '该队伍已不在比赛中');
    giveUp(world, course, team);
    return null;
  },

  // The tables

  stopMatch(world, request) {
    const { course } = refereed(world, request);
    const { table_id } = request.input;
    // A match can be paused only between its start and its end.
    if (course.state === MatchState.waiting || course.state === MatchState.over) refuse(-1, '比赛不在进行中');
    // A null id means the whole match, a number means that one table.
    const table = table_id === null ? null : tableIn(course, table_id!);
    if (table?.phase === TableState.finished) refuse(-1, '该桌本轮比赛已结束');
    // A table is a clock of its own, so a single one is paused directly; otherwise all that
    // `clocksOf` yields are paused.
    for (const clock of table ? [table] : clocksOf(course)) pause(world, clock);
    // For one table its lines are passed along; without them the message concerns the whole
    // course.
    tellPause(world, course, table ? linesAt(world, table) : undefined);
    return null;
  },

  resumeMatch(world, request) {
    const { course } = refereed(world, request);
    const { table_id } = request.input;
    const table = table_id === null ? null : tableIn(course, table_id!);
    // Reaches the same clocks as `stopMatch` does for the same id, so pausing and resuming mirror
    // each other.
    for (const clock of table ? [table] : clocksOf(course)) resume(world, clock);
    tellPause(world, course, table ? linesAt(world, table) : undefined);
    return null;
  },

  sendMatchCallRefereeFinish(world, request) {
    const { course } = refereed(world, request);
    const table = tableIn(course, request.input.table_id);
    // When two referees answer the same call, the second one gets this refusal.
    if (!callsReferee(table)) refuse(-1, '该桌的呼叫已处理');
    endCall(world, table);
    return null;
  },

  changeLevelUpsByReferee(world, request) {
    // `refereed` is evaluated as an argument, so somebody without the right is refused before any
    // level changes.
    correctLevels(world, refereed(world, request).course, request.input);
    return null;
  },

  changeScoreByReferee(world, request) {
    settleDispute(world, refereed(world, request).course, idsIn(request.input.finish_uid));
    return null;
  },

  setMatchStartTimeByReferee(world, request) {
    const { match, course } = refereed(world, request);
    moveStart(world, match, course, request.input.round, request.input.delay_time);
    return null;
  },

  getMatchRankByRound(world, request) {
    const { match, course } = refereed(world, request);
    // A request without a round is passed on as null.
    return { rankings: refereeRanking(world, match, course, request.input.round_id ?? null) };
  },

  // The hall

  setBoardModeByReferee(world, request) {
    // Stored on the match itself, from where `venueScreen` reads it.
    refereed(world, request).match.board_mode = request.input.board_mode;
    return null;
  },

  sendMatchBroadcastMessage(world, request) {
    announce(world, refereed(world, request).course, request.input.msg_content);
    return null;
  },

  getMatchRefereeList(world, request) {
    const { match } = refereed(world, request);
    // Ids that belong to nobody vanish from the list before it is paged.
    const users = (match.referee_list ?? []).flatMap((id) => findPerson(world, id) ?? []);
    return { list: page(users, request.input).map((user) => refereeRecord(match, user)) };
  },

  addMatchReferee(world, request) {
    // `managed` and not `refereed`: being a referee isn't enough to appoint another one.
    const { match } = managed(world, request);
    const { user_id } = request.input;
    if (!findPerson(world, user_id)) refuse(-1, '该用户不存在');
    if (match.referee_list?.includes(user_id)) refuse(-1, '该用户已是本赛事裁判员');
    // Builds a new list, which also serves a match that has had no referees so far.
    match.referee_list = [...(match.referee_list ?? []), user_id];
    const content = `您已成为赛事[${match.title}]的裁判员。`;
    inform(world, request.userId!, [[user_id], { message_group: 2, title: '裁判邀请', content }]);
    return null;
  },

  removeMatchReferee(world, request) {
    const { match } = managed(world, request);
    const referees = match.referee_list ?? [];
    // The app sends back the id from the list of referees, not a user id. It is found by building
    // the id of every referee and comparing, so the text never has to be taken apart.
    const removed = referees.find((id) => refereeId(match, id) === request.input.id) ?? refuse(-1, '该裁判员已被移除');
    match.referee_list = referees.filter((id) => id !== removed);
    const content = `您不再是赛事[${match.title}]的裁判员。`;
    inform(world, request.userId!, [[removed], { message_group: 2, title: '裁判变更', content }]);
    return null;
  },

  getMatchSignUpQRCodeTextByReferee(world, request) {
    const { match_id, user_id } = request.input;
    const referee = signedIn(world, request);
    // The check is made here directly because the refusal speaks of staff and not of referees.
    if (!isStaff(world, matchOf(world, match_id).match, referee.user_id)) refuse(-1, '您不是该赛事的工作人员');
    return ticket(world, match_id, user_id);
  },

  staffCheckMatchTicket(world, request) {
    const staff = signedIn(world, request);
    const courses = Object.values(world.game.courses);
    // A ticket alone leads to its match: all courses are searched for a team holding this very
    // text.
    const isMeant = ({ ticket }: { ticket?: string }) => ticket === request.input.qrcode_text;
    const course = courses.find(({ teams }) => teams.some(isMeant)) ?? refuse(-1, '门票无效');
    const { match } = matchOf(world, course.matchId);
    // This can't come earlier, since the match is known only once the ticket has been found.
    if (!isStaff(world, match, staff.user_id)) refuse(-1, '您不是该赛事的工作人员，不能验票');
    // Can't fail, as the course was chosen by the same test.
    const team = course.teams.find(isMeant)!;
    // First the change, then the news of it; the record in the answer is built last, from the
    // course as it is after signing in.
    signIn(world, match, course, team);
    tellSignIn(world, course, team);
    return { match_detail: match, signup_record: entryRecord(world, match, course, team) };
  },
} satisfies Partial<Answers>;

export const hallAnswers = {
  getMatchLiveTableList(world, user, params) {
    const { match, course } = refereedBy(world, user, params.matchid);
    return { data: { tdata: liveTables(world, match, course, params) } };
  },

  getMatchTableGameList(world, user, { matchid, tableid, roundid }) {
    const { match, course } = refereedBy(world, user, matchid);
    return { data: tableGames(world, match, course, tableid, roundid) };
  },

  getMatchLiveTableCount(world, user, { matchid }) {
    const { match, course } = refereedBy(world, user, matchid);
    return { data: tableCounts(world, match, course) };
  },

  changeGameScore(world, user, { matchid, match_point_rate, ...deal }) {
    // The rate gets a name and a type of its own here; the other fields go through untouched.
    correctRate(world, refereedBy(world, user, matchid).course, { ...deal, rate: Number(match_point_rate) });
    return {};
  },

  matchCancelSignup(world, user, { matchid, uid }) {
    const { match, course } = refereedBy(world, user, matchid);
    cancelSignUp(world, match, course, uid);
    return {};
  },
} satisfies Partial<HallAnswers>;

/**
 * The least a request must bring for `refereed`: whoever asks, and the id of a match.
 */
type About = Pick<Caller, 'token' | 'userId'> & { input: { match_id: number } };

/** A match, for one of its referees or whoever runs it. The app only hides from others what they may not do. */
function refereedBy(world: World, user: User, matchId: number): { match: Match; course: Course } {
  const found = matchOf(world, matchId);
  if (!isStaff(world, found.match, user.user_id)) refuse(-1, '您不是该赛事的裁判员');
  return found;
}

/**
 * For answers that get a request. Hall answers are handed the user already and call `refereedBy`
 * directly.
 */
const refereed = (world: World, request: About) => refereedBy(world, signedIn(world, request), request.input.match_id);

/** The same for whoever runs it: referees don't choose each other. */
function managed(world: World, request: About) {
  // Staff are checked first, so a stranger is told of not being a referee and not of lacking the
  // creator's right.
  const found = refereed(world, request);
  if (!isAdmin(world, found.match, request.userId!)) refuse(-1, '只有赛事创建者可以管理裁判员');
  return found;
}

/**
 * Empty parts must go before the conversion, as `Number('')` is 0: '3,,5' gives 3 and 5, and an
 * empty text gives no ids instead of a 0.
 */
const idsIn = (text: string): number[] => text.split(',').filter(Boolean).map(Number);

/**
 * Seats come from the latest round. Before the first one there is none, and `seatIn` is given
 * undefined. The state at the end is likewise undefined for a team that hasn't left.
 */
const signUpRecord = (world: World, match: Match, course: Course, team: Team): Sendable<LiveSignUpData> => ({
  ...entryRecord(world, match, course, team),
  team_members: team.uids.map((uid) => ({
    ...playerIn(world, match, uid),
    tel: detailsOf(world, uid).tel,
    sid_real: seatIn(course.rounds.at(-1)?.seats, uid),
  })),
  state: team.out?.state,
});

/**
 * For match 12 and user 10002 this is '12-10002'. Listing and removing must both use it, or
 * removal would find nobody.
 */
const refereeId = (match: Match, userId: number) => `${match.id}-${userId}`;

const refereeRecord = (match: Match, { user_id, mnick, micon, area_code, tel }: Person) => ({
  _id: refereeId(match, user_id),
  match_id: match.id,
  user_id,
  mname: mnick,
  area_code,
  tel,
  icon: Number(micon) || 0, // an own picture has no number
});

export const controls = {
  /** What the screen of the venue shows. */
  venueScreen(world: World, matchId: number) {
    // The match has to exist. Until a referee chooses a mode, the screen shows the real-time
    // status.
    const { title, board_mode } = findMatch(world, matchId)!;
    return { title, mode: BoardMode.getName(board_mode ?? BoardMode.realTimeStatus) };
  },
};
