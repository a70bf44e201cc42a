/*
 * Lets a table go on by itself: an entry in `table.next` names a step and the time when it is due,
 * and `advance` runs what is due at every table. `getReady` makes the automatic players ready one
 * after another, and `declareReady` starts the deal as soon as all four seats are ready. A step
 * that wants another run asks for it through `later`.
 */
import { PBTexasSubCmdID as Id, PBGuandanReady } from '../../../src/net/generated/messages.ts';
import { TableState } from '../../../src/table/game/table_messages.ts';
import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import { dealSteps, startDeal } from './deal.ts';
import { later } from './later.ts';
import { tellAll } from './lines.ts';
import { type Seat, seatNumbers, type Table } from './table.ts';

type Step = (world: World, table: Table) => void;

/** What a table does by itself after a while. */
export const steps = {
  ...dealSteps,

  /** The next automatic player declares to be ready, once a person has sat down. */
  getReady(world, table) {
    const seats = Object.values(table.seats) as Seat[];
    const waiting = seats.filter((seat) => seat.automatic && !seat.hasReady);
    if (table.phase !== TableState.waiting || seats.every((seat) => seat.automatic) || !waiting.length) return;
    declareReady(world, table, waiting[0]);
    // `waiting` was listed before the declaration, so more than one means that somebody is still
    // left.
    if (waiting.length > 1) later(world, table, 1, 'getReady');
  },
} satisfies Record<string, Step>;

export type StepName = keyof typeof steps;

export function declareReady(world: World, table: Table, seat: Seat): void {
  seat.hasReady = true;
  tellAll(
    world,
    table,
    Id.PBTexasSubCmdID_NotifyReady,
    new PBGuandanReady({ matchid: table.matchId, uid: seat.player.uid }),
  );
  if (seatNumbers.every((sid) => table.seats[sid]?.hasReady)) startDeal(world, table);
}

/** Runs what is due. */
export function advance(world: World): void {
  for (const table of Object.values(world.game.tables)) {
    const due = table.next.filter(({ at }) => at <= now(world));
    if (!due.length) continue;
    // Taken off the list before the steps run, so that what a step adds through `later` is kept.
    table.next = table.next.filter((one) => !due.includes(one));
    for (const { step } of due) steps[step](world, table);
  }
}
