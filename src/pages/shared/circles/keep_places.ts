type Kind<T> = {
  /** Whether there is still something to tap in its row. */
  isWaiting: (request: T) => boolean;
  /** What stands in place of one that the server lists no more. */
  settle: (request: T) => T;
};

/**
 * Others decide about requests while somebody looks at them. So they stay where they are when their list is renewed, or a tap
 * would decide about somebody else. New ones come after the last that waits.
 */
export const keepPlaces =
  <T extends { id: string | null }>({ isWaiting, settle }: Kind<T>) =>
  (shown: T[], renewed: T[]): T[] => {
    const others = new Map(renewed.map((request) => [request.id, request]));
    const known = shown.map((request) => {
      const now = others.get(request.id) ?? settle(request);
      others.delete(request.id);
      return now;
    });
    const end = known.findLastIndex(isWaiting) + 1;
    return [...known.slice(0, end), ...others.values(), ...known.slice(end)];
  };
