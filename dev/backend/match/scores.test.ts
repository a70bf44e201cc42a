/*
 * Exercises seating, scoring, ranking and elimination together on small invented rounds. Each test
 * takes a seeded match and bends its rules where needed, makes up teams, and has the real
 * `drawSeats` place them. Most then record a round through `play`, with the level gains written
 * out by hand. That round is pushed onto the same course object, so later draws, `rank` and
 * `eliminate` all work from the history that has built up there. The expected values therefore
 * depend on the order in which seats are drawn as well as on the scoring.
 */
import { expect, test } from 'vitest';
import { TeamState } from '../../../src/common/enums.ts';
import type { Course, PlayedDeal, Seating, Team } from '../world/course.ts';
import type { Match } from '../world/matches.ts';
import { eliminate, playersAfter } from './elimination.ts';
import { rank } from './ranking.ts';
import { drawSeats } from './seating.ts';
import { seededMatches } from './seeds.ts';

/** A match like those that a world begins with. Team 1 has the players 11 to 14, team 2 those from 21 on. */
const matchOf = (gameType: number, rules: Partial<Match> = {}): Match => ({
  ...seededMatches.find(({ game_type }) => game_type === gameType)!,
  ...rules,
});

/**
 * Player numbers carry their team: uid 32 is the second member of team 3, so dividing by ten and
 * rounding down gives the team back.
 */
const teamsOf = (count: number, size: number): Team[] =>
  Array.from({ length: count }, (_, i) => ({
    id: i + 1,
    name: '',
    uids: Array.from({ length: size }, (_, member) => (i + 1) * 10 + member + 1),
  }));

/** A round in which East and West, or their opponents (a negative number), gain so many levels in each deal. */
function play(match: Match, course: Pick<Course, 'teams' | 'rounds' | 'seed'>, gains: number[][]): void {
  // Every seating is marked as over, because `scoreRound` leaves most results at zero until the
  // tables are done.
  const seats = drawSeats(match, course).map((seating) => ({ ...seating, isOver: true }));
  // Row i of the gains belongs to the table drawn at position i, and a table without a row, such
  // as that of a bye, has no deals.
  const deals = seats.flatMap((seating, i) => (gains[i] ?? []).map((gain, game) => dealAt(seating, game + 1, gain)));
  course.rounds.push({ start: 0, seats, deals });
}

/**
 * The sign only picks who finishes first, East or South; the gain itself is stored without it. So
 * -2 becomes a win of two levels for South and North.
 */
function dealAt({ table, uids }: Seating, game: number, gain: number): PlayedDeal {
  const [east, south, west, north] = uids;
  const order = gain > 0 ? [east, south, west, north] : [south, east, north, west];
  return { id: 0, table, game, seats: uids, order, gain: Math.abs(gain), levels: [], end: 0, endsRound: 0 };
}

// Gains have one row per table and one number per deal; expected figures go by team number. In the
// first case, table 1 leads by 3 against 1 and -3, a rate of 1, then by 1 against 1 and 2, a rate
// of 0.25. The mean of 0.625 is worth 2 points, and the opponents keep 0.375.
test.each<[string, Match, size: number, gains: number[][], expected: object[]]>([
  [
    'pairs get points for each table that did worse with the same cards',
    matchOf(1),
    2,
    [
      [3, 1],
      [1, 1],
      [-3, 2],
    ],
    [
      { fieldPoints: 2, avgPoints: 0.625, result: 1, lvups: 4 },
      { fieldPoints: 0, avgPoints: 0.375, result: -1, lvups: 0 },
      { fieldPoints: 0, avgPoints: 0.375, result: -1, lvups: 2 },
      { fieldPoints: 2, avgPoints: 0.625, result: 1, lvups: 0 },
      { fieldPoints: 1, avgPoints: 0.5, result: 2, lvups: 2 },
      { fieldPoints: 1, avgPoints: 0.5, result: 2, lvups: 3 },
    ],
  ],
  [
    'a team of four adds up both of its rooms, where it holds the same cards from two sides',
    matchOf(3),
    4,
    [
      [3, -1],
      [1, -2],
    ],
    [
      { result: 1, lvups: 5, diffScore: 13 },
      { result: -1, lvups: 2, diffScore: 7 },
    ],
  ],
  [
    'two pairs share the points of a win, and twenty-six more by their lead',
    matchOf(8),
    2,
    [
      [3, -1],
      [2, -2],
    ],
    [
      { result: 1, score: 2, diffScore: 15 },
      { result: -1, score: 0, diffScore: 11 },
      { result: 2, score: 1, diffScore: 13 },
      { result: 2, score: 1, diffScore: 13 },
    ],
  ],
  [
    'over the ace only the level table counts',
    matchOf(8, { per_round_mode: 3 }),
    2,
    [[3, 3, 3]],
    [{ diffScore: 17 }, { diffScore: 3 }],
  ],
  [
    'single players score as the partners that they had, also over the ace',
    matchOf(7, { per_round_mode: 3 }),
    1,
    [[3]],
    [
      { score: 2, diffScore: 16 },
      { score: 0, diffScore: 10 },
      { score: 2, diffScore: 16 },
      { score: 0, diffScore: 10 },
    ],
  ],
  [
    'at a single table the winners take what the losers give',
    matchOf(6, { player_match_type: 1 }),
    1,
    [[3, -1]],
    [{ score: 2 }, { score: -2 }, { score: 2 }, { score: -2 }],
  ],
])('%s', (_, match, size, gains, expected) => {
  const perTable = size === 1 ? 4 : 2;
  // A team of four sits in two rooms, so two rows of gains make one encounter of two teams.
  const tables = size === 4 ? gains.length / 2 : gains.length;
  const course = { teams: teamsOf(tables * perTable, size), rounds: [], seed: 1 };
  play(match, course, gains);
  // `rank` puts the best first, so the order by team number has to be restored before comparing.
  const byTeam = rank(match, course).sort((a, b) => a.team.id - b.team.id);
  expect(byTeam.map(({ rounds }) => rounds[0])).toMatchObject(expected);
});

test('fifty-five percent are fifty-five percent, however many deals they come from', () => {
  const match = matchOf(1);
  const course = { teams: teamsOf(12, 2), rounds: [], seed: 1 };
  // At the last three tables East and West get rates of 0.4, 0.3, 0.5 and 0.6, a mean of 0.45,
  // which leaves 0.55 to their opponents. Both lie exactly on a limit of the field points, where a
  // tiny rounding error would change the result.
  play(match, course, [[2, 2, 1, 1], [1, 2, 1, 1], [1, 1, 1, -1], ...Array(3).fill([1, 1, 1, 1])]);
  const last = rank(match, course).filter(({ team }) => team.id > 6);
  expect(last.map(({ avgPoints, fieldPoints }) => [avgPoints, fieldPoints])).toEqual([
    ...Array(3).fill([0.55, 2]),
    ...Array(3).fill([0.45, 0]),
  ]);
});

test('whoever has a bye or is left alone wins as the rules say, and whoever leaves has nothing', () => {
  const match = matchOf(8);
  const course = { teams: teamsOf(3, 2), rounds: [], seed: 1 };
  // The round must be the one that is scored, or `scoreRound` wouldn't count the team as having
  // left.
  course.teams[0].out = { state: TeamState.gaveUp, round: 1 };
  // Drawn from a fresh list in which nobody is out, so that team 1 still has a seat in the round
  // that it leaves.
  const seats = drawSeats(match, { ...course, teams: teamsOf(3, 2) }).map((seating) => ({ ...seating, isOver: true }));
  course.rounds.push({ start: 0, seats, deals: [] } as never);
  expect(rank(match, course).map(({ team, score, diffScore }) => [team.id, score, diffScore])).toEqual([
    [2, 2, 17],
    [3, 2, 17],
    [1, 0, 0],
  ]);
});

test('nobody meets twice while that can be helped, everybody rests once, and partners sit opposite each other', () => {
  const match = matchOf(8);
  const course = { teams: teamsOf(7, 2), rounds: [] as Course['rounds'], seed: 1 };
  for (let round = 0; round < 5; round++) play(match, course, [[3], [-2], [1]]);
  for (const { rounds } of rank(match, course)) {
    const met = rounds.map(({ opponents }) => opponents[0]);
    // A bye shows up as undefined, which counts as one value, so five different values rule out a
    // second bye as well as a repeated opponent.
    expect(new Set(met).size).toBe(5);
  }
  for (const { uids } of course.rounds.flatMap(({ seats }) => seats)) {
    const teams = uids.map((uid) => Math.floor(uid / 10));
    expect([teams[0], teams[1]]).toEqual([teams[2], teams[3]]);
  }
});

test('single players get new partners, and as many are left as fill their tables', () => {
  const eliminate = [1, 2, 3].map((round) => ({ round, percent: 50 }));
  const match = matchOf(7, { eliminate_switch: 2, eliminate });
  const course = { teams: teamsOf(24, 1), rounds: [] as Course['rounds'], seed: 1 };
  play(match, course, [[1], [1], [1], [1], [1], [1]]);
  const next = drawSeats(match, course);
  expect(next.flatMap(({ uids }) => uids).sort()).toEqual(course.rounds[0].seats.flatMap(({ uids }) => uids).sort());
  expect(next[0].uids).not.toEqual(course.rounds[0].seats[0].uids);
  // Each call starts from 24 players again, and round 4 has no rule, so all of them stay.
  expect([1, 2, 3, 4].map((round) => playersAfter(match, round, 24))).toEqual([12, 12, 12, 24]);
});

test('who comes late plays in the next round, and nobody goes for that', () => {
  const match = matchOf(7, { eliminate_switch: 2, eliminate: [{ round: 1, percent: 50 }] });
  const course = { teams: teamsOf(8, 1), rounds: [], seed: 1 } as unknown as Course;
  play(match, course, [[1], [1]]);
  // The first eight keep their numbers, so the round played still counts for them, while the ninth
  // has no seat in it.
  course.teams = teamsOf(9, 1);
  eliminate(match, course);
  const left = course.teams.filter(({ out }) => !out);
  // Half of the eight who played, plus the one who came late.
  expect(left).toHaveLength(5);
  expect(left).toContain(course.teams[8]);
});

// With 13 players, half would leave 6.5, and 8 is nearer to that than 4. With 12 players, 20 %
// leaves 9.6, which also goes to 8.
test.each([
  [50, 4, 4],
  [50, 13, 8],
  [20, 8, 8], // a whole table would be half of them
  [20, 12, 8],
  [80, 24, 4],
])(
  'after %d %% of %d single players are eliminated, %d go on: the nearest number that fills tables',
  (percent, players, left) => {
    const match = matchOf(7, { eliminate_switch: 2, eliminate: [{ round: 1, percent }] });
    expect(playersAfter(match, 1, players)).toBe(left);
  },
);
