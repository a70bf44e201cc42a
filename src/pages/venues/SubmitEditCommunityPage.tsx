import { HttpApi } from '../../api/http_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { useVenue } from '../shared/circles/circles.ts';
import { EditDataLayout } from '../shared/circles/EditDataLayout.tsx';
import { venueFields } from '../shared/circles/edit_data.ts';

export default function SubmitEditCommunityPage({ extra: communityId }: { extra: number }) {
  const view = useView();
  const request = useUserRequest();
  return (
    <EditDataLayout
      kind="赛馆"
      circle={useVenue(communityId)}
      onSubmit={(venue) =>
        void request(async () => {
          await HttpApi.editCommunity({ community_id: communityId, ...venueFields(venue) });
          KtToast.showToast('修改成功');
          view.entry.close();
        })
      }
    />
  );
}
