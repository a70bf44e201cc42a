/*
 * Opens recorded deals from the log and checks the small preview and the full page that continues
 * it. `openDeals` leads both tests to the same rows. The slider's spoken text, the play and their
 * number, is the measure for where a replay stands. Finger positions are computed from boxes on
 * the screen, so whatever is touched that way must have come to rest.
 */
import type { Locator } from '@playwright/test';
import type { Control } from '../dev/control.ts';
import { atRest, expect, type Phone, test } from './fixtures.ts';
import { countFrames, loseGraphics } from './table_view.ts';

test.use({ isUnkind: true });

/** The rows of the deals that a user has played. */
async function openDeals(phone: Phone, control: Control): Promise<Locator> {
  await phone.startAs('13800000001', control);
  await phone.open('/match-record-more-list-page', [8]);
  await phone.at('/match-record-more-list-page').getByRole('button', { name: '初冬双人组队赛' }).tap();
  await phone.at('/match-record-team-rank-page').getByRole('button', { name: '南风知意' }).first().tap();
  return phone.at('/match-record-detail-page').getByRole('button', { name: /南风知意.*回放/ });
}

test('a replay goes on where its preview stood, leads back to its row, and a log-out takes it away whole', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const deal = (await openDeals(phone, control)).last();
  await deal.tap();

  // The small table plays by itself; a finger on the bar leads to its middle.
  const bar = page.getByRole('slider');
  // Reaching the second play without a touch shows that the preview runs by itself.
  await expect(bar).toHaveAttribute('aria-valuetext', /^2 /);
  const { x, y, width, height } = (await bar.boundingBox())!;
  await phone.swipe([x + 10, y + height / 2], [x + width / 2, y + height / 2]);
  // Splits a text such as "12 / 24" into 12 and 24; 12 / 24 - 0.5 is 0, well within the tenth that
  // is allowed.
  const [play, plays] = (await bar.getAttribute('aria-valuetext'))!.split(' / ').map(Number);
  expect(Math.abs(play / plays - 0.5)).toBeLessThan(0.1);
  await phone.tap('全屏');

  const next = page.getByRole('button', { name: '下一步' });
  await phone.tap('暂停');
  const place = async () => Number((await bar.getAttribute('aria-valuetext'))!.split(' ')[0]);
  const from = await place();
  // The replay runs on until it is paused on the full page, so up to three plays more are fine.
  // Fewer would mean that it had started anew.
  expect(from - play).toBeLessThan(4);
  expect(from).toBeGreaterThanOrEqual(play);
  await next.tap();
  expect(await place()).toBe(from + 1);

  const seen = async () => (await page.screenshot()).toString();
  const before = await atRest(seen); // the last play, too
  // A paused table that has come to rest must not draw at all.
  expect(await countFrames(page)).toBe(0);
  await loseGraphics(page);
  // Compared beforehand, so that a failure prints true and false, not two whole pictures.
  expect((await atRest(seen)) === before).toBe(true);

  // The phone still stands upright and the page lies on its side: its bar runs from the top to the bottom.
  const turned = (await bar.boundingBox())!;
  const across = turned.x + turned.width / 2;
  // From the middle to the lower end, which on the turned page is the end of the bar, hence the
  // last play.
  await phone.swipe([across, turned.y + turned.height / 2], [across, turned.y + turned.height]);
  expect(await place()).toBe(plays);
  await phone.tap('返回');
  await expect(next).toBeHidden();

  await deal.tap();
  await phone.tap('全屏');
  await next.waitFor();
  await phone.tell('logOut');
  // The tap gets through only if nothing of the replay still lies over the page that follows the
  // log-out.
  await page.getByRole('textbox').first().tap();
  await expect(next).toBeHidden();
});

test('a preview opens under a hasty finger, which presses nothing in it, and the back key closes it', async ({
  phone,
  control,
}) => {
  const deal = (await openDeals(phone, control)).first();
  // Taps by coordinates don't wait as those on a locator do, so the row has to stand still before
  // it is measured.
  await (await deal.elementHandle())!.waitForElementState('stable');
  const { x, y, width } = (await deal.boundingBox())!;
  const closing = [x + width - 10, y + 10] as const; // where the preview has its button
  await phone.page.touchscreen.tap(...closing);
  // Short enough for the second tap to fall into the opening of the preview, on the very spot of
  // its button. The preview must stay open and begin at its first play.
  await phone.page.waitForTimeout(130);
  await phone.page.touchscreen.tap(...closing);
  const preview = phone.page.getByRole('dialog');
  await expect(preview.getByRole('slider')).toHaveAttribute('aria-valuetext', /^1 /);
  await phone.tell('back');
  await expect(preview).toBeHidden();
  await phone.isAt('/match-record-detail-page');
});
