/*
 * Builds the columns of a round, each a title with a function that reads its value from one round.
 * roundFigures defines the candidates first and then picks and orders them by the kind of match.
 * The caller decides how points and scores are written.
 */
import type { ReactNode } from 'react';
import { GameType, LevelCardType } from '../../common/enums.ts';
import { formatPercentage, formatSmartTruncatedDecimal as smart } from '../../common/format.ts';
import type { PBLiveMatchRound } from '../../net/generated/messages.ts';
import type { GameModel } from '../game/game_model.ts';

type Round = PBLiveMatchRound;
export type RoundFigure = { title: string; of: (round: Round) => ReactNode };

/** What counts in a round of this match, in order. `points` writes match points and scores. */
export function roundFigures(model: GameModel, points: (value: number) => string): RoundFigure[] {
  // A result of 0 means not played: points and rate then read '--' instead of a misleading zero.
  const isPlayed = ({ result }: Round) => result !== 0;
  const fieldPoints = { title: '场分', of: (round: Round) => (isPlayed(round) ? points(round.fieldPoints) : '--') };
  const rate = {
    title: '平均得分率',
    of: (round: Round) => (isPlayed(round) ? formatPercentage(round.avgPoints) : '--'),
  };
  const score = { title: '积分', of: (round: Round) => points(round.score) };
  const difference = { title: '级差分', of: (round: Round) => smart(round.diffScore) };
  const outcome = { title: '胜负', of: ({ result }: Round) => outcomes[result] ?? '--' };
  const level = { title: '最终级数', of: (round: Round) => model.levelStr(round.lvups) };
  const levelUps = { title: '升级数', of: (round: Round) => round.lvups };

  const { mMatchType, levelCardType } = model;
  if (GameType.isDuplicatePair(mMatchType)) return [fieldPoints, rate, outcome, levelUps];
  // Comes before the last return, so such a match shows no final level even when its level cards
  // would ask for one.
  if (model.isFourTeamMatch() || model.match.isOverA) return [difference, outcome, levelUps];
  return [score, difference, outcome, ...(levelCardType === LevelCardType.levelUp ? [level] : []), levelUps];
}

/**
 * A result without an entry, such as 0, falls back to '--' in the outcome column.
 */
const outcomes: Record<number, ReactNode> = {
  1: <span style={{ color: 'var(--gold)' }}>胜</span>,
  2: '平',
  '-1': <span style={{ color: '#b42a2a' }}>负</span>,
};
