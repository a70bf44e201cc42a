/*
 * Drives the canvas table as one player does, reading its pictures and words through TableView and
 * steering the server through `control`. The first test is one long chain: the sound switches, two
 * ways in which the menu ends up closed, the choice among plays, then a reload. The switch states
 * reached early are asserted again at the end, so steps put in between must not change them. The
 * second test confirms a call to the referee after the deal has moved on, and reads the result
 * from the server, not from the screen.
 */
import { expect, practice, test, tournament } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

test("the table's menu: sound that the server refuses or takes, and the choice among several plays", async ({
  phone,
  control,
}) => {
  await phone.startAs('13800000001', control);
  const table = new TableView(phone);
  await table.open();
  await control.goToMoment(practice, 'readings');
  // The scene is read from back to front, so the list keeps drawing order: btn_oppen before
  // btn_colse gives ['oppen', 'colse']. Other pictures add nothing. The spelling must match the
  // pictures' names.
  const switches = async () => (await table.all()).flatMap(({ what }) => /btn_(oppen|colse)/.exec(what)?.[1] ?? []);
  const showSwitches = (...wanted: string[]) => expect.poll(switches).toEqual(wanted);

  await table.tap('menu');
  await showSwitches('oppen', 'colse');
  await table.hides('呼叫裁判', '多牌型选择：');
  await control.setFault('updateUserPreferences', { reply: 'failure' });
  await table.tap('btn_oppen');
  await phone.shows('请求失败');
  await showSwitches('oppen', 'colse');
  await control.setFault('updateUserPreferences', null);
  // The wait is set up before the tap, or a quick reply could pass before anybody listens.
  const isTaken = phone.page.waitForResponse(/updateUserPreferences/);
  await table.tap('btn_oppen');
  await isTaken;
  await phone.page.waitForTimeout(300); // what covers the table until then has faded
  await showSwitches('colse', 'colse');
  await table.tap('question');
  await table.shows('多牌型选择：');
  await table.tap('btn_colse'); // the topmost is the lower one
  await showSwitches('colse', 'oppen');
  await table.tap('音效');
  await table.hides('音效');

  const { x, y } = (await table.all()).find(({ what }) => what === 'menu')!;
  // Both points go into one call, 5 pixels apart, and the call without points lifts them. The menu
  // must not be open afterwards.
  await phone.touch([x, y], [x, y + 5]);
  await phone.touch();
  await table.hides('音效');

  const choosePlay = async () => {
    await table.swipe('d10', 'cJ', 'sQ');
    await table.swipe('h9', 'h9');
    await table.tap('出牌');
    await table.shows('选择牌型', '顺子');
  };
  await choosePlay();
  // The cut closes the choice without a play, so the whole selection is made again below.
  await control.cutLines();
  await table.hides('选择牌型');
  await table.tap('logo');
  await choosePlay();
  await table.tap('顺子');
  await table.hides('选择牌型');
  await expect.poll(() => table.hand()).toBe('d5 c5 d4 c4');

  // The switches must read the same after a reload, so the setting outlasts the page.
  await phone.page.reload();
  await table.open();
  await table.tap('menu');
  await showSwitches('colse', 'oppen');
});

test('the referee is called from the menu, also if a new deal begins before that is confirmed', async ({
  phone,
  control,
}) => {
  await phone.startAs('13800000001', control);
  await control.goOn(tournament);
  const table = new TableView(phone);
  await table.open(tournament);
  await table.tap('menu');
  await table.tap('呼叫裁判');
  const confirm = phone.button('确定');
  await expect(confirm).toBeVisible();
  await control.startDeal(tournament);
  await confirm.tap();
  // Fetched afresh at each poll. A seat may be empty, hence the `?.` below.
  const seats = async () => Object.values((await control.lookAtTable(tournament))!.seats);
  await expect.poll(async () => (await seats()).some((seat) => seat?.isCall)).toBe(true);
});
