/*
 * Leads a table through the tribute between dealing and playing. `beginTribute` goes straight to
 * play, shows who resists, or asks the losers for a card. Once the last of them has paid, `accept`
 * asks the winners to return one, and with the last return `swap` moves the cards and schedules
 * the play. Cards that players choose come through `giveCard`, those for automatic or silent
 * players through `giveLeast`, and both end in `accept`.
 */
import { TableState } from '../../../src/common/enums.ts';
import type { Values } from '../../../src/net/codec.ts';
import {
  PBTexasSubCmdID as Id,
  PBGongCardNotify,
  PBHuiGong,
  PBJinGong,
  PBNotifyChangeTableState,
} from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import { timeAt } from '../world/course.ts';
import { later } from '../world/later.ts';
import { findMatch } from '../world/matches.ts';
import { tellAll } from './lines.ts';
import { tributeTimes } from './snapshot.ts';
import { seatOf, type Table } from './table.ts';
import {
  choices,
  debtors,
  exchange,
  give,
  isPaid,
  leastGift,
  resisters,
  type Tribute,
  tributeAfter,
} from './tribute.ts';
import { dealSteps, playsByItself, replaceIfGone } from './turns.ts';

export const tributeSteps = {
  /** The cards are dealt. */
  beginTribute(world: World, table: Table) {
    const { deal } = table;
    const tribute = tributeAfter(findMatch(world, table.matchId)!, table);
    if (!tribute) return dealSteps.beginPlay(world, table);
    // `resisters` names two seats or none, so the first uid is enough to tell. Both jokers in one
    // hand give the same uid twice.
    const [bigKingUid, bigKingUid2] = uidsOf(table, resisters(tribute, deal!));
    if (bigKingUid) {
      tellPhase(world, table, TableState.resisted, { bigKingUid, bigKingUid2 });
      later(world, table, 3, 'beginPlay');
    } else {
      // Set before `ask`, because `tributeTimes` reads the start from `deal.tribute`.
      deal!.tribute = tribute;
      const [jingongUid, jingongUid2] = uidsOf(table, tribute.losers);
      ask(world, table, tribute, TableState.tribute, { jingongUid, jingongUid2 });
    }
  },

  /** Automatic players give a card after a second, and the server gives one for whoever is silent to the end. */
  giveLeast(world: World, table: Table) {
    const { deal, magicCard, seats } = table;
    const tribute = deal!.tribute!;
    const { leftTime } = tributeTimes(world, table);
    const isDue = (sid: number) => !leftTime || playsByItself(seats[sid]!);
    // Scheduled before the cards are given: the last return leads to `swap`, which empties
    // `table.next`. Scheduled afterwards, this step would still run when `deal.tribute` is gone.
    // With 19 seconds left it comes back after 19.5, when no time remains and everybody who owes a
    // card is due.
    later(world, table, leftTime + 0.5, 'giveLeast'); // half a second for the line
    // The debtors are listed once, so winners who come to owe a card during this loop wait for the
    // next run.
    for (const sid of debtors(tribute).filter(isDue)) {
      accept(world, table, tribute, sid, leastGift(tribute, deal!, sid, magicCard));
      replaceIfGone(world, table, seats[sid]!);
    }
  },
};

function ask(world: World, table: Table, tribute: Tribute, phase: number, who: Values<PBNotifyChangeTableState>): void {
  tribute.since = timeAt(world, table);
  const { stateTime, leftTime, currentTime } = tributeTimes(world, table);
  const times = { stateStartTime: stateTime, stateEndTime: currentTime + leftTime, currentTime };
  tellPhase(world, table, phase, { ...who, ...times });
  later(world, table, 1, 'giveLeast');
}

function tellPhase(world: World, table: Table, phase: number, values: Values<PBNotifyChangeTableState>): void {
  table.phase = phase;
  const message = new PBNotifyChangeTableState({ state: phase, ...values });
  tellAll(world, table, Id.PBTexasSubCmdID_NotifyChangeTableState, message);
}

/** A card that a player has chosen. What may not be given, or comes a second time, changes nothing. */
export function giveCard(world: World, table: Table, uid: number, card: number, phase: number): void {
  const { deal, magicCard } = table;
  const sid = seatOf(table, uid)?.sid ?? 0;
  if (table.phase !== phase || !deal?.tribute || !debtors(deal.tribute).includes(sid)) return;
  if (choices(deal.tribute, deal, sid, magicCard).includes(card)) accept(world, table, deal.tribute, sid, card);
}

function accept(world: World, table: Table, tribute: Tribute, sid: number, card: number): void {
  // Read before `give`, because the last payment turns `isPaid` true.
  const isReturn = isPaid(tribute);
  // After a double win the first payment has no receiver yet, so `to` and `winUid` are 0. The
  // second payment settles both, and its own `to` is filled in by then.
  const { to } = give(tribute, table.deal!, sid, card, table.magicCard);
  const [uid, winUid] = uidsOf(table, [sid, to]);
  const gift = { uid, winUid, card, state: 1 };
  if (isReturn) {
    const other = tribute.losers.length > 1 ? 1 : 0; // the others see its back until both have chosen
    tellAll(world, table, Id.PBTexasSubCmdID_RespHuiGong, new PBHuiGong({ ...gift, other }));
    if (!debtors(tribute).length) swap(world, table, tribute);
  } else {
    tellAll(world, table, Id.PBTexasSubCmdID_RespJinGong, new PBJinGong(gift));
    const [huigongUid, huigongUid2] = uidsOf(table, tribute.winners);
    if (isPaid(tribute)) ask(world, table, tribute, TableState.returning, { huigongUid, huigongUid2 });
  }
}

function swap(world: World, table: Table, tribute: Tribute): void {
  const cards = [...tribute.paid, ...tribute.returned].map(({ from, to, card }) => {
    const [uid, uid2] = uidsOf(table, [from, to]);
    return { card, uid, uid2 };
  });
  tellAll(world, table, Id.PBTexasSubCmdID_GongCardNotify, new PBGongCardNotify({ cards }));
  exchange(tribute, table.deal!);
  // Drops the waiting `giveLeast`, which would look for the tribute that `exchange` has just
  // removed.
  table.next = [];
  later(world, table, 3, 'beginPlay');
}

const uidsOf = ({ seats }: Table, sids: readonly number[]): number[] => sids.map((sid) => seats[sid]?.player.uid ?? 0);
