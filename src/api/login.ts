import { KtEvent, LoginSuccessEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { View } from '../common/view.ts';
import type { UserInfo } from '../models/account.ts';
import { ApiError } from '../net/api_error.ts';
import {
  CdnInfoProvider,
  checkServerConfiguration,
  UserAuthInfo,
  UserInfoProvider,
  UserPreferencesProvider,
} from '../state/account.ts';
import { read } from '../state/holder.ts';
import { call } from './call.ts';
import { endpoints } from './endpoints.ts';

/** A login that didn't come about although the server's answer was good. */
export const loginFailed = async () =>
  new ApiError(0, (await KtLocalizations.getLocalizations()).networkAbnormalityPleaseTryAgainLater);

/** What follows every login reply: the user is logged in only when this has ended well. */
export async function loginSuccess(view: View, user: UserInfo): Promise<void> {
  if (!view.mounted) throw await loginFailed();
  saveInfo(user);
  await getUserPreferences(view);
  if (view.mounted) read(UserAuthInfo).initData(user);
  KtEvent.fire(new LoginSuccessEvent());
}

function saveInfo(user: UserInfo): void {
  void KtLocalStorage.setToken(user.user_token ?? '');
  void KtLocalStorage.setUserId(user.user_id ?? 0);
  void KtLocalStorage.setAreaCode(user.area_code ?? '');
  void KtLocalStorage.setPhoneNumber(user.tel ?? '');
  read(UserInfoProvider).initData(user);
  read(CdnInfoProvider).setCdnUrl(user.cdn_base_url);
  checkServerConfiguration(user);
}

async function getUserPreferences(view: View): Promise<void> {
  try {
    const preferences = await call(endpoints.getUserPreferences, {});
    if (view.mounted) read(UserPreferencesProvider).initData(preferences);
  } catch (e) {
    logger.error('_getUserPreferences err: ', e);
  }
}

const currentLogin = async () => `${await KtLocalStorage.getUserId()} ${await KtLocalStorage.getToken()}`;

/** An operation that answers the own account anew, which the app then goes on with. */
export async function refreshUser(view: View, ask: () => Promise<UserInfo>): Promise<UserInfo> {
  const login = await currentLogin();
  const user = await ask();
  // Whoever has logged out meanwhile stays logged out.
  if (view.mounted && login === (await currentLogin())) saveInfo(user);
  return user;
}
