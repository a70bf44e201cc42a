import { GameType } from '../../common/enums.ts';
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
  if (state === MatchState.over || out === 'eliminated')
    return told(gameType === GameType.fourPersonIndividual ? 'gameResultGacha' : 'gameResult');
  if (device && isLeaving(known, device, gameType)) return 'next player';
  if (out) return told('gameRoundResult');
  if (who === 'nobody' || (device && state === MatchState.seated)) return 'fristGameStart';
  if (state === MatchState.resting) return told('gameResult', 'fristGameStart');
  if (state === MatchState.seated) return told('gameRoundResult', seat ? 'fristGameStart' : undefined);
  return told('gameRoundResult', hasBye && who === 'player' ? 'byeTips' : undefined);
}

/** A seat device makes room for whoever plays there next. Where tables don't wait for each other, it does so at once. */
function isLeaving({ state, seat, result, isMoving }: Known, device: number, gameType: number): boolean {
  if (state === MatchState.seated) return Boolean(isMoving || (seat !== device && (seat || result)));
  return state === MatchState.playing && result !== undefined && gameType === GameType.doubleTeams;
}
