import { logger } from '../common/logger.ts';
import type { View } from '../common/view.ts';
import { decode } from '../models/fields.ts';
import type { MatchLiveListItemData } from '../models/match.ts';
import type { MatchScoreboardData } from '../models/scoreboard.ts';
import { ApiError, toApiError } from '../net/api_error.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../state/match.ts';
import { type Command, commands } from './commands.ts';
import { KtWsManager } from './ws_manager.ts';

/** One operation for each thing that the hall can be asked. All of them fail with an `ApiError`. */
export const KtWsApi = {
  /** Makes the match the one that the user is looking at. */
  async getMatchDetail(view: View, matchId: number): Promise<MatchLiveListItemData> {
    const { match, detail } = await ask(commands.getMatchDetail, { matchid: matchId });
    if (view.mounted) {
      read(MatchDetailsProvider).initDetailsData(match);
      read(MatchDetailsProvider).initSupplementaryData(detail);
    }
    return match;
  },

  /** How that match stands now. */
  async getMatchScoreboard(view: View, matchId: number): Promise<MatchScoreboardData> {
    const { scoreboard } = await ask(commands.getMatchScoreboard, { matchid: matchId });
    if (view.mounted) {
      read(MatchDetailsProvider).initScoreBoardData(scoreboard);
      read(MatchScoreboardProvider).initData(scoreboard);
    }
    return scoreboard;
  },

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

async function ask<P extends object, T>({ cmd, result }: Command<P, T>, params: P): Promise<T> {
  try {
    return decode(result, await KtWsManager.send(cmd, params));
  } catch (cause) {
    if (!(cause instanceof ApiError)) logger.error(`[KtWsApi] ${cmd}: `, cause);
    throw await toApiError(cause);
  }
}
