import { RealAuth } from '../common/enums.ts';
import { int, list, type Model, record, text, time } from './fields.ts';

export type HonorList = Model<typeof HonorList>;
export const HonorList = record({
  honor_id: int,
  status: int,
  desc: text,
});

/** What a player's card shows of ranks and honours. */
export type UserHonorRankData = Model<typeof UserHonorRankData>;
export const UserHonorRankData = record({
  uid: int,
  icon: text,
  nick: text,
  name: text,
  real_auth: int,
  country: int,
  province: int,
  rank: int,
  points: int,
  champion: int, // how often
  reward: int,
  win_rate: text,
  first_rate: text,
  honor_list: list(HonorList),
});

/** Under their real name only those whose name has been verified. */
export const nameInRankings = ({ real_auth, name, nick }: UserHonorRankData, prefersRealName: boolean): string =>
  (prefersRealName && real_auth === RealAuth.proved && name) || nick || '--';

/** Somebody found as a teammate. */
export type SearchTeammateData = Model<typeof SearchTeammateData>;
export const SearchTeammateData = record({
  tel: text,
  area_code: text,
  mgender: int,
  micon: text,
  mname: text,
  mnick: text,
  real_auth: int,
  id: int,
});

/** A frequent teammate. */
export type TeammateListItemData = Model<typeof TeammateListItemData>;
export const TeammateListItemData = record({
  teammate_user_id: int,
  create_time: time,
  id: text,
  area_code: text,
  tel: text,
  mnick: text,
  mname: text,
  mgender: int,
  micon: text,
  real_auth: int,
});

/** What the user has noted about another player. */
export type RemarkInfo = Model<typeof RemarkInfo>;
export const RemarkInfo = record({
  dstuid: int,
  remark: text,
  micon: text,
  mnick: text,
});

/** A match in a player's record. */
export type UserMatchRecordData = Model<typeof UserMatchRecordData>;
export const UserMatchRecordData = record({
  title: text,
  rank: int, // absent: not placed
  points: int,
  match_level: int,
  starttime: int,
  matchid: int,
  game_type: int,
  entry_count: int,
  icon: text,
  address: text,
});
