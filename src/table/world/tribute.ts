import { isYes, TableState } from '../../common/enums.ts';
import type {
  PBGongCard,
  PBGongCardNotify,
  PBHuiGong,
  PBJinGong,
  PBNotifyChangeTableState,
  PBSeatGuandan,
  PBTableInfoGuandan,
} from '../../net/generated/messages.ts';
import type { TurnTime } from '../entities/clocks.ts';
import { PokerCardSmall } from '../entities/poker_card_small.ts';
import { KangGong } from '../entities/table_animations.ts';
import { seats } from '../model/game_model.ts';
import { Gift } from '../model/table_messages.ts';
import { picture } from '../stage/pictures.ts';
import { bounceInOut, easeOut } from '../stage/table_tasks.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import { turnButtons } from './turns.ts';
import type { WorldPart } from './world_part.ts';

const yellow = picture('assets/images/gameGd/common/offline_btn_yellow.png');
const grey = picture('assets/images/gameGd/common/offline_btn_grey.png');

/**
 * Before a new deal is played, the losers of the last one pay their highest card to the winners and get another one back.
 * Each card lies before the seat that gave it until all of them change hands.
 */
export class Tribute implements WorldPart {
  /** The cards by server seat. They stay here and are used in every deal. */
  private readonly mJinGongCards: ReadonlyMap<number, PokerCardSmall>;
  readonly mGongBtnCom: ActionButton;
  /** The seats whose cards lie there. Each gives one, however often it is told. */
  private readonly givers = new Set<number>();
  /** What the player is to give now. */
  private asked: Gift = Gift.tribute;
  /** With two losers, nobody sees what one winner returns before the other has chosen, too. */
  private isDouble = false;
  private covered: PokerCardSmall[] = [];
  private resistance: KangGong[] = [];
  /** Cards on their way to the own hand. */
  private coming: number[] = [];

  constructor(private readonly world: GdGameWorld) {
    const { game, mTipsLayer, mButtonsLayer } = world;
    const { size, label } = turnButtons(this.model);
    this.mJinGongCards = new Map(seats.map((sid) => [sid, mTipsLayer.addChild(new PokerCardSmall(game))]));
    this.mGongBtnCom = new ActionButton(grey, '进贡', () => this.give(), { size, position: [310, 0], ...label });
    mButtonsLayer.addChild(this.mGongBtnCom);
    this.clear();
  }

  private get model() {
    return this.world.game.gameModel;
  }

  clear(): void {
    this.mGongBtnCom.isVisible = false;
    this.hideCards();
    for (const avatar of this.world.mAvatarMap.values()) avatar.hideJinGongIcon();
    this.hideResistance();
    this.coming = [];
  }

  private hideResistance(): void {
    for (const sign of this.resistance.splice(0)) sign.destroy({ children: true });
  }

  private hideCards(): void {
    for (const card of this.mJinGongCards.values()) card.isVisible = false;
    this.givers.clear();
    this.covered = [];
  }

  restore({ state, seatInfos, bigKingUid, bigKingUid2 }: PBTableInfoGuandan): void {
    this.isDouble = seatInfos.filter(({ gongState }) => gongState === Gift.tribute).length === 2;
    if (state === TableState.resisted) this.showResistance(bigKingUid, bigKingUid2);
  }

  restoreSeat({ sid, gongState, jingongCard, huigongCard }: PBSeatGuandan): void {
    const { state, leftTime: left, stateTime, currentTime } = this.model.mTableInfo!;
    if (state !== TableState.tribute && state !== TableState.returning) return;
    const expected = state === TableState.tribute ? Gift.tribute : Gift.return;
    const isWinner = gongState === Gift.return;
    const card = isWinner ? huigongCard : jingongCard;
    if (card) this.showJinGongCard(sid, card, isWinner ? Gift.return : Gift.tribute, isWinner);
    else if (gongState === expected) this.ask(sid, expected, { total: currentTime - stateTime + left, left });
  }

  // What the server tells

  onNotifyChangeTableStateMsg(change: PBNotifyChangeTableState): void {
    const { state, stateStartTime, stateEndTime, currentTime } = change;
    const time = { total: stateEndTime - stateStartTime, left: stateEndTime - currentTime };
    if (state === TableState.tribute) {
      const payers = this.seatsOf(change.jingongUid, change.jingongUid2);
      this.isDouble = payers.length === 2;
      for (const sid of payers) this.ask(sid, Gift.tribute, time);
    } else if (state === TableState.returning) {
      for (const sid of this.seatsOf(change.huigongUid, change.huigongUid2)) this.ask(sid, Gift.return, time);
    } else if (state === TableState.resisted) {
      this.showResistance(change.bigKingUid, change.bigKingUid2);
    } else if (state === TableState.playing) {
      this.receive(); // a slow phone may still be moving them
      this.clear();
    }
  }

  /** The plays lie where the resistance was shown. */
  onUpdateSeatMsg(): void {
    this.hideResistance();
  }

  onJinGongRespMsg(answer: PBJinGong): void {
    this.onGiven(answer, Gift.tribute);
  }

  onHinGongRespMsg(answer: PBHuiGong): void {
    this.onGiven(answer, Gift.return, isYes(answer.other));
  }

  private onGiven({ uid, card, state }: PBJinGong | PBHuiGong, gift: Gift, isSecret = false): void {
    const [sid] = this.seatsOf(uid);
    if (!isYes(state) || !sid || this.givers.has(sid)) return;
    const { game, mAvatarMap, turns, hand } = this.world;
    const avatar = mAvatarMap.get(sid)!;
    avatar.hideJinGongIcon();
    avatar.hideClockCoundown();
    const given = this.showJinGongCard(sid, card, gift, isSecret);
    given.scale.set(0);
    const isOwn = this.model.isSelf(uid);
    void game.tasks.move(given, { seconds: isOwn ? 0.15 : 0 }, { scale: 1, seconds: 0.15, ease: easeOut });
    if (!isOwn) return;
    this.mGongBtnCom.isVisible = false;
    turns.handleCoundown.hideClockCoundown();
    hand.giveAway([card]);
  }

  /** The covered cards turn up, and all of them move on to their new owners. */
  async onGongCardNotifyMsg({ cards }: PBGongCardNotify): Promise<void> {
    const { tasks } = this.world.game;
    this.coming = cards.filter(({ uid2 }) => this.model.isSelf(uid2)).map(({ card }) => card);
    await tasks.wait(1000);
    await Promise.all(cards.map((gift) => this.carry(gift)));
    this.receive();
    await tasks.wait(200);
    this.hideCards();
  }

  private async carry({ card, uid, uid2 }: PBGongCard): Promise<void> {
    const { tasks } = this.world.game;
    const given = this.mJinGongCards.get(this.model.getSidByUid(uid));
    if (!given) return;
    if (this.covered.includes(given)) void this.turnUp(given, card);
    const { x, y } = this.placeOf(this.model.getSidByUid(uid2));
    await tasks.move(given, { seconds: 0.2 }, { x, y, seconds: 0.5 });
  }

  private async turnUp(given: PokerCardSmall, card: number): Promise<void> {
    given.scale.set(0, 1);
    await this.world.game.tasks.move(given, { scale: 1, seconds: 0.2, ease: bounceInOut });
    given.setCardValue(card, { tribute: Gift.return });
  }

  private receive(): void {
    const cards = this.coming.splice(0);
    if (cards.length) this.world.hand.arrange((hand) => hand.receive(cards));
  }

  // What is seen of it

  private showJinGongCard(sid: number, value: number, gift: Gift, isSecret: boolean): PokerCardSmall {
    const card = this.mJinGongCards.get(sid)!;
    this.givers.add(sid);
    const isFaceDown = isSecret && this.isDouble && sid !== this.model.mSelfSeatIdx;
    if (isFaceDown) this.covered.push(card);
    card.setCardValue(value, { tribute: gift, isFaceDown });
    card.position.copyFrom(this.placeOf(sid));
    card.scale.set(1);
    card.isVisible = true;
    return card;
  }

  /** Whoever holds a big joker resists. Both can be in one hand. */
  private showResistance(uid: number, uid2: number): void {
    for (const sid of this.seatsOf(uid, uid2)) {
      const { x, y } = this.placeOf(sid);
      const localSeat = this.model.getLocalIdxFromServerIdx(sid);
      // For spectators the bottom seat has its cards beside it, as the top one has for everybody.
      const side = localSeat === 0 && this.model.isSpectator ? 2 : localSeat;
      const sign = new KangGong(side, { isShowTwoCards: uid === uid2 }, [x, y]);
      this.resistance.push(this.world.mTipsLayer.addChild(sign));
    }
  }

  /** Where the seat's plays lie. */
  private placeOf = (sid: number) => this.world.mPlayCardAreaList[this.model.getLocalIdxFromServerIdx(sid)].position;

  private seatsOf = (...uids: number[]): number[] =>
    seats.filter((sid) => uids.includes(this.model.mSeatMap.get(sid)?.player.uid ?? -1));

  private ask(sid: number, gift: Gift, time: Omit<TurnTime, 'timeBank'>): void {
    const clock = { timeBank: 0, ...time };
    if (sid === this.model.mSelfSeatIdx) {
      this.showGongBtn(gift, clock);
    } else {
      const avatar = this.world.mAvatarMap.get(sid)!;
      avatar.showJinGongIcon(gift);
      avatar.showCoundown(clock, { isJinGong: true });
    }
  }

  // What the player gives

  private showGongBtn(gift: Gift, time: TurnTime): void {
    this.asked = gift;
    this.mGongBtnCom.caption.text = gift === Gift.tribute ? '进贡' : '还贡';
    this.mGongBtnCom.isVisible = true;
    this.refresh();
    this.world.turns.updateBtnAndCountdownPos();
    this.world.turns.handleCoundown.showhandleCoundown(time);
  }

  private get canGive(): boolean {
    return this.world.hand.state.canGive(this.asked === Gift.return);
  }

  /** Shows whether the selection will do. */
  refresh(): void {
    this.mGongBtnCom.sprite = this.canGive ? yellow : grey;
  }

  private give(): void {
    if (!this.canGive) return;
    const { game, hand } = this.world;
    const [card] = hand.state.selectedValues;
    if (this.asked === Gift.tribute) game.sendJinGong(card);
    else game.sendHuanGong(card);
  }
}
