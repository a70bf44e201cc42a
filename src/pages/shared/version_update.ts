import { checkPatchUpdate, downloadUpdatePatch, patchReadyToInstall } from '../../api/patches.ts';
import { checkVersionUpdate } from '../../api/updates.ts';
import { KtPlatformUtil } from '../../common/device.ts';
import { pick } from '../../common/language.ts';
import type { StackView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtUpgradeDialog } from '../../ui/dialogs/KtUpgradeDialog.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';

let offering: Promise<void> | null = null;

/**
 * Offers what is newer than this app: a package, or else a patch, which is loaded first and needs a restart. That can take
 * minutes, so it covers nothing by itself, and whoever asks meanwhile waits for the same one.
 */
export function versionUpdate(view: StackView): Promise<void> {
  offering ??= offerNewest(view).finally(() => {
    offering = null;
  });
  return offering;
}

async function offerNewest(view: StackView): Promise<void> {
  const update = await checkVersionUpdate();
  if (update) await KtRouter.leftTable(); // it may be the user's turn
  if (!view.mounted) return;
  if (update) return KtUpgradeDialog.show(view, update);
  if (!(await patchReadyToInstall())) {
    if (!(await checkPatchUpdate())) return;
    await downloadUpdatePatch();
    if (!(await patchReadyToInstall())) return;
  }
  // Whoever has gone on to a card table meanwhile isn't disturbed: the next start begins with the patch anyway.
  if (view.mounted && !stack.isCovered(view.entry)) offerRestart(view);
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
