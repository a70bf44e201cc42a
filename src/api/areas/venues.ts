import {
  CommunityDetailEvent,
  CommunityMemberEvent,
  CommunityUnReviewCountEvent,
  SubCommunityListEvent,
  UACMainPageEvent,
} from '../../common/events.ts';
import { CommunityDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { call, change } from '../call.ts';
import { endpoints, type Input } from '../endpoints.ts';
import { fill } from '../login.ts';

/** Pages that show the venue follow: each venue has its own `CommunityDetailsProvider`. */
export const getCommunityDetail = (communityId: number) =>
  fill(
    read(CommunityDetailsProvider, communityId),
    () => call(endpoints.getCommunityDetail, { community_id: communityId }),
    (venue, holder) => holder.initData(venue),
  );

/** How many people wait to be let in. */
export async function getCommunityReviewCount(communityId: number): Promise<void> {
  const { count } = await call(endpoints.getCommunityReviewCount, { community_id: communityId });
  read(CommunityDetailsProvider, communityId).setReviewCount(count ?? 0);
}

/** Fails with code -1030 where there is none. */
export const getCommunityById = (communityId: number) =>
  call(endpoints.getCommunityById, { community_id: communityId });

/** Answers the new venue's id. */
export const createCommunity = async (venue: Input<typeof endpoints.createCommunity.fields>) =>
  (await change(endpoints.createCommunity, venue, UACMainPageEvent))._id;

/** What isn't given stays as it is. */
export const editCommunity = (venue: Input<typeof endpoints.editCommunity.fields>) =>
  change(endpoints.editCommunity, venue, UACMainPageEvent, CommunityDetailEvent, SubCommunityListEvent);

export const disbandCommunity = (communityId: number) =>
  change(endpoints.disbandCommunity, { community_id: communityId }, UACMainPageEvent, SubCommunityListEvent);

export const joinCommunity = (communityId: number) =>
  change(endpoints.joinCommunity, { community_id: communityId }, UACMainPageEvent, CommunityDetailEvent);

export const cancelCommunityApply = (communityId: number) =>
  change(endpoints.cancelCommunityApply, { community_id: communityId }, UACMainPageEvent, CommunityDetailEvent);

export const quitCommunity = (communityId: number) =>
  change(endpoints.quitCommunity, { community_id: communityId }, UACMainPageEvent);

export const updateCommunityUserTop = (communityId: number, isPinned: boolean) =>
  change(
    endpoints.updateCommunityUserTop,
    { community_id: communityId, status: isPinned ? 1 : 2 },
    CommunityDetailEvent,
    UACMainPageEvent,
  );

export const getCommunityMemberList = async (
  communityId: number,
  page: number,
  pageSize: number,
  { keywords }: { keywords?: string } = {},
) => (await call(endpoints.getCommunityMemberList, { community_id: communityId, keywords, page, pageSize })).list;

export const isCommunityMember = async (communityId: number, userId: number) =>
  (await getCommunityMemberList(communityId, 1, 20, { keywords: String(userId) })).some(
    ({ user_id }) => user_id === userId,
  );

export const removeCommunityMember = (communityId: number, ...userIds: number[]) =>
  change(
    endpoints.removeCommunityMember,
    { community_id: communityId, target_ids: userIds.join(',') },
    CommunityMemberEvent,
    UACMainPageEvent,
    CommunityDetailEvent,
    SubCommunityListEvent,
  );

export const addCommunityAdmin = (communityId: number, ...userIds: number[]) =>
  change(
    endpoints.addCommunityAdmin,
    { community_id: communityId, target_ids: userIds.join(',') },
    CommunityMemberEvent,
  );

export const cancelCommunityAdmin = (communityId: number, ...userIds: number[]) =>
  change(
    endpoints.cancelCommunityAdmin,
    { community_id: communityId, target_ids: userIds.join(',') },
    CommunityMemberEvent,
  );

export const getCommunityMemberJoinApplicationList = async (communityId: number, page: number, pageSize: number) =>
  (await call(endpoints.getCommunityMemberJoinApplicationList, { community_id: communityId, page, pageSize })).list;

/** Lets somebody in, or not. */
export const reviewCommunityMemberJoinApplication = (id: string, isAdmitted: boolean) =>
  change(
    endpoints.reviewCommunityMemberJoinApplication,
    { id, review_status: isAdmitted ? '1' : '2' },
    CommunityUnReviewCountEvent,
    CommunityDetailEvent,
    UACMainPageEvent,
    SubCommunityListEvent,
  );

/** All pictures that a venue or zone may choose from. */
export const getCommunityBackgroundList = async () =>
  (await call(endpoints.getCommunityBackgroundList, { page: 1, pageSize: 999 })).list;

/** The user's venues that may ask to join the zone. */
export const getApplyCommunityListByUnion = (unionId: number) =>
  call(endpoints.getApplyCommunityListByUnion, { union_id: unionId });
