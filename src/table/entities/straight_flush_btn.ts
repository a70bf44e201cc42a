/*
 * Offers the straight flushes found among some cards, with a button for each suit.
 * `updateAllSuitBtnState` sorts them by suit and colours the buttons; a tap then goes to
 * `selectSuit`, which passes one of them to `onSelect`. The two share `hands` and `last`, and
 * every update makes the rounds start again from the first hand.
 */
import { type Card, type Hand, HandCards, Suit } from '../../cards/index.ts';
import {
  Component,
  type Pair,
  VisibleSpriteButtonComponent,
  VisibleSpriteComponent,
  VisibleTextComponent,
} from '../stage/components.ts';
import { picture } from '../stage/pictures.ts';

const bar = picture('assets/images/gameGd/common/suit_bg.png');
const suit = (name: string) => ({
  colour: picture(`assets/images/gameGd/common/${name}.png`),
  grey: picture(`assets/images/gameGd/common/${name}_grey.png`),
});
/** From left to right. */
const suits = [
  { suit: Suit.spade, x: 212, ...suit('spades') },
  { suit: Suit.heart, x: 285, ...suit('hearts') },
  { suit: Suit.club, x: 355, ...suit('clubs') },
  { suit: Suit.diamond, x: 425, ...suit('diamonds') },
];

/** One button a suit. It selects the straight flushes of its suit, one after the other, and is grey if there is none. */
export class StraightFlushBtn extends Component {
  private readonly buttons: VisibleSpriteButtonComponent[];
  /**
   * Indexed like `suits` and `buttons`; empty until the first update.
   */
  private hands: Hand[][] = [];
  /**
   * No button has index -1, so the first tap after an update begins with hand 0.
   */
  private last = { button: -1, index: 0 };

  constructor(
    position: Pair,
    private readonly onSelect: (hand: Hand) => void,
  ) {
    super({ position, size: [510, 90] });
    this.buttons = suits.map(
      ({ x, colour }, i) =>
        new VisibleSpriteButtonComponent(colour, () => this.selectSuit(i), {
          size: [60, 60],
          reach: [71, 90], // cards lie around them
          position: [x, 39],
        }),
    );
    this.addChild(
      new VisibleSpriteComponent(bar, { size: this.size, position: [255, 45] }),
      new VisibleTextComponent('同花顺', { size: 34, color: '#999999', weight: 300 }, { position: [112, 39] }),
      ...this.buttons,
    );
  }

  updateAllSuitBtnState(values: readonly number[], levelValue: number): void {
    const flushes = HandCards.createFromValues(values, levelValue).straightFlushes;
    // The suit of a wild card need not be that of the flush, so the first card that isn't wild
    // decides. Each flush must contain one.
    const suitOf = ({ cards }: Hand) => cards.find((card: Card) => !card.isWild)!.suit;
    this.hands = suits.map(({ suit }) => flushes.filter((hand) => suitOf(hand) === suit));
    this.last = { button: -1, index: 0 };
    this.buttons.forEach((button, i) => {
      button.sprite = this.hands[i].length ? suits[i].colour : suits[i].grey;
    });
  }

  private selectSuit(button: number): void {
    const hands = this.hands[button];
    // Grey buttons, and taps before the first update, end here.
    if (!hands?.length) return;
    // The same button moves on and wraps around: with 3 hands, four taps select 0, 1, 2 and 0. A
    // change of button starts at 0.
    const index = button === this.last.button ? (this.last.index + 1) % hands.length : 0;
    this.last = { button, index };
    this.onSelect(hands[index]);
  }
}
