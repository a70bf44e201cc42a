import { type MouseEvent, type PointerEvent, useRef } from 'react';
import styles from './host.module.css';
import { stack } from './stack.ts';

/**
 * The left edge of a page that can be left: drawn aside, the page goes back when let go beyond its half or with a flick.
 * Taps go through to what lies there. Other scrolling begins beside it, as the browser would take the finger for that.
 */
export function SwipeBack() {
  const drag = useRef<{ page: HTMLElement; x: number; time: number } | null>(null);
  const top = stack.entries.at(-1);
  if (top?.kind !== 'page' || top.phase !== 'here' || stack.pages.length === 1 || top.backGuards.length) return null;

  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    const page = event.currentTarget.previousElementSibling;
    if (page instanceof HTMLElement) drag.current = { page, x: event.clientX, time: Date.now() };
  };

  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    const { current } = drag;
    if (!current) return;
    event.currentTarget.setPointerCapture(event.pointerId);
    const way = Math.max(0, event.clientX - current.x);
    move(current.page, way);
    const below = current.page.previousElementSibling as HTMLElement;
    move(below, (way - below.clientWidth) / 4);
  };

  const onPointerUp = (event: PointerEvent<HTMLElement>) => {
    const { current } = drag;
    drag.current = null;
    if (!current) return;
    const way = event.clientX - current.x;
    const isFlick = way > 30 && way / (Date.now() - current.time) > 0.5;
    // The pages' own transitions take them on from where the finger left them.
    letGo(current.page);
    letGo(current.page.previousElementSibling as HTMLElement);
    if (event.type === 'pointerup' && (isFlick || way > current.page.clientWidth / 2)) stack.pop();
  };

  const onClick = (event: MouseEvent<HTMLElement>) => {
    const edge = event.currentTarget;
    edge.style.pointerEvents = 'none';
    const below = document.elementFromPoint(event.clientX, event.clientY);
    edge.style.pointerEvents = '';
    if (below instanceof HTMLElement || below instanceof SVGElement) {
      below.dispatchEvent(new PointerEvent('click', { bubbles: true, cancelable: true }));
    }
  };

  return (
    <div
      className={styles.edge}
      {...{ onPointerDown, onPointerMove, onPointerUp, onClick }}
      onPointerCancel={onPointerUp}
    />
  );
}

/** A covered page isn't drawn, until it comes to light beside the one above. */
function move(page: HTMLElement, x: number): void {
  Object.assign(page.style, { transition: 'none', transform: `translateX(${x}px)`, contentVisibility: 'visible' });
}

const letGo = (page: HTMLElement) =>
  Object.assign(page.style, { transition: '', transform: '', contentVisibility: '' });
