/*
 * Deals random positions and compares the answers of Hand and HandCards with a slow search that
 * tries each part of a hand and each rank for a wild card. `checkPositions` drives the rounds, the
 * check functions hold one kind of answer each against `readingsOf`, and `fail` throws with the
 * position. The search uses Hand just to hold a type and rank and to compare plays, so it doesn't
 * repeat the shortcuts under test. All randomness comes from one seeded stream, so the order of
 * the draws is part of what a seed means.
 */
import { Card, isJoker, Rank } from './card.ts';
import { CardType, sequenceShapes } from './card_type.ts';
import { fullDeck, seededRandom, shuffled } from './deal.ts';
import { Hand } from './hand.ts';
import { HandCards } from './hand_cards.ts';
import { formatCards } from './notation.ts';

/**
 * Holds the rules against a search without shortcuts: every part of a hand, with every rank for every wild card.
 * A position is a hand that has to beat a play. Throws at the first fault and names the position.
 */
export function checkPositions(count: number, seed: number): void {
  const random = seededRandom(seed);
  const pick = <T>(items: readonly T[]) => items[Math.floor(random() * items.length)];

  // A round counts once for each type of play it tries, so the total can pass `count`. A single is
  // among the plays of each dealt hand, so every round makes progress.
  for (let checked = 0; checked < count; ) {
    const levelRank = pick(suitedRanks);
    const hand = dealSmallHand(levelRank, random);
    // A full hand has 2^27 - 1 parts, too many to search, so its arrangement and hints are checked
    // for being legal but not for being complete.
    const fullHand = toCards(shuffled(fullDeck, random).slice(0, 27), levelRank);
    checkArrangement(hand, levelRank);
    checkArrangement(fullHand, levelRank);

    const readings = partsOf(hand).flatMap((part) => checkReadings(part, levelRank));
    const plays = partsOf(dealSmallHand(levelRank, random)).flatMap((part) => readingsOf(part, levelRank));
    // One play is drawn for each type, or the many singles and pairs would crowd out the rare
    // types.
    for (const type of new Set(plays.map((play) => play.type))) {
      const play = pick(plays.filter((it) => it.type === type));
      const canBeat = readings.some((reading) => reading.compareTo(play) > 0);
      if (new HandCards(hand, levelRank).hasBiggerHand(play) !== canBeat)
        fail(`Can it beat? ${canBeat}`, levelRank, hand, play);
      if (checkHints(hand, play) > 0 !== canBeat) fail(`Should there be hints? ${canBeat}`, levelRank, hand, play);
      checkHints(fullHand, play);
      checked++;
    }
  }
}

/** Holds what the rules read in the cards against all that they can be. */
function checkReadings(cards: readonly Card[], levelRank: Rank): Hand[] {
  const found = Hand.createHand(cards, levelRank).readings();
  const readings = readingsOf(cards, levelRank);
  // The two loops look in opposite directions: this one finds plays that the rules invent, the
  // next one those that they miss.
  for (const it of found) if (!readings.some(sameAs(it))) fail(`Read as ${it}`, levelRank, cards);
  for (const it of readings) if (!found.some(sameAs(it))) fail(`Not read as ${it}`, levelRank, cards);
  // The result of the search is returned, not that of the rules, so that `canBeat` doesn't rest on
  // the code under test.
  return readings;
}

/** The arrangement names each card once, and holds nothing but plays. */
function checkArrangement(hand: readonly Card[], levelRank: Rank): void {
  const groups = new HandCards(hand, levelRank).findOptimalHandCombinations();
  const cards = groups.flatMap((group) => group.cards);
  // Equal length together with distinct, held cards proves that each card is used exactly once.
  if (cards.length !== hand.length || !isPartOf(cards, hand)) fail('A card is lost or doubled', levelRank, hand);
  for (const group of groups) {
    if (checkReadings(group.cards, levelRank).length === 0) fail(`No play: ${group}`, levelRank, hand);
  }
}

/** The number of hints, each of them legal. */
function checkHints(hand: readonly Card[], play: Hand): number {
  const { levelRank } = play;
  const held = new HandCards(hand, levelRank);
  const hints = held.cue(play);
  // The hints are also asked for with an arrangement, which takes another path through `cue`.
  // Those must be legal too, but they don't count in the result.
  for (const hint of [...hints, ...held.cue(play, held.findOptimalHandCombinations())]) {
    if (!isPartOf(hint.cards, hand)) fail(`Hint with cards that are not held: ${hint}`, levelRank, hand, play);
    if (!readingsOf(hint.cards, levelRank).some(sameAs(hint))) fail(`No play: ${hint}`, levelRank, hand, play);
    // Zero is a fault as well: it stands for a tie or for plays that don't compare.
    if (hint.compareTo(play) <= 0) fail(`Beats nothing: ${hint}`, levelRank, hand, play);
  }
  return hints.length;
}

const sameAs = (hand: Hand) => (other: Hand) => other.type === hand.type && other.rankValue === hand.rankValue;

/**
 * Cards are compared as objects, because two small jokers have the same value. A play must
 * therefore carry the very cards of the hand, not copies.
 */
const isPartOf = (cards: readonly Card[], hand: readonly Card[]) =>
  new Set(cards).size === cards.length && cards.every((card) => hand.includes(card));

/** Names the position in the words of the command that shows it. */
function fail(fault: string, levelRank: Rank, hand: readonly Card[], play?: Hand): never {
  const text = (cards: readonly Card[]) => formatCards(cards.map((card) => card.value));
  // The level is written as a card of some suit, and then the suit letter is cut off: 14 becomes
  // dA and then A.
  const level = formatCards([0x0100 | levelRank]).slice(1);
  const position = `level ${level} | ${text(hand)}${play ? ` | beat ${text(play.cards)}` : ''}`;
  throw new Error(`${fault}${play ? `, against ${play}` : ''}\nnpm run cards -- '${position}'`);
}

const toCards = (values: readonly number[], levelRank: Rank) => values.map((value) => Card.fromValue(value, levelRank));

/** Eight cards of a few neighbouring ranks, jokers and wild cards: much can be made of them. */
function dealSmallHand(levelRank: Rank, random: () => number): Card[] {
  const lowest = Math.floor(random() * 13);
  const width = 1 + Math.floor(random() * 6);
  // The ranks wrap around from the ace to the two, so that low aces turn up: with `lowest` 11 and
  // `width` 3, king, ace and two are near.
  const isNear = ({ rank }: Card) => isJoker(rank) || (rank - 2 - lowest + 13) % 13 < width;
  const deck = toCards(shuffled(fullDeck, random), levelRank);
  const wildCards = deck.filter((card) => card.isWild).slice(0, Math.floor(random() * 3));
  // The wild cards go first, so the cut to eight cards can't drop them.
  return [...wildCards, ...deck.filter((card) => isNear(card) && !card.isWild)].slice(0, 8);
}

function partsOf(cards: readonly Card[]): Card[][] {
  // The bits of each number from 1 to 2^n - 1 choose the cards: 5 is binary 101 and takes the
  // first and the third. Eight cards give 255 parts, and the empty one is left out.
  return Array.from({ length: 2 ** cards.length - 1 }, (_, i) => cards.filter((_, bit) => (i + 1) & (1 << bit)));
}

const suitedRanks: readonly Rank[] = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14];

/** All plays that the cards can be. */
function readingsOf(cards: readonly Card[], levelRank: Rank): Hand[] {
  // Alone, wild cards are what they are.
  const normalCards = cards.every((card) => card.isWild) ? cards : cards.filter((card) => !card.isWild);
  const wildCards = cards.length - normalCards.length;
  const isOneSuit = normalCards.every((card) => card.suit === normalCards[0].suit);
  const ranks = normalCards.map((card) => card.rank);
  return readRanks(ranks, wildCards).flatMap(([type, rank]) => {
    const hand = new Hand(type, rank, cards, levelRank);
    if (type !== CardType.straight || !isOneSuit) return [hand];
    // Only a wild card can take another suit.
    const flush = new Hand(CardType.straightFlush, rank, cards, levelRank);
    // With a wild card the same straight counts both as plain and as flush; without one, a single
    // suit leaves just the flush.
    return wildCards > 0 ? [hand, flush] : [flush];
  });
}

type Reading = readonly [CardType, Rank];

/**
 * Kept for the whole run, as the same ranks come up again and again. The level needn't be in the
 * key: these are bare ranks, and Hand works out their strength later.
 */
const knownReadings = new Map<string, readonly Reading[]>();

/** Each wild card takes every rank in turn. */
function readRanks(ranks: readonly Rank[], wildCards: number): readonly Reading[] {
  const key = `${ranks.toSorted((a, b) => a - b)} ${wildCards}`;
  let readings = knownReadings.get(key);
  if (!readings) {
    readings =
      wildCards > 0 ? suitedRanks.flatMap((rank) => readRanks([...ranks, rank], wildCards - 1)) : readNatural(ranks);
    // Different fillings can lead to the same play, such as a six and a seven in either order, so
    // one is kept for each type and rank.
    readings = [...new Map(readings.map((reading) => [reading.join(), reading])).values()];
    knownReadings.set(key, readings);
  }
  return readings;
}

/**
 * The keys are the numbers of cards of each rank, from the lowest rank up. A triple with a pair
 * needs two keys, since either can be the lower one.
 */
const typesByCounts: { [counts: string]: CardType | undefined } = {
  '1': CardType.single,
  '2': CardType.pair,
  '3': CardType.triple,
  '4': CardType.bomb4,
  '5': CardType.bomb5,
  '6': CardType.bomb6,
  '7': CardType.bomb7,
  '8': CardType.bomb8,
  '9': CardType.bomb9,
  '10': CardType.bomb10,
  '2,3': CardType.tripleWithPair,
  '3,2': CardType.tripleWithPair,
  '1,1,1,1,1': CardType.straight,
  '2,2,2': CardType.woodPlate,
  '3,3': CardType.steelPlate,
};

function readNatural(cards: readonly Rank[]): Reading[] {
  const ranks = [...new Set(cards)].sort((a, b) => a - b);
  const counts = ranks.map((rank) => cards.filter((it) => it === rank).length);
  if (counts.join() === '2,2' && isJoker(ranks[0])) return [[CardType.jokerBomb, Rank.jokerBig]];
  const type = typesByCounts[counts.join()];
  if (type === undefined) return [];
  // The rank with the most cards decides: two sevens and three nines count as nine.
  if (!(type in sequenceShapes)) return [[type, ranks[counts.indexOf(Math.max(...counts))]]];

  const aceLow = ranks.at(-1) === Rank.ace ? [1, ...ranks.slice(0, -1)] : ranks;
  // The ace is tried high first, then low: 2 3 4 5 14 fails as it stands but passes as 1 2 3 4 5,
  // with 5 as its rank. Queen, king, ace, two, three fails both ways.
  const sequence = [ranks, aceLow].find((it) => it.every((rank, i) => rank === it[0] + i));
  return sequence ? [[type, sequence.at(-1)!]] : [];
}
