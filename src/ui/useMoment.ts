import { useEffect, useState } from 'react';

/** Settles once `hasCome` is true. Rows wait for it that what comes above them would push away from under a finger. */
export function useMoment(hasCome: boolean): Promise<void> {
  const [moment] = useState(() => {
    let settle = () => {};
    const settled = new Promise<void>((resolve) => {
      settle = resolve;
    });
    return { settle, settled };
  });
  useEffect(() => {
    if (hasCome) moment.settle();
  }, [moment, hasCome]);
  return moment.settled;
}
