import { type UIEvent, useRef, useState } from 'react';
import { formatPercentage, formatReal, formatSmartTruncatedDecimal as smart } from '../../common/format.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { PBLiveMatchTeamData } from '../../net/generated/messages.ts';
import type { GameModel } from '../game/game_model.ts';
import type { GdGame } from '../game/gd_game.tsx';

type Team = PBLiveMatchTeamData;

/** A page of the ranking that an open list has asked for. */
export class UpdateRoomRankEvent {
  constructor(readonly rankList: Team[]) {}
}

/**
 * The ranking, page by page: a list that is scrolled to its end asks for the next one. Past the last page the server says
 * nothing, so nothing more is asked for.
 */
export function useRanking(game: GdGame, first?: Team[]) {
  const [pages, setPages] = useState(first ? [first] : []);
  const asked = useRef(pages.length);
  const isWaiting = useRef(false);
  useKtEvent(UpdateRoomRankEvent, ({ rankList }) => {
    isWaiting.current = false;
    setPages((known) => [...known, rankList]);
  });
  const askForNext = () => {
    isWaiting.current = true;
    asked.current++;
    game.sendGetRank(asked.current, '1');
  };
  const onScroll = ({ currentTarget: { scrollTop, clientHeight, scrollHeight } }: UIEvent) => {
    if (scrollTop + clientHeight >= scrollHeight - 1 && !isWaiting.current) askForNext();
  };
  return { pages, askForNext, onScroll };
}

/** One thing that teams are compared by. The golden one decides first. */
export type RankFigure = { title: string; of: (team: Team) => string; isGold?: boolean };

export function rankFigures(model: GameModel): RankFigure[] {
  const fieldPoints = { title: '总场分', of: (team: Team) => formatReal(team.totalFieldPoints), isGold: true };
  const rate = { title: '平均得分率', of: (team: Team) => formatPercentage(team.avgPoints) };
  const score = { title: '总积分', of: (team: Team) => String(rounded(team.totalScore)), isGold: true };
  const difference = { title: '总级差分', of: (team: Team) => smart(team.totalDiffScore) };
  const wins = { title: '总胜轮数', of: (team: Team) => smart(team.totalWins) };
  const draws = { title: '总平轮数', of: (team: Team) => smart(team.totalDraws) };
  const levelUps = { title: '总升级数', of: (team: Team) => smart(team.totalLvups) };
  const opponents = { title: '总对手分', of: (team: Team) => smart(team.totalVsScore) };

  if (model.isFourTeamMatch()) return [{ ...difference, isGold: true }, wins, draws, levelUps, opponents];
  if (model.mMatchType < 7) return [fieldPoints, rate, wins, draws, levelUps];
  return [...(model.match.isOverA ? [] : [score]), difference, wins, levelUps, opponents];
}

/** Halves go away from zero. */
export const rounded = (value: number) => Math.sign(value) * Math.round(Math.abs(value));
