/*
 * Visits three places off the main path, the first by tapping the way there and the other two
 * directly through open, all in one session of the same player.
 */
import { expect, test, tournament } from './fixtures.ts';

test("a friend's room is entered by its password, a match names its players, and a venue has its own cards", async ({
  phone,
  control,
}) => {
  await phone.startAs('13800000002', control);
  await phone.tap('赛区赛馆');
  await phone.tap('跳过');
  await phone.tap('加入房间');
  await phone.field('密码').fill('112233');
  await phone.tap('确认');
  await expect(phone.top).toContainText('阿杰的牌桌');

  await phone.open('/live-tournament-details-page', { matchId: tournament });
  await phone.page.getByRole('tab', { name: '运动员' }).tap();
  // Anchored at both ends, so that 11队 or 21队 doesn't count as the first team.
  await expect(phone.top.getByText(/^1队$/)).toBeVisible();

  await phone.open('/community-detail-page', 100_001);
  await phone.tap('赛馆卡包');
  await phone.isAt('/match-card-bag-page');
  await expect(phone.top).toContainText('x 120'); // whoever looks has 6 of these
});
