import type { Path } from '../src/navigation/routes.ts';
import { expect, type Phone, test } from './fixtures.ts';

/** A button of that page: others may lie above or below it. */
const on = ({ page }: Phone, path: Path, name: string | RegExp) =>
  page.locator(`[data-path="${path}"]`).getByRole('button', { name, exact: true });
const inDialog = ({ page }: Phone, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', { name, exact: true });

test('a venue asks to join a zone in both ways, is let in and leaves, and whoever runs the zone sees it untouched', async ({
  phone: owner,
  control,
}) => {
  const fish = await owner.another('b');
  await Promise.all([owner.startAs('13800000001', control), fish.startAs('13800000003', control)]);
  await owner.open('/union-detail-page', { unionId: 1001 });
  const waiting = (count: number) => expect(on(owner, '/union-detail-page', `赛区管理 ${count}`)).toBeVisible();
  await waiting(1);

  // On the zone's page one chooses among the own venues.
  await fish.scan('https://pemvo.example/?etype=8&eid=1001');
  await on(fish, '/union-detail-page', '加入赛区').tap();
  await inDialog(fish, /^小鱼的赛馆/).tap();
  await inDialog(fish, '确定加入').tap();
  await waiting(2);

  await fish.open('/community-detail-page', 100003);
  await on(fish, '/community-detail-page', '赛区审批中').tap();
  await on(fish, '/union-detail-page', '取消申请').tap();
  await inDialog(fish, '确定').tap();
  await waiting(1);

  // The venue's own page asks for the zone's number.
  await fish.open('/community-detail-page', 100003);
  await on(fish, '/community-detail-page', '加入赛区').tap();
  await fish.page.getByLabel('请输入4位数赛区ID').fill('1001');
  await on(fish, '/join-union-page', '确认').tap();
  await on(fish, '/union-detail-page', '加入赛区').tap();
  await inDialog(fish, '加入').tap();
  await waiting(2);

  await fish.open('/community-manage-page', 100003);
  await on(owner, '/union-detail-page', '赛区管理 2').tap();
  await on(owner, '/union-manage-page', /^赛馆资源管理/).tap();
  await on(owner, '/community-assets-manage-page', '通过').first().tap();
  await expect(owner.page.getByText('已通过')).toBeVisible();
  await owner.page.getByRole('tab', { name: '我的赛馆' }).tap();
  await expect(owner.page.getByText('已通过')).toBeHidden();
  await expect(owner.page.getByText('小鱼的赛馆')).toBeVisible();
  await on(fish, '/community-manage-page', '退出赛区').tap();
  await inDialog(fish, '确认').tap();
  await expect(owner.page.getByText('小鱼的赛馆')).toBeHidden();
});
