/*
 * Takes the upgrade dialog through downloads whose course the test decides: the phone's `download`
 * only records each call in `transfers`, with the means to finish or fail it. `show` opens the
 * dialog on the top page, and `begin` taps its button and returns the transfer that this started.
 * A forced update goes through two failures to the install; an optional one is given up halfway.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { stack } from '../../navigation/stack.ts';
import type { Download } from '../../platform/index.ts';
import { button, openApp, toast, toasted } from '../open_app.tsx';
import { KtUpgradeDialog } from './KtUpgradeDialog.tsx';

type Transfer = Download & { finish(path: string): void; fail(cause: unknown): void };
let transfers: Transfer[] = [];
const install = vi.fn(async () => {});

const download = (wanted: Download) =>
  new Promise<string>((finish, fail) => transfers.push({ ...wanted, finish, fail }));

openApp({ phone: { package: { download, install } } });
beforeEach(() => {
  transfers = [];
});

const show = (isForced: boolean) =>
  KtUpgradeDialog.show(stack.topPage!, {
    title: '发现新版本',
    content: '更快',
    packageUrl: 'https://files.test/1/..%2F..%2Fevil.apk',
    isForced,
  });
const begin = async () => {
  // Counted before the tap, so that the index is that of the new transfer: after two failed ones
  // it is 2, the third.
  const count = transfers.length;
  await button('立即下载更新').click();
  await vi.waitFor(() => expect(transfers).toHaveLength(count + 1));
  return transfers[count];
};

test('a forced update stays, says what went wrong, and is begun anew until it is installed', async () => {
  stack.push({ kind: 'page', path: '/setting-page' });
  show(true);
  const first = await begin();
  // The URL ends in an encoded path, and none of that may get into the file's name.
  expect(first).toMatchObject({ fileName: 'update.apk', headers: {} });
  first.onProgress(3 * 1024 * 1024, 12 * 1024 * 1024);
  await expect.element(page.getByText('3m/12m')).toBeVisible();
  await expect.element(button('正在下载中...')).toHaveAttribute('aria-disabled', 'true');
  first.fail(new Error('the line is lost'));
  await toasted('下载失败，请重试');
  // The `code` of the cause picks the words: a full disk has its own, while the plain error above
  // got the general ones.
  (await begin()).fail(Object.assign(new Error(), { code: 'diskFull' }));
  await toasted('手机存储空间不足，请清理后重试');
  // Going back neither removes a forced update nor offers a way to close it; the next `begin`
  // finds its button still there.
  stack.back();
  await expect.element(button('关闭')).not.toBeInTheDocument();

  (await begin()).finish('/downloads/update.apk');
  await button('下载完成，立即安装').click();
  await vi.waitFor(() => expect(install).toHaveBeenCalledWith('/downloads/update.apk'));
  expect(transfers).toHaveLength(3);

  // After a pop the dialog must stand there again, at its first button. When its page goes, it
  // goes too.
  stack.pop(); // as a log-in does
  await expect.element(button('立即下载更新')).toBeVisible();
  stack.popPage();
  await expect.element(button('立即下载更新')).not.toBeInTheDocument();
});

test('whoever closes the dialog on the way has given the download up, without a word', async () => {
  show(false);
  const { signal, fail } = await begin();
  await button('关闭').click();
  await button('取消').click();
  expect(signal.aborted).toBe(false);
  await button('关闭').click();
  await button('确认').click();
  await vi.waitFor(() => expect(signal.aborted).toBe(true));
  // The download rejects with the reason of the abort, which must not be told as a failure.
  fail(signal.reason);
  expect(stack.entries).toHaveLength(1);
  // That no toast comes can't be waited for, so a wrong one gets 100 ms to show up.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(toast).not.toHaveBeenCalled();
});
