import { type MouseEvent, type PointerEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { KtGestureDetector } from './KtGestureDetector.tsx';
import styles from './KtSlidable.module.css';
import { KtText } from './KtText.tsx';

/** From this far on the mouse draws the row, and its end taps nothing. */
const slop = 4;

/**
 * A row that is drawn aside to show "删除"; without `onDelete` it stays in its place. The browser scrolls it. So a finger
 * is understood as everywhere, also where tabs are swiped, and the keyboard brings to light what it comes to. Only the
 * mouse needs help.
 */
export function KtSlidable({ children, onDelete }: { children: ReactNode; onDelete?: () => void }) {
  const row = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const close = () => row.current?.scrollTo({ left: 0, behavior: 'smooth' });
  const drag = useRef<{ x: number; left: number; isMoving: boolean }>(null);

  const onPointerDown = ({ pointerType, clientX, currentTarget }: PointerEvent) => {
    if (pointerType === 'mouse') drag.current = { x: clientX, left: currentTarget.scrollLeft, isMoving: false };
  };
  const onPointerMove = ({ currentTarget, pointerId, clientX }: PointerEvent) => {
    const { current } = drag;
    if (!current || (!current.isMoving && Math.abs(clientX - current.x) < slop)) return;
    current.isMoving = true;
    currentTarget.setPointerCapture(pointerId);
    currentTarget.classList.add(styles.drawn);
    currentTarget.scrollLeft = current.left + current.x - clientX;
  };
  const onPointerUp = ({ currentTarget }: PointerEvent) => {
    currentTarget.classList.remove(styles.drawn);
    // The click comes first.
    setTimeout(() => {
      drag.current = null;
    });
  };
  /** A tap on an open row only closes it. */
  const onClickCapture = (event: MouseEvent) => {
    const isOnRow = !(event.target as Element).closest(`.${styles.action}`);
    if (drag.current?.isMoving) event.stopPropagation();
    else if (isOnRow && event.currentTarget.scrollLeft > 0) {
      event.stopPropagation();
      close();
    }
  };

  const closeFor = useEffectEvent(({ target, type }: Event) => {
    const isInside = row.current?.contains(target as Node);
    // Of the row's own events only the list below it, scrolling on, leaves it behind.
    if (!isInside && (type !== 'scroll' || (target as Node).contains(row.current))) close();
  });
  useEffect(() => {
    if (!isOpen) return;
    const events = ['scroll', 'pointerdown', 'focusin'];
    for (const name of events) document.addEventListener(name, closeFor, true);
    return () => {
      for (const name of events) document.removeEventListener(name, closeFor, true);
    };
  }, [isOpen]);

  return (
    <div
      ref={row}
      className={styles.row}
      onScroll={({ currentTarget }) => setIsOpen(currentTarget.scrollLeft > 0)}
      {...{ onPointerDown, onPointerMove, onPointerUp, onClickCapture }}
      onPointerCancel={onPointerUp}
    >
      <div className={styles.content}>{children}</div>
      {onDelete && (
        <KtGestureDetector
          className={styles.action}
          onTap={() => {
            close();
            onDelete();
          }}
        >
          <KtText color="#fff" fontSize="text">
            删除
          </KtText>
        </KtGestureDetector>
      )}
    </div>
  );
}
