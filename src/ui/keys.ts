const keys = new WeakMap<object, number>();
let last = 0;

/**
 * The `key` of a row that shows a record. It goes with the record and not with its id: a row keeps what it holds when
 * others are taken out, and one that has changed begins again, without the marks and switches of before.
 */
export function keyOf(record: object): number {
  const key = keys.get(record) ?? ++last;
  keys.set(record, key);
  return key;
}
