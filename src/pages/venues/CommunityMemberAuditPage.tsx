/*
 * Lists the applications to a venue and keeps the decided ones in view. A fresh answer from the
 * server goes through `merge`, which marks the rows that have dropped out as settled instead of
 * losing them. The row component then shows the outcome for those and the review buttons for the
 * rest.
 */
import { HttpApi } from '../../api/http_api.ts';
import { CommunityUnReviewCountEvent } from '../../common/events.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { Access } from '../shared/circles/Access.tsx';
import { useVenue } from '../shared/circles/circles.ts';
import { keepPlaces } from '../shared/keep_places.ts';
import { type Application, ItemViewByCommunityMemberAudit } from './ItemViewByCommunityMemberAudit.tsx';

/** Who asks to be let into the venue. */
export default function CommunityMemberAuditPage({ extra: communityId }: { extra: number }) {
  const venue = useVenue(communityId);
  return (
    <KtScaffold appBar={<KtAppBar title="赛馆成员审核" />}>
      <Access circle={venue}>
        <Requests communityId={communityId} />
      </Access>
    </KtScaffold>
  );
}

function Requests({ communityId }: { communityId: number }) {
  return (
    <KtListView
      follows={CommunityUnReviewCountEvent}
      innerPaddingTop={10}
      query={(page, pageSize) => HttpApi.getCommunityMemberJoinApplicationList(communityId, page, pageSize)}
      merge={merge}
      itemBuilder={(application) => <ItemViewByCommunityMemberAudit application={application} />}
    />
  );
}

/** The server lists only those who wait. */
const merge = keepPlaces<Application>({
  isWaiting: ({ isSettled }) => !isSettled,
  // With 1, 2 and 3 on the screen and 3 and 4 in the new answer, 1 and 2 get this mark and keep
  // their places, and 4 follows at the end.
  settle: (application) => ({ ...application, isSettled: true }),
});
