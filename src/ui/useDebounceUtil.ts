import { useEffect, useRef } from 'react';

/** For what follows quick taps: `run` waits for half a second in which nothing else is run. */
export function useDebounceUtil() {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    run(action: () => void): void {
      clearTimeout(timer.current);
      timer.current = setTimeout(action, 500);
    },
  };
}
