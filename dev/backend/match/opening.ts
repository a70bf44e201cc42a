import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { linesOfMatch } from '../game/lines.ts';
import { newTable, type Table, takeSeat } from '../game/table.ts';
import { refuse } from '../world/area.ts';
import { draw, now } from '../world/basics.ts';
import { holderOf, membersOf, peopleOf } from '../world/circles.ts';
import type { Course, Team } from '../world/course.ts';
import { hoursFrom } from '../world/hours.ts';
import { findMatch, isOneTable, type Match } from '../world/matches.ts';
import { inform } from '../world/messages.ts';
import { firstPerson, teamName, toPlayer } from '../world/people.ts';
import { refund, teamSize } from './signup.ts';

/** The course of a match begins when somebody first asks for it. */
export function findCourse(world: World, matchId: number): Course | undefined {
  const match = findMatch(world, matchId);
  if (match) world.game.courses[matchId] ??= openCourse(world, match);
  return world.game.courses[matchId];
}

/** The rules of a match, and how it goes. */
export const matchOf = (world: World, id: number): { match: Match; course: Course } => ({
  match: findMatch(world, id) ?? refuse(-1030, '赛事不存在'),
  course: findCourse(world, id)!,
});

/** A match that begins anew stays in the records as it was. */
export function putAway(world: World, matchId: number): void {
  const { match, course } = matchOf(world, matchId);
  const { teams, rounds } = course;
  if (rounds.length) world.game.earlier.push({ match: structuredClone(match), teams, rounds });
  delete world.game.courses[matchId];
}

/**
 * A match that hasn't begun takes place no more: whoever has signed up, or could have, hears of it. Any other goes on,
 * and stays in the records of its players.
 */
export function callOff(world: World, match: Match, calledOffBy: number): void {
  const { id, title } = match;
  const course = findCourse(world, id)!;
  if (course.state !== MatchState.waiting) return;
  refund(world, course.teams);
  const holder = holderOf(world, match);
  const players = course.teams.flatMap(({ uids }) => uids);
  const lines = linesOfMatch(world, course);
  delete world.game.courses[id];
  world.matches = world.matches.filter((match) => match.id !== id);
  world.recommendedMatches = world.recommendedMatches.filter((other) => other !== id);
  if (world.featuredMatch === id) world.featuredMatch = null;
  for (const { socket } of lines) socket.terminate();
  const news = { message_group: 2, title: '赛事取消', content: `赛事[${title}]已取消。` };
  inform(
    world,
    calledOffBy,
    [[...players, ...(holder ? membersOf(world, holder) : [])], news],
    [peopleOf(world, holder)],
  );
}

function openCourse(world: World, match: Match): Course {
  const course: Course = {
    serverId: match.serverid,
    matchId: match.id,
    state: MatchState.waiting,
    since: now(world),
    until: 0,
    teams: [],
    rounds: [],
    endsEarly: false,
    tables: [],
    resting: [],
    seed: draw(world, match.id, world.game.earlier.length).readUIntBE(0, 2),
    next: [],
    delay: 0,
    refusal: null,
  };
  if (isOneTable(match)) return { ...course, tables: [waitingRoom(world, course, match)] };
  Object.assign(match, hoursFrom(match, Math.floor(now(world) / 1000)));
  return { ...course, ...timetable(match), teams: entries(world, match) };
}

/** What comes by itself, until the first round has begun. */
function timetable({ start_time, sign_end_time }: Match) {
  const start = start_time! * 1000;
  const next = [
    // People need a minute to find their seats, also where they can sign in until the last moment.
    { at: Math.min((sign_end_time || Infinity) * 1000, start - 60_000), step: 'drawSeats' as const },
    { at: start, step: 'startRound' as const },
  ];
  return { until: start, next, coming: undefined };
}

/** The rules of a match that hasn't begun have changed. Whoever has signed up, or sits at its table, stays. */
export function reschedule(world: World, id: number): void {
  const { match, course } = matchOf(world, id);
  if (!isOneTable(match)) Object.assign(course, timetable(match));
}

/** The table where four players sit down by themselves. At those of the beginning, three who play automatically are there. */
function waitingRoom(world: World, course: Course, { users = 3 }: Match): Table {
  const table = newTable(course, { id: 1, round: 1, seed: course.seed });
  world.users.slice(5, 5 + users).forEach((user, i) => {
    takeSeat(table, i + 2, toPlayer(user), { automatic: true });
  });
  return table;
}

/** Some of the users play, and with them as many others as fill the match. */
function entries(world: World, match: Match): Team[] {
  const size = teamSize(match);
  const users = world.users.slice(0, match.users ?? 6).map(({ user_id }) => user_id);
  return Array.from({ length: match.entry_count ?? 4 }, (_, i) => ({
    id: i + 1,
    name: size > 1 ? teamName(i) : '',
    uids: Array.from({ length: size }, (_, member) => users[i * size + member] ?? firstPerson + i * size + member),
  }));
}
