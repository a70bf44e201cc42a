import type { GameCard } from '../../cards/index.ts';
import { type CardPlace, layOut, outlinePart } from '../model/hand_layout.ts';
import type { HandState } from '../model/hand_state.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair } from '../stage/components.ts';
import { PokerCard } from './poker_card.ts';

/** Draws a hand. Its cards stay here for the life of the table and are used again for every deal. */
export class HandFan extends Component {
  /** Where each card of the hand lies, or comes to lie. */
  places: CardPlace<GameCard>[] = [];
  /** The cards that are there. Those that just leave aren't among them. */
  private readonly dealt = new Map<GameCard, PokerCard>();
  private readonly pokerCards: PokerCard[] = [];

  constructor(
    private readonly game: BaseGame,
    /** The height of the bottom row. */
    private readonly mHandCardPosY: number,
    private readonly onTap: (card: GameCard) => void,
  ) {
    super();
    this.sortableChildren = true;
    for (let i = 0; i < 27; i++) this.addCard(); // not while they are dealt
  }

  clear(): void {
    this.places = [];
    this.dealt.clear();
    for (const pokerCard of this.pokerCards) pokerCard.isVisible = false;
  }

  /** Lays out a whole hand. */
  show(hand: HandState): void {
    this.places = layOut(hand.columns, this.mHandCardPosY);
    const types = new Map(hand.mTidyCardList.map((group) => [group, hand.readGroup(group).type]));
    for (const place of this.places) {
      const pokerCard = this.dealt.get(place.card) ?? this.take(place.card);
      lay(pokerCard, place);
      pokerCard.showFace();
      const column = hand.columns[place.column];
      pokerCard.showCardType(types.get(column), outlinePart(place, this.placesOf(column)));
    }
    this.showSelection(hand);
  }

  /** `isRefused`: the selection can't be played. */
  showSelection({ mSelectCardList }: HandState, isRefused = false): void {
    const selected = this.placesOf(mSelectCardList);
    for (const place of this.places) {
      const isSelected = selected.includes(place);
      const refused = isRefused && isSelected ? outlinePart(place, selected) : undefined;
      this.dealt.get(place.card)?.showMask(isSelected, refused);
    }
  }

  private placesOf = (cards: readonly GameCard[]) => this.places.filter(({ card }) => cards.includes(card));

  /** A hand whose cards are still to come, one by one. */
  expect(hand: HandState): void {
    this.clear();
    this.places = layOut(hand.columns, this.mHandCardPosY);
  }

  /** A card comes from the middle of the table. It may have been played meanwhile, or laid out with all others. */
  async deal(card: GameCard): Promise<void> {
    const place = this.places.find((one) => one.card === card);
    if (!place || this.dealt.has(card)) return;
    const pokerCard = this.take(card);
    lay(pokerCard, place);
    pokerCard.position.set(0, 0);
    this.game.sound.dealCardSound();
    await this.game.tasks.move(pokerCard, { x: place.x, y: place.y, seconds: 0.15 });
    if (this.dealt.get(card) !== pokerCard) return;
    pokerCard.showFace();
    lay(pokerCard, this.places.find((one) => one.card === card)!);
  }

  /** The cards that fingers can reach. */
  get dealtPlaces(): CardPlace<GameCard>[] {
    return this.places.filter(({ card }) => this.dealt.has(card));
  }

  /** Cards leave the hand; with a target, they fly there and lie side by side. */
  remove(cards: readonly GameCard[], target?: Pair): void {
    cards.forEach((card, i) => {
      const pokerCard = this.dealt.get(card);
      this.dealt.delete(card);
      if (pokerCard && target) void pokerCard.flyAway(i, cards.length, target);
      else if (pokerCard) pokerCard.isVisible = false;
    });
  }

  private take(card: GameCard): PokerCard {
    // One that still flies away belongs to the hand before.
    const free = (one: PokerCard) => !one.isVisible && !this.game.tasks.isMoving(one);
    const pokerCard = this.pokerCards.find(free) ?? this.addCard();
    pokerCard.isVisible = true;
    pokerCard.resetPokerCard(card);
    this.dealt.set(card, pokerCard);
    return pokerCard;
  }

  private addCard(): PokerCard {
    const pokerCard = new PokerCard(this.game, (touched) => this.dealt.has(touched) && this.onTap(touched));
    pokerCard.isVisible = false;
    this.pokerCards.push(pokerCard);
    return this.addChild(pokerCard);
  }
}

function lay(pokerCard: PokerCard, { x, y, scale, order }: CardPlace<GameCard>): void {
  pokerCard.position.set(x, y);
  pokerCard.scale.set(...scale);
  pokerCard.zIndex = order;
}
