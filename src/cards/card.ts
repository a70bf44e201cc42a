export enum Rank {
  jokerBig = 100,
  jokerSmall = 99,
  /** What a level card counts where it outranks the ace. No card has this rank. */
  level = 15,
  ace = 14,
  king = 13,
  queen = 12,
  jack = 11,
  ten = 10,
  nine = 9,
  eight = 8,
  seven = 7,
  six = 6,
  five = 5,
  four = 4,
  three = 3,
  two = 2,
  min = 0,
  invalid = -1,
}

export enum Suit {
  diamond,
  club,
  heart,
  spade,
  joker,
}

/**
 * A card as the rules of play see it. Cards travel as one integer, the card value: the rank in the low byte (2 to 14,
 * 1 the small joker, 15 the big one), the suit in the next (1 to 4, with 0x10 added in the second deck).
 */
export class Card {
  constructor(
    readonly suit: Suit,
    readonly rank: Rank,
    readonly isLevel: boolean,
    readonly value: number,
  ) {}

  /** Of `levelValue` only the rank counts: it names the level of the deal. */
  static fromValue(value: number, levelValue: number): Card {
    const rank = Card.value2Rank(value);
    return new Card(Card.value2Suit(value), rank, rank === Card.value2Rank(levelValue), value);
  }

  static value2Rank(value: number): Rank {
    const rank = value & 0xff;
    if (rank === 1) return Rank.jokerSmall;
    if (rank === 15) return Rank.jokerBig;
    if (rank > 15) throw new RangeError(`No rank in card value ${value}`);
    return rank;
  }

  static value2Suit(value: number): Suit {
    const rank = value & 0xff;
    if (rank === 1 || rank === 15) return Suit.joker;
    const suit = (value >> 8) & ~0x10;
    if (suit < 1 || suit > 4) throw new RangeError(`Invalid card value: ${value}`);
    return suit - 1;
  }

  /** A heart of the level rank stands for any card but a joker. */
  get isWild(): boolean {
    return this.isLevel && this.suit === Suit.heart;
  }

  /** By rank, with level cards above the aces, then by suit. */
  compareTo(other: Card): number {
    if (this.rank === other.rank) return this.suit - other.suit;
    return (this.isLevel ? Rank.level : this.rank) - (other.isLevel ? Rank.level : other.rank);
  }

  /** The two decks' copies of a card are equal. */
  equals(other: Card): boolean {
    return this.suit === other.suit && this.rank === other.rank;
  }

  toString(): string {
    return `Card{suit: Suit.${Suit[this.suit]}, rank: Rank.${Rank[this.rank]}}`;
  }
}

export const isJoker = (rank: Rank): boolean => rank >= Rank.jokerSmall;

/** What a rank counts where the level outranks the ace: everywhere but in sequences. */
export const rankStrength = (rank: Rank, levelRank: Rank): number => (rank === levelRank ? Rank.level : rank);

/** Groups follow each other as their first cards do. */
export function groupByRank(cards: readonly Card[]): Map<Rank, Card[]> {
  const groups = new Map<Rank, Card[]>();
  for (const card of cards) {
    const group = groups.get(card.rank);
    if (group) group.push(card);
    else groups.set(card.rank, [card]);
  }
  return groups;
}

/**
 * Takes cards out of a hand by their values, each card once: with two equal jokers in hand, one value takes one joker.
 * `taken` follows the order of `values`, and is shorter where the hand lacks some.
 */
export function takeCards<T extends number | { readonly value: number }>(
  hand: readonly T[],
  values: readonly number[],
): { taken: T[]; rest: T[] } {
  const rest = [...hand];
  const taken = values.flatMap((value) => {
    const index = rest.findIndex((card) => (typeof card === 'number' ? card : card.value) === value);
    return index < 0 ? [] : rest.splice(index, 1);
  });
  return { taken, rest };
}
