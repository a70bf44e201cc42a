import { type ComponentType, useEffect, useState } from 'react';

/**
 * Something that is drawn by code of its own, which comes when it is first needed, or before that with `preload`:
 *
 *     const OnlineMatch = later(async () => (await import('../online/OnlineMatch.tsx')).OnlineMatch);
 */
export function later<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let Part: ComponentType<Props> | undefined;
  const preload = async () => {
    Part ??= await load();
  };
  // biome-ignore lint/correctness/noComponentHookFactories: as with React's own `lazy`, it is made once for each part
  function Later(props: Props) {
    const [, setReady] = useState(false);
    const [error, setError] = useState<unknown>();
    useEffect(() => {
      if (!Part) preload().then(() => setReady(true), setError);
    }, []);
    if (error) throw error;
    return Part && <Part {...props} />;
  }
  return Object.assign(Later, { preload });
}
