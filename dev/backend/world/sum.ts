/**
 * Adds up what value returns for the items; none gives 0.
 */
export const sum = <T>(items: readonly T[], value: (item: T) => number) =>
  items.reduce((total, item) => total + value(item), 0);
