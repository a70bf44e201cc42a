import { TableState } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { isDisputed } from '../game/calls.ts';
import { linesOfMatch } from '../game/lines.ts';
import { playedDeal } from '../game/real_cards.ts';
import { seatOf, type Table } from '../game/table.ts';
import { settle } from '../game/turns.ts';
import { refuse } from '../world/area.ts';
import { type Course, teamOf } from '../world/course.ts';
import { findMatch, type Match } from '../world/matches.ts';
import { inform } from '../world/messages.ts';
import { disputedDeal } from './floor.ts';
import { tellResults, tellState } from './notices.ts';
import { startNextRound } from './rounds.ts';

// What the referees of a match decide. Each of them may have been faster than the others.

export const tableIn = ({ tables }: Course, id: number): Table =>
  tables.find((table) => table.id === id) ?? refuse(-1, '该桌不在本轮比赛中');

/** The disputed deal of these players counts, in the order in which they went out. */
export function settleDispute(world: World, course: Course, order: number[]): void {
  const table = course.tables.find((one) => isDisputed(one) && order.every((uid) => seatOf(one, uid)));
  if (!table || new Set(order).size !== 4) refuse(-1, '该桌成绩没有异议，可能已由其他裁判处理');
  table.deal = { ...playedDeal(order.map((uid) => seatOf(table, uid)!.sid)), rate: table.deal!.rate };
  settle(world, table);
}

/** What one of the two teams at a table has reached in a deal. Rounds and deals count from 1. */
export function correctRate(
  world: World,
  course: Course,
  {
    tableid,
    round,
    game,
    teamid,
    rate,
  }: { tableid: number; round: number; game: number; teamid: number; rate: number },
): void {
  const played = course.rounds[round - 1]?.deals.find((one) => one.table === tableid && one.game === game);
  // What is disputed doesn't count yet, but it will with this rate.
  const table = course.tables.find((one) => one.id === tableid && one.round === round && one.game === game);
  const disputed = table && isDisputed(table) ? table : undefined;
  const deal = played ?? disputed?.deal;
  const seats = played?.seats ?? (disputed && disputedDeal(disputed).seats);
  const place = seats?.findIndex((uid) => teamOf(course, uid)?.id === teamid) ?? -1;
  if (!deal || place < 0) refuse(-1, '没有找到该队的这副成绩');
  if (!(rate >= 0 && rate <= 1)) refuse(-1, '得分率应在0到100之间');
  deal.rate = place % 2 ? 1 - rate : rate;
  tellCorrection(world, course);
}

/** How many levels a side has risen: 1 is East and West, 2 South and North. */
export function correctLevels(
  world: World,
  course: Course,
  { table_id, round_id, position, lvups }: { table_id: number; round_id: number; position: number; lvups: number },
): void {
  const seating = course.rounds[round_id - 1]?.seats.find(({ table }) => table === table_id);
  if (!seating || (position !== 1 && position !== 2)) refuse(-1, '没有找到该桌的成绩');
  if (lvups < 0) refuse(-1, '升级数有误');
  seating.lvups = Object.assign([null, null], seating.lvups, { [position - 1]: lvups });
  tellCorrection(world, course);
}

/** Whoever looks at the result of the round sees the new one. */
function tellCorrection(world: World, course: Course): void {
  const hasEnded = (id: number | undefined) =>
    course.tables.some((table) => table.id === id && table.phase === TableState.finished);
  tellResults(
    world,
    course,
    linesOfMatch(world, course).filter(({ tableId }) => hasEnded(tableId)),
  );
  // Phones ask for what is over only when they hear of news.
  if (course.state !== MatchState.over) return;
  const referees = findMatch(world, course.matchId)?.referee_list ?? [];
  inform(world, 0, [[...course.teams.flatMap(({ uids }) => uids), ...referees]]);
}

/** The next round begins so many minutes later, or at once. `round` is the one before it. */
export function moveStart(world: World, match: Match, course: Course, round: number, minutes: number): void {
  if (course.state === MatchState.over) refuse(-1, '赛事已结束');
  if (course.state === MatchState.playing || course.rounds.length !== round) refuse(-1, '该轮比赛已经开始');
  if (minutes < 0) refuse(-1, '开赛时间有误');
  if (!minutes) {
    startNextRound(world, match, course);
    return;
  }
  const milliseconds = minutes * 60_000;
  course.until += milliseconds;
  for (const next of course.next) next.at += milliseconds;
  if (course.state === MatchState.waiting) match.start_time! += minutes * 60;
  tellState(world, course);
}
