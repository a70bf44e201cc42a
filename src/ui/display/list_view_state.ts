import { keepKnown, textOf } from '../../common/news.ts';
import type { View } from '../../common/view.ts';
import { Holder } from '../../state/holder.ts';

export type Listing<T> = {
  /** Fetches one page. `isWanted` tells whether its answer still counts, for what the page itself keeps of it. */
  query: (pageKey: number, pageSize: number, isWanted: () => boolean) => Promise<T[]>;
  filter?: (item: T) => boolean;
  /** What a list shows once all of it was renewed, made of the rows that stood there and those that came. */
  merge?: (shown: T[], renewed: T[]) => T[];
  pageNo: number;
  pageSize: number;
  autoPageLoad: boolean;
  onRefresh?: () => void;
  onError: (error: unknown) => void;
};

/** What a paged list holds. A page gets it as the `ref` of its `KtListView`, to refresh the list or to change its items. */
export class KtListViewState<T> extends Holder {
  /** Counts what the page has done to the items. It may have changed them in place. */
  edits = 0;
  /** A page is on its way. */
  isAsking = false;
  private items: T[] | null = null;
  private pageCount = 0;
  /** How many pages somebody has scrolled for. A renewal brings those, too, whose answer it has overtaken. */
  private wanted = 0;
  /** What the first page said when it last came. */
  private firstPage = '';
  private isComplete = false;
  private hasFailed = false;
  /** Every refresh begins a new listing. What still arrives for an older one is dropped. */
  private listing = 0;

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

  get hasMore(): boolean {
    return Boolean(this.items?.length) && !this.isComplete;
  }

  /** Begins again with the first page. */
  refresh(): void {
    this.listing++;
    this.items = null;
    this.pageCount = 0;
    this.wanted = 0;
    this.isComplete = false;
    this.isAsking = false;
    this.notify();
    // By then the page has been drawn with what it has just changed, as the word it searches for.
    queueMicrotask(this.loadNextPage);
    this.options().onRefresh?.();
  }

  /**
   * The same, but what is there stays until all of it has come anew, and so does the place that was scrolled to. Nobody
   * hears of a failure: it would seem to be that of what the user has just done.
   */
  renew(): Promise<void> {
    this.listing++;
    return this.load(0);
  }

  /** Renews what others have changed. As long as the first page says the same, that is one request, and nothing is touched. */
  look = async (): Promise<void> => {
    if (this.isAsking || !this.items) return;
    const { listing } = this;
    const { query, pageNo, pageSize } = this.options();
    const page = await query(pageNo, pageSize, () => false).catch(() => null);
    const isNews = page && textOf(page) !== this.firstPage;
    if (isNews && listing === this.listing && !this.isAsking && this.view.mounted) await this.renew();
  };

  /** Tries again what has failed. */
  recover = (): void => {
    if (this.hasFailed) void this.renew();
  };

  /** For the view, whenever it nears the end. Each page is asked for once; a failure ends the listing. */
  loadNextPage = async (): Promise<void> => {
    if (this.isComplete) return;
    this.wanted = this.pageCount + 1;
    if (this.isAsking) return;
    const answer = this.load(this.pageCount);
    this.notify();
    await answer;
  };

  /** Lists the pages from `first` on, as many as are wanted. They take the place of all that came after it. */
  private async load(first: number): Promise<void> {
    const { listing, isComplete } = this;
    const { query, filter = () => true, merge, pageNo, pageSize, autoPageLoad, onError } = this.options();
    const isWanted = () => listing === this.listing && this.view.mounted;
    const items: T[] = [];
    let next = first;
    this.isAsking = true;
    this.hasFailed = false;
    try {
      do {
        const page = await query(pageNo + next++, pageSize, isWanted);
        if (!isWanted()) return;
        if (next === 1) this.firstPage = textOf(page);
        items.push(...page.filter(filter));
        this.isComplete = !autoPageLoad || page.length < pageSize;
        // A page of which nothing is shown would not be scrolled to its end.
      } while (!this.isComplete && (next < this.wanted || items.length === 0));
      this.pageCount = next;
      const shown = this.items ?? [];
      const renewed = first > 0 ? items : keepKnown(shown, items);
      this.items = first > 0 ? [...shown, ...items] : (this.isComplete && merge?.(shown, renewed)) || renewed;
    } catch (error) {
      if (!isWanted()) return;
      const isRenewal = first === 0 && this.items !== null; // which leaves everything as it was
      if (!isRenewal) onError(error);
      this.items ??= [];
      this.isComplete = isRenewal ? isComplete : true;
      this.hasFailed = true;
    }
    this.isAsking = false;
    this.notify();
  }
}
