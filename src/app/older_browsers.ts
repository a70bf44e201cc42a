// Nobody updates the web view of many a phone. This is what those of 2021 to 2023 lack; newer ones never load it.
import 'container-query-polyfill';
import './older_browsers.css';

/**
 * Fills in only what is missing, inherited names included, so a browser's own functions stay. The
 * new properties aren't enumerable, so a for...in loop over an array doesn't meet them.
 */
function add<T extends object>(to: T, functions: { [Name in keyof T & string]?: T[Name] }): void {
  for (const [name, value] of Object.entries(functions))
    if (!(name in to)) Object.defineProperty(to, name, { value, writable: true, configurable: true });
}

type List = unknown[];

function at<T>(this: ArrayLike<T>, index: number): T | undefined {
  // With three items, -1 reads index 2.
  return this[index < 0 ? this.length + index : index];
}
// The prototype of Uint8Array as a function is the constructor that all typed arrays share, so one
// addition serves them all.
for (const { prototype } of [Array, String, Object.getPrototypeOf(Uint8Array)]) add(prototype, { at });

add(Array.prototype, {
  findLast(this: List, isWanted: (item: unknown, index: number, list: List) => unknown) {
    // When nothing matches, the index is -1, and reading that gives undefined.
    return this[this.findLastIndex(isWanted)];
  },
  findLastIndex(this: List, isWanted) {
    let index = this.length - 1;
    while (index >= 0 && !isWanted(this[index], index, this)) index--;
    return index;
  },
  toReversed(this: List) {
    return [...this].reverse();
  },
  toSorted(this: List, compare) {
    // Sorting works in place, so it is done on a copy and the caller's list keeps its order.
    return [...this].sort(compare);
  },
  toSpliced(this: List, ...change: [number, number, ...List]) {
    const list = [...this];
    list.splice(...change);
    return list;
  },
  with(this: List, index, item) {
    const list = [...this];
    list[index < 0 ? list.length + index : index] = item;
    return list;
  },
});
add(Object, { hasOwn: (object, name) => Object.getOwnPropertyDescriptor(object, name) !== undefined });
add(URL, {
  canParse(url, base) {
    try {
      return Boolean(new URL(url, base));
    } catch {
      return false;
    }
  },
});
add(AbortSignal, {
  timeout(milliseconds) {
    const controller = new AbortController();
    setTimeout(() => controller.abort(), milliseconds);
    return controller.signal;
  },
});
add(AbortSignal.prototype, {
  throwIfAborted() {
    if (this.aborted) throw new DOMException('It was given up.', 'AbortError');
  },
});
add(window, {
  reportError(error) {
    // Thrown from a timer, the error reaches the window's error handlers while the caller carries
    // on.
    setTimeout(() => {
      throw error;
    });
  },
});

/** As the table's cards ask for it: with one radius for all corners. A negative size goes the other way. */
function roundRect(this: CanvasPath, x: number, y: number, width: number, height: number, radius: number): void {
  // A radius can't exceed half of a side: 40 on a box of 12 by 16 becomes 6. The absolute values
  // keep it from going negative, which arcTo would refuse; a width of -1 gives 0.5.
  const round = Math.min(radius, Math.abs(width) / 2, Math.abs(height) / 2);
  const [right, bottom] = [x + width, y + height];
  // Starting in the middle of the top edge leaves every corner, the first included, a straight
  // line to come from.
  this.moveTo(x + width / 2, y);
  this.arcTo(right, y, right, bottom, round);
  this.arcTo(right, bottom, x, bottom, round);
  this.arcTo(x, bottom, x, y, round);
  this.arcTo(x, y, right, y, round);
  this.closePath();
}
for (const context of [window.CanvasRenderingContext2D, window.OffscreenCanvasRenderingContext2D])
  if (context) add(context.prototype, { roundRect });

/** Tabs stand where a swipe has ended. */
if (!('onscrollend' in window)) {
  const waiting = new Map<EventTarget, number>();
  // Scroll events of elements don't bubble, so the document only hears of them while capturing.
  const options = { capture: true, passive: true };
  const onScroll = ({ target }: Event) => {
    clearTimeout(waiting.get(target!));
    const end = () => waiting.delete(target!) && target!.dispatchEvent(new Event('scrollend'));
    // Each scroll event starts the wait again, per scrolled element, so the end is told once 100
    // milliseconds have passed without one.
    waiting.set(target!, window.setTimeout(end, 100));
  };
  document.addEventListener('scroll', onScroll, options);
}

/** The table's large panels, where CSS can't divide lengths. */
const fitPanels = () => {
  // The longer side counts, so turning the phone changes nothing: 576 gives 0.8, and from 720 on
  // it stays 1.
  const zoom = Math.min(1, Math.max(innerWidth, innerHeight) / 720);
  document.documentElement.style.setProperty('--panel-zoom', String(zoom));
};
addEventListener('resize', fitPanels);
fitPanels();
