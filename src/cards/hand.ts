import { Card, isJoker, Rank, rankStrength } from './card.ts';
import { CardType, comparable, type Shape, sequenceShapes } from './card_type.ts';

type Options = {
  /** Six cards can read as a wood plate and as a steel plate: this type is tried first. Other types change nothing. */
  refType?: CardType;
};

/** Cards read as a play. */
export class Hand {
  /** What counts against another play of the same type. */
  readonly rankValue: number;

  constructor(
    readonly type: CardType,
    /** The deciding rank: of the group, of the triple before its pair, or the highest of a sequence. */
    readonly rank: Rank,
    /** In the order in which the play is shown, each wild card in the place that it fills. */
    readonly cards: readonly Card[],
    readonly levelRank: Rank,
  ) {
    const isSequence = type in sequenceShapes || type === CardType.ambiguity;
    this.rankValue = isSequence ? rank : rankStrength(rank, levelRank);
  }

  static createFromValues(values: readonly number[], levelValue: number, options?: Options): Hand {
    const cards = values.map((value) => Card.fromValue(value, levelValue));
    return Hand.createHand(cards, Card.value2Rank(levelValue), options);
  }

  static createHand(cards: readonly Card[], levelRank: Rank, { refType }: Options = {}): Hand {
    return new HandHelper(cards, levelRank).evaluate(refType);
  }

  get wildCardCount(): number {
    return this.cards.filter((card) => card.isWild).length;
  }

  /** Above 0 when this play beats the other, and 0 when the two do not compare. */
  compareTo(other: Hand): number {
    if (this.type === other.type) return this.rankValue - other.rankValue;
    return comparable(this.type, other.type) ? this.type - other.type : 0;
  }

  /** The other plays that the same cards can be, thanks to wild cards; with `toBeat`, only those that beat it. */
  variants(toBeat?: Hand): Hand[] {
    const variants = new HandHelper(this.cards, this.levelRank).variants(this);
    return toBeat ? variants.filter((variant) => variant.compareTo(toBeat) > 0) : variants;
  }

  /** Every play that these cards can be. The first is the one taken when nobody chooses. */
  readings(): Hand[] {
    const { type, cards, levelRank } = this;
    if (type === CardType.invalid) return [];
    if (type !== CardType.ambiguity) return [this, ...this.variants()];
    const plates = [CardType.woodPlate, CardType.steelPlate];
    return plates.flatMap((refType) => Hand.createHand(cards, levelRank, { refType }).readings());
  }

  toString(): string {
    const { type, rank, rankValue, cards } = this;
    return `Hand{type: CardType.${CardType[type]}, rank: Rank.${Rank[rank]}, rankValue: ${rankValue}, cards: [${cards.join(', ')}]}`;
  }
}

/** What a number of cards can be. The first type that fits is taken. */
const typesBySize: readonly (readonly CardType[])[] = [
  [],
  [CardType.single],
  [CardType.pair],
  [CardType.triple],
  [CardType.jokerBomb, CardType.bomb4],
  [CardType.bomb5, CardType.straightFlush, CardType.straight, CardType.tripleWithPair],
  [CardType.bomb6, CardType.ambiguity, CardType.woodPlate, CardType.steelPlate],
  [CardType.bomb7],
  [CardType.bomb8],
  [CardType.bomb9],
  [CardType.bomb10],
];

/** One look at a set of cards: sorted and counted once, then asked for one type after the other. */
class HandHelper {
  private readonly normalCards: Card[] = [];
  private readonly wildCards: Card[] = [];
  /** The different ranks of the normal cards, ascending. */
  private readonly ranks: Rank[] = [];
  /** The most normal cards of one rank, and that rank: the highest of several. */
  private mostCount = 0;
  private mostRank = Rank.invalid;

  constructor(
    cards: readonly Card[],
    private readonly levelRank: Rank,
  ) {
    for (const card of cards) (card.isWild ? this.wildCards : this.normalCards).push(card);
    this.normalCards.sort((a, b) => a.rank - b.rank || a.suit - b.suit);

    let count = 0;
    for (const { rank } of this.normalCards) {
      count = rank === this.ranks.at(-1) ? count + 1 : 1;
      if (count === 1) this.ranks.push(rank);
      if (count >= this.mostCount) {
        this.mostCount = count;
        this.mostRank = rank;
      }
    }
  }

  evaluate(refType?: CardType): Hand {
    const types = typesBySize[this.normalCards.length + this.wildCards.length] ?? [];
    const isPlate = refType === CardType.woodPlate || refType === CardType.steelPlate;
    for (const type of isPlate && types.includes(refType) ? [refType, ...types] : types) {
      const rank = this.rankAs(type);
      if (rank !== Rank.invalid) return this.handAs(type, rank);
    }
    return this.handAs(CardType.invalid, Rank.invalid);
  }

  variants(hand: Hand): Hand[] {
    if (this.wildCards.length === 0) return [];
    switch (hand.type) {
      case CardType.straight:
        return this.lowerSequences(hand);
      case CardType.straightFlush: {
        const lower = this.lowerSequences(hand);
        const plain = [hand, ...lower].map(({ rank, cards }) => this.handAs(CardType.straight, rank, cards));
        return [...lower, ...plain];
      }
      case CardType.woodPlate:
        return this.ranks.length === 2 ? this.lowerSequences(hand) : [];
      case CardType.bomb5:
        return this.wildCards.length === 2 ? [this.handAs(CardType.tripleWithPair, hand.rank, hand.cards)] : [];
      case CardType.tripleWithPair: {
        const pairRank = this.ranks.find((rank) => rank !== hand.rank);
        return this.mostCount < 3 && pairRank && !isJoker(pairRank) ? [this.handAs(hand.type, pairRank)] : [];
      }
      default:
        return [];
    }
  }

  /** The deciding rank when the cards are taken as the type, which fits their number; `invalid` when they are not. */
  private rankAs(type: CardType): Rank {
    switch (type) {
      case CardType.jokerBomb:
        return this.normalCards.length === 4 && isJoker(this.ranks[0]) ? Rank.jokerBig : Rank.invalid;
      case CardType.straightFlush:
        return this.normalCards.every((card) => card.suit === this.normalCards[0].suit)
          ? this.rankAs(CardType.straight)
          : Rank.invalid;
      case CardType.straight:
        return this.mostCount === 1 ? this.sequenceRank(5) : Rank.invalid;
      case CardType.woodPlate:
        return this.mostCount <= 2 ? this.sequenceRank(3) : Rank.invalid;
      case CardType.steelPlate:
        return this.mostCount <= 3 ? this.sequenceRank(2) : Rank.invalid;
      case CardType.ambiguity:
        return this.wildCards.length === 2 && this.rankAs(CardType.steelPlate) !== Rank.invalid
          ? this.rankAs(CardType.woodPlate)
          : Rank.invalid;
      case CardType.tripleWithPair:
        return this.tripleRank();
      default:
        return this.commonRank();
    }
  }

  private commonRank(): Rank {
    const [rank = this.levelRank, second] = this.ranks;
    return second || (isJoker(rank) && this.wildCards.length > 0) ? Rank.invalid : rank;
  }

  /**
   * The highest rank of a sequence of so many ranks. The number of cards makes the wild cards fill exactly what is
   * missing, so only the distance between the ranks counts.
   */
  private sequenceRank(length: number): Rank {
    const { ranks } = this;
    const lowest = ranks[0];
    const highest = ranks[ranks.length - 1];
    if (ranks.length < 2 || isJoker(highest)) return Rank.invalid;
    // An ace also stands below the two.
    if (highest === Rank.ace && ranks[ranks.length - 2] <= length) return length;
    return highest - lowest < length ? Math.min(lowest + length - 1, Rank.ace) : Rank.invalid;
  }

  private tripleRank(): Rank {
    const [low, high] = this.ranks;
    if (this.ranks.length !== 2 || isJoker(low) || this.mostCount > 3) return Rank.invalid;
    // Jokers can only be the pair, and no wild card completes it.
    if (isJoker(high)) return this.normalCards.filter(({ rank }) => rank === high).length === 2 ? low : Rank.invalid;
    if (this.mostCount === 3) return this.mostRank;
    return low === this.levelRank ? low : high;
  }

  private handAs(type: CardType, rank: Rank, cards: readonly Card[] = this.cardsInOrder(type, rank)): Hand {
    return new Hand(type, rank, cards, this.levelRank);
  }

  private cardsInOrder(type: CardType, rank: Rank): Card[] {
    const shape = sequenceShapes[type];
    if (shape) return this.cardsInSequence(rank, shape);
    if (type !== CardType.tripleWithPair) return [...this.normalCards, ...this.wildCards];

    const triple = this.normalCards.filter((card) => card.rank === rank);
    const pair = this.normalCards.filter((card) => card.rank !== rank);
    const missing = 3 - triple.length;
    return [...triple, ...this.wildCards.slice(0, missing), ...pair, ...this.wildCards.slice(missing)];
  }

  private cardsInSequence(highest: Rank, { length, copies }: Shape): Card[] {
    const lowest = highest - length + 1;
    const isAce = (card: Card) => card.rank === Rank.ace;
    const normalCards =
      lowest === 1
        ? [...this.normalCards.filter(isAce), ...this.normalCards.filter((card) => !isAce(card))]
        : this.normalCards;
    const cards: Card[] = [];
    let wild = 0;
    for (let place = 0; place < length * copies; place++) {
      const rank = lowest + Math.floor(place / copies);
      const next = normalCards[place - wild];
      cards.push(next?.rank === (rank === 1 ? Rank.ace : rank) ? next : this.wildCards[wild++]);
    }
    return cards;
  }

  /** While the highest cards are wild, they can stand below the lowest instead. */
  private lowerSequences({ type, rank, cards }: Hand): Hand[] {
    const { length, copies } = sequenceShapes[type]!;
    if (!cards.at(-1)!.isWild || rank <= length) return [];
    const lower = this.handAs(type, rank - 1, [...cards.slice(-copies), ...cards.slice(0, -copies)]);
    return [lower, ...this.lowerSequences(lower)];
  }
}
