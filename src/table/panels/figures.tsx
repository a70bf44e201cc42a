import type { ReactNode } from 'react';
import { formatReal } from '../../common/format.ts';
import { colorOf, figuresOf, textOf, titles, type Values } from '../../models/formats.ts';
import type { PBLiveMatchGame, PBLiveMatchRound, PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import type { GameModel } from '../model/game_model.ts';

type Team = PBLiveMatchTeamData;
type Round = PBLiveMatchRound;

// The table's messages have names of their own for what counts.

const totalOfTeam = (team: Team): Values => ({
  field_points: team.totalFieldPoints,
  avg_points: team.avgPoints,
  score: team.totalScore,
  diff_score: team.totalDiffScore,
  wins: team.totalWins,
  draws: team.totalDraws,
  lvups: team.totalLvups,
  vs_score: team.totalVsScore,
});

export const roundOf = (round: Round): Values => ({
  field_points: round.fieldPoints,
  avg_points: round.avgPoints,
  score: round.score,
  diff_score: round.diffScore,
  result: round.result,
  lvups: round.lvups,
  vs_score: round.newVsScore,
});

/** What a team has reached in all rounds, as far as it is known. */
export const totalFigures = (model: GameModel, place: 'table' | 'poster', team: Team) =>
  figuresOf(model.match, 'total', place)
    .map((figure) => ({ title: `总${titles[figure]}`, text: textOf(model, figure, totalOfTeam(team)) }))
    .filter(({ text }) => text);

/** One thing that teams are compared by. The golden one decides first. */
export type RankFigure = { title: string; of: (team: Team) => string; isGold: boolean };

export const rankFigures = ({ match }: GameModel): RankFigure[] =>
  figuresOf(match, 'total', 'ranking').map((figure, i) => ({
    title: figure === 'avg_points' ? titles[figure] : `总${titles[figure]}`,
    of: (team) => {
      if (figure === 'field_points') return formatReal(team.totalFieldPoints);
      if (figure === 'score') return String(rounded(team.totalScore));
      return textOf(match, figure, totalOfTeam(team));
    },
    isGold: i === 0 && (figure !== 'diff_score' || match.isFourPersonTeamMatch),
  }));

/** Halves go away from zero. */
export const rounded = (value: number) => Math.sign(value) * Math.round(Math.abs(value));

/** What counts in a round of this match, in order. `points` writes match points and scores. */
export const roundFigures = (model: GameModel, points: (value: number) => string) =>
  figuresOf(model.match, 'round', 'table').map((figure) => ({
    title: titles[figure],
    of: (round: Round): ReactNode => {
      const values = roundOf(round);
      // With a bye, nothing has been played that could be compared.
      if (round.result === 0 && (figure === 'field_points' || figure === 'avg_points')) return '--';
      const text = textOf(model, figure, values);
      if (!text) return '';
      if (figure === 'field_points' || figure === 'score') return points(values[figure] ?? 0);
      return figure === 'result' ? <span style={{ color: colorOf(figure, values) }}>{text}</span> : text;
    },
  }));

/** The levels won in a deal, by room: four-person teams play it in two. "-" stands for a room that hasn't played it yet. */
export function levelsOf(deal: PBLiveMatchGame | undefined, { isFourTeamMatch }: GameModel): (number | string)[] {
  if (!deal) return isFourTeamMatch() ? ['-', '-'] : ['-'];
  const { lvupOpen, lvupClose, finishedUidOpen: open, finishedUidClose: close } = deal;
  if (!isFourTeamMatch()) return [lvupOpen];
  const inRoom = (levels: number, order: number[], elsewhere: number[]) =>
    levels || order.length || !elsewhere.length ? levels : '-';
  return [inRoom(lvupOpen, open, close), inRoom(lvupClose, close, open)];
}
