import type { RoomStatus } from '../common/enums.ts';
import { logger } from '../common/logger.ts';
import { decode } from '../models/fields.ts';
import type { MatchLogRankData, RankData } from '../models/rankings.ts';
import type { MatchScoreboardData } from '../models/scoreboard.ts';
import type { SingUpTeammateInfo } from '../models/signup.ts';
import { ApiError, toApiError } from '../net/api_error.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider } from '../state/match.ts';
import { fill } from './call.ts';
import { type Command, commands } from './commands.ts';
import { KtWsManager } from './ws_manager.ts';

/** One operation for each thing that the hall can be asked. All of them fail with an `ApiError`. */
export const KtWsApi = {
  /**
   * A match as it stands for the user. Pages that show it follow. What invites others to it comes with
   * `HttpApi.getMatchDetail`.
   */
  getMatchDetail: async (matchId: number) =>
    (
      await fill(
        read(MatchDetailsProvider, matchId),
        () => askAbout(matchId, commands.getMatchDetail),
        ({ match, detail }, holder) => {
          if (!holder.isShown) return;
          holder.initDetailsData(match);
          holder.initSupplementaryData(detail);
        },
      )
    ).match,

  /** How it stands now. */
  async getMatchScoreboard(matchId: number): Promise<MatchScoreboardData> {
    const match = read(MatchDetailsProvider, matchId);
    const { scoreboard } = await fill(
      match.scoreboard,
      () => askAbout(matchId, commands.getMatchScoreboard),
      ({ scoreboard }) => match.isShown && match.initScoreBoardData(scoreboard),
    );
    return scoreboard;
  },

  /** All of them, unless one page is asked for; the first is 0. */
  getOfficialMatchesList: async (
    matchType: number,
    { pageno, pagesize, onlyRecommend = 0 }: { pageno?: number; pagesize?: number; onlyRecommend?: number } = {},
  ) =>
    (
      await ask(commands.getOfficialMatchesList, {
        match_type: matchType,
        pageno: pageno ?? null,
        pagesize: pagesize ?? null,
        only_recommend: onlyRecommend,
      })
    ).matches,

  /** The matches of a venue. The first page is 0, as in all lists of the hall. */
  getCommunityMatchesList: async (communityId: number, matchType: number, page: number, pageSize: number) =>
    (
      await ask(commands.getCommunityMatchesList, {
        community_id: communityId,
        match_type: matchType,
        pageno: page,
        pagesize: pageSize,
      })
    ).matches,

  getUnionMatchesList: async (unionId: number, matchType: number, page: number, pageSize: number) =>
    (
      await ask(commands.getUnionMatchesList, {
        union_id: unionId,
        match_type: matchType,
        pageno: page,
        pagesize: pageSize,
      })
    ).matches,

  getTrainingList: async () => (await ask(commands.getTrainingList, {})).matches,

  /** The user's venues. */
  getCommunityList: async (page: number, pageSize: number) =>
    (await ask(commands.getCommunityList, { pageno: page, pagesize: pageSize })).communities,

  /** The user's zones. */
  getUnionList: async () => (await ask(commands.getUnionList, {})).unions,

  /** Who has signed up. The first page is 0. */
  getMatchPlayerList: async (matchId: number, page: number, pageSize: number) =>
    (await ask(commands.getMatchPlayerList, { matchid: matchId, skip_count: page, page_size: pageSize })).users,

  getMatchRank: async (matchId: number) => (await ask(commands.getMatchRank, { matchid: matchId })).rank,

  /** The rounds of a team, in one of the two rooms where there are two. */
  getMatchRoundList: async (matchId: number, teamId: number, room: RoomStatus | null = null) =>
    (await ask(commands.getMatchRoundList, { matchid: matchId, teamid: teamId, tab_filter: room })).rouds,

  /** Fails, saying why, for a user who may not sign up. */
  matchSignupCheck: (matchId: number) => ask(commands.matchSignupCheck, { matchid: matchId }),

  /** The captain or single player comes first; who enters alone has no team name. */
  matchSignup: (matchId: number, members: SingUpTeammateInfo[], teamName = '') =>
    ask(commands.matchSignup, {
      matchid: matchId,
      team_name: teamName,
      team_members: members.map(({ uid, name, icon }) => ({ uid, name, icon })),
    }),

  /** Withdraws a team, for its referee, by its captain. */
  matchCancelSignup: (matchId: number, captainId: number) =>
    ask(commands.matchCancelSignup, { matchid: matchId, uid: captainId }),

  /**
   * The tables of a round, the first of which is 0, or of the one that is played. Only those of one room, those that need
   * a referee for some reason, or some by their ids, if that is wanted.
   */
  getMatchLiveTableList: async (
    matchId: number,
    round: number | null = null,
    wanted: {
      tabFilter?: RoomStatus | null;
      isReferee?: boolean;
      isTimeOut?: boolean;
      isObjected?: boolean;
      tableIdList?: number[];
      pageNo?: number;
      pageSize?: number;
    } = {},
  ) =>
    (
      await ask(commands.getMatchLiveTableList, {
        matchid: matchId,
        roundid: round,
        tab_filter: wanted.tabFilter ?? null,
        is_referee: wanted.isReferee ?? null,
        is_timeout: wanted.isTimeOut ?? null,
        is_objected: wanted.isObjected ?? null,
        tableid_list: wanted.tableIdList ?? null,
        page_no: wanted.pageNo ?? null,
        page_size: wanted.pageSize ?? null,
      })
    ).data.tdata,

  /** What was played at a table in a round, the first of which is 0. */
  getMatchTableGameList: async (matchId: number, round: number, tableId: number) =>
    (await ask(commands.getMatchTableGameList, { matchid: matchId, tableid: tableId, roundid: round })).data,

  /** How many tables need a referee. */
  getMatchLiveTableCount: async (matchId: number) =>
    (await ask(commands.getMatchLiveTableCount, { matchid: matchId })).data,

  /** Corrects the rate of a team in one deal. Here rounds and deals count from 1, and the rate is the text of a share. */
  changeGameScore: (matchId: number, tableId: number, round: number, game: number, teamId: number, rate: string) =>
    ask(commands.changeGameScore, {
      matchid: matchId,
      tableid: tableId,
      round,
      game,
      teamid: teamId,
      match_point_rate: rate,
    }),

  /** What the places of a match have earned. The first page is 0, as in the two lists below. */
  matchUserRank: async (matchId: number, page: number, pageSize: number) =>
    (await ask(commands.matchUserRank, { matchid: matchId, pageno: page, pagesize: pageSize })).ranks,

  /** The own place, and one page of all, by a `RankListFilterType`. */
  async getRankings(filterType: number, page: number, pageSize: number): Promise<[own: RankData, page: RankData[]]> {
    const params = { pageno: page, pagesize: pageSize, rank_type: 1, filter_type: filterType };
    const { my_rank, rankings } = await ask(commands.getRankings, params);
    return [my_rank, rankings];
  },

  /** The standings of a match in the user's log: the own place, and one page of all. The first page is 0. */
  async getMatchlogRank(
    matchId: number,
    startTime: number,
    page: number,
    pageSize: number,
  ): Promise<[own: MatchLogRankData, page: MatchLogRankData[]]> {
    const params = { matchid: matchId, pageno: page, pagesize: pageSize, starttime: startTime };
    const { my_rank, rankings } = await ask(commands.getMatchlogRank, params);
    return [my_rank, rankings];
  },

  /** Every match that the user has played in the last 30 days. */
  getAllHandRecordsV2: async () => (await ask(commands.getAllHandRecordsV2, {})).records,

  /** Those of some formats. The first page is 0. */
  getMatchlogRecordsV2: async (gameTypes: readonly number[], page: number, pageSize: number) =>
    (await ask(commands.getMatchlogRecordsV2, { game_type: gameTypes.join(), pageno: page, pagesize: pageSize }))
      .records,

  /** The rounds of a team with their deals, of a team of four as these two members played them, one in each room. */
  getMatchHandRecordsV2: async (team: {
    matchId: number;
    startTime: number;
    uid: number;
    teamId: number;
    closeRoomUid?: number | null;
  }) =>
    (
      await ask(commands.getMatchHandRecordsV2, {
        matchid: team.matchId,
        starttime: team.startTime,
        uid: team.uid,
        teamid: team.teamId,
        uid_close: team.closeRoomUid ?? null,
      })
    ).records,

  /** The user's deals, without matches or results. The first page is 0. */
  getHandRecords: async (page: number, pageSize: number) =>
    (await ask(commands.getHandRecords, { pageno: page, pagesize: pageSize })).records,

  /** The deals that the user has collected, by match. */
  getMatchCollectRecords: async () => (await ask(commands.getMatchCollectRecords, {})).records,

  /** By the `id` in the deal's `detail`. */
  collectMatchRecord: (id: number) => ask(commands.collectMatchRecord, { id }),
  cancelCollectMatchRecord: (id: number) => ask(commands.cancelCollectMatchRecord, { id }),

  /** What the user has noted about other players. */
  getRemarkList: async () => (await ask(commands.getRemarkList, {})).logs,
  modifyRemark: (userId: number, remark: string) => ask(commands.modifyRemark, { dstuid: userId, remark }),

  userMatchRecord: async (page: number, pageSize: number, userId: number) =>
    (await ask(commands.userMatchRecord, { uid: userId, pageno: page, pagesize: pageSize })).records,

  userHonorRank: (userId: number) => ask(commands.userHonorRank, { uid: userId }),

  /** The user's own seat in the round that is played, or comes next. */
  userCheckDevice: (matchId: number) => ask(commands.userCheckDevice, { matchid: matchId }),

  /** Sits down at a seat device, which then plays for the user. */
  userLoginDevice: (deviceUid: number, matchId: number, deviceId: string) =>
    ask(commands.userLoginDevice, { device_uid: deviceUid, matchid: matchId, device_id: deviceId }),

  /** Who plays at a seat device. */
  getUserByDevice: (matchId: number, deviceId: string) =>
    ask(commands.getUserByDevice, { matchid: matchId, device_id: deviceId }),
};

/** A match may be called off at any time. Whoever asks learns it for all pages that show it. */
async function askAbout<T>(matchId: number, command: Command<{ matchid: number }, T>): Promise<T> {
  const match = read(MatchDetailsProvider, matchId);
  try {
    const answer = await ask(command, { matchid: matchId });
    doubts.delete(match);
    return answer;
  } catch (cause) {
    const { isNotFound, isRefusal } = cause as ApiError;
    if (isNotFound && match.isShown) match.setGone();
    else if (isRefusal && !match.isGone) void lookAgain(match);
    throw cause;
  }
}

/**
 * Any code may mean that a match is gone. But a busy server refuses with words, too: only what it says three times holds, and
 * nothing once it has answered anything about the match.
 */
async function lookAgain(match: MatchDetailsProvider): Promise<void> {
  if (doubts.has(match)) return;
  const doubt = Symbol();
  const isInDoubt = () => match.isShown && doubts.get(match) === doubt;
  doubts.set(match, doubt);
  let refusal: ApiError | null = null;
  for (let i = 0; i < 2; i++) {
    await new Promise((resolve) => setTimeout(resolve, doubtPause * (0.8 + Math.random() * 0.4)));
    if (!isInDoubt()) break;
    refusal = await KtWsApi.getMatchDetail(match.matchId).then(
      () => null,
      (cause: ApiError) => cause,
    );
    if (!refusal?.isRefusal) break;
  }
  if (isInDoubt() && refusal?.isRefusal && !match.isGone) match.setGone(refusal.message);
  if (doubts.get(match) === doubt) doubts.delete(match);
}
const doubts = new Map<MatchDetailsProvider, symbol>();
const doubtPause = 10_000;

async function ask<P extends object, T>({ cmd, result }: Command<P, T>, params: P): Promise<T> {
  try {
    return decode(result, await KtWsManager.send(cmd, params));
  } catch (cause) {
    if (!(cause instanceof ApiError)) logger.error(`[KtWsApi] ${cmd}: `, cause);
    throw await toApiError(cause);
  }
}
