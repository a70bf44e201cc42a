import { KtEvent, MatchListEvent } from '../../common/events.ts';
import type {
  PBGameStartGuandan,
  PBGuandanCancelReady,
  PBGuandanReady,
  PBPlayerSit,
  PBPlayerStand,
  PBSeatGuandan,
} from '../../net/generated/messages.ts';
import type { Avatar } from '../entities/avatar.ts';
import { GameStartCountdown } from '../entities/clocks.ts';
import { SmallTable } from '../entities/match_info.ts';
import { ReadyTips } from '../entities/tips.ts';
import { TableState } from '../game/table_messages.ts';
import { easeOut, type Step } from '../game/table_tasks.ts';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { ActionButton } from './action_button.ts';
import type { Component, Pair } from './components.ts';
import type { GdGameWorld } from './gd_world.tsx';
import { picture } from './pictures.ts';
import type { TextLook } from './text.ts';
import type { WorldPart } from './world_part.ts';

const ready = picture('assets/images/gameGd/common/game_btn_ready.png');
const invite = picture('assets/images/gameGd/common/game_btn_invite.png');

const look: TextLook = { size: 56, color: '#E5E5E5', weight: 700 };
const size: Pair = [431, 150];

/** Where the players change seats, around the small table, by local seat. */
const mAvatarPosTransposition: Pair[] = [
  [0, 200],
  [380, -130],
  [0, -420],
  [-380, -130],
];

const moveTo = ([x, y]: Pair, seconds: number, ease?: Step['ease']): Step => ({ x, y, seconds, ease });
const pause: Step = { seconds: 0.1 };

/** Before the first deal: players sit down, stand up and get ready, until the deal starts. */
export class WaitingRoom implements WorldPart {
  private readonly mReadyBtnCom: ActionButton;
  private readonly mShareBtnCom: ActionButton;
  /** What is seen only while a deal starts. */
  private passing: Component[] = [];

  constructor(private readonly world: GdGameWorld) {
    const { game } = world;
    const place = { size, look, raise: 8 };
    this.mReadyBtnCom = new ActionButton(ready, '准备', game.sendReady, { ...place, position: [240, -50] });
    this.mShareBtnCom = new ActionButton(invite, '邀请好友', () => {}, { ...place, position: [-240, -50] });
    world.mButtonsLayer.addChild(this.mReadyBtnCom, this.mShareBtnCom);
  }

  private get model() {
    return this.world.game.gameModel;
  }

  private get avatars(): Avatar[] {
    return [...this.world.mAvatarMap.values()];
  }

  clear(): void {
    for (const button of [this.mReadyBtnCom, this.mShareBtnCom, this.world.mStandUpBtn]) button.isVisible = false;
    this.world.mLogoSprite.isVisible = true;
    for (const part of this.passing.splice(0)) if (!part.destroyed) part.destroy({ children: true });
  }

  restoreSeat(seat: PBSeatGuandan, avatar: Avatar): void {
    if (!this.model.isWaitingRoom()) return;
    if (seat.hasReady) avatar.showReadyedIcon();
    if (this.model.isSelf(seat.player.uid)) this.showReadyAndInviteBtn();
  }

  showReadyStateUI(): void {
    const { mRefeeBtn, mBackBtn, mMenuBtn, mLogoSprite } = this.world;
    this.world.hideUI();
    mLogoSprite.isVisible = false; // the buttons lie there
    mRefeeBtn.isVisible = true;
    mMenuBtn.isVisible = true;
    mBackBtn.isVisible = true;
    mBackBtn.setBackBtnTitle(this.model.mMatchName);
    this.showShareBtn();
    for (const avatar of this.avatars) avatar.isVisible = true;
  }

  private showReadyAndInviteBtn(): void {
    this.world.mStandUpBtn.isVisible = true;
    this.showShareBtn();
  }

  /** The invitation makes room for the ready button as long as there is one. */
  private showShareBtn(): void {
    const { isSpectator, isReady } = this.model;
    this.mReadyBtnCom.isVisible = !isSpectator && !isReady;
    this.mShareBtnCom.x = this.mReadyBtnCom.isVisible ? -240 : 0;
    this.mShareBtnCom.isVisible = true;
  }

  // Sitting and standing

  onPlayerSitMsg({ seatInfo }: PBPlayerSit): void {
    this.world.mAvatarMap.get(seatInfo.sid)?.setAvatarInfo(seatInfo);
    if (!this.model.isSelf(seatInfo.player.uid)) return;
    KtEvent.fire(new MatchListEvent());
    this.showReadyAndInviteBtn();
    this.mReadyBtnCom.addChild(new ReadyTips(this.world.game, [size[0] / 2 + 140, size[1] / 2 + 60]));
    this.showFreeSeats();
    this.bringToBottom(seatInfo.sid);
  }

  /** All players walk round the table until the user's seat is at the bottom. */
  private bringToBottom(sid: number): void {
    const { model } = this;
    const { mAvatarPosWaiting, game } = this.world;
    const way = model.getLocalIdxFromServerIdx(sid);
    const [moves, direction] = way > 2 ? [4 - way, 1] : [way, -1];
    for (const avatar of this.avatars) {
      const from = model.getLocalIdxFromServerIdx(avatar.serverSeatIdx);
      const steps = Array.from({ length: moves }, (_, i) =>
        moveTo(mAvatarPosWaiting[(from + direction * (i + 1) + 4) % 4], 0.1),
      );
      if (moves) void game.tasks.move(avatar, ...steps);
    }
    model.setSeatIdxMap(sid);
    for (const avatar of this.avatars) avatar.updateReadyedIconPos();
  }

  onPlayerStandMsg({ sid }: PBPlayerStand): void {
    const { model } = this;
    model.mSeatMap.delete(sid);
    const avatar = this.world.mAvatarMap.get(sid);
    if (sid !== model.mSelfSeatIdx) {
      if (avatar) this.world.showFreeSeat(avatar);
      return;
    }
    KtEvent.fire(new MatchListEvent());
    model.mSelfSeatIdx = -1;
    this.world.mStandUpBtn.isVisible = false;
    this.showShareBtn();
    this.showFreeSeats();
  }

  private showFreeSeats(): void {
    for (const avatar of this.avatars) {
      if (this.model.mSeatMap.has(avatar.serverSeatIdx)) avatar.updateTeammate();
      else this.world.showFreeSeat(avatar);
    }
  }

  // Getting ready

  onPlayerReadyedMsg({ uid }: PBGuandanReady): void {
    if (this.model.isSelf(uid)) {
      KtEvent.fire(new MatchListEvent());
      this.model.isReady = true;
      this.showShareBtn();
    }
    this.world.mAvatarMap.get(this.model.getSidByUid(uid))?.showReadyedIcon();
  }

  onCancelReadyedMsg({ uid }: PBGuandanCancelReady): void {
    if (this.model.isSelf(uid)) {
      this.model.isReady = false;
      this.showShareBtn();
    }
    this.world.mAvatarMap.get(this.model.getSidByUid(uid))?.hideReadyedIcon();
  }

  // The deal starts

  onGameStartMsg({ playerMatchType }: PBGameStartGuandan): void {
    const { world } = this;
    world.game.tasks.renew();
    world.clearOverlay();
    world.showUI();
    world.mRefeeBtn.stopCallAnim();
    world.mMatchInfo.update();
    world.mBoardInfoBtn.updateMatchInfo();
    world.updateAvatarAndPlayCardAreaPos();
    if (this.model.isHandGrabbedCard) void this.announceRealCards();
    else if (playerMatchType === 0 || playerMatchType === 3) this.playStartCoundown();
    else this.playAvatarTranspositionAnim(playerMatchType);
  }

  private async announceRealCards(): Promise<void> {
    await this.world.game.tasks.wait(1500);
    this.world.showWaitTip('比赛进行中');
  }

  private playStartCoundown(): void {
    const countdown = new GameStartCountdown(this.world.game);
    this.world.mTipsLayer.addChild(countdown);
    this.passing.push(countdown);
  }

  /** The players change seats: two laps round the table, or one place on. */
  private playAvatarTranspositionAnim(type: number): void {
    const { world, model } = this;
    const table = world.addChild(new SmallTable());
    this.passing.push(table);
    const seatsAtEnd = model.isSpectator ? world.mAvatarPosLooking : world.mAvatarPosPlaying;
    const way = (seat: number, local: number): Step[] => {
      const first = moveTo(mAvatarPosTransposition[local], 0.3);
      if (type !== 2) {
        const next = moveTo(mAvatarPosTransposition[(local + 3) % 4], 0.3);
        return [first, pause, next, pause, moveTo(seatsAtEnd[local], 0.3)];
      }
      const laps = Array.from({ length: 8 }, (_, i) => moveTo(mAvatarPosTransposition[(seat - 1 + i) % 4], 0.1));
      return [first, pause, ...laps, moveTo(seatsAtEnd[local], 0.3, easeOut)];
    };
    const arrivals = this.avatars.map(async (avatar) => {
      avatar.hideName();
      const local = model.getLocalIdxFromServerIdx(avatar.serverSeatIdx);
      await world.game.tasks.move(avatar, ...way(avatar.serverSeatIdx, local));
      if (avatar.player) avatar.showName();
    });
    void Promise.all(arrivals).then(() => {
      table.destroy({ children: true });
      this.playStartCoundown();
    });
  }

  // Who only watches

  onLookerListNotifyMsg(): void {
    if (this.model.mGameState === TableState.waiting) return;
    const { spectators } = this.world.mMatchInfo;
    spectators.updateBystanderHead();
    if (!spectators.isVisible) OverlayManager.removeOverlay('bystanderListOverlay');
  }
}
