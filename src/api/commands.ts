/*
 * Describes the requests of the hall channel as data: an entry joins the name that is sent with
 * one description of what goes out and another of what comes back. Nothing is sent or decoded
 * here. The records themselves are described in the models, and the table mostly wraps them in the
 * envelope of a reply, such as a record whose `matches` is a list. The types of parameters and
 * results are inferred from these descriptions, so a change to an entry also changes what its
 * callers may pass and what they get. The keys of the table are for the code; the channel knows
 * only the names in `cmd`.
 */
import { any, entries, type Field, flag, int, list, optional, text } from '../models/fields.ts';
import * as hands from '../models/hands.ts';
import * as listed from '../models/listed_matches.ts';
import * as tables from '../models/live_tables.ts';
import * as match from '../models/match.ts';
import * as log from '../models/match_log.ts';
import * as rankings from '../models/rankings.ts';
import * as replies from '../models/replies.ts';
import * as rounds from '../models/rounds.ts';
import * as scoreboard from '../models/scoreboard.ts';
import * as signup from '../models/signup.ts';
import * as users from '../models/users.ts';
import * as venues from '../models/venues.ts';
import * as zones from '../models/zones.ts';

/**
 * `P` and `T` occur only inside the two `Field`s, so neither is written by hand: for `login`, `P`
 * follows from `entries({ uid: int, token: text })`. The defaults serve code that speaks of a
 * command without knowing which one; it then gets `unknown` and has to narrow the values itself.
 */
export type Command<P = unknown, T = unknown> = {
  /**
   * Written out, as it can't be derived from the key: `changeGameScore` is `change_game_score`,
   * but `getMatchLiveTableList` is `match_live_table_list`, without a "get". The key can be
   * renamed along with its uses in the code, while another text here asks for another command. As
   * a plain `string` it isn't checked by the compiler.
   */
  cmd: string;
  /**
   * A full `Field`, not a flat list of kinds as an HTTP endpoint has, so lists and records can be
   * nested: `matchSignup` carries a list of members. What isn't wrapped in `optional` has to be
   * there: `getOfficialMatchesList` does without `pageno`, `getCommunityMatchesList` doesn't. A
   * command without parameters still has `entries({})`.
   */
  params: Field<P>;
  /** What `result` of the reply holds. */
  result: Field<T>;
};

/**
 * Returns what it is given; its use is inference. Each call fixes `P` and `T` for one entry, so
 * the table keeps its exact keys and types. Annotating the table as a record of `Command` would
 * turn them into `unknown`. Mind the order, parameters before result: both are `Field`s, so
 * swapping them compiles here and shows only where the command is used.
 */
const command = <P, T>(cmd: string, params: Field<P>, result: Field<T>): Command<P, T> => ({ cmd, params, result });

/**
 * Every command of the hall channel. The app sends them through `KtWsApi`; the development back end checks what comes in
 * with the same table.
 */
export const commands = {
  login: command('login', entries({ uid: int, token: text }), any),
  heartbeat: command('heartbeat', entries({}), any),
  getMatchDetail: command('get_match_detail', entries({ matchid: int }), entries({ match: match.MatchLiveListItemData, detail: match.MatchDetailsSupplementaryData })),
  getMatchScoreboard: command('get_match_scoreboard', entries({ matchid: int }), entries({ scoreboard: scoreboard.MatchScoreboardData })),
  getOfficialMatchesList: command('get_official_matches_list', entries({ match_type: int, pageno: optional(int), pagesize: optional(int), only_recommend: int }), entries({ matches: list(match.MatchLiveListItemData) })),
  getCommunityMatchesList: command('get_community_matches_list', entries({ community_id: int, match_type: int, pageno: int, pagesize: int }), entries({ matches: list(match.MatchLiveListItemData) })),
  getUnionMatchesList: command('get_union_matches_list', entries({ union_id: int, match_type: int, pageno: int, pagesize: int }), entries({ matches: list(match.MatchLiveListItemData) })),
  getTrainingList: command('get_training_list', entries({}), entries({ matches: list(listed.TrainingMatchData) })),
  getCommunityList: command('get_community_list', entries({ pageno: int, pagesize: int }), entries({ communities: list(venues.CommunityListItemData) })),
  getUnionList: command('get_union_list', entries({}), entries({ unions: list(zones.UnionListItemData) })),
  getMatchPlayerList: command('get_match_player_list', entries({ matchid: int, skip_count: int, page_size: int }), entries({ users: list(signup.MatchLivePlayerItemData) })),
  getMatchRank: command('get_match_rank', entries({ matchid: int }), entries({ rank: list(rankings.MatchRankData) })),
  getMatchRoundList: command('get_match_round_list', entries({ matchid: int, teamid: int, tab_filter: optional(int) }), entries({ rouds: list(rounds.MatchRoundListItemData) })),
  // The tables of a match, for its referees. `roundid` counts from 0, and `round` from 1.
  getMatchLiveTableList: command(
    'match_live_table_list',
    entries({ matchid: int, roundid: optional(int), tab_filter: optional(int), is_referee: optional(flag), is_timeout: optional(flag), is_objected: optional(flag), tableid_list: optional(list(int)), page_no: optional(int), page_size: optional(int) }),
    entries({ data: entries({ tdata: list(tables.MatchLiveTableData) }) }),
  ),
  getMatchTableGameList: command('match_table_game_list', entries({ matchid: int, tableid: int, roundid: int }), entries({ data: tables.MatchTableGameData })),
  getMatchLiveTableCount: command('match_live_table_count', entries({ matchid: int }), entries({ data: tables.MatchLiveTableCountData })),
  changeGameScore: command('change_game_score', entries({ matchid: int, tableid: int, round: int, game: int, teamid: int, match_point_rate: text }), any),
  matchSignupCheck: command('match_signup_check', entries({ matchid: int }), any),
  matchSignup: command('match_signup', entries({ matchid: int, team_name: text, team_members: list(signup.SignupMember) }), any),
  /** `uid` is the team's captain. */
  matchCancelSignup: command('match_cancel_signup', entries({ matchid: int, uid: int }), any),
  /** The places of a match that is over. */
  matchUserRank: command('match_user_rank', entries({ matchid: int, pageno: int, pagesize: int }), entries({ ranks: list(rankings.MatchUserRankData) })),
  getRankings: command('get_rankings', entries({ pageno: int, pagesize: int, rank_type: int, filter_type: int }), entries({ my_rank: rankings.RankData, rankings: list(rankings.RankData) })),
  userMatchRecord: command('user_match_record', entries({ uid: int, pageno: int, pagesize: int }), entries({ records: list(users.UserMatchRecordData) })),
  /** The place of the user's own team, and those of all, in a match of the log. */
  getMatchlogRank: command('get_matchlog_rank', entries({ matchid: int, pageno: int, pagesize: int, starttime: int }), entries({ my_rank: rankings.MatchLogRankData, rankings: list(rankings.MatchLogRankData) })),
  getAllHandRecordsV2: command('get_all_hand_records_v2', entries({}), entries({ records: list(log.HandRecordDataV2) })),
  getMatchlogRecordsV2: command('get_matchlog_records_v2', entries({ game_type: text, pageno: int, pagesize: int }), entries({ records: list(log.HandRecordDataV2) })),
  getMatchHandRecordsV2: command('get_match_hand_records_v2', entries({ matchid: int, starttime: int, uid: int, teamid: int, uid_close: optional(int) }), entries({ records: list(hands.MatchHandRecordsV2Data) })),
  getHandRecords: command('get_hand_records', entries({ pageno: int, pagesize: int }), entries({ records: list(hands.HandRecordsItemData) })),
  getMatchCollectRecords: command('get_match_collect_records', entries({}), entries({ records: list(log.MatchRecordCollectItemData) })),
  collectMatchRecord: command('collect_match_record', entries({ id: int }), any),
  cancelCollectMatchRecord: command('cancel_collect_match_record', entries({ id: int }), any),
  getRemarkList: command('get_remark_list', entries({}), entries({ logs: list(users.RemarkInfo) })),
  modifyRemark: command('modify_remark', entries({ dstuid: int, remark: text }), any),
  userHonorRank: command('user_honor_rank', entries({ uid: int }), users.UserHonorRankData),
  userCheckDevice: command('user_check_device', entries({ matchid: int }), replies.UserCheckDeviceResult),
  userLoginDevice: command('user_login_device', entries({ device_uid: int, matchid: int, device_id: text }), replies.UserLoginDeviceResult),
  getUserByDevice: command('get_user_by_device', entries({ matchid: int, device_id: text }), replies.GetUserByDeviceResult),
};
