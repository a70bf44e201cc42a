/*
 * Fills a single table before its first deal, with people and automatic players, and begins the
 * match once four seats are ready. Sitting down plans two later steps, getReady and comeIn, which
 * lead back into declareReady and sit, so the table fills and gets ready one player at a time.
 * Requests that come outside the waiting phase are dropped without an error. The last seat to get
 * ready sets up teams, round and levels, and then starts the deal.
 */
import { TableState } from '../../../src/common/enums.ts';
import {
  PBTexasSubCmdID as Id,
  PBGuandanReady,
  PBPlayerSit,
  PBPlayerStand,
} from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import { nextLevels } from '../game/levels.ts';
import { tellAll } from '../game/lines.ts';
import { tellLookers } from '../game/snapshot.ts';
import { isFull, type Seat, seatNumbers, seatOf, type Table, takeSeat, uidsAt } from '../game/table.ts';
import { startDeal } from '../game/turns.ts';
import { courseOf, togetherAt } from '../world/course.ts';
import { later } from '../world/later.ts';
import { findMatch } from '../world/matches.ts';
import { firstPerson, type Player, playerOf } from '../world/people.ts';
import { beginRound } from './rounds.ts';

/** Before the first deal, the players of a single table choose their seats and say when they are ready. */
const isOpen = (table: Table) => table.phase === TableState.waiting;

export function sit(world: World, table: Table, player: Player, sid: number, { automatic = false } = {}): void {
  // The player must not sit here already, so nobody holds two seats of one table.
  const isFree = seatNumbers.includes(sid) && !table.seats[sid] && !seatOf(table, player.uid);
  if (!isOpen(table) || !isFree) return;
  const seatInfo = takeSeat(table, sid, player, { automatic });
  tellAll(world, table, Id.PBTexasSubCmdID_PlayerSit, new PBPlayerSit({ seatInfo }));
  tellLookers(world, table);
  later(world, table, 1, 'getReady');
  // An automatic arrival comes through here too and plans the next one, until the table is full.
  if (!isFull(table)) later(world, table, 10, 'comeIn');
}

export function standUp(world: World, table: Table, seat?: Seat): void {
  if (!isOpen(table) || !seat) return;
  delete table.seats[seat.sid];
  tellAll(world, table, Id.PBTexasSubCmdID_PlayerStand, new PBPlayerStand({ sid: seat.sid }));
  tellLookers(world, table);
}

export function declareReady(world: World, table: Table, seat?: Seat): void {
  // A repeated declaration ends here, so it is neither told again nor able to begin the match
  // twice.
  if (!isOpen(table) || !seat || seat.hasReady) return;
  seat.hasReady = true;
  const message = new PBGuandanReady({ matchid: table.matchId, uid: seat.player.uid });
  tellAll(world, table, Id.PBTexasSubCmdID_NotifyReady, message);
  // An empty seat counts as not ready, so three ready players go on waiting.
  if (!seatNumbers.every((sid) => table.seats[sid]?.hasReady)) return;
  beginMatch(world, table);
  startDeal(world, table);
}

/** The four at the table are the match. */
export function beginMatch(world: World, table: Table): void {
  const match = findMatch(world, table.matchId)!;
  const course = courseOf(world, table);
  const uids = uidsAt(table);
  course.teams = togetherAt(match, uids).map((members, i) => ({ id: i + 1, name: '', uids: members }));
  beginRound(world, match, course, [{ table: table.id, uids, isOver: false }]);
  Object.assign(table, nextLevels(match, table, true));
}

export const waitingSteps = {
  /** The next automatic player declares to be ready, once a person has sat down. */
  getReady(world: World, table: Table) {
    const seats = Object.values(table.seats) as Seat[];
    const waiting = seats.filter((seat) => seat.automatic && !seat.hasReady);
    // Automatic players alone never begin a match. The check also holds for an empty table, where
    // nobody is left to declare anything.
    if (seats.every((seat) => seat.automatic) || !waiting.length) return;
    declareReady(world, table, waiting[0]);
    if (waiting.length > 1) later(world, table, 1, 'getReady');
  },

  /** Where no friends come, others do, one after the other. */
  comeIn(world: World, table: Table) {
    const sid = seatNumbers.find((number) => !table.seats[number]);
    const isDeserted = Object.values(table.seats).every((seat) => seat?.automatic);
    // The uid follows from match and seat, so the same seat of a match gets the same automatic
    // player again.
    if (sid && !isDeserted)
      sit(world, table, playerOf(world, firstPerson + table.matchId + sid), sid, { automatic: true });
  },
};
