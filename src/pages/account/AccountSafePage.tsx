/*
 * Lists the account's name, phone number, password and devices, each as a row that leads to its
 * own page. The values come from the user info holder, and the texts are picked by language. Only
 * the password row has to decide where it leads, because an account may not have a password yet.
 */
import { VerificationCodeType } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';
import { useCodePage } from './useCodePage.ts';

/** What keeps others out of the account: number, password, and the devices on which it is open. */
export default function AccountSafePage() {
  const openCodePage = useCodePage();
  const { mnick, areaCode, tel, hasPassword } = useHolder(UserInfoProvider);

  // A first password takes the same way as a forgotten one, by a code for the number already on
  // the account, so no old password is needed.
  const setFirstPassword = () =>
    openCodePage({ source: VerificationCodeType.forgetPassword, areaCode: areaCode ?? '', phoneNum: tel ?? '' });
  const changePassword = () => {
    // A missing `hasPassword` counts like false and leads to the question.
    if (hasPassword) return void KtRouter.goChangePasswordPage();
    const question = pick(
      '检测到您还未设置密码，是否需要立即设置？',
      '檢測到您還未設置密碼，是否需要立即設置？',
      'Not set a password yet. Do you need to set it now?',
    );
    // The code page is handed over as the dialog's action and isn't opened here.
    KtNoTitleDialog.show(question, setFirstPassword);
  };
  return (
    <KtScaffold appBar={<KtAppBar title={pick('账号安全', '賬號安全', 'Account Security')} />}>
      <CellGroup>
        <SettingCell
          title={pick('用户名', '用戶名', 'Nickname')}
          value={mnick ?? ''}
          onTap={() => void KtRouter.goChangeNicknamePage()}
        />
        <SettingCell
          title={pick('手机号码', '手機號碼', 'Phone Number')}
          value={`+${areaCode ?? ''} ${tel ?? ''}`}
          onTap={() => void KtRouter.goChangePhoneNumberPage()}
        />
        <SettingCell title={pick('修改密码', '修改密碼', 'Change Password')} onTap={changePassword} />
        <SettingCell
          title={pick('显示所有设备', '顯示所有設備', 'Show All Device')}
          onTap={() => void KtRouter.goAllDevicesPage()}
        />
      </CellGroup>
    </KtScaffold>
  );
}
