import { any, int, list, text } from './fields.ts';
import { EliminateData, LatePunish, PerRoundReadyTime, Qualification, Reward } from './match_rules.ts';

// What the server tells of a match. Some records have less of it, so there are groups, from what every record has to what
// few have: a key stands in the first group whose records all have it. A record takes its groups, and names what is its own.
// Nobody reads the order of the keys, so it isn't the server's. Times are in seconds since 1970, and a switch is on at 2.

// In every record, also that of a ticket

/** What the match is. */
export const basics = {
  id: int,
  title: text,
  match_type: int, // 1 online, 2 offline at `address`
  game_type: int, // 1 and 8 two-person, 3 and 4 four-person teams, 6 individual, 7 single-player points
  match_level: int, // 1 the platform, 2 a zone, 3 a venue, 4 a person
  start_time: int,
  address: text,
  organizer: list(text),
  icon: text, // for `LocalIconUtil.getMatchIcon`
  poster: text,
  rule_explain: text,
  score_rule: text,
  total_round: int,
  per_round_mode: int, // `PerRoundMode`
  per_over_option: text, // `PerOverOption`
  per_round_count: int, // deals; 2147483647 is no limit, also in `per_round_time`
  per_round_time: int, // seconds
  qualification_type: int, // 1 free, 3 by the cards of `qualification`, or by membership from `vip_free_level` on
  qualification: Qualification,
  entry_deadline: int, // sign-up closes
  max_entry_limit: int, // 0 is no limit
  entry_count: int,
  sign_start_time: int,
  sign_end_time: int,
};

// In every list of matches

/** Whose it is, and how it stands. */
export const standing = {
  creator_id: int, // the zone at match level 2, the venue at 3
  creator_user_id: int,
  create_time: int,
  status: int, // 1 is published
  match_status: int, // below 4 not started, 4 running, 5 paused, 6 finished
};

/** Who may enter it, what they win, and how its rounds go. */
export const terms = {
  match_mode: int, // `MatchMode`
  public_switch: int, // 2 public, 1 a password room
  entry_mode: int, // 1 alone, otherwise as a team
  entry_time: int, // sign-up opens
  real_auth_switch: int,
  vip_free_level: int,
  reward: list(Reward),
  pay_tribute_switch: int,
  per_round_ready_time: list(PerRoundReadyTime),
  rest_rule: list(PerRoundReadyTime),
};

// In the list of those who manage matches, and where a whole match is told

/** Who comes in, who is out on the way, and what helps the players at the table. */
export const aids = {
  sign_switch: int,
  eliminate: list(EliminateData),
  hidden_nick_switch: int,
  straight_flush_tips_switch: int,
  play_card_tips_switch: int,
  sort_card_switch: int,
};

// In the lists for players, and where a whole match is told

/** What else its page shows. */
export const looks = {
  match_attr: int,
  end_time: int,
  guidance_unit: list(any),
  co_organizer: list(any),
  icon_type: int,
  background_type: int,
  background: text,
};

/** Its finer rules. */
export const rules = {
  card_playing_mode: int, // `CardPlayingMode`
  action_time_mode: int,
  out_card_time: int, // seconds for a play
  total_out_card_time: int,
  per_game_first_time: int,
  time_bank: int,
  rank_basis: list(any),
  late_punish: list(any),
  sign_mode: int,
  score_mode: int,
  no_opponent_score: int,
  disqualify_score: int,
  player_count_factor: int,
  extra_score: int,
  user_group_option: int,
  region_restrict: list(any),
  club_option: int,
  club_restrict: list(any),
  same_ip_block_switch: int,
  same_gps_location_block_switch: int,
};

/** What changes while people sign up and play. Neither a template nor a match that is shared has these. */
export const live = {
  serverid: int, // the game server of its tables
  broadcast_message: text,
  homepage_recommend_switch: int,
  entry_start_leftime: int, // seconds left when the server answered, like the four below
  start_lefttime: int,
  entry_lefttime: int,
  sign_lefttime: int,
  sign_start_lefttime: int,
  // The user: 1 not signed up, 2 signed up, 3 signed in, 4 may sign in now, 5 missed the sign-up, 6 missed the sign-in,
  // 7 match over, 8 withdrawn, 9 eliminated.
  signup_status: int,
};

// Where a whole match is told

/** A match with all its rules. */
export const wholeMatch = {
  ...basics,
  ...standing,
  ...terms,
  ...aids,
  ...looks,
  ...rules,
  player_match_type: int, // `PlayerMatchType`
  level_card_type: int, // `LevelCardType`
};

/**
 * What else its organiser may choose. Only a match that is asked for by itself and a template have these, as both fill the
 * form in which matches are made. A new setting of the form joins them.
 */
export const choices = {
  eliminate_switch: int,
  random_assign_seat_switch: int,
  show_realname_switch: int,
  over_graded: int, // score multiple for passing A
  drag_card_switch: int,
  spectator_show_hand_switch: int,
};

/** Where the players must be, and where the match comes from. */
export const origin = {
  ip_white_list: list(any),
  venue_gps_longitude: text,
  venue_gps_latitude: text,
  venue_max_distance_limit: text,
  template_id: int,
};

/** A match in the lists that tell most of it. What it asks for and gives stays as it came. */
export const listedMatch = {
  ...wholeMatch,
  ...live,
  ...origin,
  join_password: text,
  qualification: any,
  reward: list(any),
  rest_rule: list(any),
  eliminate_switch: int,
  board_mode: int,
  scene_recommend_switch: int,
};

/** Lists that some records read down to their elements. */
export const checked = {
  guidance_unit: list(text),
  co_organizer: list(text),
  late_punish: list(LatePunish),
  region_restrict: list(list(any)),
};
