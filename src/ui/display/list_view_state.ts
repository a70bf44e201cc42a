import type { View } from '../../common/view.ts';
import { Holder } from '../../state/holder.ts';

export type Listing<T> = {
  /** Fetches one page. */
  query: (pageKey: number, pageSize: number) => Promise<T[]>;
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
  private items: T[] | null = null;
  private pageCount = 0;
  private isComplete = false;
  private isAsking = false;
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
    this.isComplete = false;
    this.isAsking = false;
    this.notify();
    // By then the page has been drawn with what it has just changed, as the word it searches for.
    queueMicrotask(this.loadNextPage);
    this.options().onRefresh?.();
  }

  /** For the view, whenever it nears the end. Each page is asked for once; a failure ends the listing. */
  loadNextPage = async (): Promise<void> => {
    if (this.isAsking || this.isComplete) return;
    this.isAsking = true;
    const { listing } = this;
    const { query, pageNo, pageSize, autoPageLoad, onError } = this.options();
    const isWanted = () => listing === this.listing && this.view.mounted;
    let page: T[] = [];
    try {
      page = await query(pageNo + this.pageCount, pageSize);
    } catch (error) {
      if (isWanted()) onError(error);
    }
    if (!isWanted()) return;
    this.isAsking = false;
    this.pageCount++;
    this.isComplete = !autoPageLoad || page.length < pageSize;
    this.items = [...(this.items ?? []), ...page];
    this.notify();
  };
}

/** An item of a list whose rows can be ticked: the row sets the mark, the page reads it from `itemList`. */
export type KtListViewCheckData<T> = { isChecked: boolean; data: T };
