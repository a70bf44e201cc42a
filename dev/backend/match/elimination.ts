import { TeamState } from '../../../src/common/enums.ts';
import type { Course } from '../world/course.ts';
import type { Match } from '../world/matches.ts';
import { rank } from './ranking.ts';

/** How many single players go on after a round: as many as fill their tables, as near to the set share as that comes. */
export function playersAfter({ eliminate_switch, eliminate }: Match, round: number, players: number): number {
  const percent = (eliminate_switch === 2 && eliminate?.find((step) => step.round === round)?.percent) || 0;
  return percent ? Math.max(4, Math.round((players * (100 - percent)) / 400) * 4) : players;
}

/** The last ones of the ranking are out, but for whoever has come late and not played yet. */
export function eliminate(match: Match, course: Course): void {
  const round = course.rounds.length;
  const playing = rank(match, course).filter(({ team, rounds }) => !team.out && rounds.length);
  for (const { team } of playing.slice(playersAfter(match, round, playing.length))) {
    team.out = { state: TeamState.eliminated, round };
  }
}
