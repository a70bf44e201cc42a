import type { GameCard } from '../../cards/index.ts';
import { PokerCard } from '../entities/poker_card.ts';
import { PokerCardReplay } from '../entities/poker_card_replay.ts';
import type { BaseGame } from '../stage/base_game.ts';
import { Component, type Pair } from '../stage/components.ts';
import type { SeatState } from './replayed_deal.ts';

/** The open hand of one seat. Its cards are made once; they show as long as they are held. */
export class ReplayHand extends Component {
  private readonly cards: ReadonlyMap<GameCard, PokerCard | PokerCardReplay>;

  constructor(
    private readonly game: BaseGame,
    private readonly localSeat: number,
    dealt: readonly GameCard[],
  ) {
    super();
    this.sortableChildren = true;
    this.isRenderGroup = true; // a play changes one hand
    this.cards = new Map(dealt.map((card) => [card, this.addChild(this.cardOf(card))]));
  }

  private cardOf(card: GameCard): PokerCard | PokerCardReplay {
    if (this.localSeat !== 0) return new PokerCardReplay(this.game, card.value);
    const own = new PokerCard(this.game, () => {});
    own.resetPokerCard(card);
    own.showFace();
    return own;
  }

  show({ hand, isRaised }: SeatState): void {
    for (const [card, view] of this.cards) view.isVisible = hand.includes(card);
    for (const { card, x, y, order } of layOutReplay(hand, this.localSeat, this.game.height, isRaised)) {
      const view = this.cards.get(card)!;
      view.position.set(x, y);
      view.scale.set(this.localSeat === 0 ? 0.7 : 1);
      view.zIndex = order;
    }
  }

  /** The own cards of a play fly to where the table shows them. */
  play(cards: readonly GameCard[], target: Pair): void {
    cards.forEach((card, i) => {
      const view = this.cards.get(card);
      if (!(view instanceof PokerCard)) return;
      view.isVisible = true;
      void view.flyAway(i, cards.length, target);
    });
  }
}

type Place = { card: GameCard; x: number; y: number; order: number };

/** The own hand stands in columns, as at the live table; the others run along their edges, rank by rank. */
function layOutReplay(hand: readonly GameCard[], localSeat: number, height: number, isRaised: boolean): Place[] {
  const ranks = [...new Set(hand.map(({ rankNumber }) => rankNumber))];
  const half = 34 * ranks.length;
  const bottom = Math.min(450, height / 2 - 90); // on very long screens, too, the cards are seen whole
  const places: ((rank: number, row: number) => [...at: Pair, order: number])[] = [
    (rank, row) => [150 - 2 * half + 116 * rank, bottom - 60 * row, -row],
    (rank, row) => [1150 - 68 * row, (isRaised ? 0 : 150) - half + 54 * rank, -row],
    (rank, row) => [68 * rank - half, 50 - height / 2 + 54 * row, row],
    (rank, row) => [68 * row - 1150, (isRaised ? 0 : 100) - half + 54 * rank, row],
  ];
  return ranks.flatMap((rankNumber, rank) =>
    hand
      .filter((card) => card.rankNumber === rankNumber)
      .map((card, row) => {
        const [x, y, order] = places[localSeat](rank, row);
        return { card, x, y, order: 10 * (rank + 1) + order };
      }),
  );
}
