import { useState } from 'react';

/**
 * Asks whether a component has stood there for a moment. A tap beside it that comes sooner is the second of two hasty ones,
 * and was for what has opened it. Dates don't measure that: people set their clocks back.
 */
export function useIsSettled(): () => boolean {
  const [opened] = useState(() => performance.now());
  return () => performance.now() - opened > 400;
}
