/*
 * Offers the trust button for the last card, or shows that the server is playing for the user.
 * Each update sets the two together, so at most one of them is seen. The number of cards left
 * comes from the own seat on restoring and from the deal messages after that.
 */
import { TableState } from '../../common/enums.ts';
import type { PBDealFlopCards } from '../../net/generated/messages.ts';
import { BottomTips } from '../entities/tips.ts';
import { picture } from '../stage/pictures.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const button = picture('assets/images/gameGd/common/btn_trust.png');

/** Whoever has one card left can let the server play it. */
export class Trust implements WorldPart {
  private readonly mTrustBtnCom: ActionButton;
  private readonly mTrustSprite: BottomTips;

  constructor(private readonly world: GdGameWorld) {
    const { game, mButtonsLayer, mTipsLayer, mHandCardPosY } = world;
    // sendTrust is handed over without its game, so it must not need the game as its "this".
    this.mTrustBtnCom = new ActionButton(button, '托管', game.sendTrust, {
      size: [341, 140],
      position: [340, mHandCardPosY],
      look: { size: 60, weight: 500 },
      raise: 5,
    });
    mButtonsLayer.addChild(this.mTrustBtnCom);
    this.mTrustSprite = mTipsLayer.addChild(new BottomTips('托管中', 'big', [66, mHandCardPosY + 40]));
  }

  clear(): void {
    this.mTrustBtnCom.isVisible = false;
    this.mTrustSprite.isVisible = false;
  }

  restore(): void {
    const { mGameState, selfSeat } = this.world.game.gameModel;
    // Who has no seat has no cards to count, and nothing changes here.
    if (mGameState === TableState.playing && selfSeat) this.show(selfSeat.cards.length);
  }

  onDealFlopCardsMsg({ sid, leftcardsnum }: PBDealFlopCards): void {
    // The counts of other seats don't matter.
    if (sid === this.world.game.gameModel.mSelfSeatIdx) this.show(leftcardsnum);
  }

  onMatchLiveTrustMsg(): void {
    this.mTrustSprite.isVisible = true;
    this.mTrustBtnCom.isVisible = false;
  }

  /** Who is out has nothing to be played. */
  private show(cardsLeft: number): void {
    // With one card left and no trust, the button shows; with five, neither does. With trust, the
    // sign stays until the count reaches 0.
    const { isTrusteeship } = this.world.game.gameModel;
    this.mTrustSprite.isVisible = isTrusteeship && cardsLeft > 0;
    this.mTrustBtnCom.isVisible = !isTrusteeship && cardsLeft === 1;
  }

  onFinalGameMsg(): void {
    this.clear();
  }
}
