import { LoginMode, type VerificationCodeType } from '../../common/enums.ts';
import { KtLocalStorage } from '../../common/store.ts';
import type { View } from '../../common/view.ts';
import { UserInfo } from '../../models/account.ts';
import { convert } from '../../models/fields.ts';
import { CdnInfoProvider, LoginPhoneNumberProvider, UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { call, changeOnce, once, orRefusal, session } from '../call.ts';
import { endpoints } from '../endpoints.ts';
import { anyPage, changeUser, endingLogin, loginFailed, loginSuccess, logOut, refreshUser } from '../login.ts';

export { resumeLogin, tokenLogin } from '../login.ts';

type Account = { areaCode: string; phoneNumber: string };

/** On a seat device that a match has been given: the id of that match. Its player is then logged in. */
export async function preLogin(view: View): Promise<number | undefined> {
  const reply = await call(endpoints.preLogin, { scene_type: 1 });
  const matchId = reply.match_device_bind_status ? (reply.match_device_info?.match_id ?? 0) : 0;
  if (matchId < 1) {
    if (view.mounted) read(CdnInfoProvider).setCdnUrl(reply.game_env_config?.cdn_base_url ?? '');
    return undefined;
  }
  if (view.mounted) {
    read(ProLoginInfoProvider).initData(reply.match_device_info);
    read(UserLoginDeviceProvider).clearAll();
  }
  await loginSuccess(anyPage, convert(UserInfo, reply.user_info as object));
  return matchId;
}

export function passwdLogin(view: View, { passwd, ...account }: Account & { passwd: string }): Promise<UserInfo> {
  void KtLocalStorage.setLastLoginMode(LoginMode.password);
  return login(view, () => call(endpoints.passwdLogin, { ...numberOf(account), passwd }));
}

export function smsCodeLogin(view: View, { smsCode, ...account }: Account & { smsCode: string }): Promise<UserInfo> {
  void KtLocalStorage.setLastLoginMode(LoginMode.sms);
  return login(view, () => call(endpoints.smsCodeLogin, { ...numberOf(account), sms_code: smsCode }));
}

/** Where the answer gets lost, the chosen password opens the new account. */
export function phoneNumberRegister(
  view: View,
  { passwd, smsCode, ...account }: Account & { passwd: string; smsCode: string },
): Promise<UserInfo> {
  const phone = numberOf(account);
  const register = () => call(endpoints.phoneNumberRegister, { ...phone, sms_code: smsCode, passwd });
  const find = () => orRefusal(call(endpoints.passwdLogin, { ...phone, passwd }), () => undefined);
  return login(view, () => once(`account of ${account.areaCode} ${account.phoneNumber}`, register, find));
}

export async function getUserInfo(view: View): Promise<UserInfo> {
  const user = await refreshUser(() => call(endpoints.getUserInfo, {}));
  if (!view.mounted) throw await loginFailed();
  return user;
}

/** Answers what the server says to it, if it says anything. */
export async function sendSmsCode(
  areaCode: string,
  phoneNumber: string,
  type: VerificationCodeType,
): Promise<string | null> {
  const reply = await call(endpoints.sendSmsCode, { ...numberOf({ areaCode, phoneNumber }), scene_id: type });
  const { message } = Object(reply);
  return typeof message === 'string' ? message : null;
}

/** Sets a new password, or the first one. Where the answer gets lost, the new password opens the account or doesn't. */
export async function forgotPasswd({
  newPasswd,
  smsCode,
  ...account
}: Account & { newPasswd: string; smsCode: string }): Promise<void> {
  const own = session;
  const phone = numberOf(account);
  const logIn = () => call(endpoints.passwdLogin, { ...phone, passwd: newPasswd });
  await once(
    `password of ${account.areaCode} ${account.phoneNumber}`,
    () => call(endpoints.forgotPasswd, { ...phone, sms_code: smsCode, new_passwd: newPasswd }).then(() => true),
    () => {
      // This opens the account anew, and ends the login of before.
      const opens = read(UserAuthInfo).isNotLogin ? logIn() : endingLogin(() => refreshUser(logIn, { isChange: true }));
      return orRefusal(
        opens.then(() => true),
        ({ isNewDevice }) => isNewDevice || undefined,
      );
    },
  );
  if (session === own) read(UserInfoProvider).setHasPassword(true);
}

export const verifyOldPhoneNumber = (oldSmsCode: string) =>
  call(endpoints.verifyOldPhoneNumber, { old_sms_code: oldSmsCode });

export const changePhoneNumber = ({
  areaCode,
  phoneNumber,
  smsCode,
  oldSmsCode,
}: Account & { smsCode: string; oldSmsCode: string }) =>
  changeUser(
    `number ${areaCode} ${phoneNumber}`,
    () =>
      call(endpoints.changePhoneNumber, {
        area_code: areaCode,
        phone_number: phoneNumber,
        sms_code: smsCode,
        old_sms_code: oldSmsCode,
      }),
    ({ area_code, tel }) => area_code === areaCode && tel === phoneNumber,
  );

/**
 * Gives up the account. Nothing of it stays on the phone. Answers whether its user was still there: somebody else may have
 * logged in meanwhile.
 */
export async function removeAccount(smsCode: string): Promise<boolean> {
  const own = session;
  const { uid } = read(UserAuthInfo);
  await endingLogin(() =>
    once(
      `removal of ${uid}`,
      () => call(endpoints.removeAccount, { sms_code: smsCode }).then(() => true),
      () =>
        orRefusal(
          call({ ...endpoints.getUserInfo, checkToken: false }, {}).then(() => undefined),
          // A login that the user has ended is refused, too, and tells nothing about the account.
          ({ isAboutLogin }) => (isAboutLogin && session === own) || undefined,
        ),
    ),
  );
  if (uid !== read(UserAuthInfo).uid) return false;
  void KtLocalStorage.setPhoneNumber('');
  read(LoginPhoneNumberProvider).setPhoneNum('');
  void logOut();
  return true;
}

export const getUserDeviceInfoList = () => call(endpoints.getUserDeviceInfoList, {});
export const deleteUserDeviceInfo = (deviceId: string) =>
  changeOnce(endpoints.deleteUserDeviceInfo, { device_id: deviceId }, async () =>
    (await getUserDeviceInfoList()).every(({ device_id }) => device_id !== deviceId),
  );

const numberOf = ({ areaCode, phoneNumber }: Account) => ({ phone_number: phoneNumber, area_code: areaCode });

async function login(view: View, ask: () => Promise<UserInfo>): Promise<UserInfo> {
  const user = await endingLogin(ask);
  await loginSuccess(view, user);
  return user;
}
