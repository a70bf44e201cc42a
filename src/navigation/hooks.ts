import {
  createContext,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { KtEvent } from '../common/events.ts';
import { afterFrame } from '../common/frames.ts';
import type { View } from '../common/view.ts';
import { platform } from '../platform/index.ts';
import { type Entry, stack } from './stack.ts';

export const EntryContext = createContext<Entry | null>(null);

/** The page, dialog or sheet that a component stands in. */
export type StackView = View & {
  readonly entry: Entry;
  /** Nothing lies over it. What opens something once an answer has come asks for this: the user may have gone on meanwhile. */
  readonly isOnTop: boolean;
};

/** What a component hands to operations that outlive a render. The same object for as long as the component lives. */
export function useView(): StackView {
  const entry = useContext(EntryContext) as Entry;
  const [view] = useState(() => {
    const handle = {
      alive: true,
      entry,
      get mounted(): boolean {
        return handle.alive && entry.mounted;
      },
      get isOnTop(): boolean {
        return handle.mounted && stack.isOnTop(entry);
      },
    };
    return handle;
  });
  useLayoutEffect(() => {
    view.alive = true;
    return () => {
      view.alive = false;
    };
  }, [view]);
  return view;
}

/**
 * Screen readers read where the focus is. For the frame of what can be covered: a dialog in it has the focus from the start,
 * and what is uncovered has it back where it was.
 */
export function useFocus(isCovered: boolean): RefObject<HTMLDivElement | null> {
  const frame = useRef<HTMLDivElement>(null);
  const left = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const focused = document.activeElement as HTMLElement;
    const isHere = frame.current!.contains(focused);
    if (isCovered) {
      // A field would bring up the phone's keyboard again.
      left.current = isHere && !focused.matches('input, textarea') ? focused : null;
    } else if (!isHere) {
      const dialog = frame.current!.querySelector<HTMLElement>('[role="dialog"]');
      if (dialog) dialog.tabIndex = -1;
      (left.current?.isConnected ? left.current : dialog)?.focus({ preventScroll: true });
    }
  }, [isCovered]);
  return frame;
}

/** Runs once, after the component's first frame. First loads and subscriptions start here; what is returned ends them. */
export function useFirstFrame(run: () => unknown): void {
  const latest = useEffectEvent(run);
  useEffect(() => {
    let end: unknown;
    const cancel = afterFrame(() => {
      end = latest();
    });
    return () => {
      cancel();
      if (typeof end === 'function') end();
    };
  }, []);
}

/** Listens while the component lives. */
export function useKtEvent<T>(eventClass: abstract new (...args: never[]) => T, run: (event: T) => void): void {
  const latest = useEffectEvent(run);
  useEffect(() => {
    const subscription = KtEvent.on(eventClass, (event) => latest(event));
    return () => subscription.cancel();
  }, [eventClass]);
}

type Visibility = {
  onShow?(): void;
  onHide?(): void;
  /** The page above was closed: unlike `onShow` this doesn't come when the app returns to the foreground. */
  onPopNext?(): void;
};

/**
 * Polling, count-downs and animations hang on these two: they run when the component's page is uncovered and the app in
 * the foreground. A page that is covered when the app comes back is shown once it is uncovered.
 */
export function useVisibility(visibility: Visibility): void {
  const entry = useContext(EntryContext) as Entry;
  const show = useEffectEvent(() => visibility.onShow?.());
  const hide = useEffectEvent(() => visibility.onHide?.());
  const popNext = useEffectEvent(() => visibility.onPopNext?.());

  useEffect(() => {
    let visible = false;
    let cancel = () => {};
    const set = (wanted: boolean) => {
      if (visible === wanted) return;
      visible = wanted;
      if (wanted) show();
      else hide();
    };
    const setSoon = (wanted: boolean) => {
      cancel();
      // What comes to light in the background is shown once the app is back.
      cancel = afterFrame(() => set(wanted && platform.app.resumed));
    };
    const isUncovered = () => entry.kind !== 'page' || entry === stack.topPage;
    // What a late reply brings to a page that is covered by now begins hidden.
    if (isUncovered()) setSoon(true);
    const listener = (event: string) => {
      // On the way back to a page further down, those in between are only passed by.
      if (event === 'poppedNext') queueMicrotask(() => entry === stack.topPage && popNext());
      setSoon(event === 'poppedNext');
    };
    // A dialog is covered by nothing that its content should care about.
    if (entry.kind === 'page') entry.listeners.add(listener);
    const stopLifecycle = platform.app.onResumedChange((isResumed) => set(isResumed && isUncovered()));
    return () => {
      cancel();
      entry.listeners.delete(listener);
      stopLifecycle();
      set(false);
    };
  }, [entry]);
}

/** The app comes to the foreground or leaves it. The first leaving after the start is not told. */
export function useAppLifecycle(lifecycle: { onResumed?(): void; onPaused?(): void }): void {
  const resumed = useEffectEvent(() => lifecycle.onResumed?.());
  const paused = useEffectEvent(() => lifecycle.onPaused?.());
  useEffect(() => {
    let foreground = false;
    return platform.app.onResumedChange((value) => {
      if (value === foreground) return;
      foreground = value;
      if (value) resumed();
      else paused();
    });
  }, []);
}

/**
 * Decides what a back press does while the component lives; true means that it has been dealt with. A page can't be swiped
 * aside then, unless `canSwipe`.
 */
export function useBackGuard(guard: () => boolean, { canSwipe = false } = {}): void {
  const entry = useContext(EntryContext) as Entry;
  const latest = useEffectEvent(guard);
  useEffect(() => entry.guardBack(() => latest(), { canSwipe }), [entry, canSwipe]);
}
