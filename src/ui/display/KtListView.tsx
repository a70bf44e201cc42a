import {
  memo,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { Virtualizer, type VirtualizerHandle } from 'virtua';
import { afterFrame } from '../../common/frames.ts';
import { logger } from '../../common/logger.ts';
import { useFirstFrame, useKtEvent, useView } from '../../navigation/hooks.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtDots } from '../feedback/KtDots.tsx';
import { Loading } from '../feedback/KtLoading.tsx';
import { toastFailure } from '../feedback/request.ts';
import { KtAnimationLoading } from '../media/KtAnimationLoading.tsx';
import { usePolling, useSecondTries } from '../usePolling.ts';
import { useSize } from '../useSize.ts';
import styles from './KtListView.module.css';
import { KtNoItemsFoundIndicator } from './KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from './KtRefreshIndicator.tsx';
import { KtListViewState, type Listing } from './list_view_state.ts';
import { keyOfRow, useSteadyRows, whenStill } from './useSteadyRows.ts';

type Options<T> = {
  /**
   * Fetches one page. One that is shorter than `pageSize` is the last. `isWanted` tells a page that keeps something of the
   * answer itself whether it still counts.
   */
  query: Listing<T>['query'];
  itemBuilder: (item: T, index: number, isLast: boolean) => ReactNode;
  /** Which items are shown. Those left out still count for whether a page is the last. */
  filter?: (item: T) => boolean;
  /** For rows that mustn't move under a finger: puts a renewed list together with the one that stood there. */
  merge?: Listing<T>['merge'];
  /** The number of the first page; some lists of the server begin with 0. */
  pageNo?: number;
  pageSize?: number;
  /** Whether the list can be pulled down to refresh it. */
  autoRefresh?: boolean;
  /** False: the first page is the only one. */
  autoPageLoad?: boolean;
  showErrorToast?: boolean;
  noItemsFoundWidget?: ReactNode;
  /** Scrolls with the list, above its items. */
  innerTop?: ReactNode;
  innerPaddingTop?: number;
  /** Stays in place above the list. */
  outerTop?: ReactNode;
  hideOuterTopWhenDataNull?: boolean;
  /** What is shown while loading or empty takes its own height instead of what is left. */
  shrinkWrapFirstPageIndicators?: boolean;
  onRefresh?: () => void;
  /**
   * For what others change, too: the list comes anew at this event, if one is given, whenever the hall tells of
   * news, and once a minute.
   */
  follows?: true | Followed['event'];
  /** It comes anew whenever it comes into sight again: by then it may be old. */
  renewsOnReturn?: boolean;
  ref?: Ref<KtListViewState<T>>;
};

/**
 * A list that loads page by page as one scrolls, and anew when it is pulled down. It fills what its parent leaves it.
 *
 *     const list = useRef<KtListViewState<TeammateListItemData>>(null);
 *     <KtListView
 *       ref={list}
 *       query={HttpApi.getTeammateList}
 *       itemBuilder={(teammate) => <KtCell title={teammate.mnick ?? ''} />}
 *     />
 *
 * With `list.current` the page refreshes it, also to list something else once it has changed what its query asks for, or
 * takes a row out: `list.itemList = list.itemList.filter(…)`. It stays a list of few elements however long it gets, so what
 * a row must remember belongs into its item.
 */
export function KtListView<T>({
  itemBuilder,
  autoRefresh = true,
  showErrorToast = true,
  noItemsFoundWidget = <KtNoItemsFoundIndicator />,
  innerTop,
  innerPaddingTop,
  outerTop,
  hideOuterTopWhenDataNull = false,
  shrinkWrapFirstPageIndicators = false,
  follows,
  renewsOnReturn,
  ref,
  ...listing
}: Options<T>) {
  const view = useView();
  const onError = (error: unknown) => {
    logger.error('error: ', error);
    if (showErrorToast) toastFailure(error);
  };
  const isFollowed = follows !== undefined;
  const defaults = { pageNo: 1, pageSize: 20, autoPageLoad: true };
  const options = useEffectEvent(() => ({ ...defaults, ...listing, isFollowed, whenStill, onError }));
  const [list] = useState(() => new KtListViewState<T>(view, () => options()));
  useImperativeHandle(ref, () => list, [list]);
  useHolder(list);
  useFirstFrame(() => void list.loadNextPage());
  useSecondTries(list.failures, list.recover);

  const scroller = useRef<HTMLDivElement>(null);
  const [top, { height: topHeight }] = useSize();
  const rows = useRef<VirtualizerHandle>(null);
  useSteadyRows(list, rows, topHeight);
  const look = () => list.look(...rowsInSight(rows.current));
  const hear = () => list.hear(...rowsInSight(rows.current));
  usePolling(
    (isStart, isNews) => {
      if (isStart && renewsOnReturn && list.itemList) void list.renew();
      else if (isNews && isFollowed) void hear();
      else if (isFollowed || list.isBehind) void look();
    },
    { isCalm: true },
  );

  const { itemList } = list;
  const indicator = `${styles.indicator} ${shrinkWrapFirstPageIndicators ? '' : styles.filling}`;
  return (
    <div className={styles.list}>
      {follows && follows !== true && <Following event={follows} onEvent={() => void hear()} />}
      {!(hideOuterTopWhenDataNull && !itemList?.length) && outerTop}
      <KtRefreshIndicator scrollRef={scroller} onRefresh={autoRefresh ? () => list.refresh() : undefined}>
        <div ref={top} style={{ paddingTop: innerPaddingTop }}>
          {innerTop}
        </div>
        {!itemList && (
          <div key="loading" className={indicator}>
            <KtFirstPageProgressIndicator />
          </div>
        )}
        {itemList?.length === 0 && (
          <div key="empty" className={indicator}>
            {noItemsFoundWidget}
          </div>
        )}
        {itemList?.length ? (
          <div key="items" className={styles.items}>
            <Virtualizer
              ref={rows}
              data={itemList}
              scrollRef={scroller}
              startMargin={topHeight}
              onScrollEnd={() => list.hasNews && void look()}
            >
              {(item, index) => (
                <Row
                  key={keyOfRow(item, index)}
                  item={item}
                  index={index}
                  isLast={index === itemList.length - 1}
                  itemBuilder={itemBuilder as Builder}
                  edits={list.edits}
                  // Near the end the next page is asked for, so that it is there when one arrives.
                  onBuilt={index >= itemList.length - 3 ? list.loadNextPage : undefined}
                />
              )}
            </Virtualizer>
          </div>
        ) : null}
        {list.hasMore && list.isAsking && (
          <div className={styles.more}>
            <KtDots size={24} />
          </div>
        )}
      </KtRefreshIndicator>
    </div>
  );
}

type Followed = { event: abstract new (...values: never[]) => object; onEvent: () => void };

function Following({ event, onEvent }: Followed) {
  useKtEvent(event, onEvent);
  return null;
}

function rowsInSight(rows: VirtualizerHandle | null): [first: number, last: number] {
  if (!rows) return [0, 0];
  const { scrollOffset, viewportSize } = rows;
  return [rows.findItemIndex(scrollOffset), rows.findItemIndex(scrollOffset + viewportSize)];
}

type Builder = Options<unknown>['itemBuilder'];
type RowOptions = {
  item: unknown;
  index: number;
  isLast: boolean;
  itemBuilder: Builder;
  edits: number;
  onBuilt?: () => void;
};

/** Scrolling draws only rows that come into view, and an edit of the items all that are there. */
const Row = memo(function Row({ item, index, isLast, itemBuilder, onBuilt }: RowOptions) {
  // Rows that were drawn only to learn how high they are have gone by then.
  useEffect(() => onBuilt && afterFrame(onBuilt), [onBuilt]);
  return itemBuilder(item, index, isLast);
});

/** A first page that is there within half a second shows no animation, nor does one under the app's own. */
function KtFirstPageProgressIndicator() {
  const { state } = useHolder(Loading);
  const [show, setShow] = useState(false);
  useFirstFrame(() => {
    const timer = setTimeout(() => setShow(true), 500);
    return () => clearTimeout(timer);
  });
  return show && state === 'idle' && <KtAnimationLoading />;
}
