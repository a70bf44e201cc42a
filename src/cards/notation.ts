import { fullDeck } from './deal.ts';

/**
 * Card values from the way people write cards, for tests, commands and fixed deals: "h10 sJ d2 small big". A card
 * that is named twice comes from both decks.
 */
export function parseCards(text: string): number[] {
  const deck = [...fullDeck];
  return text
    .split(/\s+/)
    .filter(Boolean)
    .map((name) => {
      const index = deck.findIndex((value) => cardName(value).toLowerCase() === name.toLowerCase());
      if (index < 0) throw new Error(`No such card, or named more than twice: ${name}`);
      return deck.splice(index, 1)[0];
    });
}

export const formatCards = (values: readonly number[]): string => values.map(cardName).join(' ');

function cardName(value: number): string {
  const rank = value & 0xff;
  if (rank === 1) return 'small';
  if (rank === 15) return 'big';
  return ' dchs'[(value >> 8) & 0xf] + ('JQKA'[rank - 11] ?? rank);
}
