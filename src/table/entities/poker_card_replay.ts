/*
 * Builds the picture of one card in the constructor: first the ground, then whatever prints
 * `cardFace` yields for the value. No method changes it later, so another value takes another
 * component.
 */
import { Sprite } from 'pixi.js';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair } from '../stage/components.ts';
import { wordPicture } from '../stage/pictures.ts';
import { cardFace } from './card_face.ts';

const size: Pair = [92, 77];

const joker = (color: string) => wordPicture('J O K E R', { size: 14, color, weight: 700 });
const [smallJoker, bigJoker] = [joker('#000000'), joker('#F44336')];

/** A card of another player's hand in a replay. Of a covered one, 68 by 54 are seen: what it is stands there. */
export class PokerCardReplay extends Component {
  constructor(game: BaseGame, value: number) {
    super({ size });
    const face = cardFace(game, value);
    // A value without a face gets the back, and neither branch below prints on it.
    const ground = face ? (face.isLevel ? 'pokerBgGradeSmall' : 'pokerBgSmall') : 'pokerBack';
    const add = (texture: Sprite['texture'], [x, y]: Pair, [width, height]: Pair) =>
      this.addChild(new Sprite({ texture, anchor: 0.5, x, y, width, height }));
    add(game.pokerbgAtlas.get(ground)!, [46, 38.5], size);
    if (face?.isJoker) {
      // The low byte tells the jokers apart: 1 takes the black words, anything else the red ones.
      const words = (value & 0xff) === 1 ? smallJoker : bigJoker;
      this.addChild(new Sprite({ texture: words, anchor: 0.5, x: 35, y: 20 }));
      add(face.suit, [35, 50], [30, 34]);
    } else if (face) {
      // Rank and suit keep to the uncovered part: the suit ends at 52 + 14 = 66, the rank at 36 +
      // 18 = 54.
      add(face.rank, [22, 36], [30, 36]);
      add(face.suit, [52, 36], [28, 31]);
    }
  }
}
