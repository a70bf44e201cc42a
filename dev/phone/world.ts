import { useEffect, useState } from 'react';
import { control } from '../control.ts';

const address = new URLSearchParams(location.search);

/** The world that all phones on this page live in. */
export const worldName = address.get('world') ?? 'main';
export const world = control(location.origin, worldName);

/** A choice that stays in the page's address, so that a reload or a shared link shows the same. */
export function useAddress(name: string, usual: string): [string, (value: string) => void] {
  const [value, setValue] = useState(address.get(name) ?? usual);
  const choose = (next: string) => {
    address.set(name, next);
    history.replaceState(null, '', `?${address}`);
    setValue(next);
  };
  return [value, choose];
}

const watchers = new Set<() => void>();
const lookAgain = () => {
  for (const look of watchers) look();
};
setInterval(() => document.hidden || lookAgain(), 1000);

/** Something of the world, looked at every second. */
export function useWorld<T>(read: () => Promise<T>): T | undefined {
  const [value, setValue] = useState<T>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each caller reads one and the same thing for good
  useEffect(() => {
    const look = () => void read().then(setValue, () => {}); // a back end that restarts is back in a second
    look();
    watchers.add(look);
    return () => void watchers.delete(look);
  }, []);
  return value;
}

let refusal = '';
/** Why the latest change was refused, if it was. */
export const useRefusal = () => useWorld(async () => refusal);

/** Changes the world, and shows at once what has become of it. */
export async function change(done: Promise<unknown>): Promise<void> {
  refusal = '';
  await done.catch((cause: Error) => {
    refusal = cause.message;
  });
  lookAgain();
}
