/*
 * Searches for a player and adds the one that is picked to the frequent teammates. Submitting the
 * search field stores a new `search` object, which is the key of the load, so the request runs and
 * its results become rows. Each row sends its own add request, and a successful one closes the
 * whole page.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import type { SearchTeammateData } from '../../models/users.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtSearch } from '../../ui/forms/KtSearch.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { TeammateAction } from '../shared/people/TeammateCard.tsx';
import styles from './AddTeammatePage.module.css';
import { PlayerRow } from './PlayerRow.tsx';

/** Finds a player by phone number or id, to be among the frequent teammates. */
export default function AddTeammatePage() {
  /** Each search is another one, also for the same text. */
  const [search, setSearch] = useState<{ keyword: string }>();
  // Before the first search no request is sent and the result is an empty list, so the page opens
  // with the same empty notice that a search without a match shows.
  const found = useLoaded(async () => (search ? HttpApi.searchTeammate(search.keyword) : []), {
    key: search,
    overlay: true,
    toast: true,
  });
  return (
    <KtScaffold appBar={<KtAppBar title="新增常用参赛人" />}>
      <div className={styles.page}>
        <KtSearch margin={0} hint="请输入参赛者手机号码或ID" onSearch={(keyword) => setSearch({ keyword })} />
        {found.data?.map((player) => (
          <ItemViewByAddTeammate key={player.id} player={player} />
        ))}
        {!found.data?.length && <KtNoItemsFoundIndicator />}
      </div>
    </KtScaffold>
  );
}

function ItemViewByAddTeammate({ player }: { player: SearchTeammateData }) {
  const view = useView();
  const request = useUserRequest();
  const { id } = player;
  const add = async () => {
    // A result without an id can't be added, so the tap does nothing.
    if (id === null) return;
    const isAdded = await request(() => HttpApi.addTeammate(id));
    // The row may be gone when the answer comes, for example after another search; then the page
    // is left alone. A falsy result keeps it open too, so the user can try again.
    if (isAdded && view.mounted) view.entry.close();
  };
  return (
    <PlayerRow uid={id} player={player}>
      <TeammateAction text="添加" onTap={add} />
    </PlayerRow>
  );
}
