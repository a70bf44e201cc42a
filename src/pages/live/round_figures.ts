/*
 * Turns one round of a team into the texts of its row: a headline score against the opponent and
 * the figures that count for this kind of match. `roundFigures` first settles the room and the
 * formats, then prepares the possible figures and picks from them by game type.
 */
import { DirectionType, GameType } from '../../common/enums.ts';
import {
  formatPercentage,
  formatSignedSmartDecimal,
  formatSmartTruncatedDecimal as smart,
} from '../../common/format.ts';
import type { MatchRoundListItemData, Team, VsTeam } from '../../models/rounds.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

export type RoundFigure = { title: string; value: string; color?: string };

/** What a round has brought a team: the score against its opponent, and all that counts in this match. */
export function roundFigures(match: MatchDetailsProvider, { team, vs_team }: MatchRoundListItemData) {
  const { gameType, isFourPersonTeamMatch, isOverA } = match;
  // The list holds one room, the one in which these members sit.
  const room = DirectionType.isOpenRoom(team?.groups?.[0]?.sid_real) ? 'open' : 'close';
  // A team of four has results for each room, other teams have them on the round itself. Level-ups
  // and the outcome go through here, but the points below are read from the whole round.
  const inRoom = (side: Team | VsTeam | null) => (isFourPersonTeamMatch ? side?.round?.[room] : side?.round);
  // A missing side counts as 0, so a round without an opponent can read "3 : 0".
  const levels = (side: Team | VsTeam | null) => inRoom(side)?.lvups ?? 0;
  const format = match.countsPoints ? formatSignedSmartDecimal : smart;
  const points = (side: Team | VsTeam | null) => format(side?.round?.score);

  const round = team?.round;
  const score = { title: '积分', value: points(team) };
  const difference = { title: '级差分', value: smart(round?.diff_score) };
  const rate = { title: '平均得分率', value: formatPercentage(round?.avg_points) };
  // A missing result becomes 0, which has no entry in `outcomes`, and so shows "--".
  const outcome = { title: '胜负', ...(outcomes[inRoom(team)?.result ?? 0] ?? { value: '--' }) };
  const levelUps = { title: '升级数', value: String(levels(team)) };
  const figures = (): RoundFigure[] => {
    if (gameType === 1) return [{ title: '场分', value: smart(round?.field_points) }, rate, outcome, levelUps];
    if (gameType === 2) return [rate, outcome, levelUps];
    if (gameType === GameType.fourPersonIndividual) return [match.countsPoints ? score : levelUps];
    if (isFourPersonTeamMatch || (gameType === GameType.doubleTeams && isOverA)) return [difference, outcome, levelUps];
    return [score, difference, outcome, levelUps];
  };
  // Title and values hang on the same condition and must change together, or the headline would
  // name one figure and show the other.
  const { title } = match.countsPoints ? score : levelUps;
  const of = match.countsPoints ? points : levels;
  return { title, score: `${of(team)} : ${of(vs_team)}`, figures: figures() };
}

/**
 * The key -1 needs its quotes as a property name. Looking up the number -1 finds it all the same,
 * because keys are strings.
 */
const outcomes: Record<number, { value: string; color?: string }> = {
  1: { value: '胜', color: 'var(--gold)' },
  2: { value: '平' },
  '-1': { value: '负', color: '#b42a2a' },
};
