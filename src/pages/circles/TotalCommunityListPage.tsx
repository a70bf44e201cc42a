import { useRef } from 'react';
import { CommunityListEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import lists from '../shared/lists.module.css';
import { getVenues, ItemViewByCommunityList, type ListedVenue } from './CommunityList.tsx';

/** All venues of the user. */
export default function TotalCommunityListPage() {
  const list = useRef<KtListViewState<ListedVenue>>(null);
  useKtEvent(CommunityListEvent, () => void list.current?.renew());
  return (
    <KtScaffold appBar={<KtAppBar title="我的赛馆" />}>
      <div className={lists.content}>
        <KtListView
          ref={list}
          query={getVenues}
          pageNo={0}
          pageSize={10}
          innerPaddingTop={10}
          itemBuilder={(venue) => <ItemViewByCommunityList venue={venue} />}
        />
      </div>
    </KtScaffold>
  );
}
