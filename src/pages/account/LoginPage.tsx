import { HttpApi } from '../../api/http_api.ts';
import { LoginMode, VerificationCodeType } from '../../common/enums.ts';
import { KtEvent, LoginModeEvent } from '../../common/events.ts';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { useFirstFrame, useKtEvent, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { AccountForm } from './AccountForm.tsx';
import { AccountFrame, AgreementView, QuickAccessView } from './frame.tsx';
import styles from './LoginPage.module.css';

/** The door to everything that needs an account. It opens on the way of logging in that was used last. */
export default function LoginPage({ extra: loginMode }: { extra: Extra<'/login'> }) {
  const view = useView();
  const tabs = useTabController(loginMode);
  useFirstFrame(async () => {
    const lastMode = await KtLocalStorage.getLastLoginMode();
    logger.warning(`login mode: ${loginMode}, last: ${lastMode}`);
    if (view.mounted) tabs.animateTo(loginMode ?? lastMode ?? LoginMode.sms);
  });
  useKtEvent(LoginModeEvent, () => tabs.animateTo(LoginMode.sms));
  return (
    <AccountFrame bottom={<AgreementView />}>
      <div className={styles.page}>
        <div className={styles.logo}>
          <img src="assets/images/auth/logo.png" alt="" />
        </div>
        <KtTabs
          controller={tabs}
          tabs={[{ title: '手机号登录' }, { title: '验证码登录' }]}
          isScrollable={false}
          bgColor="none"
        />
        <KtTabView controller={tabs}>
          <PasswdLoginFragment />
          <VcodeLoginFragment />
        </KtTabView>
      </div>
    </AccountFrame>
  );
}

function PasswdLoginFragment() {
  const view = useView();
  return (
    <div className={styles.fragment}>
      <AccountForm
        passwd="own"
        gap={16}
        button={pick('登录', '登錄', 'Login')}
        send={(values) => HttpApi.passwdLogin(view, values)}
        onSuccess={() => KtRouter.goMainPage()}
        onError={({ isNewDevice }) => {
          if (!isNewDevice) return false;
          const message = pick(
            '检测到在新的设备上登录，需要验证账号安全',
            '檢測到在新的設備上登錄，需要驗證賬號安全',
            'Logging in a new device, please verify your account.',
          );
          KtNoTitleDialog.show(message, () => KtEvent.fire(new LoginModeEvent(LoginMode.sms)));
          return true;
        }}
      />
      <OtherWays />
    </div>
  );
}

function VcodeLoginFragment() {
  const view = useView();
  return (
    <div className={styles.fragment}>
      <AccountForm
        smsCode={VerificationCodeType.verificationCodeLogin}
        gap={16}
        button={pick('登录', '登錄', 'Login')}
        send={(values) => HttpApi.smsCodeLogin(view, values)}
        onSuccess={() => KtRouter.goMainPage()}
      />
      <OtherWays />
    </div>
  );
}

function OtherWays() {
  return (
    <QuickAccessView
      leftText="忘记密码"
      onTapByLeft={() => void KtRouter.goForgetPasswdPage()}
      rightText="点击注册"
      onTapByRight={() => void KtRouter.goRegisterPage()}
    />
  );
}
