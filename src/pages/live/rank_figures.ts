/*
 * Chooses the figures by which the teams of a match are ranked, each as a title and a function
 * that turns a team's `MatchRankData` into text. The figures that several kinds of match share are
 * constants, and `rankFigures` puts them in order by game type, points and `isOverA`.
 */
import { GameType } from '../../common/enums.ts';
import {
  formatPercentage,
  formatSignedSmartDecimal,
  formatSmartTruncatedDecimal as smart,
} from '../../common/format.ts';
import type { MatchRankData } from '../../models/rankings.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

type Figure = { title: string; of: (team: MatchRankData) => string };

const score: Figure = { title: '总积分', of: (team) => smart(team.total_score) };
const difference: Figure = { title: '总级差分', of: (team) => smart(team.total_diff_score) };
const rate: Figure = { title: '平均得分率', of: (team) => formatPercentage(team.avg_points) };
const wins: Figure = { title: '总胜轮数', of: (team) => smart(team.total_wins) };
const draws: Figure = { title: '总平轮次', of: (team) => smart(team.total_draws) };
const levelUps: Figure = { title: '总升级数', of: (team) => smart(team.total_lvups) };
const opponents: Figure = { title: '总对手分', of: (team) => smart(team.total_vs_score) };

/** What the teams of a match are compared by: first the main score, then all that decides where it is equal. */
export function rankFigures({ gameType, countsPoints, isOverA }: MatchDetailsProvider): [Figure, ...Figure[]] {
  // The order of each list matters, since a later figure decides where the earlier ones are equal.
  // Every branch returns at least one, as the return type demands.
  switch (gameType) {
    case 1:
      return [
        { title: '总场分', of: (team) => smart(team.total_field_points) },
        ...[rate, wins, draws, levelUps, opponents],
      ];
    case 2:
      return [rate, wins, draws, levelUps, opponents];
    case 3:
    case 4:
      return [difference, wins, draws, levelUps, opponents];
    case GameType.fourPersonIndividual:
      if (countsPoints) return [{ title: '积分', of: (team) => formatSignedSmartDecimal(team.total_score) }];
      // The copy changes the title for a match of one round and leaves the shared constant as it
      // is for the other kinds.
      return [{ ...levelUps, title: '升级数' }];
    default:
      // Double teams with `isOverA` are compared by the difference first and get no total score.
      // The other kinds that end up here have the score in front.
      return isOverA && gameType === GameType.doubleTeams
        ? [difference, wins, levelUps, opponents]
        : [score, difference, wins, levelUps, opponents];
  }
}
