import { InformationType, LoginMode, type VerificationCodeType, type VideoType } from '../common/enums.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { View } from '../common/view.ts';
import { UserInfo } from '../models/account.ts';
import { WonderfulFreezeByMatchData } from '../models/content.ts';
import { any, convert, entries, type Field, list } from '../models/fields.ts';
import type { UnreadMsgCountData } from '../models/messages.ts';
import { CdnInfoProvider, UserAuthInfo } from '../state/account.ts';
import { ProLoginInfoProvider, UserLoginDeviceProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../state/match.ts';
import { UnreadMsgCountProvider } from '../state/messages.ts';
import { call } from './call.ts';
import { endpoints } from './endpoints.ts';
import { changeUser, loginFailed, loginSuccess, refreshUser } from './login.ts';
import { KtWsManager } from './ws_manager.ts';

type Account = { areaCode: string; phoneNumber: string };

/** One operation for each thing that the server can be asked over HTTP. All of them fail with an `ApiError`. */
export const HttpApi = {
  // What the platform tells everybody

  getFunctionInfo: () => call(endpoints.getFunctionInfo, {}),
  getAppLatestVersionInfo: () => call(endpoints.getAppLatestVersionInfo, {}),
  getBannerList: async () => (await call(endpoints.getBannerList, { type: 1 })).list,
  getNewsList: async (type: InformationType, page: number, pageSize: number, { tag }: { tag?: string } = {}) =>
    (await call(endpoints.getNewsList, { page, pageSize, type, tag })).list,
  getNewListGroupByTag: () => call(endpoints.getNewListGroupByTag, { type: InformationType.hotInfomation }),
  getVideoList: async (page: number, pageSize: number, type: VideoType) =>
    (await call(endpoints.getVideoList, { page, pageSize, type })).list,
  getVideoDetail: (id: number) => call(endpoints.getVideoDetail, { id: String(id) }),
  getLiveStreamList: async (page: number, pageSize: number) =>
    (await call(endpoints.getLiveStreamList, { page, pageSize })).list,
  /** The addresses of a few pictures. */
  async getWonderfulListByImage(): Promise<string[]> {
    const pictures = await wonderfulList(1, 4, 1, list(any));
    return pictures.filter((picture) => typeof picture === 'string');
  },
  getWonderfulListByMatch: async (page: number, pageSize: number) =>
    (await wonderfulList(page, pageSize, 2, entries({ list: list(WonderfulFreezeByMatchData) }))).list,
  getCustomerServiceInfo: async () => (await call(endpoints.getCustomerServiceInfo, {})).customer_service,

  // Logging in and out

  /** Whether this is a seat device that a match has been given, with its player now logged in. */
  async preLogin(view: View): Promise<boolean> {
    const reply = await call(endpoints.preLogin, { scene_type: 1 });
    const isBound = reply.match_device_bind_status && (reply.match_device_info?.match_id ?? 0) >= 1;
    if (!isBound) {
      if (view.mounted) read(CdnInfoProvider).setCdnUrl(reply.game_env_config?.cdn_base_url ?? '');
      return false;
    }
    if (view.mounted) {
      read(ProLoginInfoProvider).initData(reply.match_device_info);
      read(UserLoginDeviceProvider).clearAll();
      read(MatchDetailsProvider).clearAll();
      read(MatchScoreboardProvider).clearAll();
    }
    await loginSuccess(view, convert(UserInfo, reply.user_info as object));
    return true;
  },

  /** Logs in with what this phone still knows of the last login. */
  tokenLogin: (view: View) => login(view, () => call(endpoints.getUserInfo, {})),

  passwdLogin(view: View, { passwd, ...account }: Account & { passwd: string }): Promise<UserInfo> {
    void KtLocalStorage.setLastLoginMode(LoginMode.password);
    return login(view, () => call(endpoints.passwdLogin, { ...numberOf(account), passwd }));
  },

  smsCodeLogin(view: View, { smsCode, ...account }: Account & { smsCode: string }): Promise<UserInfo> {
    void KtLocalStorage.setLastLoginMode(LoginMode.sms);
    return login(view, () => call(endpoints.smsCodeLogin, { ...numberOf(account), sms_code: smsCode }));
  },

  phoneNumberRegister: (view: View, { passwd, smsCode, ...account }: Account & { passwd: string; smsCode: string }) =>
    login(view, () => call(endpoints.phoneNumberRegister, { ...numberOf(account), sms_code: smsCode, passwd })),

  // The own account

  async getUserInfo(view: View): Promise<UserInfo> {
    const user = await refreshUser(view, () => call(endpoints.getUserInfo, {}));
    if (!view.mounted) throw await loginFailed();
    return user;
  },

  updateUserPreferences: (gameSound: number) => call(endpoints.updateUserPreferences, { game_sound: gameSound }),
  updateUserLanguage: (language: number) => call(endpoints.updateUserLanguage, { language }),

  changeNickname: (view: View, nickname: string) =>
    changeUser(view, () => call(endpoints.changeNickname, { nickname })),
  /** Takes the `file` of an uploaded picture, or the number of a built-in one. */
  changeAvatar: (view: View, avatar: string) => changeUser(view, () => call(endpoints.changeAvatar, { avatar })),
  changeIntro: (intro: string) => call(endpoints.changeIntro, { intro }),

  /** Answers what the server says to it, if it says anything. */
  async sendSmsCode(areaCode: string, phoneNumber: string, type: VerificationCodeType): Promise<string | null> {
    const reply = await call(endpoints.sendSmsCode, { ...numberOf({ areaCode, phoneNumber }), scene_id: type });
    const { message } = Object(reply);
    return typeof message === 'string' ? message : null;
  },
  forgotPasswd: ({ newPasswd, smsCode, ...account }: Account & { newPasswd: string; smsCode: string }) =>
    call(endpoints.forgotPasswd, { ...numberOf(account), sms_code: smsCode, new_passwd: newPasswd }),
  verifyOldPhoneNumber: (oldSmsCode: string) => call(endpoints.verifyOldPhoneNumber, { old_sms_code: oldSmsCode }),
  changePhoneNumber: (
    view: View,
    { areaCode, phoneNumber, smsCode, oldSmsCode }: Account & { smsCode: string; oldSmsCode: string },
  ) =>
    changeUser(view, () =>
      call(endpoints.changePhoneNumber, {
        area_code: areaCode,
        phone_number: phoneNumber,
        sms_code: smsCode,
        old_sms_code: oldSmsCode,
      }),
    ),
  removeAccount: (smsCode: string) => call(endpoints.removeAccount, { sms_code: smsCode }),

  // Who the user really is

  getFacialRecognitionVerifyCertifyId: (idType: number, realName: string, idCard: string, metaInfo: string) =>
    call(endpoints.getFacialRecognitionVerifyCertifyId, {
      id_type: idType,
      real_name: realName,
      id_card: idCard,
      meta_info: metaInfo,
    }),
  getFacialRecognitionVerifyResult: (
    view: View,
    {
      idType,
      realName,
      idCard,
      certifyId,
      verifyKey,
    }: Record<'realName' | 'idCard' | 'certifyId' | 'verifyKey', string> & { idType: number },
  ) =>
    changeUser(view, () =>
      call(endpoints.getFacialRecognitionVerifyResult, {
        id_type: idType,
        real_name: realName,
        id_card: idCard,
        certify_id: certifyId,
        verify_key: verifyKey,
      }),
    ),
  /** A passport is looked at by people; `idPhoto` is the address of its uploaded picture. */
  submitPassportInfo: (realName: string, idCard: string, idPhoto: string) =>
    call(endpoints.submitPassportInfo, { real_name: realName, id_card: idCard, id_photo: idPhoto }),

  // Devices, pictures and teammates

  getUserDeviceInfoList: () => call(endpoints.getUserDeviceInfoList, {}),
  deleteUserDeviceInfo: (deviceId: string) => call(endpoints.deleteUserDeviceInfo, { device_id: deviceId }),
  uploadImage: (image: Blob, fileName: string) =>
    call(endpoints.uploadImage, { upload: new File([image], fileName, { type: image.type }) }),
  addTeammate: (...userIds: number[]) => call(endpoints.addTeammate, { teammate_user_id: userIds.join(',') }),
  delTeammate: (userId: number) => call(endpoints.delTeammate, { teammate_user_id: userId }),
  getTeammateList: async (page: number, pageSize: number) =>
    (await call(endpoints.getTeammateList, { page, pageSize })).list,

  // Cards and membership

  getWalletInfo: (type: number) => call(endpoints.getWalletInfo, { type }),
  getOnlineQualificationCardCount: async () => (await call(endpoints.getOnlineQualificationCardCount, {})).balance,
  getOfflineQualificationCardCount: async () => (await call(endpoints.getOfflineQualificationCardCount, {})).balance,
  getVipInfo: (_view: View) => call(endpoints.getVipInfo, {}),
  getVipExpConfigList: () => call(endpoints.getVipExpConfigList, {}),
  getVipExpRecordList: async (page: number, pageSize: number) =>
    (await call(endpoints.getVipExpRecordList, { page, pageSize })).list,

  // Messages

  async getUnreadCount(view: View): Promise<UnreadMsgCountData> {
    const counts = await call(endpoints.getUnreadCount, {});
    if (view.mounted) read(UnreadMsgCountProvider).initData(counts);
    return counts;
  },
  getSystemMessageGroupList: () => call(endpoints.getSystemMessageGroupList, {}),
  getSystemMessageList: async (messageGroup: number, page: number, pageSize: number) =>
    (await call(endpoints.getSystemMessageList, { message_group: messageGroup, page, pageSize })).list,
  /** One message, or all of a group. */
  setSystemMessageRead: ({ recordId, messageGroup }: { recordId?: string; messageGroup?: number }) =>
    call(endpoints.setSystemMessageRead, { record_id: recordId, message_group: messageGroup?.toString() }),
  /** What the user answered to a message that asks something. */
  setSystemMessageRecord: (recordId: string, status: number) =>
    call(endpoints.setSystemMessageRecord, { record_id: recordId, status }),

  // The athlete's declaration

  getSignatureStatus: (matchId: number) => call(endpoints.getSignatureStatus, { source_id: matchId, type: 1 }),
  uploadSignatureImage: (image: Blob, fileName: string, matchId: number) =>
    call(endpoints.uploadSignatureImage, { upload: new File([image], fileName), source_id: matchId, type: 1 }),
};

const numberOf = ({ areaCode, phoneNumber }: Account) => ({ phone_number: phoneNumber, area_code: areaCode });

const wonderfulList = <T>(page: number, pageSize: number, type: number, reply: Field<T>) =>
  call({ ...endpoints.getWonderfulList, reply }, { page, pageSize, type });

async function login(view: View, ask: () => Promise<UserInfo>): Promise<UserInfo> {
  // What the hall still has to say about the login before must not reach this one.
  void KtWsManager.dispose();
  const user = await ask().catch((refusal) => {
    // A user who was logged in still is.
    if (!read(UserAuthInfo).isNotLogin) KtWsManager.reconnect();
    throw refusal;
  });
  await loginSuccess(view, user);
  return user;
}
