/*
 * Builds the waiting screen for a bye: a rules line with the number of rounds and the deals in
 * each, handed to WaitingFrame with a fixed title.
 */
import { noLimit } from '../../common/enums.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { WaitingFrame } from './WaitingFrame.tsx';

/** The own side has no opponents in this round. */
export function ByeTipsOverlay({ game }: { game: GdGame }) {
  const { mTotalRound, mPerRound, convertToChineseNumbers } = game.gameModel;
  // noLimit is a marker and not a count, so it is put into words.
  const deals = mPerRound === noLimit ? '不限副数' : `${mPerRound} 副`;
  const rules = `共 ${convertToChineseNumbers(mTotalRound)} 轮 ${deals}`;
  return <WaitingFrame game={game} rules={rules} title="本轮轮空,请等待" />;
}
