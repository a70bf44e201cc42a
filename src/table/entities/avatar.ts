/*
 * Draws one seat of the card table and switches it between a player and an offer to sit down or
 * invite. The constructor adds the sprites, texts and buttons hidden, and the show and hide
 * methods then toggle, move or refill them; the clock, the dots and the effects are made when they
 * are needed. `player` tells the two states apart: showPlayer sets it, offer clears it, and
 * updateTeammate and clearState go by it. Places around the head depend on the local seat, which
 * the game model works out from the server's index.
 */
import type { Texture } from 'pixi.js';
import { LocalIconUtil } from '../../common/pictures.ts';
import type { PBSeatGuandan } from '../../net/generated/messages.ts';
import { seatDirection } from '../model/game_model.ts';
import { Gift } from '../model/table_messages.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { VisibleEllipsisTextComponent, VisibleRoundedRectTextComponent } from '../stage/boxes.ts';
import {
  Component,
  centre,
  type Pair,
  VisibleButtonComponent,
  VisibleSpriteButtonComponent,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { picture, roundPicture } from '../stage/pictures.ts';
import { gold } from '../stage/text.ts';
import { HandleCoundown, type TurnTime } from './clocks.ts';
import { passingEffect, SpineEffect } from './spine_effect.ts';
import { PointAnim } from './table_animations.ts';

const rim = picture('assets/images/gameGd/avatar/Head_rim.png');
const cardBack = picture('assets/images/gameGd/avatar/card_back.png');
const light = picture('assets/images/gameGd/avatar/light.png');
const teammate = picture('assets/images/gameGd/avatar/teammate.png');
const nameBox = picture('assets/images/gameGd/avatar/bg_name.png');
const sit = picture('assets/images/gameGd/avatar/sid_down.png');
const invite = picture('assets/images/gameGd/avatar/invite.png');
const readyed = picture('assets/images/gameGd/avatar/readyed.png');
const jinGong = picture('assets/images/gameGd/jinGong/jin_gong.png');
const huanGong = picture('assets/images/gameGd/jinGong/huan_gong.png');
const places = [
  picture('assets/images/gameGd/avatar/First.png'),
  picture('assets/images/gameGd/avatar/Second.png'),
  picture('assets/images/gameGd/avatar/Third.png'),
  picture('assets/images/gameGd/avatar/Fourth.png'),
];
/**
 * Icons are named from 1, so '5' finds heads[4]; a name outside 1 to 20 finds nothing and falls
 * back to the first.
 */
const heads = Array.from({ length: 20 }, (_, i) => roundPicture(LocalIconUtil.getAvatarIcon(`${i + 1}`)!, 156));

/** The head of a built-in avatar; whoever has none gets the first. */
export const headPicture = (icon: string): Texture => heads[Number(icon) - 1] ?? heads[0];

/** A seat of the table: who sits there and how it stands with them, or what can be done with a free seat. */
export class Avatar extends Component {
  /**
   * Set by setAvatarInfo only. After a direct call of showPlayer there may be none, so code that
   * needs the record has to check for it.
   */
  seatInfo?: PBSeatGuandan;
  /** Who sits here, under the name that the table shows. */
  player?: { uid: number; name: string };

  /** What taps do. The replay leaves them out. */
  onSit = () => {};
  onInvite = () => {};
  onShowPlayer = () => {};

  private readonly headRimSpriteCom = new VisibleSpriteComponent(rim, { size: [160, 160] });
  private readonly headSpriteCom = new VisibleSpriteComponent(heads[0], { size: [156, 156] });
  private readonly cardBackSpriteCom = new VisibleSpriteComponent(cardBack, { size: [57, 80] });
  private readonly lightSpriteCom = new VisibleSpriteComponent(light, { size: [95, 120] });
  private readonly cardNumTextCom = new VisibleTextComponent('', { size: 46, weight: 700 });
  private readonly teammateSpriteCom = new VisibleSpriteComponent(teammate, { size: [147, 48], position: [0, 53] });
  private readonly nameSpriteCom = new VisibleSpriteComponent(nameBox, { size: [220, 50], position: [0, 110] });
  private readonly nameTextCom = new VisibleEllipsisTextComponent({ position: [0, 110] });
  /**
   * The arrow looks up `onSit` at each tap, so a handler assigned after construction still counts.
   * The other two buttons do the same.
   */
  private readonly sitBtnCom = new VisibleSpriteButtonComponent(sit, () => this.onSit(), { size: [194, 200] });
  private readonly readyedSpriteCom = new VisibleSpriteComponent(readyed, { size: [140, 53] });
  private readonly jinGongSpriteCom = new VisibleSpriteComponent(jinGong, { size: [149, 56] });
  private readonly mBtnShowPlayerInfoView = new VisibleButtonComponent(() => this.onShowPlayer(), {
    size: [160, 160],
  });
  private readonly mBtnInvite = new VisibleSpriteButtonComponent(invite, () => this.onInvite(), {
    size: [194, 200],
  });
  private readonly mDirectionCom = new VisibleRoundedRectTextComponent({ size: [52, 52], anchor: centre });
  private readonly orderSpriteCom = new VisibleSpriteComponent(places[0], { size: [90, 57] });
  private handleCoundown?: HandleCoundown;
  private waitingDots?: PointAnim;
  /** The warning before the light, and what celebrates a place. */
  private cardAlarm?: SpineEffect;
  private placeEffect?: SpineEffect;

  constructor(
    private readonly game: BaseGame,
    readonly serverSeatIdx: number,
  ) {
    super();
    // The word hangs on the badge and is never switched by itself. Its position is the middle of
    // the badge: half of 147 by 48.
    this.teammateSpriteCom.addChild(
      new VisibleTextComponent('队友', { size: 34, color: gold }, { position: [73.5, 24] }),
    );
    // Later children are drawn over earlier ones, so this order puts the number above the light
    // and the light above the card.
    this.addChild(
      this.headRimSpriteCom,
      this.headSpriteCom,
      this.cardBackSpriteCom,
      this.lightSpriteCom,
      this.cardNumTextCom,
      this.teammateSpriteCom,
      this.nameSpriteCom,
      this.nameTextCom,
      this.sitBtnCom,
      this.readyedSpriteCom,
      this.jinGongSpriteCom,
      this.mBtnShowPlayerInfoView,
      this.mBtnInvite,
      this.mDirectionCom,
      this.orderSpriteCom,
    );
    // Only direct children are hidden here; the word on the teammate badge stays on, ready to
    // appear with it.
    for (const part of this.children as Component[]) part.isVisible = false;
    this.isVisible = false;
  }

  /**
   * Worked out at each use and not kept. Parts that were placed earlier don't move by themselves
   * if the answer changes.
   */
  private get localSeat(): number {
    return this.game.gameModel.getLocalIdxFromServerIdx(this.serverSeatIdx);
  }

  // Who sits here

  setAvatarInfo(seat: PBSeatGuandan): void {
    const { player } = seat;
    this.seatInfo = seat;
    this.showPlayer(player.uid, this.game.gameModel.nameOf(player), player.icon);
    // Has to come after showPlayer, since a seat without `player` never gets the badge.
    this.updateTeammate();
  }

  /** Partners change when the user sits down or stands up. */
  updateTeammate(): void {
    const { isSpectator, mTeammateSeatIdx } = this.game.gameModel;
    this.teammateSpriteCom.isVisible =
      this.player !== undefined && !isSpectator && this.serverSeatIdx === mTeammateSeatIdx;
  }

  /** For the replay, which has no records of seats. */
  showPlayer(uid: number, name: string, icon: string): void {
    this.player = { uid, name };
    this.isVisible = true;
    this.sitBtnCom.isVisible = false;
    this.mBtnInvite.isVisible = false;
    this.headSpriteCom.isVisible = true;
    this.headRimSpriteCom.isVisible = true;
    this.mBtnShowPlayerInfoView.isVisible = true;
    this.showName();
    this.nameTextCom.text = name;
    this.headSpriteCom.sprite = headPicture(icon);
  }

  /** A place to sit, for somebody who has none. */
  showEmptySeat(): void {
    this.offer(this.sitBtnCom);
  }

  /** A place for a friend, for somebody who sits. */
  showInviteState(): void {
    this.offer(this.mBtnInvite);
  }

  /**
   * Frees the seat and shows just the given button. With `player` gone, a later clearState doesn't
   * bring the old name back.
   */
  private offer(button: Component): void {
    this.seatInfo = undefined;
    this.player = undefined;
    this.isVisible = true;
    this.hideAvatarCom();
    this.sitBtnCom.isVisible = button === this.sitBtnCom;
    this.mBtnInvite.isVisible = button === this.mBtnInvite;
  }

  private hideAvatarCom(): void {
    for (const part of [
      this.orderSpriteCom,
      this.headSpriteCom,
      this.headRimSpriteCom,
      this.teammateSpriteCom,
      this.readyedSpriteCom,
      this.mBtnShowPlayerInfoView,
    ])
      part.isVisible = false;
    this.hideName();
    this.hideCardNum();
  }

  /** Takes away how the player stands in the deal; who sits here stays. */
  clearState(): void {
    if (this.player) this.showName(); // it was hidden for a change of seats
    this.hideOrderIcon();
    this.hideCardNum();
    this.hideReadyedIcon();
    this.hideClockCoundown();
  }

  showName(): void {
    this.nameSpriteCom.isVisible = true;
    this.nameTextCom.isVisible = true;
  }

  hideName(): void {
    this.nameSpriteCom.isVisible = false;
    this.nameTextCom.isVisible = false;
  }

  /** The replay draws its seats smaller, but not their names. */
  setHeadScale(): void {
    this.nameSpriteCom.scale.set(1.3);
    this.nameTextCom.scale.set(1.3);
  }

  // How many cards are left

  /** Up to ten cards are counted, with a warning that ends in a steady light. */
  showCardNum({ cardNum = 27, isPlayAnim = true } = {}): void {
    // Nothing changes at zero: showOrderIcon is what replaces the count once a player is out.
    if (cardNum === 0) return;
    const at = this.besideHead([0, -130], 120);
    // The three are siblings, not nested, so each has to be moved to keep them together.
    for (const part of [this.cardBackSpriteCom, this.lightSpriteCom, this.cardNumTextCom]) part.position.set(...at);
    this.cardBackSpriteCom.isVisible = true;
    // With 27 cards only the card back shows; with 10 the number joins it.
    if (cardNum > 10) return;
    this.cardNumTextCom.isVisible = true;
    this.cardNumTextCom.text = String(cardNum);
    if (isPlayAnim) this.playCardAlarm();
    else this.lightSpriteCom.isVisible = true;
  }

  private playCardAlarm(): void {
    // The warning runs once: neither a further count during it nor one under the steady light, say
    // 9 and then 8, starts it again. A player who already has a place gets none.
    if (this.lightSpriteCom.isVisible || this.orderSpriteCom.isVisible || this.cardAlarm) return;
    this.cardAlarm = new SpineEffect(this.game, 'card_alarm', { position: [28.5, 40] });
    // As a child of the card back it moves along with it; 28.5 and 40 are half of the card's 57 by
    // 80.
    this.cardBackSpriteCom.addChild(this.cardAlarm);
    this.cardAlarm.play({
      ended: () => {
        this.endCardAlarm();
        this.lightSpriteCom.isVisible = true;
      },
    });
  }

  /**
   * Does nothing if no warning is there. The field is emptied because playCardAlarm takes a filled
   * one for a running warning.
   */
  private endCardAlarm(): void {
    this.cardAlarm?.destroy({ children: true });
    this.cardAlarm = undefined;
  }

  /**
   * Putting out the light also lets the warning play again in the next deal.
   */
  hideCardNum(): void {
    this.endCardAlarm();
    this.lightSpriteCom.isVisible = false;
    this.cardBackSpriteCom.isVisible = false;
    this.cardNumTextCom.isVisible = false;
  }

  // In which place the player went out

  showOrderIcon(place: number, { isShowAnim = false } = {}): void {
    // The place icon takes the spot of the card count, so that goes first, with any running
    // warning.
    this.hideCardNum();
    // Places count from 1; one outside the list is drawn as the fourth.
    this.orderSpriteCom.sprite = places[place - 1] ?? places[3];
    this.orderSpriteCom.position.set(...this.besideHead([0, -120], 130));
    this.orderSpriteCom.isVisible = true;
    const order = ['first', 'second', 'third'][place - 1];
    // Only the first three places are celebrated. Place 2 plays rank2_tx and boy_second.mp3, while
    // place 4 has no word in the list and stops here.
    if (!isShowAnim || !order) return;
    this.placeEffect = passingEffect(this.game, `rank${place}_tx`, { position: [45, 28.5] });
    this.orderSpriteCom.addChild(this.placeEffect);
    this.game.sound.playSound(`boy_${order}.mp3`);
  }

  hideOrderIcon(): void {
    this.placeEffect?.destroy({ children: true });
    this.orderSpriteCom.isVisible = false;
  }

  /** The opposite seat lies at the edge of the table, and those of a replay are close together: there is room aside. */
  private besideHead(above: Pair, distance: number): Pair {
    const { localSeat } = this;
    // In a replay seats 0 and 1 get it on the left, 2 and 3 on the right: a distance of 130 gives
    // -130 for seat 0. At a live table only seat 2 departs from `above`.
    if (this.game.gameModel.isReplay) return [localSeat < 2 ? -distance : distance, 0];
    return localSeat === 2 ? [-distance, 0] : above;
  }

  // Ready for the deal

  showReadyedIcon(): void {
    this.updateReadyedIconPos();
    this.readyedSpriteCom.isVisible = true;
  }

  /**
   * Moves the icon without showing it, so it can be called whether or not the player is ready.
   */
  updateReadyedIconPos(): void {
    this.readyedSpriteCom.x = this.localSeat === 1 ? -170 : 170;
  }

  hideReadyedIcon(): void {
    this.readyedSpriteCom.isVisible = false;
  }

  // Tribute

  showJinGongIcon(gift: Gift): void {
    // Whatever isn't a tribute is shown as its return.
    this.jinGongSpriteCom.sprite = gift === Gift.tribute ? jinGong : huanGong;
    // The dots stand at 186, to the right of the badge. At seat 1 that is the side towards the
    // head, and the badge lies 70 further out than the 170 elsewhere.
    this.jinGongSpriteCom.x = this.localSeat === 1 ? -240 : 170;
    // Made with the first tribute and then kept: as children of the badge the dots come and go
    // with it.
    this.waitingDots ??= this.jinGongSpriteCom.addChild(new PointAnim(this.game, [186, 40]));
    this.jinGongSpriteCom.isVisible = true;
  }

  hideJinGongIcon(): void {
    this.jinGongSpriteCom.isVisible = false;
  }

  /** The side of the seat at a live table. */
  showDirectionIcon(): void {
    if (!this.seatInfo) return;
    const side = seatDirection(this.seatInfo.sidReal);
    this.mDirectionCom.text = side;
    // East and west share blue, the other two red, so each pair of opposite sides has one colour.
    this.mDirectionCom.color = side === '东' || side === '西' ? '#1A54AB' : '#992E22';
    const positions: Pair[] = [
      [0, -120],
      [-140, 0],
      [0, 170],
      [140, 0],
    ];
    // The list is indexed by local seat, which must be 0 to 3: above the head, to its left, below
    // it, to its right.
    this.mDirectionCom.position.set(...positions[this.localSeat]);
    this.mDirectionCom.isVisible = true;
  }

  // The turn

  showCoundown(time: TurnTime, { isJinGong = false } = {}): void {
    // The clock is made at the first turn and reused. Inserted at the index of the direction sign,
    // it is drawn beneath that sign and the place icon, but over the rest.
    this.handleCoundown ??= this.addChildAt(new HandleCoundown(this.game), this.getChildIndex(this.mDirectionCom));
    this.handleCoundown.showhandleCoundown(this.localSeat, isJinGong, time);
  }

  hideClockCoundown(): void {
    this.handleCoundown?.hideClockCoundown();
  }
}
