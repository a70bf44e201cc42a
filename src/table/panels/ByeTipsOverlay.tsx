import { noLimit } from '../../common/enums.ts';
import type { PBTableInfoGuandan } from '../../net/generated/messages.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { WaitingFrame } from './WaitingFrame.tsx';

/** The own side has no opponents in this round. */
export function ByeTipsOverlay({ game, data }: { game: GdGame; data: PBTableInfoGuandan }) {
  const { totalRoundNum, gamesPerRound } = data;
  const rounds = game.gameModel.convertToChineseNumbers(totalRoundNum);
  const deals = gamesPerRound === noLimit ? '不限副数' : `${gamesPerRound} 副`;
  return <WaitingFrame game={game} rules={`共 ${rounds} 轮 ${deals}`} title="本轮轮空,请等待" />;
}
