/*
 * Edits an existing venue through the shared layout, which gets the venue's state, a way to load
 * the details anew, and a way to send the fields under the venue's id.
 */
import { HttpApi } from '../../api/http_api.ts';
import { useVenue } from '../shared/circles/circles.ts';
import { EditDataLayout } from '../shared/circles/EditDataLayout.tsx';
import { venueFields } from '../shared/circles/edit_data.ts';

export default function SubmitEditCommunityPage({ extra: communityId }: { extra: number }) {
  return (
    <EditDataLayout
      kind="赛馆"
      circle={useVenue(communityId)}
      load={() => HttpApi.getCommunityDetail(communityId)}
      send={(venue) => HttpApi.editCommunity({ community_id: communityId, ...venueFields(venue) })}
    />
  );
}
