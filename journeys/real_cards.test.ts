/*
 * Plays deals with real cards on two phones at one table and checks what the one sees of the
 * other's doings. Three of the tests go through `openTables`, while the third gets by with one
 * phone. `control` brings about what no phone here does: other players' results, the end of a
 * deal, pauses and cut lines. Where a passing message matters, noting begins before the deed that
 * causes it.
 */
import type { Control } from '../dev/control.ts';
import { expect, type Phone, realCards, test, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

/** Two players at the first table of a match with real cards. The others play by themselves. */
async function openTables(phone: Phone, control: Control, tels: [string, string]) {
  // The order of `tels` decides who is who: the first number plays on the given phone, the second
  // on the new one, and `tables` and `pages` keep that order for the callers to take apart.
  const phones = [phone, await phone.another('b')];
  const tables = phones.map((one) => new TableView(one));
  await Promise.all(phones.map((one, i) => one.startAs(tels[i], control)));
  for (const table of tables) await table.open(realCards);
  return { tables, pages: phones.map(({ page }) => page) };
}

test('East enters the result of a deal with real cards, and West hears of it', async ({ phone, control }) => {
  const { tables, pages } = await openTables(phone, control, ['13800000001', '13800000003']);
  const [east, west] = tables;
  await west.shows('比赛进行中', '开始计分');
  await east.tap('开始计分');
  const place = (row: number, name: string) => pages[0].getByRole('radio', { name }).nth(row);
  // Row 2 takes the first place from row 0, which gets the third in exchange, so no place is held
  // twice. Rows 1 and 3 keep theirs.
  await place(2, '头游').tap();
  await expect(place(0, '三游')).toBeChecked(); // the places have changed places
  // Nested, so that one and the same cut of the lines is put to both tables. East's choice isn't
  // submitted yet and must still stand afterwards.
  await east.outlives(() => west.outlives(control.cutLines));
  await expect(place(0, '三游')).toBeChecked();
  // Has to begin before the tap; the function it returns is then asked for the words that came.
  const westReads = await west.noteWords();
  await pages[0].getByRole('button', { name: '提交成绩' }).tap();
  await westReads('队友已提交成绩', '南北方确认成绩中...');
  await west.hides('开始计分');
  await until(() => expect(pages[1].getByText('下一副牌即将开始')).toBeVisible());
  const { lastFinishUid } = (await control.lookAtTable(realCards))!;
  // In the order of finishing: 10002 from row 2 is first, and 10001 from row 0 third, just as East
  // set it.
  expect(lastFinishUid).toEqual([10002, 10003, 10001, 10004]);
});

test('South disputes a result until the referee has decided, and confirms the next one', async ({ phone, control }) => {
  const { tables, pages } = await openTables(phone, control, ['13800000002', '13800000004']);
  const [south, north] = tables;
  for (const table of tables) await table.shows('比赛进行中');
  const northReads = await north.noteWords();
  await control.enterResult(realCards, 1, [1, 2, 3, 4]);
  await pages[0].getByRole('button', { name: '有异议' }).tap();
  await northReads('队友对成绩有异议，等待裁判处理!', '等待裁判处理成绩...');
  const waiting = pages[0].getByText('成绩有异议，等待裁判处理中...');
  await expect(waiting).toBeVisible();
  // The dispute must not live in the page alone: after a reload the table has to come back to the
  // same waiting.
  await pages[0].reload();
  await south.open(realCards);
  await expect(waiting).toBeVisible();
  await control.endDeal(realCards, [1, 3, 2, 4]);
  await expect(waiting).toBeHidden();

  await until(() => south.shows('比赛进行中')); // the next deal
  await control.enterResult(realCards, 1, [1, 2, 3, 4]);
  await pages[0].getByRole('button', { name: '确认无误' }).tap();
  await northReads('队友已确认成绩无误!');
  await expect(pages[1].getByText('南北方确认成绩')).toBeHidden();
});

test('South checks the result that counts, and sees what the deal has become', async ({ phone, control }) => {
  await control.goOn(realCards);
  await phone.startAs('13800000002', control);
  const table = new TableView(phone);
  await table.open(realCards);
  // Finds a row by the picture it holds, not by its position. Either class will do, since the
  // helper serves two panels.
  const first = (panel: string) =>
    table.panel(panel).locator('[class*=_row_], [class*=_player_]', { has: phone.page.getByAltText('头游') });
  await control.enterResult(realCards, 1, [1, 2, 3, 4]);
  await expect(first('confirmScore')).toContainText('南风知意');
  // This later result replaces the one on the panel: the first place moves away from 南风知意. The end
  // of the deal below brings it back with [1, 2, 3, 4], although South confirmed the other order.
  await control.enterResult(realCards, 3, [3, 2, 1, 4]);
  await expect(first('confirmScore')).not.toContainText('南风知意');
  await phone.tap('确认无误');
  await expect(first('pairSettlement')).not.toContainText('南风知意');
  await control.endDeal(realCards, [1, 2, 3, 4]);
  await expect(first('pairSettlement')).toContainText('南风知意');
});

test('in a pause, results are entered and checked, or everybody reads why not', async ({ phone, control }) => {
  const { tables, pages } = await openTables(phone, control, ['13800000001', '13800000002']);
  const [east, south] = tables;
  await east.shows('比赛进行中', '开始计分');
  await control.pauseMatch(realCards, true);
  await expect(east.panel('pasue')).toContainText('比赛暂停中');
  await east.tap('开始计分'); // the panel leaves it free
  const submit = pages[0].getByRole('button', { name: '提交成绩' });
  await expect(east.panel('submitScore')).toContainText('比赛暂停中');
  // A tap in the pause must not submit anything. Had it done so, the button would be gone and the
  // second tap, after the pause, would find nothing to press.
  await submit.tap();
  await control.pauseMatch(realCards, false);
  await until(() => expect(east.panel('submitScore')).not.toContainText('比赛暂停中'));
  await submit.tap();
  await expect(submit).toBeHidden();

  // From here on the same pause lets a result through: the panel still says that the match is
  // paused, yet South's confirmation leads on to the settlement.
  await control.setManners([]);
  await control.pauseMatch(realCards, true);
  await expect(south.panel('confirmScore')).toContainText('比赛暂停中');
  await pages[1].getByRole('button', { name: '确认无误' }).tap();
  await expect(south.panel('pairSettlement')).toBeVisible();
});
