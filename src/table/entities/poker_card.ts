import { type Container, Sprite, type Texture } from 'pixi.js';
import type { CardType, GameCard } from '../../cards/index.ts';
import { cardSize, type OutlinePart } from '../model/hand_layout.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair } from '../stage/components.ts';
import { ownPicture, wordPicture } from '../stage/pictures.ts';
import type { Touchable } from '../stage/touch.ts';
import { cardFace, cardTypeBanner, handBanners } from './card_face.ts';

const [width, height] = cardSize;

/** Cards above each other share one outline: each has its own sides, and only the last ones an end. White, to be tinted. */
const outline = (part: OutlinePart, top: boolean, bottom: boolean) =>
  ownPicture(`outline ${part}`, width, height, (context) => {
    const round = 15;
    const [left, right, over] = [3, width - 3, 20];
    context.beginPath();
    context.roundRect(left, top ? 3 : -over, right - left, height - 6 + (top ? 0 : over) + (bottom ? 0 : over), round);
    context.lineWidth = 4;
    context.strokeStyle = '#FFFFFF';
    context.stroke();
  });
const outlines: Record<OutlinePart, Texture> = {
  alone: outline('alone', true, true),
  top: outline('top', true, false),
  middle: outline('middle', false, false),
  bottom: outline('bottom', false, true),
};

const levelWords = wordPicture('级\n牌', { size: 34, weight: 700 });
const wildWords = wordPicture('逢人配', { size: 24, weight: 700 });

/** Where something is printed on a card: its middle and its size. */
type Print = readonly [x: number, y: number, width: number, height: number];
const suited: Record<string, Print> = {
  rank: [44, 52, 60, 75],
  suit: [114, 187, 100, 108],
  smallSuit: [104, 42, 43, 47], // as high as the rank, which ends where most high columns cut it
};
const joker: Record<string, Print> = { rank: [38, 130, 28, 219], suit: [114, 170, 119, 133] };

/** One card of the own hand. It lies there for a whole deal and is used again in the next one. */
export class PokerCard extends Component implements Touchable {
  /** What it shows. Before, and while it comes flying, it shows its back. */
  card?: GameCard;
  private readonly ground = this.addSprite();
  private readonly smallSuitSpriteCom = this.addSprite();
  private readonly bigSuitSpriteCom = this.addSprite();
  private readonly rankSpriteCom = this.addSprite();
  private readonly maskSpriteCom = this.addSprite();
  private readonly cardYellowBorder = this.addSprite();
  private readonly cardRedBorder = this.addSprite();
  // Few cards ever need these.
  private gradeSpriteCom?: Component;
  private rakoSpriteCom?: Component;
  private cardTypeCom?: Sprite;

  constructor(
    private readonly game: BaseGame,
    private readonly onTap: (card: GameCard) => void,
  ) {
    super({ size: cardSize });
    this.cardYellowBorder.tint = 0xe0a400;
    this.cardRedBorder.tint = 0xff0506;
  }

  touchUp(): void {
    if (this.card) this.onTap(this.card);
  }

  /** Takes a card, face down. */
  resetPokerCard(card: GameCard): void {
    this.card = card;
    for (const part of this.children) part.visible = part === this.ground;
    this.ground.texture = this.game.pokerbgAtlas.get('pokerBack')!;
  }

  /** Turns the card up. */
  showFace(): void {
    const face = this.card && cardFace(this.game, this.card.value);
    if (!face) return;
    this.ground.texture = this.game.pokerbgAtlas.get(face.isLevel ? 'pokerBgGrade' : 'pokerBg')!;
    const { rank, suit, smallSuit } = face.isJoker ? joker : suited;
    show(this.rankSpriteCom, face.rank, rank);
    show(this.bigSuitSpriteCom, face.suit, suit);
    if (smallSuit && !face.isWild) show(this.smallSuitSpriteCom, face.suit, smallSuit);
    if (face.isWild) this.rakoSpriteCom ??= this.addMark('gradeIcon', [92, 42], [132, 26], wildWords);
    if (this.rakoSpriteCom) this.rakoSpriteCom.visible = face.isWild;
    this.showGrade(face.isLevel);
  }

  /** For a card of a group that the player keeps together: its place in the outline. The lowest card names the play. */
  showCardType(type?: CardType, part: OutlinePart = 'alone'): void {
    const text = type === undefined ? undefined : cardTypeBanner[type];
    this.showGrade(this.card?.isLevel === true && !text);
    if (text && part === 'bottom') {
      this.cardTypeCom ??= this.addBelowMask(new Sprite());
      this.cardTypeCom.texture = handBanners.get(text)!;
      this.cardTypeCom.position.set(10, text.length === 2 ? 151 : 117);
    }
    if (this.cardTypeCom) this.cardTypeCom.visible = text !== undefined && part === 'bottom';
    this.cardYellowBorder.visible = text !== undefined;
    this.cardYellowBorder.texture = outlines[part];
  }

  /** For a selected card. If the selection can't be played, it has a red outline, too. */
  showMask(isSelected: boolean, refused?: OutlinePart): void {
    this.maskSpriteCom.visible = isSelected;
    this.maskSpriteCom.texture = this.game.pokerbgAtlas.get(refused ? 'pokerMaskA' : 'pokerMaskB')!;
    this.cardRedBorder.visible = refused !== undefined;
    if (refused) this.cardRedBorder.texture = outlines[refused];
  }

  /** Flies to its place among the cards of a play, and is gone: there the table shows them anew. */
  async flyAway(index: number, count: number, [x, y]: Pair): Promise<void> {
    this.showMask(false);
    await this.game.tasks.move(this, { x: x + (index - (count - 1) / 2) * 55, y, scale: 0.6, seconds: 0.15 });
    this.isVisible = false;
  }

  private showGrade(isShown: boolean): void {
    if (isShown) this.gradeSpriteCom ??= this.addMark('grade', [54, 116], [34, 187], levelWords);
    if (this.gradeSpriteCom) this.gradeSpriteCom.visible = isShown;
  }

  private addMark(picture: string, [w, h]: Pair, position: Pair, words: Texture): Component {
    const mark = new Component({ position });
    const ground = new Sprite({ texture: this.game.pokerbgAtlas.get(picture), anchor: 0.5 });
    ground.setSize(w, h);
    ground.scale.x *= -1; // the ribbon comes out of the right edge
    mark.addChild(ground, new Sprite({ texture: words, anchor: 0.5 }));
    return this.addBelowMask(mark);
  }

  private addBelowMask<T extends Container>(part: T): T {
    return this.addChildAt(part, this.getChildIndex(this.maskSpriteCom));
  }

  /** As large as the card, until something else is printed. */
  private addSprite(): Sprite {
    return this.addChild(new Sprite({ anchor: 0.5, x: width / 2, y: height / 2, width, height }));
  }
}

function show(sprite: Sprite, texture: Texture, [x, y, w, h]: Print): void {
  sprite.texture = texture;
  sprite.position.set(x, y);
  sprite.setSize(w, h);
  sprite.visible = true;
}
