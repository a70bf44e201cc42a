import { Card, Rank } from './card.ts';

const strength = ({ isLevel, rank }: Card) => (isLevel ? Rank.level : rank);

/** What the loser of a deal can pay to the winner: the highest card, or one of several. A wild card never goes. */
export function tributeCards(hand: readonly number[], levelValue: number): number[] {
  const cards = hand.map((value) => Card.fromValue(value, levelValue)).filter((card) => !card.isWild);
  const highest = Math.max(...cards.map(strength));
  return cards.filter((card) => strength(card) === highest).map(({ value }) => value);
}

/** What the winner can give in return. */
export const returnCards = (hand: readonly number[], levelValue: number): number[] =>
  hand.filter((value) => Card.fromValue(value, levelValue).rank <= Rank.ten);
