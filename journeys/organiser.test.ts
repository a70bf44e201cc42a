import { expect, type Phone, test } from './fixtures.ts';

const [manager, member] = ['13800000001', '13800000003'];
const title = '金陵赛区秋季双人赛';

const on = ({ page }: Phone, path: string) => page.locator(`[data-path="${path}"]`);
const tap = (phone: Phone, path: string, name: string | RegExp) =>
  on(phone, path).getByRole('button', { name, exact: true }).first().tap();

test('a member is invited through the zone and finds the match by the message; once it is deleted, no open page shows it', async ({
  phone,
  control,
}) => {
  const guest = await phone.another('b');
  await Promise.all([phone.startAs(manager, control), guest.startAs(member, control)]);
  await guest.open('/union-detail-page', { unionId: 1001 });
  await expect(on(guest, '/union-detail-page').getByText(title)).toBeVisible();

  await phone.open('/union-detail-page', { unionId: 1001 });
  await tap(phone, '/union-detail-page', /^赛区管理/);
  await tap(phone, '/union-manage-page', '赛区赛事管理');
  await tap(phone, '/match-manage-page', '邀请');
  await tap(phone, '/union-match-invitation-page', '邀请成员');
  await phone.page.getByRole('checkbox', { name: '小鱼' }).tap();
  await tap(phone, '/community-match-invitation-page', '确定邀请');
  await expect(phone.page.getByText('邀请成功')).toBeVisible();

  await guest.open('/message-central-page');
  await on(guest, '/message-central-page').getByText('诚邀您参与').tap();
  await tap(guest, '/match-invitation-message-page', '接受');
  await expect(on(guest, '/live-tournament-details-page').getByRole('button', { name: '报名' })).toBeVisible();
  for (let pages = 0; pages < 3; pages++) await guest.tell('back');

  await phone.tell('back');
  await tap(phone, '/match-manage-page', '删除');
  await phone.page.getByRole('button', { name: '确认' }).tap();
  for (const one of [phone, guest]) await expect(one.page.getByText(title)).toHaveCount(0);
  await expect(on(guest, '/union-detail-page')).not.toHaveAttribute('inert');
});
