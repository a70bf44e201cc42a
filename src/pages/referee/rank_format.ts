import { GameType, MagicCardValue, PerRoundMode } from '../../common/enums.ts';
import { formatPercentage, formatSmartTruncatedDecimal as smart } from '../../common/format.ts';
import type { RefereeMatchRankData } from '../../models/rankings.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

const titles = {
  score: '总积分',
  fieldPoints: '总场分',
  difference: '总级差分',
  rate: '总平均得分率',
  wins: '总胜轮数',
  draws: '总平轮次',
  levelUps: '总升级数',
  opponents: '总对手分',
  finalLevel: '最终级数',
};
type Figure = keyof typeof titles;

/** How a team stands, in the whole match or in one of its rounds. */
type RankRoundData = { place: number } & Partial<Record<Figure, string>>;

type Format = Pick<MatchDetailsProvider, 'gameType' | 'perRoundMode' | 'isFixedTeammates'>;

/** What decides in a match: first the main figure, which is its column, then those that decide where it is equal. */
export function getRankFormatByGameType({ gameType, perRoundMode, isFixedTeammates }: Format): Figure[] {
  switch (gameType) {
    case 1:
    case 2:
      return ['fieldPoints', 'rate', 'wins', 'draws', 'levelUps', 'opponents'];
    case 3:
    case 4:
      return ['difference', 'wins', 'draws', 'levelUps', 'opponents'];
    case GameType.fourPersonIndividual:
      if (!isFixedTeammates) return ['levelUps', 'score'];
      return perRoundMode === PerRoundMode.perRoundOver
        ? ['difference', 'levelUps', 'finalLevel']
        : ['difference', 'levelUps'];
    case GameType.singlePlayerPoints:
      return ['score', 'difference', 'wins', 'draws', 'levelUps', 'opponents'];
    case GameType.doubleTeams:
      return perRoundMode === PerRoundMode.overA
        ? ['difference', 'wins', 'levelUps', 'opponents']
        : ['score', 'difference', 'wins', 'draws', 'levelUps', 'opponents'];
    default:
      return [];
  }
}

/** What of it is known: rounds that were won or drawn can't be counted in a single one. */
export const shownFigures = (format: Figure[], data: RankRoundData) =>
  format.flatMap((figure) => {
    const value = data[figure];
    return value === undefined ? [] : [{ title: titles[figure], value }];
  });

export const mainTitle = ([main]: Figure[]): string | undefined => titles[main];

export const totalRank = (team: RefereeMatchRankData, perOverOption: string | null): RankRoundData => ({
  place: team.rank ?? 0,
  score: smart(team.total_score),
  fieldPoints: smart(team.total_field_points),
  difference: smart(team.total_diff_score),
  rate: formatPercentage(team.avg_points),
  wins: smart(team.total_wins),
  draws: smart(team.total_draws),
  levelUps: smart(team.total_lvups),
  opponents: smart(team.total_vs_score),
  finalLevel: MagicCardValue.getFinalLevelName(perOverOption, team.total_lvups ?? 0),
});

export const roundRank = ({ round }: RefereeMatchRankData): RankRoundData => ({
  place: round?.round_rank ?? 0,
  score: smart(round?.score),
  fieldPoints: smart(round?.field_points),
  difference: smart(round?.diff_score),
  rate: formatPercentage(round?.avg_points),
  levelUps: smart(round?.lvups),
  opponents: smart(round?.new_vs_score),
  finalLevel: '0',
});
