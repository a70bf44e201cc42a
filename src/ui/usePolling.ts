import { useContext, useEffect, useEffectEvent, useReducer, useRef, useState } from 'react';
import { askLater, whenLineIsBetter } from '../common/ask_later.ts';
import { NewsEvent } from '../common/events.ts';
import { afterFrame } from '../common/frames.ts';
import { EntryContext, useKtEvent, useView, useVisibility } from '../navigation/hooks.ts';
import { type Entry, stack } from '../navigation/stack.ts';

const pollTime = 5000;
const calmPollTime = 60_000;

/**
 * Runs every few seconds while the page is in sight, and at once whenever it comes into sight, which `isStart` tells. That is
 * for what is played. What people change is calm: the hall tells of it, which `isNews` says, also under other pages; and as no
 * phone is sure to hear of everything, it runs once a minute, too.
 */
export function usePolling(run: (isStart: boolean, isNews?: boolean) => void, { isCalm = false } = {}): void {
  const view = useView();
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const latest = useEffectEvent(run);
  const runInSight = (isStart: boolean) => {
    if (!stack.isCovered(view.entry)) latest(isStart);
  };
  useVisibility({
    onShow() {
      runInSight(true);
      timer.current = setInterval(() => runInSight(false), isCalm ? calmPollTime : pollTime);
    },
    onHide() {
      clearInterval(timer.current);
    },
  });
  useKtEvent(NewsEvent, () => isCalm && latest(false, true));
}

/**
 * Runs again and again until there are no `failures` left: how often in a row it hasn't got what it is for. Under another page
 * it waits for a better line, or until it is seen again.
 */
export function useSecondTries(failures: number, run: () => void): void {
  const entry = useContext(EntryContext) as Entry;
  const latest = useEffectEvent(run);
  useEffect(() => {
    if (!failures) return;
    const runLatest = () => latest();
    let stop = () => {};
    let wasCovered: boolean | undefined;
    const follow = () => {
      const isCovered = stack.isCovered(entry);
      if (isCovered === wasCovered) return;
      stop();
      stop = isCovered ? whenLineIsBetter(runLatest) : askLater(wasCovered ? 0 : failures, runLatest);
      wasCovered = isCovered;
    };
    follow();
    const stopFollowing = stack.listen(follow);
    return () => {
      stopFollowing();
      stop();
    };
  }, [entry, failures]);
}

/** For words like "today": draws their owner anew every minute, and whenever it comes into sight. */
export function useDayNames(): void {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  usePolling(() => redraw(), { isCalm: true });
}

/**
 * Runs every few seconds for as long as the page exists, also while others cover it or the app is in the background: for
 * what nobody may miss. What it answers begins anew, at once.
 */
export function useSteadyPolling(run: () => void): () => void {
  const [start, setStart] = useState(0);
  const latest = useEffectEvent(run);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another start begins anew
  useEffect(() => {
    const cancel = afterFrame(() => latest());
    const timer = setInterval(() => latest(), pollTime);
    return () => {
      cancel();
      clearInterval(timer);
    };
  }, [start]);
  return () => setStart((last) => last + 1);
}
