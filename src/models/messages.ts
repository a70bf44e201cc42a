import { int, list, type Model, record, text } from './fields.ts';

export type CreateUserInfo = Model<typeof CreateUserInfo>;
export const CreateUserInfo = record({
  _id: int,
  tel: text,
  area_code: text,
  mname: text,
  mnick: text,
  real_auth: int,
});

/** Something won. */
export type PropDetail = Model<typeof PropDetail>;
export const PropDetail = record({
  qty: int,
  expire_time: int,
  title: text,
  image: text,
  type: int,
  use_channel: int,
});

/** What a message is about; each kind of message fills its own part. */
export type MessageExt = Model<typeof MessageExt>;
export const MessageExt = record({
  match_id: int,
  match_title: text,
  match_level: int,
  creator_id: int,
  user_id: int,
  target_title: text,
  game_type: text,
  match_level_txt: text,
  address: text,
  start_time: int,
  user_title: text,
  community_id: int,
  community_title: text,
  user_name: text,
  record_id: text,
  union_id: int,
  union_title: text,
  matchid: int, // some kinds use this key
  match_name: text,
  rank: int,
  prop_details: list(PropDetail),
  area_code: text,
  tel: text,
  real_auth: int, // 4 is verified
  mcountry: int,
  mprovince: int,
  province_id: int,
  city_id: int,
  area_id: int,
  memo: text,
  create_user_id: int,
  create_user_info: CreateUserInfo,
});

export type SystemMessageData = Model<typeof SystemMessageData>;
export const SystemMessageData = record({
  message_id: text,
  user_id: int,
  message_group: int, // `MessageGroupType`
  operator_result: int,
  status: int, // 2 once read
  read_time: int,
  create_time: int,
  id: text,
  message_type: int, // `SystemMessageType`
  title: text,
  sender_title: text,
  content: text,
  ext: MessageExt,
  operator_status: int,
});

/** How many messages wait to be read, by group of the message centre. */
export type UnreadMsgCountData = Model<typeof UnreadMsgCountData>;
export const UnreadMsgCountData = record({
  message_group_1: int,
  message_group_2: int,
  message_group_3: int,
  group_total: int,
  chat: int,
  total: int,
});
