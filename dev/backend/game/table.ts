import { TableState } from '../../../src/common/enums.ts';
import type { Values } from '../../../src/net/codec.ts';
import type { PBSeatGuandan } from '../../../src/net/generated/messages.ts';
import type { TableStep } from '../match/steps.ts';
import type { Clock, Course } from '../world/course.ts';
import type { Next } from '../world/later.ts';
import type { Player } from '../world/people.ts';
import type { Deal } from './deal.ts';

/** A taken seat: what its record in the protocol says (`timeout` is its time bank), and who plays for it. */
export type Seat = Values<PBSeatGuandan> & { sid: number; player: Player; hasReady: boolean; automatic: boolean };

export type Table = Clock & {
  serverId: number;
  matchId: number;
  id: number;
  /** A `TableState`. */
  phase: number;
  round: number;
  game: number;
  magicCard: number;
  magicCard13: number;
  magicCard24: number;
  seats: Partial<Record<number, Seat>>;
  /** From the moment when the cards are dealt to the next deal. */
  deal?: Deal;
  /** What the next deal is shuffled with; each deal after it counts on, so a match can be played again. */
  seed: number;
  /** Cards that the seats get in the next deal, as people write them: ["big big h2", "", "s5"]. The others are shuffled. */
  wishes?: string[];
  /** The players of the deal before, in the order in which they went out, and whether the first two were partners. */
  lastFinishUid?: number[];
  wasDoubleWin?: boolean;
  /** When its last score came, by its own time. */
  scoredAt?: number;
  next: Next<TableStep>[];
};

export const seatNumbers = [1, 2, 3, 4];

const levelTwo = 0x302;

export const newTable = (
  { serverId, matchId, delay, paused }: Pick<Course, 'serverId' | 'matchId' | 'delay' | 'paused'>,
  values: Pick<Table, 'id' | 'round' | 'seed'>,
): Table => ({
  serverId,
  matchId,
  delay,
  paused: paused && { ...paused },
  ...values,
  phase: TableState.waiting,
  game: 1,
  magicCard: levelTwo,
  magicCard13: levelTwo,
  magicCard24: levelTwo,
  seats: {},
  next: [],
});

export function takeSeat(table: Table, sid: number, player: Player, { automatic = false } = {}): Seat {
  const seat = { sid, player, automatic, hasReady: false, sidReal: seatCode(sid, table.id) };
  table.seats[sid] = seat;
  return seat;
}

/** The side and the table of a seat in one number. */
export const seatCode = (sid: number, tableId: number) => sid * 10_000 + tableId;

export const seatOf = (table: Table, uid: number): Seat | undefined =>
  Object.values(table.seats).find((seat) => seat?.player.uid === uid);

/** Who sits there, from East to North; 0 is a free seat. */
export const uidsAt = ({ seats }: Pick<Table, 'seats'>): number[] =>
  seatNumbers.map((sid) => seats[sid]?.player.uid ?? 0);

/** Whoever sits at a table that isn't full has a bye. */
export const isFull = ({ seats }: Table): boolean => seatNumbers.every((sid) => seats[sid]);

export const partnerOf = (sid: number) => ((sid + 1) % 4) + 1;

/** What the next deal has to know of this one, whose seats went out in this order. Partners may change before it. */
export function rememberPlaces(table: Table, places: readonly number[]): void {
  table.lastFinishUid = places.map((sid) => table.seats[sid]!.player.uid);
  table.wasDoubleWin = places[1] === partnerOf(places[0]);
}
