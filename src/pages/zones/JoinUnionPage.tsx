/*
 * Asks for a four-digit zone number, looks the zone up and opens its page, passing along the venue
 * the user came for.
 */
import { HttpApi } from '../../api/http_api.ts';
import { KtRouter } from '../../navigation/router.ts';
import { JoinById } from '../shared/circles/JoinById.tsx';

/** A venue looks for its zone. */
export default function JoinUnionPage({ extra: communityId }: { extra: number }) {
  return (
    <JoinById
      circle="赛区"
      digits={4}
      lookUp={HttpApi.getUnionById}
      open={(id) => KtRouter.goUnionDetailPage(id, { communityId })}
    />
  );
}
