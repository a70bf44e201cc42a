/** A card for drawing and laying out. The rules of play use `Card`. */
export type GameCard = {
  /** 2 to 14 (ace), 16 the small joker, 17 the big one. */
  readonly rankNumber: number;
  readonly isLevel: boolean;
  readonly value: number;
};

export const CardCue = {
  getGameCardByValue(value: number, levelValue: number): GameCard {
    const rank = value & 0xff;
    const rankNumber = rank === 1 ? 16 : rank === 15 ? 17 : rank;
    return { rankNumber, isLevel: rankNumber === (levelValue & 0xff), value };
  },

  /** In place, highest first: jokers, level cards, aces, down to the twos. */
  cardValueSort: (cards: GameCard[]): GameCard[] =>
    exchangeSort(cards, (card) => (card.isLevel ? 15 : card.rankNumber)),

  /** In place: spades, hearts, clubs, then diamonds. Both decks' copies of a card count the same. */
  flowerColorSort: (cards: GameCard[]): GameCard[] => exchangeSort(cards, ({ value }) => (value >> 8) & ~0x10),

  /** The columns of a sorted hand: one for each rank, in the order of first appearance, each sorted by suit. */
  groupSameValues(cards: readonly GameCard[]): GameCard[][] {
    const groups = new Map<number, GameCard[]>();
    for (const card of cards) {
      const group = groups.get(card.rankNumber);
      if (group) group.push(card);
      else groups.set(card.rankNumber, [card]);
    }
    return [...groups.values()].map(CardCue.flowerColorSort);
  },
};

/**
 * Highest key first. Cards with equal keys can change places, always in the same way, and the look of a hand depends
 * on it: a stable sort would lay out the same hand differently.
 */
function exchangeSort<T>(items: T[], key: (item: T) => number): T[] {
  for (let i = 0; i < items.length; i++) {
    for (let j = i + 1; j < items.length; j++) {
      if (key(items[i]) < key(items[j])) [items[i], items[j]] = [items[j], items[i]];
    }
  }
  return items;
}
