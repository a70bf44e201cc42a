import type { View } from '../../common/view.ts';
import { Holder } from '../../state/holder.ts';
import { idOf, keepKnown, textOf } from '../keys.ts';

export type Listing<T> = {
  /** Fetches one page. `isWanted` tells whether its answer still counts, for what the page itself keeps of it. */
  query: (pageKey: number, pageSize: number, isWanted: () => boolean) => Promise<T[]>;
  filter?: (item: T) => boolean;
  /**
   * What a list shows once it was renewed, made of the rows that stood there and those that came. Of a row that didn't come,
   * `isGone` tells whether the server has none such any more: it may only have slipped beyond what was asked for.
   */
  merge?: (shown: T[], renewed: T[], isGone: (row: T) => boolean) => T[];
  pageNo: number;
  pageSize: number;
  autoPageLoad: boolean;
  /** Others change it all the time. */
  isFollowed?: boolean;
  /** What comes by itself waits for this before it moves any row. */
  whenStill?: () => Promise<void>;
  onRefresh?: () => void;
  onError: (error: unknown) => void;
};

/** What a paged list holds. A page gets it as the `ref` of its `KtListView`, to refresh the list or to change its items. */
export class KtListViewState<T> extends Holder {
  /** Counts what the page has done to the items. It may have changed them in place. */
  edits = 0;
  /** A page is on its way. */
  isAsking = false;
  /** How often in a row a page, or what has changed, couldn't be had. */
  failures = 0;
  /** Rows that are out of sight may be old. */
  hasNews = false;
  private items: T[] | null = null;
  /** What came last, in the order of the server, and what each of its pages said. */
  private listed: T[] = [];
  private pages: string[] = [];
  /** How many pages somebody has scrolled for. A renewal brings those, too, whose answer it has overtaken. */
  private wanted = 0;
  private isComplete = false;
  /** Every refresh begins a new listing. What still arrives for an older one is dropped. */
  private listing = 0;
  /** What is on its way, with all that follows it. */
  private loading = Promise.resolve();
  /** It may be old when it comes. */
  private isOvertaken = false;
  /** What was taken out since the last renewal began, by `idOf`. */
  private gone = new Set<unknown>();

  constructor(
    private readonly view: View,
    private readonly options: () => Listing<T>,
  ) {
    super();
  }

  /** Null until the first page is there. Pages that change it go on where they were. */
  get itemList(): T[] | null {
    return this.items;
  }
  set itemList(items: T[]) {
    this.edits++;
    this.items = items;
    this.notify();
  }

  get isBehind(): boolean {
    return this.failures > 0;
  }

  get hasMore(): boolean {
    return Boolean(this.items?.length) && !this.isComplete;
  }

  /** Begins again with the first page. */
  refresh(): void {
    this.listing++;
    this.items = null;
    this.pages = [];
    this.wanted = 0;
    this.isComplete = false;
    this.isAsking = false;
    this.isOvertaken = false;
    this.failures = 0;
    this.notify();
    // By then the page has been drawn with what it has just changed, as the word it searches for.
    queueMicrotask(this.loadNextPage);
    this.options().onRefresh?.();
  }

  /**
   * The same, but what is there stays until all of it has come anew, and so does the place that was scrolled to. Nobody
   * hears of a failure: it would seem to be that of what the user has just done. It changes nothing, and `look` tries again.
   * What is on its way comes first: a long list would never come anew if each bit of news began it again.
   */
  renew(): Promise<void> {
    this.isOvertaken = this.isAsking;
    return this.isAsking ? this.loading : this.load(0);
  }

  /**
   * Renews what others have changed. Whoever comes or goes moves all rows below, so the pages of those in sight tell: as
   * long as they say the same, nothing is touched.
   */
  look = async (firstRow = 0, lastRow = firstRow): Promise<void> => {
    if (!this.items) return;
    const { pageSize } = this.options();
    const pageOf = (row: number) => Math.min(Math.max(0, Math.floor(row / pageSize)), this.pages.length - 1);
    if (this.isBehind || this.pages.length === 0) await this.renew();
    else await this.compare(pageOf(firstRow - 1), pageOf(lastRow + 1));
  };

  /** Others have changed something. Rows that nobody sees now are compared when somebody scrolls to them. */
  hear(...rowsInSight: [first: number, last: number]): Promise<void> {
    this.hasNews = true;
    return this.items ? this.look(...rowsInSight) : this.renew();
  }

  private async compare(first: number, last: number): Promise<void> {
    const { listing } = this;
    const { query, pageNo, pageSize } = this.options();
    const pages: T[][] = [];
    for (let number = first; number <= last; number++) {
      const page = await query(pageNo + number, pageSize, () => false).catch(() => null);
      if (listing !== this.listing || !this.view.mounted) return;
      if (!page) {
        this.failures++;
        this.notify();
        break;
      }
      pages.push(page);
    }
    const texts = pages.map(textOf);
    if (texts.every((text, i) => text === this.pages[first + i])) return;
    this.pages.splice(first, texts.length, ...texts);
    const renewal = this.renew();
    const isWhole = pages.at(-1)!.length < pageSize;
    const listed = this.listed.slice(first * pageSize, (first + pages.length) * pageSize);
    await this.takeOut(missingIn(pages.flat(), listed, { isStart: first === 0, isWhole }));
    await renewal;
  }

  /** At once: it takes a while until all of a long list has come. Rows that keep their places wait for that. */
  private async takeOut(ids: unknown[]): Promise<void> {
    const { gone } = this;
    const { merge, whenStill } = this.options();
    if (merge || ids.length === 0) return;
    for (const id of ids) gone.add(id);
    await whenStill?.();
    if (gone !== this.gone || !this.items) return;
    this.items = this.items.filter((row) => !gone.has(idOf(row)));
    this.notify();
  }

  /** Tries again what has failed. */
  recover = (): void => {
    if (this.isBehind) void this.renew();
  };

  /** For the view, whenever it nears the end. Each page is asked for once; a failure ends the listing. */
  loadNextPage = async (): Promise<void> => {
    if (this.isComplete) return;
    const next = this.pages.length;
    this.wanted = next + 1;
    if (this.isAsking) return;
    const answer = this.load(next);
    this.notify();
    await answer;
    // Since the page before it came, its rows may have moved up, and the first of the next one with them.
    if (next > 0 && this.options().isFollowed && !this.isAsking) await this.compare(next - 1, next - 1);
  };

  /** Lists the pages from `first` on, as many as are wanted. They take the place of all that came after it. */
  private load(first: number): Promise<void> {
    if (first === 0) {
      this.hasNews = false;
      this.gone = new Set();
    }
    this.loading = this.fetch(first);
    return this.loading;
  }

  private async fetch(first: number): Promise<void> {
    const { listing, gone, edits } = this;
    const { query, filter = () => true, merge, pageNo, pageSize, autoPageLoad, whenStill, onError } = this.options();
    const isWanted = () => listing === this.listing && this.view.mounted;
    const isRenewal = first === 0 && this.items !== null;
    const pages = this.pages.slice(0, first);
    const items: T[] = [];
    let isWhole = false;
    this.isAsking = true;
    try {
      do {
        const page = await query(pageNo + pages.length, pageSize, isWanted);
        if (!isWanted()) return;
        pages.push(textOf(page));
        items.push(...newTo(first > 0 ? [...this.items!, ...items] : items, page.filter(filter)));
        isWhole = page.length < pageSize || pages.at(-1) === pages.at(-2); // some answer their last page again
        // A page of which nothing is shown would not be scrolled to its end.
      } while (!isWhole && autoPageLoad && (pages.length < this.wanted || items.length === 0));
      if (isRenewal) await whenStill?.();
      if (!isWanted()) return;
      // What the user has changed meanwhile may not be known in it.
      if (isRenewal && edits !== this.edits) return await this.fetch(0);
      if (first > 0) {
        this.items = [...this.items!, ...items];
        this.listed = [...this.listed, ...items];
      } else {
        const shown = this.items ?? [];
        const renewed = keepKnown(shown, this.isOvertaken ? items.filter((row) => !gone.has(idOf(row))) : items);
        this.items = isRenewal && merge ? merge(shown, renewed, leftOut(this.listed, renewed, isWhole)) : renewed;
        this.listed = renewed;
        this.failures = 0;
      }
      this.pages = pages;
      this.isComplete = !autoPageLoad || isWhole;
    } catch (error) {
      if (!isWanted()) return;
      this.failures++;
      this.isOvertaken = false; // it is tried again anyway, but not at once
      if (!isRenewal) {
        onError(error);
        this.items ??= [];
        this.isComplete = true;
      }
    }
    this.isAsking = false;
    this.notify();
    if (this.isOvertaken) await this.renew();
    // Somebody has scrolled on meanwhile.
    else if (!this.isComplete && this.wanted > this.pages.length) await this.load(this.pages.length);
  }
}

/** Rows slip to the next page when others come before them. A match that was held again is another row with the same id. */
function newTo<T>(known: T[], page: T[]): T[] {
  const nameOf = (row: T) => idOf(row) && `${idOf(row)} ${(row as { start_time?: number }).start_time}`;
  const names = new Set(known.map(nameOf));
  names.delete(undefined);
  return page.filter((row) => !names.has(nameOf(row)));
}

/**
 * Tells which rows an answer would hold if the server still had them: all, or, if there are more to come, those that stood
 * before one that came again as it was.
 */
function leftOut<T>(listed: T[], answer: T[], isWhole: boolean): (row: T) => boolean {
  const came = new Set(answer);
  const last = listed.findLastIndex((row) => came.has(row));
  const stoodBefore = new Set(listed.slice(0, Math.max(0, last)));
  return (row) => !came.has(row) && (isWhole || stoodBefore.has(row));
}

/**
 * What an answer for a part of the list leaves out, though it tells of rows before and after. At the ends of that part, rows
 * may only have moved on.
 */
function missingIn<T>(answer: T[], listed: T[], { isStart, isWhole }: { isStart: boolean; isWhole: boolean }) {
  const ids = new Set(answer.map(idOf));
  const came = listed.map((row) => ids.has(idOf(row)));
  const first = isStart ? 0 : came.indexOf(true);
  const end = isWhole ? listed.length : came.lastIndexOf(true);
  return listed.filter((_, i) => !came[i] && first >= 0 && i >= first && i < end).map(idOf);
}
