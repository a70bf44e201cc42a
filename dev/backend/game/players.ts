import { Card, CardType, Hand, HandCards, isPlain, Rank } from '../../../src/cards/index.ts';

/** What a player knows: the own cards, and of the others only the play on the table and how many cards they hold. */
export type Situation = {
  cards: readonly number[];
  magicCard: number;
  /** The play on the table; none for whoever leads. */
  toBeat?: Hand;
  /** It is the partner's. */
  isPartners: boolean;
  partnerCards: number;
  opponentCards: readonly number[];
  /** Whoever plays fights for a trick as soon as an opponent has so few cards left. */
  temper?: number;
};

/** How an automatic player goes on. Nothing is a pass; whoever leads always plays. */
export function choosePlay(situation: Situation): Hand | undefined {
  const { cards, magicCard, toBeat, isPartners } = situation;
  const beats = (hand: Hand) => !toBeat || hand.compareTo(toBeat) > 0;
  const lastPlay = Hand.createFromValues(cards, magicCard).readings().find(beats);
  if (lastPlay || (toBeat && isPartners)) return lastPlay;
  const held = HandCards.createFromValues(cards, magicCard);
  const groups = held.findOptimalHandCombinations();
  return toBeat ? follow(situation, toBeat, held, groups) : lead(situation, groups);
}

/** For somebody who doesn't move: a pass, or the lowest card. */
export function leastPlay({ cards, magicCard, toBeat }: Situation): Hand | undefined {
  if (toBeat) return undefined;
  const [lowest] = cards.map((value) => Card.fromValue(value, magicCard)).sort((a, b) => a.compareTo(b));
  return Hand.createFromValues([lowest.value], magicCard);
}

/** The cheapest fitting play: it leaves the fewest others, keeps bombs whole and is low. Bombs are for the end. */
function follow(
  { opponentCards, temper = 8 }: Situation,
  toBeat: Hand,
  held: HandCards,
  groups: Hand[],
): Hand | undefined {
  const plainGroups = groups.filter(isPlainHand).length;
  const isUrgent = Math.min(...opponentCards.filter(Boolean)) <= temper || plainGroups <= 2;
  const bombCards = new Set(groups.filter(isBomb).flatMap((bomb) => bomb.cards));

  const plays = held
    .cue(toBeat, groups)
    .filter((hand) => isPlainHand(hand) && !hand.cards.some((card) => bombCards.has(card)))
    .map((hand) => ({ hand, left: playsLeft(groups, hand) }))
    .filter(({ left }) => left <= plainGroups + (isUrgent ? 1 : 0))
    .sort((a, b) => a.left - b.left || a.hand.compareTo(b.hand));
  if (plays.length) return plays[0].hand;
  return isUrgent ? lowest(groups.filter((hand) => isBomb(hand) && hand.compareTo(toBeat) > 0)) : undefined;
}

/** Low cards go first, in a play that helps a partner with few cards out, and that doesn't help an opponent. */
function lead({ partnerCards, opponentCards }: Situation, groups: Hand[]): Hand {
  const plain = groups.filter(isPlainHand);
  if (!plain.length) return lowest(groups)!;
  const plays = plain.map((hand) => (hand.type === CardType.triple ? withPair(hand, plain) : hand));
  const fits = (count: number) => (hand: Hand) => hand.cards.length === count;
  const helping = plays.filter(fits(partnerCards));
  if (helping.length) return lowest(helping)!;
  const safe = plays.filter((hand) => !opponentCards.some((count) => fits(count)(hand)));
  return safe.length ? lowest(safe)! : plays.reduce((best, hand) => (hand.rankValue > best.rankValue ? hand : best));
}

const isPlainHand = (hand: Hand) => isPlain(hand.type);
const isBomb = (hand: Hand) => !isPlain(hand.type);

/** The play with the lowest cards; of bombs, the weakest. */
function lowest(hands: readonly Hand[]): Hand | undefined {
  const height = ({ cards }: Hand) => cards.reduce((sum, card) => sum + strength(card), 0) / cards.length;
  return hands.toSorted((a, b) => (isBomb(a) ? a.compareTo(b) : height(a) - height(b)))[0];
}

const strength = (card: Card) => (card.isLevel ? Rank.level : card.rank);

/** A low pair goes along with a triple. */
function withPair(triple: Hand, hands: readonly Hand[]): Hand {
  const pairs = hands.filter((hand) => hand.type === CardType.pair && hand.rank <= 10 && !hand.wildCardCount);
  const pair = lowest(pairs);
  return pair ? Hand.createHand([...triple.cards, ...pair.cards], triple.levelRank) : triple;
}

/** How many plays, bombs not counted, the arranged hand still takes after this one. */
function playsLeft(groups: readonly Hand[], play: Hand): number {
  let count = 0;
  for (const { type, cards } of groups) {
    const rest = cards.filter((card) => !play.cards.includes(card));
    if (rest.length === cards.length) count += isPlain(type) ? 1 : 0;
    else count += new Set(rest.map((card) => card.rank)).size;
  }
  return count;
}
