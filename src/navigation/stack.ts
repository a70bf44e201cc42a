import type { View } from '../common/view.ts';
import { Holder } from '../state/holder.ts';

export type EntryKind = 'page' | 'dialog' | 'sheet' | 'popup';

/** How long each kind comes and goes, in milliseconds. */
const durations: Record<EntryKind, number> = { page: 500, dialog: 120, sheet: 250, popup: 150 };

/** What can happen to the view inside an entry, in the words of the page below or above. */
type EntryEvent = 'pushedNext' | 'poppedNext' | 'removed';

type Options = {
  kind: EntryKind;
  path?: string;
  extra?: unknown;
  /** A dialog, a sheet or a bubble: the element to draw. Pages are found by their path. */
  content?: unknown;
};

/** What a back press does before it closes an entry: true keeps that open. */
type BackGuard = {
  run: () => boolean;
  /** A finger may draw the page aside all the same, and the guard runs when it lets go. */
  canSwipe: boolean;
};

export class Entry implements View {
  readonly id = ++lastId;
  readonly kind: EntryKind;
  readonly path?: string;
  readonly extra: unknown;
  readonly content: unknown;
  /** Settles however the entry leaves: popped, replaced or returned past. */
  readonly result: Promise<unknown>;

  phase: 'entering' | 'here' | 'aside' | 'leaving' = 'entering';
  /** Replaced pages don't slide away, they wait until the new one lies over them. */
  replaced = false;
  /** The latest is asked first. */
  readonly backGuards: BackGuard[] = [];
  readonly listeners = new Set<(event: EntryEvent) => void>();

  private settle!: (value: unknown) => void;

  constructor(
    private readonly stack: Stack,
    { kind, path, extra, content }: Options,
  ) {
    this.kind = kind;
    this.path = path;
    this.extra = extra;
    this.content = content;
    this.result = new Promise((resolve) => {
      this.settle = resolve;
    });
  }

  get mounted(): boolean {
    return this.phase !== 'leaving';
  }

  get duration(): number {
    return durations[this.kind];
  }

  /** Closes this entry, wherever it lies in the stack, and nothing else. */
  close(value?: unknown): void {
    this.stack.remove(this, value);
  }

  /** Has `run` asked before a back press closes this entry. Returns how to stop that. */
  guardBack(run: () => boolean, { canSwipe = false } = {}): () => void {
    const guard = { run, canSwipe };
    this.backGuards.push(guard);
    this.stack.notify();
    return () => {
      this.backGuards.splice(this.backGuards.indexOf(guard), 1);
      this.stack.notify();
    };
  }

  /** For the stack: the entry has left, its caller goes on. */
  end(value: unknown): void {
    this.phase = 'leaving';
    this.settle(value);
    this.tell('removed');
  }

  tell(event: EntryEvent): void {
    for (const listener of [...this.listeners]) listener(event);
  }
}

let lastId = 0;

/**
 * Everything that lies on the screen, bottom first: pages, and between them the dialogs, sheets and bubbles that belong
 * to them. What is covered stays alive.
 */
export class Stack extends Holder {
  /** What is open. */
  entries: Entry[] = [];
  /** What is drawn: also those that are just leaving. */
  drawn: Entry[] = [];

  get pages(): Entry[] {
    return this.entries.filter((entry) => entry.kind === 'page');
  }

  get topPage(): Entry | undefined {
    return this.pages.at(-1);
  }

  push(options: Options): Entry {
    if (options.kind === 'page') this.topPage?.tell('pushedNext');
    return this.add(options);
  }

  /** Puts a page in the place of the top one, which takes along what was opened on it. */
  replaceTopPage(options: Options): Entry {
    const replaced = this.entries.slice(this.entries.indexOf(this.topPage as Entry));
    this.entries = this.entries.filter((entry) => !replaced.includes(entry));
    for (const entry of replaced) {
      entry.replaced = true;
      this.leave(entry, undefined);
    }
    return this.add(options);
  }

  remove(entry: Entry, value?: unknown): void {
    if (!this.entries.includes(entry)) return;
    const wasTopPage = entry === this.topPage;
    this.entries = this.entries.filter((other) => other !== entry);
    this.leave(entry, value);
    if (wasTopPage) this.topPage?.tell('poppedNext');
    this.notify();
  }

  /** Closes what lies on top; the last page stays. */
  pop(value?: unknown): boolean {
    const top = this.entries.at(-1);
    if (!top || (top.kind === 'page' && this.pages.length === 1)) return false;
    this.remove(top, value);
    return true;
  }

  /** Takes the top page away with everything on it; the last page stays. */
  popPage(): boolean {
    const { topPage } = this;
    if (!topPage || this.pages.length === 1) return false;
    for (const entry of this.entries.slice(this.entries.indexOf(topPage)).reverse()) this.remove(entry);
    return true;
  }

  /** The back key, the arrow in a page's bar or a swipe. False: nothing is left to close, and the app may go. */
  back(): boolean {
    const guards = this.entries.at(-1)?.backGuards ?? [];
    return guards.toReversed().some((guard) => guard.run()) || this.pop();
  }

  isCovered(entry: Entry): boolean {
    const page = this.drawn.findLast((other) => other.kind === 'page' && other.phase === 'here');
    return page !== undefined && this.drawn.indexOf(entry) < this.drawn.indexOf(page);
  }

  /** A dialog or a sheet that lay over it is still to be seen. */
  isUnderClosing(entry: Entry): boolean {
    return this.drawn
      .slice(this.drawn.indexOf(entry) + 1)
      .some(({ kind, phase }) => phase === 'leaving' && (kind === 'dialog' || kind === 'sheet'));
  }

  /** Only the topmost entry can be touched. */
  isOnTop(entry: Entry): boolean {
    return entry === this.entries.at(-1);
  }

  private add(options: Options): Entry {
    const entry = new Entry(this, options);
    if (this.drawn.length === 0) entry.phase = 'here';
    else setTimeout(() => this.arrive(entry), entry.duration);
    this.entries.push(entry);
    this.drawn.push(entry);
    this.notify();
    return entry;
  }

  /** A finger draws the page aside: what lies below is seen until the page has come back to its place. */
  drawAside(entry: Entry): void {
    if (entry.phase !== 'here') return;
    entry.phase = 'aside';
    this.notify();
  }

  arrive(entry: Entry): void {
    if (!entry.mounted || entry.phase === 'here') return;
    entry.phase = 'here';
    this.notify();
  }

  private leave(entry: Entry, value: unknown): void {
    // Of several pages that leave together only the visible one is seen going.
    const hidden = this.drawn
      .slice(this.drawn.indexOf(entry) + 1)
      .some((other) => other.kind === 'page' && !other.replaced);
    entry.end(value);
    const drop = () => {
      this.drawn = this.drawn.filter((other) => other !== entry);
    };
    if (hidden) {
      drop();
      return;
    }
    setTimeout(
      () => {
        drop();
        this.notify();
      },
      entry.replaced ? durations.page : entry.duration,
    );
  }
}

export const stack = new Stack();
