/*
 * Shows the clock of the seat whose turn it is and gives the player the buttons for the own turn.
 * A restored table and each seat update lead to the same two steps: set the buttons, then set the
 * clocks. A tap on play has the model read the selected cards, and then warns, sends them or asks
 * which type is meant. Tribute borrows the button looks and the vertical placing from here.
 */
import { cardTypeConvert, type Hand, HandCards } from '../../cards/index.ts';
import { TableState } from '../../common/enums.ts';
import type { PBSeatGuandan, PBTableInfoGuandan, PBUpdateSeat } from '../../net/generated/messages.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { HandleCoundownSelf } from '../entities/clocks.ts';
import type { GameModel } from '../model/game_model.ts';
import { SeatTurn } from '../model/table_messages.ts';
import type { Pair } from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';
import type { TextLook } from '../stage/text.ts';
import { ActionButton } from './action_button.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const common = (name: string) => picture(`assets/images/gameGd/common/${name}.png`);
const large = { play: common('btn_green'), fold: common('btn_yellow'), size: [341, 140] as Pair };
const small = { play: common('btn_green_small'), fold: common('btn_yellow_small'), size: [281, 140] as Pair };
const offline = { play: common('offline_btn_green'), fold: common('offline_btn_yellow'), size: [252, 147] as Pair };

const onlineLabel = { look: { size: 60, weight: 500 } as TextLook, raise: 5 };
const offlineLabel = { look: { size: 50, weight: 700 } as TextLook, raise: 14 };

/** How the buttons of a turn look in this match. */
export function turnButtons({ isOfflineMatch, hintBtnSwitch }: GameModel) {
  // Offline comes first, whatever the hint switch says. hasHints follows the same order, so the
  // small buttons go with hints and the two must change together.
  if (isOfflineMatch) return { ...offline, label: offlineLabel };
  return { ...(hintBtnSwitch ? small : large), label: onlineLabel };
}

/** Whose turn it is, with its clock; and what the player can do in the own one. */
export class Turns implements WorldPart {
  private readonly mPlayBtnCom: ActionButton;
  private readonly mFoldBtnCom: ActionButton;
  private readonly mHintBtnCom: ActionButton;
  readonly handleCoundown: HandleCoundownSelf;

  constructor(private readonly world: GdGameWorld) {
    const { game } = world;
    const { hasHints } = this;
    const { play, fold, size, label } = turnButtons(this.model);
    // The height of 0 is provisional: updateBtnAndCountdownPos sets the real one before the
    // buttons are shown.
    const at = (x: number) => ({ size, position: [x, 0] as Pair, ...label });
    // With hints, four parts share the row: pass at -365, the clock at -140, the hint at 85 and
    // play at 370. Without them, pass and play stand at -310 and 310 with the clock in the middle.
    this.mPlayBtnCom = new ActionButton(play, '出牌', () => this.sendPlay(), at(hasHints ? 370 : 310));
    // Passing is sent as a play without cards, with type 0.
    this.mFoldBtnCom = new ActionButton(fold, '不出', () => game.sendChipIn([], 0), at(hasHints ? -365 : -310));
    this.mHintBtnCom = new ActionButton(small.fold, '提示', () => this.hintPlayCard(), at(85));
    this.handleCoundown = new HandleCoundownSelf(game, [hasHints ? -140 : 0, 0]);
    // The clock shrinks to fit between pass and hint.
    this.handleCoundown.scale.set(hasHints ? 0.82 : 1);
    world.mButtonsLayer.addChild(this.handleCoundown, this.mPlayBtnCom, this.mFoldBtnCom, this.mHintBtnCom);
  }

  private get model() {
    return this.world.game.gameModel;
  }

  private get hasHints(): boolean {
    return !this.model.isOfflineMatch && this.model.hintBtnSwitch;
  }

  clear(): void {
    this.hideTurnBtn();
    this.handleCoundown.hideClockCoundown();
    for (const avatar of this.world.mAvatarMap.values()) avatar.hideClockCoundown();
  }

  restore({ pos }: PBTableInfoGuandan): void {
    const { mGameState, mSelfSeatIdx, mSeatMap } = this.model;
    // In other states, such as tribute, the table has no turn to restore.
    if (mGameState !== TableState.playing) return;
    if (pos === mSelfSeatIdx) this.showTurnBtn();
    const seat = mSeatMap.get(pos);
    if (seat) this.setCountDown(seat);
  }

  onUpdateSeatMsg({ seatInfo }: PBUpdateSeat): void {
    // A seat that shows its cards isn't taking a turn, so the buttons and clocks stay as they are.
    if (seatInfo.state === SeatTurn.showsCards) return;
    if (seatInfo.sid === this.model.mSelfSeatIdx) this.showTurnBtn();
    else this.hideTurnBtn();
    this.setCountDown(seatInfo);
  }

  onFinalGameMsg(): void {
    this.clear();
  }

  /** A team can give up in the middle of a deal, which then has no end of its own. */
  onMatchLiveTeamResultMsg(): void {
    this.clear();
  }

  private setCountDown({ sid, timeout, totaltime, lefttime }: PBSeatGuandan): void {
    const time = { timeBank: timeout, total: totaltime, left: lefttime };
    const isOwn = sid === this.model.mSelfSeatIdx;
    // Going through all avatars also stops the clock of whoever played before, so a single clock
    // runs. In the own turn every avatar's clock is hidden and the large one runs instead.
    for (const [seat, avatar] of this.world.mAvatarMap) {
      if (seat === sid && !isOwn) avatar.showCoundown(time);
      else avatar.hideClockCoundown();
    }
    if (isOwn) this.handleCoundown.showhandleCoundown(time);
    else this.handleCoundown.hideClockCoundown();
  }

  // The own turn

  /** Whoever leads can't pass, and whoever holds nothing that beats the last play can do nothing else. */
  private showTurnBtn(): void {
    const { playToBeat, mMagicCard } = this.model;
    const { values } = this.world.hand.state;
    this.updateBtnAndCountdownPos();
    // An empty hand can't be judged and counts as able to play. If there is a play to beat and no
    // card combination beats it, pass is the one button left; if there is none, pass is hidden.
    const canPlay =
      !playToBeat || !values.length || HandCards.createFromValues(values, mMagicCard).hasBiggerHand(playToBeat);
    this.mFoldBtnCom.isVisible = Boolean(playToBeat);
    this.mPlayBtnCom.isVisible = canPlay;
    this.mHintBtnCom.isVisible = canPlay && this.hasHints;
  }

  private hideTurnBtn(): void {
    for (const button of [this.mPlayBtnCom, this.mFoldBtnCom, this.mHintBtnCom]) button.isVisible = false;
  }

  /** High columns push the buttons and the own play up. */
  updateBtnAndCountdownPos(): void {
    // A column of six cards leaves the row at -146, a seventh card lifts it to -240.
    const y = this.world.hand.state.columns.some((column) => column.length > 6) ? -240 : -146;
    // The tribute button is moved along because it uses the same row. It is looked up at each
    // call, so Tribute must exist by then, but not yet when Turns is constructed.
    const buttons = [this.mPlayBtnCom, this.mFoldBtnCom, this.mHintBtnCom, this.world.tribute.mGongBtnCom];
    for (const part of [...buttons, this.handleCoundown, this.world.mPlayCardAreaList[0]]) part.y = y;
  }

  private hintPlayCard(): void {
    const { playToBeat } = this.model;
    this.world.hand.select((hand) => hand.hint(playToBeat));
  }

  /** Nothing changes at the table before the server tells everybody of the play. */
  private sendPlay(): void {
    const { hand } = this.world;
    const { selectedValues } = hand.state;
    const answer = this.model.readPlay(selectedValues);
    // Checked before the answer, so that an empty selection gets its own message instead of being
    // called an invalid play.
    if (!selectedValues.length) {
      this.warn('请选择牌型后出牌');
    } else if (!answer) {
      // The text depends on the table: with a play to beat, the cards may be too low or of the
      // wrong type; when leading, they just form no valid type.
      hand.showPlayCardWarning();
      this.warn(this.model.playToBeat ? '出的牌小于对手牌或不符合牌型' : '牌型不合法');
    } else if ('play' in answer) {
      this.sendHand(answer.play);
    } else {
      // The cards can be read in more than one way. Nothing is sent until the player has chosen.
      this.world.cardTypeSelect.show(answer.choice);
    }
  }

  /** It lets taps through: high columns of cards reach below it, and now the player chooses others. */
  private warn(text: string): void {
    KtToast.showToast(text, 'center', { isSeeThrough: true });
  }

  /**
   * The server gets the type along with the values, since the same cards can stand for different
   * types.
   */
  sendHand({ cards, type }: Hand): void {
    const values = cards.map(({ value }) => value);
    this.world.game.sendChipIn(values, cardTypeConvert(type));
  }
}
