import { type Card, groupByRank, isJoker, type Rank } from './card.ts';
import { CardType } from './card_type.ts';
import { Hand } from './hand.ts';

/**
 * Divides a whole hand into plays. Of all ways to take out some of the candidates, it finds the first that leaves the
 * fewest plays, not counting bombs; the other cards are grouped by rank. `cards` ascend by rank, wild cards last.
 */
export function arrange(cards: readonly Card[], levelRank: Rank, candidates: readonly Hand[]): Hand[] {
  const bits = new CardBits(cards);
  const plays = candidates.map((hand) => ({ type: hand.type, choices: bits.choicesFor(hand) }));

  let best = new CardSet(bits, bits.all);
  let fewest = best.totalHands;
  const search = (set: CardSet, from: number) => {
    for (let i = from; i < plays.length; i++) {
      const next = set.addUsedHand(plays[i]);
      if (next) search(next, i + 1);
    }
    const { totalHands } = set;
    if (totalHands < fewest) {
      best = set;
      fewest = totalHands;
    }
  };
  search(best, 0);
  return best.toHands(levelRank);
}

/** A play to take out: for each of its cards, those that can serve. */
type Play = { readonly type: CardType; readonly choices: readonly number[] };

/** The up to 27 cards of a hand as bits of one integer, lowest first: the search copies no lists. */
class CardBits {
  readonly all: number;
  private wildCards = 0;
  private readonly ranks = new Map<Rank, number>();
  private readonly suits = [0, 0, 0, 0, 0];
  /** The normal cards of each rank. */
  private readonly groups: readonly number[];

  constructor(private readonly cards: readonly Card[]) {
    this.all = 2 ** cards.length - 1;
    cards.forEach(({ isWild, rank, suit }, i) => {
      const bit = 1 << i;
      if (isWild) this.wildCards |= bit;
      this.ranks.set(rank, (this.ranks.get(rank) ?? 0) | bit);
      this.suits[suit] |= bit;
    });
    this.groups = [...this.ranks.values()].map((rank) => rank & ~this.wildCards);
  }

  /** Wild cards and straight flushes need their very cards; elsewhere only the rank counts. */
  choicesFor({ type, cards }: Hand): number[] {
    return cards.map((card) => {
      const exact = card.isWild || type === CardType.straightFlush;
      return this.ranks.get(card.rank)! & (exact ? this.suits[card.suit] : this.all);
    });
  }

  isOneSuit(bits: number): boolean {
    const normalCards = bits & ~this.wildCards;
    return this.suits.some((suit) => (normalCards & suit) === normalCards);
  }

  /** The ranks that would go as one play each. Four cards and more are a bomb and don't count. */
  countPlainGroups(bits: number): number {
    let count = 0;
    for (const group of this.groups) {
      const first = bits & group;
      const fourth = dropLowest(dropLowest(dropLowest(first)));
      if (first && !fourth) count++;
    }
    return count;
  }

  cardsOf(bits: number): Card[] {
    return this.cards.filter((_, i) => bits & (1 << i));
  }
}

const dropLowest = (bits: number): number => bits & (bits - 1);

/** One state of the search: the cards that no play has taken, and how it came about. */
class CardSet {
  constructor(
    private readonly bits: CardBits,
    private readonly unused: number,
    private readonly usedHandNotBoomLength = 0,
    private readonly last?: { before: CardSet; type: CardType },
  ) {}

  /** How many plays the hand still takes, not counting bombs. */
  get totalHands(): number {
    return this.usedHandNotBoomLength + this.bits.countPlainGroups(this.unused);
  }

  /** The set without the cards of the play, if it holds them all. */
  addUsedHand({ type, choices }: Play): CardSet | undefined {
    let unused = this.unused;
    for (const choice of choices) {
      const fitting = unused & choice;
      if (!fitting) return undefined;
      unused ^= fitting & -fitting; // the lowest card that fits
    }
    // A straight can turn out to be of one suit when it gets other cards than the candidate had.
    const isBomb =
      type === CardType.jokerBomb ||
      type === CardType.straightFlush ||
      (type === CardType.straight && this.bits.isOneSuit(this.unused ^ unused));
    return new CardSet(this.bits, unused, this.usedHandNotBoomLength + (isBomb ? 0 : 1), { before: this, type });
  }

  toHands(levelRank: Rank): Hand[] {
    const usedHands = this.usedHands(levelRank);
    const isFlush = (hand: Hand) => hand.type === CardType.straightFlush;

    const unused = this.bits.cardsOf(this.unused);
    const wildCards = unused.filter((card) => card.isWild);
    const groups = [...groupByRank(unused.filter((card) => !card.isWild)).values()];
    const helped = wildCards.length ? groupToHelp(groups, wildCards.length) : undefined;
    const rest = groups.filter((group) => group !== helped);
    if (helped) rest.unshift([...helped, ...wildCards]);

    return [
      ...usedHands.filter(isFlush),
      ...usedHands.filter((hand) => !isFlush(hand)),
      ...rest.map((cards) => Hand.createHand(cards, levelRank)),
    ];
  }

  private usedHands(levelRank: Rank): Hand[] {
    if (!this.last) return [];
    const { before, type } = this.last;
    const cards = this.bits.cardsOf(before.unused ^ this.unused);
    return [...before.usedHands(levelRank), Hand.createHand(cards, levelRank, { refType: type })];
  }
}

/** Wild cards make the highest possible new bomb, or else join the largest group; empty when there are only jokers. */
function groupToHelp(groups: readonly Card[][], wildCards: number): Card[] {
  const suited = groups.filter(([card]) => !isJoker(card.rank));
  const bombs = suited.filter(({ length }) => length <= 3 && length + wildCards >= 4);
  return bombs.at(-1) ?? suited.reduce((largest, group) => (group.length >= largest.length ? group : largest), []);
}
