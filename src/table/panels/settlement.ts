import type { PBFinalGame, PBSeatGuandan } from '../../net/generated/messages.ts';
import { type GameModel, seats } from '../model/game_model.ts';

/** One pair at the end of a deal. */
export type Side = { seats: PBSeatGuandan[]; teamid?: number; teamName?: string; score: number };

/**
 * The two pairs: the own one first, for a spectator the one that won. The deal says who won together, as partners can have
 * changed since the seats were told. Where each player collects points, the losers lose what the winners get; everywhere
 * else only the winners rise.
 */
export function sidesOf(model: GameModel, deal: PBFinalGame, countsPoints: boolean): [Side, Side] {
  const { mSeatMap, isSpectator, isSelf } = model;
  const taken = seats.flatMap((sid) => mSeatMap.get(sid) ?? []);
  const side = (isWinning: boolean, score: number): Side => {
    const members = taken.filter(({ player }) => deal.winuids.includes(player.uid) === isWinning);
    const team = deal.userdata.findLast(({ uid }) => members.some(({ player }) => player.uid === uid));
    return { ...team, seats: members, score };
  };
  const winners = side(true, deal.winscore);
  const losers = side(false, countsPoints ? -deal.winscore : 0);
  return isSpectator || deal.winuids.some(isSelf) ? [winners, losers] : [losers, winners];
}
