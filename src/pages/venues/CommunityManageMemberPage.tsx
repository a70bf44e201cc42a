/*
 * Lists the members of a venue page by page and offers what the user's role allows: leaving,
 * removing somebody, or going on to appoint administrators. The venue state is taken once and
 * passed down, and its role is read again when a question is answered. Leaving and removing work
 * alike: `openQuestion` gets a check that returns a refusal or undefined, and the server call runs
 * only if the check finds nothing. `Access` guards the rows by role, so they vanish when
 * membership ends.
 */
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { CommunityMemberEvent } from '../../common/events.ts';
import type { CommunityMemberData } from '../../models/venues.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { LeaveIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtSlidable } from '../../ui/display/KtSlidable.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { Access, lossOfAccess } from '../shared/circles/Access.tsx';
import { CommunityMemberUserInfoLayout } from '../shared/circles/CommunityMemberUserInfoLayout.tsx';
import { useVenue } from '../shared/circles/circles.ts';
import { mayRemove } from '../shared/circles/roles.ts';
import styles from './CommunityManageMemberPage.module.css';

/** The members of a venue, for all who belong to it. */
export default function CommunityManageMemberPage({ extra: communityId }: { extra: number }) {
  const venue = useVenue(communityId);
  const { role } = venue;
  // The server may have changed it without a word to this phone.
  useFirstFrame(() => void venue.details.run(() => HttpApi.getCommunityDetail(communityId)));
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛馆成员" right={<LeaveButton venue={venue} />} />}
      bottomNavigationBar={
        role === CircleRole.creator && (
          <KtFootButton text="添加/删除管理员" onTap={() => void KtRouter.goCommunityAddManagePage(communityId)} />
        )
      }
    >
      <Access circle={venue} isAllowed={Boolean(role)}>
        <Members venue={venue} />
      </Access>
    </KtScaffold>
  );
}

/** The creator can't leave. */
function LeaveButton({ venue }: { venue: CommunityDetailsProvider }) {
  const { id, role } = venue;
  const view = useView();
  const request = useUserRequest();
  // The two roles are named instead of only ruling out the creator, so a visitor and a role still
  // unknown get no button either.
  if (role !== CircleRole.administrator && role !== CircleRole.member) return null;
  // The toast and the way back wait for the server, and a failed request throws past both. The
  // user may have left this page during the wait, and then they aren't pulled away from where they
  // are now.
  const leave = async () => {
    await HttpApi.quitCommunity(id);
    KtToast.showToast('已退出赛馆');
    if (view.mounted) KtRouter.backToMainPage();
  };
  // The second argument opens the check to plain members, as `Access` does above. Without it a
  // member with role 3 is refused, because the default asks for a manager.
  const ask = () =>
    openQuestion(
      async () => lossOfAccess(venue, Boolean(venue.role)),
      (answer) =>
        KtCustomDialog.text('确定要退出赛馆吗？', '退出赛馆', {
          confirmText: '确认',
          onConfirm: () => void request(() => answer(leave)),
        }),
    );
  return (
    <KtGestureDetector className={styles.leave} onTap={ask}>
      <LeaveIcon size={14} color="var(--text-dim)" />
      <KtText fontSize="small" color="var(--text-dim)">
        退出赛馆
      </KtText>
    </KtGestureDetector>
  );
}

/**
 * As a component of its own it mounts, and asks for members, only when `Access` renders it.
 */
function Members({ venue }: { venue: CommunityDetailsProvider }) {
  return (
    <KtListView
      follows={CommunityMemberEvent}
      query={(page, pageSize) => HttpApi.getCommunityMemberList(venue.id, page, pageSize)}
      itemBuilder={(member) => <ItemViewByCommunityMember {...{ venue, member }} />}
    />
  );
}

function ItemViewByCommunityMember({
  venue,
  member,
}: {
  venue: CommunityDetailsProvider;
  member: CommunityMemberData;
}) {
  const request = useUserRequest();
  const userId = member.user_id ?? 0;
  // The user's own rights come first, since they need no request. Only then is the server asked
  // whether the person still belongs to the venue, because a row may be older than the last
  // change.
  const news = async () =>
    lossOfAccess(venue) ?? ((await HttpApi.isCommunityMember(venue.id, userId)) ? undefined : '该用户已不是赛馆成员');
  const remove = () =>
    openQuestion(news, (answer) =>
      KtNoTitleDialog.show(
        `确定要删除成员“${member.mnick ?? '--'}”吗？`,
        () => void request(() => answer(() => HttpApi.removeCommunityMember(venue.id, userId))),
      ),
    );
  // Without `onDelete` a row offers no removal. The creator (1) can remove roles 2 and 3, an
  // administrator (2) only role 3, and a member (3) nobody.
  return (
    <KtSlidable onDelete={mayRemove(venue.role, member.role) ? remove : undefined}>
      <CommunityMemberUserInfoLayout member={member} marksSelf />
    </KtSlidable>
  );
}
