import { Card, returnCards, takeCards, tributeCards, tributeStrength } from '../../../src/cards/index.ts';

/** What changes hands before a deal is played, by seats. */
export type Tribute = {
  /** Who pays, and who gets it and gives a card back: two of each after a double win, the better place first. */
  losers: number[];
  winners: number[];
  paid: Gift[];
  returned: Gift[];
};

/** A card that has left its hand. Who gets it is open (0) until all have paid. */
type Gift = { from: number; to: number; card: number };

type Hands = Record<number, number[]>;

/** The big jokers that the losers hold, by seat: with both of them nothing is paid. */
export const bigJokers = (losers: readonly number[], hands: Hands): number[] =>
  losers.flatMap((sid) => hands[sid].filter((value) => (value & 0xff) === 15).map(() => sid));

export const isPaid = ({ losers, paid }: Tribute): boolean => paid.length === losers.length;

/** Who still has to give something now. */
export function debtors(tribute: Tribute): number[] {
  const [seats, gifts] = isPaid(tribute) ? [tribute.winners, tribute.returned] : [tribute.losers, tribute.paid];
  return seats.filter((sid) => !gifts.some(({ from }) => from === sid));
}

/** What may be given now. */
export const choices = (tribute: Tribute, hand: readonly number[], magicCard: number): number[] =>
  isPaid(tribute) ? returnCards(hand) : tributeCards(hand, magicCard);

/** What an automatic player gives, and the server for whoever is silent. */
export function leastGift(tribute: Tribute, hand: readonly number[], magicCard: number): number {
  const cards = choices(tribute, hand, magicCard).map((value) => Card.fromValue(value, magicCard));
  return cards.sort((a, b) => a.compareTo(b))[0].value;
}

/** Takes a card out of its hand. */
export function give(tribute: Tribute, hands: Hands, from: number, card: number, magicCard: number): void {
  hands[from] = takeCards(hands[from], [card]).rest;
  if (isPaid(tribute)) {
    tribute.returned.push({ from, to: tribute.paid.find(({ to }) => to === from)!.from, card });
  } else {
    tribute.paid.push({ from, to: 0, card });
    if (isPaid(tribute)) assign(tribute, magicCard);
  }
}

/** The best place gets the highest card. Equal ones go to the next winner round the table. */
function assign({ paid, winners }: Tribute, magicCard: number): void {
  const wayToFirst = ({ from }: Gift) => (winners[0] - from + 4) % 4;
  const strength = ({ card }: Gift) => tributeStrength(card, magicCard);
  const ranked = paid.toSorted((a, b) => strength(b) - strength(a) || wayToFirst(a) - wayToFirst(b));
  ranked.forEach((gift, i) => {
    gift.to = winners[i];
  });
}

export function exchange({ paid, returned }: Tribute, hands: Hands): void {
  for (const { to, card } of [...paid, ...returned]) hands[to].push(card);
}

/** Whoever has paid the best place leads. */
export const leads = ({ paid, winners }: Tribute): number => paid.find(({ to }) => to === winners[0])!.from;
