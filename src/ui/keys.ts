const keys = new WeakMap<object, number>();
let last = 0;

/**
 * The `key` of a row that shows a record. It goes with the record and not with its place: a row keeps what it holds when
 * others are taken out. What comes anew through `keepKnown` keeps its row, too, or a tap under way would be lost with it.
 */
export function keyOf(record: object): number {
  const key = keys.get(record) ?? ++last;
  keys.set(record, key);
  return key;
}

/**
 * An answer that came again, made of what is known wherever nothing has changed: a record that says the same stays the same
 * object, and one that has changed has the key of the known one. The known answer itself comes back when nothing is new.
 */
export function keepKnown<T>(known: T | undefined, answer: T): T {
  if (known === undefined) return answer;
  if (textOf(known) === textOf(answer)) return known;
  if (Array.isArray(known) && Array.isArray(answer)) return keepKnownItems(known, answer) as T;
  if (!isRecord(known) || !isRecord(answer)) return answer;
  keys.set(answer, keyOf(known));
  const lists = Object.entries(answer).filter(([name, value]) => Array.isArray(value) && Array.isArray(known[name]));
  return Object.assign(answer, Object.fromEntries(lists.map(([name, list]) => [name, keepKnown(known[name], list)])));
}

function keepKnownItems(known: unknown[], answer: unknown[]): unknown[] {
  const left = new Map(known.map((item) => [textOf(item), item]));
  const same = answer.map((item) => take(left, textOf(item)));
  const changed = new Map([...left.values()].map((item) => [idOf(item), item]));
  changed.delete(undefined);
  return answer.map((item, i) => same[i] ?? keepKnown(take(changed, idOf(item)), item));
}

/** No row stands for two. */
function take<K, T>(items: Map<K, T>, name: K): T | undefined {
  const item = items.get(name);
  items.delete(name);
  return item;
}

/** What an answer says, without how long something still takes: that differs each time and is no news. */
export const textOf = (answer: unknown): string =>
  JSON.stringify(answer, (key, value) => (/left?time$/.test(key) ? undefined : value));

/** What a record is about, whatever else it says by now: nothing if it doesn't tell. */
export const idOf = (record: unknown): unknown =>
  isRecord(record) ? record.id || record._id || record.team_id || record.teamid || record.uid || undefined : undefined;

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;
