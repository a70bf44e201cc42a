/*
 * A referee works through the door of a pairs match from one team list, while a singles match
 * supplies a ticket that belongs elsewhere. Tickets come from `control` and are held in front of
 * the phone's camera, and each outcome is read from the message and the team's row. The steps
 * share one world and build on each other: teams signed in early are there when the match starts,
 * and the last step changes the running match.
 */
import { expect, openPairs, openSingles, test } from './fixtures.ts';

test.use({ isUnkind: true });

const [player, referee] = ['13800000001', '13800000006'];

test('a referee keeps the door: each ticket has its answer, and so have those who come late or go', async ({
  phone,
  control,
}) => {
  await control.setMatch(openPairs, { users: 4 });
  await control.setMatch(openSingles, { users: 1 });
  for (const match of [openPairs, openSingles]) await control.goToNextHour(match);
  await phone.startAs(referee, control);
  await phone.open('/live-tournament-details-page', { matchId: openPairs });
  await phone.tap('进入裁判管理');
  await phone.tap('队伍管理');
  // Nested elements may all have `row` in their class and contain the name. The last in document
  // order is then the innermost. The locator looks afresh at each use, so it follows a row that
  // changes.
  const team = (name: string) => phone.page.locator('[class*=row]', { hasText: name }).last();
  await expect(team('南风知意')).toContainText('已报名');

  await test.step('a ticket lets its team in once, and nothing else does', async () => {
    const show = async (code: string) => {
      // The code has to be in front of the camera before the scanner opens.
      await phone.tell('sees', code);
      await phone.tap('扫码签到');
    };
    await show(await control.ticket(openPairs, player));
    await phone.shows('验票成功');
    await expect(team('南风知意')).toContainText('已签到');
    await show(await control.ticket(openPairs, player));
    await phone.shows('该门票已验过');
    await show(await control.ticket(openSingles, player));
    await phone.shows(/该票属于赛事“城南单人积分赛”/);
    await show('一张纸条');
    await phone.shows('门票无效');
  });

  await test.step('two hasty taps let a team in, and touch nobody else; whom a question is about, it says', async () => {
    const pair = team('小鱼');
    const button = (name: string) => pair.getByRole('button', { name });
    const tapTwice = async (name: string, outcome: string) => {
      // The place is measured once and both taps go there, whatever lies under it by then. Tapping
      // by name would wait for a button that the first tap has replaced. With x 300 and width 60,
      // both land at 330.
      const { x, y, width, height } = (await button(name).boundingBox())!;
      for (let tap = 0; tap < 2; tap++) {
        await phone.page.touchscreen.tap(x + width / 2, y + height / 2);
        // Waiting here makes the second tap fall on a row that has already changed.
        await expect(pair).toContainText(outcome);
      }
      await phone.page.waitForTimeout(1000); // a tap acts after a moment
      await expect(pair).toContainText(outcome);
      // The second tap must not have opened a question either.
      await expect(phone.page.getByRole('dialog')).toHaveCount(0);
    };
    await tapTwice('手动签到', '已签到');
    await tapTwice('取消签到', '已报名');
    await button('取消报名').tap();
    await phone.shows('确定要取消第2队（小鱼、Anna）的报名吗？');
    // Declining keeps the pair registered. The next step needs its team 2 and Anna.
    await phone.tap('取消');
  });

  await test.step('who has lost the ticket gets it shown', async () => {
    await phone.tap('补打签到');
    await phone.tap(/^选择队伍/);
    await phone.page.getByRole('option', { name: '2队' }).tap();
    await phone.page.getByRole('radio', { name: 'Anna' }).tap();
    await phone.tap('去补打');
    await phone.shows('Anna');
    await expect(phone.page.getByLabel('二维码').locator('path')).toBeAttached();
    await phone.tell('back');
    await phone.tell('back');
  });

  await test.step('the match runs: a team comes late, one of whom plays already, and another gives up', async () => {
    await phone.tap('一键签到');
    await phone.tap('确认');
    await phone.shows('签到成功');
    await control.goOn(openPairs);
    // This button tells that the list has heard of the start.
    await expect(team('南风知意').getByRole('button', { name: '弃权' })).toBeVisible();
    await phone.tap('新建队伍');
    const found = phone.page.getByRole('dialog').locator('[class*=card]');
    await phone.field('队员 1').fill('10007');
    await expect(found).toHaveCount(1);
    await phone.field('队员 2').fill('10003');
    await expect(found).toHaveCount(2);
    await phone.tap('确认');
    // The refusal leaves the dialog open with its first player, so only the second field is filled
    // again.
    await phone.shows(/小鱼已/);
    await phone.field('队员 2').fill('13800000008');
    // Two cards are there already from the refused attempt, so a count would pass too early. The
    // name tells that the new search has answered.
    await expect(found.last()).toContainText('山城棒棒');
    await phone.tap('确认');
    await phone.shows('添加成功');
    await expect(team('山城棒棒')).toContainText('已报名');
    await team('南风知意').getByRole('button', { name: '弃权' }).tap();
    await phone.tap('确定');
    await phone.shows('弃权成功');
    await expect(team('南风知意')).toContainText('已弃权');
  });
});
