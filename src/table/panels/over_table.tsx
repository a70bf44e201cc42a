/*
 * Turns the name of a panel into its content for the current game. The content is made anew on
 * each call, so it is given the results that the model holds at that moment.
 */
import type { ReactNode } from 'react';
import type { GdGame } from '../game/gd_game.tsx';
import type { Panel } from '../model/panel_for.ts';
import { ByeTipsOverlay } from './ByeTipsOverlay.tsx';
import { FristGameStartOverlay } from './FristGameStartOverlay.tsx';
import { GameResultGachaLookOverlay, GameResultGachaOverlay } from './GameResultGachaOverlay.tsx';
import { GameResultOverlay } from './GameResultOverlay.tsx';
import { GameRoundResultOverlay } from './GameRoundResultOverlay.tsx';
import { OutTipsViewOverlay } from './OutTipsViewOverlay.tsx';
import { PairSettlementOverlay } from './PairSettlementOverlay.tsx';

/**
 * The mapped type demands an entry for every Panel, so a new one without content here doesn't
 * compile.
 */
const contents: { [P in Panel]: (game: GdGame) => ReactNode } = {
  outTipsView: (game) => <OutTipsViewOverlay game={game} onConfirm={() => game.backHall()} />,
  // The `!` only quiets the type checker: mFinalGame has to be set before this panel is asked for,
  // and likewise mTeamResult for the result panels below.
  pairSettlement: (game) => <PairSettlementOverlay game={game} data={game.gameModel.mFinalGame!} />,
  byeTips: (game) => <ByeTipsOverlay game={game} />,
  fristGameStart: (game) => <FristGameStartOverlay game={game} />,
  gameRoundResult: (game) => <GameRoundResultOverlay game={game} data={game.gameModel.mTeamResult!} />,
  gameResult: (game) => <GameResultOverlay game={game} data={game.gameModel.mTeamResult!} />,
  gameResultGacha: (game) => <GameResultGachaOverlay game={game} data={game.gameModel.mTeamResult!} />,
  gameResultGachaLook: (game) => <GameResultGachaLookOverlay game={game} />,
};

/** What a panel says of the match, as it is known now. */
export const contentOf = (panel: Panel, game: GdGame): ReactNode => contents[panel](game);
