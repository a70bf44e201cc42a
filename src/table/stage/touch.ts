import type { Container } from 'pixi.js';

/** A finger takes so much of the table, whose width is 2400: 40 pixels of a phone. */
const finger = 120;

/** Beyond this way, in pixels of the screen, a finger drags and taps nothing. */
const dragFrom = 10;

export type Point = { x: number; y: number };

/** What takes taps. A touch goes to the topmost of them under the finger, as far as it is drawn. */
export interface Touchable {
  readonly size: readonly [width: number, height: number];
  /** How much of a finger it takes, if it is smaller and others are near. */
  readonly reach?: readonly [width: number, height: number];
  touchDown?(): void;
  /** The finger left it where it had come down. */
  touchUp?(): void;
  /** The finger went on to drag, or the phone took it away. */
  touchCancel?(): void;
}

/** Who gets what no component takes: taps beside them, and every drag. Places are those of the world. */
export interface Ground extends Container {
  onTapDown?(at: Point): void;
  onDragStart?(at: Point): void;
  onDragUpdate?(at: Point): void;
  onDragEnd?(): void;
}

type Touch = { world: Ground; target?: Container & Touchable; from: Point; at: Point; dragging: boolean };

/**
 * Turns what fingers do on the canvas into taps and drags. Several fingers may tap at once, as quick players do; one of
 * them can drag. Returns how to stop.
 */
export function recogniseTouches(
  canvas: HTMLCanvasElement,
  touched: () => Ground | undefined,
  toWorld: (x: number, y: number) => Point,
) {
  const touches = new Map<number, Touch>();
  const isDragged = () => [...touches.values()].some(({ dragging }) => dragging);

  const reactions: Partial<Record<keyof HTMLElementEventMap, (event: PointerEvent) => void>> = {
    pointerdown(event) {
      const world = touched();
      if (event.button !== 0 || !world) return;
      canvas.setPointerCapture(event.pointerId);
      // The canvas may lie on its side: its own coordinates are the only ones that know.
      const at = toWorld(event.offsetX, event.offsetY);
      const target = topmost(world, at, world);
      touches.set(event.pointerId, {
        world,
        target,
        at,
        from: { x: event.clientX, y: event.clientY },
        dragging: false,
      });
      if (target) target.touchDown?.();
      else world.onTapDown?.(at);
    },
    pointermove(event) {
      const touch = touches.get(event.pointerId);
      if (!touch) return;
      if (!touch.dragging) {
        if (Math.hypot(event.clientX - touch.from.x, event.clientY - touch.from.y) <= dragFrom) return;
        touch.target?.touchCancel?.();
        touch.target = undefined;
        if (isDragged()) return;
        touch.dragging = true;
        touch.world.onDragStart?.(touch.at);
      }
      touch.world.onDragUpdate?.(toWorld(event.offsetX, event.offsetY));
    },
    pointerup(event) {
      const touch = take(event);
      if (touch?.dragging) touch.world.onDragEnd?.();
      else if (touch?.target && isDrawn(touch.target, touch.world)) touch.target.touchUp?.();
      else touch?.target?.touchCancel?.();
    },
    pointercancel(event) {
      const touch = take(event);
      touch?.target?.touchCancel?.();
      if (touch?.dragging) touch.world.onDragEnd?.();
    },
  };
  const take = ({ pointerId }: PointerEvent) => {
    const touch = touches.get(pointerId);
    touches.delete(pointerId);
    return touch;
  };

  const stop = new AbortController();
  for (const [name, react] of Object.entries(reactions))
    canvas.addEventListener(name, react as EventListener, { signal: stop.signal });
  return () => stop.abort();
}

const isTouchable = (part: Container): part is Container & Touchable => 'touchDown' in part || 'touchUp' in part;

function topmost(part: Container, at: Point, world: Container): (Container & Touchable) | undefined {
  if (!part.visible) return;
  part.sortChildren();
  for (const child of part.children.toReversed()) {
    const found = topmost(child, at, world);
    if (found) return found;
  }
  if (!isTouchable(part)) return;
  const { x, y } = part.toLocal(at, world);
  const { size, reach = [finger, finger] } = part;
  const isWithin = (place: number, i: 0 | 1) => Math.abs(place - size[i] / 2) < Math.max(size[i], reach[i]) / 2;
  if (isWithin(x, 0) && isWithin(y, 1)) return part;
}

/** A tap may have taken its own button away between down and up. */
function isDrawn(part: Container, world: Container): boolean {
  for (let each: Container | null = part; each; each = each.parent) {
    if (!each.visible) return false;
    if (each === world) return true;
  }
  return false;
}
