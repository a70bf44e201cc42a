/*
 * Shows announcements and signs over the table. The level announcement runs as a chain: the first
 * effect plays, the words appear during it, everything flies to the level box, and a second effect
 * ends with the box updated and the component destroyed. The dots are moved by a frame callback
 * for as long as they are wanted, while the resisted tribute is a still picture laid out once by
 * its constructor.
 */
import { Sprite } from 'pixi.js';
import { LevelCardType } from '../../common/enums.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair, VisibleSpriteComponent } from '../stage/components.ts';
import { picture, wordPicture } from '../stage/pictures.ts';
import { bounceInOut } from '../stage/table_tasks.ts';
import type { MatchInfo } from './match_info.ts';
import { SpineEffect } from './spine_effect.ts';

const ourPlay = picture('assets/images/gameGd/common/our_play.png');
const opponentPlay = picture('assets/images/gameGd/common/opponent_play.png');
const point = picture('assets/images/gameGd/jinGong/point.png');
const kangGong = picture('assets/images/gameGd/jinGong/kang_gong.png');
const bigJoker = picture('assets/images/gameGd/jinGong/big_joker.png');

const color = '#CF4919';
const levelWords = wordPicture('级牌', { size: 44, color, weight: 700 });
/**
 * The 10 stands apart because spreading a string splits it into single characters. The keys have
 * to match what `gradeCardStr` returns.
 */
const levels = new Map(
  [...'23456789', '10', ...'JQKA'].map((level) => [level, wordPicture(level, { size: 160, color })]),
);

/** When the card of the announcement has turned its face to the players. */
const faceSeen = 0.7;

/** Announces the level of the deal in the middle of the table, then flies to its box at the top and goes. */
export class GradeSpine extends Component {
  private readonly arise: SpineEffect;
  private readonly bomb: SpineEffect;
  private readonly words = new Component();
  /**
   * Once set, it turns further calls of `flyAnim` away and keeps the frame callback from showing
   * the words.
   */
  private isFlying = false;

  /** With `isDelay` it stays until somebody calls `flyAnim`. */
  constructor(
    private readonly game: BaseGame,
    private readonly mMatchInfo: MatchInfo,
    { isDelay = false } = {},
  ) {
    super();
    const { levelCardType, gradeCardStr, mMagicCard, mMagicCard13, mSelfSeatIdx, isSpectator } = game.gameModel;
    this.arise = new SpineEffect(game, 'jipai_arise');
    this.bomb = new SpineEffect(game, 'jipai_bomb');
    this.words.addChild(
      new Sprite({ texture: levels.get(gradeCardStr(mMagicCard)), anchor: 0.5, y: -40 }),
      new Sprite({ texture: levelWords, anchor: 0.5, y: 100 }),
    );
    this.words.isVisible = false;
    this.addChild(this.arise, this.bomb, this.words);
    if (levelCardType === LevelCardType.levelUp) {
      const is13 = isSpectator || mSelfSeatIdx % 2 === 1;
      // Seat 2, with `mMagicCard` equal to `mMagicCard13`, compares false with true and gets
      // `opponentPlay`; seat 1 gets `ourPlay`. A spectator is treated like the odd seats.
      const side = is13 === (mMagicCard === mMagicCard13) ? ourPlay : opponentPlay;
      this.addChild(new VisibleSpriteComponent(side, { size: [216, 80], position: [0, -200] }));
    }
    game.sound.playSound('grade.mp3');
    // An effect whose pictures are missing still ends, so the flight follows all the same.
    this.arise.play({ ended: () => isDelay || this.flyAnim() });
    game.onFrame(this, () => {
      // The effect's own time is used because it may start late, when its pictures have loaded.
      if (!this.isFlying && this.arise.trackTime >= faceSeen) this.words.isVisible = true;
      return !this.isFlying && !this.words.isVisible;
    });
  }

  async flyAnim(): Promise<void> {
    if (this.isFlying) return;
    this.isFlying = true;
    const { tasks } = this.game;
    const { x, y } = this.mMatchInfo.mGradeBox;
    // Not awaited, and it has to be the shorter of the two, 0.28 against 0.3 seconds: a scaling
    // still under way would disturb the scale set to 1 below.
    void tasks.move(this, { scale: 0.3, seconds: 0.28, ease: bounceInOut });
    await tasks.move(this, { x: x + 180, y: y + 60, seconds: 0.3 });
    this.scale.set(1);
    // The loop reaches every child, so whatever the constructor adds must have `isVisible`.
    for (const part of this.children as Component[]) part.isVisible = part === this.bomb;
    this.bomb.play({
      ended: () => {
        this.mMatchInfo.updateMagicCardInfo();
        this.destroy({ children: true });
      },
    });
  }
}

/** Three dots that hop one after the other while somebody is thinking. */
export class PointAnim extends Component {
  constructor(game: BaseGame, position: Pair) {
    super({ position });
    const dots = [-24, 0, 24].map((x) => new VisibleSpriteComponent(point, { size: [21, 24], position: [x, 0] }));
    this.addChild(...dots);
    let time = 0;
    game.onFrame(this, (seconds) => {
      // `time` stands still meanwhile, so the dots go on from where they stopped.
      if (!this.isVisible || game.gameModel.mMatchIsPause) return 'rests';
      time += seconds;
      dots.forEach((dot, i) => {
        // Each dot starts 0.2 seconds after the one before and repeats every 0.6, highest at 0.3.
        // At time 0.5 the hops are 0.5, 0.3 and 0.1, which puts the dots at about -3.3, -10 and
        // -3.3.
        const hop = Math.max(0, time - i * 0.2) % 0.6;
        dot.y = -10 * (1 - Math.abs(hop / 0.3 - 1));
      });
      return true;
    });
  }
}

/** Resists the tribute: whoever holds the two big jokers shows them, or two partners show one each. */
export class KangGong extends Component {
  constructor(localSeat: number, { isShowTwoCards }: { isShowTwoCards: boolean }, position: Pair) {
    super({ position });
    // One offset for each local seat, 0 to 3.
    const x = [0, -60, 80, 60][localSeat];
    // At seat 2 the label stands to the right of the cards, elsewhere above them. Two cards there
    // lie at 12 and 148, the second ending at 213.5, and the label at 280 begins at 223.5.
    const label: Pair = localSeat === 2 ? [x + (isShowTwoCards ? 200 : 130), 0] : [x, -106];
    const places = isShowTwoCards ? [x - 68, x + 68] : [x];
    this.addChild(
      new VisibleSpriteComponent(kangGong, { size: [113, 60], position: label }),
      ...places.map((place) => new VisibleSpriteComponent(bigJoker, { size: [131, 158], position: [place, 0] })),
    );
  }
}
