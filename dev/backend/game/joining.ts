import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBJoinTableFail,
  type PBTableCmd,
} from '../../../src/net/generated/messages.ts';
import { MatchState, TableState } from '../../../src/table/game/table_messages.ts';
import type { World } from '../areas/index.ts';
import { type Course, courseOf, teamOf } from '../match/course.ts';
import { findMatch } from '../match/matches.ts';
import { findCourse } from '../match/opening.ts';
import { goToTable } from '../match/rounds.ts';
import { seatIn } from '../match/team_record.ts';
import { later } from './later.ts';
import { type Line, tell, type Visitor } from './lines.ts';
import { stateInfo, tellLookers } from './snapshot.ts';
import { advance } from './steps.ts';
import { seatOf, type Table } from './table.ts';
import { takeOver } from './turns.ts';

export function join(world: World, line: Visitor, idx: PBTableCmd['idx']): void {
  const course = findCourse(world, idx.mid);
  advance(world); // the match may be due
  const refusal = whyRefused(course, line.player.uid);
  // Whoever has come too early stays, and hears when the first round begins.
  if (!refusal || refusal === JoinTableFailCode.JoinTableFailCode_NotAssignTable) line.matchId = idx.mid;
  if (refusal) refuse(world, line, idx, refusal);
  else enter(world, line, goToTable(world, course!, line));
}

function enter(world: World, line: Visitor, table: Table): void {
  const seat = seatOf(table, line.player.uid);
  if (seat) takeOver(world, table, seat);
  attend(world, table);
  tell(table, line, Id.PBTexasSubCmdID_JoinTableSuccess);
  tellLookers(world, table);
}

function whyRefused(course: Course | undefined, uid: number): JoinTableFailCode | null {
  const isLate = course?.state === MatchState.over && !teamOf(course, uid);
  if (!course || isLate) return JoinTableFailCode.JoinTableFailCode_MatchNoExist;
  return course.refusal ?? (course.tables.length ? null : JoinTableFailCode.JoinTableFailCode_NotAssignTable);
}

/** Whoever has come too early is told when the match begins, and where to sit then. */
function refuse(world: World, line: Visitor, idx: PBTableCmd['idx'], code: JoinTableFailCode): void {
  const match = findMatch(world, idx.mid);
  const course = match && courseOf(world, { matchId: match.id });
  const { currentTime = 0, matchStateTimeEnd = 0 } = course ? stateInfo(world, course) : {};
  const fail = new PBJoinTableFail({
    code,
    matchid: idx.mid,
    matchName: match?.title,
    startTime: matchStateTimeEnd,
    currentTime,
    uid: line.player.uid,
    totalRoundNum: match?.total_round,
    gamesPerRound: match?.per_round_count,
    perRoundTime: match?.per_round_time,
    sidReal: seatIn(course?.coming, line.player.uid),
  });
  tell({ serverId: idx.flag, matchId: idx.mid }, line, Id.PBTexasSubCmdID_JoinTableFail, fail);
}

/** A deal that was being played out without anybody begins before the eyes of whoever comes. */
function attend(world: World, table: Table): void {
  if (!table.next.some(({ step }) => step === 'playOut')) return;
  table.next = [];
  if (table.phase === TableState.dealt) later(world, table, 1, 'dealCards');
  if (table.phase === TableState.handGrabbed) later(world, table, 20, 'enterResult');
}

/** A lost connection keeps its seat: the player comes back. */
export function leave(world: World, line: Line): void {
  const course = world.game.courses[line.matchId ?? 0]; // gone after a new beginning
  const table = course?.tables.find(({ id }) => id === line.tableId);
  Object.assign(line, { matchId: undefined, tableId: undefined });
  if (table) tellLookers(world, table);
}
