/*
 * Lets a connected player into a match and out again. Joining first brings the world up to date,
 * then either refuses, lets the player wait for a table, or leads to one, where a seat of their
 * own is taken over and a deal left to itself is started again. Leaving only unties the line from
 * match and table. The match and table ids on the line are what connects the two ways.
 */
import { TableState } from '../../../src/common/enums.ts';
import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBJoinTableFail,
  type PBTableCmd,
} from '../../../src/net/generated/messages.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { type Line, tell, type Visitor } from '../game/lines.ts';
import { tellLookers } from '../game/snapshot.ts';
import { seatOf, type Table } from '../game/table.ts';
import { takeOver } from '../game/turns.ts';
import { type Course, teamOf } from '../world/course.ts';
import { later } from '../world/later.ts';
import { has } from '../world/manners.ts';
import { tellWait } from './notices.ts';
import { findCourse } from './opening.ts';
import { goToTable } from './rounds.ts';
import { advance } from './steps.ts';

export function join(world: World, line: Visitor, idx: PBTableCmd['idx']): void {
  const course = findCourse(world, idx.mid);
  // Must come before the check, which reads the state and tables that this may change.
  advance(world); // the match may be due
  const code = whyRefused(world, course, line.player.uid);
  // Having no table yet is no failure: the player stays in the match and is told to wait.
  if (code && code !== JoinTableFailCode.JoinTableFailCode_NotAssignTable) {
    const fail = new PBJoinTableFail({ code, matchid: idx.mid });
    tell({ serverId: idx.flag, matchId: idx.mid }, line, Id.PBTexasSubCmdID_JoinTableFail, fail);
    return;
  }
  line.matchId = idx.mid;
  if (code) tellWait(world, course!, line);
  else enter(world, line, goToTable(world, course!, line));
  // The line is untied only after the notice has gone out. Otherwise whoever waits stays tied to
  // the match.
  if (code && has(world, 'forgetsWhoWaits')) line.matchId = undefined;
}

/**
 * Someone without a seat at this table gets in too, but takes over nothing. The lookers are told
 * last, when seat and deal are settled.
 */
function enter(world: World, line: Visitor, table: Table): void {
  const seat = seatOf(table, line.player.uid);
  if (seat) takeOver(world, table, seat);
  attend(world, table);
  tell(table, line, Id.PBTexasSubCmdID_JoinTableSuccess);
  tellLookers(world, table);
}

/**
 * Null means that there is a table to go to. A match that is over still lets in those who had a
 * team in it, and a refusal set on the course goes before the question of tables.
 */
function whyRefused(world: World, course: Course | undefined, uid: number): JoinTableFailCode | null {
  const isLate = course?.state === MatchState.over && !teamOf(course, uid);
  if (!course || isLate) return JoinTableFailCode.JoinTableFailCode_MatchNoExist;
  const isBetweenRounds = course.state === MatchState.resting || course.state === MatchState.seated;
  // With this manner the tables count as absent between rounds, even if they are already set up.
  const hasTables = course.tables.length && !(isBetweenRounds && has(world, 'forgetsWhoWaits'));
  return course.refusal ?? (hasTables ? null : JoinTableFailCode.JoinTableFailCode_NotAssignTable);
}

/** A deal that was being played out without anybody begins before the eyes of whoever comes. */
function attend(world: World, table: Table): void {
  if (!table.next.some(({ step }) => step === 'playOut' || step === 'disputeResult')) return;
  // The steps planned for an empty table go first, or they would run beside the one added below.
  table.next = [];
  if (table.phase === TableState.dealt) later(world, table, 1, 'dealCards');
  if (table.phase === TableState.handGrabbed) later(world, table, 20, 'enterResult');
}

/** A lost connection keeps its seat: the player comes back. */
export function leave(world: World, line: Line): void {
  const course = world.game.courses[line.matchId ?? 0]; // gone after a new beginning
  // Looked up before the line is cleared, since its table id is needed for that.
  const table = course?.tables.find(({ id }) => id === line.tableId);
  Object.assign(line, { matchId: undefined, tableId: undefined });
  if (table) tellLookers(world, table);
}
