/*
 * Checks how the app gets new code: as a whole package, as a patch, and in a browser tab whose
 * files a release has removed. Downloads and missing files are staged by intercepting requests,
 * and most checks are made on the words that the user reads. In the browser tests, what matters is
 * when the files come back: before or after the page is loaded anew decides which page is being
 * tested.
 */
import type { Route } from '@playwright/test';
import { duplicate, expect, type Phone, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

test('a newer version is offered, given up half-way, begun anew and installed', async ({ phone, control }) => {
  await control.publishPackage({ version: '1.1.0' });
  await phone.startAs('13800000003', control);
  await phone.tap('立即下载更新');
  // The first digit must not be 0, so 3.5m/12m fits and 0m/12m does not: part of the package has
  // arrived before it is given up.
  await phone.shows(/^[1-9][\d.]*m\/12m$/);
  await phone.tap('关闭');
  await phone.tap('确认');
  await phone.tap('我的');
  await phone.tap(/^当前版本/);

  // The lack of space must stop the download with a message, and the same button must work once
  // there is room.
  await phone.tell('disk', false);
  await phone.tap('立即下载更新');
  await phone.shows('手机存储空间不足，请清理后重试');
  await phone.tell('disk', true);
  await phone.tap('立即下载更新');
  await phone.tap('下载完成，立即安装');
  await phone.tap('我的');
  await expect(phone.page.getByText('v 1.1.0', { exact: true })).toBeVisible();
});

test('a patch is loaded without a word, or while one waits for it; one that somebody else has signed changes nothing', async ({
  phone,
  control,
}) => {
  await control.publishPatch({ number: 3 });
  // `resolve` itself is the handler, so the request for the patch is caught and held until
  // `continue` is called. The route must stand before the app starts and asks for it.
  const loading = new Promise<Route>((resolve) => void phone.page.route('**/patch-3.zip', resolve));
  await phone.startAs('13800000003', control);
  const load = await loading;
  await phone.tap('我的');
  await phone.tap(/^当前版本/);
  // Seen for certain, because the patch is still held back.
  await expect(phone.page.locator('[class*=layer] [class*=dots]')).toBeVisible();
  await load.continue();
  await phone.tap('立即重启');
  await phone.tap('我的');
  await phone.shows('v 1.0.0-3');

  // Its number is higher, so the number alone would speak for it. After a new start the app must
  // stay at 3 and offer no restart.
  await control.publishPatch({ number: 4, isForged: true });
  await phone.start();
  await phone.tap('我的');
  await phone.tap(/^当前版本/);
  await phone.shows('v 1.0.0-3');
  await phone.hides('立即重启');
});

/** A release has taken files away that an older page still looks for. Answers how they come back. */
async function takeAway({ page }: Phone, files: RegExp): Promise<() => Promise<void>> {
  // Kept in a constant because `unroute` removes a handler by identity: a new function of the same
  // form would not match.
  const gone = (route: Route) => route.fulfill({ status: 404 });
  await page.route(files, gone);
  return () => page.unroute(files, gone);
}

test('in a tab from before a release, the way to the table leads through the new app', async ({ phone, control }) => {
  const { page } = phone;
  const release = await takeAway(phone, /GameViewGd-/);
  await phone.startAs('13800000001', control);
  await control.goOn(duplicate);
  await phone.open('/live-tournament-details-page', { matchId: duplicate });
  await phone.tap('进入游戏');
  await phone.shows('页面打不开，请重试');

  await page.context().setOffline(true); // loaded anew now, the whole app would be gone
  // Waits for a request for the root page to fail. That shows that the retry asks whether the app
  // can be reached before it gives up the page it has.
  const question = page.waitForEvent('requestfailed', (request) => new URL(request.url()).pathname === '/');
  await phone.tap('重试');
  await question;
  await page.context().setOffline(false);

  // The files return when the new page has loaded, not before. Otherwise the old page could fetch
  // them itself and the way through the new app would go untested.
  page.once('load', release);
  await phone.tap('重试');
  await new TableView(phone).shows('第 一 轮');
  // The page from which the table was opened must still be there beneath it.
  await expect(phone.at('/live-tournament-details-page')).toBeAttached();
});

test('in such a tab, a button whose code is gone brings the new app, where it works', async ({ phone, control }) => {
  const release = await takeAway(phone, /opening-/);
  await phone.startAs('13800000001', control);
  await phone.tap('赛区赛馆');
  await phone.tap('跳过');
  // Listens before the tap, as the load is what the tap sets off.
  const start = phone.page.waitForEvent('load');
  await phone.tap('快速开赛');
  await start;
  await release();
  // Tapped again, since the first tap was spent on loading the new app.
  await phone.tap('快速开赛');
  await phone.isAt('/create-match-index-page');
});

test('an old page from a cache, whose files are all gone, says what to do', async ({ phone }) => {
  const release = await takeAway(phone, /assets\/.*\.js/);
  await phone.start();
  await phone.shows(/页面打不开，请重试/);
  await release();
  await phone.tap(/^重试/);
  await phone.isAt('/main');
});

test('while the app is still on its way, somebody else’s error is no word on it', async ({ phone: { page } }) => {
  // A handler that neither answers nor continues leaves the request hanging, so the app never
  // starts.
  await page.route(/assets\/.*\.js/, () => {}); // they never come
  // With its scripts hanging, the page would not reach `load`, so waiting ends as soon as the
  // document begins to arrive.
  await page.goto('/', { waitUntil: 'commit' });
  const notice = page.getByText('页面打不开，请重试');
  await notice.waitFor({ state: 'attached' });
  const broken = page.waitForEvent('pageerror');
  await page.evaluate(() => {
    // Thrown from a timer, the error is uncaught in the page and raises `pageerror`. Thrown
    // directly, it would reject `evaluate` instead.
    setTimeout(() => {
      throw new Error('of an extension');
    });
  });
  await broken;
  // The notice is in the document from the start, so the check is that it stays hidden, not that
  // it is absent.
  await expect(notice).toBeHidden();
});
