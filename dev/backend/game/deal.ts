import {
  cardTypeConvert,
  fullDeck,
  Hand,
  parseCards,
  seededRandom,
  shuffled,
  takeCards,
} from '../../../src/cards/index.ts';
import { SeatTurn } from '../../../src/table/model/table_messages.ts';
import { choosePlay, leastPlay } from './players.ts';
import { partnerOf, seatNumbers, type Table } from './table.ts';
import type { Tribute } from './tribute.ts';

/** A deal as it stands. The hands are kept here and not in the seats, so that no seat's record shows them by accident. */
export type Deal = {
  hands: Record<number, number[]>;
  /** For the records: the hands with which the players began, and all that they played. */
  record: DealRecord;
  /** Until its cards have changed hands. */
  tribute?: Tribute;
  /** Who leads after it. */
  leader?: number;
  /** Whose turn it is, and since when by the match's time. Before the first turn it is nobody's. */
  turn: { sid: number; state: number; since: number };
  /** The seat whose play must be beaten; the one in turn if it leads. */
  lastPos: number;
  /** What each seat did in this trick. */
  acts: Partial<Record<number, Play>>;
  /** The trick before, until somebody plays in this one. */
  before?: Pick<Deal, 'lastPos' | 'acts'>;
  /** The seats that are out, in order. */
  finished: number[];
  /** What a referee has decided about its rate while its result was disputed. */
  rate?: number;
};

/** How a deal was played, card by card. */
export type DealRecord = { hands: number[][]; plays: [sid: number, type: number, cards: number[]][] };

/** Cards in the order in which the play is read, and its type as the protocol numbers it. A pass has neither. */
export type Play = { cards: number[]; type: number };
export const pass: Play = { cards: [], type: 0 };
export const toPlay = (hand: Hand): Play => ({
  cards: hand.cards.map((card) => card.value),
  type: cardTypeConvert(hand.type),
});

export const newDeal = (hands: Deal['hands']): Deal => ({
  hands,
  record: { hands: [], plays: [] },
  turn: { sid: 0, state: 0, since: 0 },
  lastPos: 0,
  acts: {},
  finished: [],
});

export function dealHands(table: Table): Deal['hands'] {
  const wishes = parseHands(table.wishes ?? []);
  const { rest } = takeCards(shuffled(fullDeck, seededRandom(table.seed)), wishes.flat());
  Object.assign(table, { seed: table.seed + 1, wishes: undefined });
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

// How a deal goes on

export function takeTurn(deal: Deal, sid: number, state: number, since = 0): void {
  deal.turn = { sid, state, since };
  if (!deal.record.plays.length) deal.record.hands = seatNumbers.map((seat) => deal.hands[seat]);
  if (state === SeatTurn.follows) return;
  const { lastPos, acts } = deal;
  Object.assign(deal, { before: { lastPos, acts }, lastPos: sid, acts: {} });
}

export function makePlay(deal: Deal, play: Play): void {
  const { sid } = deal.turn;
  deal.record.plays.push([sid, play.type, play.cards]);
  deal.hands[sid] = takeCards(deal.hands[sid], play.cards).rest;
  deal.acts[sid] = play;
  deal.before = undefined;
  if (play.cards.length) deal.lastPos = sid;
  if (!deal.hands[sid].length) deal.finished.push(sid);
}

/** Both partners of a side are out. */
export const isOver = ({ finished }: Deal): boolean => finished.some((sid) => finished.includes(partnerOf(sid)));

/** Whoever still holds cards follows, until it would be the turn of the last play's seat: that leads, or its partner. */
export function nextTurn({ hands, turn, lastPos }: Deal): { sid: number; state: number } {
  for (let sid = (turn.sid % 4) + 1; sid !== lastPos; sid = (sid % 4) + 1) {
    if (hands[sid].length) return { sid, state: SeatTurn.follows };
  }
  return hands[lastPos].length
    ? { sid: lastPos, state: SeatTurn.leads }
    : { sid: partnerOf(lastPos), state: SeatTurn.leadsForPartner };
}

/** Who is left in the end stands in the order of the cards that they still hold. */
export function finishingOrder({ finished, hands }: Deal): number[] {
  const rest = seatNumbers.filter((sid) => !finished.includes(sid)).sort((a, b) => hands[a].length - hands[b].length);
  return [...finished, ...rest];
}

// What is played

/** What an automatic player does in this turn, or what the server does for somebody who let all the time pass. */
export function choose({ deal, magicCard, seats }: Table, { automatic }: { automatic: boolean }): Play {
  const { hands, turn, acts, lastPos } = deal!;
  const { sid } = turn;
  const partner = partnerOf(sid);
  const situation = {
    cards: hands[sid],
    magicCard,
    toBeat: lastPos === sid ? undefined : readPlay(acts[lastPos]!, magicCard),
    isPartners: lastPos === partner,
    partnerCards: hands[partner].length,
    opponentCards: seatNumbers
      .filter((other) => other !== sid && other !== partner)
      .map((other) => hands[other].length),
  };
  // No two people play alike, so that the same cards end differently at every table.
  const temper = 4 + ((seats[sid]!.player.uid * 7) % 10);
  const choice = automatic ? choosePlay({ ...situation, temper }) : leastPlay(situation);
  return choice ? toPlay(choice) : pass;
}

export function isLegal({ hands, turn, lastPos, acts }: Deal, magicCard: number, play: Play): boolean {
  if (!play.cards.length && !play.type) return lastPos !== turn.sid;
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
