import { Sprite, type Texture } from 'pixi.js';
import type { CardType, GameCard } from '../../cards/index.ts';
import type { BaseGame } from '../game/base_game.ts';
import { cardSize, type OutlinePart } from '../game/hand_layout.ts';
import { Component, type Pair, VisibleTextComponent } from '../world/components.ts';
import { ownPicture } from '../world/pictures.ts';
import type { Touchable } from '../world/touch.ts';
import { cardFace, cardTypeBanner, VerticalTextBox } from './card_face.ts';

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

/** One card of the own hand. It lies there for a whole deal and is used again in the next one. */
export class PokerCard extends Component implements Touchable {
  /** What it shows. Before, and while it comes flying, it shows its back. */
  card?: GameCard;
  private readonly ground = this.addSprite([width / 2, height / 2], cardSize);
  private readonly smallSuitSpriteCom = this.addSprite([104, 52], [43, 47]);
  private readonly bigSuitSpriteCom = this.addSprite([114, 187], [100, 108]);
  private readonly rankSpriteCom = this.addSprite([44, 52], [60, 75]);
  private readonly gradeSpriteCom: Component;
  private readonly rakoSpriteCom: Component;
  private readonly cardTypeCom = new VerticalTextBox('hand');
  private readonly maskSpriteCom: Sprite;
  private readonly cardYellowBorder: Sprite;
  private readonly cardRedBorder: Sprite;

  constructor(
    private readonly game: BaseGame,
    private readonly onTap: (card: GameCard) => void,
  ) {
    super({ size: cardSize });
    const mark = (picture: string, size: Pair, position: Pair, text: string, fontSize: number) => {
      const part = new Component({ position });
      const sprite = new Sprite({ texture: game.pokerbgAtlas.get(picture), anchor: 0.5 });
      sprite.setSize(...(size as [number, number]));
      part.addChild(
        sprite,
        new VisibleTextComponent(text, { size: fontSize, weight: 700, lineHeight: fontSize * 1.15 }),
      );
      return this.addChild(part);
    };
    this.gradeSpriteCom = mark('grade', [54, 116], [34, 187], '级\n牌', 34);
    this.rakoSpriteCom = mark('gradeIcon', [92, 42], [132, 26], '逢人配', 24);
    this.rakoSpriteCom.children[0].scale.x *= -1; // the ribbon comes out of the right edge
    this.addChild(this.cardTypeCom);
    this.maskSpriteCom = this.addSprite([width / 2, height / 2], cardSize);
    this.cardYellowBorder = this.addSprite([width / 2, height / 2], cardSize);
    this.cardYellowBorder.tint = 0xe0a400;
    this.cardRedBorder = this.addSprite([width / 2, height / 2], cardSize);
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
    this.ground.setSize(...cardSize);
  }

  /** Turns the card up. */
  showFace(): void {
    const face = this.card && cardFace(this.game, this.card.value);
    if (!face) return;
    this.ground.texture = this.game.pokerbgAtlas.get(face.isLevel ? 'pokerBgGrade' : 'pokerBg')!;
    const { isJoker } = face;
    show(
      this.rankSpriteCom,
      face.rank,
      ...((isJoker
        ? [
            [38, 130],
            [28, 219],
          ]
        : [
            [44, 52],
            [60, 75],
          ]) as [Pair, Pair]),
    );
    show(
      this.bigSuitSpriteCom,
      face.suit,
      ...((isJoker
        ? [
            [114, 170],
            [119, 133],
          ]
        : [
            [114, 187],
            [100, 108],
          ]) as [Pair, Pair]),
    );
    if (!isJoker && !face.isWild) show(this.smallSuitSpriteCom, face.suit, [104, 52], [43, 47]);
    this.rakoSpriteCom.visible = face.isWild;
    this.gradeSpriteCom.visible = face.isLevel;
  }

  /** For a card of a group that the player keeps together: its place in the outline. The lowest card names the play. */
  showCardType(type?: CardType, part: OutlinePart = 'alone'): void {
    const text = type === undefined ? undefined : cardTypeBanner[type];
    const isNamed = text !== undefined && part === 'bottom';
    this.gradeSpriteCom.visible = this.card?.isLevel === true && !text;
    this.cardTypeCom.visible = isNamed;
    if (isNamed) {
      this.cardTypeCom.text = text;
      this.cardTypeCom.position.set(10, text.length === 2 ? 151 : 117);
    }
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

  private addSprite([x, y]: Pair, [w, h]: Pair): Sprite {
    return this.addChild(new Sprite({ anchor: 0.5, x, y, width: w, height: h }));
  }
}

function show(sprite: Sprite, texture: Texture, [x, y]: Pair, [w, h]: Pair): void {
  sprite.texture = texture;
  sprite.position.set(x, y);
  sprite.setSize(w, h);
  sprite.visible = true;
}
