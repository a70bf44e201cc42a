import { expect, test } from './fixtures.ts';

test('a newer version is offered, given up half-way, begun anew and installed', async ({ phone, control }) => {
  const button = (name: string) => phone.page.getByRole('button', { name });
  await control.publishPackage({ version: '1.1.0' });
  await phone.startAs('13800000003', control);
  await button('立即下载更新').tap();
  await expect(phone.page.getByText(/^[1-9][\d.]*m\/12m$/)).toBeVisible();
  await button('关闭').tap();
  await button('确认').tap();
  await button('我的').tap();
  await button('当前版本').tap();

  await phone.tell('disk', false);
  await button('立即下载更新').tap();
  await expect(phone.page.getByText('手机存储空间不足，请清理后重试')).toBeVisible();
  await phone.tell('disk', true);
  await button('立即下载更新').tap();
  await button('下载完成，立即安装').tap();
  await button('我的').tap();
  await expect(phone.page.getByText('v 1.1.0', { exact: true })).toBeVisible();
});

test('a patch is loaded and restarted into; one that somebody else has signed changes nothing', async ({
  phone,
  control,
}) => {
  const button = (name: string) => phone.page.getByRole('button', { name });
  await control.publishPatch({ number: 3 });
  await phone.startAs('13800000003', control);
  await button('立即重启').tap();
  await button('我的').tap();
  await expect(phone.page.getByText('v 1.0.0-3')).toBeVisible();

  await control.publishPatch({ number: 4, isForged: true });
  await phone.start();
  await button('我的').tap();
  await button('当前版本').tap();
  await expect(phone.page.getByText('v 1.0.0-3')).toBeVisible();
  await expect(button('立即重启')).toBeHidden();
});
