/**
 * Data that several pages share. A holder changes in place and says so; whoever shows it reads it anew, from the holder
 * and not from a copy. A holder names itself, so that `set` knows its fields: `class Cart extends Holder<Cart>`.
 */
export class Holder<Self = unknown> {
  private listeners = new Set<() => void>();
  /** Counts the changes, so that a view can tell whether it missed one. */
  version = 0;

  protected set(values: Partial<Self>): void {
    Object.assign(this, values);
    this.notify();
  }

  notify(): void {
    this.version++;
    for (const listener of [...this.listeners]) listener();
  }

  listen = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };
}

/**
 * The base of a holder with so many fields that they stand in a table of their own, with what they begin with:
 * `class Cart extends holderOf({ ...noGoods, ...noAddress })`.
 */
export const holderOf = <Fields extends object>(fields: Fields) =>
  class extends Holder<Fields> {
    constructor() {
      super();
      Object.assign(this, fields);
    }
  } as new () => Holder<Fields> & Fields;

type HolderClass<T extends Holder> = new () => T;
const holders = new Map<HolderClass<Holder>, Holder>();

/** The app's one instance of a holder, made when first read and kept for the whole run. */
export function read<T extends Holder>(holderClass: HolderClass<T>): T {
  let holder = holders.get(holderClass);
  if (!holder) {
    holder = new holderClass();
    holders.set(holderClass, holder);
  }
  return holder as T;
}
