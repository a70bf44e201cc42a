/*
 * Drives the developer pages the way somebody at a desk does. The app runs in a frame of
 * dev/phone.html, and the controls around it change its network, user, match and clock. Most tests
 * act on the outer page and look for the effect inside the frame or in the world behind it. The
 * last one compares the kit page with its folder of sections.
 */
import { readdirSync } from 'node:fs';
import { expect, realCards, singles, test } from './fixtures.ts';

// A desktop window with a mouse, hence clicks here instead of taps.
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
  // Once in all, over the first load, the start offline and the return of the network.
  await expect(page.getByRole('listitem').filter({ hasText: 'getFunctionInfo' })).toHaveCount(1);

  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page.getByText('The app has ended.')).toBeVisible();
});

test('a seat device becomes the phone of whoever signs in there; what a page is given must be JSON', async ({
  page,
  world,
  control,
}) => {
  const app = page.frameLocator('iframe');
  // Asks the world anew at each poll, so it shows who is there at that moment.
  const userIds = async () => (await control.hall()).userIds;
  // Set before the page loads, so the app doesn't stop to ask for consent.
  await page.addInitScript(() => localStorage.setItem('a:android_privacy_accept_state', 'flag:true'));
  await page.goto(`/dev/phone.html?world=${world}`);
  await control.goOn(realCards); // its seats are drawn
  await page.getByLabel('Seat device at').selectOption('金陵掼蛋公开赛 1号桌-北位 Anna');
  await expect.poll(userIds).toEqual([10009]); // the device itself
  await page.getByLabel('Sign in as').selectOption('小鱼');
  // The list must hold nobody else: 10009, the device, has to go when 10003 signs in.
  await expect.poll(userIds).toEqual([10003]);
  await expect(app.getByRole('button', { name: '我的' })).toBeVisible();

  await page.getByLabel('Open a page').fill('/information-tag-list-page');
  const given = page.getByLabel('What the page is given, as JSON');
  // The bare word isn't JSON and must open nothing; the second text opens the page. The form has
  // to stay usable after the refusal.
  for (const text of ['赛场快讯', '{ "type": 8, "tag": "赛场快讯" }']) {
    await given.fill(text);
    await page.getByRole('button', { name: 'Open', exact: true }).click();
  }
  await expect(app.getByRole('button', { name: '裁判手记' }).first()).toBeVisible();
});

test('beside the phone any match is opened, begun and led to its end', async ({ page, world }) => {
  const app = page.frameLocator('iframe');
  // Without `exact`, a name would also match buttons that merely contain it.
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await page.addInitScript(() => localStorage.setItem('a:android_privacy_accept_state', 'flag:true'));
  await page.goto(`/dev/phone.html?world=${world}&match=${singles}`);
  await page.getByLabel('Sign in as').selectOption('小鱼');
  await expect(app.getByRole('button', { name: '我的' })).toBeVisible();
  await page.getByLabel('Open the table of').selectOption('中秋单人积分赛');
  await expect(app.getByText('等待 第一轮 第 1 副开始')).toBeVisible();

  await press('Begin');
  await expect(page.getByRole('heading', { name: 'Match, round 1' })).toBeVisible();
  await expect(app.getByText('等待 第一轮 第 1 副开始')).toBeHidden();
  await press('End the match');
  await expect(app.getByText(/^比赛结束/)).toBeVisible();
  await press('Play it again');
  // The same words as before the match began, so playing again leads back to its start.
  await expect(app.getByText('等待 第一轮 第 1 副开始')).toBeVisible();
});

test('the phone goes by the clock of its world, wherever that is moved', async ({ page, world, control }) => {
  const app = page.frameLocator('iframe').locator('body');
  // timeOrigin comes from the real clock, so the difference is how far the app's clock was moved,
  // plus the time since loading. Rounding to hours of 3,600,000 ms drops that rest.
  const ahead = () => app.evaluate(() => Math.round((Date.now() - performance.timeOrigin) / 3_600_000));
  await control.moveClock(3_600_000);
  await page.goto(`/dev/phone.html?world=${world}`);
  await expect.poll(ahead).toBe(1);
  await page.getByRole('button', { name: '+1 day' }).click();
  // One hour from before and 24 from the button.
  await expect.poll(ahead).toBe(25);
  // With the lines cut first, the phone must learn of the last move by another way than the old
  // connection. 25 hours back bring it to 0.
  await control.cutLines();
  await control.moveClock(-25 * 3_600_000);
  await expect.poll(ahead).toBe(0);
});

test('what is refused beside the phone is said there, and leaves everything else in its place', async ({
  page,
  world,
}) => {
  await page.goto(`/dev/phone.html?world=${world}`);
  const refusal = page.getByRole('alert');
  // The button is found through the form around a known label, as other forms have buttons too.
  const team = page.locator('form', { has: page.getByLabel('Whose team') });
  await page.getByLabel('What happens to the team').selectOption('gives up');
  await team.getByRole('button').click();
  await expect(refusal).toContainText("doesn't play in this match");
  await page.getByRole('button', { name: 'Begin', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Match, round 1' })).toBeVisible();
  // The refusal goes once something else succeeds.
  await expect(refusal).toBeHidden();
  await page.getByLabel('Why it needs a referee').selectOption('disputes');
  await page
    .locator('form', { has: page.getByLabel('Which table') })
    .getByRole('button')
    .click();
  await expect(refusal).toContainText('Only tables with real cards');
});

test('the kit shows each of its sections', async ({ page }) => {
  // Names with a further dot or a dash are left out: of a.tsx and a.test.tsx only the first
  // counts. Sorting matters because the headings are compared in order and number.
  const files = readdirSync('dev/kit/sections')
    .filter((file) => /^\w+\.tsx$/.test(file))
    .sort();
  await page.goto('/dev/kit.html');
  await expect(page.locator('section > h2')).toHaveText(files.map((file) => file.replace('.tsx', '')));
});
