import { type RefObject, useRef } from 'react';
import { useVisibility } from '../../navigation/hooks.ts';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';

/** For the `ref` of a list that others change: what was out of sight is asked for anew when it comes back. */
export function useFreshList<T>(): RefObject<KtListViewState<T> | null> {
  const list = useRef<KtListViewState<T>>(null);
  const wasHidden = useRef(false);
  useVisibility({
    onHide() {
      wasHidden.current = true;
    },
    onShow() {
      if (wasHidden.current) void list.current?.renew();
    },
  });
  return list;
}
