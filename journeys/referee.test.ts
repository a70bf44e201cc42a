import { expect, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

const [player, referee] = ['13800000001', '13800000008'];
/** Played with real cards: there the table rings until the referee has come. */
const match = 8004;

test('a player calls, and the referee hears it within seconds, comes, and stops the table, then all, until all goes on', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const other = await phone.another('b');
  await Promise.all([phone.startAs(referee, control), other.startAs(player, control)]);
  await control.setMatch(match, { entry_count: 8, isBusy: false });
  await control.goOn(match);
  const table = new TableView(other);
  await table.open(match);
  await phone.open('/live-tournament-details-page', { matchId: match });
  const shakes = await page.evaluateHandle(() => {
    const times: number[] = [];
    navigator.vibrate = () => times.push(Date.now()) > 0;
    return times;
  });
  const button = (name: string | RegExp) => page.getByRole('button', { name }).first();
  const confirm = async (question: string) => {
    await expect(page.getByRole('dialog')).toContainText(question);
    await button('确认').tap();
  };
  await button('进入裁判管理').tap();
  await button('比赛管理').tap();
  await expect(page.getByText('1号桌', { exact: true })).toBeVisible();

  const rings = async () => (await table.effects()).includes('call_tx');
  await table.tap('裁判');
  await other.page.getByRole('button', { name: '确定' }).tap();
  const called = Date.now();
  await expect.poll(rings).toBe(true);
  await expect.poll(() => shakes.evaluate((times) => times.length)).toBe(1);
  expect((await shakes.evaluate((times) => times[0])) - called).toBeLessThan(6000);
  await button('赛事异常').tap();
  await button('关闭').tap();
  await confirm('确定要处理1号桌的呼叫吗？');
  await expect(page.getByText('呼叫裁判中')).toBeHidden();
  await expect.poll(rings).toBe(false);

  const pause = other.page.getByText('比赛暂停中');
  await phone.tell('back');
  await expect(page.locator('[data-path="/judge-abnormal-event-page"]')).toHaveCount(0); // the one below has arrived
  await button('暂停比赛').tap();
  await confirm('确定要暂停1号桌比赛吗？');
  await expect(pause).toBeVisible();
  await expect(button('恢复比赛')).toBeVisible();
  await button('暂停全部').tap();
  await confirm('确定要暂停全部比赛吗？');
  await expect(page.getByText('暂停中').nth(3)).toBeVisible();
  await button('恢复全部').tap();
  await confirm('确定要恢复全部比赛吗？');
  await expect(pause).toBeHidden();
});
