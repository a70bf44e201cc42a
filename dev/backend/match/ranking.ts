import { PlayerMatchType, TeamState } from '../../../src/common/enums.ts';
import type { Course, Team } from '../world/course.ts';
import { isOverA, type Match } from '../world/matches.ts';
import { sum } from '../world/sum.ts';
import { type Figures, mean, scoreRound } from './scores.ts';

/** How a team stands, with its figures of each round that it has played in, and its rank after that. */
export type Standing = Totals & { team: Team; rank: number; rounds: (Figures & { rank: number; vsScore: number })[] };

type Totals = {
  fieldPoints: number;
  avgPoints: number;
  wins: number;
  draws: number;
  lvups: number;
  score: number;
  diffScore: number;
  /** What the opponents have reached. */
  vsScore: number;
};

/** All teams, the best first. Whoever is equal keeps the order of the round before. */
export function rank(match: Match, { teams, rounds }: Pick<Course, 'teams' | 'rounds'>): Standing[] {
  const basis = rankBasis(match);
  let standings: Standing[] = teams.map((team, i) => ({ ...noTotals, team, rank: i + 1, rounds: [] }));
  rounds.forEach((round, i) => {
    const figures = scoreRound(match, teams, round, i + 1);
    for (const standing of standings) {
      const own = figures.get(standing.team.id);
      if (own) standing.rounds.push({ ...own, rank: 0, vsScore: 0 });
      Object.assign(standing, total(standing.rounds));
    }
    const reached = new Map(standings.map((standing) => [standing.team.id, standing[basis[0]]]));
    const reachedBy = (ids: number[]) => mean(ids, (id) => reached.get(id)!);
    for (const standing of standings) {
      for (const round of standing.rounds) round.vsScore = reachedBy(round.opponents);
      standing.vsScore = sum(standing.rounds, ({ vsScore }) => vsScore);
    }
    standings = standings.toSorted(
      (a, b) => lasted(b.team, i) - lasted(a.team, i) || basis.map((key) => b[key] - a[key]).find(Boolean) || 0,
    );
    standings.forEach((standing, place) => {
      standing.rank = place + 1;
      if (standing.rounds.length === i + 1) standing.rounds[i].rank = place + 1;
    });
  });
  return standings;
}

/** The same by a single round, the first of which is 1: only whoever has played in it has a place. */
export function rankRound(
  match: Match,
  { teams, rounds }: Pick<Course, 'teams' | 'rounds'>,
  number: number,
): Standing[] {
  const then = teams.map((team) =>
    team.out ? { ...team, out: { ...team.out, round: team.out.round - number + 1 } } : team,
  );
  const standings = rank(match, { teams: then, rounds: rounds.slice(number - 1, number) });
  return standings.filter((standing) => standing.rounds.length);
}

/** What decides the rank, and then what decides among equals. */
function rankBasis(match: Match): (keyof Totals)[] {
  const { game_type, player_match_type } = match;
  if (game_type === 2) return ['avgPoints', 'wins', 'draws', 'lvups', 'vsScore'];
  if (game_type === 1) return ['fieldPoints', 'avgPoints', 'wins', 'draws', 'lvups', 'vsScore'];
  if (game_type <= 4) return ['diffScore', 'wins', 'draws', 'lvups', 'vsScore'];
  if (game_type === 6) return player_match_type === PlayerMatchType.fixedTeammates ? ['lvups'] : ['score'];
  const basis = ['diffScore', 'wins', 'lvups', 'vsScore'] as const;
  return isOverA(match) ? [...basis] : ['score', ...basis];
}

/** Who has been eliminated stands behind all who play on, and who has given up behind everybody. */
const lasted = ({ out }: Team, rounds: number) =>
  out?.state === TeamState.gaveUp && out.round <= rounds + 1 ? -1 : Math.min(out?.round ?? rounds + 1, rounds + 1);

const total = (rounds: Figures[]): Omit<Totals, 'vsScore'> => ({
  fieldPoints: sum(rounds, ({ fieldPoints }) => fieldPoints),
  avgPoints: mean(
    rounds.filter(({ result }) => result),
    ({ avgPoints }) => avgPoints,
  ),
  wins: rounds.filter(({ result }) => result === 1).length,
  draws: rounds.filter(({ result }) => result === 2).length,
  lvups: sum(rounds, ({ lvups }) => lvups),
  score: sum(rounds, ({ score }) => score),
  diffScore: sum(rounds, ({ diffScore }) => diffScore),
});

const noTotals: Totals = { ...total([]), vsScore: 0 };
