import { HttpApi } from '../../api/http_api.ts';
import { VerificationCodeType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { AccountForm } from './AccountForm.tsx';
import { AccountFrame, AgreementView, HintLayout, QuickAccessView } from './frame.tsx';

export default function ForgetPasswd() {
  const view = useView();
  return (
    <AccountFrame bottom={<AgreementView />}>
      <HintLayout title="忘记密码" description="请输入手机号码和验证码设置新密码" />
      <AccountForm
        passwd="new"
        smsCode={VerificationCodeType.forgetPassword}
        gap={20}
        button="提交"
        send={({ passwd, ...account }) => HttpApi.forgotPasswd({ ...account, newPasswd: passwd })}
        onSuccess={() => void KtRouter.goLoginPage()}
      />
      <QuickAccessView rightText="手机号登录" onTapByRight={() => KtRouter.pop(view)} />
    </AccountFrame>
  );
}
