import type { PBFinalGame, PBSeatGuandan } from '../../net/generated/messages.ts';
import { type GameModel, seats } from '../game/game_model.ts';

/** One pair at the end of a deal. */
export type Side = { seats: PBSeatGuandan[]; teamid?: number; teamName?: string; score: number };

/**
 * The two pairs: the own one first, for a spectator the one that won. Where each player collects points, the losers lose
 * what the winners get; everywhere else only the winners rise.
 */
export function sidesOf(model: GameModel, deal: PBFinalGame, countsPoints: boolean): [Side, Side] {
  const { mSeatMap, mSelfSeatIdx, isSpectator } = model;
  const hasWon = ({ player }: PBSeatGuandan) => deal.winuids.includes(player.uid);
  const isFirst = (seat: PBSeatGuandan) => (isSpectator ? hasWon(seat) : (seat.sid - mSelfSeatIdx) % 2 === 0);
  const taken = seats.flatMap((sid) => mSeatMap.get(sid) ?? []);
  const side = (members: PBSeatGuandan[]): Side => {
    const team = deal.userdata.findLast(({ uid }) => members.some(({ player }) => player.uid === uid));
    const lost = countsPoints ? -deal.winscore : 0;
    return { ...team, seats: members, score: members.some(hasWon) ? deal.winscore : lost };
  };
  return [side(taken.filter(isFirst)), side(taken.filter((seat) => !isFirst(seat)))];
}
