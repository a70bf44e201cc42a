/*
 * Shows the wait text and the scoring button over a table with real cards, and opens the panels in
 * which a result is entered or checked. A table's state sets the display through restore; after
 * that, the start of a deal and the messages about its result move it on. What a user gets to see
 * depends on the duty of their own seat, which is read from the model at each step. Text and
 * button stay up until a later step or clear hides them.
 */
import { TableState } from '../../common/enums.ts';
import type { PBClientSetResult, PBSeatGuandan, PBTableInfoGuandan } from '../../net/generated/messages.ts';
import type { Avatar } from '../entities/avatar.ts';
import { HandGrabbedCardTips, WaitTips } from '../entities/tips.ts';
import { seatDirection } from '../model/game_model.ts';
import { ResultState } from '../model/table_messages.ts';
import { ConfirmScoreOverlay } from '../panels/ConfirmScoreOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import { SubmitScoreOverlay } from '../panels/SubmitScoreOverlay.tsx';
import { picture } from '../stage/pictures.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const yellow = picture('assets/images/gameGd/common/btn_yellow.png');

const checking = '南北方确认成绩中...';
const disputed = '等待裁判处理成绩...';

/**
 * Where people hold real cards, the table keeps the score: East or West enters who went out when, and South or North
 * confirms it or calls for the referee.
 */
export class RealCards implements WorldPart {
  private readonly mWaitSprite: WaitTips;
  private readonly mSubmitScoreBtnCom: ActionButton;

  constructor(private readonly world: GdGameWorld) {
    const { game } = world;
    this.mWaitSprite = world.mTipsLayer.addChild(new WaitTips([0, -50]));
    const open = () => {
      this.model.enterResult();
      OverlayManager.showOverlay(game.view, 'submitScoreOverlay', <SubmitScoreOverlay game={game} />);
    };
    this.mSubmitScoreBtnCom = world.addButton(
      new ActionButton(yellow, '开始计分', open, {
        size: [360, 130],
        position: [0, 100],
        look: { size: 50, color: '#E5E5E5', weight: 700 },
        raise: 4,
      }),
    );
  }

  private get model() {
    return this.world.game.gameModel;
  }

  /** What the user does about a result. Whoever only looks on does nothing. */
  private get duty(): 'enters' | 'checks' | undefined {
    // Without a seat of their own the user has no duty, so neither comparison with 'enters' nor
    // with 'checks' holds. A seat whose direction is '东' or '西' enters; the other directions
    // check.
    const { selfSeat } = this.model;
    return selfSeat && (['东', '西'].includes(seatDirection(selfSeat.sidReal)) ? 'enters' : 'checks');
  }

  clear(): void {
    this.mWaitSprite.isVisible = false;
    this.mSubmitScoreBtnCom.isVisible = false;
  }

  restore({ state, finishUid }: PBTableInfoGuandan): void {
    if (state === TableState.handGrabbed) this.showDeal();
    if (state !== TableState.confirming && state !== TableState.disputed) return;
    const isDisputed = state === TableState.disputed;
    this.showWaitTip(isDisputed ? disputed : checking);
    // Both players who check get the panel back here, also in a dispute, whereas onDisputed opens
    // it just for the one who objected.
    if (this.duty === 'checks') this.showResult(finishUid, isDisputed);
  }

  async onGameStartMsg(): Promise<void> {
    if (!this.model.isHandGrabbedCard) return;
    this.world.mRefeeBtn.stopCallAnim();
    await this.world.game.tasks.wait(1500); // first the level is announced
    // The state is read again after the wait: a result may have come in during these 1.5 seconds,
    // and showDeal would then put the text of the running deal over that of the check.
    if (this.model.mGameState !== TableState.confirming) this.showDeal();
  }

  private showDeal(): void {
    this.showWaitTip('比赛进行中');
    this.mSubmitScoreBtnCom.isVisible = this.duty === 'enters';
  }

  private showWaitTip(text: string): void {
    this.mWaitSprite.setContentText(text);
    this.mWaitSprite.isVisible = true;
  }

  // The result

  onSetResultMsg({ state, submitUid, confirmUid, finishUid }: PBClientSetResult): void {
    if (state === ResultState.submitted) {
      this.onSubmitted(submitUid, finishUid);
      return;
    }
    // Whatever is not a submission closes the panel first. The order matters in a dispute:
    // onDisputed opens the same panel again for whoever objected, and a removal after that would
    // take it away.
    OverlayManager.removeOverlay('confirmScoreOverlay');
    if (state === ResultState.confirmed && this.isPartner(confirmUid)) this.showTip('队友已确认成绩无误!');
    if (state === ResultState.disputed) this.onDisputed(confirmUid, finishUid);
  }

  private onSubmitted(submitUid: number, finishUid: number[]): void {
    OverlayManager.removeOverlay('submitScoreOverlay');
    this.mSubmitScoreBtnCom.isVisible = false;
    // Those who check get the panel; the else covers those who enter and also lookers-on without a
    // duty, who read that the check is under way.
    if (this.duty === 'checks') this.showResult(finishUid, false);
    else this.showWaitTip(checking);
    if (this.isPartner(submitUid)) this.showTip('队友已提交成绩');
  }

  private onDisputed(confirmUid: number, finishUid: number[]): void {
    this.showWaitTip(disputed);
    if (this.model.isSelf(confirmUid)) this.showResult(finishUid, true);
    if (this.isPartner(confirmUid)) this.showTip('队友对成绩有异议，等待裁判处理!');
  }

  private isPartner(uid: number): boolean {
    const { isSpectator, mSeatMap, mTeammateSeatIdx } = this.model;
    // An empty partner's seat yields undefined, which equals no uid, so no tip appears. Spectators
    // are ruled out first, since the partner's seat in the model would not be that of a partner of
    // theirs.
    return !isSpectator && mSeatMap.get(mTeammateSeatIdx)?.player.uid === uid;
  }

  private showResult(finishUid: number[], isDisputed: boolean): void {
    const { game } = this.world;
    const panel = <ConfirmScoreOverlay {...{ game, finishUid, isDisputed }} />;
    OverlayManager.replaceOverlay(game.view, 'confirmScoreOverlay', panel);
  }

  private showTip(text: string): void {
    this.world.mTipsLayer.addChild(new HandGrabbedCardTips(this.world.game, text));
  }

  /** The deal counts as it is, also where the referee had to decide: nobody enters or checks anything any more. */
  onFinalGameMsg(): void {
    this.clear();
    OverlayManager.removeOverlay('submitScoreOverlay');
    OverlayManager.removeOverlay('confirmScoreOverlay');
  }

  // The referee

  restoreSeat(seat: PBSeatGuandan, avatar: Avatar): void {
    if (!this.model.isHandGrabbedCard) return;
    avatar.showDirectionIcon();
    // The user's own seat carries isCall, so a call that was already running is shown again
    // through the same path as a fresh message.
    if (this.model.isSelf(seat.player.uid)) this.onMatchLiveCallNotifyMsg(seat);
  }

  /** The table calls the referee, until one has come. */
  onMatchLiveCallNotifyMsg({ isCall }: { isCall: boolean }): void {
    if (!this.model.isHandGrabbedCard) return;
    this.world.mRefeeBtn.stopCallAnim();
    if (isCall) this.world.mRefeeBtn.playCallAnim();
  }
}
