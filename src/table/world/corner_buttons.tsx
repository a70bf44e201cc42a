/*
 * Builds the controls along the top edge of the table. They are placed from the middle of the
 * world, so heights count down from `-game.height / 2` and sides in from `left` and `right`. A
 * press mostly just asks the game for something: the board opens on an answer, and the referee is
 * called after a confirmation. Texts and ringing change only when the owner calls
 * `setBackBtnTitle`, `updateMatchInfo`, `playCallAnim` or `stopCallAnim`.
 */
import { GameType, noLimit } from '../../common/enums.ts';
import { SpineEffect } from '../entities/spine_effect.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { AlertViewOverlay } from '../panels/AlertViewOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { VisibleEllipsisTextComponent } from '../stage/boxes.ts';
import {
  Component,
  leftMiddle,
  VisibleButtonComponent,
  VisibleComponent,
  VisibleSpriteButtonComponent,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { RichTextComponent } from '../stage/layout.ts';
import { picture } from '../stage/pictures.ts';
import { gold, type TextLook } from '../stage/text.ts';

const back = picture('assets/images/gameGd/replay/replay_back.png');
const infoBox = picture('assets/images/gameGd/common/info_bg.png');
const smallInfoBox = picture('assets/images/gameGd/common/info_bg_s.png');
const infoArrow = picture('assets/images/gameGd/common/board_btn_arrow.png');
const ranking = picture('assets/images/gameGd/common/btn_ranking.png');
const referee = picture('assets/images/gameGd/common/btn_caipan.png');
const bell = picture('assets/images/gameGd/common/Call_img.png');
const standUp = picture('assets/images/gameGd/common/stand_up_icon.png');

/**
 * The world is 2400 wide with its origin in the middle, so these are its edges on every screen.
 */
const left = -1200;
const right = 1200;

/** Leaves the table, with the name of the match beside it. */
export class BackBtn extends Component {
  private readonly mCloseBg: VisibleButtonComponent;
  private readonly mInfoTextCom: VisibleEllipsisTextComponent;

  constructor(game: GdGame) {
    super();
    const y = -game.height / 2 + (game.gameModel.isHandGrabbedCard ? 50 : 110);
    // Widens the way out over the start of the title, from 80 to 280 off the edge. `game.leave` is
    // passed on as a bare function and must work without its object.
    this.mCloseBg = new VisibleButtonComponent(game.leave, { size: [200, 73], position: [left + 180, y] });
    this.mInfoTextCom = new VisibleEllipsisTextComponent({ position: [left + 90, y], anchor: leftMiddle }, 1000, {
      size: 42,
    });
    // Without a reach the picture takes a finger up to 120 off the edge. Where the two overlap,
    // the unseen button wins, as it is added later, and acts as soon as the finger comes down.
    this.addChild(
      new VisibleSpriteButtonComponent(back, game.leave, { size: [73, 73], position: [left + 60, y] }),
      this.mCloseBg,
      this.mInfoTextCom,
    );
    // Starts without a title, which also switches the unseen button off.
    this.setBackBtnTitle('');
  }

  setBackBtnTitle(title: string): void {
    this.mInfoTextCom.text = title;
    this.mCloseBg.isVisible = title !== ''; // something else may lie there
  }
}

const counterLook: TextLook = { size: 48, color: '#CCCCCC', weight: 700 };

/** The round and the deal of now. It opens the board. */
export class BoardInfoBtn extends VisibleSpriteButtonComponent {
  private readonly mRoundInfoText = new VisibleTextComponent(
    '',
    { size: 34, color: '#CCCCCC', weight: 300 },
    { position: [65, 40], anchor: leftMiddle },
  );
  private readonly arrow = new VisibleSpriteComponent(infoArrow, { size: [33, 25] });
  /**
   * `updateMatchInfo` finds the spans by index: 1 is the deal, 2 the total. A span put in before
   * them would shift both.
   */
  private readonly mPokerStyleLayout = new RichTextComponent([
    { text: '第 ', look: counterLook },
    { text: '1', look: { ...counterLook, color: gold } },
    { text: '', look: counterLook },
    { text: ' 副', look: counterLook },
  ]);

  constructor(private readonly game: GdGame) {
    // Reads the parameter, since `this` does not exist until `super` has returned.
    const { mMatchType, isHandGrabbedCard } = game.gameModel;
    super(mMatchType === GameType.fourPersonIndividual ? smallInfoBox : infoBox, openBoard(game, 1), {
      size: [287, 155],
      position: [right - (isHandGrabbedCard ? 390 : 360), -game.height / 2 + 115],
    });
    this.addChild(this.arrow, this.mRoundInfoText, this.mPokerStyleLayout);
  }

  /**
   * Until this runs, the button shows its starting text and the arrow has no place. Call it
   * whenever the match data change.
   */
  updateMatchInfo(): void {
    const { mMatchType, mNowPer, mNowRound, mPerRound, convertToChineseNumbers } = this.game.gameModel;
    const isOneRound = mMatchType === GameType.fourPersonIndividual;
    this.mPokerStyleLayout.updateSpanText(1, String(mNowPer));
    // Deal 3 of 8 reads `3/8`; a match without limit, or an individual one, shows just `3`.
    this.mPokerStyleLayout.updateSpanText(2, isOneRound || mPerRound === noLimit ? '' : `/${mPerRound}`);
    // 143.5 is the middle of the wide picture. An individual match has no line for the round, so
    // its deal moves up.
    this.mPokerStyleLayout.position.set(isOneRound ? 129.5 : 143.5, isOneRound ? 64 : 92);
    this.mRoundInfoText.text = isOneRound ? '' : `第 ${convertToChineseNumbers(mNowRound)} 轮`;
    this.arrow.position.set(isOneRound ? 227 : 210, isOneRound ? 74 : 40);
  }
}

export class RankBtn extends VisibleSpriteButtonComponent {
  constructor(game: GdGame) {
    super(ranking, openBoard(game, 2), { size: [207, 85], position: [right - 650, -game.height / 2 + 110] });
  }
}

/** The server's answer opens the board. */
const openBoard = (game: GdGame, tab: 1 | 2) => () => {
  // The tab is set before the request, so that it is there when the answer opens the board.
  game.gameModel.boardInfoTab = tab;
  game.sendBoardInfo();
};

/** Calls the referee, and rings until somebody has come. */
export class RefereeBtn extends VisibleComponent {
  /**
   * Holds the effects that ring. Its children are the only record that a call is open.
   */
  private readonly animLayer: VisibleComponent;

  constructor(private readonly game: GdGame) {
    super();
    const y = -game.height / 2 + 110;
    const mBtnCall = new VisibleSpriteButtonComponent(referee, () => this.callReferee(), {
      size: [204, 105],
      position: [right - 120, y],
    });
    mBtnCall.addChild(
      new VisibleSpriteComponent(bell, { size: [37.5, 35], position: [52, 52.5] }),
      new VisibleTextComponent('裁判', { size: 38, color: '#E5E5E5', weight: 300 }, { position: [132, 52.5] }),
    );
    this.animLayer = new VisibleComponent({ position: [right - 151, y] });
    this.addChild(mBtnCall, this.animLayer);
  }

  playCallAnim(): void {
    const ringing = new SpineEffect(this.game, 'call_tx');
    // A container passes its flag on only when it is set, so an effect added later has to copy it,
    // or it would count as visible under a hidden button.
    ringing.isVisible = this.isVisible;
    ringing.play({ loop: true });
    this.animLayer.addChild(ringing);
  }

  stopCallAnim(): void {
    // Detaches all effects at once, then destroys them. That empties the layer, so the button can
    // call again; with nothing ringing it does nothing.
    for (const ringing of this.animLayer.removeChildren()) ringing.destroy({ children: true });
  }

  private callReferee(): void {
    // A press is ignored while a call rings. Without `this` the name means the function below, not
    // this method.
    if (!this.animLayer.children.length) callReferee(this.game);
  }
}

/** Asks first. The table's menu offers the same. */
export function callReferee(game: GdGame): void {
  // Only the confirmation sends the call. Nothing rings from here: that waits for `playCallAnim`.
  OverlayManager.showOverlay(
    game.view,
    'alertViewOverlay',
    <AlertViewOverlay title="呼叫裁判" text="确定要呼叫裁判吗？" onConfirm={game.sendCallReferee} showCancel />,
  );
}

export class StandUpBtn extends VisibleSpriteButtonComponent {
  constructor(game: GdGame) {
    // With no reach given, its 80 grow to a finger of 120: it takes taps from 190 to 310 off the
    // right edge.
    super(standUp, game.sendStand, { size: [80, 80], position: [right - 250, -game.height / 2 + 110] });
  }
}
