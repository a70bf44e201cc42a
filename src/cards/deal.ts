/** Both decks. The two small jokers share one value, and so do the big ones: whoever handles cards must bear that. */
export const fullDeck: readonly number[] = [0x00, 0x10].flatMap((deck) => [
  ...[1, 2, 3, 4].flatMap((suit) => Array.from({ length: 13 }, (_, i) => ((deck | suit) << 8) | (i + 2))),
  0x0101,
  0x010f,
]);

export function shuffled<T>(items: readonly T[], random = Math.random): T[] {
  const result = [...items];
  for (let i = result.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    [result[i], result[j]] = [result[j], result[i]];
  }
  return result;
}

/** Random numbers that repeat with their seed, so that a deal can be dealt again. */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}
