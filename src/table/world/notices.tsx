import { JoinTableFailCode, type PBFinishNotify, type PBJoinTableFail } from '../../net/generated/messages.ts';
import { HandGrabbedCardTips } from '../entities/tips.ts';
import { LastDeal } from '../model/table_messages.ts';
import { HorseRaceLampOverlay } from '../panels/HorseRaceLampOverlay.tsx';
import { OverlayManager } from '../panels/OverlayManager.tsx';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const isLastDeal = '本副牌为本轮最后一副，结束后本轮结束!';
/** A server may also say both in a second way, as 3 and 4. */
const lastDealTexts: Record<number, string> = {
  [LastDeal.time]: '本轮比赛时间已到，本副牌结束后本轮结束!',
  [LastDeal.deals]: isLastDeal,
  3: isLastDeal,
  4: '本轮比赛时间已到, 本副牌结束后本轮结束!',
};

/** What the organiser and the match tell the players at the table. */
export class Notices implements WorldPart {
  constructor(private readonly world: GdGameWorld) {}

  restore = () => this.showHorseRaceLamp();
  onMatchCmsPushMessageMsg = () => this.showHorseRaceLamp();
  /** An announcement doesn't wait for the end of the deal: by then nobody needs it any more. */
  onGameStartMsg = () => this.showHorseRaceLamp();

  /** An announcement that was interrupted begins again. */
  showHorseRaceLamp(): void {
    const { game, isUiHidden } = this.world;
    const text = game.gameModel.mHorseRaceLampText;
    if (!text) return;
    const announcement = <HorseRaceLampOverlay game={game} text={text} menuVisible={!isUiHidden} />;
    OverlayManager.replaceOverlay(game.view, 'horseRaceLampOverlay', announcement);
  }

  /** A seat device has no way back, and waits for somebody else. */
  onJoinTableFail(fail: PBJoinTableFail): void {
    const { game } = this.world;
    const isWaiting = fail.code === JoinTableFailCode.JoinTableFailCode_NotAssignTable;
    if (isWaiting && game.isDedicatedDevice && fail.sidReal && !game.seatDevice.isAt(fail.sidReal)) {
      game.seatDevice.onRoundEnd(fail.sidReal); // drawn again, the seat belongs to somebody else
    } else if (isWaiting || game.gameModel.mTeamResult) {
      // Not yet, or no more: the own result says it all.
      game.tasks.renew();
      void this.world.results.waitForTable();
    } else if (game.isDedicatedDevice) game.seatDevice.sendAway('比赛已结束');
    else game.showFarewell('比赛结束', '比赛已结束，返回大厅！');
  }

  onFinishNotifyMsg({ id }: PBFinishNotify): void {
    const text = lastDealTexts[id];
    if (text) this.world.mTipsLayer.addChild(new HandGrabbedCardTips(this.world.game, text));
  }
}
