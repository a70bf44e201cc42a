import { expect, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

test('four players with real cards agree on a result, or the referee decides', async ({ phone, control }) => {
  test.slow(); // four card tables are drawn at once
  const phones = [phone, await phone.another('b'), await phone.another('c'), await phone.another('d')];
  const tables = phones.map((one) => new TableView(one));
  const enter = async (i: number) => {
    await phones[i].startAs(`1380000000${i + 1}`, control);
    await tables[i].open(7001);
  };
  await Promise.all(phones.map((_, i) => enter(i)));
  const [east, south, west, north] = tables;
  const [eastPage, southPage, , northPage] = phones.map(({ page }) => page);

  // The places change places.
  await south.hides('开始计分');
  await east.tap('开始计分');
  const place = (row: number, name: string) => eastPage.getByRole('radio', { name }).nth(row);
  await place(2, '头游').tap();
  await expect(place(0, '三游')).toBeChecked();
  await eastPage.getByRole('button', { name: '提交成绩' }).tap();
  await west.shows('队友已提交成绩', '南北方确认成绩中...');
  await west.hides('开始计分');
  const rows = northPage.getByRole('dialog', { name: '南北方确认成绩' }).getByRole('img');
  await expect(rows).toHaveCount(4);
  expect(await rows.evaluateAll((images) => images.map((image) => image.getAttribute('alt')))).toEqual([
    ...['三游', '二游', '头游', '末游'],
  ]);

  await southPage.getByRole('button', { name: '有异议' }).tap();
  await north.shows('队友对成绩有异议，等待裁判处理!');
  const waiting = southPage.getByText('成绩有异议，等待裁判处理中...');
  await expect(waiting).toBeVisible();
  await southPage.reload();
  await south.open(7001);
  await expect(waiting).toBeVisible();
  await control.endDeal(7001, [1, 3, 2, 4]);
  await expect(waiting).toBeHidden();
  await expect(southPage.getByText('下一副牌即将开始')).toBeVisible();

  // The next one is entered by the partner, and confirmed.
  await west.tap('开始计分');
  await phones[2].page.getByRole('button', { name: '提交成绩' }).tap();
  await northPage.getByRole('button', { name: '确认无误' }).tap();
  await south.shows('队友已确认成绩无误!');
  await expect(eastPage.getByText('下一副牌即将开始')).toBeVisible();
});
