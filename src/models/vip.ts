import { int, list, type Model, map, record, text } from './fields.ts';

/** One prerogative of a membership level. */
export type RightsList = Model<typeof RightsList>;
export const RightsList = record({
  _id: text,
  type: int,
  title: text,
  desc: text,
  icon: text,
  scene_type: int, // 1 online, else offline
  label_type: int,
  is_show_vip: int, // 1 shows the level's badge before the title
  is_show: int,
  sort: int,
  create_time: int,
  vip_level: int,
  rights_id: int, // the same for all levels
  rights_type: int,
  value: int,
  rightsListId: text,
  is_lock: int, // 1 is locked
});

const LevelDesc = record({ level: int, remark: text });

const Other = record({
  vip_level: int,
  rights_id: int,
  value: int,
  title: text,
  rights_type: int,
  desc: text,
  icon: text,
  is_show: int,
  is_show_vip: int,
  sort: int,
  label_type: int,
  level_desc: list(LevelDesc),
  unlock_level: list(int),
});

/** What a membership level asks and gives. */
export type VipConfig = Model<typeof VipConfig>;
export const VipConfig = record({
  _id: text,
  vip_level: int,
  order: int,
  other: list(Other),
  props: record({ primary: int, middle: int, senior: int }),
  vip_title: text,
  real_auth_num: int,
  online_card_num: int,
  community_member_num: int,
  create_community_num: int,
  join_community_num: int,
  per_month_online_match_num: int,
  per_month_live_match_num: int,
  upgrade_exp: int, // where the level begins
  vipConfigId: text,
  upgrade_exp_limit: int, // where it ends
  rights_list: list(RightsList),
});

export type VipInfoData = Model<typeof VipInfoData>;
export const VipInfoData = record({
  month_new_exp: int,
  month_expire_exp: int,
  user_info: record({
    _id: int,
    vip_expire_time: int, // 0: never
    vip_level: int,
    vip_exp: int,
  }),
  rights_list: map(list(RightsList)), // by `rights_id`: the prerogative in each level
  vip_config: list(VipConfig), // level 0 first
});

/** How experience was gained or lost. */
export type VipExpRecordListItemData = Model<typeof VipExpRecordListItemData>;
export const VipExpRecordListItemData = record({
  _id: text,
  user_id: int,
  exp: int,
  source_type: int,
  expire_time: int,
  create_time: int,
  vipExpRecordListItemDatumId: text,
  title: text,
  is_expire: int, // 1 has expired
});

/** A way to gain experience. */
export type TaskList = Model<typeof TaskList>;
export const TaskList = record({
  title: text,
  desc: text,
  type: int, // what its button starts
  image: text,
  status: int, // 0 is still to do
});

export type VipExpConfigList = Model<typeof VipExpConfigList>;
export const VipExpConfigList = record({ task_list: list(TaskList) });

/** Cards of one kind that a user holds. */
export type CardBagItemData = Model<typeof CardBagItemData>;
export const CardBagItemData = record({
  id: int,
  title: text,
  start_time: int,
  expire_time: int,
  type: int,
  use_channel: int,
  match_id: int,
  match_title: text,
  image: text,
  balance: int,
});

/** The same in the wallet of a venue or zone. */
export type MatchWalletInfo = Model<typeof MatchWalletInfo>;
export const MatchWalletInfo = record({
  id: int,
  title: text,
  creator_id: int, // the venue or zone, and which of them
  creator_type: int,
  start_time: int,
  expire_time: int,
  type: int,
  use_channel: int,
  match_id: int,
  match_title: text,
  image: text,
  balance: int,
});

/** A card that a match may ask for. */
export type PropListItemData = Model<typeof PropListItemData>;
export const PropListItemData = record({
  _id: int,
  title: text,
  image: text,
  propListItemDatumId: int,
});
