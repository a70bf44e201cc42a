/*
 * Two phones watch one request to join a zone from both ends: the owner keeps the zone's page open
 * while 小鱼 asks, withdraws, asks again by another way, is let in and leaves. The number on the
 * owner's button is the thread through it, going from 1 to 2, back to 1 and to 2 again without a
 * reload.
 */
import { expect, test } from './fixtures.ts';

test.use({ isUnkind: true });

test('a venue asks to join a zone in both ways, is let in and leaves, and whoever runs the zone sees it untouched', async ({
  phone: owner,
  control,
}) => {
  const fish = await owner.another('b');
  await Promise.all([owner.startAs('13800000001', control), fish.startAs('13800000003', control)]);
  await owner.open('/union-detail-page', { unionId: 1001 });
  // One request waits from the start, so 小鱼's makes it 2. Each call also holds the journey until
  // the owner's page has caught up.
  const waiting = (count: number) => expect(owner.button(`赛区管理 ${count}`, '/union-detail-page')).toBeVisible();
  await waiting(1);

  // On the zone's page one chooses among the own venues.
  await fish.scan('https://pemvo.example/?etype=8&eid=1001');
  await fish.tap('加入赛区', '/union-detail-page');
  await fish.tap(/^小鱼的赛馆/);
  await fish.tap('确定加入');
  await waiting(2);

  await fish.open('/community-detail-page', 100003);
  await fish.tap('赛区审批中', '/community-detail-page');
  await fish.tap('取消申请', '/union-detail-page');
  await fish.tap('确定');
  await waiting(1);

  // The venue's own page asks for the zone's number.
  await fish.open('/community-detail-page', 100003);
  await fish.tap('加入赛区', '/community-detail-page');
  await fish.field('请输入4位数赛区ID').fill('1001');
  await fish.tap('确认', '/join-union-page');
  await fish.tap('加入赛区', '/union-detail-page');
  await fish.tap('加入');
  await waiting(2);

  // She stands on this page before she is let in, so the 退出赛区 she taps later has to appear there
  // by itself.
  await fish.open('/community-manage-page', 100003);
  await owner.tap('赛区管理 2', '/union-detail-page');
  await owner.tap(/^赛馆资源管理/, '/union-manage-page');
  await owner.button('通过', '/community-assets-manage-page').first().tap();
  await owner.shows('已通过');
  await owner.page.getByRole('tab', { name: '我的赛馆' }).tap();
  // Waits until the reviewed requests are out of sight, so that the venue's name is then found
  // among the members and not among the requests.
  await owner.hides('已通过');
  await owner.shows('小鱼的赛馆');
  await fish.tap('退出赛区', '/community-manage-page');
  await fish.tap('确认');
  await owner.hides('小鱼的赛馆');
});
