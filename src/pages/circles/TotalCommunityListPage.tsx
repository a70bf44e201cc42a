/*
 * Shows the user's venues page by page, ten at a time from page 0. Loader and row are those of the
 * folded list, so a venue looks the same in both places. The list is tied to `CommunityListEvent`,
 * the event that also reloads the folded one.
 */
import { CommunityListEvent } from '../../common/events.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import lists from '../shared/lists.module.css';
import { getVenues, ItemViewByCommunityList } from './CommunityList.tsx';

/** All venues of the user. */
export default function TotalCommunityListPage() {
  return (
    <KtScaffold appBar={<KtAppBar title="我的赛馆" />}>
      <div className={lists.content}>
        <KtListView
          follows={CommunityListEvent}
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
