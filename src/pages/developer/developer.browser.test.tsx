import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtLocalStorage } from '../../common/store.ts';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/page_loader.ts';
import { stack } from '../../navigation/stack.ts';
import { platform } from '../../platform/index.ts';
import { loadPlatform } from '../../platform/load.ts';
import GPSPositionTestPage from './GPSPositionTestPage.tsx';
import PacketCapture from './PacketCapture.tsx';
import '../../ui/theme.css';

await loadPlatform();
providePages({
  '/': async () => ({ default: () => null }),
  '/packet-capture-page': async () => ({ default: PacketCapture }),
  '/gps-position-test-page': async () => ({ default: GPSPositionTestPage }),
} as never);
createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
stack.push({ kind: 'page', path: '/' });

beforeEach(() => {
  while (stack.pop());
});

test('a proxy counts only while the capture is on', async () => {
  const stored = KtLocalStorage.getPacketCaptureIpIndex;
  const confirm = () => page.getByRole('button', { name: '确定' }).click();
  const capture = page.getByRole('switch');
  await KtLocalStorage.setPacketCaptureIpIndex(5); // there is no such proxy
  stack.push({ kind: 'page', path: '/packet-capture-page' });
  await expect.element(capture).toHaveAttribute('aria-checked', 'false');

  await page.getByRole('radio').nth(1).click();
  expect(await stored()).toBe(5);
  await capture.click();
  await confirm();
  expect(await stored()).toBe(1);
  await page.getByRole('radio').first().click();
  await confirm();
  expect(await stored()).toBe(0);
  await page.getByRole('button', { name: '清除' }).click();
  await confirm();
  expect(await stored()).toBe(-1);
  await expect.element(capture).toHaveAttribute('aria-checked', 'false');
});

test('a series of positions begins anew with each tap, and ends with its page', async () => {
  let running = 0;
  vi.spyOn(platform.location, 'watch').mockImplementation((run) => {
    running++;
    run({ latitude: 32, longitude: 118 });
    return () => void running--;
  });
  stack.push({ kind: 'page', path: '/gps-position-test-page' });
  const series = page.getByRole('button', { name: '获取定位信息（持续）' });
  await series.click();
  await series.click();
  await expect.element(page.getByText('纬度: 32.')).toBeVisible();
  expect(running).toBe(1);
  stack.pop();
  await vi.waitFor(() => expect(running).toBe(0));
});
