/** The plays. The value compares them: from `bomb4` on, a higher one beats every lower one. */
export enum CardType {
  jokerBomb = 15,
  bomb10 = 14,
  bomb9 = 13,
  bomb8 = 12,
  bomb7 = 11,
  bomb6 = 10,
  straightFlush = 9,
  bomb5 = 8,
  bomb4 = 7,
  straight = 6,
  /** Three consecutive pairs. */
  woodPlate = 5,
  /** Two consecutive triples. */
  steelPlate = 4,
  tripleWithPair = 3,
  triple = 2,
  pair = 1,
  single = 0,
  invalid = -1,
  /** Reads as a wood plate and as a steel plate: the player chooses. */
  ambiguity = -2,
}

/** Whether the type is a play that beats only its own kind. */
export const isPlain = (type: CardType): boolean => type >= CardType.single && type <= CardType.straight;

export const comparable = (type: CardType, other: CardType): boolean =>
  type === other || !isPlain(type) || !isPlain(other);

/** How many ranks follow each other in a sequence, and how many cards each has. */
export type Shape = { readonly length: number; readonly copies: number };

export const sequenceShapes: { readonly [type in CardType]?: Shape } = {
  [CardType.straight]: { length: 5, copies: 1 },
  [CardType.straightFlush]: { length: 5, copies: 1 },
  [CardType.woodPlate]: { length: 3, copies: 2 },
  [CardType.steelPlate]: { length: 2, copies: 3 },
};

/** The table protocol numbers the plays from 1. Note the plates: they stand the other way round than above. */
const typesByCode = [
  CardType.single,
  CardType.pair,
  CardType.triple,
  CardType.tripleWithPair,
  CardType.woodPlate,
  CardType.steelPlate,
  CardType.straight,
  CardType.bomb4,
  CardType.bomb5,
  CardType.straightFlush,
  CardType.bomb6,
  CardType.bomb7,
  CardType.bomb8,
  CardType.bomb9,
  CardType.bomb10,
  CardType.jokerBomb,
];

/** The code that is sent with a play. What is no play goes as a single. */
export const cardTypeConvert = (type: CardType): number => Math.max(typesByCode.indexOf(type), 0) + 1;

export const cardTypeLocalConvert = (code: number): CardType => typesByCode[code - 1] ?? CardType.single;
