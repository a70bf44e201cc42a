/*
 * Turns pointer events on the element that hosts the pages into a swipe that pops the stack. A
 * press near the left edge records a drag, moves shift the page's style directly, and the release
 * clears that and decides. The drag lives in a ref, so following the finger causes no render.
 */
import { type PointerEvent, useRef } from 'react';
import { stack } from './stack.ts';

const edge = 20;

/** A page is drawn aside from the left edge of the screen, and goes back when let go beyond its half or with a flick. */
export function useSwipeBack() {
  const drag = useRef<{ page: HTMLElement; id: number; x: number; y: number; time: number; moving: boolean } | null>(
    null,
  );

  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    const top = stack.entries.at(-1);
    const host = event.currentTarget;
    const x = event.clientX - host.getBoundingClientRect().left;
    const page = host.lastElementChild;
    // The last remaining page can't be swiped away, nor one still entering or under a dialog.
    const canGoBack = top?.kind === 'page' && top.phase === 'here' && stack.pages.length > 1 && !top.backGuards.length;
    if (x > edge || !event.isPrimary || !canGoBack || !(page instanceof HTMLElement)) return;
    drag.current = { page, id: event.pointerId, x: event.clientX, y: event.clientY, time: Date.now(), moving: false };
  };

  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    const { current } = drag;
    // Without a drag this compares undefined with the id, so it returns too.
    if (current?.id !== event.pointerId) return;
    const way = event.clientX - current.x;
    if (!current.moving) {
      // Moving over 10 pixels up or down before the swipe has begun gives it up.
      if (Math.abs(event.clientY - current.y) > 10) drag.current = null;
      if (way < 10 || !drag.current) return;
      current.moving = true;
      event.currentTarget.setPointerCapture(event.pointerId);
      event.currentTarget.dataset.swiping = '';
    }
    current.page.style.transform = `translateX(${Math.max(0, way)}px)`;
  };

  const onPointerUp = (event: PointerEvent<HTMLElement>) => {
    const { current } = drag;
    if (current?.id !== event.pointerId) return;
    drag.current = null;
    if (!current.moving) return;
    delete event.currentTarget.dataset.swiping;
    const way = event.clientX - current.x;
    // Pixels per millisecond over the whole drag: 60 in 100 ms gives 0.6, enough to go back.
    const speed = way / (Date.now() - current.time);
    // The page's own transition takes it on from where the finger left it.
    current.page.style.transform = '';
    // A cancelled pointer ends up here too, but never pops.
    if (event.type === 'pointerup' && (way > current.page.clientWidth / 2 || speed > 0.5)) stack.pop();
  };

  return { onPointerDown, onPointerMove, onPointerUp, onPointerCancel: onPointerUp };
}
