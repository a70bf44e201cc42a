/*
 * Gathers the management actions of a venue behind the access check for managers. Some cells only
 * lead on to other pages, while disbanding the venue and leaving its zone are done here. Both go
 * through `openQuestion`, so an answer is refused if the user's rights have gone in the meantime.
 * `zoneOf` decides both whether the cell for leaving is shown and whether the answer still holds,
 * so the two agree on which zone counts.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchLevel, ZoneStanding } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { AskDialog } from '../../ui/dialogs/AskDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { Access, lossOfAccess } from '../shared/circles/Access.tsx';
import { useVenue } from '../shared/circles/circles.ts';
import { ManageCell } from '../shared/circles/ManageCell.tsx';

/** All that the managers of a venue can do. What only its creator may, the server decides. */
export default function CommunityManagePage({ extra: communityId }: { extra: number }) {
  const venue = useVenue(communityId);
  return (
    <KtScaffold appBar={<KtAppBar title="赛馆管理" />}>
      <Access circle={venue}>
        <Actions venue={venue} />
      </Access>
    </KtScaffold>
  );
}

function Actions({ venue }: { venue: CommunityDetailsProvider }) {
  const { id, reviewCount } = venue;
  const disband = () =>
    openQuestion(
      async () => lossOfAccess(venue),
      (answer) =>
        AskDialog.show({
          title: '解散赛馆',
          question: '确定要解散该赛馆吗？',
          warning: '解散后将删除并关闭整个赛馆，请谨慎操作！',
          // The callback gets the dialog itself, because it has to know after the request whether
          // the dialog is still there. If it is gone, the user stays where they are. A failed
          // request skips the toast and the navigation.
          onConfirm: (dialog) =>
            answer(async () => {
              await HttpApi.disbandCommunity(id);
              KtToast.showToast('赛馆已解散');
              if (dialog.mounted) KtRouter.backToMainPage();
            }),
        }),
    );
  // The zone's id is fixed at the tap and compared with the present one at the answer. If the
  // venue moves from zone 1001 to 1002 while the question is open, confirming brings the refusal
  // and neither zone is left.
  const leaveZone = (unionId: number) =>
    openQuestion(
      async () => lossOfAccess(venue) ?? (zoneOf(venue) === unionId ? undefined : '该赛馆已不在此赛区'),
      (answer) =>
        AskDialog.show({
          title: '退出赛区',
          question: '确定要退出赛区吗？',
          onConfirm: () =>
            answer(async () => {
              await HttpApi.quitUnion(unionId, id);
              KtToast.showToast('已退出赛区');
            }),
        }),
    );
  // Null for a venue without a zone and for one whose application still waits. An id of 0 becomes
  // null as well, which React leaves out, whereas a bare 0 would be printed below the cells.
  const zone = zoneOf(venue);
  return (
    <>
      <ManageCell title="赛馆资料" onTap={() => void KtRouter.goSubmitCreateCommunityPage(id)} />
      <ManageCell title="赛馆成员管理" onTap={() => void KtRouter.goCommunityManageMemberPage(id)} />
      <ManageCell title="赛馆成员审核" badge={reviewCount} onTap={() => void KtRouter.goCommunityMemberAuditPage(id)} />
      <ManageCell title="赛馆赛事管理" onTap={() => KtRouter.goMatchManagePage(id, MatchLevel.community)} />
      <ManageCell title="二维码名片" onTap={() => void KtRouter.goCommunityBusinessCardPage(id)} />
      <ManageCell title="解散赛馆" onTap={disband} />
      {zone && <ManageCell title="退出赛区" onTap={() => leaveZone(zone)} />}
    </>
  );
}

/** The one that it belongs to. While it asks to join one, that is named, too. */
const zoneOf = ({ unionId, memberStatus }: CommunityDetailsProvider) =>
  memberStatus === ZoneStanding.applied ? null : unionId || null;
