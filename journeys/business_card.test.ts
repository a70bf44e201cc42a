import { readFile } from 'node:fs/promises';
import { expect, type Phone, test } from './fixtures.ts';

const [creator, visitor] = ['13800000002', '13800000007'];
const oldTown = 100_001;

const tap = (phone: Phone, name: string) => phone.page.getByRole('button', { name, exact: true }).last().tap();

test('the card of a venue is kept as a picture; whoever scans it finds the venue, and comes in', async ({
  phone,
  control,
}) => {
  await phone.startAs(creator, control);
  const other = await phone.another('b');
  await other.startAs(visitor, control);
  const card = await test.step('the card goes to the album, if that is allowed', async () => {
    await phone.open('/community-business-card-page', oldTown);
    await phone.tell('album', false);
    await tap(phone, '保存图片');
    await expect(phone.page.getByText(/图片保存失败/)).toBeVisible();
    await phone.tell('album', true);
    const download = phone.page.waitForEvent('download');
    await tap(phone, '保存图片');
    await expect(phone.page.getByText('图片已成功保存到相册')).toBeVisible();
    return readFile(await (await download).path());
  });

  const tab = other.page.locator('[data-path="/main"]');
  const venue = tab.getByRole('button', { name: '老城南掼蛋馆' });
  await test.step('its code leads to the venue', async () => {
    await tap(other, '赛区赛馆');
    await tap(other, '跳过');
    await expect(tab.getByText('平江路掼蛋社')).toBeVisible();
    await expect(venue).toHaveCount(0);
    await other.scan(card);
    const page = other.page.locator('[data-path="/community-detail-page"]');
    await expect(page.getByText('老城南掼蛋馆', { exact: true })).toBeVisible();
    await tap(other, '加入赛馆');
    await tap(other, '加入');
    await expect(page.getByRole('button', { name: '取消申请' })).toBeVisible();
  });

  await test.step('the tab says that the request waits, and shows the matches once it is granted', async () => {
    await other.tell('back');
    await expect(venue).toContainText('审核中');
    await expect(tab.getByText('周三双人夜赛')).toHaveCount(0);
    await phone.open('/community-mumber-audit-page', oldTown);
    await expect(phone.page.getByText('秦淮河畔')).toBeVisible(); // the last to ask
    await tap(phone, '同意');
    await expect(tab.getByText('周三双人夜赛')).toBeVisible();
    await expect(venue).not.toContainText('审核中');
  });

  await test.step('the poster of the venue’s zone leads there, too', async () => {
    await phone.open('/union-detail-page', { unionId: 1001 });
    await tap(phone, '分享');
    const download = phone.page.waitForEvent('download');
    await tap(phone, '保存到本地');
    await other.scan(await readFile(await (await download).path()));
    await expect(
      other.page.locator('[data-path="/union-detail-page"]').getByText('金陵赛区', { exact: true }),
    ).toBeVisible();
  });
});
