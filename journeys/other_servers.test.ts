/*
 * Runs the app against servers that behave differently: one pushes nothing, the other refuses in
 * its own way. In the first journey both the count of requests and the end of the ticket must
 * reach the phone without a push. In the second the words shown must fit what is gone, whatever
 * the code.
 */
import { expect, openPairs, test } from './fixtures.ts';

const [player, referee] = ['13800000001', '13800000006'];

test('without any push, a venue shows who wants to join, and a ticket closes when its player is let in by hand', async ({
  phone,
  control,
}) => {
  // Set before either phone starts, so neither gets a push at any time.
  await control.setManners(['pushesNothing']);
  const door = await phone.another('b');
  await Promise.all([phone.startAs(player, control), door.startAs(referee, control)]);

  await phone.open('/community-detail-page', 100001);
  await expect(phone.button(/^赛馆管理/)).toBeVisible();
  await control.sendRequests(100001, 3);
  // At least the three just sent, and more if others were waiting: 3 to 9 match, 12 doesn't.
  await expect(phone.button(/^赛馆管理\s*[3-9]$/)).toBeVisible();

  await control.setMatch(openPairs, { users: 4 });
  await control.goToNextHour(openPairs);
  await phone.open('/live-tournament-sign-in-page', { matchId: openPairs });
  await phone.shows('请出示二维码签到，工作人员扫码后入场');
  await door.open('/live-tournament-details-page', { matchId: openPairs });
  await door.tap('进入裁判管理');
  await door.tap('队伍管理');
  const team = door.page.locator('[class*=row]', { hasText: '南风知意' }).last();
  await team.getByRole('button', { name: '手动签到' }).tap();
  // Nobody touches this phone: the ticket closes by itself and uncovers the venue.
  await phone.isAt('/community-detail-page');
});

test('what is gone says so, whatever code it is refused with', async ({ phone, control }) => {
  await control.setManners(['refusesInOwnWay']);
  await phone.startAs(player, control);
  await phone.open('/live-tournament-details-page', { matchId: 999 });
  await phone.shows('赛事不存在');
  await phone.open('/community-detail-page', 999_999);
  await phone.shows('该赛馆不存在或已解散');
  await phone.open('/union-detail-page', { unionId: 9999 });
  await phone.shows('该赛区不存在或已解散');
});
