/*
 * Follows one user between two roles in the same match: referee, player, referee again, and player
 * to the end. A second referee on another phone cancels the sign-up, and the first phone must
 * notice each change while its page stays open. The steps build on each other, since each sign-up
 * begins from the role that the step before has left.
 */
import { expect, openPairs, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

test('a referee who is signed up leaves the console to others, gets it back when that is cancelled, and in the end plays', async ({
  phone,
  control,
}) => {
  const [me, other] = ['13800000007', '13800000006'];
  await control.setMatch(openPairs, { users: 4, referee_list: [10006, 10007] });
  await control.goToNextHour(openPairs);
  const door = await phone.another('b');
  await Promise.all([phone.startAs(me, control), door.startAs(other, control)]);
  await phone.open('/live-tournament-details-page', { matchId: openPairs });
  await phone.tap('进入裁判管理');
  await expect(phone.button('队伍管理')).toBeVisible();

  await control.moveTeam(openPairs, me, 'comes late');
  await expect(phone.button('队伍管理')).toHaveCount(0);
  await phone.tell('back');
  await expect(phone.button('已签到')).toBeVisible();
  await expect(phone.button('进入裁判管理')).toHaveCount(0);

  await phone.open('/judge-management-page', openPairs);
  await phone.shows('您已报名参赛，由其他裁判员管理');
  await door.open('/judge-team-management-page', openPairs);
  // Several nested elements may have a class with "row" in it and contain the team's text. The
  // last match is the innermost of them.
  const team = door.page.locator('[class*=row]', { hasText: '8 队' }).last();
  // The sign-in is taken back first, then the registration.
  await team.getByRole('button', { name: '取消签到' }).tap();
  await team.getByRole('button', { name: '取消报名' }).tap();
  await door.tap('确定');
  // Nothing is reloaded here: the console must come back by itself on the page that refused it.
  await expect(phone.button('队伍管理')).toBeVisible();
  await phone.tell('back');
  await expect(phone.button('进入裁判管理')).toBeVisible();

  await control.moveTeam(openPairs, me, 'comes late');
  await control.goOn(openPairs);
  await phone.tap('进入游戏');
  await new TableView(phone).shows('第 一 轮');
});
