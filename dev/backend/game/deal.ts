import {
  cardTypeConvert,
  fullDeck,
  Hand,
  parseCards,
  seededRandom,
  shuffled,
  takeCards,
} from '../../../src/cards/index.ts';
import type { Values } from '../../../src/net/codec.ts';
import {
  PBTexasSubCmdID as Id,
  PBDealCard,
  PBDealFlopCards,
  PBFinalGame,
  PBGameStartGuandan,
  PBMatchLiveTrust,
  type PBReqChipin,
  type PBSeatGuandan,
  type PBTableInfoGuandan,
  PBUpdateSeat,
} from '../../../src/net/generated/messages.ts';
import { SeatTurn, TableState } from '../../../src/table/game/table_messages.ts';
import { now } from '../areas/basics.ts';
import type { World } from '../areas/index.ts';
import { findMatch } from '../areas/matches.ts';
import { later } from './later.ts';
import { type Line, linesAt, tell, tellAll } from './lines.ts';
import { choosePlay, leastPlay } from './players.ts';
import { type Seat, seatNumbers, seatOf, type Table } from './table.ts';

/** A deal as it stands. The hands are kept here and not in the seats, so that no seat's record shows them by accident. */
export type Deal = {
  hands: Record<number, number[]>;
  /** Whose turn it is, and since when by the world's clock. Before the first turn it is nobody's. */
  turn: { sid: number; state: number; since: number };
  /** The seat whose play must be beaten; the one in turn if it leads. */
  lastPos: number;
  /** What each seat did in this trick. */
  acts: Partial<Record<number, Play>>;
  /** The seats that are out, in order. */
  finished: number[];
};

/** Cards in the order in which the play is read, and its type as the protocol numbers it. A pass has neither. */
export type Play = { cards: number[]; type: number };
export const pass: Play = { cards: [], type: 0 };
export const toPlay = (hand: Hand): Play => ({
  cards: hand.cards.map((card) => card.value),
  type: cardTypeConvert(hand.type),
});

export function startDeal(world: World, table: Table): void {
  table.phase = TableState.dealt;
  table.next = [];
  table.deal = undefined;
  const { phase: state, round, game: games, magicCard, magicCard13, magicCard24 } = table;
  const start = { state, round, games, magicCard, magicCard13, magicCard24, pos: leader(table) };
  tellAll(world, table, Id.PBTexasSubCmdID_GameStart, new PBGameStartGuandan(start));
  later(world, table, 5, 'dealCards');
}

export const dealSteps = {
  dealCards(world: World, table: Table) {
    const { time_bank } = findMatch(world, table.matchId)!;
    const hands = dealHands(table);
    table.deal = { hands, turn: { sid: 0, state: 0, since: 0 }, lastPos: 0, acts: {}, finished: [] };
    for (const seat of Object.values(table.seats) as Seat[]) {
      Object.assign(seat, { timeout: time_bank, isTrusteeship: false });
    }
    for (const line of linesAt(world, table)) {
      const sid = seatOf(table, line.player!.uid)?.sid;
      const message = sid && new PBDealCard({ sid, cards: hands[sid], state: table.phase });
      if (message) tell(table, line, Id.PBTexasSubCmdID_DealCard, message);
    }
    later(world, table, 4, 'beginPlay');
  },

  /** No tribute is paid yet: whoever won the deal before leads at once. */
  beginPlay(world: World, table: Table) {
    table.phase = TableState.playing;
    giveTurn(world, table, leader(table), SeatTurn.leads);
  },

  /** An automatic player makes its move, or the server makes it for somebody who let all the time pass. */
  act(world: World, table: Table) {
    const { hands, turn, acts, lastPos } = table.deal!;
    const { sid } = turn;
    const partner = partnerOf(sid);
    const situation = {
      cards: hands[sid],
      magicCard: table.magicCard,
      toBeat: lastPos === sid ? undefined : readPlay(acts[lastPos]!, table.magicCard),
      isPartners: lastPos === partner,
      partnerCards: hands[partner].length,
      opponentCards: seatNumbers
        .filter((other) => other !== sid && other !== partner)
        .map((other) => hands[other].length),
    };
    const choice = playsByItself(table.seats[sid]!) ? choosePlay(situation) : leastPlay(situation);
    makePlay(world, table, choice ? toPlay(choice) : pass);
  },

  nextDeal(world: World, table: Table) {
    // There is no match result yet: after the last deal of a round the next round begins.
    const isLast = table.game >= table.gamesPerRound;
    table.round += isLast ? 1 : 0;
    table.game = isLast ? 1 : table.game + 1;
    table.magicCard = leader(table) % 2 ? table.magicCard13 : table.magicCard24;
    startDeal(world, table);
  },
};

function dealHands(table: Table): Record<number, number[]> {
  const { seed = Math.floor(Math.random() * 1_000_000) } = table;
  const wishes = parseHands(table.wishes ?? []);
  const { rest } = takeCards(shuffled(fullDeck, seededRandom(seed)), wishes.flat());
  Object.assign(table, { seed: seed + 1, wishes: undefined });
  return Object.fromEntries(
    seatNumbers.map((sid) => {
      const wished = wishes[sid - 1] ?? [];
      return [sid, [...wished, ...rest.splice(0, 27 - wished.length)]];
    }),
  );
}

/** Several hands, as people write cards. A card that two of them name comes from both decks. */
export function parseHands(texts: readonly string[]): number[][] {
  const cards = parseCards(texts.join(' '));
  return texts.map((text) => cards.splice(0, text.split(/\s+/).filter(Boolean).length));
}

const leader = ({ lastFinishUid = [], seats }: Table) =>
  seatNumbers.find((sid) => seats[sid]?.player.uid === lastFinishUid[0]) ?? 1;

const partnerOf = (sid: number) => ((sid + 1) % 4) + 1;

const playsByItself = (seat: Seat) => Boolean(seat.automatic || seat.isTrusteeship);

// What the players ask for

/** Somebody plays cards or passes. What is against the rules, or comes a second time, changes nothing. */
export function chipIn(world: World, table: Table, uid: number, { cards, chipType }: PBReqChipin): void {
  const { deal, phase } = table;
  const sid = seatOf(table, uid)?.sid;
  if (phase !== TableState.playing || !deal || deal.turn.sid !== sid) return;
  const play = { cards, type: chipType };
  if (cards.length || chipType ? isLegal(table, deal, play) : deal.lastPos !== sid) makePlay(world, table, play);
}

/** From now on the server plays this player's cards, until the deal is over. */
export function trust(world: World, table: Table, line: Line): void {
  const seat = seatOf(table, line.player!.uid);
  if (table.phase !== TableState.playing || !seat || !table.deal?.hands[seat.sid].length) return;
  playFor(world, table, seat, { isTrusteeship: true });
  tell(table, line, Id.PBTexasSubCmdID_RespTrust, new PBMatchLiveTrust({ isTrusteeship: true }));
}

export function playFor(world: World, table: Table, seat: Seat, why: Partial<Seat>): void {
  Object.assign(seat, why);
  if (table.phase === TableState.playing && table.deal?.turn.sid === seat.sid) later(world, table, 1, 'act');
}

function isLegal({ magicCard }: Table, { hands, turn, lastPos, acts }: Deal, play: Play): boolean {
  if (takeCards(hands[turn.sid], play.cards).taken.length < play.cards.length) return false;
  const hand = readPlay(play, magicCard);
  return Boolean(hand && (lastPos === turn.sid || hand.compareTo(readPlay(acts[lastPos]!, magicCard)!) > 0));
}

/** The same cards can be several plays: the type and the order of the ranks tell which one is meant. */
function readPlay({ cards, type }: Play, magicCard: number): Hand | undefined {
  const isMeant = (hand: Hand) =>
    cardTypeConvert(hand.type) === type && hand.cards.every((card, i) => (card.value & 0xff) === (cards[i] & 0xff));
  return Hand.createFromValues(cards, magicCard).readings().find(isMeant);
}

// How a deal goes on

function giveTurn(world: World, table: Table, sid: number, state: number): void {
  beginTurn(world, table, sid, state);
  const seat = table.seats[sid]!;
  const message = (uid: number) =>
    new PBUpdateSeat({ state: table.phase, seatInfo: seatRecord(world, table, seat, uid) });
  tellAll(world, table, Id.PBTexasSubCmdID_UpdateSeat, message);
}

export function beginTurn(world: World, table: Table, sid: number, state: number, left = turnTime(world, table)): void {
  const spent = turnTime(world, table) - left;
  const deal = table.deal!;
  deal.turn = { sid, state, since: now(world) - (spent * 1000) / world.game.speed };
  if (state !== SeatTurn.follows) Object.assign(deal, { lastPos: sid, acts: {} });
  // What is played in the last moment is still on its way then: half a second for the line.
  const seat = table.seats[sid]!;
  later(world, table, playsByItself(seat) ? 1 : left + seat.timeout! + 0.5, 'act');
}

function makePlay(world: World, table: Table, play: Play): void {
  const deal = table.deal!;
  const { sid } = deal.turn;
  const seat = table.seats[sid]!;
  seat.timeout = clock(world, table, seat).timeout;
  const hand = takeCards(deal.hands[sid], play.cards).rest;
  deal.hands[sid] = hand;
  deal.acts[sid] = play;
  if (play.cards.length) deal.lastPos = sid;
  if (!hand.length) deal.finished.push(sid);

  const message = new PBDealFlopCards({
    cards: play.cards,
    cardsnum: play.cards.length,
    cardstype: play.type,
    uid: seat.player.uid,
    sid,
    leftcardsnum: hand.length,
    finishNum: hand.length ? 0 : deal.finished.length,
  });
  tellAll(world, table, Id.PBTexasSubCmdID_DealFlopCards, message);

  if (deal.finished.includes(sid) && deal.finished.includes(partnerOf(sid))) {
    settle(world, table);
  } else {
    if (!hand.length) showPartner(world, table, seat);
    const next = nextTurn(deal);
    giveTurn(world, table, next.sid, next.state);
  }
}

/** Whoever still holds cards follows, until it would be the turn of the last play's seat: that leads, or its partner. */
function nextTurn({ hands, turn, lastPos }: Deal): { sid: number; state: number } {
  for (let sid = (turn.sid % 4) + 1; sid !== lastPos; sid = (sid % 4) + 1) {
    if (hands[sid].length) return { sid, state: SeatTurn.follows };
  }
  return hands[lastPos].length
    ? { sid: lastPos, state: SeatTurn.leads }
    : { sid: partnerOf(lastPos), state: SeatTurn.leadsForPartner };
}

/** Who is out looks on with the partner. */
function showPartner(world: World, table: Table, { sid, player }: Seat): void {
  const partner = seatRecord(world, table, table.seats[partnerOf(sid)]!, player.uid);
  const message = new PBUpdateSeat({ state: table.phase, seatInfo: { ...partner, state: SeatTurn.showsCards } });
  for (const line of linesAt(world, table)) {
    if (line.player!.uid === player.uid) tell(table, line, Id.PBTexasSubCmdID_UpdateSeat, message);
  }
}

/** Both partners of a side are out: the side of the first one wins, and rises more the better its second place is. */
export function settle(world: World, table: Table): void {
  const { finished, hands } = table.deal!;
  const rest = seatNumbers.filter((sid) => !finished.includes(sid)).sort((a, b) => hands[a].length - hands[b].length);
  const order = [...finished, ...rest];
  const uidOf = (sid: number) => table.seats[sid]!.player.uid;
  const winners = [order[0], partnerOf(order[0])];
  const winscore = 4 - order.indexOf(winners[1]);
  const message = new PBFinalGame({
    uids: order.map(uidOf),
    winuids: winners.map(uidOf),
    winscore,
    userdata: seatNumbers.map((sid) => ({ uid: uidOf(sid), teamid: sid % 2 ? 1 : 2 })),
  });
  const level = order[0] % 2 ? 'magicCard13' : 'magicCard24';
  table[level] = raised(table[level], winscore);
  table.lastFinishUid = order.map(uidOf);
  table.phase = TableState.settled;
  table.next = [];
  tellAll(world, table, Id.PBTexasSubCmdID_FinalGame, message);
  later(world, table, 8, 'nextDeal');
}

const raised = (levelCard: number, levels: number) => Math.min((levelCard & 0xff) + levels, 14) | (levelCard & ~0xff);

// What is to be seen of it

/** A seat as this player may see it. The own cards are seen, and who is out sees the partner's; nobody else sees any. */
export function seatRecord(world: World, table: Table, seat: Seat, uid: number): Values<PBSeatGuandan> {
  const { deal, phase } = table;
  if (!deal || phase === TableState.settled) return seat;
  const { sid } = seat;
  const viewer = seatOf(table, uid)?.sid;
  const maySee = viewer === sid || (viewer && !deal.hands[viewer].length && partnerOf(viewer) === sid);
  const act = deal.acts[sid];
  return {
    ...seat,
    ...clock(world, table, seat),
    state: deal.turn.sid === sid ? deal.turn.state : 0,
    cards: maySee ? deal.hands[sid] : [],
    cardsnum: deal.hands[sid].length,
    outcards: act?.cards,
    outcardsnum: act?.cards.length,
    outcardstype: act?.type,
    needShow: act ? 1 : 0,
  };
}

/** The deal's share of a snapshot. */
export function dealInfo({ deal, phase, seats, lastFinishUid }: Table): Values<PBTableInfoGuandan> {
  if (!deal || phase === TableState.settled) return { lastFinishUid };
  const { turn, lastPos, finished } = deal;
  return { pos: turn.sid, lastPos, finishUid: finished.map((sid) => seats[sid]!.player.uid), lastFinishUid };
}

const turnTime = (world: World, table: Table) => findMatch(world, table.matchId)!.out_card_time!;

/** What is left of a seat's turn and of its time bank, which begins when the turn's own time is over. */
function clock(world: World, table: Table, { sid, timeout = 0 }: Seat) {
  const totaltime = turnTime(world, table);
  const { turn } = table.deal!;
  if (turn.sid !== sid) return { totaltime, lefttime: 0, timeout };
  const left = totaltime - ((now(world) - turn.since) / 1000) * world.game.speed;
  return {
    totaltime,
    lefttime: Math.max(0, Math.ceil(left)),
    timeout: Math.max(0, Math.ceil(timeout + Math.min(0, left))),
  };
}
