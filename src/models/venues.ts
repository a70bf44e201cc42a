import { flag, int, list, type Model, record, text, time } from './fields.ts';
import { CommunityListMatch } from './listed_matches.ts';

/** What a venue and a zone tell about whoever stands behind them. The app shows none of it and keeps none of it. */
export const company = {
  company_title: text,
  company_license: text,
  company_leader: text,
  leader_id_card: text,
  leader_tel: text,
};
export const backOffice = {
  cms_user_id: int,
  cms_user_account: text,
  cms_user_pwd: text, // a password in the clear: it must never reach a log, a store or a holder
};

const venue = {
  _id: int, // six digits
  union_id: int, // the zone that it belongs to, or has asked to
  union_title: text,
  create_user_id: int,
  title: text,
  memo: text,
  image: text,
  background_id: int,
  background: text,
  province_id: int,
  city_id: int,
  area_id: int,
  address: text,
  member_count: int,
  max_member_num_limit: int,
  match_count: int,
  entry_count: int,
  edit_title_count: int,
  ...company,
  auto_agree_switch: int,
  shield_application_switch: int,
  ...backOffice,
  status: int,
  create_time: int,
};

/** A venue as the user sees it. */
export type CommunityDetailData = Model<typeof CommunityDetailData>;
export const CommunityDetailData = record({
  ...venue,
  applied: int, // 1 while the user waits to be let in
  role: int, // `CircleRole`
  communityDetailDataId: int,
  is_edit_title: flag,
  member_status: int, // `ZoneStanding`
  top_priority: int, // 1 or more: pinned; absent: can't be
});

export type ReviewCreateUserInfo = Model<typeof ReviewCreateUserInfo>;
export const ReviewCreateUserInfo = record({
  _id: int,
  tel: text,
  area_code: text,
  mname: text,
  mnick: text,
});

/** A venue that asks to join a zone. */
export type CommunityDetail = Model<typeof CommunityDetail>;
export const CommunityDetail = record({
  ...venue,
  communityDetailId: int,
  create_user_info: ReviewCreateUserInfo,
});

/** One of the user's venues that could join a zone. */
export type ApplyCommunityListByUnionItemData = Model<typeof ApplyCommunityListByUnionItemData>;
export const ApplyCommunityListByUnionItemData = record({
  _id: int,
  union_id: int,
  union_title: text,
  create_user_id: int,
  title: text,
  memo: text,
  image: text,
  province_id: int,
  city_id: int,
  area_id: int,
  address: text,
  member_count: int,
  match_count: int,
  entry_count: int,
  ...company,
  auto_agree_switch: int,
  shield_application_switch: int,
  status: int,
  max_member_num_limit: int,
  create_time: int,
  applyCommunityListByUnionItemDataId: int,
  is_apply: int, // 1 while its request waits
});

export type UnionListEntry = Model<typeof UnionListEntry>;
export const UnionListEntry = record({ title: text, id: int });

/** A venue in a list: of the user, or of a zone. */
export type CommunityListItemData = Model<typeof CommunityListItemData>;
export const CommunityListItemData = record({
  communityListItemDataId: int,
  title: text,
  image: text,
  background_id: int,
  background: text,
  member_count: int,
  max_member_num_limit: int,
  role: int, // `CircleRole`
  union_list: list(UnionListEntry),
  status: int, // `CircleStatus`
  _id: int,
  match_count: int,
  matches: list(CommunityListMatch),
  top_priority: int,
});

export type CommunityMemberData = Model<typeof CommunityMemberData>;
export const CommunityMemberData = record({
  user_id: int,
  role: int, // `CircleRole`
  id: text,
  mnick: text,
  micon: text,
  points: int,
  actives: int,
  status: int,
  login_ip: text,
});

/** Somebody who asks to join a venue. */
export type CommunityMemberJoinApplicationListItemData = Model<typeof CommunityMemberJoinApplicationListItemData>;
export const CommunityMemberJoinApplicationListItemData = record({
  community_id: int,
  user_id: int,
  operate_user_id: int,
  role: int,
  active_time: int,
  status: int,
  create_time: int,
  id: text,
  tel: text,
  mnick: text,
  real_auth: int, // 4 is verified
  mname: text,
  micon: text,
  mcountry: int,
  mprovince: int,
  points: int,
  actives: int,
});

const found = {
  title: text,
  memo: text,
  image: text,
  background_id: int,
  background: text,
  member_count: int,
};

/** A venue found by its number. */
export const GetCommunityByIdData = record({ ...found, create_time: int, id: int });

/** A zone found by its number. */
export const GetUnionByIdData = record({ ...found, create_time: time, id: int, community_count: int });

/** How many requests wait for a decision. */
export const CommunityReviewCountData = record({ count: int });
export const UnionReviewCountData = record({ count: int });
