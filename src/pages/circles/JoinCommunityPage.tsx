/*
 * Configures the shared search by id for venues: six digits, a lookup over HTTP, and the venue's
 * detail page for the result.
 */
import { HttpApi } from '../../api/http_api.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { JoinById } from './JoinById.tsx';

/** A player looks for a venue. */
export default function JoinCommunityPage() {
  const view = useView();
  return (
    <JoinById
      circle="赛馆"
      digits={6}
      lookUp={HttpApi.getCommunityById}
      open={(id) => KtRouter.goCommunityDetailPage(view, id)}
    />
  );
}
