import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const bell = (page: Page) => page.getByRole('button', { name: '消息' }).last();
const row = (page: Page, text: string) => page.getByRole('button', { name: text }).last();
/** It needs nothing more from the user. */
const isSettled = (page: Page, text: string) =>
  expect(row(page, text).getByText('查看详情')).toHaveCSS('color', 'rgb(51, 55, 60)');

test('a request is noticed, decided and settled for everybody who runs the venue', async ({ phone, control }) => {
  const other = await phone.another('b');
  await phone.startAs('13800000002', control);
  await other.startAs('13800000001', control);
  const { page } = phone;
  await expect(bell(page)).toHaveText('');
  await control.sendRequests(100001, 1);
  const name = (await control.latestMessages())[0].ext!.user_name!;
  await expect(bell(page)).toHaveText('1');
  await expect(bell(other.page)).toHaveText('1');

  await bell(page).tap();
  const role = page.waitForResponse(/getCommunityDetail/);
  await row(page, name).tap();
  await role;
  await page.getByRole('button', { name: '前往审核' }).tap();
  const application = page.locator('[class*=card]').filter({ hasText: name }).last();
  await application.getByRole('button', { name: '同意' }).tap();
  await expect(application).toBeHidden();
  await page.getByRole('button', { name: '返回' }).last().tap();
  await isSettled(page, name);

  await bell(other.page).tap();
  await row(other.page, name).tap();
  await expect(other.page.getByText('已处理')).toBeVisible();
  await other.page.getByRole('button', { name: '返回' }).last().tap();
  await isSettled(other.page, name);
});

test('whoever is invited runs the zone from the answer on, although its way was cut half-way', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const answer = async (text: string) => {
    await page.getByRole('button', { name: text, exact: true }).tap();
    await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap();
  };
  await control.sendSamples('13800000004', 'an invitation to run a zone', 'as usual', 1, 1002);
  await phone.startAs('13800000004', control);
  await bell(page).tap();
  await row(page, '成为赛区管理员').tap();
  await page.getByRole('button', { name: '赛区详情' }).tap();
  await expect(page.getByRole('button', { name: '加入赛区' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).last().tap();

  await control.setFault('setSystemMessageRecord', { reply: 'failure' });
  await answer('接受');
  await expect(page.getByRole('status').getByText(/./).first()).toBeVisible();
  await control.setFault('setSystemMessageRecord', null);
  await answer('接受');
  await expect(page.getByText('恭喜您，您已成为')).toBeVisible();
  await isSettled(page, '成为赛区管理员');
  await row(page, '成为赛区管理员').tap();
  await expect(page.getByText('已处理')).toBeVisible();
  await page.getByRole('button', { name: '赛区详情' }).tap();
  await expect(page.getByRole('button', { name: '创建赛事' })).toBeVisible();
});
