import { expect, type Phone, test } from './fixtures.ts';

/** A page of the venue, as it lies in the phone's stack. */
const on = ({ page }: Phone, path: string) => page.locator(`[data-path="${path}"]`);
const button = (phone: Phone, name: string | RegExp) => phone.page.getByRole('button', { name, exact: true });

test('a venue is opened, found, joined, run by two, left and closed, and every phone follows untouched', async ({
  phone: anna,
  control,
}) => {
  test.setTimeout(300_000);
  const fish = await anna.another('b');
  const luo = await anna.another('c');
  await Promise.all([
    anna.startAs('13800000004', control),
    fish.startAs('13800000003', control),
    luo.startAs('13800000008', control),
  ]);

  // Anna opens a venue. The first answer gets lost on its way, and yet there is only one venue in the end.
  await button(anna, '赛区赛馆').tap();
  await button(anna, '跳过').tap();
  await button(anna, '创建赛馆').tap();
  const album = anna.page.waitForEvent('filechooser');
  await button(anna, '上传头像').tap();
  await (await album).setFiles('public/assets/images/gameGd/head/7.png');
  await button(anna, '确定').tap();
  await button(anna, '请选择所在地区').tap();
  await anna.page.getByRole('option', { name: '江苏省' }).tap();
  await anna.page.getByRole('option', { name: '苏州市' }).tap();
  await button(anna, '确认').tap();
  await button(anna, '换背景').tap();
  await button(anna, '湖上清晨').tap();
  await button(anna, '确认').tap();
  await button(anna, '确认创建').tap();
  await expect(anna.page.getByText('请阅读并同意《赛馆创建声明》')).toBeVisible();
  await button(anna, '我已阅读').tap();
  await control.setFault('createCommunity', { reply: 'lost' });
  await button(anna, '确认创建').tap();
  await expect(anna.page.getByText('请求失败')).toBeVisible();
  await control.setFault('createCommunity', null);
  await button(anna, '确认创建').tap();
  await expect(anna.page.getByText('创建成功')).toBeVisible();
  await anna.page.getByRole('button', { name: /^我创建 Anna的赛馆.* 新$/ }).tap();
  const detail = (phone: Phone) => on(phone, '/community-detail-page');
  const venue = (await detail(anna)
    .getByText(/^\d{6}$/)
    .textContent())!;

  // Two others find it by its number and ask to come in.
  for (const guest of [fish, luo]) {
    await guest.open('/join-community-page');
    await guest.page.getByLabel('请输入6位数赛馆ID').fill(venue);
    await button(guest, '确认').tap();
    await detail(guest).getByRole('button', { name: '加入赛馆' }).tap();
    await button(guest, '加入').tap();
    await expect(detail(guest).getByRole('button', { name: '取消申请' })).toBeVisible();
  }
  await detail(anna)
    .getByRole('button', { name: /^赛馆管理\s*2$/ })
    .tap();
  await button(anna, /^赛馆成员审核\s*2$/).tap();
  const requests = on(anna, '/community-mumber-audit-page');
  for (const name of ['小鱼', '山城棒棒']) {
    await requests.locator('[class*=card]', { hasText: name }).getByRole('button', { name: '同意' }).tap();
    await expect(requests.getByText(name)).toHaveCount(0);
  }
  await expect(detail(luo).getByText('赛馆成员: 3/')).toBeVisible();
  await anna.tell('back');

  // 小鱼 becomes an administrator and sends the other guest away.
  await expect(detail(fish).getByRole('button', { name: /^赛馆管理/ })).toHaveCount(0);
  await button(anna, '赛馆成员管理').tap();
  await button(anna, '添加/删除管理员').tap();
  await anna.page.getByRole('checkbox', { name: '小鱼' }).tap();
  await button(anna, '确定').tap();
  const members = (phone: Phone) => on(phone, '/community-manage-member-page');
  await expect(members(anna).getByText('管理员', { exact: true })).toBeVisible();

  await luo.page.getByText('赛馆成员: 3/').tap();
  await expect(members(luo).getByText('本人')).toBeVisible();
  await detail(fish)
    .getByRole('button', { name: /^赛馆管理/ })
    .tap();
  await button(fish, '赛馆成员管理').tap();
  await members(fish).getByRole('button', { name: '删除' }).tap();
  await button(fish, '确认').tap();
  await expect(members(luo).getByText('您已没有权限查看此页面')).toBeVisible();
  await luo.tell('back');
  await expect(detail(luo).getByRole('button', { name: '加入赛馆' })).toBeVisible();
  await expect(members(anna).getByText('山城棒棒')).toHaveCount(0);

  // 小鱼 leaves, and Anna closes the venue while somebody asks to come in again.
  await button(fish, '退出赛馆').tap();
  await button(fish, '确认').tap();
  await expect(fish.page.getByText('已退出赛馆')).toBeVisible();
  await expect(members(anna).getByText('小鱼')).toHaveCount(0);
  await detail(luo).getByRole('button', { name: '加入赛馆' }).tap();
  await button(luo, '加入').tap();
  await expect(detail(luo).getByRole('button', { name: '取消申请' })).toBeVisible();
  await anna.tell('back');
  await button(anna, '解散赛馆').tap();
  await button(anna, '确认').tap();
  await expect(detail(luo).getByText('该赛馆不存在或已解散')).toBeVisible();
  await expect(detail(anna)).toHaveCount(0);
});
