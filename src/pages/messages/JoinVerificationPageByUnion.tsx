/*
 * Supplies the shared JoinRequest page with what concerns a venue applying to a zone. The facts
 * come from the message itself, while the zone is polled, because the user's role in it may have
 * changed since.
 */
import { HttpApi } from '../../api/http_api.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { KtRouter } from '../../navigation/router.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { useRegion } from '../shared/circles/circles.ts';
import { JoinRequest, orNone } from './JoinRequest.tsx';
import { MessageFact } from './MessageText.tsx';

/** A venue asks to be let into a zone. */
export default function JoinVerificationPageByUnion({ extra: message }: { extra: SystemMessageData }) {
  const { union_id: unionId, community_id, community_title, memo, create_user_info: contact } = message.ext ?? {};
  const region = useRegion(message.ext);
  // Null stands for a missing id as well as for a zone that is gone. Without a role JoinRequest
  // doesn't get as far as review, so unionId! there relies on this.
  const zone = usePolled(async () => (unionId ? orNone(HttpApi.getUnionDetail(unionId)) : null), { isCalm: true });
  const review = () =>
    void KtRouter.goCommunityAssetsManagePage(unionId!, { isFromMessageCenter: true, replace: true });
  // The applicant is the venue and not its contact, so membership is asked for by community_id.
  const isIn = () => HttpApi.isUnionMember(unionId ?? 0, community_id ?? 0);
  return (
    <JoinRequest message={message} circle={zone} isIn={isIn} onReview={review}>
      <MessageFact label="赛馆名：" value={community_title} />
      <MessageFact label="赛馆ID：" value={community_id ?? 0} />
      <MessageFact label="联系人：" value={contact?.mname || contact?.mnick} />
      <MessageFact label="手机号：" value={contact?.tel} />
      {region && <MessageFact label="所在地区：" value={region} />}
      <MessageFact label="赛馆简介：" value={memo} />
    </JoinRequest>
  );
}
