/*
 * Lists the members of a venue with a checkbox each and turns the changed boxes into two requests,
 * one that dismisses administrators and one that appoints them. Ticks are kept apart from the
 * loaded members, as overrides by user id, and nothing is sent before the button is tapped. On
 * success the page closes; on failure it stays, and the list is renewed to show the roles that now
 * hold.
 */
import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { CommunityMemberEvent } from '../../common/events.ts';
import type { CommunityMemberData } from '../../models/venues.ts';
import { useView } from '../../navigation/hooks.ts';
import { ErrorCodeUtil } from '../../ui/dialogs/error_codes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtSearch } from '../../ui/forms/KtSearch.tsx';
import { Access } from '../shared/circles/Access.tsx';
import { CommunityMemberUserInfoLayout } from '../shared/circles/CommunityMemberUserInfoLayout.tsx';
import { useVenue } from '../shared/circles/circles.ts';

const { creator, administrator, member } = CircleRole;

/** Where the creator of a venue chooses its administrators among the members. */
export default function CommunityAddManagePage({ extra: communityId }: { extra: number }) {
  const view = useView();
  const request = useUserRequest();
  const list = useRef<KtListViewState<CommunityMemberData>>(null);
  const venue = useVenue(communityId);
  const isCreator = venue.role === creator;
  // Undefined until the first search. A search for an empty text counts as one too, so the hint
  // for an empty result appears from then on.
  const [keywords, setKeywords] = useState<string>();
  /** By user. Whoever isn't in here stays what they are. */
  const [choices, setChoices] = useState<ReadonlyMap<number | null, boolean>>(new Map());

  // An override of false must win over the role, which ?? allows: an administrator with the box
  // cleared gives false, not true.
  const isChosen = ({ user_id, role }: CommunityMemberData) => choices.get(user_id) ?? role === administrator;
  const search = (text: string) => {
    setKeywords(text);
    list.current?.refresh();
  };
  const confirm = async () => {
    // Covers the members that the list holds at this moment, not the whole venue.
    const members = list.current?.itemList ?? [];
    // Finds those whose box disagrees with their role. If administrator 5 is cleared and member 8
    // ticked, dismissed is [5] and appointed is [8]. A box that was changed and changed back puts
    // nobody in either list.
    const idsOf = (role: number, chosen: boolean) =>
      members.filter((one) => one.role === role && isChosen(one) === chosen).map(({ user_id }) => user_id ?? 0);
    const dismissed = idsOf(administrator, false);
    const appointed = idsOf(member, true);
    const isDone = await request(
      async () => {
        // Dismissals go first and are awaited, so if they fail nobody is appointed. An empty list
        // sends no request; with both empty the page simply closes.
        if (dismissed.length) await HttpApi.cancelCommunityAdmin(communityId, ...dismissed);
        if (appointed.length) await HttpApi.addCommunityAdmin(communityId, ...appointed);
        view.entry.close();
      },
      { onError: ErrorCodeUtil.handleErrorWithDialog },
    );
    // The first half may have gone well. What was chosen is still chosen.
    if (!isDone) void list.current?.renew();
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title="赛馆成员" />}
      bottomNavigationBar={isCreator && <KtFootButton text="确定" onTap={confirm} />}
    >
      <Access circle={venue} isAllowed={isCreator}>
        <KtListView
          ref={list}
          follows={CommunityMemberEvent}
          query={(page, pageSize) =>
            HttpApi.getCommunityMemberList(communityId, page, pageSize, { keywords: keywords ?? '' })
          }
          filter={({ role }) => role !== creator}
          onRefresh={() => setChoices(new Map())}
          outerTop={<KtSearch hint="请输入成员用户名或ID" margin="10px" onSearch={search} />}
          noItemsFoundWidget={<Nobody isSearched={keywords !== undefined} />}
          itemBuilder={(one) => (
            <CommunityMemberUserInfoLayout
              member={one}
              check={{
                isChecked: isChosen(one),
                // A new map is needed, as React compares by identity and wouldn't draw again for a
                // changed old one.
                onChanged: (isChecked) => setChoices(new Map(choices).set(one.user_id, isChecked)),
              }}
            />
          )}
        />
      </Access>
    </KtScaffold>
  );
}

/**
 * The hint that the person may not have joined makes sense after a search, not for a venue without
 * members.
 */
const Nobody = ({ isSearched }: { isSearched: boolean }) => (
  <div>
    {isSearched && (
      <KtText fontSize="small" color="var(--alert)" maxLines={2} textAlign="center">
        未查到任何信息，请确保该成员已加入此赛馆
      </KtText>
    )}
    <KtNoItemsFoundIndicator />
  </div>
);
