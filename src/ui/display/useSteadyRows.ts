import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { VirtualizerHandle } from 'virtua';
import { keyOf } from '../keys.ts';
import type { KtListViewState } from './list_view_state.ts';

// What others change moves no row from under a finger

export const keyOfRow = (item: unknown, index: number) => (typeof item === 'object' && item ? keyOf(item) : index);

/**
 * A row that the user has scrolled to stays in its place on the screen when other rows come or go above it. `top` is the
 * height of what stands above the list's rows.
 */
export function useSteadyRows<T>(
  list: KtListViewState<T>,
  rows: RefObject<VirtualizerHandle | null>,
  top: number,
): void {
  const { itemList } = list;
  const drawn = useRef(itemList);
  /** The first row in sight that the new list still has: its index there, and how far it reaches above the edge. */
  const place = useRef<{ index: number; offset: number }>(undefined);

  const remember = useEffectEvent(() => {
    const { current: view } = rows;
    const { current: before } = drawn;
    const offset = (view?.scrollOffset ?? 0) - top;
    place.current = undefined;
    if (!view || !before || before === list.itemList || offset <= 0) return;
    const indexes = new Map(list.itemList?.map((item, index) => [keyOfRow(item, index), index]));
    for (let row = view.findItemIndex(view.scrollOffset); row < before.length; row++) {
      const index = indexes.get(keyOfRow(before[row], row));
      if (index === undefined) continue;
      if (index !== row) place.current = { index, offset: offset - view.getItemOffset(row) };
      return;
    }
  });
  // The list tells of a change before that is drawn.
  useEffect(() => list.listen(() => remember()), [list]);
  useLayoutEffect(() => {
    drawn.current = itemList;
    if (place.current) rows.current?.scrollToIndex(place.current.index, place.current);
    place.current = undefined;
  }, [itemList, rows]);
}

let busyUntil = 0;

/** Resolves once no finger taps or scrolls, or after three seconds. One that only rests on the screen keeps nothing back. */
export async function whenStill(): Promise<void> {
  const latest = performance.now() + 3000; // something may scroll by itself
  const left = () => Math.min(busyUntil, latest) - performance.now();
  while (left() > 0) await new Promise((resolve) => setTimeout(resolve, left()));
}

/** For how many milliseconds each of them keeps the rows in place. A click follows a moment after the finger has left. */
const busy = { pointerdown: 1000, pointerup: 50, pointercancel: 50, scroll: 200 };
for (const [event, time] of Object.entries(busy))
  addEventListener(
    event,
    () => {
      busyUntil = performance.now() + time;
    },
    { capture: true, passive: true },
  );
