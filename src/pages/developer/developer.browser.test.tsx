/*
 * Drives two developer pages in a browser, through the real navigation stack. The first test reads
 * the stored proxy index after each tap; the second replaces the platform's location watch with a
 * counter of running watches.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtLocalStorage } from '../../common/store.ts';
import { stack } from '../../navigation/stack.ts';
import { platform } from '../../platform/index.ts';
import { button, openApp } from '../../ui/open_app.tsx';
import GPSPositionTestPage from './GPSPositionTestPage.tsx';
import PacketCapture from './PacketCapture.tsx';

openApp({
  pages: {
    '/packet-capture-page': PacketCapture,
    '/gps-position-test-page': GPSPositionTestPage,
  },
});

test('a proxy counts only while the capture is on', async () => {
  const stored = KtLocalStorage.getPacketCaptureIpIndex;
  const confirm = () => button('确定').click();
  const capture = page.getByRole('switch');
  await KtLocalStorage.setPacketCaptureIpIndex(5); // there is no such proxy
  stack.push({ kind: 'page', path: '/packet-capture-page' });
  await expect.element(capture).toHaveAttribute('aria-checked', 'false');

  // With the switch off, a radio changes only the selection, so the 5 is still stored. Switching
  // on then stores the selected 1.
  await page.getByRole('radio').nth(1).click();
  expect(await stored()).toBe(5);
  await capture.click();
  await confirm();
  expect(await stored()).toBe(1);
  await page.getByRole('radio').first().click();
  await confirm();
  expect(await stored()).toBe(0);
  await button('清除').click();
  await confirm();
  expect(await stored()).toBe(-1);
  await expect.element(capture).toHaveAttribute('aria-checked', 'false');
});

test('a series of positions begins anew with each tap, and ends with its page', async () => {
  // Goes up when a watch starts and down when its stop function is called, so it also shows a
  // watch that was left behind.
  let running = 0;
  vi.spyOn(platform.location, 'watch').mockImplementation((run) => {
    running++;
    run({ latitude: 32, longitude: 118 });
    return () => void running--;
  });
  stack.push({ kind: 'page', path: '/gps-position-test-page' });
  const series = button(/^获取定位信息（持续）/);
  await series.click();
  await series.click();
  await expect.element(page.getByText('纬度: 32.')).toBeVisible();
  // Two taps start two watches, and the second tap stops the first: 2 - 1 = 1.
  expect(running).toBe(1);
  stack.pop();
  // Leaving the page runs the hook's cleanup, which need not have happened when pop returns.
  await vi.waitFor(() => expect(running).toBe(0));
});
