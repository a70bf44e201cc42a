import { isValidElement, type ReactNode, type Ref, useEffect, useEffectEvent, useRef } from 'react';
import { Virtualizer, type VirtualizerHandle } from 'virtua';
import { KtNoItemsFoundIndicator } from './KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from './KtRefreshIndicator.tsx';
import type { KtRefreshIndicatorState } from './refresh_state.ts';

type Options<T> = {
  /** Nothing is shown until it is there. */
  dataList?: T[];
  itemBuilder: (item: T, index: number) => ReactNode;
  /** The indices on the screen, told when they have changed and the list has been still for a while. */
  onVisibleIndexesChanged?: (indexes: number[]) => void;
  debounceMilliseconds?: number;
  /** What it answers is awaited. */
  onRefresh: () => unknown;
  /** Scrolls with the list, below its last item. */
  innerPaddingBottom?: number;
  /** For pages that refresh from code: `refresh()`. */
  ref?: Ref<KtRefreshIndicatorState>;
};

/**
 * A list whose items the page loads itself, all at once, and perhaps anew for those that are seen; `KtListView` is the one
 * that loads page by page. A row stays with its place, so give what the builder returns a `key` of its own if it holds
 * anything or can be tapped.
 */
export function KtPaging<T>({
  dataList,
  itemBuilder,
  onVisibleIndexesChanged,
  debounceMilliseconds = 800,
  onRefresh,
  innerPaddingBottom,
  ref,
}: Options<T>) {
  const scroller = useRef<HTMLDivElement>(null);
  const rows = useRef<VirtualizerHandle>(null);
  const seen = useRef({ indexes: '', timer: undefined as ReturnType<typeof setTimeout> | undefined });
  const tell = useEffectEvent((indexes: number[]) => onVisibleIndexesChanged?.(indexes));

  const look = () => {
    const { current: list } = rows;
    // What takes the place of an empty list is seen for the first time.
    if (!list) seen.current.indexes = '';
    if (!list?.viewportSize) return;
    const first = list.findItemIndex(list.scrollOffset);
    const last = list.findItemIndex(list.scrollOffset + list.viewportSize - 1);
    const indexes = Array.from({ length: last - first + 1 }, (_, i) => first + i);
    if (seen.current.indexes === String(indexes)) return;
    seen.current.indexes = String(indexes);
    clearTimeout(seen.current.timer);
    seen.current.timer = setTimeout(() => tell(indexes), debounceMilliseconds);
  };
  useEffect(look);
  useEffect(() => () => clearTimeout(seen.current.timer), []);

  return (
    <KtRefreshIndicator ref={ref} scrollRef={scroller} onRefresh={onRefresh}>
      {dataList?.length ? (
        <div style={{ paddingBottom: innerPaddingBottom }}>
          <Virtualizer ref={rows} data={dataList} scrollRef={scroller} onScroll={look} onResize={look}>
            {(item, index) => {
              const row = itemBuilder(item, index);
              return <div key={(isValidElement(row) && row.key) || `place ${index}`}>{row}</div>;
            }}
          </Virtualizer>
        </div>
      ) : (
        dataList && <KtNoItemsFoundIndicator />
      )}
    </KtRefreshIndicator>
  );
}
