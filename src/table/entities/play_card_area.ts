import { CardType, cardTypeLocalConvert, Hand, Rank } from '../../cards/index.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair, VisibleTextComponent } from '../stage/components.ts';
import { easeOut, Movement, type Step } from '../stage/table_tasks.ts';
import { PokerCardSmall } from './poker_card_small.ts';
import { passingEffect } from './spine_effect.ts';

/** From card to card: what shows of one that is covered is its rank. */
const distance = 55;

/** The effect of a play, and where it stands by local seat: over the middle of the cards. */
type Effect = { name: string; own: Pair; right: Pair; others: Pair; sound?: string };

const bomb: Effect = { name: 'card_type5', own: [5, -10], right: [-40, -10], others: [40, -10], sound: 'bomb.mp3' };
const greatBomb: Effect = { ...bomb, sound: 'joker_bomb.mp3' };
const plate = { own: [0, 10], right: [-70, 10], others: [70, 10] } satisfies Partial<Effect>;

const effects: { readonly [type in CardType]?: Effect } = {
  [CardType.tripleWithPair]: { name: 'card_type2', own: [2, 10], right: [-53, 10], others: [57, 10] },
  [CardType.woodPlate]: { name: 'card_type1', ...plate },
  [CardType.steelPlate]: { name: 'card_type3', ...plate },
  [CardType.straight]: { name: 'card_type4', own: [-20, 10], right: [-74, 10], others: [36, 10] },
  [CardType.straightFlush]: { name: 'card_type9', own: [10, 5], right: [-42, 5], others: [68, 5] },
  [CardType.bomb4]: bomb,
  [CardType.bomb5]: bomb,
  [CardType.bomb6]: bomb,
  [CardType.bomb7]: bomb,
  [CardType.bomb8]: bomb,
  [CardType.bomb9]: greatBomb,
  [CardType.bomb10]: greatBomb,
  [CardType.jokerBomb]: { ...greatBomb, name: 'card_type6', right: [-38, -10], others: [45, -10] },
};

/** What the voice says; of up to three equal cards it also names the rank. */
const voices: { readonly [type in CardType]?: string } = {
  [CardType.single]: 'card',
  [CardType.pair]: 'dui',
  [CardType.triple]: 'san_zhang',
  [CardType.tripleWithPair]: 'triple_with_pair',
  [CardType.woodPlate]: 'wood_plate',
  [CardType.steelPlate]: 'steel_plate',
  [CardType.straight]: 'straight',
  [CardType.straightFlush]: 'straight_flush',
  [CardType.bomb4]: 'four_bomb',
  [CardType.bomb5]: 'five_bomb',
  [CardType.bomb6]: 'six_bomb',
  [CardType.bomb7]: 'seven_bomb',
  [CardType.bomb8]: 'eight_bomb',
  [CardType.bomb9]: 'nine_bomb',
  [CardType.bomb10]: 'ten_bomb',
  [CardType.jokerBomb]: 'joker_bomb',
};

/** What one seat has played last: its cards, or that it passed. Its position is that of the seat's play. */
export class PlayCardArea extends Component {
  /** They stay here and are used again. */
  private readonly cardPokerList: PokerCardSmall[] = [];
  private readonly mFoldSpriteCom = new VisibleTextComponent('不出', { size: 60, weight: 700 });
  private arrivals: Movement[] = [];

  constructor(
    private readonly game: BaseGame,
    readonly localSeatIdx: number,
    /** Where the player sits, seen from here. */
    public from: Pair,
  ) {
    super();
    this.mFoldSpriteCom.isVisible = false;
    this.addChild(this.mFoldSpriteCom);
  }

  /** The cards of a play in the order in which it is read, with the code that the server has for its type. */
  showCardByData(values: readonly number[], code: number, { isAnimated = true, isPlayAudio = true } = {}): void {
    this.clearAreaCard();
    const type = cardTypeLocalConvert(code);
    const last = values.length - 1;
    values.forEach((value, i) => {
      const card = this.cardPokerList[i] ?? this.addCard();
      card.setCardValue(value, { isCovered: i < last });
      card.position.set(this.placeOf(i, values.length), 0);
      card.scale.set(1);
      card.isVisible = true;
      if (i === last) card.showCardType(type);
    });
    if (isAnimated) {
      this.arrive(values.map((_, i) => this.arrival(i, values.length)));
      if (code > 3) this.showEffect(type, values.length);
    }
    if (isPlayAudio) this.announce(type, values);
  }

  showFoldSprite({ isAnimated = true } = {}): void {
    this.clearAreaCard();
    this.mFoldSpriteCom.isVisible = true;
    this.mFoldSpriteCom.scale.set(isAnimated ? 0 : 1);
    if (!isAnimated) return;
    this.arrive([
      new Movement(this.mFoldSpriteCom, [
        { scale: 1.1, seconds: 0.2, ease: easeOut },
        { scale: 1, seconds: 0.2 },
      ]),
    ]);
  }

  private arrive(arrivals: Movement[]): void {
    this.arrivals = arrivals;
    this.game.onFrame(this, (seconds) => {
      this.arrivals = this.arrivals.filter((arrival) => arrival.update(seconds));
      return this.arrivals.length > 0;
    });
  }

  /** The player leads in place of the partner, who is out. */
  playGiveWindAnim(): void {
    this.game.sound.playSound('boy_wind.mp3');
    this.addChild(passingEffect(this.game, 'card_type8'));
  }

  /** Effects end by themselves. */
  clearAreaCard(): void {
    this.arrivals = [];
    this.mFoldSpriteCom.isVisible = false;
    for (const card of this.cardPokerList) card.isVisible = false;
  }

  private addCard(): PokerCardSmall {
    const card = new PokerCardSmall(this.game);
    this.addChildAt(card, this.cardPokerList.push(card)); // over the cards before it, under the effects
    return card;
  }

  /** Plays grow into the table: from the left, from the right, or from the middle to both sides. */
  private placeOf(index: number, count: number): number {
    const { isSpectator, isReplay } = this.game.gameModel;
    const { localSeatIdx: seat } = this;
    const isCentred = (seat === 0 && !isSpectator) || (seat === 2 && isReplay);
    const left = isCentred ? (1 - count) / 2 : seat === 1 ? 1 - count : 0;
    return (left + index) * distance;
  }

  /** The cards come from their player, one after the other. The own ones have just flown out of the hand. */
  private arrival(index: number, count: number): Movement {
    const { localSeatIdx: seat } = this;
    const card = this.cardPokerList[index];
    const { x, y } = card;
    const order = seat === 1 ? count - index : index + 1;
    const landing: Step[] = [
      { scale: 1, seconds: order / 40, ease: easeOut },
      { scale: 1.1, seconds: 0.2, ease: easeOut },
      { scale: 1, seconds: 0.1 },
    ];
    card.scale.set(seat === 0 ? 0 : 0.2);
    if (seat === 0) return new Movement(card, [{ seconds: 0.15 }, ...landing]);
    card.position.set(...this.from);
    return new Movement(card, [{ x, y, scale: 0.6, seconds: 0.2 }, ...landing]);
  }

  private showEffect(type: CardType, count: number): void {
    const { localSeatIdx: seat, game } = this;
    const effect = effects[type];
    if (!effect) return;
    const isOwn = seat === 0 && !game.gameModel.isSpectator;
    const [x, y] = isOwn ? effect.own : seat === 1 ? effect.right : effect.others;
    const aside = effect === bomb && seat !== 0 ? (count - 4) * 12 : 0;
    this.addChild(passingEffect(game, effect.name, { position: [seat === 1 ? x - aside : x + aside, y] }));
    if (effect.sound) game.sound.playSound(effect.sound);
  }

  private announce(type: CardType, values: readonly number[]): void {
    const { sound, gameModel } = this.game;
    if (type > CardType.triple) {
      sound.playCardSound(`boy_${voices[type]}.mp3`);
      return;
    }
    const [{ rank }] = Hand.createFromValues(values, gameModel.mMagicCard, { refType: type }).cards;
    const number = rank === Rank.jokerSmall ? 1 : rank === Rank.jokerBig ? 15 : rank;
    sound.playSound(`boy_${voices[type]}_${number}.mp3`);
  }
}
