/*
 * Renders a phone number form with an optional password and SMS code, and passes what was entered
 * to the `send` of the page that uses it. A tap on the button validates the fields, asks for
 * agreement if that is still missing, and only then starts the request. The fields keep their own
 * values, which are read through the form's ref at the moment of sending. The phone number alone
 * is also written to a shared holder, from which the form takes its initial value.
 */
import { useRef } from 'react';
import type { VerificationCodeType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import type { ApiError } from '../../net/api_error.ts';
import { AgreementStatusProvider, LoginPhoneNumberProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtAgreeViewDialog } from '../../ui/dialogs/KtAgreeViewDialog.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { type FieldName, KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import {
  KtFormTextFieldWithPasswd,
  KtFormTextFieldWithPhoneNum,
  KtFormTextFieldWithSmsCode,
} from '../../ui/forms/KtFormTextField.tsx';
import styles from './AccountForm.module.css';

/**
 * A field that the form doesn't show arrives as an empty string.
 */
type Values = { areaCode: string; phoneNumber: string; passwd: string; smsCode: string };

type Options = {
  /** Asks for the password of the account, or for a new one. */
  passwd?: 'own' | 'new';
  /** Asks for an SMS code of this kind. */
  smsCode?: VerificationCodeType;
  /**
   * React takes the bare number as pixels.
   */
  gap: number;
  button: string;
  send: (values: Values) => Promise<unknown>;
  onSuccess: () => void;
  /** True for a failure that it deals with itself. */
  onError?: (error: ApiError) => boolean;
};

/** The form behind logging in, registration and recovery: checked, agreed to, and sent once. */
export function AccountForm({ passwd, smsCode, gap, button, send, onSuccess, onError }: Options) {
  const view = useView();
  const request = useUserRequest();
  const form = useRef<KtFormState>(null);
  // A ref is enough, since nothing drawn here depends on the code; it is read when something is
  // sent.
  const areaCode = useRef('86');
  const phoneNumber = read(LoginPhoneNumberProvider);
  const value = (name: FieldName) => form.current?.value(name) ?? '';

  const submit = () => {
    if (!form.current?.validate()) return;
    // With the dialog in between, this runs later than the check above, and takes the values of
    // that later moment.
    const run = () =>
      request(
        async () => {
          await send({
            areaCode: areaCode.current,
            phoneNumber: value('phone_num'),
            passwd: value('passwd'),
            smsCode: value('sms_code'),
          });
          if (view.mounted) onSuccess();
        },
        // Whoever has left the form doesn't log in any more, and needn't hear why.
        { onError: (error) => !view.mounted || (view.isOnTop && (onError?.(error) ?? false)) },
      );
    // Without agreement nothing is sent yet: the dialog gets the request to run.
    if (read(AgreementStatusProvider).agreed) void run();
    else KtAgreeViewDialog.show(run);
  };
  return (
    <>
      <KtForm
        ref={form}
        initialValue={{ phone_num: phoneNumber.phoneNum }}
        onChanged={() => phoneNumber.setPhoneNum(value('phone_num'))}
      >
        <div className={styles.fields} style={{ gap }}>
          <KtFormTextFieldWithPhoneNum
            name="phone_num"
            validator={(number) => (number ? null : '请输入手机号码')}
            onAreaCodeChange={(code) => {
              areaCode.current = code;
            }}
          />
          {passwd && (
            <KtFormTextFieldWithPasswd
              name="passwd"
              showIcon
              hint={passwd === 'new' ? '请输入新密码' : undefined}
              autoComplete={passwd === 'new' ? 'new-password' : 'current-password'}
              validator={checkPasswd(passwd === 'new' ? '新密码' : '密码')}
            />
          )}
          {smsCode && (
            <KtFormTextFieldWithSmsCode
              showIcon
              validator={checkSmsCode}
              getParams={() =>
                form.current?.fields.get('phone_num')?.validate()
                  ? [value('phone_num'), areaCode.current, smsCode]
                  : null
              }
            />
          )}
        </div>
      </KtForm>
      <KtFootButton text={button} marginTop={42} onTap={submit} />
    </>
  );
}

/**
 * Gives a message for a bad password and false for a good one: an empty one is asked for, five
 * characters have the wrong format, six pass.
 */
const checkPasswd = (name: string) => (passwd: string) =>
  passwd ? passwd.length < 6 && `${name}格式不对` : `请输入${name}`;

/**
 * Only the length counts: with five characters the message asks for six, and with six the result
 * is false.
 */
export const checkSmsCode = (code: string) => (code ? code.length !== 6 && '请输入6位验证码' : '请输入验证码');
