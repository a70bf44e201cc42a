import { HttpApi } from '../../api/http_api.ts';
import { VerificationCodeType } from '../../common/enums.ts';
import { KtLocalizations, pick } from '../../common/language.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtCodeInput } from '../../ui/forms/KtCodeInput.tsx';
import { AccountFrame, HintLayout } from './frame.tsx';

/** A code that the page before had sent. The last digit sends it off, for what it was asked for. */
export default function InputVcode({ extra }: { extra: Extra<'/input-vcode'> }) {
  const { source, areaCode, phoneNum, oldSmsCode } = extra;
  const view = useView();
  const request = useUserRequest();
  const requestCode = useUserRequest();

  const finish = (smsCode: string) => {
    const send = (run: () => Promise<unknown>, next: () => unknown) =>
      request(async () => {
        await run();
        if (view.mounted) next();
      });
    const account = { areaCode, phoneNumber: phoneNum, smsCode };
    switch (source) {
      case VerificationCodeType.verificationCodeLogin:
        return send(
          () => HttpApi.smsCodeLogin(view, account),
          () => KtRouter.goMainPage(),
        );
      case VerificationCodeType.verifyOldPhoneNumber:
        return send(
          () => HttpApi.verifyOldPhoneNumber(smsCode),
          () => KtRouter.goSetNewPhoneNumPage(smsCode),
        );
      case VerificationCodeType.verifyNewPhoneNumber:
        if (!oldSmsCode) return KtToast.showToast(KtLocalizations.of().incorrect_data);
        return send(
          () => HttpApi.changePhoneNumber({ ...account, oldSmsCode }),
          () => KtRouter.backToChangePhoneNumberPage(),
        );
      case VerificationCodeType.cancelAccount:
        // Also when the user has gone back: there is no account any more that a page could show.
        return request(async () => {
          if (await HttpApi.removeAccount(smsCode)) void KtRouter.logOut();
        });
      default:
        // The server sees the code together with the new password.
        void KtRouter.goSetNewPasswdPage({ areaCode, phoneNum, smsCode });
    }
  };
  return (
    <AccountFrame>
      <HintLayout
        title={pick('输入验证码', '輸入驗證碼', 'Enter OTP')}
        description={`${pick('验证码已发送至 +', '驗證碼已發送至 +', 'OTP sent to +')}${areaCode} ${phoneNum}`}
      />
      <KtCodeInput
        onGetCode={() => requestCode(async () => void (await HttpApi.sendSmsCode(areaCode, phoneNum, source)))}
        onFinish={finish}
      />
    </AccountFrame>
  );
}
