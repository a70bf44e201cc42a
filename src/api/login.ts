import { KtEvent, LoginRefusedEvent, LoginSuccessEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { View } from '../common/view.ts';
import type { UserInfo } from '../models/account.ts';
import { ApiError } from '../net/api_error.ts';
import { identityHeaders } from '../net/http.ts';
import { platform } from '../platform/index.ts';
import {
  CdnInfoProvider,
  checkServerConfiguration,
  LoginPhoneNumberProvider,
  UserAuthInfo,
  UserInfoProvider,
  UserPreferencesProvider,
} from '../state/account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../state/circles.ts';
import { forget, read } from '../state/holder.ts';
import { UnreadMsgCountProvider } from '../state/messages.ts';
import { VipInfoProvider } from '../state/vip.ts';
import { beginSession, call, type FillOptions, fill, once, session } from './call.ts';
import { endpoints } from './endpoints.ts';
import { accountHint } from './ws_interceptor.ts';
import { KtWsManager } from './ws_manager.ts';

/** For how many seconds a login waits for the hall to accept it. */
const hallWait = 15;

/**
 * What follows the server's good answer to every login. Whoever was logged in isn't any more, and the new user is one only
 * when the hall agrees, too: until then, and if it doesn't, nobody is. Who has left the page meanwhile doesn't log in, and
 * nothing stays of it, as the phone may be somebody else's.
 */
export async function loginSuccess(view: View, user: UserInfo): Promise<void> {
  if (!view.mounted) {
    void tellLogOut(user);
    throw await loginFailed();
  }
  const own = beginLogin(view);
  saveInfo(user);
  // What somebody else was there, this user may not be.
  forget(CommunityDetailsProvider);
  forget(UnionDetailsProvider);
  forget(VipInfoProvider);
  read(UnreadMsgCountProvider).clear();
  await getUserPreferences();
  const isWanted = () => session === own && view.mounted && !KtWsManager.refusal;
  if (isWanted()) {
    void connectGameWs(user);
    void connectHallWs(user);
  }
  if (!(await isAccepted(isWanted))) {
    const refusal = session === own && view.mounted && KtWsManager.refusal;
    if (session === own) forgetLogin();
    if (!view.mounted) void tellLogOut(user);
    if (!refusal) throw await loginFailed();
    const message = await accountHint(refusal.code);
    if (view !== anyPage) KtEvent.fire(new LoginRefusedEvent(message));
    throw new ApiError(-10001, message);
  }
  saveNumber(known);
  read(UserAuthInfo).initData(known);
  KtEvent.fire(new LoginSuccessEvent());
}

/** Whether the hall accepts the login. In the background its line is closed, so that time doesn't count. */
async function isAccepted(isWanted: () => boolean): Promise<boolean> {
  for (let seconds = 0; seconds < hallWait && isWanted(); seconds += platform.app.resumed ? 1 : 0) {
    if (await KtWsManager.waitForLogin(1000)) return isWanted();
  }
  return false;
}

/** The server's answer was good, and yet nobody is logged in. */
export const loginFailed = async () =>
  new ApiError(0, (await KtLocalizations.getLocalizations()).networkAbnormalityPleaseTryAgainLater);

/**
 * Logs in with what this phone still knows of the last login. What the server refuses is forgotten. While nobody has said
 * anything about it, `resumeLogin` may try again.
 */
export async function tokenLogin(): Promise<void> {
  const own = beginLogin(anyPage);
  const user = await untilKnown(() => call(endpoints.getUserInfo, {})).catch((failure) => {
    if (session === own && failure.isAboutLogin) forgetLogin();
    if (tried === own) tried = 0;
    throw failure;
  });
  if (session !== own) throw await loginFailed();
  await loginSuccess(anyPage, user);
}

/** For whoever is a guest only because the line was away when the app started. A login that is under way goes first. */
export async function resumeLogin(): Promise<void> {
  const isStored = Boolean(await KtLocalStorage.getToken());
  if (isStored && read(UserAuthInfo).isNotLogin && session !== tried) await tokenLogin();
}

/**
 * Whoever is about to log in by hand may be somebody else: the stored login isn't tried any longer, and nobody hears what
 * comes of it. It stays stored for `resumeLogin`.
 */
export function giveWay(): void {
  if (isByItself && session === tried && read(UserAuthInfo).isNotLogin) endLogin();
}

/** The servers may learn of a login a moment late, too: they are asked once more before a refusal counts. */
const untilKnown = <T>(ask: () => Promise<T>): Promise<T> =>
  ask().catch(async (failure) => {
    if (!failure.isAboutLogin || !(await KtLocalStorage.getToken())) throw failure;
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return ask();
  });

/** What logs in by itself goes on wherever the user is by then. Only a login by hand ends with its page. */
export const anyPage: View = { mounted: true };

/** Ends the login on this phone. It never fails: without a network the server just isn't told. */
export async function logOut(): Promise<void> {
  logger.debug(`logOut uid: ${read(UserAuthInfo).uid}`);
  const stored = Promise.all([KtLocalStorage.getToken(), KtLocalStorage.getUserId()]);
  // The phone forgets it at once, as the server's answer may never come.
  forgetLogin();
  const [user_token, user_id] = await stored;
  if (!user_token || user_id === null) return;
  await tellLogOut({ user_id, user_token });
  void KtLocalStorage.removePushClientId();
}

/** Takes along who asks, as this phone doesn't keep that login. */
async function tellLogOut({ user_id, user_token }: Pick<UserInfo, 'user_id' | 'user_token'>): Promise<void> {
  const identity = { ...(await identityHeaders()), 'user-id': String(user_id), 'user-token': user_token ?? '' };
  await call(endpoints.logout, {}, identity).catch((e) => logger.error('HttpApi.logout e: ', e));
}

/** The session in which a login was tried last. While it lasts, the hall or the server still has to accept that one. */
let tried = 0;
/** Nobody has asked for that one: it is what the phone has stored. */
let isByItself = false;

/** Whoever was logged in isn't any more, and somebody is about to be. Answers the session, which ends when that does. */
function beginLogin(view: View): number {
  endLogin();
  tried = session;
  isByItself = view === anyPage;
  return session;
}

/** The session whose user is changing something that ends the login, or gives it another token. */
let ending = -1;

/** Whether somebody is logged in who has to hear when that ends: not whoever is just ending it. */
export const hasLogin = () => !read(UserAuthInfo).isNotLogin && session !== ending;

/**
 * The hall and the servers would tell the user that the login has expired, before the answer is here that says why. Whoever
 * logs in meanwhile has a line of their own.
 */
export async function endingLogin<T>(change: () => Promise<T>): Promise<T> {
  const own = session;
  ending = own;
  void KtWsManager.dispose();
  try {
    return await change();
  } finally {
    const isStillIn = session === own && (await KtLocalStorage.getToken()) !== null;
    if (isStillIn) KtWsManager.reconnect();
    // It may learn of another token a moment late.
    void KtWsManager.waitForLogin(isStillIn ? 10_000 : 0).then(() => {
      if (ending === own) ending = -1;
    });
  }
}

/** Nobody is logged in: for the pages, in the hall, for the servers and at the next start. */
function forgetLogin(): void {
  endLogin();
  void KtLocalStorage.removeToken();
  void KtLocalStorage.removeUserId();
}

function endLogin(): void {
  beginSession();
  read(UserAuthInfo).clear();
  void KtWsManager.dispose();
}

/** The account as the server told it last. */
let known = {} as UserInfo;

function saveInfo(user: UserInfo): void {
  known = user;
  void KtLocalStorage.setToken(user.user_token ?? '');
  void KtLocalStorage.setUserId(user.user_id ?? 0);
  read(UserInfoProvider).initData(user);
  read(CdnInfoProvider).setCdnUrl(user.cdn_base_url);
  checkServerConfiguration(user);
}

/** With which the next login begins, and not with the one typed there before the account moved to another. */
function saveNumber({ area_code, tel }: UserInfo): void {
  void KtLocalStorage.setAreaCode(area_code ?? '');
  void KtLocalStorage.setPhoneNumber(tel ?? '');
  read(LoginPhoneNumberProvider).setPhoneNum(tel ?? '');
}

/** For the operations that answer the own account. The page that asked may be gone; the token may be a new one. */
export const refreshUser = (ask: () => Promise<UserInfo>, options?: FillOptions) =>
  fill(
    read(UserInfoProvider),
    ask,
    (user) => {
      saveInfo(user);
      if (read(UserAuthInfo).isNotLogin) return;
      saveNumber(user);
      read(UserAuthInfo).initData(user);
    },
    options,
  );

/**
 * The same for an operation that changes the account: what its answer leaves out stays as it was. `name` and `isDone` are
 * for `once`: where the answer gets lost, the account tells whether it was changed all the same.
 */
export const changeUser = (name: string, ask: () => Promise<UserInfo>, isDone: (user: UserInfo) => boolean) =>
  refreshUser(
    async () => {
      const answer = await once(name, ask, async () => {
        const user = await call(endpoints.getUserInfo, {});
        return isDone(user) ? user : undefined;
      });
      const told = Object.entries(answer).filter(([, value]) => value !== null);
      return { ...known, ...Object.fromEntries(told) } as UserInfo;
    },
    { isChange: true },
  );

async function getUserPreferences(): Promise<void> {
  try {
    await fill(
      read(UserPreferencesProvider),
      () => untilKnown(() => call(endpoints.getUserPreferences, {})),
      (preferences, holder) => holder.initData(preferences),
    );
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
