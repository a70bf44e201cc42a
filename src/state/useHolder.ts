import { useSyncExternalStore } from 'react';
import { type Holder, type HolderClass, read } from './holder.ts';

/** The holder itself; the component is drawn again after each of its changes. */
export function useHolder<T extends Holder, Id extends [] | [number]>(holderClass: HolderClass<T, Id>, ...id: Id): T {
  const holder = read(holderClass, ...id);
  useSyncExternalStore(holder.listen, () => holder.version);
  return holder;
}

/** A single value of it: for as long as that stays the same, the component isn't drawn again. */
export function useHolderValue<T extends Holder, V>(holderClass: new () => T, choose: (holder: T) => V): V {
  const holder = read(holderClass);
  return useSyncExternalStore(holder.listen, () => choose(holder));
}
