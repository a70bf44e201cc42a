import { type Figure, figuresOf, textOf, titles, totalOf } from '../../models/formats.ts';
import type { RefereeMatchRankData } from '../../models/rankings.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

const ownTitles: { [figure in Figure]?: string } = { draws: '总平轮次', final_level: titles.final_level };

/** What decides in a match: first the main figure, which is its column, then those that decide where it is equal. */
export const getRankFormatByGameType = (match: MatchDetailsProvider) =>
  figuresOf(match, 'total', 'referee').map((figure) => ({
    figure,
    title: ownTitles[figure] ?? `总${titles[figure]}`,
  }));

/** The place of a team in the whole match, or in the round that was asked for. */
export const placeOf = ({ rank, round }: RefereeMatchRankData, isTotal: boolean) =>
  isTotal ? rank : (round?.round_rank ?? null);

/** The figures that have brought it there. A single round has no number of rounds that were won or drawn. */
export function shownFigures(match: MatchDetailsProvider, team: RefereeMatchRankData, isTotal: boolean) {
  const { perOverOption } = match;
  const { round } = team;
  const values = isTotal ? totalOf(team) : { ...round, vs_score: round?.new_vs_score };
  return getRankFormatByGameType(match)
    .filter(({ figure }) => isTotal || (figure !== 'wins' && figure !== 'draws'))
    .map(({ figure, title }) => ({
      title,
      value: figure === 'final_level' && !isTotal ? '0' : textOf({ perOverOption }, figure, values),
    }));
}
