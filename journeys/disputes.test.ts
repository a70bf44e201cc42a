/*
 * A referee's phone settles two tables whose scores are disputed, after `control` has brought the
 * world to that state. Table 1 is confirmed as it stands and table 2 gets another finishing order.
 * The steps depend on each other: each opens its table from the list of disputes, so the first has
 * to come back there. At the end a round page is opened for a team read off the settled table.
 */
import { expect, realDuplicate, test } from './fixtures.ts';

test.use({ isUnkind: true });

test('of two disputed scores one is confirmed and one put in another order, and all pages follow', async ({
  phone,
  control,
}) => {
  await control.goOn(realDuplicate);
  for (const table of [1, 2]) await control.needReferee(realDuplicate, table, 'disputes');
  await phone.startAs('13800000008', control);
  await phone.open('/live-tournament-details-page', { matchId: realDuplicate });
  await phone.tap('进入裁判管理');
  await expect(phone.button(/^比赛管理/)).toContainText('2');
  await phone.open('/judge-abnormal-event-page', realDuplicate);
  const disputes = phone.page.getByRole('tab', { name: '成绩异议' });
  await disputes.tap();
  const open = async (table: number) => {
    await phone.page
      .locator('article', { hasText: `${table}号桌` })
      .getByRole('button', { name: '结算' })
      .tap();
    await expect(phone.top).toContainText(`结算（${table}号桌）`);
    await expect(phone.top).toContainText('成绩有异议');
  };
  // Looks at the page on top, so call it before `back`, while the settled table is still open.
  const isSettled = () => expect(phone.top).not.toContainText('成绩有异议');

  await test.step('confirmed', async () => {
    await open(1);
    await phone.tap('无异议');
    await phone.tap('确认');
    await isSettled();
    await phone.tell('back');
    await expect(disputes).toContainText('1');
  });

  await test.step('the last one was the first', async () => {
    await open(2);
    await phone.tap('改游次');
    const last = phone.page.getByRole('radiogroup').last();
    // The label is the player's name. It finds the same player again among the results.
    const name = (await last.getAttribute('aria-label'))!;
    await last.getByRole('radio', { name: '头游' }).tap();
    await phone.tap('修改成绩');
    await isSettled();
    const player = phone.top.locator('[class*=_player_]', { hasText: name });
    await expect(player).toContainText('头游');
    // `parseInt` reads only the leading digits: a text such as "3队" gives 3.
    const team = parseInt((await phone.top.locator('[class*=_team_]').first().textContent())!, 10);
    await phone.tell('back');
    await expect(phone.top).not.toContainText('号桌');

    // What the players see of it.
    await phone.open('/live-tournament-round-page', { matchId: realDuplicate, teamId: team });
    await expect(phone.top).toContainText(/升级数[1-3] : 0/);
  });
});
