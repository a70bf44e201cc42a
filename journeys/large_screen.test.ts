import config from '../playwright.config.ts';
import { expect, test } from './fixtures.ts';

// How Android's web view differs from the browser in working out a page's width.
const args = ['--blink-settings=wideViewportQuirkEnabled=true,useWideViewport=true'];
test.use({ viewport: { width: 800, height: 1280 }, launchOptions: { ...config.use?.launchOptions, args } });

test('on a large screen a pixel of the app is one of its design, however the device is held', async ({ phone }) => {
  const width = () => phone.page.evaluate(() => document.documentElement.clientWidth);
  await phone.start();
  await expect.poll(width).toBeCloseTo(576, -1);
  await phone.page.setViewportSize({ width: 1280, height: 800 });
  await expect.poll(width).toBeCloseTo(922, -1);
});
