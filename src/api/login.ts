import { KtEvent, LoginSuccessEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { View } from '../common/view.ts';
import type { UserInfo } from '../models/account.ts';
import { ApiError } from '../net/api_error.ts';
import { platform } from '../platform/index.ts';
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
import { KtWsManager } from './ws_manager.ts';

/** For how many seconds a login waits for the hall to accept it. */
const hallWait = 15;

/**
 * What follows the server's good answer to every login. The user counts as logged in only when the hall agrees; until
 * then no page shows it.
 */
export async function loginSuccess(view: View, user: UserInfo): Promise<void> {
  if (!view.mounted) throw await loginFailed();
  saveInfo(user);
  await getUserPreferences(view);
  void connectGameWs(user);
  void connectHallWs(user);
  const token = user.user_token ?? '';
  if (!(await isAccepted(token))) {
    void forgetLogin(token);
    throw await loginFailed();
  }
  if (view.mounted) read(UserAuthInfo).initData(user);
  KtEvent.fire(new LoginSuccessEvent());
}

/**
 * Whether the hall accepts the login. In the background its line is closed, so that time doesn't count. A log-out or
 * another login ends the wait.
 */
async function isAccepted(token: string): Promise<boolean> {
  for (let seconds = 0; seconds < hallWait; seconds += platform.app.resumed ? 1 : 0) {
    const accepted = await KtWsManager.waitForLogin(1000);
    if ((await KtLocalStorage.getToken()) !== token) return false;
    if (accepted) return true;
  }
  return false;
}

/** The server's answer was good, and yet nobody is logged in. */
export const loginFailed = async () =>
  new ApiError(0, (await KtLocalizations.getLocalizations()).networkAbnormalityPleaseTryAgainLater);

/** Ends the login on this phone. It never fails: without a network the server just isn't told. */
export async function logOut(): Promise<void> {
  try {
    logger.debug(`logOut uid: ${read(UserAuthInfo).uid}`);
    read(UserAuthInfo).clear();
    void KtWsManager.dispose();
    const token = await KtLocalStorage.getToken();
    if (!token || (await KtLocalStorage.getUserId()) === null) return;
    await call(endpoints.logout, {}).catch((e) => logger.error('HttpApi.logout e: ', e));
    if (await forgetLogin(token)) await KtLocalStorage.removePushClientId();
  } catch (e) {
    logger.error('logOut e: ', e);
  }
}

/** Another login may have been made meanwhile, which stays. */
async function forgetLogin(token: string): Promise<boolean> {
  if ((await KtLocalStorage.getToken()) !== token) return false;
  // Until now a return from the background, or a late answer, could log in with it.
  void KtWsManager.dispose();
  await Promise.all([KtLocalStorage.removeToken(), KtLocalStorage.removeUserId()]);
  return true;
}

/** The account as the server told it last. */
let known: UserInfo | undefined;

function saveInfo(user: UserInfo): void {
  known = user;
  void KtLocalStorage.setToken(user.user_token ?? '');
  void KtLocalStorage.setUserId(user.user_id ?? 0);
  void KtLocalStorage.setAreaCode(user.area_code ?? '');
  void KtLocalStorage.setPhoneNumber(user.tel ?? '');
  read(UserInfoProvider).initData(user);
  read(CdnInfoProvider).setCdnUrl(user.cdn_base_url);
  checkServerConfiguration(user);
}

/** Takes over the own account from an operation that answers it, unless its user has logged out meanwhile. */
export async function refreshUser(view: View, ask: () => Promise<UserInfo>): Promise<UserInfo> {
  const token = await KtLocalStorage.getToken();
  const user = await ask();
  if (view.mounted && token !== null && token === (await KtLocalStorage.getToken())) saveInfo(user);
  return user;
}

/** The same for an operation that changes the account: what its answer leaves out stays as it was. */
export const changeUser = (view: View, ask: () => Promise<UserInfo>) =>
  refreshUser(view, async () => {
    const told = Object.entries(await ask()).filter(([, value]) => value !== null);
    return { ...known, ...Object.fromEntries(told) } as UserInfo;
  });

async function getUserPreferences(view: View): Promise<void> {
  try {
    const preferences = await call(endpoints.getUserPreferences, {});
    if (view.mounted) read(UserPreferencesProvider).initData(preferences);
  } catch (e) {
    logger.error('_getUserPreferences err: ', e);
  }
}

async function connectHallWs(user: UserInfo): Promise<void> {
  const url = socketUrl(user.game_ws_protocol, user.game_ws_ip, user.game_ws_port, user.game_ws_route);
  try {
    if (url) await KtWsManager.connect(url);
  } catch (e) {
    logger.error('_connectHallWs err: ', e);
  }
}

/** The table connects later; its channel is no part of the app's start. */
async function connectGameWs(user: UserInfo): Promise<void> {
  const url = socketUrl(user.engine_ws_protocol, user.engine_ws_ip, user.engine_ws_port, user.engine_ws_route);
  try {
    if (url) (await import('../net/game_message.ts')).GameMessage.updateUrl(url);
  } catch (e) {
    logger.error('_connectGameWs err: ', e);
  }
}

type Part = string | null;
const socketUrl = (protocol: Part, ip: Part, port: Part, route: Part) =>
  protocol === null || ip === null
    ? null
    : `${protocol}://${ip}${port === null ? '' : `:${port}`}${route === null ? '' : `/${route}`}`;
