import type { Texture } from 'pixi.js';
import { CardType } from '../../cards/index.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { ownPicture } from '../stage/pictures.ts';
import { write } from '../stage/text.ts';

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
  hand: { width: 52, size: 34, margin: 27, radius: 24, fill: '#F1F1F1', line: 3 },
  small: { width: 32, size: 20, margin: 18, radius: 16, fill: '#F1F1F1A5', line: 2 },
};

/** The words of the banners, one letter below the other, each in a box as high as it needs. */
const banners = (look: keyof typeof bannerLooks): ReadonlyMap<string, Texture> => {
  const { width, size, margin, radius, fill, line } = bannerLooks[look];
  const banner = (text: string) => {
    const height = size * text.length + margin;
    const lines = [...text].join('\n');
    const draw = (context: CanvasRenderingContext2D) => {
      context.beginPath();
      context.roundRect(line / 2, line / 2, width - line, height - line, radius - line / 2);
      context.fillStyle = fill;
      context.fill();
      context.lineWidth = line;
      context.stroke();
      const letters = { size, weight: 700, color: '#000000', lineHeight: size * 1.06 } as const;
      write(context, lines, letters, width / 2, height / 2);
    };
    return ownPicture(`${look}/${lines}.banner`, width, height, draw, text);
  };
  return new Map(Object.values(cardTypeBanner).map((text) => [text, banner(text)]));
};
export const handBanners = banners('hand');
export const smallBanners = banners('small');
