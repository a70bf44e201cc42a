import { Card, returnCards, takeCards, tributeCards, tributeStrength } from '../../../src/cards/index.ts';
import type { Match } from '../world/matches.ts';
import type { Deal } from './deal.ts';
import { seatOf, type Table } from './table.ts';

/** What changes hands before a deal is played, by seats. */
export type Tribute = {
  /** Who pays, and who gets it and gives a card back: two of each after a double win, the better place first. */
  losers: number[];
  winners: number[];
  paid: Gift[];
  returned: Gift[];
  /** Since when the players are asked for what comes next, by the match's time. */
  since: number;
};

/** A card that has left its hand. Who gets it is open (0) until all have paid. */
type Gift = { from: number; to: number; card: number };

/** Nobody owes anything before the first deal of a table, and in matches without tribute. */
export function tributeAfter(match: Match, table: Table): Tribute | undefined {
  const places = (table.lastFinishUid ?? []).flatMap((uid) => seatOf(table, uid)?.sid ?? []);
  if (places.length < 4 || match.pay_tribute_switch !== 2) return undefined;
  const count = table.wasDoubleWin ? 2 : 1;
  return { losers: places.slice(-count), winners: places.slice(0, count), paid: [], returned: [], since: 0 };
}

/** Where the losers hold both big jokers, in one hand or in two, they pay nothing. */
export const resisters = ({ losers }: Tribute, { hands }: Deal): number[] => {
  const jokers = losers.flatMap((sid) => hands[sid].filter((value) => (value & 0xff) === 15).map(() => sid));
  return jokers.length === 2 ? jokers : [];
};

export const isPaid = ({ losers, paid }: Tribute): boolean => paid.length === losers.length;

/** Who still has to give something now. */
export function debtors(tribute: Tribute): number[] {
  const [seats, gifts] = isPaid(tribute) ? [tribute.winners, tribute.returned] : [tribute.losers, tribute.paid];
  return seats.filter((sid) => !gifts.some(({ from }) => from === sid));
}

/** What a seat may give now. */
export const choices = (tribute: Tribute, { hands }: Deal, sid: number, magicCard: number): number[] =>
  isPaid(tribute) ? returnCards(hands[sid]) : tributeCards(hands[sid], magicCard);

/** What an automatic player gives, and the server for whoever is silent. */
export function leastGift(tribute: Tribute, deal: Deal, sid: number, magicCard: number): number {
  const cards = choices(tribute, deal, sid, magicCard).map((value) => Card.fromValue(value, magicCard));
  return cards.sort((a, b) => a.compareTo(b))[0].value;
}

/** Takes a card out of its hand. */
export function give(tribute: Tribute, { hands }: Deal, from: number, card: number, magicCard: number): Gift {
  hands[from] = takeCards(hands[from], [card]).rest;
  const gift = { from, to: 0, card };
  if (isPaid(tribute)) {
    gift.to = tribute.paid.find(({ to }) => to === from)!.from;
    tribute.returned.push(gift);
  } else {
    tribute.paid.push(gift);
    if (isPaid(tribute)) assign(tribute, magicCard);
  }
  return gift;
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

/** All cards reach their new hands. Whoever has paid the best place leads. */
export function exchange({ paid, returned, winners }: Tribute, deal: Deal): void {
  for (const { to, card } of [...paid, ...returned]) deal.hands[to].push(card);
  deal.leader = paid.find(({ to }) => to === winners[0])!.from;
  deal.tribute = undefined;
}

/** What is left of it at once, for a table that nobody looks at. */
export function settleTribute(deal: Deal, tribute: Tribute, magicCard: number): void {
  if (resisters(tribute, deal).length) return;
  for (let [sid] = debtors(tribute); sid; [sid] = debtors(tribute))
    give(tribute, deal, sid, leastGift(tribute, deal, sid, magicCard), magicCard);
  exchange(tribute, deal);
}
