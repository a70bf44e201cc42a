import { Sprite, type Texture } from 'pixi.js';
import { CardType } from '../../cards/index.ts';
import type { BaseGame } from '../game/base_game.ts';
import { Component, VisibleTextComponent } from '../world/components.ts';
import { ownPicture } from '../world/pictures.ts';

/** What is printed on a card: the pictures, and what the level of the deal makes of it. */
export type CardFace = {
  rank: Texture;
  /** The figure of a joker. */
  suit: Texture;
  isJoker: boolean;
  isLevel: boolean;
  isWild: boolean;
};

const suits = ['', 'diamond', 'club', 'heart', 'spade'];

/** Nothing for a value that names no card: it shows its back. */
export function cardFace(game: BaseGame, value: number): CardFace | undefined {
  const { pokerbgAtlas, poker1Atlas, gameModel } = game;
  const rank = value & 0xff;
  if (rank === 1 || rank === 15) {
    const [letters, figure] = rank === 1 ? ['jokerS', 'jokerSmall'] : ['jokerB', 'jokerBig'];
    return {
      rank: pokerbgAtlas.get(letters)!,
      suit: pokerbgAtlas.get(figure)!,
      isJoker: true,
      isLevel: false,
      isWild: false,
    };
  }
  const suit = suits[(value >> 8) & ~0x10];
  const picture = poker1Atlas.get(`${suit?.[0]}${rank}`);
  if (!picture) return;
  const isLevel = rank === (gameModel.mMagicCard & 0xff);
  return {
    rank: picture,
    suit: poker1Atlas.get(suit)!,
    isJoker: false,
    isLevel,
    isWild: isLevel && suit === 'heart',
  };
}

/** What a card that closes a play says about it. Up to three equal cards need no word. */
export const cardTypeBanner: { readonly [type in CardType]?: string } = {
  [CardType.tripleWithPair]: '三带二',
  [CardType.woodPlate]: '三连对',
  [CardType.ambiguity]: '三连对',
  [CardType.steelPlate]: '钢板',
  [CardType.straight]: '顺子',
  [CardType.bomb4]: '四炸',
  [CardType.bomb5]: '五炸',
  [CardType.straightFlush]: '同花顺',
  [CardType.bomb6]: '六炸',
  [CardType.bomb7]: '七炸',
  [CardType.bomb8]: '八炸',
  [CardType.bomb9]: '九炸',
  [CardType.bomb10]: '十炸',
  [CardType.jokerBomb]: '天王炸',
};

const bannerLooks = {
  hand: { width: 52, fontSize: 34, margin: 27, radius: 24, fill: '#F1F1F1', line: 3 },
  small: { width: 32, fontSize: 20, margin: 18, radius: 16, fill: '#F1F1F1A5', line: 2 },
};

/** The boxes for two and for three letters. */
const boxes = (size: keyof typeof bannerLooks) =>
  [2, 3].map((letters) => {
    const { width, fontSize, margin, radius, fill, line } = bannerLooks[size];
    const height = fontSize * letters + margin;
    return ownPicture(`banner ${size} ${letters}`, width, height, (context) => {
      context.beginPath();
      context.roundRect(line / 2, line / 2, width - line, height - line, radius - line / 2);
      context.fillStyle = fill;
      context.fill();
      context.lineWidth = line;
      context.stroke();
    });
  });
const bannerBoxes = { hand: boxes('hand'), small: boxes('small') };

/** A short word, one letter below the other, in a box as high as it needs. Its position is its top left corner. */
export class VerticalTextBox extends Component {
  private readonly ground = new Sprite();
  private readonly letters: VisibleTextComponent;

  constructor(private readonly look: keyof typeof bannerLooks) {
    super();
    const { fontSize: size } = bannerLooks[look];
    this.letters = new VisibleTextComponent('', { size, color: '#000000', weight: 700, lineHeight: size * 1.06 });
    this.addChild(this.ground, this.letters);
    this.isVisible = false;
  }

  set text(text: string) {
    const box = bannerBoxes[this.look][text.length === 3 ? 1 : 0];
    this.ground.texture = box;
    this.letters.text = [...text].join('\n');
    this.letters.position.set(box.width / 2, box.height / 2);
  }
}
