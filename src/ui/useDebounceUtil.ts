import { useEffect, useRef } from 'react';

/** For what follows quick taps or typing: `run` waits for half a second in which nothing else is run. */
export function useDebounceUtil(delay = 500) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const cancel = () => clearTimeout(timer.current);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    cancel,
    run(action: () => void): void {
      cancel();
      timer.current = setTimeout(action, delay);
    },
  };
}
