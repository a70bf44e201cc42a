import { DirectionType, GameType } from '../../common/enums.ts';
import { colorOf, type Figure, figuresOf, textOf, titles, totalOf, type Values } from '../../models/formats.ts';
import type { MatchRankData } from '../../models/rankings.ts';
import type { MatchRoundListItemData, Team, VsTeam } from '../../models/rounds.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

/** What the teams of a match are compared by: first the main score, then all that decides where it is equal. */
export function rankFigures(match: MatchDetailsProvider) {
  const isOneRound = match.gameType === GameType.fourPersonIndividual;
  const ownTitles: { [figure in Figure]?: string } = { avg_points: titles.avg_points, draws: '总平轮次' };
  return figuresOf(match, 'total', 'live').map((figure) => ({
    title: isOneRound ? titles[figure] : (ownTitles[figure] ?? `总${titles[figure]}`),
    of: (team: MatchRankData) => textOf(match, figure, totalOf(team)),
  }));
}

/** What a round has brought a team: the score against its opponent, and all that counts in this match. */
export function roundFigures(match: MatchDetailsProvider, { team, vs_team }: MatchRoundListItemData) {
  // The list holds one room, the one in which these members sit.
  const room = DirectionType.isOpenRoom(team?.groups?.[0]?.sid_real) ? 'open' : 'close';
  const valuesOf = (side: Team | VsTeam | null): Values => {
    const { lvups, result } = (match.isFourPersonTeamMatch ? side?.round?.[room] : side?.round) ?? {};
    return { ...side?.round, lvups, result };
  };
  const own = valuesOf(team);
  const main = match.countsPoints ? 'score' : 'lvups';
  return {
    title: titles[main],
    score: `${textOf(match, main, own)} : ${textOf(match, main, valuesOf(vs_team))}`,
    figures: figuresOf(match, 'round', 'live').map((figure) => ({
      title: titles[figure],
      value: textOf(match, figure, own),
      color: colorOf(figure, own),
    })),
  };
}
