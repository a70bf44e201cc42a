import { seededRandom, shuffled } from '../../../src/cards/index.ts';
import { TableState, TeamState } from '../../../src/common/enums.ts';
import { PBTexasSubCmdID as Id, PBNotifyNotPlaying } from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import { linesOfMatch, tell } from '../game/lines.ts';
import { seatOf, type Table } from '../game/table.ts';
import type { Course, Team } from '../world/course.ts';
import { firstPerson } from '../world/people.ts';
import { tellResults } from './notices.ts';
import { finishTable } from './rounds.ts';
import { drawAgain } from './signup.ts';

/** A team plays no more, from this moment on. Its table ends the round without it; what it has ended before still counts. */
export function giveUp(world: World, course: Course, team: Team): void {
  const { length } = course.rounds;
  const isTheirs = (table: Table) => team.uids.some((uid) => seatOf(table, uid));
  const left = course.tables.filter((table) => table.phase !== TableState.finished && isTheirs(table));
  team.out = { state: TeamState.gaveUp, round: left.length ? length : length + 1 };
  for (const table of left) finishTable(world, table);
  if (length && !left.length) {
    const lines = linesOfMatch(world, course).filter(({ player }) => team.uids.includes(player.uid));
    tellResults(world, course, lines);
  }
  drawAgain(world, course);
}

export const departureSteps = {
  /** In a busy hall somebody always leaves when the next seats are drawn already. */
  loseTeam(world: World, course: Course) {
    const teams = course.teams.filter(({ out, uids }) => !out && uids.every((uid) => uid >= firstPerson));
    const [team] = shuffled(teams, seededRandom(course.seed + course.rounds.length));
    if (team) giveUp(world, course, team);
  },
};

/** A team that isn't complete is sent away. */
export function withdraw(world: World, course: Course, team: Team): void {
  team.isWithdrawn = true;
  for (const line of linesOfMatch(world, course)) {
    if (!team.uids.includes(line.player.uid)) continue;
    tell(course, line, Id.PBTexasSubCmdID_OnlineNotify, new PBNotifyNotPlaying());
    Object.assign(line, { matchId: undefined, tableId: undefined });
  }
  giveUp(world, course, team);
}
