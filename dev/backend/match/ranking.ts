import { PlayerMatchType, TeamState } from '../../../src/common/enums.ts';
import { type Course, entriesOf, type Team } from '../world/course.ts';
import { isOverA, type Match } from '../world/matches.ts';
import { sum } from '../world/sum.ts';
import { type Figures, mean, scoreRound } from './scores.ts';

/** How a team stands, with each round in which it had a place. */
export type Standing = Totals & { team: Team; rank: number; rounds: PlayedRound[] };

/** The first round is 1. The rank is that of the whole match after it. */
export type PlayedRound = Figures & { number: number; rank: number; vsScore: number };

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
export function rank(match: Match, course: Pick<Course, 'teams' | 'rounds'>): Standing[] {
  const [basis] = rankBasis(match);
  const teams = entriesOf(course);
  let standings: Standing[] = teams.map((team, i) => ({ ...noTotals, team, rank: i + 1, rounds: [] }));
  course.rounds.forEach((round, i) => {
    const number = i + 1;
    const figures = scoreRound(match, teams, round, number);
    for (const standing of standings) {
      const own = figures.get(standing.team.id);
      if (own) standing.rounds.push({ ...own, number, rank: 0, vsScore: 0 });
      Object.assign(standing, total(standing.rounds));
    }
    const reached = new Map(standings.map((standing) => [standing.team.id, standing[basis]]));
    const reachedBy = (ids: number[]) => mean(ids, (id) => reached.get(id)!);
    for (const standing of standings) {
      for (const round of standing.rounds) round.vsScore = reachedBy(round.opponents);
      standing.vsScore = sum(standing.rounds, ({ vsScore }) => vsScore);
    }
    standings = standings.toSorted(comparing(match, number));
    standings.forEach((standing, place) => {
      standing.rank = place + 1;
      const latest = standing.rounds.at(-1);
      if (latest?.number === number) latest.rank = standing.rank;
    });
  });
  return standings;
}

/** The numbers of the teams in the order of a single round: only whoever has played in it has a place. */
export function rankRound(match: Match, standings: Standing[], number: number): number[] {
  const compare = comparing(match, number);
  return standings
    .flatMap((standing) => {
      const round = roundOf(standing, number);
      return round ? { ...total([round]), vsScore: round.vsScore, team: standing.team, rank: round.rank } : [];
    })
    .sort((a, b) => compare(a, b) || a.rank - b.rank)
    .map(({ team }) => team.id);
}

/** By its number in the match: whoever has come late has no first one. */
export const roundOf = ({ rounds }: Standing, number: number | null) => rounds.find((round) => round.number === number);

/** Phones count the rounds of a team by their places in a list. Those that it has missed are empty there. */
export function listRounds<T>({ rounds }: Standing, toRecord: (round: PlayedRound) => T, missed: T): T[] {
  const list = Array<T>(rounds.at(-1)?.number ?? 0).fill(missed);
  for (const round of rounds) list[round.number - 1] = toRecord(round);
  return list;
}

/** The better of two teams after a round comes first. */
function comparing(match: Match, round: number) {
  const basis = rankBasis(match);
  return (a: Totals & { team: Team }, b: Totals & { team: Team }) =>
    lasted(b.team, round) - lasted(a.team, round) || basis.map((key) => b[key] - a[key]).find(Boolean) || 0;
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
const lasted = ({ out }: Team, round: number) =>
  out?.state === TeamState.gaveUp && out.round <= round ? -1 : Math.min(out?.round ?? round, round);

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
