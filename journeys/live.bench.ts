// The page of a live tournament with 200 entries, the processor slowed four times: from the tap on its card until the score
// board stands, with the requests sent for that; then the main thread's work when a score board arrives, as it does every
// five seconds.
import { median, openApp, slowed, workAfter } from './measuring.ts';

const app = await openApp('tournament');
const { phone, world, page } = app;
await page.setViewportSize({ width: 360, height: 800 });
await phone.open('/live-tournament-page');
const list = phone.at('/live-tournament-page');
await list.getByRole('button', { name: '队' }).first().waitFor();
await list.locator('[class*=scroller]').evaluate((element) => element.scrollTo(0, element.scrollHeight));
const card = list.getByRole('button', { name: '千人掼蛋大会' });
await card.scrollIntoViewIfNeeded();

await slowed(app, 4);
const times: number[] = [];
let requests: string[] = [];
for (let run = 0; run < 7; run++) {
  const before = (await world.look()).journal.length;
  const time = await card.evaluateHandle((element) => ({
    taken: new Promise<number>((resolve) => {
      element.addEventListener(
        'click',
        () => {
          const start = performance.now();
          const look = () => {
            const details = document.querySelector('[data-path="/live-tournament-details-page"]');
            if (details?.textContent?.includes('开赛倒计时')) resolve(performance.now() - start);
            else requestAnimationFrame(look);
          };
          look();
        },
        { once: true },
      );
    }),
  }));
  await card.tap();
  times.push(await time.evaluate(({ taken }) => taken));
  requests = (await world.look()).journal.slice(before).map(({ what }) => what);
  await page.waitForTimeout(1000);
  await phone.tell('back');
  await page.waitForTimeout(1000);
}
console.log(
  `from the tap on a card: ${times[0].toFixed()} ms the first time, then ${median(times.slice(1)).toFixed()} ms`,
);
console.log(`requests for that: ${requests.join(', ')}`);

await card.tap();
for (const tab of ['运动员', '排名']) {
  await page.getByRole('tab', { name: tab }).tap();
  await page.waitForTimeout(2000);
  const work = await workAfter('WebSocketReceive', app, () => page.waitForTimeout(50_000));
  const [half, most] = [0.5, 0.9].map((part) => median(work, part).toFixed(1));
  console.log(`a score board arrives while ${tab} is open: ${half} ms, 90 % below ${most} ms`);
}
process.exit();
