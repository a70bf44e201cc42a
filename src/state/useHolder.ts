import { useSyncExternalStore } from 'react';
import { Holder, type HolderClass, read } from './holder.ts';

/** The holder itself; the component is drawn again after each of its changes. */
export function useHolder<T extends Holder>(holder: T): T;
export function useHolder<T extends Holder, Id extends [] | [number]>(holderClass: HolderClass<T, Id>, ...id: Id): T;
export function useHolder<T extends Holder>(which: T | HolderClass<T, [] | [number]>, ...id: [] | [number]): T {
  const holder = which instanceof Holder ? which : read(which, ...id);
  useHolderValue(holder, ({ version }) => version);
  return holder;
}

/** A single value of it: for as long as that stays the same, the component isn't drawn again. */
export function useHolderValue<T extends Pick<Holder, 'listen'>, V>(holder: T, choose: (holder: T) => V): V {
  const value = () => choose(holder);
  return useSyncExternalStore(holder.listen, value, value);
}
