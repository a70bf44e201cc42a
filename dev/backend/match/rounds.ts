import { noLimit, TableState, TeamState } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { nextLevels } from '../game/levels.ts';
import { linesAt, linesOfMatch, type Visitor } from '../game/lines.ts';
import { showTable } from '../game/snapshot.ts';
import { newTable, seatOf, type Table, takeSeat } from '../game/table.ts';
import { startDeal, tellLastDeal } from '../game/turns.ts';
import { type Course, courseOf, isLastRound, type Seating, secondsAt, type Team, timeAt } from '../world/course.ts';
import { hasten } from '../world/hours.ts';
import { later } from '../world/later.ts';
import { has } from '../world/manners.ts';
import { findMatch, isDuplicate, type Match } from '../world/matches.ts';
import { endPause } from '../world/pause.ts';
import { playerOf } from '../world/people.ts';
import { eliminate } from './elimination.ts';
import { tellPause, tellProgress, tellResults, tellState } from './notices.ts';
import { sendPrizes } from './prizes.ts';
import { drawSeats } from './seating.ts';
import { hasSignedIn } from './status.ts';

/** What a match does by itself. */
export const courseSteps = {
  drawSeats(world: World, course: Course) {
    const match = findMatch(world, course.matchId)!;
    const { length } = course.rounds;
    const absent = absentTeams(world, match, course).map(({ id }) => id);
    course.coming = drawSeats(match, course, { resting: course.resting, absent, drawn: course.coming });
    // The first round begins at its hour, and seats that are drawn once more are for the same one.
    if (length && course.state !== MatchState.seated) {
      const seconds = match.per_round_ready_time?.find(({ round }) => round === length)?.seconds ?? 20;
      enter(world, course, MatchState.seated, seconds);
      later(world, course, seconds, 'startRound');
      if (match.isBusy) later(world, course, seconds / 2, 'loseTeam');
    }
    tellState(world, course);
  },

  startRound(world: World, course: Course) {
    const match = findMatch(world, course.matchId)!;
    course.next = [];
    if (!course.coming!.some(({ uids }) => uids.every(Boolean))) return endMatch(world, course);
    beginRound(world, match, course, course.coming!);
    Object.assign(course, { coming: undefined, resting: [], shownTable: undefined });
    course.tables = course.rounds.at(-1)!.seats.map((seating) => openTable(world, match, course, seating));
    for (const line of linesOfMatch(world, course)) goToTable(world, course, line);
    for (const table of course.tables) {
      showTable(world, table);
      if (table.phase !== TableState.finished) startDeal(world, table);
    }
  },

  /** The time of a round is up: each table ends it with the deal that it is playing. */
  endTime(world: World, course: Course) {
    for (const table of course.tables) {
      if (table.phase === TableState.settled) finishTable(world, table);
      else if (table.phase !== TableState.finished) tellLastDeal(world, table, 'time');
    }
  },
};

/** The next round begins at once, whatever its hour. */
export function startNextRound(world: World, match: Match, course: Course): void {
  if (course.state === MatchState.waiting) hasten(match, course, match.start_time! - secondsAt(world, course));
  if (!course.coming) courseSteps.drawSeats(world, course);
  courseSteps.startRound(world, course);
}

export function beginRound(world: World, match: Match, course: Course, seats: Seating[]): void {
  const limit = match.per_round_time === noLimit ? 0 : match.per_round_time;
  course.rounds.push({ start: timeAt(world, course), seats, deals: [] });
  enter(world, course, MatchState.playing, limit);
  if (limit) later(world, course, limit, 'endTime');
}

/** They have signed up, but not in. */
function absentTeams(world: World, match: Match, course: Course): Team[] {
  const seconds = secondsAt(world, course);
  return course.teams.filter((team) => !hasSignedIn(match, team, seconds));
}

/** Whoever hasn't come is played for until then. */
function openTable(world: World, match: Match, course: Course, { table: id, uids, isOver }: Seating): Table {
  const round = course.rounds.length;
  // Where all tables play the same cards, they are shuffled with the same seeds.
  const seed = course.seed + round * 100 + (isDuplicate(match) ? 0 : id * 10_000);
  const table = newTable(course, { id, round, seed });
  const present = new Set(linesOfMatch(world, course).map(({ player }) => player.uid));
  uids.forEach((uid, i) => {
    if (uid) takeSeat(table, i + 1, playerOf(world, uid), { automatic: !present.has(uid) });
  });
  if (isOver) table.phase = TableState.finished;
  return Object.assign(table, nextLevels(match, table, true));
}

/** The table that people without a seat look at: the chosen one, or else one where somebody plays in person. */
export function tableToShow(world: World, course: Course): Table {
  const { tables, shownTable } = course;
  const isAttended = (table: Table) => linesOfMatch(world, course).some(({ player }) => seatOf(table, player.uid));
  return tables.find(({ id }) => id === shownTable) ?? tables.find(isAttended) ?? tables[0];
}

/** The own table, or one to look at. Who is out of the match has only the table of the last round before that. */
export function goToTable(world: World, course: Course, line: Visitor): Table {
  const { tables, rounds } = course;
  const { uid } = line.player;
  const last = rounds.flatMap(({ seats }) => seats).findLast(({ uids }) => uids.includes(uid));
  const table = tables.find((one) => seatOf(one, uid)) ?? (last ? undefined : tableToShow(world, course));
  line.tableId = table?.id;
  return table ?? openTable(world, findMatch(world, course.matchId)!, course, { ...last!, isOver: true });
}

/** What becomes of a table when a deal is over. */
export const roundSteps = {
  afterDeal(world: World, table: Table) {
    const course = courseOf(world, table);
    const match = findMatch(world, table.matchId)!;
    const { seats } = course.rounds.at(-1)!;
    const isFinished = table.phase === TableState.finished;
    if (isFinished) seats.find((seating) => seating.table === table.id)!.isOver = true;
    if (seats.every(({ isOver }) => isOver)) return endRound(world, match, course);

    if (isFinished) tellResults(world, course, linesAt(world, table));
    if (isFinished || isDuplicate(match)) tellProgress(world, course);
    if (isDuplicate(match)) {
      if (!course.tables.every(({ phase }) => TableState.isHidden(phase))) return;
      for (const other of course.tables) {
        if (other.phase === TableState.settled) later(world, other, 8, 'nextDeal');
      }
    } else if (!isFinished) {
      later(world, table, 8, 'nextDeal');
    }
  },
};

export function finishTable(world: World, table: Table): void {
  const course = courseOf(world, table);
  table.phase = TableState.finished;
  table.next = [];
  // Nobody would let it go on any more. A match that is paused as a whole still waits with all its tables.
  if (table.paused && !course.paused) {
    endPause(world, table);
    tellPause(world, course, linesAt(world, table));
  }
  later(world, table, 0, 'afterDeal');
}

export function endRound(world: World, match: Match, course: Course): void {
  const { length } = course.rounds;
  const isLast = isLastRound(match, course);
  course.next = [];
  // Whoever came late plays on from the next round.
  for (const team of absentTeams(world, match, course)) team.out ??= { state: TeamState.gaveUp, round: 0 };
  if (!isLast) eliminate(match, course);
  const playing = course.teams.filter(({ out }) => !out).flatMap(({ uids }) => uids);
  const rest = match.rest_rule?.find(({ round }) => round === length);
  const restTime = (rest?.minute ?? 0) * 60 + (rest?.seconds ?? 0);
  if (isLast || playing.length < 4) {
    endMatch(world, course);
    return;
  }
  if (restTime) {
    enter(world, course, MatchState.resting, restTime);
    later(world, course, restTime, 'drawSeats');
  } else {
    later(world, course, 8, 'drawSeats');
  }
  tellEnd(world, course);
}

/** All rounds are played, or too few are there for another one. It may have been the first. */
function endMatch(world: World, course: Course): void {
  course.coming = undefined;
  enter(world, course, MatchState.over);
  tellEnd(world, course);
  // What a control ends counts as played.
  if (course.rounds.length || course.endsEarly) sendPrizes(world, course);
}

/** Everybody hears how the round has ended for them, and what comes next if that is known. */
function tellEnd(world: World, course: Course): void {
  const lines = linesOfMatch(world, course).filter(({ tableId }) => tableId);
  const isFirst = has(world, 'tellsResultsFirst');
  if (isFirst) tellResults(world, course, lines);
  if (course.state !== MatchState.playing) tellState(world, course);
  if (!isFirst) tellResults(world, course, lines);
}

/** Goes to the next part of a match, which lasts so many seconds if that is known. */
export function enter(world: World, course: Course, state: Course['state'], seconds = 0): void {
  const since = timeAt(world, course);
  Object.assign(course, { state, since, until: seconds && since + (seconds * 1000) / world.game.speed });
}
