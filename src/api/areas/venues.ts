/*
 * Looks venues up, creates, edits and disbands them, and handles who joins, leaves or runs them.
 * `getCommunityDetail` fills the venue's shared holder, and `getCommunityReviewCount` sets the
 * number of waiting people on that same holder. Changes name the events for what they touch, and
 * those made through `changeOnce` also bring a check that asks the server whether the wanted state
 * has been reached. The checks read with `call` or the list functions, not with `fill`, and so
 * don't write to the holder themselves.
 */
import { CircleRole, isYes } from '../../common/enums.ts';
import {
  CommunityDetailEvent,
  CommunityMemberEvent,
  CommunityUnReviewCountEvent,
  SubCommunityListEvent,
  UACMainPageEvent,
} from '../../common/events.ts';
import type { CommunityMemberJoinApplicationListItemData } from '../../models/venues.ts';
import { CommunityDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { call, change, changeOnce, fill, holds, orRefusal } from '../call.ts';
import { endpoints, type Input } from '../endpoints.ts';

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
  // A reply without a count is stored as 0, so the holder gets a number either way.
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
  changeOnce(
    endpoints.editCommunity,
    venue,
    async () => {
      // The id only says which venue is meant. It is taken out so that just the settings are
      // compared.
      const { community_id, ...given } = venue;
      // Asks with `call` because `getCommunityDetail` would also put the reply into the shared
      // holder, which a check has no need to do.
      return holds(await call(endpoints.getCommunityDetail, { community_id }), given);
    },
    UACMainPageEvent,
    CommunityDetailEvent,
    SubCommunityListEvent,
  );

/**
 * Here a failed lookup is the proof. A venue that can still be read gives false, and `isNotFound`
 * tells a missing venue from other refusals.
 */
export const disbandCommunity = (communityId: number) =>
  changeOnce(
    endpoints.disbandCommunity,
    { community_id: communityId },
    () =>
      orRefusal(
        getCommunityById(communityId).then(() => false),
        ({ isNotFound }) => isNotFound,
      ),
    UACMainPageEvent,
    SubCommunityListEvent,
  );

/** Whether the user is in the venue, or waits to be let in. */
const isIn = async (communityId: number) => {
  // A role of 0 or null counts as none; then only an open application makes the user count as in.
  const { role, applied } = await call(endpoints.getCommunityDetail, { community_id: communityId });
  return Boolean(role) || isYes(applied);
};

/**
 * Passes as soon as the application is registered, since `isIn` doesn't ask for a role. Nobody
 * needs to have admitted the user yet.
 */
export const joinCommunity = (communityId: number) =>
  changeOnce(
    endpoints.joinCommunity,
    { community_id: communityId },
    () => isIn(communityId),
    UACMainPageEvent,
    CommunityDetailEvent,
  );

/**
 * Having no application isn't enough for the check: if the user was admitted in the meantime, they
 * have a role, `isIn` is true and the check gives false.
 */
export const cancelCommunityApply = (communityId: number) =>
  changeOnce(
    endpoints.cancelCommunityApply,
    { community_id: communityId },
    async () => !(await isIn(communityId)),
    UACMainPageEvent,
    CommunityDetailEvent,
  );

export const quitCommunity = (communityId: number) =>
  changeOnce(
    endpoints.quitCommunity,
    { community_id: communityId },
    async () => !(await isIn(communityId)),
    UACMainPageEvent,
  );

/**
 * Pinned goes out as 1 and unpinned as 2, not as 0. This uses `change`, which takes no check.
 */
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

/**
 * The id is sent as a search word, so a hit counts only if its `user_id` is exactly this one. The
 * first 20 hits are looked at.
 */
export const isCommunityMember = async (communityId: number, userId: number) =>
  (await getCommunityMemberList(communityId, 1, 20, { keywords: String(userId) })).some(
    ({ user_id }) => user_id === userId,
  );

/** Whether each of them now has this role in the venue; without one, is no member any more. */
const have = (communityId: number, userIds: number[], wanted?: number) => async () => {
  // Asks for everybody in one large page, because a member beyond its end would look like one who
  // has left.
  const members = await getCommunityMemberList(communityId, 1, 9999);
  // Somebody who isn't listed gives undefined, which equals `wanted` when that is left out. After
  // removing 7 and 9, a list that still has 9 gives undefined for 7 but a role for 9, so the
  // answer is false.
  return userIds.every((userId) => members.find(({ user_id }) => user_id === userId)?.role === wanted);
};

/**
 * Passes no role to `have`, which then wants these users gone from the list. The number of members
 * changes too, hence more events than for a change of role.
 */
export const removeCommunityMember = (communityId: number, ...userIds: number[]) =>
  changeOnce(
    endpoints.removeCommunityMember,
    { community_id: communityId, target_ids: userIds.join(',') },
    have(communityId, userIds),
    CommunityMemberEvent,
    UACMainPageEvent,
    CommunityDetailEvent,
    SubCommunityListEvent,
  );

export const addCommunityAdmin = (communityId: number, ...userIds: number[]) =>
  changeOnce(
    endpoints.addCommunityAdmin,
    { community_id: communityId, target_ids: userIds.join(',') },
    have(communityId, userIds, CircleRole.administrator),
    CommunityMemberEvent,
  );

/**
 * Whoever loses the office stays in the venue, so the check looks for the plain member role.
 * Somebody who has left altogether doesn't pass it.
 */
export const cancelCommunityAdmin = (communityId: number, ...userIds: number[]) =>
  changeOnce(
    endpoints.cancelCommunityAdmin,
    { community_id: communityId, target_ids: userIds.join(',') },
    have(communityId, userIds, CircleRole.member),
    CommunityMemberEvent,
  );

export const getCommunityMemberJoinApplicationList = async (communityId: number, page: number, pageSize: number) =>
  (await call(endpoints.getCommunityMemberJoinApplicationList, { community_id: communityId, page, pageSize })).list;

/** Lets somebody in, or not. */
export const reviewCommunityMemberJoinApplication = (
  { id, community_id, user_id }: CommunityMemberJoinApplicationListItemData,
  isAdmitted: boolean,
) =>
  changeOnce(
    endpoints.reviewCommunityMemberJoinApplication,
    { id: id as string, review_status: isAdmitted ? '1' : '2' },
    async () => {
      const waiting = await getCommunityMemberJoinApplicationList(community_id ?? 0, 1, 9999);
      const isMember = () => isCommunityMember(community_id ?? 0, user_id ?? 0);
      // An application that still waits settles the matter, and `isMember` then sends no request.
      // Once it is gone, membership has to match the decision: after a refusal, a user who is no
      // member gives false === false, which is true.
      return waiting.every((other) => other.id !== id) && (await isMember()) === isAdmitted;
    },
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
