import { flag, int, list, type Model, record, text, time } from './fields.ts';
import { UnionListMatch } from './listed_matches.ts';
import { backOffice, CommunityDetail, company } from './venues.ts';

/** A zone as the user sees it, perhaps on behalf of a venue. */
export type UnionDetailData = Model<typeof UnionDetailData>;
export const UnionDetailData = record({
  _id: int, // four digits
  create_user_id: int,
  title: text,
  memo: text,
  image: text,
  province_id: int,
  city_id: int,
  area_id: int,
  address: text,
  member_count: int, // venues
  max_member_num_limit: int,
  match_count: int,
  entry_count: int,
  edit_title_count: int,
  ...company,
  ...backOffice,
  status: int,
  create_time: int,
  background: text,
  background_id: int,
  all_user_count: int,
  member_status: int, // `ZoneStanding` of the venue that was asked for
  unionDetailDataId: int,
  is_edit_title: flag,
  is_community_admin: int,
  applied: int,
  role: int, // `CircleRole`
  top_priority: int, // 1 or more: pinned; absent: can't be
});

/** One of the user's zones. */
export type UnionListItemData = Model<typeof UnionListItemData>;
export const UnionListItemData = record({
  unionListItemDataId: int,
  image: text,
  title: text,
  member_count: int, // venues
  all_user_count: int,
  status: int, // `CircleStatus`
  _id: int,
  match_count: int,
  matches: list(UnionListMatch),
  background: text,
  background_id: int,
  role: int, // `CircleRole`
  top_priority: int,
});

/** A venue's request to join the zone. It stays in the list once it is decided. */
export type UnionReviewListItemData = Model<typeof UnionReviewListItemData>;
export const UnionReviewListItemData = record({
  community_id: int,
  status: int, // 1 waiting, 3 let in, 4 refused
  union_admin_id: int,
  create_time: time,
  id: text,
  community_detail: CommunityDetail,
});

export type UnionAdminItemData = Model<typeof UnionAdminItemData>;
export const UnionAdminItemData = record({
  union_id: int,
  user_id: int,
  role: int, // `CircleRole`
  status: int,
  create_time: int,
  id: text,
  user_name: text,
  icon: int, // the number of a built-in avatar
});

/** Whom a phone number belongs to that is to become an administrator. */
export type UserInfoByApplyManager = Model<typeof UserInfoByApplyManager>;
export const UserInfoByApplyManager = record({
  _id: int,
  tel: text,
  micon: text,
  mnick: text,
  userInfoByApplyManagerId: int,
});
