/*
 * Supplies the shared JoinRequest page with what concerns a person applying to a venue. The venue
 * is polled for the user's current role in it, isIn asks whether the applicant is a member by now,
 * and onReview leads to the list of applicants.
 */
import { HttpApi } from '../../api/http_api.ts';
import { RealAuth } from '../../common/enums.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { getAreaNameByCountryList } from '../../models/region.ts';
import { KtRouter } from '../../navigation/router.ts';
import { useLoaded, usePolled } from '../../ui/useLoaded.ts';
import { JoinRequest, orNone } from './JoinRequest.tsx';
import { MessageFact } from './MessageText.tsx';

/** Somebody asks to be let into a venue. */
export default function JoinVerificationPageByCommunity({ extra: message }: { extra: SystemMessageData }) {
  const { community_id: communityId, user_id, user_name, tel, real_auth, mcountry, mprovince } = message.ext ?? {};
  const isAuthenticated = real_auth === RealAuth.proved;
  // The region is asked for only if the applicant is authenticated. Otherwise the value is false
  // and its row is left out.
  const { data: region } = useLoaded(async () => isAuthenticated && getAreaNameByCountryList(mcountry, mprovince));
  // A message without a venue id gives null, the same as a venue that is gone. JoinRequest then
  // finds no role to review with, which communityId! below relies on.
  const venue = usePolled(async () => (communityId ? orNone(HttpApi.getCommunityDetail(communityId)) : null), {
    isCalm: true,
  });
  return (
    <JoinRequest
      message={message}
      circle={venue}
      isIn={() => HttpApi.isCommunityMember(communityId ?? 0, user_id ?? 0)}
      onReview={() => void KtRouter.goCommunityMemberAuditPage(communityId!, { replace: true })}
    >
      <MessageFact label="用户名：" value={user_name} />
      <MessageFact label="用户ID：" value={user_id ?? 0} />
      <MessageFact label="实名认证：" value={isAuthenticated ? '已认证' : '未认证'} />
      <MessageFact label="手机号：" value={tel} />
      {region && <MessageFact label="所在地区：" value={region} />}
    </JoinRequest>
  );
}
