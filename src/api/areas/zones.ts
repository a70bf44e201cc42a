import {
  AuditCommunityEvent,
  CommunityDetailEvent,
  SubCommunityListEvent,
  UACMainPageEvent,
  UnionAdminListEvent,
  UnionDetailEvent,
  UnionUnReviewCountEvent,
} from '../../common/events.ts';
import { UnionDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { call, change } from '../call.ts';
import { endpoints, type Input } from '../endpoints.ts';
import { fill } from '../login.ts';

/** With a venue, the answer tells where that one stands. Pages that show the zone follow. */
export const getUnionDetail = (unionId: number, { communityId }: { communityId?: number | null } = {}) =>
  fill(
    read(UnionDetailsProvider, unionId),
    () => call(endpoints.getUnionDetail, { union_id: unionId, community_id: communityId }),
    (zone, holder) => holder.initData(zone, communityId),
  );

/** How many venues wait to be let in. */
export async function getUnionReviewCount(unionId: number): Promise<void> {
  const { count } = await call(endpoints.getUnionReviewCount, { union_id: unionId });
  read(UnionDetailsProvider, unionId).setReviewCount(count ?? 0);
}

/** Fails with code -1030 where there is none. */
export const getUnionById = (unionId: number) => call(endpoints.getUnionById, { union_id: unionId });

export const editUnion = (zone: Input<typeof endpoints.editUnion.fields>) =>
  change(endpoints.editUnion, zone, UACMainPageEvent, UnionDetailEvent);

export const updateUnionUserTop = (unionId: number, isPinned: boolean) =>
  change(
    endpoints.updateUnionUserTop,
    { union_id: unionId, status: isPinned ? 1 : 2 },
    UnionDetailEvent,
    UACMainPageEvent,
  );

/** All venues of the zone. */
export const getUnionMemberList = (unionId: number) => call(endpoints.getUnionMemberList, { union_id: unionId });

/** The venue asks to join. */
export const joinUnion = (unionId: number, communityId: number) =>
  change(
    endpoints.joinUnion,
    { union_id: unionId, community_id: communityId },
    UnionDetailEvent,
    CommunityDetailEvent,
    UACMainPageEvent,
  );

export const cancelUnionApply = (unionId: number, communityId: number) =>
  change(
    endpoints.cancelUnionApply,
    { community_id: communityId, union_id: unionId },
    UnionDetailEvent,
    CommunityDetailEvent,
    UACMainPageEvent,
  );

/** The venue leaves. */
export const quitUnion = (unionId: number, communityId: number) =>
  change(
    endpoints.quitUnion,
    { union_id: unionId, community_id: communityId },
    UACMainPageEvent,
    CommunityDetailEvent,
    SubCommunityListEvent,
  );

/** The zone sends the venue away. */
export const removeUnionMember = (unionId: number, communityId: number) =>
  change(
    endpoints.removeUnionMember,
    { union_id: unionId, community_id: communityId },
    UnionDetailEvent,
    UACMainPageEvent,
    SubCommunityListEvent,
  );

export const getUnionReviewList = async (unionId: number, page: number, pageSize: number) =>
  (await call(endpoints.getUnionReviewList, { union_id: unionId, page, pageSize })).list ?? [];

/** Lets a venue in, or not. */
export const reviewJoinUnionApply = (id: string, isAdmitted: boolean) =>
  change(
    endpoints.reviewJoinUnionApply,
    { id, review_result: isAdmitted ? 1 : 2 },
    AuditCommunityEvent,
    UnionUnReviewCountEvent,
    UnionDetailEvent,
    UACMainPageEvent,
    SubCommunityListEvent,
  );

export const getUnionAdminList = async (unionId: number, page: number, pageSize: number) =>
  (await call(endpoints.getUnionAdminList, { union_id: unionId, page, pageSize })).list;

/** Who is to become an administrator, by phone number. */
export const getUserInfoByApplyManager = (unionId: number, tel: string) =>
  call(endpoints.getUserInfoByApplyManager, { union_id: unionId, tel });

/** Invites only: the list of administrators grows once the invitation is accepted. */
export const addUnionAdmin = (unionId: number, tel: string, nickname: string) =>
  call(endpoints.addUnionAdmin, { union_id: unionId, tel, nickname });

export const cancelUnionAdmin = (unionId: number, userId: number) =>
  change(endpoints.cancelUnionAdmin, { union_id: unionId, target_id: String(userId) }, UnionAdminListEvent);

/** The answer to such an invitation. */
export const reviewBecomeUnionAdmin = (unionId: number, isAccepted: boolean) =>
  change(
    endpoints.reviewBecomeUnionAdmin,
    { union_id: unionId, status: isAccepted ? 1 : 2 },
    UnionDetailEvent,
    UnionAdminListEvent,
    UACMainPageEvent,
  );
