import { DirectionType, GameType, PlayerMatchType, TableState } from '../../../src/common/enums.ts';
import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBJoinTableFail,
  PBListMatchCmsPushMessage,
  PBMatchLivePauseNotify,
  PBMatchLiveServer2Client,
  PBMatchLiveTableNotify,
  PBMatchLiveTeamResult,
  PBMatchStateChangeNotify,
  type PBReqGetRank,
  PBRespGetRank,
} from '../../../src/net/generated/messages.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { linesOfMatch, tell, type Visitor } from '../game/lines.ts';
import { finishTypeOf, stateInfo, unfinishedTables } from '../game/snapshot.ts';
import { isFull, type Table } from '../game/table.ts';
import { type Course, entriesOf, isLastRound, lastDealAt, timeAt } from '../world/course.ts';
import { has } from '../world/manners.ts';
import { findMatch, lengthOfRound, type Match } from '../world/matches.ts';
import { page } from '../world/paging.ts';
import { pauseOf } from '../world/pause.ts';
import { playersAfter } from './elimination.ts';
import { listRounds, rank, type Standing } from './ranking.ts';
import { roundRecord, seatIn, teamRecord } from './team_record.ts';

/** How many tables still play, and how long this part of the match lasts: to everybody who has come to it. */
export function tellProgress(world: World, course: Course): void {
  const match = findMatch(world, course.matchId)!;
  for (const line of linesOfMatch(world, course)) {
    const info = stateFor(world, match, course, line);
    const table = course.tables.find(({ id }) => id === line.tableId);
    const message = new PBMatchLiveTableNotify({
      ...info,
      matchid: match.id,
      matchName: match.title,
      unfinishedTableNum: unfinishedTables(course, table),
      startTime: course.rounds.length ? Math.round(course.rounds.at(-1)!.start / 1000) : info.matchStateTimeEnd,
      currentRound: course.rounds.length,
      currentGame: table?.game,
      outCardTime: match.out_card_time,
      totalRoundNum: match.total_round,
      perRoundCount: match.per_round_count,
      perRoundTime: match.per_round_time,
      sidReal: seatIn(course.coming ?? course.rounds.at(-1)?.seats, line.player.uid),
    });
    tell(course, line, Id.PBTexasSubCmdID_MatchLiveTableNotify, message);
  }
}

/**
 * The next part of a match has begun, or what was told of it has changed. Where to sit in the next round is only told to
 * those who play in it, and to every seat device, whose own seat is free now.
 */
export function tellState(world: World, course: Course): void {
  if (!course.rounds.length) {
    for (const line of linesOfMatch(world, course)) tellWait(world, course, line);
    return;
  }
  const isNext = course.state === MatchState.seated && has(world, 'countsNextRound');
  const info = { ...stateInfo(world, course), currentRound: course.rounds.length + Number(isNext) };
  for (const line of linesOfMatch(world, course)) {
    const sidReal = seatIn(course.coming, line.player.uid);
    const isConcerned = sidReal || (line.isSeatDevice && !has(world, 'forgetsWhoIsOut'));
    if (course.state === MatchState.seated && !isConcerned) continue;
    const message = new PBMatchStateChangeNotify({ ...info, sidReal });
    tell(course, line, Id.PBTexasSubCmdID_MatchStateChangeNotify, message);
  }
}

export function tellPause(world: World, course: Course, lines = linesOfMatch(world, course)): void {
  for (const line of lines) {
    const table = course.tables.find(({ id }) => id === line.tableId);
    const state = { ...pauseOf(world, table ?? course), isAllTablePause: Boolean(course.paused) };
    tell(course, line, Id.PBTexasSubCmdID_MatchLivePauseState, new PBMatchLivePauseNotify(state));
  }
}

/** Runs across all tables of the match. */
export function announce(world: World, course: Course, content: string): void {
  const message = new PBListMatchCmsPushMessage({ matchid: course.matchId, content });
  for (const line of linesOfMatch(world, course)) tell(course, line, Id.PBTexasSubCmdID_MatchLivePushMsg, message);
}

/**
 * Whoever has come before the first round hears when it begins, and as soon as the seats are drawn also the own one; or
 * that there won't be any.
 */
export function tellWait(world: World, course: Course, line: Visitor): void {
  const match = findMatch(world, course.matchId)!;
  const { matchStateTimeEnd: startTime, currentTime } = stateInfo(world, course);
  const isHidden = !course.rounds.length && has(world, 'hidesFirstSeats');
  const fail = new PBJoinTableFail({
    code:
      course.state === MatchState.over
        ? JoinTableFailCode.JoinTableFailCode_MatchNoExist
        : JoinTableFailCode.JoinTableFailCode_NotAssignTable,
    matchid: match.id,
    matchName: match.title,
    startTime,
    currentTime,
    uid: line.player.uid,
    totalRoundNum: match.total_round,
    gamesPerRound: match.per_round_count,
    perRoundTime: match.per_round_time,
    sidReal: isHidden ? 0 : seatIn(course.coming, line.player.uid),
  });
  tell(course, line, Id.PBTexasSubCmdID_JoinTableFail, fail);
  if (course.paused) tellPause(world, course, [line]);
}

/** Each of them hears how the own team stands, with all its rounds and deals. */
export function tellResults(world: World, course: Course, lines: Visitor[]): void {
  const listeners = has(world, 'tellsResultsOnce') ? lines.filter(({ player }) => isNewTo(course, player.uid)) : lines;
  if (!listeners.length) return;
  const match = findMatch(world, course.matchId)!;
  const standings = rank(match, course);
  for (const line of listeners) {
    const result = teamResult(world, course, standings, line);
    tell(course, line, Id.PBTexasSubCmdID_MatchLiveTeamResult, result);
  }
}

function isNewTo({ rounds }: Course, uid: number): boolean {
  const round = rounds.at(-1)!;
  round.told ??= [];
  if (round.told.includes(uid)) return false;
  round.told.push(uid);
  return true;
}

function teamResult(world: World, course: Course, standings: Standing[], { player, tableId }: Visitor) {
  const match = findMatch(world, course.matchId)!;
  const table = course.tables.find(({ id }) => id === tableId);
  const standingOf = (uid = 0) => standings.find(({ team }) => team.uids.includes(uid));
  // Whoever only looks on is shown the team at East.
  const standing = standingOf(player.uid) ?? standingOf(table?.seats[1]?.player.uid) ?? standings[0];
  const { gaveUp } = standing.rounds.at(-1) ?? {};
  const players = course.rounds.at(-1)!.seats.flatMap(({ uids }) => uids.filter(Boolean)).length;
  return new PBMatchLiveTeamResult({
    ...stateFor(world, match, course, { tableId }),
    team: { ...teamRecord(world, course, standing), rounds: listRounds(standing, roundRecord, {}) },
    round: course.rounds.length,
    unfinishedTableNum: unfinishedTables(course),
    nextRoundSidReal: seatIn(course.coming, player.uid),
    currentRoundPlayerNum: players,
    nextRoundPlayerNum: playersAfter(match, course.rounds.length, players),
    giveupTeamid: gaveUp === standing.team.id ? 0 : gaveUp,
    // Where levels rise, the table then shows the last deal's result first, which says why the match is over.
    finishType: finishTypeOf(match, course, lastDealAt(course, tableId)),
  });
}

/** Whoever has ended the last round is through with the match, also while other tables play on. */
function stateFor(world: World, match: Match, course: Course, { tableId }: Pick<Visitor, 'tableId'>) {
  const info = stateInfo(world, course);
  const table = course.tables.find(({ id }) => id === tableId);
  const isThrough = isLastRound(match, course) && table?.phase === TableState.finished;
  return isThrough ? { ...info, matchState: MatchState.over } : info;
}

/** The time until the next rest, as far as it can be known. */
function secondsToRest(world: World, match: Match, course: Course): number {
  const number = course.rounds.length;
  const next = match.rest_rule?.find(({ round }) => (round ?? 0) >= number);
  const length = lengthOfRound(match);
  if (!number || !next || !length) return 0;
  const since = (timeAt(world, course) - course.rounds[number - 1].start) / 1000;
  return Math.round(Math.max(60, length - since) + (next.round! - number) * length);
}

/** What the panel about the match tells. Times are seconds from now on. */
export function boardInfo(world: World, course: Course, table: Table): PBMatchLiveServer2Client {
  const match = findMatch(world, course.matchId)!;
  const { matchStateTimeEnd, currentTime } = stateInfo(world, course);
  const seats = course.rounds.at(-1)?.seats ?? [];
  const teams = entriesOf(course);
  const unfinishedTableNum = unfinishedTables(course);
  return new PBMatchLiveServer2Client({
    matchid: match.id,
    currentRound: table.round,
    currentGame: table.game,
    gameCount: match.per_round_count,
    playerCount: teams.flatMap(({ uids }) => uids).length,
    teamCount: teams.length,
    roundLeftTime: Math.max(0, matchStateTimeEnd - currentTime),
    nextRestTime: secondsToRest(world, match, course),
    finishedTableNum: course.tables.filter(isFull).length - unfinishedTableNum,
    unfinishedTableNum,
    byesTeamNum: seats.filter(({ table, uids }) => DirectionType.isOpenRoom(table) && uids.includes(0)).length,
    gameTypeName: GameType.getName(match.game_type),
    gameType: match.game_type,
    matchType: match.match_type,
    totalRound: match.total_round,
    pipeiRule: match.rule_explain || PlayerMatchType.getName(match.player_match_type),
  });
}

export function rankPage(world: World, course: Course, { pageno, pagesize, context }: PBReqGetRank): PBRespGetRank {
  const standings = rank(findMatch(world, course.matchId)!, course);
  const teams = page(standings, { page: pageno, pageSize: Math.min(pagesize, 50) });
  return new PBRespGetRank({ context, teams: teams.map((standing) => teamRecord(world, course, standing)) });
}
