/*
 * Lists the user's frequent teammates, with a button on top that leads to the page for adding one
 * and a slide on each row for deleting. The page never edits its rows itself: adding happens
 * elsewhere, deleting is only a request, and the list is fetched anew when a
 * TeammateManagementEvent comes.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { TeammateManagementEvent } from '../../common/events.ts';
import type { TeammateListItemData } from '../../models/users.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { AddPersonIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtSlidable } from '../../ui/display/KtSlidable.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { PlayerRow } from './PlayerRow.tsx';
import styles from './TeammateManagementPage.module.css';

/** With whom the user often plays. They are offered when a team is signed up for a match. */
export default function TeammateManagementPage() {
  // Empty until the list is mounted, hence the optional call where it is renewed.
  const list = useRef<KtListViewState<TeammateListItemData>>(null);
  // Renews the list as a whole instead of patching single rows, so what is shown is again what the
  // server answers.
  useKtEvent(TeammateManagementEvent, () => void list.current?.renew());
  return (
    <KtScaffold appBar={<KtAppBar title="参赛人管理" />}>
      <KtListView
        ref={list}
        query={HttpApi.getTeammateList}
        itemBuilder={(teammate) => <ItemViewByTeammateManagement teammate={teammate} />}
        outerTop={
          <div className={styles.bar}>
            <KtGestureDetector className={styles.add} onTap={() => void KtRouter.goAddTeammatePage()}>
              <AddPersonIcon size={14} color="var(--gold)" />
              <KtText fontSize="small">新增常用参赛人</KtText>
            </KtGestureDetector>
          </div>
        }
      />
    </KtScaffold>
  );
}

function ItemViewByTeammateManagement({ teammate }: { teammate: TeammateListItemData }) {
  const request = useUserRequest();
  const { teammate_user_id: uid } = teammate;
  const remove = () => {
    // A teammate without an id is still drawn, but a delete does nothing, as there is nothing to
    // name to the server. The check is against null, so an id of 0 would be sent.
    if (uid !== null) void request(() => HttpApi.delTeammate(uid));
  };
  return (
    <div className={styles.row}>
      <KtSlidable onDelete={remove}>
        <PlayerRow uid={uid} player={teammate} />
      </KtSlidable>
    </div>
  );
}
