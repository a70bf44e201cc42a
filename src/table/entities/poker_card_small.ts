/*
 * Draws a table card from sprites that are made once and printed anew for every value.
 * `setCardValue` decides what is seen for the value, and it also wipes the name of a play and a
 * tribute mark left from the last use. `showCardType` therefore has to follow it, not precede it.
 * Marks that not every card needs are created on first use and from then on shown or hidden.
 */
import { Sprite, type Texture } from 'pixi.js';
import type { CardType } from '../../cards/index.ts';
import { Gift } from '../model/table_messages.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair } from '../stage/components.ts';
import { ownPicture, picture, wordPicture } from '../stage/pictures.ts';
import { cardFace, cardTypeBanner, smallBanners } from './card_face.ts';

const paid = picture('assets/images/gameGd/jinGong/jin_gong_icon.png');
const returned = picture('assets/images/gameGd/jinGong/huan_gong_icon.png');

const wildWords = wordPicture('逢人配', { size: 18, weight: 700 });
const shortWildWords = wordPicture('配', { size: 26, weight: 700 });
const wildTag = ownPicture('wild tag', 72, 72, (context) => {
  context.beginPath();
  context.roundRect(0, 0, 72, 72, 18);
  context.fillStyle = '#BE1A2C';
  context.fill();
});

const size: Pair = [130, 158];

/** A card that lies on the table: played, offered to choose from, or given as tribute. It can be used again and again. */
export class PokerCardSmall extends Component {
  private readonly ground = this.addSprite([65, 79], size);
  private readonly smallSuitSpriteCom = this.addSprite([35, 90], [27, 29]);
  private readonly bigSuitSpriteCom = this.addSprite([90, 112], [60, 65]);
  private readonly rankSpriteCom = this.addSprite([35, 42], [46, 58]);
  private rakoSpriteCom?: Component;
  private coveredWildMark?: Component;
  private tributeMark?: Sprite;
  private cardTypeCom?: Sprite;

  constructor(private readonly game: BaseGame) {
    super({ size });
  }

  /** `tribute` 2 marks a paid card, 3 a returned one. Of a covered card only the left edge is seen. */
  setCardValue(value: number, { tribute = 0, isFaceDown = false, isCovered = false } = {}): void {
    const { pokerbgAtlas } = this.game;
    // Being face down and having a value without a face lead to the same result: the back, with
    // nothing printed on it.
    const face = isFaceDown ? undefined : cardFace(this.game, value);
    const ground = face ? (face.isLevel ? 'pokerBgGradeSmall' : 'pokerBgSmall') : 'pokerBack';
    show(this.ground, pokerbgAtlas.get(ground)!, size);

    // This comes before any printing, since a reused card may still show its last value and `show`
    // leaves visibility alone.
    for (const part of [this.smallSuitSpriteCom, this.bigSuitSpriteCom, this.rankSpriteCom])
      part.visible = face !== undefined;
    if (face?.isJoker) {
      this.smallSuitSpriteCom.visible = false;
      // A joker moves these two sprites. That is why the branch for suited cards passes their
      // positions again, while the small suit, which stays in place, needs only its size.
      show(this.bigSuitSpriteCom, face.suit, [72, 81], [80, 101]);
      show(this.rankSpriteCom, face.rank, [16, 127], [22, 80]);
    } else if (face) {
      show(this.smallSuitSpriteCom, face.suit, [27, 29]);
      show(this.bigSuitSpriteCom, face.suit, [60, 65], [90, 112]);
      show(this.rankSpriteCom, face.rank, [46, 58], [35, 42]);
    }

    if (face?.isWild) {
      this.rakoSpriteCom ??= this.addChild(wildMark([94, 16], pokerbgAtlas.get('gradeIconSmall')!, wildWords));
      // The tag is drawn 72 wide and shown at half that, so around x 34 it spans 16 to 52. That
      // fits into the 55 that a play leaves visible of a covered card.
      this.coveredWildMark ??= this.addChild(wildMark([34, 130], wildTag, shortWildWords));
    }
    if (this.rakoSpriteCom) this.rakoSpriteCom.isVisible = Boolean(face?.isWild) && !isCovered;
    if (this.coveredWildMark) this.coveredWildMark.isVisible = Boolean(face?.isWild) && isCovered;
    // The name belonged to the previous play, so the caller has to ask for it again after each new
    // value.
    if (this.cardTypeCom) this.cardTypeCom.visible = false;
    // Any other number gives no mark, and hides one that an earlier use has left.
    const mark = tribute === Gift.tribute ? paid : tribute === Gift.return ? returned : undefined;
    if (mark) this.tributeMark ??= this.addSprite([101, 32], [60, 65]);
    if (this.tributeMark) this.tributeMark.visible = mark !== undefined;
    if (mark) show(this.tributeMark!, mark, [60, 65]);
  }

  /** Names the play that ends with this card. */
  showCardType(type: CardType): void {
    const text = cardTypeBanner[type];
    // A type without a banner leaves the card as it is, small suit included.
    if (!text) return;
    // The name takes the place of the small suit, which the next `setCardValue` with a suited card
    // brings back.
    this.smallSuitSpriteCom.visible = false;
    this.cardTypeCom ??= this.addChild(new Sprite());
    this.cardTypeCom.texture = smallBanners.get(text)!;
    // The position is the top left corner, so a text that is not two characters long starts 20
    // higher.
    this.cardTypeCom.position.set(15, text.length === 2 ? 93 : 73);
    this.cardTypeCom.visible = true;
  }

  private addSprite([x, y]: Pair, [width, height]: Pair): Sprite {
    return this.addChild(new Sprite({ anchor: 0.5, x, y, width, height }));
  }
}

function wildMark(position: Pair, texture: Texture, words: Texture): Component {
  const mark = new Component({ position });
  mark.addChild(new Sprite({ texture, anchor: 0.5, scale: 0.5 }), new Sprite({ texture: words, anchor: 0.5 }));
  return mark;
}

/**
 * Without `position` the sprite stays where its last use put it.
 */
function show(sprite: Sprite, texture: Texture, [width, height]: Pair, position?: Pair): void {
  sprite.texture = texture;
  sprite.setSize(width, height);
  if (position) sprite.position.set(...position);
}
