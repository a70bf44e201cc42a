/*
 * Looks up a venue by its six-digit number through the shared `JoinById` and opens the detail page
 * of the one found.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtRouter } from '../../navigation/router.ts';
import { JoinById } from '../shared/circles/JoinById.tsx';

/** A player looks for a venue. */
export default function JoinCommunityPage() {
  return (
    <JoinById
      circle="赛馆"
      digits={6}
      lookUp={HttpApi.getCommunityById}
      open={(id) => KtRouter.goCommunityDetailPage(id)}
    />
  );
}
