/*
 * Builds the text fields for logging in on top of KtTextField. Props spread later win: the shared
 * look comes first, then what the caller passes, then what a field fixes for itself, such as its
 * keyboard type. The values belong to the page: the phone field reports its number and calling
 * code upwards, and the code field asks the page for both again at each request.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import type { VerificationCodeType } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { useFirstFrame, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { useUserRequest } from '../feedback/request.ts';
import styles from './account_fields.module.css';
import { KtCode } from './KtCode.tsx';
import { KtTextField, type KtTextFieldOptions } from './KtTextField.tsx';
import { KtTextController, phoneDigits } from './text.ts';

type Common = Pick<KtTextFieldOptions, 'value' | 'textEditingController' | 'borderRadius' | 'onTextChange'>;

/**
 * Spread before the caller's options, so a `borderRadius` that is passed replaces the 8. One
 * passed as `undefined` replaces it, too.
 */
const look = { bgColor: 'var(--card)', borderRadius: 8, paddingLeft: 14, paddingTop: 14, paddingBottom: 14 };

const Icon = ({ name }: { name: string }) => (
  <img className={styles.icon} src={`assets/images/auth/${name}.png`} alt="" />
);

type Passwd = Common & {
  hint?: string;
  label?: string;
  showIcon?: boolean;
  autoComplete?: 'current-password' | 'new-password';
};

export const KtTextFieldWithPasswd = ({
  hint = '请输入密码',
  label = pick('密码', '密碼', 'Password'),
  showIcon = false,
  autoComplete = 'current-password',
  ...options
}: Passwd) => (
  <KtTextField
    {...look}
    {...options}
    password
    hint={hint}
    label={label}
    autoComplete={autoComplete}
    prefix={showIcon && <Icon name="icon_passwd" />}
  />
);

/** A phone number behind its calling code. Both begin as the last login left them. */
export function KtTextFieldWithPhoneNum({
  onAreaCodeChange,
  ...options
}: Common & { onAreaCodeChange: (areaCode: string) => void }) {
  const view = useView();
  // Made once, with the first `value`, even if the caller brings a controller, since a hook can't
  // be called conditionally.
  const [own] = useState(() => new KtTextController(options.value));
  const controller = options.textEditingController ?? own;
  const [areaCode, setAreaCode] = useState('86');

  const take = (code: string) => {
    setAreaCode(code);
    onAreaCodeChange(code);
  };
  // The two reads don't wait for each other. The page is told a calling code in either case, also
  // when none is stored and it is the default.
  useFirstFrame(() => {
    void KtLocalStorage.getAreaCode().then((code) => take(code || '86'));
    void KtLocalStorage.getPhoneNumber().then((number) => {
      // Whatever already stands in the field, from `value` or typed while the storage was being
      // read, wins over the remembered number.
      if (!number || controller.text) return;
      controller.setText(number);
      options.onTextChange?.(number);
    });
  });
  const choose = async () => {
    const country = await KtRouter.goCountryCodePage();
    // Nobody may have been chosen, or the field may have gone while the country page was open.
    if (!country || !view.mounted) return;
    take(country.code);
    // The phone remembers where the next login begins, and that of an open account is known.
    if (read(UserAuthInfo).isNotLogin) void KtLocalStorage.setAreaCode(country.code);
  };
  // The formatter uses the calling code of this render. With 86, a pasted "+86 138-0000-0001"
  // first loses "+86" and then all that is no digit, which leaves 13800000001.
  return (
    <KtTextField
      {...look}
      {...options}
      textEditingController={controller}
      hint="请输入手机号"
      label={pick('手机号', '手機號', 'Phone number')}
      keyboardType="tel"
      autoComplete="tel-national"
      inputFormatters={[(text) => phoneDigits(text, areaCode)]}
      prefix={
        <KtGestureDetector className={styles.code} onTap={choose}>
          <KtText color="var(--text-soft)" fontSize="text">
            +{areaCode}
          </KtText>
          <img src="assets/images/auth/btn_more.png" alt="" />
        </KtGestureDetector>
      }
    />
  );
}

/** To which number the code goes, and what it is for. */
type CodeParams = [phoneNumber: string, areaCode: string, type: VerificationCodeType];

type SmsCode = Common &
  Pick<KtTextFieldOptions, 'valueColor' | 'valueSize' | 'valueWeight'> & {
    showIcon: boolean;
    /** Nothing, if the number is missing: the page has then said so. */
    getParams: () => CodeParams | null;
    onSent?: () => void;
  };

export function KtTextFieldWithSmsCode({ showIcon, getParams, onSent, ...options }: SmsCode) {
  const request = useUserRequest();
  const getCode = async () => {
    const params = getParams();
    logger.debug('params: ', params);
    // Answers `false` without asking the server, so that KtCode doesn't begin its countdown.
    if (!params) return false;
    const [phoneNumber, areaCode, type] = params;
    return request(async () => {
      // The server call takes the calling code first, the tuple has the phone number first. Both
      // are strings, so the compiler wouldn't notice a swap.
      const message = await HttpApi.sendSmsCode(areaCode, phoneNumber, type);
      // Reached only once the server has accepted; a failed call skips this and the toast.
      onSent?.();
      KtToast.showToast(message ?? '短信验证码已发送，请注意查收');
    });
  };
  return (
    <KtTextField
      {...look}
      {...options}
      hint="请输入验证码"
      label={pick('验证码', '驗證碼', 'Code')}
      keyboardType="numeric"
      autoComplete="one-time-code"
      codeLength={6}
      prefix={showIcon && <Icon name="icon_sms_code" />}
      suffix={<KtCode onGetCode={getCode} />}
    />
  );
}
