// From a tap on "微信" to the share sheet, on the poster of a match, with the processor slowed four times.
import { membersOnly } from '../dev/backend/match/seeded_ids.ts';
import { median, slowed, uprightPhone } from './measuring.ts';

const runs = 5;
/**
 * The first list takes the first tap of each run, the second the tap after it.
 */
const times: number[][] = [[], []];

for (let run = 0; run < runs; run++) {
  // A new phone for each run, so that its first tap really is the first.
  const app = await uprightPhone(`poster-${run}`);
  const { page, phone } = app;
  await phone.startAs('13800000002', app.world);
  await phone.at('/main').waitFor();
  await page.waitForTimeout(2000);
  await phone.tell('weChat', 'accepts');
  await phone.open('/live-tournament-details-page', { matchId: membersOnly });
  await page.getByText('老友内部赛').first().waitFor();
  // Slowed only now, so that starting the app and loading the match don't drag on.
  await slowed(app, 4);
  await phone.tap('分享');
  await phone.button('微信').waitFor();
  await page.waitForTimeout(2000); // nobody shares what he hasn't read
  for (const taps of times) {
    taps.push(
      await page.evaluate(async () => {
        // The clock runs inside the page, so the way between test and browser isn't measured.
        const start = performance.now();
        const buttons = [...document.querySelectorAll<HTMLElement>('[role="dialog"] button')];
        buttons.find(({ textContent }) => textContent === '微信')!.click();
        // Looks once per frame, which makes a frame the finest step of the result.
        while (!document.querySelector('[aria-label="分享至"]')) await new Promise(requestAnimationFrame);
        return performance.now() - start;
      }),
    );
    // Closes the sheet but leaves the poster open for the next tap.
    await phone.tell('back');
    await page.waitForTimeout(1000);
  }
  await page.context().close();
}
const [first, next] = times.map((taps) => `${median(taps).toFixed(0)} ms (at best ${Math.min(...taps).toFixed(0)})`);
console.log(`the share sheet comes ${first} after the first tap, ${next} after the next`);
// Ends the process even if something still keeps it alive.
process.exit();
