import { platform } from '../platform/index.ts';
import { useHolderValue } from '../state/useHolder.ts';

const keyboard = {
  height: 0,
  listen: (changed: () => void) =>
    platform.keyboard.onHeight((height) => {
      keyboard.height = height;
      changed();
    }),
};

/** How much of the page the soft keyboard covers; 0 while it is hidden. */
export const useKeyboardHeight = () => useHolderValue(keyboard, ({ height }) => height);
