import { Hand, parseCards } from '../../../src/cards/index.ts';
import { TableState } from '../../../src/common/enums.ts';
import { SeatTurn } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import { newDeal, parseHands, pass, toPlay } from './deal.ts';
import { rememberPlaces, type Seat, seatNumbers, type Table } from './table.ts';
import { tributeSteps } from './tribute_steps.ts';
import { beginDeal, beginTurn } from './turns.ts';

/** A deal from its middle on. Seat 1 is the phone's, 3 its partner. */
export type Moment = {
  about?: string;
  /** What the seats hold, as people write cards: "h5 s10 big". Who holds nothing is out. */
  hands: readonly string[];
  /** Who is in turn; seat 1 unless given. */
  turn?: number;
  /** What the seats have done in this trick, in order. An empty text is a pass. Without any, the seat in turn leads. */
  trick?: readonly (readonly [sid: number, cards: string])[];
  /** "2" to "A". */
  level?: string;
  /** What is left of the turn and of the time bank, in seconds. */
  time?: readonly [turn: number, bank: number];
  /** The seats as they went out in the deal before: then this one begins with its tribute, and shuffled cards fill the hands. */
  places?: readonly number[];
};

/** Moments that are rare or far in a deal, made to be looked at. */
export const moments = {
  plays: {
    about: 'Lead every play but bombs',
    hands: [
      'd3 c4 h5 s6 d7 d8 c8 d9 c9 d10 c10 dJ cJ hJ dQ cQ hQ dK cK hK h4 s4 c6 h6 sA',
      'c3 h3 s5 d6 s7',
      's3 d4 d5 c7 h7 s8',
      'd3 c5 s6 h8 s9 h10',
    ],
  },
  bombs: {
    about: 'Lead every bomb',
    hands: [
      'd3 c3 h3 s3 d5 c5 h5 s5 d5 s6 s7 s8 s9 s10 d4 c4 h4 s4 d4 c4 small small big big',
      'c6 h7 c8 dJ hQ',
      'd7 h8 c9 sJ dQ sK',
      'c7 d8 h9 cJ sQ dK',
    ],
  },
  follow: {
    about: 'Beat a pair, or pass',
    hands: ['d6 c6 d9 c9 hK sK d7 d8 c10 s10 h10 sA h2', 'c3 d4 h8 hQ dA', 's3 c4 s8 dJ cQ hA', 'h3 h4 c8 hJ sQ cA'],
    trick: [[4, 'd5 c5']],
  },
  readings: {
    about: 'Lead cards that read several ways',
    hands: ['d4 c4 d5 c5 d10 cJ sQ h9 h9', 'c3 h6 d7 sK', 's3 s6 c8 hK', 'h3 d6 s8 dK'],
    level: '9',
  },
  stuck: {
    about: 'Four jokers: nothing beats them',
    hands: ['d3 c3 h3 s3 sA', 'c4 d7 hQ', 's4 c8 dJ', 'h4 d8 cK'],
    trick: [[4, 'small small big big']],
  },
  lastCard: {
    about: 'One card left, and it is too low',
    hands: ['d5', 'c4 d7 hQ sA h3', 's4 c8 dJ h3 s6', 'h4 d8 cK s7 c9'],
    trick: [[4, 'sK']],
  },
  lastSeconds: {
    about: 'Three seconds left, and five in the time bank',
    hands: ['d5 c5 h8 s9', 'c4 d7 hQ sA', 's4 c8 dJ h3', 'h4 d8 cK s7'],
    time: [3, 5],
  },
  goOut: {
    about: 'Go out first; the partner takes over the wind',
    hands: ['big big', 'c4 d7 hQ sA h3', 's4 d9 c9 dJ h5', 'h4 d8 cK s7 c10'],
  },
  wind: {
    about: 'Take over the wind of a partner who is out',
    hands: ['d5 c8 s8 hJ', 'c6 d7 s9 d10', '', 's4 c7 hK'],
    trick: [
      [3, 'big'],
      [4, ''],
      [1, ''],
    ],
    turn: 2,
  },
  watching: {
    about: 'Out already: look on with the partner',
    hands: ['', 'c4 d7 hQ sA h3 d3 s9', 's4 d9 c9 dJ h5 h6 s8 sK', 'h4 d8 cK s7 c10 cJ'],
    turn: 2,
  },
  win: {
    about: 'The partner is out, the own last card wins by three levels',
    hands: ['sA', 'c4 d7 hQ', '', 'h4 d8 cK'],
  },
  lose: {
    about: 'An opponent is out, the other one has one card and leads',
    hands: ['c4 d7 hQ', '', 'h4 d8 cK', 'sA'],
    turn: 4,
  },
  payTribute: {
    about: 'Last before: pay tribute',
    hands: ['s2 c2 h2 sA', 'big big small small s2'],
    places: [2, 3, 4, 1],
  },
  returnTribute: {
    about: 'First before: get tribute and return a card',
    hands: ['big d3', '', '', 'big'],
    places: [1, 2, 3, 4],
  },
  payDouble: {
    about: 'Both partners pay tribute',
    hands: ['big', 'big'],
    places: [2, 4, 1, 3],
  },
  returnDouble: {
    about: 'Both opponents pay; what is returned stays hidden',
    hands: ['big d3', 'big'],
    places: [1, 3, 2, 4],
  },
  watchTribute: {
    about: 'Two others pay and return',
    hands: ['big', '', '', 'big'],
    places: [2, 1, 3, 4],
  },
  resist: {
    about: 'Two big jokers: no tribute',
    hands: ['big big'],
    places: [2, 3, 4, 1],
  },
  resistTogether: {
    about: 'One big joker each: no tribute from two partners',
    hands: ['big', '', 'big'],
    places: [2, 4, 1, 3],
  },
} satisfies Record<string, Moment>;

export type MomentName = keyof typeof moments;

export function setMoment(world: World, table: Table, moment: Moment): void {
  Object.assign(table, sameLevel(moment.level ?? '2'), { next: [] });
  if (moment.places) beginWithTribute(world, table, moment.hands, moment.places);
  else beginInPlay(world, table, moment);
}

function beginWithTribute(world: World, table: Table, wishes: readonly string[], places: readonly number[]): void {
  Object.assign(table, { phase: TableState.dealt, wishes });
  rememberPlaces(table, places);
  beginDeal(world, table);
  tributeSteps.beginTribute(world, table);
}

function beginInPlay(world: World, table: Table, { hands, turn = 1, trick = [], time = [15, 30] }: Moment): void {
  const cards = parseHands([...hands, ...trick.map(([, played]) => played)]);
  const deal = newDeal(Object.fromEntries(seatNumbers.map((sid) => [sid, cards[sid - 1]])));
  deal.finished = seatNumbers.filter((sid) => !hands[sid - 1]);
  trick.forEach(([sid], i) => {
    const [hand] = Hand.createFromValues(cards[i + 4], table.magicCard).readings();
    deal.acts[sid] = hand ? toPlay(hand) : pass;
    if (hand) deal.lastPos = sid;
  });
  Object.assign(table, { phase: TableState.playing, deal });
  for (const seat of Object.values(table.seats) as Seat[]) {
    Object.assign(seat, { timeout: time[1], isTrusteeship: false });
  }
  beginTurn(world, table, turn, trick.length ? SeatTurn.follows : SeatTurn.leads, time[0]);
}

/** Both sides at one level, "2" to "A". */
export function sameLevel(level: string) {
  const [magicCard] = parseCards(`h${level}`);
  return { magicCard, magicCard13: magicCard, magicCard24: magicCard };
}
