import { type Code, GameType, LevelCardType, MagicCardValue } from '../common/enums.ts';
import { formatPercentage, formatSignedSmartDecimal, formatSmartTruncatedDecimal } from '../common/format.ts';
import type { MatchRankData } from './rankings.ts';

/** All that can count in a match, under the names that the server gives it in a round. */
export const titles = {
  field_points: '场分',
  avg_points: '平均得分率',
  score: '积分',
  diff_score: '级差分',
  result: '胜负',
  wins: '胜轮数',
  draws: '平轮数',
  final_level: '最终级数',
  lvups: '升级数',
  vs_score: '对手分',
};
export type Figure = keyof typeof titles;

/**
 * Where figures are shown: on the page of a match, in the referee's ranking, in the ranking and in the results at the
 * card table, in the records of past matches, and on the poster of a result.
 */
type Place = 'live' | 'referee' | 'ranking' | 'table' | 'records' | 'poster';
const all: Place[] = ['live', 'referee', 'ranking', 'table', 'records', 'poster'];
const ranks: Place[] = ['live', 'referee', 'ranking'];
const past: Place[] = ['records', 'poster'];

/** What counts, in the order in which it is shown, and the places that show it. */
type Columns = { [figure in Figure]?: Place[] };
type Figures = { total: Columns; round: Columns };

const pairs: Figures = {
  total: { field_points: all, avg_points: all, wins: all, draws: ranks, lvups: all, vs_score: ['live', 'referee'] },
  round: { field_points: all, avg_points: all, result: all, lvups: all, vs_score: ['poster'] },
};
const points: Figures = {
  total: { score: all, diff_score: all, wins: all, draws: ['referee'], lvups: all, vs_score: ranks },
  round: { score: all, diff_score: all, result: all, final_level: ['table', 'poster'], lvups: all, vs_score: past },
};

type Format = Figures & {
  gameTypes: number[];
  /** Only matches with this rule have this row. */
  when?: 'isFixedTeammates' | 'isOverA';
  /** Only these places have this row. */
  at?: Place[];
};

/** What counts in a whole match of each format, and in one of its rounds. The first row that fits is taken. */
const formats: Format[] = [
  {
    gameTypes: [GameType.doubleImps],
    at: ['live'],
    total: { avg_points: all, wins: all, draws: all, lvups: all, vs_score: all },
    round: { avg_points: all, result: all, lvups: all },
  },
  { gameTypes: [GameType.doubleMatchPoints, GameType.doubleImps], ...pairs },
  {
    gameTypes: [GameType.fourPersonSwiss, GameType.fourPersonRoundRobin],
    total: { diff_score: all, wins: all, draws: [...ranks, 'records'], lvups: all, vs_score: [...ranks, 'poster'] },
    round: { diff_score: all, result: all, lvups: all, vs_score: past },
  },
  // Over the ace only teams are compared by their levels alone. The panels at the table do so with everybody.
  { gameTypes: [GameType.singlePlayerPoints], at: ['live', 'referee', 'records'], ...points },
  {
    gameTypes: [GameType.singlePlayerPoints, GameType.doubleTeams],
    when: 'isOverA',
    total: { score: ['poster'], diff_score: all, wins: all, lvups: all, vs_score: [...ranks, 'records'] },
    round: { score: ['poster'], diff_score: all, result: all, lvups: all, vs_score: past },
  },
  { gameTypes: [GameType.singlePlayerPoints, GameType.doubleTeams], ...points },
  // Four people alone have panels of their own at the table. Where the general ones come up, they look like this.
  { gameTypes: [GameType.fourPersonIndividual], at: ['ranking'], ...pairs },
  { gameTypes: [GameType.fourPersonIndividual], at: ['table'], ...points },
  {
    gameTypes: [GameType.fourPersonIndividual],
    when: 'isFixedTeammates',
    total: { diff_score: ['referee'], lvups: ['live', 'referee', 'records'], final_level: ['referee', 'records'] },
    round: { lvups: ['live'] },
  },
  {
    gameTypes: [GameType.fourPersonIndividual],
    total: { lvups: ['referee'], score: ['live', 'referee', 'records'], final_level: ['records'] },
    round: { score: ['live'] },
  },
];

/** `MatchRules` knows them. Records don't tell how the level cards were chosen. */
type Rules = {
  gameType: Code;
  levelCardType?: Code;
  isFixedTeammates: boolean;
  isPerRoundOver: boolean;
  isOverA: boolean;
};

/** What a place shows of a whole match or of a round, in order. Of an unknown format that is nothing. */
export function figuresOf(match: Rules, part: 'total' | 'round', place: Place): Figure[] {
  const format = formats.find(
    ({ gameTypes, when, at }) =>
      gameTypes.includes(match.gameType ?? 0) && (!when || match[when]) && (!at || at.includes(place)),
  );
  // A match ends with a level that is passed, and a round has one where the level cards rise.
  const hasFinalLevel = part === 'total' ? match.isPerRoundOver : match.levelCardType === LevelCardType.levelUp;
  const columns = Object.entries(format?.[part] ?? {}) as [Figure, Place[]][];
  return columns.flatMap(([figure, places]) =>
    places.includes(place) && (hasFinalLevel || figure !== 'final_level') ? figure : [],
  );
}

/** What a team has reached in a round, as the server tells it, or in all rounds together. */
export type Values = { [figure in Exclude<Figure, 'final_level'>]?: Code };

export const totalOf = (team: Omit<MatchRankData, 'rank' | 'teamid' | 'groups' | 'state'>): Values => ({
  field_points: team.total_field_points,
  avg_points: team.avg_points,
  score: team.total_score,
  diff_score: team.total_diff_score,
  wins: team.total_wins,
  draws: team.total_draws,
  lvups: team.total_lvups,
  vs_score: team.total_vs_score,
});

type Writing = { perOverOption: string | null; countsPoints?: boolean };

/** A figure as people read it; nothing for one that isn't known (NaN). Points that players win from each other have a sign. */
export function textOf(match: Writing, figure: Figure, values: Values): string {
  if (figure !== 'final_level' && Number.isNaN(values[figure])) return '';
  if (figure === 'final_level') return MagicCardValue.getFinalLevelName(match.perOverOption, values.lvups ?? 0);
  if (figure === 'avg_points') return formatPercentage(values.avg_points);
  if (figure === 'result') return { 1: '胜', 2: '平', '-1': '负' }[values.result ?? 0] ?? '--';
  const write = figure === 'score' && match.countsPoints ? formatSignedSmartDecimal : formatSmartTruncatedDecimal;
  return write(values[figure]);
}

/** A round that was won or lost has a colour. */
export const colorOf = (figure: Figure, { result }: Values): string | undefined =>
  figure === 'result' ? { 1: 'var(--gold)', '-1': 'var(--lost)' }[result ?? 0] : undefined;

/** In the order in which people find them in their records. */
const sections: number[][] = [
  [GameType.fourPersonIndividual],
  [GameType.singlePlayerPoints],
  [GameType.doubleMatchPoints, GameType.doubleImps],
  [GameType.doubleTeams],
  [GameType.fourPersonSwiss, GameType.fourPersonRoundRobin],
];

/** Matches under the names of their formats. One of an unknown kind isn't shown. */
export const byFormat = <M>(matches: readonly M[], gameTypeOf: (match: M) => Code) =>
  sections.flatMap((gameTypes) => {
    const own = matches.filter((match) => gameTypes.includes(gameTypeOf(match) ?? 0));
    return own.length ? { gameTypes, title: GameType.getName(gameTypes[0]), matches: own } : [];
  });
