import {
  type PointerEvent,
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { logger } from '../../common/logger.ts';
import { useView } from '../../navigation/hooks.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAnimationLoading } from '../media/KtAnimationLoading.tsx';
import styles from './KtRefreshIndicator.module.css';
import { indicatorSize, KtRefreshIndicatorState } from './refresh_state.ts';

type Options = {
  children: ReactNode;
  /** What it answers is awaited. Without it the content only scrolls. */
  onRefresh?: () => unknown;
  /** For pages that refresh from code: `refresh()`. */
  ref?: Ref<KtRefreshIndicatorState>;
  scrollRef?: RefObject<HTMLDivElement | null>;
};

/** From this far on a touch is a pull, and its end taps nothing. */
const slop = 8;

/** A scrolling page, or part of one, that can be pulled down from its top to refresh it. */
export function KtRefreshIndicator({ children, onRefresh, ref, scrollRef }: Options) {
  const view = useView();
  const refresh = useEffectEvent(() => (view.mounted ? onRefresh?.() : undefined));
  const [state] = useState(() => new KtRefreshIndicatorState(() => refresh()));
  useImperativeHandle(ref, () => state, [state]);
  useHolder(state);

  const { step, progress, duration } = state;
  const isTurning = step !== 'idle' && step !== 'dragging' && step !== 'finalizing';
  const { frame, ...pullEvents } = usePull(state, Boolean(onRefresh));
  return (
    <div ref={frame} className={styles.frame}>
      <div
        className={styles.moving}
        style={{ transform: `translateY(${progress * indicatorSize}px)`, transitionDuration: `${duration}ms` }}
      >
        <div className={`${styles.strip} ${isTurning ? styles.turning : ''}`}>
          {step !== 'idle' && <KtAnimationLoading width={105} height={30} />}
        </div>
        <div ref={scrollRef} className={styles.scroller} onScroll={followTop} {...pullEvents}>
          {children}
        </div>
      </div>
    </div>
  );
}

/**
 * At the top the browser may only scroll further down. The other direction is then ours, without listeners that every
 * touch would have to wait for. What scrolls sideways inside a list says `touch-action: pan-x var(--pan-vertically, pan-y)`.
 */
function followTop({ currentTarget: scroller }: { currentTarget: HTMLElement }): void {
  const isAtTop = scroller.scrollTop <= 0;
  if (isAtTop === (scroller.dataset.below === undefined)) return;
  if (isAtTop) delete scroller.dataset.below;
  else scroller.dataset.below = '';
}

/** Firefox and Safari only know both directions or none. There a touch has to wait until we have kept a pull from them. */
const knowsDirections = CSS.supports('touch-action', 'pan-down');

function usePull(state: KtRefreshIndicatorState, enabled: boolean) {
  const pull = useRef<{ id: number; x: number; y: number; isPulling: boolean } | null>(null);
  const frame = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (knowsDirections || !enabled) return;
    const keep = (event: TouchEvent) => {
      const { current } = pull;
      if (!current) return;
      const [{ clientX, clientY }] = event.touches;
      if (current.isPulling || clientY - current.y > Math.abs(clientX - current.x)) event.preventDefault();
    };
    const element = frame.current!;
    element.addEventListener('touchmove', keep, { passive: false });
    return () => element.removeEventListener('touchmove', keep);
  }, [enabled]);

  const onPointerDown = ({
    currentTarget,
    pointerId,
    isPrimary,
    button,
    clientX,
    clientY,
  }: PointerEvent<HTMLElement>) => {
    if (!enabled || !isPrimary || button !== 0 || currentTarget.scrollTop > 0 || state.step !== 'idle') return;
    pull.current = { id: pointerId, x: clientX, y: clientY, isPulling: false };
  };

  const onPointerMove = (event: PointerEvent<HTMLElement>) => {
    const { current } = pull;
    if (current?.id !== event.pointerId) return;
    const down = event.clientY - current.y;
    if (!current.isPulling) {
      if (Math.abs(event.clientX - current.x) > slop || down < -slop) pull.current = null;
      if (down < slop || !pull.current) return;
      current.isPulling = true;
      current.y = event.clientY;
      event.currentTarget.setPointerCapture(event.pointerId);
      return;
    }
    state.pull(down);
    // Drawn back up beyond its start, the list scrolls on under the finger.
    event.currentTarget.scrollTop = -down;
  };

  const onPointerUp = (event: PointerEvent<HTMLElement>) => {
    if (pull.current?.id !== event.pointerId) return;
    pull.current = null;
    state.release().catch((e) => logger.error('[KtRefreshIndicator] onRefresh e: ', e));
  };

  return { frame, onPointerDown, onPointerMove, onPointerUp, onPointerCancel: onPointerUp };
}
