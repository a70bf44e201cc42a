import { useSyncExternalStore } from 'react';
import { type Holder, read } from './holder.ts';

/** The holder itself; the component is drawn again after each of its changes. */
export function useHolder<T extends Holder>(holderClass: new () => T): T {
  const holder = read(holderClass);
  useSyncExternalStore(holder.listen, () => holder.version);
  return holder;
}
