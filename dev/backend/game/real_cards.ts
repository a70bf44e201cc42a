import { TableState } from '../../../src/common/enums.ts';
import { PBTexasSubCmdID as Id, PBClientSetResult } from '../../../src/net/generated/messages.ts';
import { ResultState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { later } from '../world/later.ts';
import { has } from '../world/manners.ts';
import { type Deal, finishingOrder, newDeal } from './deal.ts';
import { tellAll } from './lines.ts';
import { seatNumbers, seatOf, type Table } from './table.ts';
import { beginDeal, playThrough, settle } from './turns.ts';

/** A deal of which only the result is known: the seats in the order in which they went out. */
export const playedDeal = (finished: number[]): Deal => ({ ...newDeal({ 1: [], 2: [], 3: [], 4: [] }), finished });

/** East or West enters how a deal with real cards has ended, and South or North says whether that is right. */
export function setResult(world: World, table: Table, uid: number, result: PBClientSetResult): void {
  const { state, finishUid, submitUid, confirmUid } = result;
  const seat = seatOf(table, uid);
  const order = finishUid.map((player) => seatOf(table, player)?.sid ?? 0);
  if (!seat || order.length !== 4 || !seatNumbers.every((sid) => order.includes(sid))) return;
  if ((state === ResultState.submitted ? submitUid : confirmUid) !== uid) return;
  const isEntered = table.phase === TableState.confirming;
  const isAnswer = isEntered && order.join() === table.deal!.finished.join();
  if (seat.sid % 2) {
    const isOpen = table.phase === TableState.handGrabbed || (isEntered && has(world, 'takesLaterResults'));
    if (state === ResultState.submitted && isOpen) enter(world, table, uid, order);
  } else if (isAnswer && (state === ResultState.confirmed || state === ResultState.disputed)) {
    check(world, table, uid, state);
  }
}

function enter(world: World, table: Table, submitUid: number, order: number[]): void {
  Object.assign(table, { phase: TableState.confirming, deal: playedDeal(order) });
  tellResult(world, table, { state: ResultState.submitted, submitUid });
  later(world, table, 3, 'checkResult');
}

function enterAsPlayed(world: World, table: Table): void {
  beginDeal(world, table);
  playThrough(world, table);
  enter(world, table, table.seats[1]!.player.uid, finishingOrder(table.deal!));
}

/** A dispute waits for the referee, and nothing goes on by itself meanwhile. */
function check(world: World, table: Table, confirmUid: number, state: number): void {
  if (state === ResultState.disputed) Object.assign(table, { phase: TableState.disputed, next: [] });
  tellResult(world, table, { state, confirmUid });
  if (state === ResultState.confirmed) settle(world, table);
}

function tellResult(world: World, table: Table, result: Partial<PBClientSetResult>): void {
  const finishUid = table.deal!.finished.map((sid) => table.seats[sid]!.player.uid);
  const message = new PBClientSetResult({ ...result, finishUid, matchid: table.matchId });
  tellAll(world, table, Id.PBTexasSubCmdID_RespSetResult, message);
}

/** Of the partners at these seats nobody is a person. */
const playAlone = ({ seats }: Table, ...sids: number[]) => sids.every((sid) => seats[sid]!.automatic);

export const resultSteps = {
  enterResult(world: World, table: Table) {
    if (table.phase === TableState.handGrabbed && playAlone(table, 1, 3)) enterAsPlayed(world, table);
  },

  /** South doesn't agree with what was entered, or would have been by now. */
  disputeResult(world: World, table: Table) {
    if (table.phase === TableState.handGrabbed) enterAsPlayed(world, table);
    if (table.phase !== TableState.confirming) return;
    check(world, table, table.seats[2]!.player.uid, ResultState.disputed);
  },

  checkResult(world: World, table: Table) {
    if (table.phase !== TableState.confirming || !playAlone(table, 2, 4)) return;
    check(world, table, table.seats[2]!.player.uid, ResultState.confirmed);
  },
};
