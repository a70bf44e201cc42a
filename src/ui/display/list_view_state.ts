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
  private items: T[] | null = null;
  /** The page to ask for next, or null after the last one. */
  private nextPage: number | null;
  private isAsking = false;
  /** Every refresh begins a new listing. What still arrives for an older one is dropped. */
  private listing = 0;

  constructor(
    private readonly view: View,
    private readonly options: () => Listing<T>,
  ) {
    super();
    this.nextPage = options().pageNo;
  }

  /** Null until the first page is there. Pages that change it go on where they were. */
  get itemList(): T[] | null {
    return this.items;
  }
  set itemList(items: T[]) {
    this.items = items;
    this.notify();
  }

  get hasMore(): boolean {
    return Boolean(this.items?.length) && this.nextPage !== null;
  }

  /** Begins again with the first page. */
  refresh(): void {
    const { pageNo, onRefresh } = this.options();
    this.listing++;
    this.items = null;
    this.nextPage = pageNo;
    this.isAsking = false;
    this.notify();
    void this.loadNextPage();
    onRefresh?.();
  }

  /** For the view, whenever it nears the end. Each page is asked for once; a failure ends the listing. */
  loadNextPage = async (): Promise<void> => {
    const { listing, nextPage } = this;
    if (this.isAsking || nextPage === null) return;
    this.isAsking = true;
    const { query, pageSize, autoPageLoad, onError } = this.options();
    const isWanted = () => listing === this.listing && this.view.mounted;
    let page: T[] = [];
    try {
      page = await query(nextPage, pageSize);
    } catch (error) {
      if (isWanted()) onError(error);
    }
    if (!isWanted()) return;
    this.isAsking = false;
    this.nextPage = autoPageLoad && page.length >= pageSize ? nextPage + 1 : null;
    this.itemList = [...(this.items ?? []), ...page];
  };
}

/** An item of a list whose rows can be ticked: the row sets the mark, the page reads it from `itemList`. */
export type KtListViewCheckData<T> = { isChecked: boolean; data: T };
