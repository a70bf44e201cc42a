/*
 * Checks that whatever the servers refuse while something opens turns up later without the user's
 * help. One test makes all servers report that they are busy, page by page; the other answers a
 * single address with 404 in the browser itself.
 */
import type { Path } from '../src/navigation/routes.ts';
import { expect, openPairs, test } from './fixtures.ts';

const me = '13800000001';
const venue = 100_001;
const busy = { reply: { code: -7, message: '系统繁忙' } };

test('pages that are opened while the servers refuse everything are there a moment later', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  await phone.isAt('/main');
  const pages: [Path, extra: unknown, text: RegExp][] = [
    ['/live-tournament-page', undefined, /金陵掼蛋公开赛/],
    ['/match-card-bag-page', { targetId: venue, matchLevel: 3 }, /千人大会主赛资格卡/],
    ['/community-detail-page', venue, /赛馆管理/],
    ['/video-detail-page', 1005, /同花顺大过五张炸弹/],
  ];
  for (const [path, extra, text] of pages) {
    // The refusal must be in place before the page opens, and is lifted only after the text was
    // found missing.
    await control.setFault('any', busy);
    await phone.open(path, extra);
    await phone.page.waitForTimeout(1500);
    // This count looks once and does not wait, whereas the check after the fault retries for up to
    // 20 seconds.
    expect(await phone.top.getByText(text).count()).toBe(0);
    await control.setFault('any', null);
    await expect(phone.top.getByText(text).first()).toBeVisible({ timeout: 20_000 }); // and not at the next minute
  }
});

test('a gateway that restarts knows no address, and the app comes all the same', async ({ phone, control }) => {
  let isBack = false;
  // The flag is read at each request, so setting it later lets the next one through.
  await phone.page.route('**/message/getUnreadCount*', (route) =>
    isBack ? route.continue() : route.fulfill({ status: 404 }),
  );
  await control.sendSamples(me, 'a notice', 'as usual', 3, openPairs);
  await phone.startAs(me, control);
  const bell = phone.button(/消息/);
  await expect(bell).toBeVisible();
  isBack = true;
  await expect(bell).toContainText(/\d/, { timeout: 20_000 });
});
