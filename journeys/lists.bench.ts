// A list of 500 rows with pictures, the processor slowed four times: the main thread's work per frame while it is thrown
// through, the elements it holds, and how soon a tapped row's page is there.
import { browser, median, slowed, uprightPhone, workOfFrames } from './measuring.ts';

const runs = 7;

const opened = await uprightPhone('lists');
const { page, phone, world } = opened;

await world.setNewsCount(3000);
await phone.start();
await page.getByText('热门资讯').waitFor();
await phone.open('/information-tag-list-page', { type: 8, tag: '掼蛋学堂' });
const list = phone.at('/information-tag-list-page');
const rows = list.getByRole('button');
await rows.nth(3).waitFor();
const scroller = list.locator('[class*=scroller]');
const height = () => scroller.evaluate((element) => element.scrollHeight);
for (let last = 0; last !== (await height()); ) {
  last = await height();
  await scroller.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await page.waitForTimeout(300);
}
console.log(`rows: ${Math.round((await height()) / 104)}, of which in the page: ${(await rows.count()) - 1}`);
console.log(`elements of the list: ${await list.evaluate((element) => element.querySelectorAll('*').length)}`);

await scroller.evaluate((element) => element.scrollTo(0, 0));
const frames = await workOfFrames(opened, async () => {
  for (let swipe = 0; swipe < 30; swipe++) await phone.swipe([180, 640], [180, 240]);
});
const way = await scroller.evaluate((element) => element.scrollTop);

await slowed(opened, 4);
/** From the tap until the new page is drawn, and until it has come to rest, which takes half a second by design. */
const drawn: number[] = [];
const atRest: number[] = [];
for (let run = 0; run < runs; run++) {
  const row = rows.nth(5);
  const times = await row.evaluateHandle((element) => ({
    taken: new Promise<[number, number]>((resolve) => {
      element.addEventListener('click', () => {
        const start = performance.now();
        let first = 0;
        const look = () => {
          const opened = document.querySelector('[data-path="/web-page"]');
          if (opened?.querySelector('header')) first ||= performance.now() - start;
          if (first && !opened?.getAnimations().length) resolve([first, performance.now() - start]);
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      });
    }),
  }));
  await row.tap();
  const [first, rest] = await times.evaluate(({ taken }) => taken);
  drawn.push(first);
  atRest.push(rest);
  await page.waitForTimeout(600);
  await phone.tell('back');
  await page.waitForTimeout(1500);
}
await browser.close();

const middle = (values: number[]) => median(values).toFixed(1);
console.log(
  `main thread while ${Math.round(way / 104)} rows go by: ${middle(frames)} ms per frame, of ${frames.length}`,
);
console.log(`from the tap to the first frame of its page: ${middle(drawn)} ms; until it stands: ${middle(atRest)} ms`);
process.exit();
