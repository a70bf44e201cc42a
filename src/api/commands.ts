import { any, entries, type Field, int, text } from '../models/fields.ts';
import * as match from '../models/match.ts';
import * as replies from '../models/replies.ts';
import * as scoreboard from '../models/scoreboard.ts';
import * as users from '../models/users.ts';

export type Command<P = unknown, T = unknown> = {
  cmd: string;
  params: Field<P>;
  /** What `result` of the reply holds. */
  result: Field<T>;
};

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
  userHonorRank: command('user_honor_rank', entries({ uid: int }), users.UserHonorRankData),
  userCheckDevice: command('user_check_device', entries({ matchid: int }), replies.UserCheckDeviceResult),
  userLoginDevice: command('user_login_device', entries({ device_uid: int, matchid: int, device_id: text }), replies.UserLoginDeviceResult),
  getUserByDevice: command('get_user_by_device', entries({ matchid: int, device_id: text }), replies.GetUserByDeviceResult),
};
