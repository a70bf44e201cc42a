import { isOffline, KtFaceUtil, KtPlatformUtil, noNetwork } from '../common/device.ts';
import { pick } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { KtLocalStorage } from '../common/store.ts';
import { KtWxUtil } from '../common/wechat.ts';
import { type StackView, useFirstFrame, useView } from '../navigation/hooks.ts';
import { preload } from '../navigation/page_loader.ts';
import { KtRouter } from '../navigation/router.ts';
import { platform } from '../platform/index.ts';
import { AppFuncSwitchProvider } from '../state/app.ts';
import { read } from '../state/holder.ts';
import { KtAndroidPrivacyDialog } from '../ui/dialogs/KtAndroidPrivacyDialog.tsx';
import { KtNoTitleDialog } from '../ui/dialogs/KtNoTitleDialog.tsx';
import { KtLoading } from '../ui/feedback/KtLoading.tsx';
import { KtPreventSwipeExit } from '../ui/feedback/KtPreventSwipeExit.tsx';
import styles from './LaunchPage.module.css';

/** The picture behind the launch: consent, network, what the server has switched on, and who this is. */
export function LaunchPage() {
  const view = useView();
  useFirstFrame(() => {
    const launch = new Launch(view);
    void launch.start();
    return launch.dispose;
  });
  return (
    <KtPreventSwipeExit enabled>
      <div className={styles.background} />
    </KtPreventSwipeExit>
  );
}

/** Nothing is asked before the consent, so its code doesn't hold up the first page. */
const http = async () => (await import('../api/http_api.ts')).HttpApi;

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Each step starts the next one and is done; a step that finds the page gone stops quietly. */
class Launch {
  private stops: (() => void)[] = [];

  constructor(private readonly view: StackView) {}

  dispose = (): void => {
    for (const stop of this.stops.splice(0)) stop();
  };

  async start(): Promise<void> {
    if (!(await KtLocalStorage.androidPrivacyStateIsReject())) return this.initData();
    await KtAndroidPrivacyDialog.show(this.view, () => {
      void this.initData();
      void KtLocalStorage.acceptAndroidPrivacy();
    });
  }

  private async initData(): Promise<void> {
    const offline = await noNetwork();
    if (!this.view.mounted) return;
    // The kits of others may run from here on, and not before the consent.
    void KtWxUtil.init();
    void KtFaceUtil.init().catch((e) => logger.error('KtFaceUtil.init e: ', e));
    if (offline) this.handleNoNetwork();
    else await this.getFunctionInfo();
  }

  private async getFunctionInfo(): Promise<void> {
    // The main page is wanted next in most launches.
    void preload('/main').catch(() => {});
    await this.step(
      async () => {
        const switches = await (await http()).getFunctionInfo();
        if (!this.view.mounted) return;
        read(AppFuncSwitchProvider).initData(switches);
        void this.preLogin();
      },
      () => this.getFunctionInfo(),
    );
  }

  private async preLogin(): Promise<void> {
    if (!(await this.pause())) return;
    await this.step(
      async () => {
        const matchOfSeat = await (await http()).preLogin(this.view);
        if (!matchOfSeat) {
          void this.tokenLogin();
          return;
        }
        await wait(3000);
        if (!this.view.mounted) return;
        KtRouter.backToLaunchPage(); // somebody may read what to do about the network
        void KtRouter.goGdGamePage(matchOfSeat, { replace: true });
      },
      () => this.preLogin(),
    );
  }

  /** Tried with or without a stored login; the main page opens whatever comes of it. */
  private async tokenLogin(): Promise<void> {
    if (!(await this.pause())) return;
    KtLoading.show();
    try {
      await (await http()).tokenLogin();
    } catch (e) {
      logger.debug('_tokenLogin e: ', e);
    }
    KtLoading.hide();
    if (this.view.mounted) KtRouter.goMainPage();
  }

  /** A second of the launch picture; false when the page has gone meanwhile. */
  private async pause(): Promise<boolean> {
    await wait(1000);
    if (!this.view.mounted) KtLoading.hide();
    return this.view.mounted;
  }

  /** One request of the launch under the loading overlay. After a failure the user is asked whether to try again. */
  private async step(run: () => Promise<void>, again: () => Promise<void>): Promise<void> {
    KtLoading.show();
    try {
      await run();
    } catch (e) {
      logger.error('_LaunchPageState e: ', e);
      await wait(3000);
      if (this.view.mounted) this.showRetryDialog(again);
    } finally {
      KtLoading.hide();
    }
  }

  private showRetryDialog(again: () => Promise<void>): void {
    const question = pick('当前网络异常，是否需要重试？', '當前網絡異常，是否需要重試？', 'No network,try again?');
    KtNoTitleDialog.show(question, () => void again(), {
      showCancelButton: false,
      confirmText: pick('重试', '重試', 'Retry'),
      onBack: this.leave,
    });
  }

  private handleNoNetwork(): void {
    let offline = true;
    const watch = platform.network.onChange((status) => {
      const wasOffline = offline;
      offline = isOffline(status);
      // From one network to another is no reason to start anew.
      if (wasOffline && !offline) this.networkIsBack();
    });
    const ticks = setInterval(async () => {
      if (!platform.app.resumed) return;
      clearInterval(ticks);
      KtLoading.show();
      await wait(5000);
      if (this.view.mounted) this.showNoNetworkDialog();
      KtLoading.hide();
    }, 1000);
    this.stops.push(watch, () => clearInterval(ticks));
  }

  private showNoNetworkDialog(): void {
    const message = pick('网络请求失败 请检查您的网络设置', '網絡請求失敗 請檢查您的網絡設置', 'No Network Connection');
    KtNoTitleDialog.show(message, () => void KtRouter.goNoNetworkPage(), {
      showCancelButton: false,
      confirmText: pick('检查', '檢查', 'Check'),
      confirmAutoClose: false,
      onBack: this.leave,
    });
  }

  /** Without its question the page would only be a picture, so back does what it does on the page itself. */
  private leave = (): void => {
    if (!this.view.entry.backGuards.some((guard) => guard.run())) void KtPlatformUtil.exitApp();
  };

  /** What was said about the missing network goes, and the launch goes on. */
  private networkIsBack(): void {
    KtRouter.backToLaunchPage();
    KtRouter.pop(this.view);
    void this.getFunctionInfo();
  }
}
