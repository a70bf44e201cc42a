import { useRef, useState } from 'react';
import { VerificationCodeType } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtForm, type KtFormState } from '../../ui/forms/KtForm.tsx';
import { KtFormTextField, KtFormTextFieldWithSmsCode } from '../../ui/forms/KtFormTextField.tsx';
import { checkSmsCode } from './AccountForm.tsx';
import styles from './passwords.module.css';

/** Proves that the bound phone is at hand. The server looks at the code only when it comes with the new password. */
export default function ChangePasswordPage() {
  const form = useRef<KtFormState>(null);
  const [isSent, setIsSent] = useState(false);
  const user = useHolder(UserInfoProvider);
  const [areaCode, phoneNum] = [user.areaCode ?? '', user.tel ?? ''];

  const take = (code: string) => {
    const field = form.current?.fields.get('sms_code');
    if (!field?.validate()) return;
    field.didChange('');
    void KtRouter.goSetNewPasswordPage(code);
  };
  return (
    <KtScaffold appBar={<KtAppBar title={pick('修改密码', '修改密碼', 'Change Password')} />}>
      <KtForm ref={form} initialValue={{ phone_num: phoneNum }}>
        <div className={styles.fields}>
          <KtText color="var(--text-dim)" fontSize="text" maxLines={2}>
            {isSent ? '短信验证码已发送，请填写6位数验证码' : '请点击获取6位数验证码'}
          </KtText>
          <KtFormTextField
            name="phone_num"
            disabled
            disabledBgColor="var(--card)"
            borderRadius={8}
            paddingLeft={14}
            paddingTop={14}
            paddingBottom={14}
            prefix={
              <KtText color="var(--text-soft)" fontSize="text" marginRight={12}>
                +{areaCode}
              </KtText>
            }
          />
          <KtFormTextFieldWithSmsCode
            showIcon={false}
            validator={checkSmsCode}
            onTextChange={take}
            getParams={() => [phoneNum, areaCode, VerificationCodeType.forgetPassword]}
            onSent={() => setIsSent(true)}
          />
        </div>
      </KtForm>
    </KtScaffold>
  );
}
