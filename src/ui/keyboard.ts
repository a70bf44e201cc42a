import { useSyncExternalStore } from 'react';
import { platform } from '../platform/index.ts';

let height = 0;

const listen = (changed: () => void) =>
  platform.keyboard.onHeight((value) => {
    height = value;
    changed();
  });

/** How much of the page the soft keyboard covers; 0 while it is hidden. */
export const useKeyboardHeight = () => useSyncExternalStore(listen, () => height);
