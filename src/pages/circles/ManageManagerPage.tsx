/*
 * Lists the managers of one zone page by page, and lets those with the right to it dismiss others
 * by sliding a row. The zone's state supplies the user's own role, which decides on the button for
 * adding managers and on what each row allows. Changes reach the list through an event and not
 * through the rows: the page listens for it and renews the list by its ref.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { UnionAdminListEvent } from '../../common/events.ts';
import type { UnionAdminItemData } from '../../models/zones.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { UnionDetailsProvider } from '../../state/circles.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtSlidable } from '../../ui/display/KtSlidable.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { useZone } from '../shared/circles.ts';
import { ApplyManageDialog } from './ApplyManageDialog.tsx';
import { CircleNumber } from './CircleNumber.tsx';
import { DetailButtons, DetailSingleButton } from './DetailButtons.tsx';
import styles from './ManageManagerPage.module.css';

/** Who runs a zone. Its creator invites others, and dismisses them. */
export default function ManageManagerPage({ extra: unionId }: { extra: number }) {
  const view = useView();
  const zone = useZone(unionId);
  // Null until the list is mounted, hence the `?.` in the handler below.
  const list = useRef<KtListViewState<UnionAdminItemData>>(null);
  useKtEvent(UnionAdminListEvent, () => void list.current?.renew());
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛区管理员" />}
      bottomNavigationBar={
        zone.unionRole === CircleRole.creator && (
          <DetailButtons>
            <DetailSingleButton text="添加管理员" onTap={() => ApplyManageDialog.show(view, unionId)} />
          </DetailButtons>
        )
      }
    >
      <KtListView
        ref={list}
        query={(page, pageSize) => HttpApi.getUnionAdminList(unionId, page, pageSize)}
        itemBuilder={(manager) => <ItemViewByUnionManager {...{ manager, zone }} />}
      />
    </KtScaffold>
  );
}

/**
 * Sliding offers deletion just where `canRemove` agrees. A creator's row never does, and neither
 * does an administrator's row when the user is an administrator too; a creator looking at an
 * administrator gets past both of these checks. Deletion asks for confirmation first, and a tap on
 * the row opens the person's page instead.
 */
function ItemViewByUnionManager({ manager, zone }: { manager: UnionAdminItemData; zone: UnionDetailsProvider }) {
  const view = useView();
  const request = useUserRequest();
  // Used for the request, the tap and the number shown, so that all three speak of the same
  // person.
  const userId = manager.user_id ?? 0;
  // Runs after the dialog is confirmed. It leaves the list alone; the page above renews that on a
  // `UnionAdminListEvent`.
  const remove = () => void request(() => HttpApi.cancelUnionAdmin(zone.id, userId));
  return (
    <KtSlidable
      onDelete={
        canRemove(zone.unionRole, manager.role)
          ? () => KtNoTitleDialog.show(view, '确定要撤除此管理员吗？', remove)
          : undefined
      }
    >
      <KtGestureDetector className={styles.manager} onTap={() => void KtRouter.goPersonRankDetailPage(view, userId)}>
        <KtImage
          src={manager.icon === null ? null : String(manager.icon)}
          avatarMode
          width={40}
          height={40}
          borderWidth={1}
          borderColor="#5a626b"
        />
        <span className={styles.words}>
          <KtText>{manager.user_name ?? '--'}</KtText>
          <span className={styles.line}>
            <CircleNumber id={userId} />
            <KtText color="var(--text-soft)" fontSize="small">
              {CircleRole.getName(manager.role)}
            </KtText>
          </span>
        </span>
      </KtGestureDetector>
    </KtSlidable>
  );
}

/** Nobody dismisses the creator, and an administrator no other one. */
const canRemove = (ownRole: number | null, role: number | null) =>
  CircleRole.isManager(ownRole) &&
  role !== CircleRole.creator &&
  !(ownRole === CircleRole.administrator && role === CircleRole.administrator);
