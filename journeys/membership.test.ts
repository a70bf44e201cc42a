/*
 * Follows one user's level through the app: the end of a match raises it, 31 days without another
 * lower it, and the pages about levels are looked at in between.
 */
import { duplicate, expect, test } from './fixtures.ts';

const day = 86_400_000;

test('a match played lifts the level, and a month without one takes it away', async ({ phone, control }) => {
  const tab = phone.at('/main');
  const levels = phone.at('/vip-intro-page');
  await phone.startAs('13800000001', control);
  await phone.tap('我的');
  await expect(tab.getByText('大众会员')).toBeVisible();
  await control.endMatch(duplicate);
  await expect(tab.getByText('白银会员')).toBeVisible();

  await tab.getByText('白银会员').tap();
  await expect(levels.getByText('天后到期')).toBeInViewport();
  await phone.swipe([300, 200], [60, 200]);
  await expect(levels.getByText('未达到等级').first()).toBeInViewport();
  await phone.tell('back');

  // The clock jumps while the app is in the background, so the return has to bring the lower
  // level.
  await phone.tell('resumed', false);
  await control.moveClock(31 * day);
  await phone.tell('resumed', true);
  await expect(tab.getByText('大众会员')).toBeVisible();
  await tab.getByText('大众会员').tap();
  await levels.getByText('0/500').tap();
  await phone.shows('会员活动奖励');
});
