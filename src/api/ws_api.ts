import { logger } from '../common/logger.ts';
import { decode } from '../models/fields.ts';
import { ApiError, toApiError } from '../net/api_error.ts';
import { type Command, commands } from './commands.ts';
import { KtWsManager } from './ws_manager.ts';

/** One operation for each thing that the hall can be asked. All of them fail with an `ApiError`. */
export const KtWsApi = {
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
