/** The rules of Guandan, without any view: the table, the replay, posters and the automatic players all ask here. */
export { Card, Rank, Suit, takeCards } from './card.ts';
export { CardCue, type GameCard } from './card_cue.ts';
export { CardType, cardTypeConvert, cardTypeLocalConvert, comparable, isPlain } from './card_type.ts';
export { fullDeck, seededRandom, shuffled } from './deal.ts';
export { Hand } from './hand.ts';
export { HandCards } from './hand_cards.ts';
export { formatCards, parseCards } from './notation.ts';
export { returnCards, tributeCards, tributeStrength } from './tribute.ts';
