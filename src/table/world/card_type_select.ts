/*
 * Lets the player choose among several readings of the same cards. `show` builds the whole dialog
 * as one tree in the button layer, and `clear` destroys that tree; each tells the rest of the
 * table through a mask event. Choosing a cell only sends the hand, and closing is left to the
 * message that follows, to a tap beside the cells or to the next `show`.
 */
import type { Hand } from '../../cards/index.ts';
import { KtEvent, ShowBlackMaskEvent } from '../../common/events.ts';
import { cardTypeBanner } from '../entities/card_face.ts';
import { PokerCardSmall } from '../entities/poker_card_small.ts';
import { VisibleRoundedRectComponent } from '../stage/boxes.ts';
import {
  Component,
  centre,
  type Pair,
  VisibleBlackOverlayButtonComponent,
  VisibleButtonComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { GridLayoutComponent } from '../stage/layout.ts';
import { gold } from '../stage/text.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

const cellSize: Pair = [440, 260];

/** Cards that read as several plays: the player says which one is meant. It stays open until the server has heard it. */
export class CardTypeSelect implements WorldPart {
  /**
   * Set only while the dialog is open; `clear` relies on that to fire its event once for each
   * opening.
   */
  private shown?: Component;

  constructor(private readonly world: GdGameWorld) {}

  show(hands: readonly Hand[]): void {
    // The field holds one tree, so an earlier one has to go before it is overwritten.
    this.clear();
    const { mButtonsLayer, game } = this.world;
    const columns = { 3: 3, 4: 4, 5: 3, 6: 4 }[hands.length] ?? 2;
    const rows = Math.ceil(hands.length / columns);
    // A cell and its gap take 465 by 280, and the last gap is cut off. Five hands make 3 columns
    // and 2 rows, 1370 by 540; at a height of 1080 the top is then -30.
    const size: Pair = [465 * columns - 25, 280 * rows - 20];
    // On long phones two rows reach the lower edge.
    const top = Math.min(0, game.height / 2 - 30 - size[1]);

    this.shown = mButtonsLayer.addChild(new Component());
    // The overlay goes in first and lies lowest, so it gets only the taps that no cell takes.
    this.shown.addChild(
      new VisibleBlackOverlayButtonComponent('#00000099', () => this.clear(), { size: [2400, game.height] }),
      new VisibleRoundedRectComponent('#00000099', { size: [312, 102], position: [0, top - 70], anchor: centre }, 15),
      new VisibleTextComponent('选择牌型', { size: 60, weight: 700 }, { position: [0, top - 70] }),
    );
    const mBoxLayout = new GridLayoutComponent(cellSize, columns, { size, position: [-size[0] / 2, top] });
    // Sorts a copy, by type and then by rank value; the caller's list keeps its order.
    const choices = hands.toSorted((a, b) => a.type - b.type || a.rankValue - b.rankValue);
    mBoxLayout.addChild(...choices.map((hand) => this.createSelectItem(hand)));
    this.shown.addChild(mBoxLayout);
    KtEvent.fire(new ShowBlackMaskEvent(1));
  }

  clear(): void {
    if (!this.shown) return;
    this.shown.destroy({ children: true });
    this.shown = undefined;
    KtEvent.fire(new ShowBlackMaskEvent(2));
  }

  /** Whatever was played, the choice is over. */
  onDealFlopCardsMsg(): void {
    this.clear();
  }

  private createSelectItem(hand: Hand): Component {
    const cell = new VisibleRoundedRectComponent('#252525', { size: cellSize, anchor: centre }, 15);
    const { length } = hand.cards;
    const cards = hand.cards.map(({ value }, i) => {
      const card = new PokerCardSmall(this.world.game);
      card.setCardValue(value, { isCovered: i < length - 1 });
      // The middle of the row stays at 222.5 for any number of cards: five lie from 112.5 to
      // 332.5.
      card.position.set(250 + 55 * i - 27.5 * length, 150);
      return card;
    });
    // The last card is the one not covered, so it carries the type. A hand must hold at least one
    // card.
    cards.at(-1)!.showCardType(hand.type);
    const choose = () => {
      cell.borderColor = gold;
      this.world.turns.sendHand(hand);
    };
    // The button comes last, to lie over the words and cards, and fills the cell.
    cell.addChild(
      new VisibleTextComponent(
        cardTypeBanner[hand.type] ?? '',
        { size: 44, color: '#CDCDCD', weight: 300 },
        { position: [220, 40] },
      ),
      ...cards,
      new VisibleButtonComponent(choose, { size: cellSize, position: [220, 130] }),
    );
    return cell;
  }
}
