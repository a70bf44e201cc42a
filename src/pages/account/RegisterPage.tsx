import { HttpApi } from '../../api/http_api.ts';
import { VerificationCodeType } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { AccountForm } from './AccountForm.tsx';
import { AccountFrame, AgreementView, HintLayout, QuickAccessView } from './frame.tsx';

export default function RegisterPage() {
  const view = useView();
  return (
    <AccountFrame bottom={<AgreementView />}>
      <HintLayout title="欢迎注册" description="注册登录，开启Pemvo智力电竞之旅" />
      <AccountForm
        passwd="new"
        smsCode={VerificationCodeType.registerAccount}
        gap={20}
        button="注册"
        send={(values) => HttpApi.phoneNumberRegister(view, values)}
        onSuccess={() => KtRouter.goMainPage()}
      />
      <QuickAccessView rightText="手机号登录" onTapByRight={() => KtRouter.pop(view)} />
    </AccountFrame>
  );
}
