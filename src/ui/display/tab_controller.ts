import { useState } from 'react';
import { Holder } from '../../state/holder.ts';
import { useHolderValue } from '../../state/useHolder.ts';

/** Which tab is chosen. A page makes one and gives it to its `KtTabs` and to the `KtTabView` below them. */
export class TabController extends Holder<TabController> {
  /** Where the pages stand: between two tabs while a finger draws them. */
  position: number;
  /** Set by the view of the pages, which then brings `position` along. */
  scrollTo?: (index: number) => void;

  constructor(public index: number) {
    super();
    this.position = index;
  }

  animateTo(index: number): void {
    if (index === this.index) return;
    this.set(this.scrollTo ? { index } : { index, position: index });
    this.scrollTo?.(index);
  }

  /** From the view: the pages have moved, and stand still where `index` is given. */
  moved(position: number, index = this.index): void {
    if (position !== this.position || index !== this.index) this.set({ position, index });
  }
}

/** A page's own controller. The page is drawn again when another tab is chosen, so it may read `index`. */
export function useTabController(firstIndex = 0): TabController {
  const [controller] = useState(() => new TabController(firstIndex));
  useHolderValue(controller, ({ index }) => index);
  return controller;
}
