import { KtWsApi } from '../../api/ws_api.ts';
import { TableState } from '../../common/enums.ts';
import { KtLocalizations } from '../../common/language.ts';
import type { PBTableInfoGuandan } from '../../net/generated/messages.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import type { Avatar } from '../entities/avatar.ts';
import type { GdGame } from '../game/gd_game.tsx';
import { BystanderListOverlay } from '../panels/BystanderListOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { PlayerInfoOverlay } from '../panels/PlayerInfoOverlay.tsx';
import { inviteToTable } from '../panels/ShareMatchInGame.tsx';
import type { Component } from '../stage/components.ts';
import type { Point } from '../stage/touch.ts';
import { BaseGameWorld } from './base_world.ts';
import { CardTypeSelect } from './card_type_select.ts';
import { BackBtn, BoardInfoBtn, RankBtn, RefereeBtn, StandUpBtn } from './corner_buttons.tsx';
import { DealStart } from './deal_start.ts';
import { OwnHand } from './hand.ts';
import { Notices } from './notices.tsx';
import { Pauses } from './pauses.tsx';
import { Plays } from './plays.ts';
import { RealCards } from './real_cards.tsx';
import { Results } from './results.tsx';
import { Standings } from './standings.tsx';
import { MenuBtn } from './table_menu.ts';
import { Tidying } from './tidying.ts';
import { Tribute } from './tribute.ts';
import { Trust } from './trust.ts';
import { Turns } from './turns.ts';
import { WaitingRoom } from './waiting_room.ts';
import type { WorldPart } from './world_part.ts';

/** The world of the live table: what is always there, and the parts that show what happens. */
export class GdGameWorld extends BaseGameWorld<GdGame> implements WorldPart {
  readonly mBoardInfoBtn = this.addButton(new BoardInfoBtn(this.game));
  readonly mMenuBtn = this.addButton(new MenuBtn(this.game));
  readonly mStandUpBtn = this.addButton(new StandUpBtn(this.game));
  readonly mRankBtn = this.addButton(new RankBtn(this.game));
  readonly mRefeeBtn = this.addButton(new RefereeBtn(this.game));
  readonly mBackBtn = this.addButton(new BackBtn(this.game));
  /** Only the felt is there, for a panel to lie on. */
  isUiHidden = true;

  readonly waitingRoom = new WaitingRoom(this);
  readonly dealStart = new DealStart(this);
  readonly realCards = new RealCards(this);
  readonly plays = new Plays(this);
  readonly hand = new OwnHand(this);
  readonly tidying = new Tidying(this);
  readonly turns = new Turns(this);
  readonly tribute = new Tribute(this);
  readonly trust = new Trust(this);
  readonly cardTypeSelect = new CardTypeSelect(this);
  readonly notices = new Notices(this);
  readonly results = new Results(this);
  readonly standings = new Standings(this);
  readonly pauses = new Pauses(this);
  /** Messages, snapshots and clearing go through them in this order. */
  readonly parts: WorldPart[] = [
    this.game.seatDevice,
    this,
    this.waitingRoom,
    this.dealStart,
    this.realCards,
    this.plays,
    this.hand,
    this.tidying,
    this.turns,
    this.tribute,
    this.trust,
    this.cardTypeSelect,
    this.notices,
    this.results,
    this.standings,
    this.pauses,
  ];

  constructor(game: GdGame) {
    super(game);
    this.mBackBtn.isVisible = !game.isDedicatedDevice; // until the first snapshot
    this.mMatchInfo.spectators.onTap = () => this.showSpectators();
    for (const avatar of this.mAvatarMap.values()) {
      avatar.onSit = () => game.sendSit(avatar.serverSeatIdx);
      avatar.onInvite = () => inviteToTable(game.view, game.gameModel.match);
      avatar.onShowPlayer = () => void this.showPlayerInfoView(avatar);
    }
  }

  addButton<T extends Component>(button: T): T {
    button.isVisible = false;
    return this.mButtonsLayer.addChild(button);
  }

  // What no button takes belongs to the cards.
  onTapDown = () => this.hand.onTapDown();
  onDragStart = (at: Point) => this.hand.onDragStart(at);
  onDragUpdate = (at: Point) => this.hand.onDragUpdate(at);
  onDragEnd = () => this.hand.onDragEnd();

  /** Whatever stood here before: the table is built anew from what the server says now. */
  onTableInfoMsg(info: PBTableInfoGuandan): void {
    const { gameModel, tasks } = this.game;
    tasks.renew();
    this.clearOverlay();
    if (gameModel.hasBye()) {
      this.hideUI();
      this.pauses.restore();
      return;
    }
    if (gameModel.isWaitingRoom()) this.waitingRoom.showReadyStateUI();
    else this.showUI();
    this.updateAvatarAndPlayCardAreaPos();
    for (const part of this.parts) part.restore?.(info);
    this.mMatchInfo.update();
    this.mBoardInfoBtn.updateMatchInfo();
    for (const avatar of this.mAvatarMap.values()) this.initPlayerInfo(avatar);
    if (!TableState.isHidden(info.state)) return;
    this.hideUI();
    this.mBackBtn.isVisible = !OverlayManager.isOverlayVisible('gameResultGachaOverlay'); // until a panel has its own
  }

  /** Every deal begins on a cleared table. */
  onGameStartMsg(): void {
    this.game.tasks.renew();
    this.clearOverlay();
    this.showUI();
    this.mMatchInfo.update();
    this.mBoardInfoBtn.updateMatchInfo();
    this.updateAvatarAndPlayCardAreaPos();
    this.pauses.restore(); // the deal may begin a moment before the phone's count-down has ended
  }

  private initPlayerInfo(avatar: Avatar): void {
    const { gameModel } = this.game;
    const seat = gameModel.mSeatMap.get(avatar.serverSeatIdx);
    if (!seat) {
      this.showFreeSeat(avatar);
      return;
    }
    avatar.setAvatarInfo(seat);
    for (const part of this.parts) part.restoreSeat?.(seat, avatar);
  }

  /** A free seat is for the user, or for a friend of whoever sits already. */
  showFreeSeat(avatar: Avatar): void {
    if (this.game.gameModel.isSpectator) avatar.showEmptySeat();
    else avatar.showInviteState();
  }

  /**
   * The way back is open while nobody knows how the table stands, and people learn why nothing happens. A line that is soon
   * there again changes nothing.
   */
  async onLineLost(): Promise<void> {
    const { tasks, isDedicatedDevice, seatDevice } = this.game;
    if (isDedicatedDevice) return seatDevice.onLineLost();
    const { networkAbnormalityPleaseTryAgainLater } = KtLocalizations.of();
    const explain = () => KtToast.showToast(networkAbnormalityPleaseTryAgainLater, 'center', { isSeeThrough: true });
    void tasks.wait(3000).then(explain);
    await tasks.wait(1000);
    if (this.isUiHidden) return; // the panels have one, too
    const { isHandGrabbedCard, isSpectator } = this.game.gameModel;
    this.mBackBtn.isVisible = true;
    if (!isHandGrabbedCard && !isSpectator) this.mMatchInfo.x = 50; // it begins where the button is
  }

  /** The frame of a table at which cards are played. */
  showUI(): void {
    this.hideUI();
    const { isHandGrabbedCard, isSpectator, mMatchName } = this.game.gameModel;
    // Players are held at the table; where real cards are played, the table can't hold them.
    this.mBackBtn.isVisible = isHandGrabbedCard || isSpectator;
    this.mBackBtn.setBackBtnTitle(isHandGrabbedCard ? mMatchName : '');
    // Both have the same place. Nobody would come to whoever only looks on.
    this.mRefeeBtn.isVisible = isHandGrabbedCard && !isSpectator;
    this.mMenuBtn.isVisible = !isHandGrabbedCard;
    for (const part of [this.mBoardInfoBtn, this.mRankBtn, this.mMatchInfo]) part.isVisible = true;
    this.mLogoSprite.isVisible = !isHandGrabbedCard; // there, what the table waits for is written over it
    this.mStandUpBtn.removeFromParent(); // nobody stands up any more
    for (const avatar of this.mAvatarMap.values()) avatar.isVisible = true;
    this.isUiHidden = false;
  }

  /** Only the felt stays, without what was opened from the table. Each frame of the table begins from here. */
  hideUI(): void {
    this.isUiHidden = true;
    OverlayManager.leaveTable();
    const { mLogoSprite, mBackBtn, mMenuBtn, mBoardInfoBtn, mRankBtn, mRefeeBtn, mMatchInfo } = this;
    for (const part of [mLogoSprite, mBackBtn, mMenuBtn, mBoardInfoBtn, mRankBtn, mRefeeBtn, mMatchInfo])
      part.isVisible = false;
    mMatchInfo.x = 0;
    for (const avatar of this.mAvatarMap.values()) {
      avatar.clearState();
      avatar.isVisible = false;
    }
    for (const part of this.parts) part.clear?.();
  }

  /** There is no place for the user here, or no more: whatever stood on the table is over for them. */
  showEmptyTable(): void {
    this.game.tasks.renew();
    this.results.stop();
    this.clearOverlay();
    OverlayManager.removeOverlay('pasueOverlay');
    this.hideUI();
    this.mBackBtn.isVisible = !this.game.isDedicatedDevice;
  }

  clearOverlay = () => OverlayManager.clearOverlay(this.game.gameModel);

  updateAvatarAndPlayCardAreaPos(): void {
    const { mGameState, isHandGrabbedCard, isSpectator, mSeatIdxMap } = this.game.gameModel;
    const isWaiting = mGameState === TableState.waiting || isHandGrabbedCard;
    const positions = isWaiting
      ? this.mAvatarPosWaiting
      : isSpectator
        ? this.mAvatarPosLooking
        : this.mAvatarPosPlaying;
    for (const [seat, avatar] of this.mAvatarMap) avatar.position.set(...positions[mSeatIdxMap.get(seat)!]);
    const areas = isSpectator ? this.mPlayCardAreaPosLooking : this.mPlayCardAreaPos;
    for (const area of this.mPlayCardAreaList) area.position.set(...areas[area.localSeatIdx]);
  }

  private async showPlayerInfoView({ serverSeatIdx, player }: Avatar): Promise<void> {
    if (!player) return;
    const { game } = this;
    const show = async () => {
      const data = await KtWsApi.userHonorRank(player.uid);
      const card = <PlayerInfoOverlay game={game} data={data} sid={serverSeatIdx} name={player.name} />;
      if (game.isActive && !this.isUiHidden) OverlayManager.showOverlay(game.view, 'playerInfoOverlay', card);
    };
    await userRequest(game.view, show, { onError: () => !game.isActive });
  }

  onLookerListNotifyMsg(): void {
    if (this.game.gameModel.mGameState === TableState.waiting) return;
    this.mMatchInfo.spectators.updateBystanderHead();
    if (!this.game.gameModel.lookerList.length) OverlayManager.removeOverlay('bystanderListOverlay');
  }

  private showSpectators(): void {
    const { spectators } = this.mMatchInfo;
    const at = {
      left: `${(spectators.x + 1200) / 24}%`,
      top: `calc(${(spectators.y / this.game.height + 0.5) * 100}% + 25px)`,
    };
    const list = <BystanderListOverlay game={this.game} at={at} onClose={() => spectators.showOpen(false)} />;
    OverlayManager.showOverlay(this.game.view, 'bystanderListOverlay', list);
  }
}
