import { useRef } from 'react';
import { useView, useVisibility } from '../navigation/hooks.ts';
import { stack } from '../navigation/stack.ts';

const pollTime = 5000;

/** Runs every few seconds while the page is in sight, and at once whenever it comes into sight. */
export function usePolling(run: () => void): void {
  const view = useView();
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  const runInSight = () => {
    if (!stack.isCovered(view.entry)) run();
  };
  useVisibility({
    onShow() {
      runInSight();
      timer.current = setInterval(runInSight, pollTime);
    },
    onHide() {
      clearInterval(timer.current);
      timer.current = undefined;
    },
    // Covered while the app came back, it has been told already that it is shown.
    onPopNext() {
      if (timer.current !== undefined) run();
    },
  });
}
