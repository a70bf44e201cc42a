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
    return () => {
      this.listeners.delete(listener);
      if (!this.isShown) this.onUnseen();
    };
  };

  /** Whether anything follows it, as what is on the screen does. */
  get isShown(): boolean {
    return this.listeners.size > 0;
  }

  protected onUnseen(): void {}
}

/**
 * The base of a holder with so many fields that they stand in a table of their own, with what they begin with:
 * `class Cart extends holderOf({ ...noGoods, ...noAddress })`. A second class may bring what holders of a kind share.
 */
export const holderOf = <Fields extends object, Base extends Holder = Holder>(
  fields: Fields,
  base = Holder as new () => Base,
) =>
  class extends (base as new () => Holder) {
    constructor() {
      super();
      Object.assign(this, fields);
    }
  } as unknown as new () => Holder<Fields> & Fields & Omit<Base, keyof Holder>;

export type HolderClass<T extends Holder, Id extends [] | [number]> = new (...id: Id) => T;
const holders = new Map<HolderClass<Holder, never>, Map<number | undefined, Holder>>();

/**
 * The app's one instance of a holder, made when first read and kept for the whole run. Of what several pages may show side
 * by side, each thing has an instance of its own: `read(CommunityDetailsProvider, 100001)`.
 */
export function read<T extends Holder, Id extends [] | [number]>(holderClass: HolderClass<T, Id>, ...id: Id): T {
  const instances = holders.get(holderClass) ?? new Map<number | undefined, Holder>();
  holders.set(holderClass, instances);
  const holder = instances.get(id[0]) ?? new holderClass(...id);
  instances.set(id[0], holder);
  return holder as T;
}

/** Lets go of all that `read` has made of a class whose things have an instance each. */
export const forget = (holderClass: HolderClass<Holder, [number]>): void => void holders.delete(holderClass);
