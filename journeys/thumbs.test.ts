/*
 * Touches buttons 15 pixels off their middle, sideways, up or down, and checks that the intended
 * action follows. One user passes through three referee pages: signing a team in and out,
 * answering calls, and settling disputes. Questions are cancelled, so the next touch finds the
 * same state. The table with a call and the one with a dispute are prepared before the user
 * starts.
 */
import type { Locator } from '@playwright/test';
import { expect, openPairs, realDuplicate, test } from './fixtures.ts';

test('a hasty thumb comes down beside what it means, and the right thing happens: at the door and at the tables', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await control.setMatch(openPairs, { users: 4, referee_list: [10_008] });
  await control.goToNextHour(openPairs);
  await control.goOn(realDuplicate);
  await control.needReferee(realDuplicate, 1, 'calls');
  await control.needReferee(realDuplicate, 2, 'disputes');
  await phone.startAs('13800000008', control);

  /** So far from the middle of a button, in pixels. */
  const tapBeside = async (button: Locator, right: number, down: number) => {
    // A touch goes to bare coordinates and scrolls nothing, so the button must be in view before
    // it is measured.
    await button.scrollIntoViewIfNeeded();
    const { x, y, width, height } = (await button.boundingBox())!;
    // A button at (100, 200), 60 wide and 24 high, touched with right 0 and down 15, gets the
    // finger at (130, 227), 3 pixels below its edge.
    await phone.touch([x + width / 2 + right, y + height / 2 + down]);
    await phone.touch();
  };
  const asks = async (question: string) => {
    await expect(page.getByRole('dialog')).toContainText(question);
    await phone.tap('取消');
    // Waits until the dialog is gone, or it could catch the next touch.
    await expect(page.getByRole('dialog')).toHaveCount(0);
  };

  await test.step('a team is let in, and out again, and nobody signs off', async () => {
    await phone.open('/judge-team-management-page', openPairs);
    const pair = page.locator('[class*=row]', { hasText: '小鱼' }).last();
    const button = (name: string) => pair.getByRole('button', { name });
    for (const down of [15, -15]) {
      await tapBeside(button('手动签到'), 0, down);
      // The anchor matters: 取消签到成功 contains the same words, and such a message from the pass
      // before would match without it.
      await phone.shows(/^签到成功/);
      // Undoes the sign-in, so the second pass finds 手动签到 again.
      await tapBeside(button('取消签到'), 0, down);
      await phone.shows('取消签到成功');
      await tapBeside(button('取消报名'), 0, down);
      await asks('确定要取消第2队（小鱼、Anna）的报名吗？');
    }
  });

  await test.step('a call is answered, or its table stopped', async () => {
    await phone.open('/judge-abnormal-event-page', realDuplicate);
    for (const [right, down] of [
      [-15, 0],
      [0, 15],
    ]) {
      await tapBeside(phone.button('关闭'), right, down);
      await asks('确定要处理1号桌的呼叫吗？');
    }
    await tapBeside(phone.button('暂停比赛'), 0, -15);
    await asks('确定要暂停1号桌比赛吗？');
  });

  await test.step('a disputed score is confirmed, or put in order', async () => {
    await page.getByRole('tab', { name: '成绩异议' }).tap();
    await tapBeside(phone.button('成绩有异议'), 0, 15);
    for (const right of [15, -15]) {
      // Here the finger is off in both directions at once, towards a corner.
      await tapBeside(phone.button('无异议'), right, 15);
      await asks('确定2号桌第 1 副无异议吗？');
      await tapBeside(phone.button('改游次'), right, 15);
      await expect(page.getByRole('dialog')).toContainText('修改成绩');
      // This dialog is left by the back key, not by 取消, so `asks` does not fit.
      await phone.tell('back');
      await expect(page.getByRole('dialog')).toHaveCount(0);
    }
  });
});
