import type { View } from '../common/view.ts';
import { CdnInfoProvider } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { call } from './call.ts';
import { endpoints } from './endpoints.ts';

/** One operation for each thing that the server can be asked over HTTP. All of them fail with an `ApiError`. */
export const HttpApi = {
  getFunctionInfo: () => call(endpoints.getFunctionInfo, {}),

  /** Whether this is a seat device that a match has been given, with its player now logged in. */
  async preLogin(view: View): Promise<boolean> {
    const { game_env_config } = await call(endpoints.preLogin, { scene_type: 1 });
    if (view.mounted) read(CdnInfoProvider).setCdnUrl(game_env_config?.cdn_base_url ?? '');
    return false;
  },

  /** Logs in with what this phone still knows of the last login. */
  tokenLogin: (_view: View) => call(endpoints.getUserInfo, {}),
};
