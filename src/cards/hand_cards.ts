import { Card, groupByRank, isJoker, Rank, rankStrength, Suit, takeCards } from './card.ts';
import { arrange } from './card_set.ts';
import { CardType, isPlain, sequenceShapes } from './card_type.ts';
import { Hand } from './hand.ts';

/** A play in the making: its normal cards, and how many wild cards it still needs. */
type Draft = { readonly cards: readonly Card[]; readonly missing: number };

const noCards: readonly Card[] = [];

/** Where a sequence can start. The ace below the two comes last. */
const lowestRanks = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 1];

/** The cards that a player holds, made anew for each question: what beats a play, how is the hand best arranged? */
export class HandCards {
  private readonly wildCards: readonly Card[];
  /** All other cards, by ascending rank: the jokers come last. */
  private readonly normalCards: readonly Card[];
  private readonly rankMap: ReadonlyMap<Rank, readonly Card[]>;
  private foundStraightFlushes?: readonly Hand[];

  constructor(
    private readonly cards: readonly Card[],
    private readonly levelRank: Rank,
  ) {
    this.wildCards = cards.filter((card) => card.isWild);
    this.normalCards = cards.filter((card) => !card.isWild).sort((a, b) => a.rank - b.rank);
    this.rankMap = groupByRank(this.normalCards);
  }

  static createFromValues(values: readonly number[], levelValue: number): HandCards {
    const cards = values.map((value) => Card.fromValue(value, levelValue));
    return new HandCards(cards, Card.value2Rank(levelValue));
  }

  hasBiggerHand(play: Hand): boolean {
    return this.bombsAbove(play).length > 0 || this.sameTypeAbove(play).length > 0;
  }

  /**
   * The plays that beat another, in the order in which to suggest them: first what the player has arranged and what the
   * loose cards give, then what the whole hand gives. There, plays without wild cards come first, and bombs before
   * plain plays with them.
   */
  cue(play: Hand, arranged: readonly Hand[] = []): Hand[] {
    const fromGroups = arranged.filter((hand) => hand.compareTo(play) > 0);
    const fromLooseCards = arranged.length > 0 ? this.without(arranged).cue(play) : [];
    const sameType = this.sameTypeAbove(play).sort((a, b) => this.compareForCue(a, b));
    const bombs = this.bombsAbove(play).sort((a, b) => a.compareTo(b));
    for (const hand of [...fromGroups, ...fromLooseCards]) {
      removeIn(sameType, hand);
      removeIn(bombs, hand);
    }

    const isPlainHand = (hand: Hand) => isPlain(hand.type);
    const isBomb = (hand: Hand) => !isPlain(hand.type);
    const withWildCards = (count: number) => (hand: Hand) => hand.wildCardCount === count;
    return [
      ...fromGroups.filter(isPlainHand),
      ...fromLooseCards.filter(isPlainHand),
      ...fromGroups.filter(isBomb),
      ...fromLooseCards.filter(isBomb),
      ...sameType.filter(withWildCards(0)),
      ...bombs.filter(withWildCards(0)),
      ...bombs.filter(withWildCards(1)),
      ...bombs.filter(withWildCards(2)),
      ...sameType.filter(withWildCards(1)),
      ...sameType.filter(withWildCards(2)),
    ];
  }

  /** The whole hand divided into plays, with as few as possible that are no bombs. */
  findOptimalHandCombinations(): Hand[] {
    const candidates = [
      ...this.jokerBombs(),
      ...this.straightFlushes,
      ...this.sequencesAbove(Rank.min, CardType.straight).map((draft) => this.createHand(draft)),
      ...this.sequencesAbove(Rank.min, CardType.woodPlate).map((draft) => this.createHand(draft)),
    ];
    return arrange([...this.normalCards, ...this.wildCards], this.levelRank, candidates);
  }

  /** Every straight flush that the hand can form, highest first. */
  get straightFlushes(): readonly Hand[] {
    this.foundStraightFlushes ??= this.findStraightFlushes();
    return this.foundStraightFlushes;
  }

  private sameTypeAbove(play: Hand): Hand[] {
    switch (play.type) {
      case CardType.single:
      case CardType.pair:
      case CardType.triple:
        return this.groupsAbove(play.rankValue, play.cards.length).map((draft) => this.createHand(draft));
      case CardType.tripleWithPair:
        return this.triplesWithPairAbove(play.rankValue).map((draft) => this.createHand(draft));
      case CardType.straight:
      case CardType.woodPlate:
      case CardType.steelPlate:
        return this.sequencesAbove(play.rank, play.type).map((draft) => this.createHand(draft, play.type));
      default:
        return [];
    }
  }

  /** So many cards of one rank, strongest first. Jokers take no wild cards; wild cards alone are of the level rank. */
  private groupsAbove(rankValue: number, size: number): (Draft & { rank: Rank })[] {
    const groups: (Draft & { rank: Rank })[] = [];
    if (size <= this.wildCards.length) groups.push({ rank: this.levelRank, cards: [], missing: size });
    for (const [rank, held] of this.rankMap) {
      const missing = Math.max(size - held.length, 0);
      if (missing > (isJoker(rank) ? 0 : this.wildCards.length)) continue;
      groups.push({ rank, cards: held.length > size ? this.sparingFlushes(held).slice(0, size) : held, missing });
    }
    const strength = (group: { rank: Rank }) => rankStrength(group.rank, this.levelRank);
    return groups.filter((group) => strength(group) > rankValue).sort((a, b) => strength(b) - strength(a));
  }

  private triplesWithPairAbove(rankValue: number): Draft[] {
    const pairs = this.groupsAbove(Rank.min, 2).filter((pair) => pair.cards.length > 0);
    return this.groupsAbove(rankValue, 3).flatMap((triple) =>
      pairs
        .filter((pair) => pair.rank !== triple.rank && pair.missing + triple.missing <= this.wildCards.length)
        .map((pair) => ({ cards: [...triple.cards, ...pair.cards], missing: triple.missing + pair.missing })),
    );
  }

  /** One sequence from each held rank upwards, with wild cards in the gaps, and the one from the ace below the two. */
  private sequencesAbove(rank: Rank, type: CardType, rankMap = this.rankMap): Draft[] {
    if (rank === Rank.ace) return [];
    const { length, copies } = sequenceShapes[type]!;
    // Above the ace nothing is held, so wild cards fill these places too. They are then read as lower ranks.
    const held = (it: number) => rankMap.get(it === 1 ? Rank.ace : it) ?? noCards;
    const drafts: Draft[] = [];
    for (const lowest of lowestRanks) {
      const highest = lowest + length - 1;
      if (highest <= rank || held(lowest).length === 0) continue;
      let missing = 0;
      for (let it = lowest; it <= highest && missing <= this.wildCards.length; it++) {
        missing += Math.max(copies - held(it).length, 0);
      }
      if (missing > this.wildCards.length) continue;
      const cards: Card[] = [];
      for (let it = lowest; it <= highest; it++) cards.push(...held(it).slice(0, copies));
      drafts.push({ cards, missing });
    }
    return drafts;
  }

  private findStraightFlushes(): Hand[] {
    const suits = [...new Set(this.normalCards.map((card) => card.suit))].filter((suit) => suit !== Suit.joker);
    return suits
      .flatMap((suit) => {
        const rankMap = groupByRank(this.normalCards.filter((card) => card.suit === suit));
        const drafts = this.sequencesAbove(Rank.min, CardType.straightFlush, rankMap);
        const hands = drafts.map((draft) => this.createHand(draft));
        // With wild cards, several can end at the ace: the first of them holds the most cards of the suit.
        const toAce = hands.find((hand) => hand.rank === Rank.ace);
        return hands.filter((hand) => hand.rank !== Rank.ace || hand === toAce);
      })
      .sort((a, b) => b.rankValue - a.rankValue);
  }

  private jokerBombs(): Hand[] {
    const jokers = [Rank.jokerSmall, Rank.jokerBig].flatMap((rank) => this.rankMap.get(rank) ?? []);
    return jokers.length === 4 ? [Hand.createHand(jokers, this.levelRank)] : [];
  }

  /** Every bomb has all cards of its rank: a part of it is none of its own. */
  private bombsAbove(play: Hand): Hand[] {
    const bombs = [...this.jokerBombs(), ...this.straightFlushes];
    for (const [rank, cards] of this.rankMap) {
      for (let missing = 0; missing <= this.wildCards.length && !isJoker(rank); missing++) {
        if (cards.length + missing >= 4) bombs.push(this.createHand({ cards, missing }));
      }
    }
    return bombs.filter((bomb) => bomb.compareTo(play) > 0);
  }

  /** Cards that no straight flush needs come first. */
  private sparingFlushes(cards: readonly Card[]): Card[] {
    const isNeeded = (card: Card) => this.straightFlushes.some((hand) => hand.cards.some((it) => it.equals(card)));
    return [...cards.filter((card) => !isNeeded(card)), ...cards.filter(isNeeded)];
  }

  private createHand({ cards, missing }: Draft, refType?: CardType): Hand {
    return Hand.createHand([...cards, ...this.wildCards.slice(0, missing)], this.levelRank, { refType });
  }

  private without(hands: readonly Hand[]): HandCards {
    const values = hands.flatMap((hand) => hand.cards.map((card) => card.value));
    return new HandCards(takeCards(this.cards, values).rest, this.levelRank);
  }

  /** Sequences ascend. Other plays come first when they break up the fewest cards: the pair counts, then the triple. */
  private compareForCue(a: Hand, b: Hand): number {
    if (a.type in sequenceShapes) return a.compareTo(b);
    return this.compareRanks(pairRank(a), pairRank(b)) || this.compareRanks(a.rank, b.rank);
  }

  private compareRanks(a: Rank, b: Rank): number {
    const count = (rank: Rank) => this.rankMap.get(rank)?.length ?? 0;
    return count(a) - count(b) || rankStrength(a, this.levelRank) - rankStrength(b, this.levelRank);
  }
}

/** The rank of the pair beside a triple, or else the rank of the play itself. */
const pairRank = ({ rank, cards }: Hand): Rank =>
  cards.find((card) => !card.isWild && card.rank !== rank)?.rank ?? rank;

function removeIn(hands: Hand[], { type, rank }: Hand): void {
  const index = hands.findIndex((hand) => hand.type === type && hand.rank === rank);
  if (index >= 0) hands.splice(index, 1);
}
