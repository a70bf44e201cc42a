import { type MouseEvent, type PointerEvent, type RefObject, useEffect, useRef } from 'react';
import { endFlicks, isFlick } from '../common/flicks.ts';
import styles from './host.module.css';
import { type Entry, stack } from './stack.ts';

/**
 * The left edge of a page that can be left: drawn aside, the page goes back when let go beyond its half or with a flick.
 * Taps go through to what lies there. Other scrolling begins beside it, as the browser would take the finger for that.
 */
export function SwipeBack() {
  const top = stack.entries.at(-1);
  const stays =
    top?.kind !== 'page' ||
    top.phase === 'entering' ||
    stack.pages.length === 1 ||
    !top.backGuards.every(({ canSwipe }) => canSwipe);
  return stays ? null : <Edge key={top.id} entry={top} />;
}

type Drag = { page: HTMLElement; below: HTMLElement; x: number; time: number };

function Edge({ entry }: { entry: Entry }) {
  const drag = useRef<Drag>(null);
  // A dialog may come up under the finger.
  useEffect(() => () => letGo(drag, entry), [entry]);

  const onPointerDown = ({ currentTarget, pointerId, clientX }: PointerEvent<HTMLElement>) => {
    currentTarget.setPointerCapture(pointerId);
    // Pages that were just left may still lie above.
    const frames = currentTarget.parentElement?.children as HTMLCollectionOf<HTMLElement>;
    const [below, page] = stack.pages.slice(-2).map((page) => frames[stack.drawn.indexOf(page)]);
    drag.current = { page, below, x: clientX, time: Date.now() };
  };

  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    if (!drag.current) return;
    const { page, below, x } = drag.current;
    const way = Math.max(0, event.clientX - x);
    stack.drawAside(entry);
    move(page, way);
    move(below, (way - below.clientWidth) / 4);
  };

  const onPointerUp = (event: PointerEvent<HTMLElement>) => {
    if (!drag.current) return;
    const { page, x, time } = drag.current;
    const way = event.clientX - x;
    letGo(drag, entry);
    if (event.type === 'pointerup' && (isFlick(way, time) || way > page.clientWidth / 2)) stack.back();
  };

  const onClick = (event: MouseEvent<HTMLElement>) => {
    const edge = event.currentTarget;
    if (event.clientX > edge.clientWidth) return; // a mouse let the page go there
    edge.style.pointerEvents = 'none';
    const below = document.elementFromPoint(event.clientX, event.clientY);
    edge.style.pointerEvents = '';
    if (below instanceof HTMLElement || below instanceof SVGElement) {
      below.dispatchEvent(new PointerEvent('click', { bubbles: true, cancelable: true }));
    }
  };

  return (
    <div
      ref={endFlicks}
      className={styles.edge}
      {...{ onPointerDown, onPointerMove, onPointerUp, onClick }}
      onPointerCancel={onPointerUp}
    />
  );
}

const move = (page: HTMLElement, x: number) =>
  Object.assign(page.style, { transition: 'none', transform: `translateX(${x}px)` });

/** The pages' own transitions take them on from where the finger left them. */
function letGo(drag: RefObject<Drag | null>, entry: Entry): void {
  if (!drag.current) return;
  for (const page of [drag.current.page, drag.current.below])
    Object.assign(page.style, { transition: '', transform: '' });
  drag.current = null;
  setTimeout(() => drag.current || stack.arrive(entry), entry.duration);
}
