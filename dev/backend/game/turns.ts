/*
 * Carries a deal from its start to its score. Where cards are dealt and somebody plays or looks
 * on, `startDeal` schedules `dealCards`, the tribute follows, and `beginPlay` gives the first
 * turn. From then on `act` or `chipIn` calls `play`, which passes the turn on until the deal is
 * over and `settle` notes the result. `playOut` gets there at once, without telling the single
 * plays. The position is kept in `table.deal` and what is still to come by itself in `table.next`;
 * both are emptied when a new deal starts.
 */
import { seededRandom, shuffled } from '../../../src/cards/index.ts';
import { PlayerMatchType, TableState } from '../../../src/common/enums.ts';
import {
  PBTexasSubCmdID as Id,
  PBDealCard,
  PBDealFlopCards,
  PBFinishNotify,
  PBGameStartGuandan,
  PBMatchLiveTrust,
  PBNotifyChangeTableState,
  type PBReqChipin,
  PBUpdateSeat,
} from '../../../src/net/generated/messages.ts';
import { LastDeal, SeatTurn } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { now } from '../world/basics.ts';
import { courseOf, timeAt } from '../world/course.ts';
import { later } from '../world/later.ts';
import { findMatch, hasRealCards, isDuplicate, isOneTable, type Match } from '../world/matches.ts';
import { beginUnattended, callsReferee, tellCall } from './calls.ts';
import {
  choose,
  dealHands,
  finishingOrder,
  isLegal,
  isOver,
  makePlay,
  newDeal,
  nextTurn,
  type Play,
  takeTurn,
} from './deal.ts';
import { nextLevels, rise, whyOver } from './levels.ts';
import { linesAt, tell, tellAll, type Visitor } from './lines.ts';
import { clock, finalGame, seatRecord, showTable } from './snapshot.ts';
import { partnerOf, rememberPlaces, type Seat, seatNumbers, seatOf, type Table } from './table.ts';
import { settleTribute, tributeAfter } from './tribute.ts';

export function startDeal(world: World, table: Table): void {
  const match = findMatch(world, table.matchId)!;
  const { round, game: games, magicCard, magicCard13, magicCard24 } = table;
  const isReal = hasRealCards(match);
  const phase = isReal ? TableState.handGrabbed : TableState.dealt;
  // Nothing planned for the deal before may still run, and `playOut` takes a missing deal as the
  // sign that the cards are yet to be dealt.
  Object.assign(table, { phase, next: [], deal: undefined });
  table.scoredAt ??= timeAt(world, table);
  const start = { state: phase, round, games, magicCard, magicCard13, magicCard24, pos: leader(match, table) };
  // The first game is played with the partners as they sat down; `nextDeal` changes them only
  // after it.
  const playerMatchType = changesPartners(match) && games > 1 ? match.player_match_type : 0;
  tellAll(world, table, Id.PBTexasSubCmdID_GameStart, new PBGameStartGuandan({ ...start, playerMatchType }));
  if (callsReferee(table)) tellCall(world, table); // phones take a new deal for the end of a call
  if (!isAttended(world, table)) beginUnattended(world, match, table);
  else if (isReal) later(world, table, 20, 'enterResult');
  else later(world, table, 5, 'dealCards');
  // Deals with real cards don't pass through `beginPlay`, which gives this notice for the others.
  if (isReal) tellIfLast(world, match, table);
}

function tellIfLast(world: World, match: Match, table: Table): void {
  if (whyOver(match, table.game)) tellLastDeal(world, table, 'deals');
}

export function tellLastDeal(world: World, table: Table, why: keyof typeof LastDeal): void {
  const notice = new PBFinishNotify({ id: LastDeal[why], mid: table.matchId });
  tellAll(world, table, Id.PBTexasSubCmdID_FinishNotify, notice);
}

/** Somebody looks on or plays. Otherwise the deal is played without anybody being told. */
export const isAttended = (world: World, table: Table): boolean =>
  linesAt(world, table).length > 0 || Object.values(table.seats).some((seat) => !seat?.automatic);

export const dealSteps = {
  dealCards(world: World, table: Table) {
    const { hands } = beginDeal(world, table);
    for (const line of linesAt(world, table)) {
      const sid = seatOf(table, line.player.uid)?.sid;
      const message = sid && new PBDealCard({ sid, cards: hands[sid], state: table.phase });
      if (message) tell(table, line, Id.PBTexasSubCmdID_DealCard, message);
    }
    later(world, table, 4, 'beginTribute');
  },

  beginPlay(world: World, table: Table) {
    const match = findMatch(world, table.matchId)!;
    table.phase = TableState.playing;
    const message = new PBNotifyChangeTableState({ state: table.phase });
    tellAll(world, table, Id.PBTexasSubCmdID_NotifyChangeTableState, message);
    tellIfLast(world, match, table);
    // `deal.leader` is set once a tribute has been exchanged: whoever paid the first winner leads.
    // Without it, after resistance for example, `leader` decides.
    giveTurn(world, table, table.deal!.leader ?? leader(match, table), SeatTurn.leads);
  },

  /** An automatic player makes its move, or the server makes it for somebody who let all the time pass. */
  act(world: World, table: Table) {
    // Kept before `play`, which gives the turn to somebody else, so that `replaceIfGone` looks at
    // the player whose move this was.
    const seat = table.seats[table.deal!.turn.sid]!;
    play(world, table, choose(table, { automatic: playsByItself(seat) }));
    replaceIfGone(world, table, seat);
  },

  /** The whole deal, or what is left of it, at once. */
  playOut(world: World, table: Table) {
    if (!table.deal) beginDeal(world, table);
    playThrough(world, table);
    settle(world, table);
  },

  nextDeal(world: World, table: Table) {
    const match = findMatch(world, table.matchId)!;
    // Outside duplicate matches this is the seat of whoever went out first, and it has to be read
    // before `changePartners` moves the players. An odd seat belongs to the side of `magicCard13`.
    const winner = leader(match, table);
    table.game++;
    Object.assign(table, nextLevels(match, table, winner % 2 === 1));
    if (changesPartners(match)) {
      changePartners(match, table);
      showTable(world, table);
    }
    startDeal(world, table);
  },
};

/**
 * Time bank and trusteeship last for one deal and start afresh here; `automatic` stays as it is.
 */
export function beginDeal(world: World, table: Table) {
  const { time_bank } = findMatch(world, table.matchId)!;
  for (const seat of Object.values(table.seats) as Seat[]) {
    Object.assign(seat, { timeout: time_bank, isTrusteeship: false });
  }
  table.deal = newDeal(dealHands(table));
  return table.deal;
}

/** From wherever it stands to its end, without a word to anybody. */
export function playThrough(world: World, table: Table): void {
  const deal = table.deal!;
  if (!deal.turn.sid && !isOver(deal)) {
    const match = findMatch(world, table.matchId)!;
    // No turn has been given yet, so the tribute may still be open. A leader shows that it has
    // been exchanged; one under way is finished from where it stands; otherwise it is worked out
    // anew, and resisters end it at once.
    const tribute = deal.leader ? undefined : (deal.tribute ?? tributeAfter(match, table));
    if (tribute) settleTribute(deal, tribute, table.magicCard);
    takeTurn(deal, deal.leader ?? leader(match, table), SeatTurn.leads);
  }
  while (!isOver(deal)) {
    makePlay(deal, choose(table, { automatic: true }));
    const { sid, state } = nextTurn(deal);
    takeTurn(deal, sid, state);
  }
}

/** Whoever went out first leads. Where all tables play the same cards, the same seat leads at all of them. */
export function leader(match: Match, { game, lastFinishUid = [], seats }: Table): number {
  // Game 1 is led by seat 1, game 4 by seat 4, and game 5 by seat 1 again.
  if (isDuplicate(match)) return ((game - 1) % 4) + 1;
  return seatNumbers.find((sid) => seats[sid]?.player.uid === lastFinishUid[0]) ?? 1;
}

const changesPartners = (match: Match) =>
  isOneTable(match) && match.player_match_type !== PlayerMatchType.fixedTeammates;

/** The first seat stays, and the others move on by one, or by lot. */
function changePartners({ player_match_type }: Match, table: Table): void {
  // Lists who comes to seats 2, 3 and 4. With [4, 2, 3] the players A, B, C, D become A, D, B, C
  // and then A, C, D, B, so A plays with C, B and D in turn before it begins again.
  const order =
    player_match_type === PlayerMatchType.random ? shuffled([2, 3, 4], seededRandom(table.seed)) : [4, 2, 3];
  const { seats } = table;
  const moved = [1, ...order].map((from, i) => {
    // `sidReal` belongs to the place and stays there, while the rest moves with the player. The
    // new seats are copies, so changing a `Seat` held from before no longer changes the table.
    const { sidReal } = seats[i + 1]!;
    return [i + 1, { ...seats[from]!, sid: i + 1, sidReal }];
  });
  table.seats = Object.fromEntries(moved);
}

export const playsByItself = (seat: Seat) => Boolean(seat.automatic || seat.isTrusteeship);

/** Nobody waits a second time for a player who let the time pass and isn't there. */
export function replaceIfGone(world: World, table: Table, seat: Seat): void {
  seat.automatic ||= !linesAt(world, table).some(({ player }) => player.uid === seat.player.uid);
}

// What the players ask for

/** Somebody plays cards or passes. What is against the rules, or comes a second time, changes nothing. */
export function chipIn(world: World, table: Table, uid: number, { cards, chipType }: PBReqChipin): void {
  const { deal, phase, magicCard } = table;
  if (phase !== TableState.playing || !deal || deal.turn.sid !== seatOf(table, uid)?.sid) return;
  const choice = { cards, type: chipType };
  if (isLegal(deal, magicCard, choice)) play(world, table, choice);
}

/** From now on the server plays this player's cards, until the deal is over. */
export function trust(world: World, table: Table, line: Visitor): void {
  const seat = seatOf(table, line.player.uid);
  if (table.phase !== TableState.playing || !seat || !table.deal?.hands[seat.sid].length) return;
  playFor(world, table, seat, { isTrusteeship: true });
  tell(table, line, Id.PBTexasSubCmdID_RespTrust, new PBMatchLiveTrust({ isTrusteeship: true }));
}

const isInTurn = ({ phase, deal }: Table, { sid }: Seat) => phase === TableState.playing && deal?.turn.sid === sid;

export function playFor(world: World, table: Table, seat: Seat, why: Partial<Seat>): void {
  Object.assign(seat, why);
  if (isInTurn(table, seat)) later(world, table, 1, 'act');
  if (table.deal?.tribute) later(world, table, 1, 'giveLeast');
}

/** Whoever comes to the own seat plays for themselves, with the time that is left. */
export function takeOver(world: World, table: Table, seat: Seat): void {
  seat.automatic = false;
  // Under trusteeship the server goes on playing even for somebody who has come back.
  if (!isInTurn(table, seat) || playsByItself(seat)) return;
  const { lefttime, timeout } = clock(world, table, seat);
  // With 20 seconds for a turn, 25 seconds gone and a bank of 30, `clock` gives 0 and 25, so the
  // move is made after 25.5.
  later(world, table, lefttime + timeout + 0.5, 'act');
}

// How a deal goes on

function giveTurn(world: World, table: Table, sid: number, state: number): void {
  // The turn is set first, because `seatRecord` reads clock and state from it.
  beginTurn(world, table, sid, state);
  const seat = table.seats[sid]!;
  const message = (uid: number) =>
    new PBUpdateSeat({ state: table.phase, seatInfo: seatRecord(world, table, seat, uid) });
  tellAll(world, table, Id.PBTexasSubCmdID_UpdateSeat, message);
}

export function beginTurn(world: World, table: Table, sid: number, state: number, left?: number): void {
  const turnTime = findMatch(world, table.matchId)!.out_card_time;
  // `left` is what remains of a turn that is taken up again. With 12 of 20 seconds left, 8 count
  // as spent, so the turn is dated 8 seconds back, or 4 at double speed, where `clock` counts them
  // twice.
  const spent = turnTime - (left ?? turnTime);
  takeTurn(table.deal!, sid, state, timeAt(world, table) - (spent * 1000) / world.game.speed);
  // What is played in the last moment is still on its way then: half a second for the line.
  const seat = table.seats[sid]!;
  later(world, table, playsByItself(seat) ? 1 : turnTime - spent + seat.timeout! + 0.5, 'act');
}

function play(world: World, table: Table, { cards, type }: Play): void {
  const deal = table.deal!;
  const { sid } = deal.turn;
  const seat = table.seats[sid]!;
  // Worked out before the turn passes on, since `clock` charges only the seat in turn. After 23
  // seconds of a 20 second turn a bank of 30 falls to 27.
  seat.timeout = clock(world, table, seat).timeout;
  makePlay(deal, { cards, type });

  const left = deal.hands[sid].length;
  const message = new PBDealFlopCards({
    cards,
    cardsnum: cards.length,
    cardstype: type,
    uid: seat.player.uid,
    sid,
    leftcardsnum: left,
    finishNum: left ? 0 : deal.finished.length,
  });
  tellAll(world, table, Id.PBTexasSubCmdID_DealFlopCards, message);

  if (isOver(deal)) {
    settle(world, table);
  } else {
    if (!left) showPartner(world, table, seat);
    const next = nextTurn(deal);
    giveTurn(world, table, next.sid, next.state);
  }
}

/** Who is out looks on with the partner. */
function showPartner(world: World, table: Table, { sid, player }: Seat): void {
  // Seen through the eyes of the player who is out, whose empty hand lets `seatRecord` show the
  // partner's cards.
  const partner = seatRecord(world, table, table.seats[partnerOf(sid)]!, player.uid);
  const message = new PBUpdateSeat({ state: table.phase, seatInfo: { ...partner, state: SeatTurn.showsCards } });
  for (const line of linesAt(world, table)) {
    if (line.player.uid === player.uid) tell(table, line, Id.PBTexasSubCmdID_UpdateSeat, message);
  }
}

/** The side of the first one wins, and rises more the better its second place is. */
export function settle(world: World, table: Table): void {
  const match = findMatch(world, table.matchId)!;
  const course = courseOf(world, table);
  const order = finishingOrder(table.deal!);
  const uidOf = (sid: number) => table.seats[sid]!.player.uid;
  const side = order[0] % 2 ? 'magicCard13' : 'magicCard24';
  const { magicCard, magicCard13, magicCard24 } = table;
  // A partner in second place gives 3, in third 2 and in fourth 1: in the order 1, 3, 2, 4 the
  // partner has index 1, and 4 - 1 is 3.
  const { gain, hasPassed, ...risen } = rise(match, table[side], 4 - order.indexOf(partnerOf(order[0])));
  const isTimeUp = course.until > 0 && timeAt(world, course) >= course.until;
  const endsRound = whyOver(match, table.game, { hasPassed, isTimeUp });

  // `finalGame` reads this entry as the table's latest deal, so it has to be there before the
  // message. The levels are those the deal was played with, as the winning side rises only
  // afterwards.
  course.rounds.at(-1)!.deals.push({
    id: ++world.game.lastDeal,
    table: table.id,
    game: table.game,
    seats: seatNumbers.map(uidOf),
    order: order.map(uidOf),
    gain,
    levels: [magicCard, magicCard13, magicCard24],
    end: now(world),
    rate: table.deal!.rate,
    endsRound,
    record: hasRealCards(match) ? undefined : table.deal!.record,
  });
  table[side] = risen.magicCard;
  rememberPlaces(table, order);
  table.scoredAt = timeAt(world, table);
  // Set before `finalGame`, which counts the unfinished tables differently for a table that has
  // only ended a deal.
  table.phase = endsRound ? TableState.finished : TableState.settled;
  table.next = [];
  tellAll(world, table, Id.PBTexasSubCmdID_FinalGame, finalGame(world, table));
  later(world, table, 0, 'afterDeal');
}
