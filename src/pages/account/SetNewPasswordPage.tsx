/*
 * Replaces the password of the logged-in account, with an SMS code handed over as the route's
 * `extra`. Two named fields live in a `KtForm`, which runs their validators when the button is
 * tapped. If both pass, the new password goes out with the phone number of the current account,
 * and the settings page follows.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { pick } from '../../common/language.ts';
import { ValidatePatterns, ValidateUtil } from '../../common/validation.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { KtFormTextFieldWithPasswd } from '../../ui/forms/KtFormTextField.tsx';
import styles from './passwords.module.css';

/** The password that takes the place of the old one, typed twice. */
export default function SetNewPasswordPage({ extra: smsCode }: { extra: Extra<'/set_new_password_page'> }) {
  const view = useView();
  const request = useUserRequest();
  const form = useRef<KtFormState>(null);
  const newHint = pick('请输入新密码', '請輸入新密碼', 'Please enter new password');
  const againHint = pick('再次输入新密码', '再次輸入新密碼', 'Enter the new password again');

  // The order decides which message is shown: an empty field gets its own hint, then a mismatch is
  // told, and the format comes last. `isSame` defaults to true, so the first field is never blamed
  // for a difference: with "abc123" and "abc124" the second one alone shows a message.
  const checkPasswords = (password: string, hint: string, isSame = true) =>
    ValidateUtil.check([
      ValidatePatterns.isNotEmpty(password, hint),
      [isSame, '确认密码与新密码不一致'],
      ValidatePatterns.isValidPassword(password),
    ]);
  const submit = () => {
    // Covers an unset ref as well as a failed check, so the form is there for the line below.
    if (!form.current?.validate()) return;
    // Either field would do, as validation has just proved them equal.
    const newPasswd = form.current.value('confirm_passwd');
    // Read at the moment of the tap, so the number is that of the account then logged in. A
    // missing part is sent as an empty string.
    const { areaCode, tel } = read(UserInfoProvider);
    void request(async () => {
      await HttpApi.forgotPasswd({ areaCode: areaCode ?? '', phoneNumber: tel ?? '', smsCode, newPasswd });
      // Skipped if the call fails or the page has been left meanwhile.
      if (view.mounted) KtRouter.goSettingPage();
    });
  };
  return (
    <KtScaffold appBar={<KtAppBar title="设置新密码" />}>
      <KtForm ref={form}>
        <div className={styles.fields}>
          <KtFormTextFieldWithPasswd
            name="new_passwd"
            hint={newHint}
            label={newHint}
            autoComplete="new-password"
            validator={(password) => checkPasswords(password, newHint)}
          />
          <KtFormTextFieldWithPasswd
            name="confirm_passwd"
            hint={againHint}
            label={againHint}
            autoComplete="new-password"
            validator={(password) =>
              checkPasswords(password, againHint, password === form.current?.value('new_passwd'))
            }
          />
          <KtText color="var(--text-dim)" fontSize="small" maxLines={3}>
            6-12位密码，至少包括英文字母、数字、特殊符号中的2种
          </KtText>
        </div>
      </KtForm>
      <KtFootButton text={pick('提交', '提交', 'Confirm')} marginTop={42} onTap={submit} />
    </KtScaffold>
  );
}
