import { type Code, GameType, LevelCardType, MagicCardValue } from '../common/enums.ts';
import { formatPercentage, formatSignedSmartDecimal, formatSmartTruncatedDecimal as smart } from '../common/format.ts';
import type { MatchHandRecordsV2Data } from './hands.ts';
import type { MatchLogRankData } from './rankings.ts';

/** One thing that counts in a match, with how it reads for a team or a round. Some need the room of two. */
export type Figure<Row> = {
  title: string;
  of: (row: Row) => string;
  colorOf?: (row: Row) => string;
  isWide?: boolean;
};
/** What a team has won, and in one round of it. The card table tells the same of a match that isn't over yet. */
export type TeamTotals = Omit<MatchLogRankData, 'rank' | 'teamid' | 'groups' | 'state'>;
export type RoundResult = Omit<MatchHandRecordsV2Data, 'games'>;
type Total = Figure<TeamTotals>;
type RoundFigure = Figure<RoundResult>;

/** `MatchRules` knows them. */
type Rules = {
  gameType: Code;
  perOverOption: string | null;
  isFixedTeammates: boolean;
  isPerRoundOver: boolean;
  isOverA: boolean;
};

type Format = {
  gameTypes: number[];
  /** What the people of a team are to each other. */
  members: '队友' | '选手';
  /** What the standings show of a team. */
  totals: (match: Rules) => Total[];
  /** What a round has brought it. */
  rounds: (match: Rules) => RoundFigure[];
  /** Both as they stand on the picture of a result that players send to friends. */
  poster: { totals: Total[]; rounds: (match: Rules & { levelCardType: Code }) => RoundFigure[] };
};

const score: Total = { title: '积分', of: (team) => smart(team.total_score) };
const signedScore: Total = { title: '积分', of: (team) => formatSignedSmartDecimal(team.total_score) };
const fieldPoints: Total = { title: '场分', of: (team) => smart(team.total_field_points) };
const rate: Total = { title: '平均得分率', of: (team) => formatPercentage(team.avg_points), isWide: true };
const difference: Total = { title: '级差分', of: (team) => smart(team.total_diff_score) };
const wins: Total = { title: '胜轮数', of: (team) => String(team.total_wins ?? 0) };
const draws: Total = { title: '平轮数', of: (team) => String(team.total_draws ?? 0) };
const levelUps: Total = { title: '升级数', of: (team) => String(team.total_lvups ?? 0) };
const opponents: Total = { title: '对手分', of: (team) => smart(team.total_vs_score) };
const finalLevel = ({ perOverOption }: Rules): Total => ({
  title: '最终级数',
  of: (team) => MagicCardValue.getFinalLevelName(perOverOption, team.total_lvups ?? 0),
});

/** Of one round, the same things come under other keys. */
const round = {
  score: { title: score.title, of: (one) => smart(one.score) },
  fieldPoints: { title: fieldPoints.title, of: (one) => smart(one.field_points) },
  rate: { title: rate.title, of: (one) => formatPercentage(one.avg_points) },
  difference: { title: difference.title, of: (one) => smart(one.diff_score) },
  outcome: {
    title: '胜负',
    of: ({ result }) => ({ 1: '胜', 2: '平', '-1': '负' })[result ?? 0] ?? '--',
    colorOf: ({ result }) => ({ 1: 'var(--gold)', '-1': '#b42a2a' })[result ?? 0] ?? '#9bb3fa',
  },
  levelUps: { title: levelUps.title, of: (one) => String(one.lvups ?? 0) },
  opponents: { title: opponents.title, of: (one) => smart(one.vs_score) },
} satisfies Record<string, RoundFigure>;
const roundLevel = ({ perOverOption }: Rules): RoundFigure => ({
  title: '最终级数',
  of: ({ lvups }) => MagicCardValue.getFinalLevelName(perOverOption, lvups ?? 0),
});

/** On the dark green of the poster. */
const posterOutcome: RoundFigure = {
  ...round.outcome,
  colorOf: ({ result }) => ({ 1: 'var(--gold)', '-1': '#cb4545' })[result ?? 0] ?? '#cddefd',
};

const posterOfPoints: Format['poster'] = {
  totals: [score, difference, wins, levelUps],
  rounds: (match) => [
    ...[round.score, round.difference, posterOutcome],
    ...(match.levelCardType === LevelCardType.levelUp && !match.isOverA ? [roundLevel(match)] : []),
    ...[round.levelUps, round.opponents],
  ],
};

/** All ways to hold a match, in the order in which people find them in their records. */
export const formats: Format[] = [
  {
    gameTypes: [GameType.fourPersonIndividual],
    members: '队友',
    totals: (match) => [
      match.isFixedTeammates ? levelUps : signedScore,
      ...(match.isPerRoundOver ? [finalLevel(match)] : []),
    ],
    rounds: () => [], // there is only one
    poster: { totals: [], rounds: () => [] }, // and its deals stand there
  },
  {
    gameTypes: [GameType.singlePlayerPoints],
    members: '选手',
    totals: () => [score, difference, wins, levelUps],
    rounds: () => [round.score, round.difference, round.outcome, round.levelUps, round.opponents],
    poster: posterOfPoints,
  },
  {
    gameTypes: [1, 2],
    members: '队友',
    totals: () => [fieldPoints, rate, wins, levelUps],
    rounds: () => [round.fieldPoints, round.rate, round.outcome, round.levelUps],
    poster: {
      totals: [fieldPoints, rate, wins, levelUps],
      rounds: () => [round.fieldPoints, round.rate, posterOutcome, round.levelUps, round.opponents],
    },
  },
  {
    gameTypes: [GameType.doubleTeams],
    members: '队友',
    totals: ({ isOverA }) => (isOverA ? [difference, wins, levelUps, opponents] : [score, difference, wins, levelUps]),
    rounds: ({ isOverA }) => [
      ...(isOverA ? [] : [round.score]),
      ...[round.difference, round.outcome, round.levelUps, round.opponents],
    ],
    poster: posterOfPoints,
  },
  {
    gameTypes: [3, 4],
    members: '选手',
    totals: () => [difference, wins, draws, levelUps],
    rounds: () => [round.difference, round.outcome, round.levelUps, round.opponents],
    poster: {
      totals: [difference, wins, levelUps, opponents],
      rounds: () => [round.difference, posterOutcome, round.levelUps, round.opponents],
    },
  },
];

export const formatOf = (gameType: Code): Format | undefined =>
  formats.find(({ gameTypes }) => gameTypes.includes(gameType ?? 0));

/** Matches under the names of their formats. One of an unknown kind isn't shown. */
export const byFormat = <M>(matches: readonly M[], gameTypeOf: (match: M) => Code) =>
  formats.flatMap((format) => {
    const own = matches.filter((match) => formatOf(gameTypeOf(match)) === format);
    const { gameTypes } = format;
    return own.length ? { gameTypes, title: GameType.getName(gameTypes[0]), matches: own } : [];
  });
