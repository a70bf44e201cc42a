import { DirectionType, RoundStatus, TableState, TeamState } from '../../../src/common/enums.ts';
import type { MatchScoreboardData, Round, TeamData } from '../../../src/models/scoreboard.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { unfinishedTables } from '../game/snapshot.ts';
import { seatOf, type Table, uidsAt } from '../game/table.ts';
import type { Sendable } from '../world/area.ts';
import { type Course, partnersAt, type Seating, type Team, timeAt } from '../world/course.ts';
import { has } from '../world/manners.ts';
import { lengthOfRound, type Match } from '../world/matches.ts';
import { listRounds, type PlayedRound, rank, type Standing } from './ranking.ts';
import { type Room, sidRealOf } from './scores.ts';
import { matchStatus } from './status.ts';
import { memberRecord } from './team_record.ts';

/** How a match stands for one user, as the pages around it ask again and again. */
export function scoreboard(
  world: World,
  match: Match,
  course: Course,
  uid: number,
): Sendable<MatchScoreboardData> & object {
  const standings = rank(match, course);
  const own = standings.find(({ team }) => team.uids.includes(uid));
  const seating = own && seatingNow(course, uid);
  const neighbour = seating?.uids[(seating.uids.indexOf(uid) + 1) % 4];
  const vs = neighbour ? standings.find(({ team }) => team.uids.includes(neighbour)) : undefined;
  const tables = course.tables.filter((table) => own?.team.uids.some((member) => seatOf(table, member)));
  const table = tables.find((one) => seatOf(one, uid));
  const inRoom = (isOpen: boolean) => tables.find(({ id }) => DirectionType.isOpenRoom(id) === isOpen);
  const hasRooms = course.state === MatchState.playing || !has(world, 'hidesRooms');
  const left = Math.max(0, Math.ceil((course.until - timeAt(world, course)) / 1000));
  const leftIf = (...states: number[]) => (states.includes(course.state) ? left : 0);
  return {
    ...matchStatus(world, match, course, uid),
    current_round: Math.max(1, course.rounds.length),
    current_game: table?.game ?? 1,
    unfinished_table_num: unfinishedTables(course) || (has(world, 'leavesOutNone') ? undefined : 0),
    break_lefttime: leftIf(MatchState.resting),
    detail: own && {
      state: own.team.out?.state ?? (has(world, 'leavesOutNone') ? 0 : TeamState.playing),
      rank: own.rank,
    },
    ...(hasRooms && {
      open: { round_status: roundStatus(course, inRoom(true)) },
      close: { round_status: roundStatus(course, inRoom(false)) },
    }),
    team_data: own && teamData(world, course, own),
    vs_team_data: vsTeamData(world, course, vs),
    round_lefttime: course.until
      ? leftIf(MatchState.playing, MatchState.resting, MatchState.seated)
      : secondsUnlimited(world, match, course, table),
    round_status: roundStatus(course, table),
  };
}

/**
 * For a round without a time limit: phones hide a clock of more than a day. But players who wait for other tables see one
 * if the round has a number of deals, from which its length can be guessed. Each time it runs out, it gets another minute.
 */
function secondsUnlimited(world: World, match: Match, course: Course, table?: Table): number {
  const length = lengthOfRound(match);
  if (!length || table?.phase !== TableState.finished || course.state !== MatchState.playing) return 86_401;
  const spent = Math.floor((timeAt(world, course) - course.since) / 1000);
  const left = length - spent;
  return left > 0 ? left : 60 + (left % 60);
}

function roundStatus({ state, paused }: Course, table?: Table): number {
  if (paused || table?.paused) return RoundStatus.paused;
  if (state === MatchState.waiting) return RoundStatus.waiting;
  if (state === MatchState.resting) return RoundStatus.resting;
  if (state === MatchState.seated) return RoundStatus.seated;
  return table?.phase === TableState.finished ? RoundStatus.finished : RoundStatus.playing;
}

/** Before a round, an empty record says that there is no opponent. Where none is there, they may only not be named yet. */
function vsTeamData(world: World, course: Course, vs: Standing | undefined) {
  if (course.state === MatchState.playing) return vs && teamData(world, course, vs);
  if (has(world, 'hidesOpponents')) return undefined;
  return vs ? teamData(world, course, vs) : {};
}

const teamData = (world: World, course: Course, standing: Standing): Sendable<TeamData> => ({
  matchid: course.matchId,
  teamid: standing.team.id,
  team_name: standing.team.name,
  team_leader: String(standing.team.uids[0]),
  groups: together(course, standing.team).map((uid) => {
    const { name, icon } = memberRecord(world, course, uid);
    return { uid: String(uid), name, icon, sid_real: seatNow(course, uid) };
  }),
  total_field_points: standing.fieldPoints,
  avg_points: standing.avgPoints,
  total_draws: standing.draws,
  total_lvups: standing.lvups,
  rank: standing.rank,
  // As soon as the seats of the next round are drawn, the board shows that one.
  rounds: [
    ...listRounds(standing, roundData, {}),
    ...(course.coming ? [{ sid_real: seatNow(course, standing.team.uids[0]) }] : []),
  ],
});

/** The members of a team, or a single player and the partner of the moment. */
function together(course: Course, { uids }: Team): number[] {
  const seating = seatingNow(course, uids[0]);
  return seating && uids.length === 1 ? partnersAt(seating.uids, seating.uids.indexOf(uids[0])) : uids;
}

/** Where somebody sits in this round, or in the next one once that is drawn. */
function seatingNow({ coming, tables }: Course, uid: number): Pick<Seating, 'table' | 'uids'> | undefined {
  if (coming) return coming.find(({ uids }) => uids.includes(uid));
  const table = tables.find((one) => seatOf(one, uid));
  return table && { table: table.id, uids: uidsAt(table) };
}

/** The same as a seat code; 0 for nobody's. */
function seatNow(course: Course, uid: number): number {
  const seating = seatingNow(course, uid);
  return seating ? sidRealOf(seating, uid) : 0;
}

const roundData = (round: PlayedRound): Sendable<Round> => ({
  open: roomData(round.rooms[0]),
  close: round.rooms[1] && roomData(round.rooms[1]),
  vs_teamid: round.opponents[0],
  field_points: round.fieldPoints,
  avg_points: round.avgPoints,
  lvups: round.lvups,
  rank: round.rank,
  sid_real: round.sidReal,
});

const roomData = ({ seating, lvups }: Room) => ({ tableid: seating.table, lvups });
