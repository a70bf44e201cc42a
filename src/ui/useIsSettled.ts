import { useState } from 'react';

/**
 * Asks whether a component has stood there for a moment. A tap beside it that comes sooner is the second of two hasty ones,
 * and was for what has opened it.
 */
export function useIsSettled(): () => boolean {
  const [opened] = useState(() => Date.now());
  return () => Date.now() - opened > 400;
}
