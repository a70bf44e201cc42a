import { seededRandom } from '../../../src/cards/index.ts';
import { TableState } from '../../../src/common/enums.ts';
import { PBTexasSubCmdID as Id, PBMatchLiveNotify } from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import { timeAt } from '../world/course.ts';
import { later } from '../world/later.ts';
import { hasRealCards, type Match } from '../world/matches.ts';
import { tellAll } from './lines.ts';
import type { Seat, Table } from './table.ts';

// Why a table needs a referee

export type Trouble = (typeof troubles)[number];
const troubles = ['calls', 'is late', 'disputes'] as const;

const seatsOf = ({ seats }: Table) => Object.values(seats) as Seat[];

/** Somebody has called, and nobody has come yet. */
export const callsReferee = (table: Table): boolean =>
  !isDisputed(table) && seatsOf(table).some(({ isCall }) => isCall);

export const isDisputed = ({ phase }: Table): boolean => phase === TableState.disputed;

/** Ten minutes are enough for a deal with real cards, and for entering its result. */
export const isOverdue = (world: World, match: Match, table: Table): boolean =>
  hasRealCards(match) && table.phase === TableState.handGrabbed && secondsSinceScore(world, table) >= 600;

/** The first deal counts from the beginning of the round. */
export const secondsSinceScore = (world: World, table: Table): number =>
  Math.floor((timeAt(world, table) - (table.scoredAt ?? timeAt(world, table))) / 1000);

export function callReferee(world: World, table: Table, seat: Seat): void {
  seat.isCall = true;
  tellCall(world, table);
}

/** Nobody looks on, and its end comes by itself. In a busy hall, now and then a table needs the referee. */
export function beginUnattended(world: World, match: Match, table: Table): void {
  const random = seededRandom(table.seed);
  const seconds = match.isBusy ? 240 + random() * 240 : 20 + random() * 40;
  const trouble = match.isBusy ? troubles[Math.floor(random() * 150)] : undefined;
  if (trouble === 'calls') callReferee(world, table, seatsOf(table)[0]);
  later(
    world,
    table,
    seconds + (trouble === 'is late' ? 900 : 0),
    trouble === 'disputes' ? 'disputeResult' : 'playOut',
  );
}

/** The table hears that somebody has come. */
export function endCall(world: World, table: Table): void {
  for (const seat of seatsOf(table)) seat.isCall = false;
  tellCall(world, table);
}

export const tellCall = (world: World, table: Table) =>
  tellAll(
    world,
    table,
    Id.PBTexasSubCmdID_MatchLiveNotify,
    new PBMatchLiveNotify({ isCall: seatsOf(table).some(({ isCall }) => isCall) }),
  );
