import { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { type PlayedMatch, type Team, winnersOf } from '../world/course.ts';
import { findMatch, type Match } from '../world/matches.ts';
import { type PastMatch, placesOf, talent } from './history.ts';
import { pastOf } from './past.ts';
import { rank } from './ranking.ts';
import { startOf } from './records.ts';
import { teamSize } from './signup.ts';

/** How a match ended. */
export type Result = {
  match: Pick<Match, keyof PastMatch>;
  /** In seconds. */
  start: number;
  /** All teams, the best first. Whoever was out before the last round isn't placed. */
  places: (Pick<Team, 'id' | 'uids'> & { isPlaced: boolean })[];
  dealsOf(uid: number, place: number): Deals;
};

export type Deals = { played: number; won: number; first: number };

/** The latest first. */
export const results = (world: World): Result[] =>
  [
    ...world.pastMatches.map(pastResult),
    ...pastOf(world).map(playedResult),
    ...Object.values(world.game.courses)
      .filter(({ state, rounds }) => state === MatchState.over && rounds.length)
      .map((course) => playedResult({ ...course, match: findMatch(world, course.matchId)! })),
  ].sort((a, b) => b.start - a.start);

export const findResult = (world: World, matchId: number): Result | undefined =>
  results(world).find(({ match }) => match.id === matchId);

function playedResult(played: PlayedMatch): Result {
  const { match, rounds } = played;
  const deals = rounds.flatMap((round) => round.deals);
  return {
    match,
    start: startOf(played),
    places: rank(match, played).map(({ team: { id, uids, out } }) => ({ id, uids, isPlaced: !out })),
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
