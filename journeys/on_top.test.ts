/*
 * Checks what may lie over the card table and what must wait. A pause leaves scoring and the
 * referee's question usable, while a sign-in elsewhere covers them all and ends at the login page.
 * The offer of a new version stays away until the table is left.
 */
import { expect, realCards, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

const me = '13800000001';

test('over a pause a score can be entered and a question answered, and what concerns the account lies over all', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(realCards);
  await table.tap('开始计分');
  await control.pauseMatch(realCards, true);
  await expect(table.panel('pasue')).toContainText('比赛暂停中');
  await phone.page.getByRole('radio', { name: '头游' }).nth(1).tap();
  await table.tap('裁判');
  await phone.tap('取消');

  await control.signIn(me, 'another phone');
  await phone.shows(/^您的账号在其他设备上登录了/);
  // Role queries skip what is hidden from the accessibility tree, so a covered button counts as
  // none.
  await expect(phone.button('提交成绩')).toHaveCount(0); // out of reach
  await expect(phone.button('确认')).toBeVisible();
  await phone.tell('back');
  await phone.isAt('/login');
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);
});

test('a new version waits until the card table is left', async ({ phone, control }) => {
  await control.publishPackage({ version: '1.1.0' });
  // Five seconds let the table open before the answer arrives.
  await control.setFault('getAppLatestVersionInfo', { delay: 5000 });
  await phone.startAs(me, control);
  const asked = phone.page.waitForResponse(/getAppLatestVersionInfo/);
  const table = new TableView(phone);
  await table.open();
  // Before the answer is in, a missing offer would prove nothing.
  await asked;
  await table.shows('sid_down');
  await phone.hides('立即下载更新');
  await table.tap('replay_back');
  await phone.shows('立即下载更新');
});
