/*
 * Runs the table before the first deal: who sits where, who is ready and which buttons the user
 * has. The handlers read seats and readiness from the model and don't set them, so the model must
 * have taken in a message before it arrives here. When the user sits down, the avatars move round
 * and the mapping from server seats to places on the screen changes with them.
 */
import { KtEvent, MatchListEvent } from '../../common/events.ts';
import type {
  PBGuandanCancelReady,
  PBGuandanReady,
  PBPlayerSit,
  PBPlayerStand,
  PBSeatGuandan,
} from '../../net/generated/messages.ts';
import type { Avatar } from '../entities/avatar.ts';
import { ReadyTips } from '../entities/tips.ts';
import { inviteToTable } from '../panels/ShareMatchInGame.tsx';
import type { Pair } from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import type { TextLook } from '../stage/text.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const ready = picture('assets/images/gameGd/common/game_btn_ready.png');
const invite = picture('assets/images/gameGd/common/game_btn_invite.png');

const look: TextLook = { size: 56, color: '#E5E5E5', weight: 700 };
const size: Pair = [431, 150];

/** Before the first deal: players sit down, stand up and get ready. */
export class WaitingRoom implements WorldPart {
  private readonly mReadyBtnCom: ActionButton;
  private readonly mShareBtnCom: ActionButton;

  constructor(private readonly world: GdGameWorld) {
    const { game } = world;
    const place = { size, look, raise: 8 };
    // sendReady is handed over without its game, so it must not need the game as its "this".
    this.mReadyBtnCom = new ActionButton(ready, '准备', game.sendReady, { ...place, position: [240, -50] });
    const inviteFriends = () => inviteToTable(game.view, game.gameModel.match);
    this.mShareBtnCom = new ActionButton(invite, '邀请好友', inviteFriends, { ...place, position: [-240, -50] });
    world.mButtonsLayer.addChild(this.mReadyBtnCom, this.mShareBtnCom);
  }

  private get model() {
    return this.world.game.gameModel;
  }

  private get avatars(): Avatar[] {
    return [...this.world.mAvatarMap.values()];
  }

  clear(): void {
    // The stand-up button belongs to the world but is shown and hidden along with the two from
    // here.
    for (const button of [this.mReadyBtnCom, this.mShareBtnCom, this.world.mStandUpBtn]) button.isVisible = false;
  }

  restoreSeat(seat: PBSeatGuandan, avatar: Avatar): void {
    // Once the deals have begun, a restored seat needs neither ready icon nor buttons.
    if (!this.model.isWaitingRoom()) return;
    if (seat.hasReady) avatar.showReadyedIcon();
    if (this.model.isSelf(seat.player.uid)) this.showReadyAndInviteBtn();
  }

  showReadyStateUI(): void {
    const { mBackBtn, mMenuBtn } = this.world;
    // Has to come first, or it would hide again what the next lines show.
    this.world.hideUI();
    mMenuBtn.isVisible = true;
    mBackBtn.isVisible = true;
    mBackBtn.setBackBtnTitle(this.model.mMatchName);
    this.showOwnButtons();
    for (const avatar of this.avatars) avatar.isVisible = true;
    // Other parts go by this flag: Standings, for one, opens no board overlay while it is set.
    this.world.isUiHidden = false;
  }

  private showReadyAndInviteBtn(): void {
    this.world.mStandUpBtn.isVisible = true;
    this.showOwnButtons();
  }

  /** The invitation makes room for the ready button as long as there is one. Only who sits may call a referee. */
  private showOwnButtons(): void {
    const { isSpectator, isReady, isHandGrabbedCard } = this.model;
    this.world.mRefeeBtn.isVisible = isHandGrabbedCard && !isSpectator;
    // Alone, the invitation stands in the middle at 0; beside the ready button it moves to -240.
    const canGetReady = !isSpectator && !isReady;
    this.mReadyBtnCom.isVisible = canGetReady;
    this.mShareBtnCom.x = canGetReady ? -240 : 0;
    this.mShareBtnCom.isVisible = true;
  }

  // Sitting and standing

  onPlayerSitMsg({ seatInfo }: PBPlayerSit): void {
    this.world.mAvatarMap.get(seatInfo.sid)?.setAvatarInfo(seatInfo);
    // For other players, filling in their avatar is enough. The rest concerns the user's own seat.
    if (!this.model.isSelf(seatInfo.player.uid)) return;
    KtEvent.fire(new MatchListEvent());
    this.showReadyAndInviteBtn();
    // As a child of the ready button, the tip disappears together with it.
    this.mReadyBtnCom.addChild(new ReadyTips(this.world.game, [size[0] / 2 + 140, size[1] / 2 + 60]));
    this.showFreeSeats();
    this.bringToBottom(seatInfo.sid);
  }

  /** All players walk round the table until the user's seat is at the bottom. */
  private bringToBottom(sid: number): void {
    const { model } = this;
    const { mAvatarPosWaiting, game } = this.world;
    const way = model.getLocalIdxFromServerIdx(sid);
    // The shorter way round is taken. From place 3 it is one step forward, (3 + 1 + 4) % 4 = 0;
    // from place 2 it is two steps back, over 1 to 0. At place 0 nobody moves.
    const [moves, direction] = way > 2 ? [4 - way, 1] : [way, -1];
    for (const avatar of this.avatars) {
      const from = model.getLocalIdxFromServerIdx(avatar.serverSeatIdx);
      const steps = Array.from({ length: moves }, (_, i) => {
        // The added 4 keeps the index from going negative: from place 0, two steps back give (0 -
        // 2 + 4) % 4 = 2.
        const [x, y] = mAvatarPosWaiting[(from + direction * (i + 1) + 4) % 4];
        return { x, y, seconds: 0.1 };
      });
      if (moves) void game.tasks.move(avatar, ...steps);
    }
    // Must wait until all paths are worked out, since they start from the places of the old
    // mapping. The ready icons are placed afterwards, by the new one.
    model.setSeatIdxMap(sid);
    for (const avatar of this.avatars) avatar.updateReadyedIconPos();
  }

  onPlayerStandMsg({ sid }: PBPlayerStand): void {
    const avatar = this.world.mAvatarMap.get(sid);
    // The user is recognised by the player the avatar still holds, and the model must already
    // count them as a spectator. An avatar without a player gives 0.
    const isOwn = this.model.isSpectator && this.model.isSelf(avatar?.player?.uid ?? 0);
    if (!isOwn) {
      // When someone else leaves, just that one seat changes. The user's own leaving changes how
      // all of them look.
      if (avatar) this.world.showFreeSeat(avatar);
      return;
    }
    KtEvent.fire(new MatchListEvent());
    this.world.mStandUpBtn.isVisible = false;
    this.showOwnButtons();
    this.showFreeSeats();
  }

  private showFreeSeats(): void {
    for (const avatar of this.avatars) {
      // Taken seats are updated as well, because who counts as a teammate depends on where the
      // user sits.
      if (this.model.mSeatMap.has(avatar.serverSeatIdx)) avatar.updateTeammate();
      else this.world.showFreeSeat(avatar);
    }
  }

  // Getting ready

  onPlayerReadyedMsg({ uid }: PBGuandanReady): void {
    if (this.model.isSelf(uid)) {
      KtEvent.fire(new MatchListEvent());
      // Now that the model says ready, this hides the ready button and centres the invitation.
      this.showOwnButtons();
    }
    this.world.mAvatarMap.get(this.model.getSidByUid(uid))?.showReadyedIcon();
  }

  onCancelReadyedMsg({ uid }: PBGuandanCancelReady): void {
    // The ready button comes back, and the invitation makes room for it again.
    if (this.model.isSelf(uid)) this.showOwnButtons();
    this.world.mAvatarMap.get(this.model.getSidByUid(uid))?.hideReadyedIcon();
  }
}
