import {
  CardCue,
  CardType,
  type GameCard,
  Hand,
  HandCards,
  returnCards,
  takeCards,
  tributeCards,
} from '../../cards/index.ts';
import { entries, flag, int, type Model } from '../../models/fields.ts';

/** One card of a saved hand: its column, and whether it belongs to a group that the player keeps together. */
export const CardData = entries({ value: int, x: int, isSelected: flag });
export type CardData = Model<typeof CardData>;

/** How groups that are no bombs stand side by side. It isn't the order of their types. */
const plainOrder = [
  CardType.invalid, // what is left of a group from which cards were recovered
  CardType.single,
  CardType.pair,
  CardType.triple,
  CardType.tripleWithPair,
  CardType.straight,
  CardType.steelPlate,
  CardType.woodPlate,
];

/**
 * The cards that a player holds, which of them are selected, and the groups that the player keeps together. The table
 * draws what stands here, so it can't show anything else.
 */
export class HandState {
  /** All cards in their order on the table: the loose ones, highest first, then those of the groups. */
  mHandCardList: GameCard[];
  /** In the order in which they were selected. */
  mSelectCardList: GameCard[] = [];
  mTidyCardList: GameCard[][] = [];
  /** From left to right, each from its bottom card upwards. */
  columns: GameCard[][] = [];
  /** The hint shown last, by its place in the list. A new turn begins before the first. */
  mHintIndex = -1;

  constructor(
    values: readonly number[],
    private readonly levelValue: number,
  ) {
    const cards = values.map((value) => CardCue.getGameCardByValue(value, levelValue));
    this.mHandCardList = CardCue.groupSameValues(CardCue.cardValueSort(cards)).flat();
    this.handCardPosSort();
  }

  get values(): number[] {
    return valuesOf(this.mHandCardList);
  }

  hasSameCards(other: HandState): boolean {
    return this.levelValue === other.levelValue && this.values.sort().join() === other.values.sort().join();
  }

  // Selecting

  get selectedValues(): number[] {
    return valuesOf(this.mSelectCardList);
  }

  /** A tap on a card. The first one on a group selects all of it. */
  tap(card: GameCard): void {
    const group = this.mSelectCardList.length ? undefined : this.groupOf(card);
    if (group) this.mSelectCardList = [...group];
    else if (this.mSelectCardList.includes(card)) this.deselect(card);
    else this.select(card);
  }

  select(card: GameCard): void {
    if (!this.mSelectCardList.includes(card)) this.mSelectCardList.push(card);
  }

  deselect(card: GameCard): void {
    this.mSelectCardList = this.mSelectCardList.filter((other) => other !== card);
  }

  /** A tap beside the cards. The next hint is then the second one, as after a change of the groups. */
  clearSelectedCards(): void {
    this.mSelectCardList = [];
    this.mHintIndex = 0;
  }

  selectValues(values: readonly number[]): void {
    this.mSelectCardList = takeCards(this.mHandCardList, values).taken;
  }

  /** Selects the next play that beats the other. Without one it suggests single cards, the lowest first. */
  hint(toBeat?: Hand): void {
    const arranged = this.mTidyCardList.map((group) => this.read(group));
    const hints = toBeat
      ? HandCards.createFromValues(this.values, this.levelValue).cue(toBeat, arranged)
      : this.mHandCardList.toReversed().map((card) => ({ cards: [card] }));
    this.mHintIndex = this.mHintIndex < hints.length - 1 ? this.mHintIndex + 1 : 0;
    this.selectValues(valuesOf(hints[this.mHintIndex]?.cards ?? []));
  }

  // Groups

  /** The selection is worth a group: a play of four cards and more. */
  get canTidy(): boolean {
    const { type } = this.read(this.mSelectCardList);
    return type === CardType.ambiguity || type > CardType.triple;
  }

  /** The selection is one whole group. */
  get canRecover(): boolean {
    const { mSelectCardList: selected } = this;
    return this.mTidyCardList.some(
      (group) => group.length === selected.length && selected.every((card) => group.includes(card)),
    );
  }

  /** Makes one group of the selection. Groups that lose a card to it are dissolved. */
  tidyCard(): void {
    this.mTidyCardList = [...this.groupsWithout(this.mSelectCardList), this.mSelectCardList];
    this.regroup();
  }

  /** Takes the selection out of its groups. What is left of them stays together. */
  recoverCard(): void {
    const { mSelectCardList: selected } = this;
    this.mTidyCardList = this.mTidyCardList.map((group) => group.filter((card) => !selected.includes(card)));
    this.regroup();
  }

  /** Divides the whole hand into as few plays as possible. Those of up to three cards stay loose. */
  oneTidyCard(): void {
    const plays = HandCards.createFromValues(this.values, this.levelValue).findOptimalHandCombinations();
    let left = this.mHandCardList;
    this.mTidyCardList = plays
      .filter(({ type }) => type > CardType.triple)
      .map(({ cards }) => {
        const { taken, rest } = takeCards(left, valuesOf(cards));
        left = rest;
        return taken;
      });
    this.regroup();
  }

  private regroup(): void {
    this.mTidyCardList = this.mTidyCardList.filter((group) => group.length > 0);
    this.clearSelectedCards();
    this.handCardPosSort();
  }

  // Playing

  /** Takes played cards out of the hand and returns them, in the order of the play. */
  play(values: readonly number[]): GameCard[] {
    const { taken, rest } = takeCards(this.mHandCardList, values);
    this.mTidyCardList = this.groupsWithout(taken);
    this.mHandCardList = rest;
    this.mSelectCardList = [];
    this.handCardPosSort();
    return taken;
  }

  // Tribute

  /** The selection is one card, and can be paid as tribute or given in return. */
  canGive(isReturn: boolean): boolean {
    const [value, ...others] = this.selectedValues;
    if (value === undefined || others.length) return false;
    return (isReturn ? returnCards(this.values) : tributeCards(this.values, this.levelValue)).includes(value);
  }

  /** Takes in cards that somebody gave. */
  receive(values: readonly number[]): void {
    this.mHandCardList.push(...values.map((value) => CardCue.getGameCardByValue(value, this.levelValue)));
    this.regroup();
  }

  // The order on the table

  /** Bombs that the player keeps together stand at the left, other groups at the right, and one column a rank between. */
  private handCardPosSort(): void {
    const grouped = this.mTidyCardList.flat();
    const loose = this.mHandCardList.filter((card) => !grouped.includes(card));
    CardCue.cardValueSort(loose);
    const ranks = [...new Set(loose.map(({ rankNumber }) => rankNumber))].map((rank) =>
      loose.filter(({ rankNumber }) => rankNumber === rank),
    );

    const groups = this.mTidyCardList
      .map((cards) => ({ cards, play: this.readGroup(cards) }))
      .sort((a, b) => tidyCardSort(a.play) - tidyCardSort(b.play) || a.play.rankValue - b.play.rankValue)
      .map(({ cards, play }) => ({
        cards: takeCards(cards, valuesOf(play.cards)).taken,
        isBomb: isBomb(play),
      }));
    const bombs = groups.filter((group) => group.isBomb).map(({ cards }) => cards);
    const plain = groups.filter((group) => !group.isBomb).map(({ cards }) => cards);
    this.mTidyCardList = [...bombs.reverse(), ...plain];
    this.columns = [...bombs, ...ranks, ...plain];
    this.mHandCardList = [...loose, ...this.mTidyCardList.flat()];
  }

  groupOf = (card: GameCard) => this.mTidyCardList.find((group) => group.includes(card));

  private groupsWithout = (cards: readonly GameCard[]) =>
    this.mTidyCardList.filter((group) => !group.some((card) => cards.includes(card)));

  private read = (cards: readonly GameCard[], refType?: CardType) =>
    Hand.createFromValues(valuesOf(cards), this.levelValue, { refType });

  /** A group that reads as both plates counts as three pairs. */
  readGroup(group: readonly GameCard[]): Hand {
    const play = this.read(group);
    return play.type === CardType.ambiguity ? this.read(group, CardType.woodPlate) : play;
  }

  // A hand that outlives the app

  save(): CardData[] {
    return this.mHandCardList.map((card) => ({
      value: card.value,
      x: this.columns.findIndex((column) => column.includes(card)),
      isSelected: this.groupOf(card) !== undefined,
    }));
  }

  /** Takes over the groups of a saved hand of the same cards. */
  restore(saved: readonly CardData[]): void {
    const { taken, rest } = takeCards(this.mHandCardList, valuesOf(saved));
    if (rest.length || taken.length !== saved.length) return;
    const groups = new Map<number, GameCard[]>();
    saved.forEach(({ x, isSelected }, i) => {
      if (isSelected) groups.set(x, [...(groups.get(x) ?? []), taken[i]]);
    });
    this.mHandCardList = taken;
    this.mTidyCardList = [...groups.values()];
    this.handCardPosSort();
  }
}

const valuesOf = (cards: readonly { readonly value: number }[]): number[] => cards.map(({ value }) => value);

const isBomb = ({ type }: Hand): boolean => type > CardType.straight;

/** Orders the groups of one side of the hand. Bombs follow each other as they beat each other. */
const tidyCardSort = (play: Hand): number => (isBomb(play) ? play.type : plainOrder.indexOf(play.type));
