/*
 * Takes one match through the hands of two people whose apps stay open side by side. The manager
 * invites a member from the pages of the zone, the member accepts by the message, and then the
 * manager deletes the match. Pages stay stacked beneath one another, so most steps name the page
 * they mean.
 */
import { expect, test } from './fixtures.ts';

test.use({ isUnkind: true });

const [manager, member] = ['13800000001', '13800000003'];
const title = '金陵赛区秋季双人赛';

test('a member is invited through the zone and finds the match by the message; once it is deleted, no open page shows it', async ({
  phone,
  control,
}) => {
  const guest = await phone.another('b');
  await Promise.all([phone.startAs(manager, control), guest.startAs(member, control)]);
  await guest.open('/union-detail-page', { unionId: 1001 });
  // Seen here first, so that its absence at the end means it was removed.
  await expect(guest.at('/union-detail-page').getByText(title)).toBeVisible();

  await phone.open('/union-detail-page', { unionId: 1001 });
  await phone.tap('赛区管理', '/union-detail-page');
  await phone.tap('赛区赛事管理', '/union-manage-page');
  await phone.button('邀请', '/match-manage-page').first().tap();
  await phone.button('邀请成员', '/union-match-invitation-page').first().tap();
  await expect(phone.at('/community-match-invitation-page')).toContainText(title);
  await phone.page.getByRole('checkbox', { name: '小鱼' }).tap();
  await phone.tap('确定邀请', '/community-match-invitation-page');
  await phone.shows('邀请成功');

  await guest.open('/message-central-page');
  await guest.at('/message-central-page').getByText('诚邀您参与').tap();
  await guest.tap('接受', '/match-invitation-message-page');
  await expect(guest.button('报名', '/live-tournament-details-page')).toBeVisible();
  // Three pages were opened over the zone: the messages, the invitation and the match. Three steps
  // back uncover it.
  for (let pages = 0; pages < 3; pages++) await guest.tell('back');

  await phone.tell('back');
  await phone.button('删除', '/match-manage-page').first().tap();
  await phone.tap('确认');
  // Text queries also count what is in a covered page, so 0 holds for the whole stack.
  for (const one of [phone, guest]) await expect(one.page.getByText(title)).toHaveCount(0);
  await guest.isAt('/union-detail-page');
});
