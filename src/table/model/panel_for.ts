import { GameType } from '../../common/enums.ts';
import type { GameModel } from './game_model.ts';
import type { Known } from './known.ts';
import { MatchState } from './table_messages.ts';

/** Who looks, and at which table. */
export type Looker = {
  /** Some have no table: they are early, or the server has none for them. */
  who: 'player' | 'onlooker' | 'nobody';
  /** The code of its seat, on a device that stands there for whoever plays there. */
  device?: number;
  gameType: number;
  /** Nobody plays against the pair at this table. */
  hasBye?: boolean;
  /** The table has ended a deal, and the next one will follow. */
  isBetweenDeals?: boolean;
};

export const lookerAt = (model: GameModel, device?: number): Looker => ({
  who: !model.hasTable ? 'nobody' : model.isSpectator ? 'onlooker' : 'player',
  device,
  gameType: model.mMatchType,
  hasBye: model.hasBye(),
  isBetweenDeals: model.mFinalGame !== undefined && model.mNowPer !== model.mPerRound,
});

export type Panel =
  | 'outTipsView'
  | 'pairSettlement'
  | 'byeTips'
  | 'fristGameStart'
  | 'gameRoundResult'
  | 'gameResult'
  | 'gameResultGacha'
  | 'gameResultGachaLook';

/**
 * Why does this panel lie over the table now? What it says in detail, it takes from the same facts. While cards are played
 * there is none. A seat device may have to make room for its next player.
 */
export function panelFor(known: Known, looker: Looker): Panel | 'next player' | undefined {
  const { who, device, gameType, hasBye, isBetweenDeals } = looker;
  const { state, out, result, seat } = known;
  if (!known.isDone) return isBetweenDeals ? 'pairSettlement' : undefined;
  if (out === 'withdrawn') return 'outTipsView';

  // The own result tells more than how far the match is. Onlookers have none, nor has who missed it.
  const told = (panel: Panel, otherwise: Panel = 'gameResultGachaLook') => (result ? panel : otherwise);
  if (device && isLeaving(known, device, gameType)) return 'next player';
  if (state === MatchState.over || out === 'eliminated')
    return told(gameType === GameType.fourPersonIndividual ? 'gameResultGacha' : 'gameResult');
  if (out) return told('gameRoundResult');
  if (state === MatchState.resting) return told('gameResult', 'fristGameStart');
  if (state === MatchState.seated && (who === 'nobody' || (device && seat))) return 'fristGameStart';
  if (state === MatchState.seated)
    return told('gameRoundResult', seat || who === 'player' ? 'fristGameStart' : undefined);
  return told(
    'gameRoundResult',
    who === 'nobody' ? 'fristGameStart' : hasBye && who === 'player' ? 'byeTips' : undefined,
  );
}

/**
 * A seat device makes room for whoever plays there next, as soon as its player can read where to go, or plays no more. Where
 * tables don't wait for each other, it does so at once.
 */
function isLeaving({ state, out, result, seat, isMoving }: Known, device: number, gameType: number): boolean {
  if (state === MatchState.seated) return isMoving || out !== undefined || (seat > 0 && seat !== device);
  return state === MatchState.playing && result !== undefined && gameType === GameType.doubleTeams;
}
