import { Card, Rank, rankStrength } from './card.ts';

/** How high a card counts as tribute: by its rank alone, the level above the ace. */
export const tributeStrength = (value: number, levelValue: number): number =>
  rankStrength(Card.value2Rank(value), Card.value2Rank(levelValue));

/** What the loser of a deal can pay to the winner: the highest card, or one of several. A wild card never goes. */
export function tributeCards(hand: readonly number[], levelValue: number): number[] {
  const values = hand.filter((value) => !Card.fromValue(value, levelValue).isWild);
  const highest = Math.max(...values.map((value) => tributeStrength(value, levelValue)));
  return values.filter((value) => tributeStrength(value, levelValue) === highest);
}

/** What the winner can give in return. */
export const returnCards = (hand: readonly number[]): number[] =>
  hand.filter((value) => Card.value2Rank(value) <= Rank.ten);
