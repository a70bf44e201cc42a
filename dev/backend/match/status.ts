import { MatchStatus, TeamState } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { seatOf, uidsAt } from '../game/table.ts';
import { type Course, entriesOf, secondsAt, type Team, teamOf, togetherAt } from '../world/course.ts';
import { isOneTable, type Match } from '../world/matches.ts';
import { firstPerson } from '../world/people.ts';
import { seatIn } from './team_record.ts';

/** How far a match is, what its user has to do with it, and the seconds until the next hours of it. */
export function matchStatus(world: World, match: Match, course: Course, uid: number) {
  const seconds = secondsAt(world, course);
  const secondsTo = (hour: number | null = 0) => Math.max(0, (hour ?? 0) - seconds);
  const { entry_time, entry_deadline, sign_start_time, sign_end_time, start_time } = match;
  return {
    entry_count: entryCount(match, course),
    max_entry_limit: match.max_entry_limit ?? 0,
    match_status: progressOf(match, course, seconds),
    signup_status: signUpStatus(match, course, uid, seconds),
    entry_start_leftime: secondsTo(entry_time),
    entry_lefttime: secondsTo(entry_deadline),
    sign_start_lefttime: secondsTo(sign_start_time),
    // For whoever has a seat it is over, though others may still come.
    sign_lefttime: seatIn(course.coming, uid) ? 0 : secondsTo(sign_end_time),
    start_lefttime: secondsTo(start_time),
  };
}

/** Whoever sits at a single table is in, also before it begins. */
function entryCount(match: Match, course: Course): number {
  if (!isOneTable(match)) return entriesOf(course).length;
  return togetherAt(match, uidsAt(course.tables[0])).length;
}

function progressOf({ entry_time, entry_deadline }: Match, { state, paused }: Course, seconds: number): number {
  if (state === MatchState.over) return MatchStatus.over;
  if (paused) return MatchStatus.paused;
  if (state !== MatchState.waiting) return MatchStatus.playing;
  if (seconds < (entry_time ?? 0)) return MatchStatus.announced;
  return seconds < (entry_deadline ?? Infinity) ? MatchStatus.signingUp : MatchStatus.signedUp;
}

/**
 * What the user can do: 1 sign up, 2 wait for the sign-in, 3 play, 4 sign in. Or why not: 5 the sign-up and 6 the sign-in
 * are over, 7 all is over, 8 the team was withdrawn, 9 it is eliminated.
 */
function signUpStatus(match: Match, course: Course, uid: number, seconds: number): number {
  const team = teamOf(course, uid);
  if (team?.out?.state === TeamState.eliminated) return 9;
  if (team?.isWithdrawn) return 8;
  if (course.state === MatchState.over) return 7;
  if (isOneTable(match)) return seatOf(course.tables[0], uid) ? 3 : 1; // people sit down without a sign-up
  if (!team) return course.state === MatchState.waiting && seconds < (match.entry_deadline ?? Infinity) ? 1 : 5;
  if (hasSignedIn(match, team, seconds)) return team.out ? 7 : 3;
  // Who was sent away where nobody has to sign in can come back until the start.
  if (seconds < (match.sign_start_time ?? 0)) return 2;
  return seconds < (match.sign_end_time || match.start_time!) ? 4 : 6;
}

/** The same for a team in the list of all: 2 signed up, 3 signed in, 8 plays no more, 9 eliminated. */
export function entryStatus(match: Match, team: Team, seconds: number): number {
  if (team.out?.state === TeamState.eliminated) return 9;
  const isIn = hasSignedIn(match, team, seconds);
  if (team.isWithdrawn || (team.out && isIn)) return 8;
  const hasBegun = seconds >= (match.start_time ?? Infinity);
  return team.hasSignedIn || (isIn && (match.sign_switch === 2 || hasBegun)) ? 3 : 2;
}

/**
 * What the staff have noted comes first. Where a sign-in is asked for, automatic players come one after the other, and
 * people show their ticket.
 */
export function hasSignedIn(match: Match, team: Team, seconds: number): boolean {
  const { sign_switch, sign_start_time, sign_end_time } = match;
  if (team.hasSignedIn !== undefined) return team.hasSignedIn;
  if (sign_switch !== 2) return true;
  const way = ((team.id * 37) % 100) / 125;
  const comesAt = sign_start_time! + way * (sign_end_time! - sign_start_time!);
  return team.uids.every((uid) => uid >= firstPerson) && seconds >= comesAt;
}
