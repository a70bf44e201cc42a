import { any, int, list, type Model, record, text } from './fields.ts';
import { EliminateData, LatePunish, PerRoundReadyTime, Qualification, RestRule, Reward } from './match_rules.ts';

/** A match as the lists, the details and the creation of matches know it. Times are in seconds since 1970. */
export type MatchLiveListItemData = Model<typeof MatchLiveListItemData>;
export const MatchLiveListItemData = record({
  title: text,
  match_type: int, // 1 online, 2 offline at `address`
  game_type: int, // 1 and 8 two-person, 3 and 4 four-person teams, 6 individual, 7 single-player points
  creator_id: int, // the zone at match level 2, the venue at 3
  creator_user_id: int,
  start_time: int,
  end_time: int,
  address: text,
  rule_explain: text,
  score_rule: text,
  guidance_unit: list(text),
  organizer: list(text),
  co_organizer: list(text),
  public_switch: int, // 2 public, 1 a password room
  join_password: text, // present in a password room only
  per_round_mode: int, // `PerRoundMode`
  per_over_option: text, // `PerOverOption`
  icon_type: int,
  icon: text, // for `LocalIconUtil.getMatchIcon`
  background_type: int,
  background: text,
  poster: text,
  qualification_type: int, // 1 free, 3 by the cards of `qualification`, or by membership from `vip_free_level` on
  qualification: Qualification,
  reward: list(Reward),
  total_round: int,
  per_round_count: int, // deals; 2147483647 is no limit, also in `per_round_time`
  real_auth_switch: int, // 2 is on, as in every switch
  pay_tribute_switch: int,
  per_round_time: int, // seconds
  card_playing_mode: int, // `CardPlayingMode`
  action_time_mode: int,
  out_card_time: int, // seconds for a play
  total_out_card_time: int,
  rank_basis: list(int),
  entry_time: int, // sign-up opens
  entry_deadline: int, // sign-up closes
  max_entry_limit: int, // 0 is no limit
  entry_count: int,
  late_punish: list(LatePunish),
  sign_mode: int,
  sign_start_time: int,
  sign_end_time: int,
  score_mode: int,
  no_opponent_score: int,
  disqualify_score: int,
  rest_rule: list(RestRule),
  user_group_option: int,
  region_restrict: list(list(any)),
  club_option: int,
  club_restrict: list(any),
  match_level: int, // 1 the platform, 2 a zone, 3 a venue, 4 a person
  player_count_factor: int,
  extra_score: int,
  same_ip_block_switch: int,
  same_gps_location_block_switch: int,
  status: int,
  match_status: int, // below 4 not started, 4 running, 5 paused, 6 finished
  create_time: int,
  homepage_recommend_switch: int,
  match_attr: int,
  sign_count: int,
  pre_match_status: int,
  per_game_first_time: int,
  signin_time: int,
  time_bank: int,
  vip_free_level: int,
  per_round_ready_time: list(PerRoundReadyTime),
  entry_mode: int, // 1 alone, otherwise as a team
  broadcast_message: text,
  sign_switch: int,
  serverid: int, // the game server of its tables
  id: int,
  referee_list: list(int), // user ids
  entry_start_leftime: int, // seconds left when the server answered, like the four below
  start_lefttime: int,
  entry_lefttime: int,
  sign_lefttime: int,
  sign_start_lefttime: int,
  // The user: 1 not signed up, 2 signed up, 3 signed in, 4 may sign in now, 5 missed the sign-up, 6 missed the sign-in,
  // 7 match over, 8 withdrawn, 9 eliminated.
  signup_status: int,
  over_a_switch: int,
  hidden_nick_switch: int,
  straight_flush_tips_switch: int,
  play_card_tips_switch: int,
  sort_card_switch: int,
  eliminate: list(EliminateData),
  player_match_type: int, // `PlayerMatchType`
  level_card_type: int, // `LevelCardType`
  match_mode: int, // `MatchMode`
  board_mode: int, // `BoardMode`
  eliminate_switch: int,
  random_assign_seat_switch: int,
  show_realname_switch: int,
  over_graded: int, // score multiple for passing A
  drag_card_switch: int,
  spectator_show_hand_switch: int,
});

/** A match without what concerns the viewing user: for sharing, and for the screen of a venue. */
export type MatchDetailData = Model<typeof MatchDetailData>;
export const MatchDetailData = record({
  title: text,
  match_attr: int,
  match_type: int,
  game_type: int,
  match_mode: int,
  player_match_type: int,
  level_card_type: int,
  start_time: int,
  end_time: int,
  address: text,
  rule_explain: text,
  score_rule: text,
  guidance_unit: list(text),
  organizer: list(text),
  co_organizer: list(text),
  icon_type: int,
  icon: text,
  background_type: int,
  background: text,
  poster: text,
  qualification_type: int,
  qualification: any,
  vip_free_level: int,
  reward: list(any),
  total_round: int,
  per_round_mode: int,
  per_over_option: text,
  per_round_count: int,
  public_switch: int,
  real_auth_switch: int,
  straight_flush_tips_switch: int,
  play_card_tips_switch: int,
  sort_card_switch: int,
  hidden_nick_switch: int,
  pay_tribute_switch: int,
  per_round_time: int,
  card_playing_mode: int,
  eliminate: list(any),
  per_round_ready_time: list(PerRoundReadyTime),
  per_game_first_time: int,
  time_bank: int,
  action_time_mode: int,
  out_card_time: int,
  total_out_card_time: int,
  rank_basis: list(any),
  entry_mode: int,
  entry_time: int,
  entry_deadline: int,
  max_entry_limit: int,
  entry_count: int,
  late_punish: list(LatePunish),
  sign_mode: int,
  sign_switch: int,
  sign_start_time: int,
  sign_end_time: int,
  score_mode: int,
  no_opponent_score: int,
  disqualify_score: int,
  rest_rule: list(PerRoundReadyTime),
  user_group_option: int,
  region_restrict: list(list(any)),
  club_option: int,
  club_restrict: list(any),
  match_level: int,
  creator_id: int,
  creator_user_id: int,
  player_count_factor: int,
  extra_score: int,
  same_ip_block_switch: int,
  same_gps_location_block_switch: int,
  ip_white_list: list(any),
  venue_gps_longitude: text,
  venue_gps_latitude: text,
  venue_max_distance_limit: text,
  status: int,
  match_status: int,
  template_id: int,
  create_time: int,
  board_mode: int,
  id: int,
  is_manager: int,
  join_password: text,
  match_screen_link_url: text,
  share_code: text, // shown where there is no `join_password`
});

/** The match of a ticket. */
export type MatchDetail = Model<typeof MatchDetail>;
export const MatchDetail = record({
  title: text,
  match_type: int,
  game_type: int,
  start_time: int,
  address: text,
  rule_explain: text,
  score_rule: text,
  organizer: list(text),
  icon: text,
  poster: text,
  qualification_type: int,
  qualification: Qualification,
  total_round: int,
  per_round_mode: int,
  per_over_option: text,
  per_round_count: int,
  per_round_time: int,
  entry_deadline: int,
  max_entry_limit: int,
  entry_count: int,
  sign_start_time: int,
  sign_end_time: int,
  match_level: int,
  id: int,
});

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
