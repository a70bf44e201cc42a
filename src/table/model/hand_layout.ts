/** Where one card of the hand lies. Positions are those of its middle, `order` says which card covers which. */
export type CardPlace<T> = {
  card: T;
  column: number;
  /** Counted from the bottom card of the column, which covers those above it. */
  row: number;
  x: number;
  y: number;
  scale: [x: number, y: number];
  order: number;
};

export const cardSize = [180, 258] as const;

/** Lays columns of cards side by side over the bottom row. More than fifteen move together and become narrower. */
export function layOut<T>(columns: readonly (readonly T[])[], bottom: number): CardPlace<T>[] {
  const width = 15 / Math.max(columns.length, 15);
  const height = Math.min(1.5 * width, 1);
  const pitch = 136 * width;
  const left = 140 - (columns.length * pitch) / 2;
  return columns.flatMap((cards, column) => {
    const step = (cards.length >= 9 ? 55 : cards.length >= 6 ? 68 : 85) * height;
    return cards.map((card, row) => ({
      card,
      column,
      row,
      x: left + column * pitch,
      y: bottom - row * step,
      scale: [width, height] as [number, number],
      order: (column + 1) * 10 - row,
    }));
  });
}

type Point = { x: number; y: number };

/** The card that is seen at a point. */
function cardAt<T>(places: readonly CardPlace<T>[], { x, y }: Point): T | undefined {
  let top: CardPlace<T> | undefined;
  for (const place of places) {
    const isThere =
      Math.abs(x - place.x) <= (cardSize[0] / 2) * place.scale[0] &&
      Math.abs(y - place.y) <= (cardSize[1] / 2) * place.scale[1];
    if (isThere && (!top || place.order > top.order)) top = place;
  }
  return top?.card;
}

/** One swipe over the hand. It selects what it reaches; turning back gives the last card up again. */
export class Swipe<T> {
  private readonly reached: T[] = [];
  private under?: T;

  constructor(
    private at: Point,
    private readonly selection: { select(card: T): void; deselect(card: T): void },
  ) {}

  moveTo(to: Point, places: readonly CardPlace<T>[]): void {
    // Fast fingers report few points: the way between two of them counts, too.
    const from = this.at;
    const steps = Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) / 20);
    for (let i = 0; i <= steps; i++) {
      const part = steps && i / steps;
      const card = cardAt(places, { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part });
      if (card !== undefined && card !== this.under) this.reach(card);
    }
    this.at = to;
  }

  private reach(card: T): void {
    this.under = card;
    if (card === this.reached.at(-2)) {
      this.selection.deselect(this.reached.pop()!);
    } else if (!this.reached.includes(card)) {
      this.reached.push(card);
      this.selection.select(card);
    }
  }
}

/** Which part of an outline around several cards of a column belongs to one of them. */
export type OutlinePart = 'alone' | 'top' | 'middle' | 'bottom';

/** Cards that lie directly above each other share one outline. */
export function outlinePart<T>(place: CardPlace<T>, outlined: readonly CardPlace<T>[]): OutlinePart {
  const isNext = (row: number) => outlined.some((other) => other.column === place.column && other.row === row);
  const [above, below] = [isNext(place.row + 1), isNext(place.row - 1)];
  return above ? (below ? 'middle' : 'bottom') : below ? 'top' : 'alone';
}
