/*
 * Shows the strip with the member count and the first faces, and opens the full list for those
 * with a role. The faces have a request of their own, which runs again when the count changes,
 * when `CommunityDetailEvent` fires and by polling. Whoever has no role is asked to join instead,
 * through the `join` that the page passes in.
 */
import { HttpApi } from '../../api/http_api.ts';
import { isYes } from '../../common/enums.ts';
import { CommunityDetailEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { usePolling } from '../../ui/usePolling.ts';
import styles from './CommunityMemberLayout.module.css';

/** How many belong to the venue, and the first of them. Only members may see the rest. */
export function CommunityMemberLayout({ venue, join }: { venue: CommunityDetailsProvider; join: () => void }) {
  const { id, role, applied, memberCount, maxMemberNumLimit } = venue;
  // The count is the key: going from 12 to 13 loads the faces again, while an unchanged 12 leaves
  // that to the event and the poll.
  const members = useLoaded(() => HttpApi.getCommunityMemberList(id, 1, 20), { key: memberCount, onlyNews: true });
  useKtEvent(CommunityDetailEvent, () => void members.load());
  // One may have come for another.
  usePolling((isStart) => void (isStart || members.load()), { isCalm: true });

  const askToJoin = () => {
    const message = '您暂时无法查看赛馆成员，请加入后重试！';
    // An applicant still has the visitor's role and gets the same dialog. Confirming then only
    // reminds them that the application waits, and no second one is sent.
    const onConfirm = () => (isYes(applied) ? KtToast.showToast('您申请加入该赛馆正在审批中') : join());
    KtCustomDialog.text(message, '请加入赛馆', { confirmText: '加入', onConfirm });
  };
  // Both role 0 and a role not yet known lead to the dialog.
  const open = () => (role ? void KtRouter.goCommunityManageMemberPage(id) : askToJoin());
  return (
    <KtGestureDetector className={styles.strip} onTap={open}>
      <KtText fontSize="small" color="var(--text-soft)">
        赛馆成员: {memberCount ?? 0}/
      </KtText>
      <KtText fontSize="small" color="var(--text-dim)">
        {maxMemberNumLimit ?? 0}
      </KtText>
      <span className={styles.faces}>
        {members.data?.map(({ user_id, micon }) => (
          <KtImage key={user_id} src={micon} avatarMode width={26} height={26} />
        ))}
      </span>
      <img src="assets/images/main/scene_module/back.png" alt="" height={12} />
    </KtGestureDetector>
  );
}
