import { expect, type Phone, test } from './fixtures.ts';

/** A page of the venue, as it lies in the phone's stack. */
const on = ({ page }: Phone, path: string) => page.locator(`[data-path="${path}"]`);
const button = (phone: Phone, name: string | RegExp) => phone.page.getByRole('button', { name, exact: true });
const detail = (phone: Phone) => on(phone, '/community-detail-page');
const members = (phone: Phone) => on(phone, '/community-manage-member-page');

test('a venue is opened, found, joined, run by two, left and closed, and both phones follow untouched', async ({
  phone: anna,
  control,
}) => {
  const fish = await anna.another('b');
  await Promise.all([anna.startAs('13800000004', control), fish.startAs('13800000003', control)]);

  const venue = await test.step('Anna opens it, once, although the first answer gets lost', async () => {
    await button(anna, '赛区赛馆').tap();
    await button(anna, '跳过').tap();
    await button(anna, '创建赛馆').tap();
    const album = anna.page.waitForEvent('filechooser');
    await button(anna, '上传头像').tap();
    await (await album).setFiles('public/assets/images/gameGd/head/7.png');
    await button(anna, '确定').tap();
    await button(anna, '请选择所在地区').tap();
    await anna.page.getByRole('option', { name: '西城区' }).tap();
    await button(anna, '确认').tap();
    await button(anna, '换背景').tap();
    await button(anna, '湖上清晨').tap();
    await button(anna, '确认').tap();
    await button(anna, '确认创建').tap();
    await expect(anna.page.getByText('请阅读并同意《赛馆创建声明》')).toBeVisible();
    await button(anna, '我已阅读').tap();
    const lose = { times: 1 };
    await anna.page.route('**/createCommunity', async (route) => route.fetch().then(() => route.abort()), lose);
    await button(anna, '确认创建').tap();
    await expect(anna.page.getByText('请求失败')).toBeVisible();
    await button(anna, '确认创建').tap();
    await expect(anna.page.getByText('创建成功')).toBeVisible();
    await anna.page.getByRole('button', { name: /^我创建 Anna的赛馆.* 新$/ }).tap();
    return (await detail(anna)
      .getByText(/^\d{6}$/)
      .textContent())!;
  });

  await test.step('小鱼 finds it by its number; she and somebody else are let in', async () => {
    await control.sendRequests(Number(venue), 1);
    await fish.open('/join-community-page');
    await fish.page.getByLabel('请输入6位数赛馆ID').fill(venue);
    await button(fish, '确认').tap();
    await detail(fish).getByRole('button', { name: '加入赛馆' }).tap();
    await button(fish, '加入').tap();
    await expect(detail(fish).getByRole('button', { name: '取消申请' })).toBeVisible();
    await detail(anna)
      .getByRole('button', { name: /^赛馆管理\s*2$/ })
      .tap();
    await button(anna, /^赛馆成员审核\s*2$/).tap();
    const requests = on(anna, '/community-mumber-audit-page').locator('[class*=card]');
    await requests.filter({ hasText: '小鱼' }).getByRole('button', { name: '同意' }).tap();
    await expect(requests).toHaveCount(1);
    await expect(detail(fish).getByText('赛馆成员: 2/')).toBeVisible();
    await requests.getByRole('button', { name: '同意' }).tap();
    await expect(detail(fish).getByText('赛馆成员: 3/')).toBeVisible();
    await anna.tell('back');
  });

  await test.step('小鱼 becomes an administrator, sends the other one away, and leaves', async () => {
    await expect(detail(fish).getByRole('button', { name: /^赛馆管理/ })).toHaveCount(0);
    await button(anna, '赛馆成员管理').tap();
    await button(anna, '添加/删除管理员').tap();
    await anna.page.getByRole('checkbox', { name: '小鱼' }).tap();
    await button(anna, '确定').tap();
    await detail(fish)
      .getByRole('button', { name: /^赛馆管理/ })
      .tap();
    await button(fish, '赛馆成员管理').tap();
    await members(fish).getByRole('button', { name: '删除' }).tap();
    await button(fish, '确认').tap();
    const numbers = members(anna).getByText(/^\d{5}$/);
    await expect(numbers).toHaveText(['10004', '10003']);
    await button(fish, '退出赛馆').tap();
    await button(fish, '确认').tap();
    await expect(fish.page.getByText('已退出赛馆')).toBeVisible();
    await expect(numbers).toHaveText(['10004']);
    await expect(fish.page.locator('[data-path^="/community"]')).toHaveCount(0);
  });

  await test.step('Anna closes it while 小鱼 looks at it again', async () => {
    await fish.open('/community-detail-page', Number(venue));
    await expect(detail(fish).getByRole('button', { name: '加入赛馆' })).toBeVisible();
    await anna.tell('back');
    await button(anna, '解散赛馆').tap();
    await button(anna, '确认').tap();
    await expect(detail(anna)).toHaveCount(0);
    await detail(fish).getByRole('button', { name: '加入赛馆' }).tap();
    await button(fish, '加入').tap();
    await expect(detail(fish).getByText('该赛馆不存在或已解散')).toBeVisible();
  });
});
