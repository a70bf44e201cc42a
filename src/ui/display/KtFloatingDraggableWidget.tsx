import { type CSSProperties, type MouseEvent, type PointerEvent, type ReactNode, useRef, useState } from 'react';
import { useSize } from '../useSize.ts';
import styles from './KtFloatingDraggableWidget.module.css';

type Options = {
  /** The whole page. */
  children: ReactNode;
  /** While it draws nothing, taps reach the page. */
  floating: ReactNode;
  width: number;
  height: number;
  /** How far its upper edge first is from the page's lower one. */
  startBottom: number;
};

/** From this far on a touch draws it, and its end taps nothing. */
const slop = 8;

/** What floats above a page can be drawn anywhere. Let go, it slides back to the right edge. */
export function KtFloatingDraggableWidget({ children, floating, width, height, startBottom }: Options) {
  const [layer, page] = useSize();
  const [top, setTop] = useState<number>();
  /** The left edge, while a finger draws it. */
  const [left, setLeft] = useState<number>();
  const drag = useRef<Drag>(null);

  // It never rests at the very top, where the page goes back.
  const clampTop = (y: number) => (y <= 0 ? height : Math.min(y, page.height - height));
  const clampLeft = (x: number) => Math.max(0, Math.min(x, page.width - width));

  const onPointerDown = ({ clientX, clientY, timeStamp, isPrimary }: PointerEvent) => {
    if (isPrimary) drag.current = { x: clientX, y: clientY, isMoving: false, path: [{ y: clientY, time: timeStamp }] };
  };
  const onPointerMove = ({ currentTarget, pointerId, clientX, clientY, timeStamp }: PointerEvent) => {
    const { current } = drag;
    if (!current || (!current.isMoving && Math.hypot(clientX - current.x, clientY - current.y) < slop)) return;
    current.isMoving = true;
    current.path = [...current.path.filter(({ time }) => timeStamp - time < 100), { y: clientY, time: timeStamp }];
    currentTarget.setPointerCapture(pointerId);
    const origin = layer.current!.getBoundingClientRect();
    // The finger holds it by its lower left corner, and so covers none of it.
    setLeft(clampLeft(clientX - origin.x));
    setTop(clampTop(clientY - origin.y - height));
  };
  const onPointerUp = ({ timeStamp }: PointerEvent) => {
    const { current } = drag;
    if (current?.isMoving) {
      setLeft(undefined);
      setTop((y = 0) => clampTop(y + speed(current.path, timeStamp) / 60));
    }
    // The click comes first.
    setTimeout(() => {
      drag.current = null;
    });
  };
  const onClickCapture = (event: MouseEvent) => {
    if (drag.current?.isMoving) event.stopPropagation();
  };

  const x = left ?? page.width - width;
  const y = top ?? page.height - startBottom;
  const style: CSSProperties = { width, height, transform: `translate(${x}px, ${y}px)` };
  return (
    <>
      {children}
      <div ref={layer} className={styles.layer}>
        {page.height > 0 && (
          <div
            className={`${styles.floating} ${left === undefined ? '' : styles.drawn}`}
            style={style}
            {...{ onPointerDown, onPointerMove, onPointerUp, onClickCapture }}
            onPointerCancel={onPointerUp}
          >
            {floating}
          </div>
        )}
      </div>
    </>
  );
}

/** `path` is where the finger was in the last tenth of a second. */
type Drag = { x: number; y: number; isMoving: boolean; path: { y: number; time: number }[] };

/** In pixels a second, downwards. A finger that stood still before it let go throws nothing. */
function speed(path: Drag['path'], now: number): number {
  const [first, last] = [path[0], path.at(-1)!];
  return now - last.time > 100 || last.time === first.time ? 0 : ((last.y - first.y) * 1000) / (last.time - first.time);
}
