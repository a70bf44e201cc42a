import { expect, test } from './fixtures.ts';

test.use({ viewport: { width: 1280, height: 940 }, isMobile: false, hasTouch: false });

test('beside the phone one starts it offline, gives it the network back, and leaves the app', async ({
  page,
  world,
}) => {
  const app = page.frameLocator('iframe');
  await page.goto(`/dev/phone.html?world=${world}`);
  await page.getByLabel('Network').uncheck();
  await page.getByRole('button', { name: 'Start the app again' }).click();
  await app.getByRole('button', { name: '同意并接受' }).click();
  await expect(app.getByRole('button', { name: '检查' })).toBeVisible();
  await page.getByLabel('Network').check();
  await expect(app.getByRole('button', { name: '我的' })).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'getFunctionInfo' })).toHaveCount(1);

  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page.getByText('The app has ended.')).toBeVisible();
});
