import { KtLocalStorage } from './store.ts';

/** Also the stored code and what the server is told. "zh_rhant" is traditional Chinese. */
export type Language = 'en' | 'zh_rhant' | 'zh';

/** In the order of the language page; the server numbers them 1, 2, 3. */
export const languages: readonly { code: Language; name: string }[] = [
  { code: 'en', name: 'English' },
  { code: 'zh_rhant', name: '中文（繁體）' },
  { code: 'zh', name: '中文（简体）' },
];

const order = ['zh', 'zh_rhant', 'en'] as const;
let shown: Language = 'zh';

/** The language of what is on the screen. Only `LanguageProvider` sets it. */
export const setShownLanguage = (language: Language) => {
  shown = language;
};

/** One text in the language of the screen. */
export const pick = <T>(simplified: T, traditional: T, english: T): T =>
  [simplified, traditional, english][order.indexOf(shown)];

/** Texts that are also needed where nothing is shown: in replies, requests and pushes. */
const table = {
  requestFailed: ['请求失败', '請求失敗', 'Failed'],
  incorrect_data: ['数据有误', '數據有誤', 'Data Error'],
  networkAbnormalityPleaseTryAgainLater: [
    '网络异常，请稍后重试',
    '網路異常，請稍後重試',
    'Network abnormality, please try again later.',
  ],
  tokenExpired_hint: [
    '您的登录信息已经过期，需要重新登录以继续使用我们的服务。请重新输入您的账号信息进行登录操作。',
    '您的登錄信息已經過期，需要重新登錄以繼續使用我們的服務。請重新輸入您的賬號信息進行登錄操作。',
    'Your login information has expired and you need to log in again.',
  ],
  repeatLogin_hint: [
    '您的账号在其他设备上登录了。如果这不是您本人操作，请立即修改您的账号密码以确保账号安全。',
    '您的賬號在其他設備上登錄了。如果這不是您本人操作，請立即修改您的賬號密碼以確保賬號安全。',
    'Your account has been logged in on another device. If this is not your operation, please change your account password immediately to ensure account security.',
  ],
  player: ['玩家', '玩家', 'Players'],
} as const;

export type Texts = Record<keyof typeof table, string>;

const textsOf = (language: Language) =>
  Object.fromEntries(Object.entries(table).map(([key, texts]) => [key, texts[order.indexOf(language)]])) as Texts;

export const KtLocalizations = {
  /** The stored choice. It may differ from the screen's language for as long as the language page is saving. */
  async getLanguageCode(): Promise<string> {
    return (await KtLocalStorage.getLanguageCode()) ?? 'zh';
  },

  async getLanguageType(): Promise<number> {
    const chosen = knownLanguage(await KtLocalizations.getLanguageCode());
    return languages.findIndex(({ code }) => code === chosen) + 1;
  },

  /** Texts for code without a view, in the stored language. */
  async getLocalizations(): Promise<Texts> {
    return textsOf(knownLanguage(await KtLocalizations.getLanguageCode()));
  },

  /** Texts in the language of the screen. */
  of: (): Texts => textsOf(shown),
};

export const isLanguage = (code: string): code is Language => languages.some((language) => language.code === code);
const knownLanguage = (code: string): Language => (isLanguage(code) ? code : 'zh');
