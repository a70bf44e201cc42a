import { MatchState } from '../../../src/table/game/table_messages.ts';
import type { World } from '../areas/index.ts';
import { type Course, type Team, winnersOf } from './course.ts';
import { type PastMatch, placesOf, talent } from './history.ts';
import { findMatch, type Match } from './matches.ts';
import { rank } from './ranking.ts';
import { teamSize } from './signup.ts';

/** How a match ended. */
export type Result = {
  match: Pick<Match, keyof PastMatch>;
  /** In seconds. */
  start: number;
  /** Everybody who has played, the best first. Whoever was out before the last round isn't placed. */
  places: (Pick<Team, 'id' | 'uids'> & { isPlaced: boolean })[];
  dealsOf(uid: number, place: number): Deals;
};

export type Deals = { played: number; won: number; first: number };

/** The latest first. */
export const results = (world: World): Result[] =>
  [
    ...world.pastMatches.map(pastResult),
    ...Object.values(world.game.courses).flatMap((course) => playedResult(world, course) ?? []),
  ].sort((a, b) => b.start - a.start);

export function findResult(world: World, matchId: number): Result | undefined {
  const past = world.pastMatches.find(({ id }) => id === matchId);
  const course: Course | undefined = world.game.courses[matchId];
  return past ? pastResult(past) : course && playedResult(world, course);
}

function playedResult(world: World, course: Course): Result | undefined {
  if (course.state !== MatchState.over || !course.rounds.length) return undefined;
  const match = findMatch(world, course.matchId)!;
  const standings = rank(match, course).filter(({ rounds }) => rounds.length);
  const deals = course.rounds.flatMap((round) => round.deals);
  return {
    match,
    start: Math.trunc(course.rounds[0].start / 1000),
    places: standings.map(({ team: { id, uids, out } }) => ({ id, uids, isPlaced: !out })),
    dealsOf(uid) {
      const own = deals.filter(({ seats }) => seats.includes(uid));
      return {
        played: own.length,
        won: own.filter((deal) => winnersOf(deal).includes(uid)).length,
        first: own.filter(({ order }) => order[0] === uid).length,
      };
    },
  };
}

/** Nobody kept the deals of those days: the better the place, the more of them were won. */
function pastResult(match: PastMatch): Result {
  const places = placesOf(match, teamSize(match));
  return {
    match,
    start: match.start_time,
    // Single players had to reach the second half.
    places: places.map((team, i) => ({ ...team, isPlaced: team.uids.length > 1 || i < places.length / 2 })),
    dealsOf(uid, place) {
      const won = Math.round(24 * (0.75 - (0.5 * place) / places.length));
      return { played: 24, won, first: Math.round(won * (0.35 + 0.3 * talent(uid))) };
    },
  };
}
