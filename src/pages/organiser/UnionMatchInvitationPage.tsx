/*
 * Lists the venues that belong to a zone and leads from each to the page where its members are
 * ticked and invited, passing the same match on. No invitation is sent from here. The request
 * takes neither a page nor keywords, so all venues arrive at once, automatic paging is off and the
 * search is done on this side by `isMeant`.
 */
import { useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { SubCommunityListEvent } from '../../common/events.ts';
import type { CommunityListItemData } from '../../models/venues.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { CommunityShowItemLayout } from '../shared/circles/CommunityShowItemLayout.tsx';
import { InvitationHead } from './InvitationHead.tsx';
import styles from './UnionMatchInvitationPage.module.css';

/** The venues of a zone, each with the way to its members: they are asked to play in a match of the zone. */
export default function UnionMatchInvitationPage({ extra }: { extra: Extra<'/union-match-invitation-page'> }) {
  const { unionId, matchId } = extra;
  const list = useRef<KtListViewState<CommunityListItemData>>(null);
  const [keywords, setKeywords] = useState('');

  // Finds a venue by part of its name or of its id: "12" fits the id 312 as well as 12. The empty
  // text at the start is included in every string, so nothing is left out before a search. A venue
  // without a title can still be found by its id. Upper and lower case count as different.
  const isMeant = ({ title, _id }: CommunityListItemData) =>
    title?.includes(keywords) || String(_id).includes(keywords);
  return (
    <KtScaffold appBar={<KtAppBar title="邀请成员参赛" />}>
      <KtListView
        ref={list}
        follows={SubCommunityListEvent}
        query={async () => (await HttpApi.getUnionMemberList(unionId)).filter(isMeant)}
        autoPageLoad={false}
        outerTop={
          <InvitationHead
            matchId={matchId}
            hint="请输入赛馆名或ID"
            onSearch={(text) => {
              setKeywords(text);
              // The filter is applied inside `query`, not to the rows already shown, so the list
              // has to be asked again for new keywords to count.
              list.current?.refresh();
            }}
          />
        }
        itemBuilder={({ _id: id, title, image, background, member_count }) => (
          <div className={styles.venue}>
            <CommunityShowItemLayout
              {...{ image, background, id }}
              title={title ?? '--'}
              memberCount={member_count}
              suffix={
                <KtButton
                  text="邀请成员"
                  textSize={11.33}
                  width={76}
                  height={26}
                  onTap={() => void KtRouter.goCommunityMatchInvitationPage(id ?? 0, matchId)}
                />
              }
            />
          </div>
        )}
      />
    </KtScaffold>
  );
}
