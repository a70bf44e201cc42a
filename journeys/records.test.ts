/*
 * Checks two lists that a player keeps: deals from the log and teammates. Both tests put something
 * in, see it there, and take it out again, so that its vanishing is checked along with its coming.
 * The first one leads through four pages and back, the second stays on one.
 */
import { expect, practice, test } from './fixtures.ts';

test.use({ isUnkind: true });

const me = '13800000001';

test('a deal that was just played is found in the log, watched, kept, and let go again', async ({ phone, control }) => {
  const { page } = phone;
  // The deal is played to its end before the phone starts, so the log has it as soon as it is
  // opened.
  await control.startDeal(practice);
  await control.endDeal(practice, [2, 4, 1, 3]);
  const log = phone.at('/match-record-page');
  const standings = phone.at('/match-record-team-rank-page');
  const detail = phone.at('/match-record-detail-page');
  const collection = phone.at('/match-record-collection-page');

  await phone.startAs(me, control);
  await phone.open('/match-record-page');
  // Takes the first button after the heading 四人竞技 in the document whose text contains 名, wherever
  // it is nested.
  await log.getByText('四人竞技').locator('xpath=following::button[contains(., "名")]').first().tap();
  await standings.getByRole('button', { name: '南风知意' }).tap();
  await detail.getByRole('button', { name: '收藏', exact: true }).tap();
  await detail.getByRole('button', { name: /南风知意.*回放/ }).tap();
  await expect(page.getByRole('dialog')).toContainText('第 1 副');
  await phone.tap('关闭');

  for (const below of [standings, log]) {
    await phone.tell('back');
    // A page that lies under another is inert. Waiting for that to end keeps the second step back
    // from coming before the first is done.
    await expect(below).not.toHaveAttribute('inert');
  }
  await log.getByRole('button', { name: '牌局收藏' }).tap();
  await expect(collection.getByRole('button', { name: /南风知意.*回放/ })).toBeVisible();
  await collection.getByRole('button', { name: '已收藏', exact: true }).tap();
  await expect(collection.getByRole('button', { name: /回放/ })).toBeHidden();
});

test('a teammate is found by phone number, stands in the list at once, and is drawn aside to be taken out', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await phone.startAs(me, control);
  await phone.open('/teammate-management-page');
  await phone.tap('新增常用参赛人');
  const field = page.getByPlaceholder('请输入参赛者手机号码或ID');
  await field.fill('13800000008');
  await field.press('Enter');
  await phone.tap('添加');

  const list = phone.at('/teammate-management-page');
  const teammate = list.getByText('山城棒棒');
  await expect(teammate).toBeInViewport();
  // The swipe goes by coordinates, so the row must already be in view. It starts 10 pixels below
  // the row's upper edge and draws 120 to the left, which uncovers the button.
  const { y } = (await teammate.boundingBox())!;
  await phone.swipe([300, y + 10], [180, y + 10]);
  await list.getByRole('button', { name: '删除' }).first().tap();
  await expect(teammate).toBeHidden();
});
