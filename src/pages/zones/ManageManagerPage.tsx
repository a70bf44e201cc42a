/*
 * Lists the people who run a zone, page by page, and lets its creator add or dismiss them. The
 * user's role in the zone, read from the shared zone state, decides both whether the button stands
 * at the foot and which rows can be deleted. Neither action touches the rows here: the list is
 * given UnionAdminListEvent to follow instead.
 */
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { UnionAdminListEvent } from '../../common/events.ts';
import type { UnionAdminItemData } from '../../models/zones.ts';
import type { UnionDetailsProvider } from '../../state/circles.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtSlidable } from '../../ui/display/KtSlidable.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { Access } from '../shared/circles/Access.tsx';
import { CommunityMemberUserInfoLayout } from '../shared/circles/CommunityMemberUserInfoLayout.tsx';
import { useZone } from '../shared/circles/circles.ts';
import { mayRemove } from '../shared/circles/roles.ts';
import { ApplyManageDialog } from './ApplyManageDialog.tsx';

/** Who runs a zone. Its creator invites others, and dismisses them. */
export default function ManageManagerPage({ extra: unionId }: { extra: number }) {
  const zone = useZone(unionId);
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛区管理员" />}
      bottomNavigationBar={
        zone.unionRole === CircleRole.creator && (
          <KtFootButton text="添加管理员" onTap={() => ApplyManageDialog.show(unionId)} />
        )
      }
    >
      <Access circle={zone}>
        <Managers zone={zone} />
      </Access>
    </KtScaffold>
  );
}

function Managers({ zone }: { zone: UnionDetailsProvider }) {
  return (
    <KtListView
      follows={UnionAdminListEvent}
      query={(page, pageSize) => HttpApi.getUnionAdminList(zone.id, page, pageSize)}
      itemBuilder={(manager) => <ItemViewByUnionManager {...{ zone, manager }} />}
    />
  );
}

function ItemViewByUnionManager({ zone, manager }: { zone: UnionDetailsProvider; manager: UnionAdminItemData }) {
  const request = useUserRequest();
  const { user_id, role, user_name: mnick, icon } = manager;
  // The request goes out only once the question is confirmed. A manager without a name is asked
  // about as “--”.
  const remove = () =>
    KtNoTitleDialog.show(
      `确定要撤除管理员“${mnick ?? '--'}”吗？`,
      () => void request(() => HttpApi.cancelUnionAdmin(zone.id, user_id ?? 0)),
    );
  // The user's role is weighed against that of the row, and without a handler the row offers no
  // deletion. In the tests role 1 gets it beside both managers of role 2 but not beside the
  // creator, and role 2 gets it nowhere. A null icon stays null, since String(null) would make it
  // the text "null".
  return (
    <KtSlidable onDelete={mayRemove(zone.unionRole, role) ? remove : undefined}>
      <CommunityMemberUserInfoLayout member={{ user_id, role, mnick, micon: icon === null ? null : String(icon) }} />
    </KtSlidable>
  );
}
