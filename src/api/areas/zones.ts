/*
 * Handles zones, whose members are venues: reads and edits a zone, lets venues in and out, and
 * appoints administrators. `getUnionDetail` and `getUnionReviewCount` both write to the shared
 * holder of the zone, while the checks given to `changeOnce` read with `call` or the list
 * functions and leave it alone. Each check looks for the state that its change should leave
 * behind: the edited settings, the standing of a venue, the status of an application, or who is an
 * administrator.
 */
import { ApplicationStatus, CircleRole, ZoneStanding } from '../../common/enums.ts';
import {
  AuditCommunityEvent,
  CommunityDetailEvent,
  SubCommunityListEvent,
  UACMainPageEvent,
  UnionAdminListEvent,
  UnionDetailEvent,
} from '../../common/events.ts';
import type { UnionReviewListItemData } from '../../models/zones.ts';
import { UnionDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { call, change, changeOnce, fill, holds } from '../call.ts';
import { endpoints, type Input } from '../endpoints.ts';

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
  // Sets only the count, on the same holder that `getUnionDetail` fills; a missing count becomes
  // 0.
  read(UnionDetailsProvider, unionId).setReviewCount(count ?? 0);
}

/** Fails with code -1030 where there is none. */
export const getUnionById = (unionId: number) => call(endpoints.getUnionById, { union_id: unionId });

export const editUnion = (zone: Input<typeof endpoints.editUnion.fields>) =>
  changeOnce(
    endpoints.editUnion,
    zone,
    async () => {
      // `union_id` picks the zone and isn't a setting, so it stays out of the comparison.
      const { union_id, ...given } = zone;
      // Only the fields that the caller gave are handed over for comparison with the zone as the
      // server now has it.
      return holds(await call(endpoints.getUnionDetail, { union_id }), given);
    },
    UACMainPageEvent,
    UnionDetailEvent,
  );

/**
 * As with venues, 1 pins and 2 unpins, and no check goes along.
 */
export const updateUnionUserTop = (unionId: number, isPinned: boolean) =>
  change(
    endpoints.updateUnionUserTop,
    { union_id: unionId, status: isPinned ? 1 : 2 },
    UnionDetailEvent,
    UACMainPageEvent,
  );

/** All venues of the zone. */
export const getUnionMemberList = (unionId: number) => call(endpoints.getUnionMemberList, { union_id: unionId });

/**
 * Reads the whole list on every call. Its entries are venues, so their `_id` is what has to equal
 * `communityId`.
 */
export const isUnionMember = async (unionId: number, communityId: number) =>
  (await getUnionMemberList(unionId)).some(({ _id }) => _id === communityId);

/** Whether the venue belongs to the zone, or waits to be let in. */
const isIn = async (unionId: number, communityId: number) => {
  // The venue's id must go along, because `member_status` tells the standing of that venue in the
  // zone.
  const zone = await call(endpoints.getUnionDetail, { union_id: unionId, community_id: communityId });
  // Every standing but `none` counts, so this doesn't tell a venue that waits from one that
  // belongs to the zone.
  return zone.member_status !== ZoneStanding.none;
};

/** The venue asks to join. */
export const joinUnion = (unionId: number, communityId: number) =>
  changeOnce(
    endpoints.joinUnion,
    { union_id: unionId, community_id: communityId },
    () => isIn(unionId, communityId),
    UnionDetailEvent,
    CommunityDetailEvent,
    UACMainPageEvent,
  );

/**
 * If the zone has admitted the venue in the meantime, its standing isn't `none` and the check
 * gives false, although nothing waits any more.
 */
export const cancelUnionApply = (unionId: number, communityId: number) =>
  changeOnce(
    endpoints.cancelUnionApply,
    { community_id: communityId, union_id: unionId },
    async () => !(await isIn(unionId, communityId)),
    UnionDetailEvent,
    CommunityDetailEvent,
    UACMainPageEvent,
  );

/** The venue leaves. */
export const quitUnion = (unionId: number, communityId: number) =>
  changeOnce(
    endpoints.quitUnion,
    { union_id: unionId, community_id: communityId },
    async () => !(await isIn(unionId, communityId)),
    UACMainPageEvent,
    CommunityDetailEvent,
    SubCommunityListEvent,
  );

/** The zone sends the venue away. */
export const removeUnionMember = (unionId: number, communityId: number) =>
  changeOnce(
    endpoints.removeUnionMember,
    { union_id: unionId, community_id: communityId },
    async () => !(await isIn(unionId, communityId)),
    UnionDetailEvent,
    UACMainPageEvent,
    SubCommunityListEvent,
  );

/**
 * A reply without a list becomes an empty array, so callers can go through the result without a
 * test for null.
 */
export const getUnionReviewList = async (unionId: number, page: number, pageSize: number) =>
  (await call(endpoints.getUnionReviewList, { union_id: unionId, page, pageSize })).list ?? [];

/** Lets a venue in, or not. */
export const reviewJoinUnionApply = ({ id, community_detail: venue }: UnionReviewListItemData, isAdmitted: boolean) =>
  changeOnce(
    endpoints.reviewJoinUnionApply,
    { id: id ?? '', review_result: isAdmitted ? 1 : 2 },
    async () => {
      // The zone's id comes from the venue's details in the application; without them 0 is sent.
      const applications = await getUnionReviewList(venue?.union_id ?? 0, 1, 9999);
      const wanted = isAdmitted ? ApplicationStatus.admitted : ApplicationStatus.refused;
      // The decided application has to be in the list with its new status, whereas the check for a
      // venue's applicants wants the entry gone. If application 12 was to be admitted, an entry 12
      // marked as admitted passes; one that is refused, undecided or not listed doesn't.
      return applications.some((other) => other.id === id && other.status === wanted);
    },
    AuditCommunityEvent,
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

/**
 * The id goes out as text but is compared as a number, since `user_id` in the list is one. The
 * check passes when no administrator listed has it, which is also so for an empty list.
 */
export const cancelUnionAdmin = (unionId: number, userId: number) =>
  changeOnce(
    endpoints.cancelUnionAdmin,
    { union_id: unionId, target_id: String(userId) },
    async () => (await getUnionAdminList(unionId, 1, 9999)).every(({ user_id }) => user_id !== userId),
    UnionAdminListEvent,
  );

/** The answer to such an invitation. */
export const reviewBecomeUnionAdmin = (unionId: number, isAccepted: boolean): Promise<unknown> =>
  changeOnce(
    endpoints.reviewBecomeUnionAdmin,
    { union_id: unionId, status: isAccepted ? 1 : 2 },
    // Whoever has declined is what they were before.
    async () => isAccepted && CircleRole.isManager((await call(endpoints.getUnionDetail, { union_id: unionId })).role),
    UnionDetailEvent,
    UnionAdminListEvent,
    UACMainPageEvent,
  );
