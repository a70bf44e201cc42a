/*
 * Checks which play choosePlay picks from a small hand. Each row's card texts are parsed into a
 * situation, and the chosen hand is turned back into text for the comparison.
 */
import { expect, test } from 'vitest';
import { formatCards, Hand, parseCards } from '../../../src/cards/index.ts';
import { choosePlay, type Situation } from './players.ts';

const magicCard = 0x302;
/**
 * Twenty is above the default temper of 8, so these counts make nothing urgent; the bomb row
 * lowers one to 3, and the four nines go out.
 */
const many = { partnerCards: 20, opponentCards: [20, 20] };
const partners = { isPartners: true };

test.each<[string, cards: string, toBeat: string, choice: string, Partial<Situation>?]>([
  ['the cheapest card that fits', 'd3 s8 c9 hK sA d5 c5', 'd7', 's8'],
  ['no card out of a pair while another one fits', 'd8 c8 s9 d3 h4 h5', 'd7', 's9'],
  ['a pass while the partner stands', 'd3 s8 c9 hK sA', 'd7', 'pass', partners],
  ['the last card, even over the partner', 's8', 'd7', 's8', partners],
  ['a bomb stays in the hand early on', 'd9 c9 h9 s9 d3 c4 s6 hQ sJ', 'dK cK', 'pass'],
  [
    'a bomb stops an opponent who is nearly out',
    'd9 c9 h9 s9 d3 c4 s6 hQ sJ',
    'dK cK',
    'd9 c9 h9 s9',
    { opponentCards: [3, 20] },
  ],
  ['low cards lead', 'd3 c3 s8 hK hK dA', '', 'd3 c3'],
  ['a pair for a partner who holds two cards', 'd3 s8 d9 c9 hK dA', '', 'd9 c9', { partnerCards: 2 }],
  ['no single for an opponent who holds one card', 'd3 s8 d9 c9 hK dA', '', 'd9 c9', { opponentCards: [1, 9] }],
])('%s', (_, cards, played, choice, situation) => {
  // An empty text leaves toBeat undefined, and the hand leads.
  const toBeat = played ? Hand.createFromValues(parseCards(played), magicCard) : undefined;
  // Later spreads win, so a row overrides the defaults before it.
  const hand = choosePlay({ cards: parseCards(cards), magicCard, toBeat, isPartners: false, ...many, ...situation });
  expect(hand ? formatCards(hand.cards.map((card) => card.value)) : 'pass').toBe(choice);
});
