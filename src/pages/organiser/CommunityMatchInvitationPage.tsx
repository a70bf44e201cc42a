/*
 * Lets an organiser tick members in a paged, searchable list and sends one request that invites
 * them all. The ticks are not kept on the rows: `choices` holds only what was changed by hand, and
 * `isChosen` adds the default to it, both for the checkboxes and for the final request. A search
 * and a refresh each empty `choices`, so a selection lasts no longer than the list it was made in.
 * The page closes itself once the request has succeeded.
 */
import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { CommunityMemberEvent } from '../../common/events.ts';
import type { CommunityMemberData } from '../../models/venues.ts';
import { useView } from '../../navigation/hooks.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { CommunityMemberUserInfoLayout } from '../shared/circles/CommunityMemberUserInfoLayout.tsx';
import { InvitationHead } from './InvitationHead.tsx';

/** Members of a venue are asked to play in a match. Its administrators are ticked already. */
export default function CommunityMatchInvitationPage({ extra }: { extra: Extra<'/community-match-invitation-page'> }) {
  const { communityId, matchId } = extra;
  const view = useView();
  const request = useUserRequest();
  const list = useRef<KtListViewState<CommunityMemberData>>(null);
  const [keywords, setKeywords] = useState('');
  /** By user: what the organiser has ticked, or no longer wants. */
  const [choices, setChoices] = useState<ReadonlyMap<number | null, boolean>>(new Map());

  // The `??` matters: an administrator who was unticked has `false` in the map, and `||` would
  // tick them again. Without an entry the role decides, as `===` binds tighter than `??`.
  const isChosen = ({ user_id, role }: CommunityMemberData) =>
    choices.get(user_id) ?? role === CircleRole.administrator;
  const startAnew = () => setChoices(new Map());
  const search = (text: string) => {
    setKeywords(text);
    startAnew();
    list.current?.refresh();
  };
  const invite = () => {
    // Filters the list's items instead of reading `choices`, since administrators who are ticked
    // by default have no entry there.
    const chosen = list.current?.itemList?.filter(isChosen) ?? [];
    if (!chosen.length) return KtToast.showToast('请至少选中一项');
    void request(async () => {
      await HttpApi.inviteUser(matchId, ...chosen.map(({ user_id }) => user_id ?? 0));
      // The organiser may have left while the request ran. Then there is no page left to close.
      if (!view.mounted) return;
      KtToast.showToast('邀请成功');
      view.entry.close();
    });
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="邀请成员参赛" />}
      bottomNavigationBar={<KtFootButton text="确定邀请" onTap={invite} />}
    >
      <KtListView
        ref={list}
        follows={CommunityMemberEvent}
        query={(page, pageSize) => HttpApi.getCommunityMemberList(communityId, page, pageSize, { keywords })}
        onRefresh={startAnew}
        outerTop={<InvitationHead matchId={matchId} hint="请输入成员用户名或ID" onSearch={search} />}
        itemBuilder={(member) => (
          <CommunityMemberUserInfoLayout
            member={member}
            check={{
              isChecked: isChosen(member),
              // Copies the map, because React compares state by identity and would not render
              // again for the same map with a changed entry.
              onChanged: (isChecked) => setChoices(new Map(choices).set(member.user_id, isChecked)),
            }}
          />
        )}
      />
    </KtScaffold>
  );
}
