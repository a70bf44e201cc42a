import { isYes, TableState } from '../../common/enums.ts';
import type {
  PBDealCard,
  PBDealFlopCards,
  PBFinalGame,
  PBNotifyChangeTableState,
  PBSeatGuandan,
  PBUpdateSeat,
} from '../../net/generated/messages.ts';
import type { Avatar } from '../entities/avatar.ts';
import type { PlayCardArea } from '../entities/play_card_area.ts';
import { GradeSpine } from '../entities/table_animations.ts';
import { phasesWithCards, SeatTurn } from '../model/table_messages.ts';
import { SpineComponent } from '../stage/spine/spine_component.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** What a deal may show, in the order in which it comes. */
const effects = [
  ...['jipai_arise', 'jipai_bomb', 'card_type2', 'card_type4', 'card_type5', 'card_type1', 'card_type3', 'card_type9'],
  ...['card_alarm', 'rank1_tx', 'rank2_tx', 'rank3_tx', 'card_type8', 'card_type6'],
];

/** What everybody at the table sees of a deal: the plays, how many cards are left, and who went out in which place. */
export class Plays implements WorldPart {
  private announcement?: GradeSpine;

  constructor(private readonly world: GdGameWorld) {}

  private get model() {
    return this.world.game.gameModel;
  }

  clear(): void {
    this.announcement?.destroy({ children: true });
    this.clearPlayCardArea();
  }

  private clearPlayCardArea(): void {
    for (const area of this.world.mPlayCardAreaList) area.clearAreaCard();
  }

  restore(): void {
    SpineComponent.preload(effects);
  }

  restoreSeat({ sid, player, cardsnum, needShow, outcards, outcardstype }: PBSeatGuandan, avatar: Avatar): void {
    const { mGameState, mFinishUid, mTableInfo } = this.model;
    if (!phasesWithCards.includes(mGameState)) return;
    if (mGameState !== TableState.playing) {
      avatar.showCardNum();
      return;
    }
    const place = mFinishUid.indexOf(player.uid) + 1;
    if (place) avatar.showOrderIcon(place);
    else avatar.showCardNum({ cardNum: cardsnum });
    if (!isYes(needShow) || sid === mTableInfo?.pos) return;
    const still = { isAnimated: false, isPlayAudio: false };
    if (outcards.length) this.areaOf(sid).showCardByData(outcards, outcardstype, still);
    else this.areaOf(sid).showFoldSprite({ isAnimated: false });
  }

  /** The level is announced over the cards that are being dealt, and makes room with the last one. */
  async onDealCardMsg({ cards }: PBDealCard): Promise<void> {
    for (const avatar of this.world.mAvatarMap.values()) avatar.showCardNum();
    const announcement = this.announceLevel({ isDelay: true });
    await this.world.game.tasks.wait(cards.length * 100);
    void announcement.flyAnim();
  }

  /** Spectators hear nothing of the cards that are dealt, but of what comes after them. */
  onNotifyChangeTableStateMsg({ state }: PBNotifyChangeTableState): void {
    if (!this.model.isSpectator || !phasesWithCards.includes(state)) return;
    for (const avatar of this.world.mAvatarMap.values()) avatar.showCardNum();
  }

  /** Where real cards are dealt, nobody knows when the last one comes: the level is announced at once. */
  onGameStartMsg(): void {
    if (this.model.isHandGrabbedCard) this.announceLevel();
  }

  private announceLevel(options?: { isDelay: boolean }): GradeSpine {
    const { game, mTipsLayer, mMatchInfo } = this.world;
    this.announcement?.destroy({ children: true });
    this.announcement = mTipsLayer.addChild(new GradeSpine(game, mMatchInfo, options));
    return this.announcement;
  }

  /** A turn begins: what its player did before makes room. */
  onUpdateSeatMsg({ seatInfo: { sid, state } }: PBUpdateSeat): void {
    if (state === SeatTurn.showsCards) return;
    this.areaOf(sid).clearAreaCard();
    if (state === SeatTurn.leadsForPartner) this.areaOf(sid).playGiveWindAnim();
  }

  onDealFlopCardsMsg({ sid, cards, cardstype, leftcardsnum, finishNum }: PBDealFlopCards): void {
    const { sound } = this.world.game;
    if (this.model.mIsClearPlayArea) {
      this.model.mIsClearPlayArea = false;
      this.clearPlayCardArea();
    }
    const avatar = this.world.mAvatarMap.get(sid);
    if (finishNum) avatar?.showOrderIcon(finishNum, { isShowAnim: true });
    avatar?.showCardNum({ cardNum: leftcardsnum });
    if (cards.length) {
      this.areaOf(sid).showCardByData(cards, cardstype);
      sound.playCardSound('play_card.mp3');
    } else {
      this.areaOf(sid).showFoldSprite();
      sound.playCardSound('boy_fold.mp3');
    }
  }

  onFinalGameMsg({ uids }: PBFinalGame): void {
    for (const avatar of this.world.mAvatarMap.values()) {
      avatar.hideCardNum();
      avatar.hideClockCoundown();
      const place = avatar.player ? uids.indexOf(avatar.player.uid) + 1 : 0;
      if (place) avatar.showOrderIcon(place);
    }
  }

  private areaOf(sid: number): PlayCardArea {
    return this.world.mPlayCardAreaList[this.model.getLocalIdxFromServerIdx(sid)];
  }
}
