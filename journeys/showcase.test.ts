/*
 * Checks how the showcase keeps itself up to date: the control changes recommendations, faults and
 * replies, and the page is expected to follow without being opened anew. Requests are counted from
 * the control's journal, which tells whether the page stays quiet while another one covers it.
 */
import { expect, openPairs, test } from './fixtures.ts';

test('the showcase tells what is on as soon as it is known, and asks nothing while out of sight; guests see a part', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const main = phone.at('/main');
  const [list, ranking, highlights] = ['比赛列表', '排行榜', '精彩定格'].map((title) => main.getByText(title));
  const asked = async () =>
    (await control.look()).journal.filter(({ what }) => what === 'hall get_official_matches_list').length;
  // The page starts with nothing recommended, so the list's absence and its later arrival can both
  // be seen.
  const { recommendedMatches } = await control.showcase();
  for (const id of recommendedMatches) await control.recommendMatch(id, false);
  await phone.startAs('13800000001', control);
  await phone.tap('现场大赛');
  await expect(ranking).toBeVisible();
  await expect(list).toHaveCount(0);
  await control.recommendMatch(openPairs, true);
  await expect(list).toBeVisible({ timeout: 6000 });

  await main.getByRole('button', { name: '玄武湖双人赛' }).tap();
  await expect(phone.at('/live-tournament-details-page')).toBeVisible();
  // Requests set off by the page change get time to end before counting; then six seconds, as long
  // as the list was given to appear above, must add none.
  await page.waitForTimeout(700);
  const before = await asked();
  await page.waitForTimeout(6000);
  expect(await asked()).toBe(before);
  await phone.tell('back');
  await expect.poll(asked, { timeout: 3000 }).toBe(before + 1);

  await phone.tell('logOut');
  await expect(phone.at('/login')).toBeVisible();
  await phone.tell('back');
  await expect(highlights).toBeVisible();
  // Joined by or, a count of zero means that neither is there.
  await expect(list.or(ranking)).toHaveCount(0);
  await main.getByRole('button', { name: '千人掼蛋大会' }).tap();
  await expect(page.getByRole('tab', { name: '验证码登录', selected: true })).toBeVisible(); // as it was used last
  await page.getByRole('tab', { name: '手机号登录' }).tap();
  await expect(phone.field('密码')).toBeVisible();
  // While the tabs slide, two such fields can exist, and fill would fail for finding more than
  // one.
  await expect(phone.field('手机号')).toHaveCount(1); // the tabs have come to rest
  await phone.field('手机号').fill('13800000001');
  await phone.field('密码').fill('pemvo123');
  await page.getByRole('checkbox').tap();
  await phone.tap('登录');
  await expect(ranking).toBeVisible();
  await expect(list).toBeVisible();
});

test('what a guest misses without a network is there once it is back, pictures and all', async ({ phone, control }) => {
  const { page } = phone;
  const main = phone.at('/main');
  const poster = main.getByRole('button', { name: '千人掼蛋大会' });
  const [missing, moments] = [main.locator('img[src*=img_fail]'), main.getByRole('button', { name: '三连对' })];
  await control.setFault('getOfficialMatchInfo', { reply: 'failure' });
  await control.setFault('getVideoList', { reply: 'failure' });
  await page.route('**/cdn/**', (route) => route.abort());
  await phone.start();
  await phone.tap('现场大赛');
  await expect(missing).toHaveCount(4);
  await expect(poster.or(moments)).toHaveCount(0);

  // The faults have to go before the network is reported, as that report is what makes the page
  // ask again.
  await control.setFault('getOfficialMatchInfo', null);
  await control.setFault('getVideoList', null);
  await page.unroute('**/cdn/**');
  await phone.tell('network', true);
  await expect(poster).toBeVisible();
  await expect(moments.first()).toBeVisible();
  await expect(missing).toHaveCount(0);
});
