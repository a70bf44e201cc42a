// From a letter typed into the name of a match to the frame that shows it, in the longest form there is, beside a letter on
// the registration page. The processor is slowed four times.
import type { Locator } from '@playwright/test';
import { browser, median, slowed, uprightPhone } from './measuring.ts';

const opened = await uprightPhone('wizard');
const { page, phone, world } = opened;
await world.proveName('13800000002', '陈国华');
await phone.startAs('13800000002', world);

/** In milliseconds, for each letter. */
async function type(field: Locator): Promise<number[]> {
  await field.tap();
  await page.waitForTimeout(1000);
  // Slowed only now, after the field has had a second to settle, and set back to 1 after the last
  // letter, so that finding and filling the next form isn't slowed as well.
  await slowed(opened, 4);
  const times: number[] = [];
  for (const letter of 'abcdefghijklmnopqrstuvwxyz') {
    // The promise is wrapped in an object because evaluateHandle would otherwise wait for it, and
    // the key that resolves it is pressed only afterwards. This way the listener is in place
    // before the key.
    const letterShown = await field.evaluateHandle((element) => ({
      time: new Promise<number>((resolve) => {
        // timeStamp and performance.now() count from the same origin. The frame callback runs
        // before painting, and the timeout set in it lets that frame go first, so the difference
        // covers the key's handling and the drawing.
        const onKey = ({ timeStamp }: Event) =>
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
        element.addEventListener('keydown', onKey, { once: true, capture: true });
      }),
    }));
    await page.keyboard.press(letter);
    times.push(await letterShown.evaluate(({ time }) => time));
  }
  await slowed(opened, 1);
  return times;
}
const report = (where: string, times: number[]) =>
  console.log(`${where}: ${median(times).toFixed(0)} ms (slowest ${Math.max(...times).toFixed(0)})`);

await phone.open('/register-page');
report('a letter on the registration page', await type(phone.field('密码')));
await phone.tell('back');

await phone.open('/community-detail-page', 100001);
await phone.tap('创建赛事');
await phone.button('单人积分赛').last().tap();
const form = phone.at('/create-match-index-page');
await form.getByRole('radio', { name: '会员或资格卡' }).tap();
await form.getByRole('switch', { name: '签到' }).tap();
await form.getByRole('switch', { name: '淘汰' }).tap();
await form.getByRole('button', { name: '总轮数 4 轮' }).tap();
await form.getByRole('radio', { name: '8 轮' }).tap();
await form.getByText('增加奖项').tap();
for (let prize = 1; prize <= 12; prize++) {
  await form.getByLabel('奖品名称').fill(`第${prize}名的奖品`);
  // Prizes 1 to 11 each open the next one. The twelfth saves, which closes the list.
  await form.getByText(prize < 12 ? '添加下一个奖项' : '保存').tap();
}
console.log(`elements of the form: ${await form.evaluate((element) => element.querySelectorAll('*').length)}`);
report('a letter in the name of a match', await type(form.getByLabel('赛事名称')));
await browser.close();
process.exit();
