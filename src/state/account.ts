import { isOn } from '../common/enums.ts';
import { type Language, setShownLanguage } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import type { PreLoginUserInfo, UserInfo, UserPreferencesData } from '../models/account.ts';
import { Holder } from './holder.ts';

/** Who is logged in. Pages behind the login ask here, and log-out empties only this holder. */
export class UserAuthInfo extends Holder<UserAuthInfo> {
  token: string | null = null;
  uid: number | null = null;

  /** An empty token counts as one: the server decides. */
  get isNotLogin(): boolean {
    return this.token === null || this.uid === null;
  }

  initData(user: UserInfo): void {
    this.set({ token: user.user_token ?? '', uid: user.user_id ?? 0 });
  }

  clear(): void {
    this.set({ token: null, uid: null });
  }
}

/** The profile of the user who logged in last. */
export class UserInfoProvider extends Holder<UserInfoProvider> {
  userId: number | null = null;
  areaCode: string | null = null;
  tel: string | null = null;
  /** An address, or the number of a built-in avatar. */
  micon: string | null = null;
  mnick: string | null = null;
  /** 2 under review, 3 refused, 4 verified; anything else is not verified. */
  realAuth: number | null = null;
  realAuthMemo: string | null = null;
  mname: string | null = null;
  idCard: string | null = null;
  idType: number | null = null;
  idPhoto: string | null = null;
  mcountry: number | null = null;
  mprovince: number | null = null;
  vipLevel: number | null = null;
  vipExp: number | null = null;
  vipUpgradeExp: number | null = null;
  vipUpgradeExpLimit: number | null = null;
  intro: string | null = null;
  province: string | null = null;
  city: string | null = null;
  /** 0 while the user has not chosen a nickname. The name is historical: it has nothing to do with passwords. */
  isSetPassword: number | null = null;
  /** False for whoever has only ever logged in by SMS code. */
  hasPassword: boolean | null = null;

  initData(user: UserInfo): void {
    this.set({
      userId: user.user_id ?? 0,
      areaCode: user.area_code ?? '',
      tel: user.tel ?? '',
      micon: user.micon ?? '1',
      mnick: user.mnick ?? '',
      realAuth: user.real_auth ?? 1,
      realAuthMemo: user.real_auth_memo ?? '',
      mname: user.mname ?? '',
      idCard: user.id_card ?? '',
      idType: user.id_type ?? 1,
      idPhoto: user.id_photo ?? '',
      mcountry: user.mcountry ?? 0,
      mprovince: user.mprovince ?? 0,
      vipLevel: user.vip_level ?? 0,
      vipExp: user.vip_exp ?? 0,
      vipUpgradeExp: user.vip_upgrade_exp ?? 0,
      vipUpgradeExpLimit: user.vip_upgrade_exp_limit ?? 0,
      intro: user.intro ?? '',
      province: user.province ?? '',
      city: user.city ?? '',
      isSetPassword: user.is_set_nickname ?? 0,
      hasPassword: Boolean(user.is_set_password),
    });
  }

  /** Hasn't chosen a nickname yet. */
  get isNew(): boolean {
    return this.isSetPassword === 0;
  }

  setIsSetPassword = (isSetPassword: number) => this.set({ isSetPassword });
  setHasPassword = (hasPassword: boolean) => this.set({ hasPassword });
}

export class UserPreferencesProvider extends Holder<UserPreferencesProvider> {
  /** Unknown until the preferences have been loaded, which counts as off. */
  gameSound: boolean | null = null;

  initData(preferences: UserPreferencesData): void {
    this.setGameSound(isOn(preferences.game_sound));
  }

  setGameSound = (gameSound: boolean) => this.set({ gameSound });
}

/** Where pictures with a relative path are. */
export class CdnInfoProvider extends Holder<CdnInfoProvider> {
  cdnBaseUrl: string | null = null;

  setCdnUrl(cdnBaseUrl: string | null): void {
    if (!cdnBaseUrl) logger.error('[CdnInfoProvider] no cdn_base_url');
    this.set({ cdnBaseUrl });
  }
}

export class LanguageProvider extends Holder<LanguageProvider> {
  locale: Language = 'zh';

  setLocale(locale: Language): void {
    setShownLanguage(locale);
    this.set({ locale });
  }
}

/** The number typed last, which the login, registration and recovery forms hand on to each other. */
export class LoginPhoneNumberProvider extends Holder<LoginPhoneNumberProvider> {
  phoneNum: string | null = null;
  setPhoneNum = (phoneNum: string) => this.set({ phoneNum });
}

/** Whether the user terms and the privacy policy have been accepted on the login pages. */
export class AgreementStatusProvider extends Holder<AgreementStatusProvider> {
  agreed: boolean | null = null;
  setAgreed = (agreed: boolean) => this.set({ agreed });
}

const serverConfiguration = [
  'game_ws_ip',
  'game_ws_port',
  'game_ws_protocol',
  'game_ws_route',
  'engine_ws_ip',
  'engine_ws_port',
  'engine_ws_protocol',
  'engine_ws_route',
  'jpush_app_key',
  'agora_appid',
  'official_website_url',
] as const satisfies (keyof PreLoginUserInfo)[];

/** A login reply without one of these leaves some part of the app without its server. */
export function checkServerConfiguration(user: UserInfo): void {
  for (const key of serverConfiguration) if (!user[key]) logger.error(`[login] no ${key}`);
}
