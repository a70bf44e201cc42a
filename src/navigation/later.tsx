import { type ComponentType, type ReactNode, useEffect, useState } from 'react';

/** What loads a part again whose code didn't come, by the error that says so. */
export const missing = new WeakMap<object, () => Promise<void>>();

/**
 * Something that is drawn by code of its own, which comes when it is first needed, or before that with `preload`:
 *
 *     const OnlineMatch = later(async () => (await import('../online/OnlineMatch.tsx')).OnlineMatch);
 *
 * React's own `lazy` would never look again for code that didn't come.
 */
export function later<Props extends object>(load: () => Promise<ComponentType<Props>>, meanwhile?: ReactNode) {
  let Part: ComponentType<Props> | undefined;
  const preload = async () => {
    Part ??= await load();
  };
  // biome-ignore lint/correctness/noComponentHookFactories: as with React's own `lazy`, it is made once for each part
  function Later(props: Props) {
    const [, setReady] = useState(false);
    const [error, setError] = useState<Error>();
    useEffect(() => {
      const fail = (error: Error) => {
        missing.set(error, preload);
        setError(error);
      };
      if (!Part) preload().then(() => setReady(true), fail);
    }, []);
    if (error) throw error;
    return Part ? <Part {...props} /> : meanwhile;
  }
  return Object.assign(Later, { preload });
}
