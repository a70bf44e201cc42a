/*
 * Turns the state of the game model into the row of boxes at the top of the table. The boxes are
 * built and placed once; after that their texts, borders and visibility change, while the heads of
 * the spectators are destroyed and built anew. Nothing here listens to the model, so `update` has
 * to be called after a change. It first refreshes the level, the seat and the two sides, then the
 * strip of spectators, which also works on its own and reports taps through `onTap`.
 */
import { GameType, LevelCardType } from '../../common/enums.ts';
import { seatDirection } from '../model/game_model.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { VisibleRoundedRectComponent } from '../stage/boxes.ts';
import {
  Component,
  centre,
  leftMiddle,
  type Pair,
  topLeft,
  VisibleButtonComponent,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import { gold, type TextLook } from '../stage/text.ts';
import { headPicture } from './avatar.ts';

const openRoom = picture('assets/images/gameGd/common/open_room.png');
const closeRoom = picture('assets/images/gameGd/common/close_room.png');
const arrow = picture('assets/images/gameGd/common/blue_arrow.png');
const rim = picture('assets/images/gameGd/avatar/Head_rim.png');
const smallTable = picture('assets/images/gameGd/table/table_small.png');

const grey: TextLook = { size: 38, color: '#999999', weight: 300 };
const box = (color: string, size: Pair) => new VisibleRoundedRectComponent(color, { size }, 15);

/** A box that tells the level of one side. */
class SideBox extends Component {
  private readonly ground: VisibleRoundedRectComponent;
  private readonly level = new VisibleTextComponent(
    '',
    { size: 46, color: '#E5E5E5', weight: 700 },
    { position: [50, 86] },
  );

  constructor(label: string, color: string) {
    super();
    this.ground = box(color, [100, 120]);
    this.addChild(this.ground, this.level, new VisibleTextComponent(label, grey, { position: [50, 34] }));
  }

  show(level: string, isPlayed: boolean): void {
    this.level.text = level;
    // The border is made transparent rather than taken away, so the same box can gain and lose its
    // gold frame as the played level changes sides.
    this.ground.borderColor = isPlayed ? gold : '#00000000';
  }
}

/** Along the top edge: the level card, the own seat, the levels of both sides, and who is watching. */
export class MatchInfo extends Component {
  private readonly mTopMargin: number;

  /** The level-card announcement flies here. */
  readonly mGradeBox = box('#30343E7A', [236, 120]);
  private readonly mGradeText = new VisibleTextComponent(
    '',
    { size: 74, color: '#C53805', weight: 700 },
    { position: [174, 60] },
  );

  private readonly mSeatInfoBox = box('#30343E7A', [260, 120]);
  private readonly roomTypeSpriteCom = new VisibleSpriteComponent(closeRoom, { size: [108, 50], position: [130, 32] });
  private readonly mSeatText = new VisibleTextComponent('', grey, { position: [130, 32] });
  private readonly mSeatInfoText = new VisibleTextComponent('', { size: 38, color: gold }, { position: [130, 88] });

  private readonly ourSide = new SideBox('己方', '#18324D');
  private readonly otherSide = new SideBox('对方', '#4D181C');

  readonly spectators: SpectatorStrip;

  constructor(private readonly game: BaseGame) {
    super();
    // Read once, here. A later change of `isHandGrabbedCard` doesn't move the row.
    this.mTopMargin = game.gameModel.isHandGrabbedCard ? 112 : 48;
    this.mGradeBox.addChild(
      new VisibleRoundedRectComponent('#FEFFB1', { size: [70, 85], position: [174, 60], anchor: centre }, 10),
      this.mGradeText,
      new VisibleTextComponent('本局\n级牌', { size: 40, color: '#999999', lineHeight: 48 }, { position: [68, 60] }),
    );
    this.mSeatInfoBox.addChild(this.roomTypeSpriteCom, this.mSeatText, this.mSeatInfoText);
    this.spectators = new SpectatorStrip(game);
    this.place(this.mSeatInfoBox, 292);
    this.place(this.ourSide, 565);
    this.place(this.otherSide, 676);
    // The boxes of the row are 120 high, so at 128 the strip starts 8 below them.
    this.place(this.spectators, 50, 128);
    this.addChild(this.mGradeBox, this.mSeatInfoBox, this.otherSide, this.ourSide, this.spectators);
    // This also gives `mGradeBox` its first place, which is why it is missing from the calls
    // above.
    this.updateMagicCardInfo();
    // The row starts hidden, and `update` doesn't show it: the owner has to set `isVisible`.
    this.isVisible = false;
  }

  /** From the left edge, and below the row's own place. */
  private place(part: Component, x: number, y = 0): void {
    // The origin is the middle of the table, with the left edge at -1200. The seat box at 292 thus
    // gets x = -908, and on a game 1000 high with a margin of 48 its y is -500 + 48 = -452.
    part.position.set(-1200 + x, -this.game.height / 2 + this.mTopMargin + y);
  }

  update(): void {
    this.updateMagicCardInfo();
    this.spectators.updateBystanderHead();
  }

  updateMagicCardInfo(): void {
    const { gameModel } = this.game;
    const { isSpectator, isReplay, mMagicCard, mMagicCard13, mMagicCard24, gradeCardStr } = gameModel;
    // A replay is asked for first, so it wins over a spectator. At 300 the box would cover the
    // seat box, which starts at 292, but `showSeat` hides that one in a replay.
    this.place(this.mGradeBox, isReplay ? 300 : isSpectator ? 90 : 40);
    this.mGradeText.text = mMagicCard ? gradeCardStr(mMagicCard) : '';
    this.showSeat();

    const showsSides = gameModel.levelCardType === LevelCardType.levelUp && !isSpectator;
    this.ourSide.isVisible = showsSides;
    this.otherSide.isVisible = showsSides;
    if (!showsSides) return;
    // Odd seats, 1 and 3, play together against the even ones. The model keeps the levels by these
    // pairs, and here they become "ours" and "theirs".
    const is13 = gameModel.mSelfSeatIdx % 2 === 1;
    const is13Played = mMagicCard === mMagicCard13;
    // The two comparisons are opposites, so exactly one side gets the gold frame. For a player in
    // seat 2 while the level of 2 and 4 is played, both flags are false: they are equal, and the
    // own side is framed.
    this.ourSide.show(gradeCardStr(is13 ? mMagicCard13 : mMagicCard24), is13 === is13Played);
    this.otherSide.show(gradeCardStr(is13 ? mMagicCard24 : mMagicCard13), is13 !== is13Played);
  }

  private showSeat(): void {
    const { gameModel } = this.game;
    const seat = gameModel.selfSeat;
    this.mSeatInfoBox.isVisible = !gameModel.isReplay && seat !== undefined;
    if (!seat) return;
    const { sidReal } = seat;
    const isOneTable = gameModel.mMatchType === GameType.fourPersonIndividual;
    const hasTwoRooms = gameModel.isFourTeamMatch();
    this.mSeatInfoText.text = isOneTable ? seatDirection(sidReal) : gameModel.getDirectionTableStr(sidReal);
    // The label and the picture of the room lie on the same spot, so the label stays empty where
    // the picture tells the room.
    this.mSeatText.text = isOneTable ? '本副座位' : hasTwoRooms ? '' : '本轮座位';
    this.roomTypeSpriteCom.isVisible = hasTwoRooms;
    // Only the last four digits count: 15003 leaves 5003 and shows the closed room, 10003 leaves 3
    // and shows the open one.
    this.roomTypeSpriteCom.sprite = sidReal % 10000 > 5000 ? closeRoom : openRoom;
  }
}

/** Where things lie in the strip for one, two, and three or more spectators. */
const arrangements = [
  { width: 245, text: 60, arrow: 180, head: -28 },
  { width: 281, text: 90, arrow: 210, head: -5 },
  { width: 317, text: 120, arrow: 240, head: 20 },
];

/** The first of those who are watching. A tap opens the list of all. */
export class SpectatorStrip extends Component {
  private readonly ground = new VisibleRoundedRectComponent('#0B0D0DE6', { size: [317, 60] }, 30);
  private readonly mBystanderListBtnCom: VisibleButtonComponent;
  private readonly heads = new Component();
  private readonly text = new VisibleTextComponent('旁观中', { size: 42, color: '#86A1B2' }, { anchor: leftMiddle });
  private readonly blueArrowSpriteCom = new VisibleSpriteComponent(arrow, { size: [50, 50], anchor: leftMiddle });

  /**
   * Meant to be replaced by the owner. It is looked up at the moment of the tap, so it can be set
   * after the strip has been built.
   */
  onTap = () => {};

  constructor(private readonly game: BaseGame) {
    super();
    const open = () => {
      // A tap only ever turns the arrow to open. Whoever closes the list has to call
      // `showOpen(false)`, unless the next update does it.
      this.showOpen(true);
      this.onTap();
    };
    this.mBystanderListBtnCom = new VisibleButtonComponent(open, { size: [317, 60], anchor: topLeft });
    this.addChild(this.ground, this.mBystanderListBtnCom, this.heads, this.text, this.blueArrowSpriteCom);
    this.updateBystanderHead();
  }

  showOpen(isOpen: boolean): void {
    // A negative scale mirrors the arrow from top to bottom, so one picture serves both states.
    this.blueArrowSpriteCom.scale.y = isOpen ? 1 : -1;
  }

  updateBystanderHead(): void {
    const { lookerList } = this.game.gameModel;
    this.isVisible = lookerList.length > 0;
    this.showOpen(false);
    // This comes before the return for an empty list, so the old heads go even when nobody is left
    // watching.
    for (const head of this.heads.removeChildren()) head.destroy({ children: true });
    // Without spectators the index below would be -1, and taking the fields of undefined would
    // throw.
    if (!lookerList.length) return;
    // From three spectators on the last arrangement holds: with five, the index is 3 - 1 = 2.
    const { width, text, arrow, head } = arrangements[Math.min(lookerList.length, 3) - 1];
    this.ground.size = [width, 60];
    this.mBystanderListBtnCom.size = [width, 60];
    this.text.position.set(text, 30);
    this.blueArrowSpriteCom.position.set(arrow, 30);
    // For one spectator this is 160 - 122.5 - 28 = 9.5, which puts the middle of the head at 32.5
    // and its right edge at 55.5, just before the text at 60. With three, the middles are 44.5,
    // 68.5 and 92.5: heads 46 wide in steps of 24 overlap, each later one on top.
    const left = 160 - width / 2 + head;
    lookerList.slice(0, 3).forEach(({ icon }, i) => {
      const x = left + 24 * i + 23;
      this.heads.addChild(
        new VisibleSpriteComponent(rim, { size: [46, 46], position: [x, 30] }),
        new VisibleSpriteComponent(headPicture(icon), { size: [42, 42], position: [x, 30] }),
      );
    });
  }
}

/** What the players walk around while they change seats. */
export class SmallTable extends VisibleSpriteComponent {
  constructor() {
    super(smallTable, { size: [938, 824] });
  }
}
