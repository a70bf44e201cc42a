import { checkPatchUpdate, checkVersionUpdate, downloadUpdatePatch, patchReadyToInstall } from '../../api/updates.ts';
import { KtPlatformUtil } from '../../common/device.ts';
import { pick } from '../../common/language.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtUpgradeDialog } from '../../ui/dialogs/KtUpgradeDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { underOverlay } from '../../ui/feedback/request.ts';

/**
 * Offers what is newer than this app: a package, or else a patch, which is loaded first and needs a restart. Nobody is asked
 * while it may be their turn.
 */
export async function versionUpdate(view: StackView): Promise<void> {
  const update = await checkVersionUpdate();
  if (!update && !(await patchReadyToInstall())) {
    if (!(await checkPatchUpdate())) return;
    await underOverlay(view, downloadUpdatePatch);
    if (!(await patchReadyToInstall())) return;
  }
  await KtRouter.leftTable();
  if (!view.mounted) return;
  if (update) KtUpgradeDialog.show(view, update);
  else offerRestart(view);
}

function offerRestart(view: StackView): void {
  const message = pick(
    '已检测到有新的内容更新。为了确保您能够获得最新的功能和改进，我们建议您立即重启Pemvo以便应用这些更新。',
    '已偵測到有新的內容更新。為了確保您能夠獲得最新的功能和改進，我們建議您立即重新啟動Pemvo以便套用這些更新。',
    'New content updates have been detected. To ensure that you get the latest features and improvements, we recommend that you restart Pemvo immediately to apply these updates.',
  );
  const restart = async () => {
    if ((await patchReadyToInstall()) || !view.mounted) return KtPlatformUtil.restartApp();
    KtToast.showToast(
      pick(
        '请稍后再试。如果问题持续，请联系我们。',
        '請稍後再試。如果問題持續，請聯絡我們。',
        'Please try again later. If the problem persists, please contact us.',
      ),
    );
  };
  KtNoTitleDialog.show(message, () => void restart(), {
    cancelText: pick('稍后处理', '稍後處理', 'Later'),
    confirmText: pick('立即重启', '立即重啟', 'Restart now'),
  });
}
