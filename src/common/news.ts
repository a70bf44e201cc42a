/**
 * An answer that came again, made of what is known wherever nothing has changed: a record that stays the same object keeps its
 * row, and the tap on it. The known answer itself comes back when nothing is new.
 */
export function keepKnown<T>(known: T | undefined, answer: T): T {
  if (known === undefined) return answer;
  if (!Array.isArray(known) || !Array.isArray(answer)) return textOf(known) === textOf(answer) ? known : answer;
  const left = new Map(known.map((item) => [textOf(item), item]));
  const items = answer.map((item) => {
    const text = textOf(item);
    const same = left.get(text) ?? item;
    left.delete(text); // no row stands for two
    return same;
  });
  const isSame = items.length === known.length && items.every((item, i) => item === known[i]);
  return isSame ? known : (items as T);
}

/** What an answer says, without how long something still takes: that differs each time and is no news. */
export const textOf = (answer: unknown): string =>
  JSON.stringify(answer, (key, value) => (/left?time$/.test(key) ? undefined : value));
