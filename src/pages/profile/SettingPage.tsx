/*
 * Lists the account, team and app settings, most rows leading on to another page or text. State
 * and phone number come from the account holder. Clearing the cache and logging out happen here,
 * and both pass through a dialog first, so a single tap does neither. Some texts go through pick
 * for the chosen language, others are fixed in Chinese.
 */
import { logOut } from '../../api/login.ts';
import { RealAuth } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import { servers } from '../../common/servers.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { platform } from '../../platform/index.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { openAgreement } from '../../ui/dialogs/AgreementText.tsx';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';
import { realNameState } from './real_name.ts';

export default function SettingPage() {
  const view = useView();
  // An empty area code or number is replaced just like a null one: without either, the row reads
  // "+86 --". The id decides about the developer row: 1 to 24 show it, while 25 or a missing id
  // does not.
  const { userId, areaCode, tel, realAuth } = useHolder(UserInfoProvider);

  // Handles its own failure, so the dialog that calls it gets a promise that ends normally whether
  // or not the cache could be cleared.
  const clearCache = async () => {
    try {
      await platform.clearWebCache();
      // The page may be gone by the time the cache is cleared; then nobody is told, though the
      // clearing itself has been done.
      if (view.mounted) KtToast.showToast(pick('清理缓存成功', '清理緩存成功', 'Cache cleared successfully'));
    } catch (e) {
      // Written before the mounted check, so a failure is logged even when the toast is left out.
      logger.error('清理缓存 e: ', e);
      if (view.mounted) KtToast.showToast(pick('清理缓存失败', '清理緩存失敗', 'Failed to clear cache'));
    }
  };
  // The question is worded when the row is tapped, and clearCache is handed over uncalled for the
  // dialog to run.
  const askToClearCache = () => {
    const question = pick('确认要清理缓存？', '確認要清理緩存？', 'Sure to clear cache？');
    KtNoTitleDialog.show(question, clearCache);
  };
  const askToLogOut = () => {
    const question = pick('确认要退出此账号？', '確認要退出此賬號？', 'Sure to Exit the account？');
    KtNoTitleDialog.show(question, () => {
      // Started first but not awaited: the router's log-out follows at once, so leaving the
      // account's pages does not depend on how this call ends.
      void logOut();
      void KtRouter.logOut();
    });
  };
  return (
    <KtScaffold appBar={<KtAppBar title={pick('设置', '設置', 'Setting')} />}>
      <CellGroup>
        <SettingCell
          title="实名信息"
          value={realNameState(realAuth)}
          valueColor={realAuth === RealAuth.proved ? 'var(--text-dim)' : 'var(--alert)'}
          onTap={() => KtRouter.goRealNamePage()}
        />
        <SettingCell
          title="手机号"
          value={`+${areaCode || '86'} ${tel || '--'}`}
          onTap={() => void KtRouter.goChangePhoneNumberPage()}
        />
        <SettingCell title="修改密码" onTap={() => void KtRouter.goChangePasswordPage()} />
      </CellGroup>
      <CellGroup>
        <SettingCell title="参赛人管理" onTap={() => void KtRouter.goTeammateManagementPage()} />
      </CellGroup>
      <CellGroup>
        <SettingCell title="运动员声明" onTap={() => openAgreement('《运动员声明》')} />
        <SettingCell title="关于Pemvo" onTap={() => void KtRouter.goWebPage(servers.webPage('/dist/index.html'))} />
        <SettingCell title={pick('清理缓存', '清理緩存', 'Clear Cache')} onTap={askToClearCache} />
        <SettingCell title="注销账号" onTap={() => void KtRouter.goCancelAccountPage()} />
        {isTester(userId) && <SettingCell title="开发者模式" onTap={() => void KtRouter.goDevlopmentModePage()} />}
      </CellGroup>
      <KtButton
        text={pick('退出账号', '退出賬號', 'Exit')}
        textColor="var(--text-soft)"
        bgColor="transparent"
        borderColor="var(--text-off)"
        borderWidth={1}
        margin="42px 32px"
        onTap={askToLogOut}
      />
    </KtScaffold>
  );
}

/** The first accounts belong to the people who make the platform. */
const isTester = (userId: number | null) => userId !== null && userId >= 1 && userId <= 24;
