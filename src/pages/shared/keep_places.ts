import { idOf } from '../../ui/keys.ts';

type Kind<T> = {
  /** Whether there is still something to tap in its row. */
  isWaiting: (row: T) => boolean;
  /** What stands in place of one that others have dealt with, and that the server lists no more. */
  settle: (row: T) => T;
};

/**
 * Others decide about requests and teams while somebody looks at them. So they stay where they are when their list is
 * renewed, or a tap would decide about somebody else. New ones come after the last that waits.
 */
export const keepPlaces =
  <T>({ isWaiting, settle }: Kind<T>) =>
  (shown: T[], renewed: T[], isGone: (row: T) => boolean): T[] => {
    const others = new Map(renewed.map((row) => [idOf(row) ?? row, row]));
    const known = shown.map((row) => {
      const id = idOf(row) ?? row;
      const now = others.get(id);
      others.delete(id);
      return now ?? (isWaiting(row) && isGone(row) ? settle(row) : row);
    });
    const end = known.findLastIndex(isWaiting) + 1;
    return [...known.slice(0, end), ...others.values(), ...known.slice(end)];
  };
