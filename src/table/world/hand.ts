import type { GameCard } from '../../cards/index.ts';
import { logger } from '../../common/logger.ts';
import { KtSharedPreferences } from '../../common/preferences.ts';
import { decode } from '../../models/fields.ts';
import type { PBDealCard, PBDealFlopCards, PBUpdateSeat } from '../../net/generated/messages.ts';
import { HandFan } from '../entities/hand_fan.ts';
import { BottomTips, DragTips } from '../entities/tips.ts';
import { Swipe } from '../model/hand_layout.ts';
import { CardData, HandState } from '../model/hand_state.ts';
import { phasesWithCards, SeatTurn } from '../model/table_messages.ts';
import { speed } from '../stage/speed.ts';
import type { Point } from '../stage/touch.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** The cards at the bottom of the table: dealt, selected with the fingers, and played. */
export class OwnHand implements WorldPart {
  /** Change it through `select` and `arrange`, and the table shows it. */
  state = new HandState([], 0);
  private readonly fan: HandFan;
  private swipe?: Swipe<GameCard>;
  /** The last hand that lay here. */
  private former = this.state;
  /** Who is out looks at the partner's cards, and can do nothing with them. */
  private isTeammates = false;
  private readonly mTeammateSprite: BottomTips;
  private readonly mInvalidSprite: BottomTips;
  private readonly mDragTips: DragTips;

  constructor(private readonly world: GdGameWorld) {
    const { game, mHandCardPosY, mHandCardLayer, mTipsLayer, mTopLayer } = world;
    this.fan = mHandCardLayer.addChild(
      new HandFan(game, mHandCardPosY, (card) => !this.isTeammates && this.select((hand) => hand.tap(card))),
    );
    this.mTeammateSprite = mTipsLayer.addChild(new BottomTips('队友手牌', 'big', [66, mHandCardPosY + 40]));
    this.mInvalidSprite = mTipsLayer.addChild(new BottomTips('不合法选牌', 'small', [66, mHandCardPosY + 90]));
    this.mDragTips = mTopLayer.addChild(new DragTips([66, mHandCardPosY - 55]));
  }

  private get model() {
    return this.world.game.gameModel;
  }

  clear(): void {
    if (this.state.values.length) this.former = this.state;
    this.state = new HandState([], 0);
    this.isTeammates = false;
    this.fan.clear();
    this.swipe = undefined;
    for (const tip of [this.mTeammateSprite, this.mInvalidSprite, this.mDragTips]) tip.isVisible = false;
  }

  restore(): void {
    const { mGameState, selfSeat, mFinishUid } = this.model;
    if (!selfSeat || !phasesWithCards.includes(mGameState)) return;
    if (mFinishUid.includes(selfSeat.player.uid)) this.showTeammateCards();
    else if (selfSeat.cards.length) this.restoreHandCard(selfSeat.cards);
  }

  private restoreHandCard(values: readonly number[]): void {
    const hand = new HandState(values, this.model.mMagicCard);
    const { former } = this;
    if (former.hasSameCards(hand)) {
      // What was grouped and selected when the line broke still is.
      former.mHintIndex = -1;
      this.showHandCard(former);
    } else {
      this.showHandCard(hand);
      void loadHandCards().then((saved) => {
        if (hand === this.state) this.arrange(() => hand.restore(saved));
      });
    }
    this.world.tidying.showTidyBtn();
  }

  private showHandCard(hand: HandState): void {
    this.fan.remove(this.state.mHandCardList);
    this.state = hand;
    this.show();
  }

  private showTeammateCards(): void {
    this.world.tidying.clear();
    this.world.trust.clear();
    const { mSeatMap, mTeammateSeatIdx, mMagicCard } = this.model;
    this.showHandCard(new HandState(mSeatMap.get(mTeammateSeatIdx)?.cards ?? [], mMagicCard));
    this.isTeammates = true;
    this.mTeammateSprite.isVisible = true;
  }

  // What the server tells

  /** One card after the other comes flying. Each has its time: a busy phone deals several at once, to be ready to play. */
  async onDealCardMsg({ cards }: PBDealCard): Promise<void> {
    this.state = new HandState(cards, this.model.mMagicCard);
    this.fan.expect(this.state);
    const { places } = this.fan;
    const start = performance.now();
    for (const [i, { card }] of places.entries()) {
      const early = (i + 1) * 100 - (performance.now() - start) * speed;
      if (early > 0) await this.world.game.tasks.wait(early);
      void this.fan.deal(card);
    }
    this.world.tidying.showTidyBtn();
    this.mDragTips.isVisible = this.model.mNowRound === 1 && this.model.mNowPer === 1;
  }

  onDealFlopCardsMsg({ sid, cards, leftcardsnum }: PBDealFlopCards): void {
    const { mSelfSeatIdx, mTeammateSeatIdx } = this.model;
    if (sid === mSelfSeatIdx) this.mDragTips.isVisible = false;
    // Told twice, it would take an equal card of the other deck.
    const isNews = this.state.values.length > leftcardsnum;
    if (cards.length && isNews && sid === (this.isTeammates ? mTeammateSeatIdx : mSelfSeatIdx)) this.giveAway(cards);
  }

  /** Own cards fly to where the table shows them. */
  giveAway(values: readonly number[]): void {
    const { position } = this.world.mPlayCardAreaList[0];
    this.fan.remove(this.state.play(values), this.isTeammates ? undefined : [position.x, position.y]);
    this.arrange();
  }

  onUpdateSeatMsg({ seatInfo }: PBUpdateSeat): void {
    // What was refused before may count now.
    this.select((hand) => {
      hand.mHintIndex = -1;
    });
    if (seatInfo.state === SeatTurn.showsCards) this.showTeammateCards();
  }

  onFinalGameMsg(): void {
    this.mTeammateSprite.isVisible = false;
  }

  // What the player does

  /** Every change of the selection. */
  select(change: (hand: HandState) => void): void {
    change(this.state);
    this.mInvalidSprite.isVisible = false;
    this.fan.showSelection(this.state);
    this.refreshButtons();
  }

  private refreshButtons(): void {
    this.world.tidying.refresh();
    this.world.tribute.refresh();
  }

  /** Every change of the hand or its groups. The phone remembers it, as it may have to show the table anew. */
  arrange(change: (hand: HandState) => void = () => {}): void {
    change(this.state);
    this.show();
    const cards = this.state.save().map((card) => JSON.stringify(card));
    void KtSharedPreferences.setStringList('handCards', cards);
  }

  private show(): void {
    this.mInvalidSprite.isVisible = false;
    this.fan.show(this.state);
    this.world.turns.updateBtnAndCountdownPos();
    this.refreshButtons();
    this.world.tidying.findStraightFlushes();
  }

  showPlayCardWarning(): void {
    this.mInvalidSprite.isVisible = true;
    this.fan.showSelection(this.state, true);
  }

  /** A tap beside everything gives the selection up. */
  onTapDown(): void {
    if (!this.model.isSpectator) this.select((hand) => hand.clearSelectedCards());
  }

  onDragStart(at: Point): void {
    if (this.isTeammates) return;
    this.mDragTips.isVisible = false;
    this.swipe = new Swipe(at, {
      select: (card) => this.select((hand) => hand.select(card)),
      deselect: (card) => this.select((hand) => hand.deselect(card)),
    });
  }

  onDragUpdate(to: Point): void {
    this.swipe?.moveTo(to, this.fan.dealtPlaces);
  }

  onDragEnd(): void {
    this.swipe = undefined;
  }
}

async function loadHandCards(): Promise<CardData[]> {
  const saved = (await KtSharedPreferences.getStringList('handCards')) ?? [];
  try {
    return saved.map((card) => decode(CardData, JSON.parse(card)));
  } catch (cause) {
    logger.warning('[table] the saved hand is unreadable: ', cause);
    return [];
  }
}
