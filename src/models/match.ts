import { any, int, list, type Model, record, text } from './fields.ts';
import { basics, checked, choices, live, origin, wholeMatch } from './match_fields.ts';
import { RestRule } from './match_rules.ts';

/** A match as the lists, the details and the creation of matches know it. */
export type MatchLiveListItemData = Model<typeof MatchLiveListItemData>;
export const MatchLiveListItemData = record({
  ...wholeMatch,
  ...choices,
  ...live,
  ...checked,
  join_password: text, // present in a password room only
  board_mode: int, // `BoardMode`
  rank_basis: list(int),
  rest_rule: list(RestRule),
  referee_list: list(int), // user ids
  sign_count: int,
  signin_time: int,
  pre_match_status: int,
  over_a_switch: int,
});

/** A match without what concerns the viewing user: for sharing, and for the screen of a venue. */
export type MatchDetailData = Model<typeof MatchDetailData>;
export const MatchDetailData = record({
  ...wholeMatch,
  ...origin,
  ...checked,
  qualification: any,
  reward: list(any),
  eliminate: list(any),
  board_mode: int,
  is_manager: int,
  match_screen_link_url: text,
  join_password: text,
  share_code: text, // shown where there is no `join_password`
});

/** The match of a ticket. */
export type MatchDetail = Model<typeof MatchDetail>;
export const MatchDetail = record(basics);

export type Info = Model<typeof Info>;
export const Info = record({
  _id: int,
  title: text,
  image: text,
});

/** Who runs a match: its administrators, and the zone or venue that owns it. */
export type MatchDetailsSupplementaryData = Model<typeof MatchDetailsSupplementaryData>;
export const MatchDetailsSupplementaryData = record({
  admin_list: list(int), // user ids
  union_info: Info,
  community_info: Info,
  device_count: int, // from 1 on, players sit down by scanning a seat device
});

/** The match that the platform puts forward with a banner. */
export type OfficialMatchData = Model<typeof OfficialMatchData>;
export const OfficialMatchData = record({
  title: text,
  match_type: int,
  start_time: text,
  end_time: text,
  address: text,
  organizer: text,
  poster: text,
  id: int,
});
