/*
 * Sets a new password for the account whose area code, phone number and SMS code arrive as the
 * route's `extra`. The field keeps the typed text in state, and the button hands it with those
 * three values to `HttpApi.forgotPasswd`. Once that call resolves, the login page opens.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtTextFieldWithPasswd } from '../../ui/forms/account_fields.tsx';
import { AccountFrame, HintLayout } from './frame.tsx';
import styles from './SetNewPasswd.module.css';

export default function SetNewPasswd({ extra }: { extra: Extra<'/set-new-passwd'> }) {
  const { areaCode, phoneNum, smsCode } = extra;
  const view = useView();
  const request = useUserRequest();
  const [newPasswd, setNewPasswd] = useState('');
  // For display alone: 86 and 13800000001 read as "+86 13800000001" here, while the request sends
  // the two apart.
  const phone = `+${areaCode} ${phoneNum}`;

  const save = () =>
    void request(async () => {
      await HttpApi.forgotPasswd({ areaCode, phoneNumber: phoneNum, smsCode, newPasswd });
      // The page may be gone before the answer comes, and must not then navigate. A rejected call
      // skips this line.
      if (view.mounted) void KtRouter.goLoginPage();
    });
  return (
    <AccountFrame>
      <HintLayout
        title={pick('设置新密码', '設置新密碼', 'Set a new password')}
        description={pick(
          `请为账号 ${phone} 设置新的密码`,
          `請爲賬號 ${phone} 設置新的密碼`,
          `Please ${phone} set a new password`,
        )}
      />
      <div className={styles.field}>
        <KtTextFieldWithPasswd autoComplete="new-password" onTextChange={setNewPasswd} />
      </div>
      <KtFootButton text={pick('确定修改', '確定修改', 'Sure to change')} marginTop={64} onTap={save} />
    </AccountFrame>
  );
}
