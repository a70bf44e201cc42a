/*
 * Fills in a dialog on a 360 by 640 screen with letters at 1.3, reports a keyboard, and wants the
 * confirm button to be reachable by swiping.
 */
import { expect, openFours, test } from './fixtures.ts';

test.use({ viewport: { width: 360, height: 640 } });

test('on a small phone with large letters and the keyboard open, the highest dialog can be filled in and sent', async ({
  phone,
  control,
}) => {
  await phone.startAs('13800000006', control, { text: 1.3 });
  await phone.open('/judge-team-management-page', openFours);
  await phone.tap('新建队伍');
  await phone.field('队员 1').fill('10001');
  await phone.tell('keyboard', 280);
  const confirm = phone.button('确认');
  await expect(confirm).not.toBeInViewport();
  // One swipe may fall short, so swipe and check repeat together until the whole button shows.
  await expect(async () => {
    await phone.swipe([180, 300], [180, 100]);
    await expect(confirm).toBeInViewport({ ratio: 1, timeout: 500 });
  }).toPass({ timeout: 15_000 });
});
