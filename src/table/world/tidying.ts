/*
 * Shows the tidying buttons and passes their taps on to the hand. showTidyBtn makes them visible
 * for a player; after that, refresh follows the selection and findStraightFlushes follows a new
 * layout. Those two do nothing while their buttons are hidden, so showTidyBtn has to come first
 * after a clear. Which buttons there are depends on the match's switches in the model.
 */
import { StraightFlushBtn } from '../entities/straight_flush_btn.ts';
import type { Pair } from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import type { TextLook } from '../stage/text.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const wide = {
  size: [341, 140] as Pair,
  tidy: picture('assets/images/gameGd/common/btn_tidy.png'),
  grey: picture('assets/images/gameGd/common/btn_grey.png'),
};
const small = {
  size: [281, 120] as Pair,
  tidy: picture('assets/images/gameGd/common/btn_tidy_small.png'),
  grey: picture('assets/images/gameGd/common/btn_tidy_grey_small.png'),
};
const oneTidy = picture('assets/images/gameGd/common/btn_one_tidy.png');
const recover = picture('assets/images/gameGd/common/btn_recover.png');

const look: TextLook = { size: 56, color: '#E5E5E5' };

/** The buttons that put the hand in order: the player's own groups, all of it at once, and straight flushes. */
export class Tidying implements WorldPart {
  /**
   * Chosen once, together with the button's size, so that refresh swaps between pictures of the
   * same size.
   */
  private readonly pictures: typeof wide;
  private readonly mBtnTidyCom: ActionButton;
  private readonly mBtnRecoverCom: ActionButton;
  private readonly mBtnOneTidyCom: ActionButton;
  private readonly mStraightFlushBtn: StraightFlushBtn;

  constructor(private readonly world: GdGameWorld) {
    const { game, mButtonsLayer, mHandCardPosY } = world;
    const hasOneTidy = this.hasOneTidy;
    const y = game.height / 2 - 60;
    this.pictures = hasOneTidy ? small : wide;
    const { size, grey } = this.pictures;
    // Tidy and recover share this place exactly, so that one can cover the other. With the third
    // button they stand at 700, and 280 further right it fits beside them at a width of 281;
    // without it they take 980 themselves.
    const place = { size, look, raise: 4, position: [hasOneTidy ? 700 : 980, y] as Pair };
    this.mBtnTidyCom = new ActionButton(grey, '理牌', () => this.tidyCard(), { ...place, look: { size: 56 } });
    this.mBtnRecoverCom = new ActionButton(recover, '恢复', () => this.change('recoverCard'), place);
    this.mBtnOneTidyCom = new ActionButton(oneTidy, '一键理', () => this.change('oneTidyCard'), {
      ...place,
      size: small.size,
      position: [980, y],
    });
    // The cards are picked in the hand by value, not by the objects that the button reports.
    this.mStraightFlushBtn = new StraightFlushBtn([66, mHandCardPosY + 90], ({ cards }) =>
      world.hand.select((hand) => hand.selectValues(cards.map(({ value }) => value))),
    );
    // Recover comes after tidy and is drawn over it.
    mButtonsLayer.addChild(this.mBtnTidyCom, this.mBtnRecoverCom, this.mStraightFlushBtn, this.mBtnOneTidyCom);
    this.clear();
  }

  private get hasOneTidy(): boolean {
    const { isOfflineMatch, oneTidyBtnSwitch } = this.world.game.gameModel;
    return !isOfflineMatch && oneTidyBtnSwitch;
  }

  clear(): void {
    for (const button of [this.mBtnTidyCom, this.mBtnRecoverCom, this.mBtnOneTidyCom, this.mStraightFlushBtn])
      button.isVisible = false;
  }

  showTidyBtn(): void {
    const { isSpectator, isOfflineMatch, straightFlushBtnSwitch } = this.world.game.gameModel;
    // For spectators the buttons stay as clear left them.
    if (isSpectator) return;
    this.mBtnTidyCom.isVisible = true;
    this.mBtnOneTidyCom.isVisible = this.hasOneTidy;
    this.mStraightFlushBtn.isVisible = !isOfflineMatch && straightFlushBtnSwitch;
    // Both calls below check whether their button is visible, so they must follow the lines above.
    this.refresh();
    this.findStraightFlushes();
  }

  /** Shows what can be done with the selection. */
  refresh(): void {
    // Without this, a change of the hand could bring up the recover button for a spectator or on a
    // cleared table.
    if (!this.mBtnTidyCom.isVisible) return;
    const { canRecover, canTidy } = this.world.hand.state;
    this.mBtnRecoverCom.isVisible = canRecover; // it covers the other one
    this.mBtnTidyCom.sprite = canTidy ? this.pictures.tidy : this.pictures.grey;
    // White leaves the caption's colour as it is, and the grey darkens it to match the picture.
    this.mBtnTidyCom.caption.tint = canTidy ? 0xffffff : 0x999999;
  }

  /** For a hand that was laid out anew: its buttons begin with the first straight flush again. */
  findStraightFlushes(): void {
    const { hand, game } = this.world;
    if (this.mStraightFlushBtn.isVisible)
      this.mStraightFlushBtn.updateAllSuitBtnState(hand.state.values, game.gameModel.mMagicCard);
  }

  /**
   * The grey button still takes taps, but then it makes its sound and leaves the hand alone.
   */
  private tidyCard(): void {
    if (this.world.hand.state.canTidy) this.change('tidyCard');
    else this.world.game.sound.playSound('tidy_reset.mp3');
  }

  /**
   * The operation is the name of a method of the hand. Renaming one there means changing this list
   * and the callers.
   */
  private change(operation: 'tidyCard' | 'recoverCard' | 'oneTidyCard'): void {
    this.world.game.sound.playSound('tidy_reset.mp3');
    this.world.hand.arrange((hand) => hand[operation]());
  }
}
