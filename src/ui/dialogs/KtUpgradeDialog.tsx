/*
 * Shows an update dialog whose one button first downloads the package and then installs it. The
 * hook at the end owns the transfer and gives the dialog its state, its progress and the action
 * that fits the state, so the button needs no logic of its own. Closing the dialog unmounts the
 * hook, which aborts a running transfer. A forced update has no close button, guards the way back
 * and is shown again if it is removed while the asking view is still mounted.
 */
import { useEffect, useRef, useState } from 'react';
import type { VersionUpdateInfo } from '../../api/updates.ts';
import { KtPlatformUtil } from '../../common/device.ts';
import { formatSmartTruncatedDecimal } from '../../common/format.ts';
import { pick } from '../../common/language.ts';
import { logger } from '../../common/logger.ts';
import type { View } from '../../common/view.ts';
import { useBackGuard, useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { httpManager } from '../../net/http.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtGestureDetector } from '../display/KtGestureDetector.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtToast } from '../feedback/KtToast.tsx';
import { KtNoTitleDialog } from './KtNoTitleDialog.tsx';
import styles from './KtUpgradeDialog.module.css';

/** A newer package: what is new in it, and the way to have it. A forced one can't be left. */
export const KtUpgradeDialog = {
  show(view: View, update: VersionUpdateInfo): void {
    const { result } = stack.push({ kind: 'dialog', content: <Upgrade {...update} /> });
    // A log-in clears away all that lies on the main page.
    if (update.isForced) void result.then(() => view.mounted && KtUpgradeDialog.show(view, update));
  },
};

function Upgrade({ title, content, packageUrl, isForced }: VersionUpdateInfo) {
  const view = useView();
  const { state, received, total, act } = usePackage(packageUrl);
  const isBusy = state === 'downloading';
  useBackGuard(() => isForced);

  const close = () => {
    // With nothing under way it closes at once. During a download only the answer to the question
    // closes it, and the transfer runs on while the question is open.
    if (!isBusy) return view.entry.close();
    const question = pick(
      '下载正在进行中，您确定要离开吗？',
      '下載正在進行中，您確定要離開嗎？',
      'The download is in progress, are you sure you want to leave?',
    );
    KtNoTitleDialog.show(question, () => view.entry.close());
  };
  return (
    <div className={styles.layer}>
      <section role="dialog" aria-modal="true" aria-label={title} className={styles.column}>
        <img className={styles.header} src="assets/images/upgrade/bg_top.png" alt="" />
        <div className={styles.body}>
          <KtText fontSize={18} fontWeight={600} color="var(--text)" maxLines={2}>
            {title}
          </KtText>
          <div className={styles.notes}>
            <KtText fontSize="text" color="#b3b3b3" lineHeight={1.2} maxLines={999}>
              {content}
            </KtText>
          </div>
          {isBusy && total >= 1 && <Progress received={received} total={total} />}
          <KtButton
            text={labels()[state]}
            height={36.67}
            textSize={15.33}
            textWeight={400}
            textColor={isBusy ? 'var(--text-soft)' : '#000'}
            bgColor={isBusy ? '#000' : undefined}
            marginTop={15}
            disabled={isBusy}
            onTap={act}
          />
        </div>
        {!isForced && (
          <KtGestureDetector className={styles.close} label={pick('关闭', '關閉', 'Close')} onTap={close}>
            <img src="assets/images/upgrade/app_update_close.png" alt="" />
          </KtGestureDetector>
        )}
      </section>
    </div>
  );
}

/**
 * Drawn only once the total is at least 1. The total starts at 0, so no bar appears before the
 * size is known.
 */
function Progress({ received, total }: { received: number; total: number }) {
  // Divides by 1024 twice: 15728640 bytes reach the formatter as 15.
  const megabytes = (bytes: number) => `${formatSmartTruncatedDecimal(bytes / 1024 / 1024)}m`;
  return (
    <div className={styles.progress}>
      <progress value={received} max={total} />
      <KtText fontSize={11.33} color="#b3b3b3">
        {megabytes(received)}
        <span className={styles.total}>/{megabytes(total)}</span>
      </KtText>
    </div>
  );
}

/**
 * Goes from the first to the second on a tap, then to the third on success or back to the first on
 * failure.
 */
type DownloadState = 'undownload' | 'downloading' | 'complete';

/**
 * A function rather than a constant, so the language is asked at each render and not once at
 * loading.
 */
const labels = (): Record<DownloadState, string> => ({
  undownload: pick('立即下载更新', '立即下載更新', 'Download updates now'),
  downloading: pick('正在下载中...', '正在下載中...', 'Downloading...'),
  complete: pick('下载完成，立即安装', '下載完成，立即安裝', 'Install now'),
});

/** The package on its way to the phone. It is given up with the dialog, and can be begun anew after a failure. */
function usePackage(url: string) {
  const view = useView();
  // The path is empty except in the state 'complete', the only one in which it is used.
  const [download, setDownload] = useState({ state: 'undownload' as DownloadState, received: 0, total: 0, path: '' });
  const transfer = useRef<AbortController>(undefined);
  // The ref is read at unmounting, not at mounting, so the controller of the latest attempt is the
  // one aborted.
  useEffect(() => () => transfer.current?.abort(), []);

  const begin = async () => {
    const controller = new AbortController();
    const { signal } = controller;
    // Stored before the request starts, so that leaving right away still finds something to abort.
    transfer.current = controller;
    // Every later update is built on this object, which also wipes the figures of a failed
    // attempt.
    const start = { state: 'downloading' as const, received: 0, total: 0, path: '' };
    setDownload(start);
    try {
      const onReceiveProgress = (received: number, total: number) => setDownload({ ...start, received, total });
      const path = await httpManager.download(url, { signal, onReceiveProgress });
      logger.debug(`下载成功 savePath: ${path}`);
      setDownload({ ...start, state: 'complete', path });
    } catch (e) {
      // The abort comes from the unmounting above, so there is nobody left to tell and no state to
      // set.
      if (signal.aborted) return;
      logger.error('KtUpgradeDialog download e: ', e);
      // Back to the first state, which makes the button begin a new transfer from zero.
      setDownload({ ...start, state: 'undownload' });
      KtToast.showToast(failure(e));
    }
  };
  const install = async () => {
    // After a failed installation the state stays 'complete', so another tap installs the same
    // file without a second download. Nothing is said if the dialog has gone meanwhile.
    if ((await KtPlatformUtil.installApk(download.path)) || !view.mounted) return;
    KtToast.showToast(pick('安装未完成，请重试', '安裝未完成，請重試', 'Not installed. Please try again.'));
  };
  // Undefined while downloading, so that a second transfer can't start beside the first and
  // replace its controller.
  const act = { undownload: begin, downloading: undefined, complete: install }[download.state];
  return { ...download, act: act && (() => void act()) };
}

/**
 * Only the code 'diskFull' has words of its own, because trying again is no help before space is
 * freed. Everything else gets the general message.
 */
const failure = (cause: unknown) =>
  (cause as { code?: string }).code === 'diskFull'
    ? pick(
        '手机存储空间不足，请清理后重试',
        '手機儲存空間不足，請清理後重試',
        'Your phone is full. Please free some space and try again.',
      )
    : pick('下载失败，请重试', '下載失敗，請重試', 'The download has failed. Please try again.');
