// The table in its waiting room: the main thread's work per frame, beside a bare PixiJS scene with as many sprites; how
// soon it can be used; and the memory after many visits. The processor is slowed four times where times are measured.
import type { Page } from '@playwright/test';
import type { Container, Sprite } from 'pixi.js';
import { bareScene, browser, countSprites, heap, type Measured, openApp, slowed } from './measuring.ts';

declare const __PIXI_STAGE__: Container | undefined;

const visits = 20;

/** Opens the table and answers how long it took until a seat could be taken. */
const open = (page: Page) =>
  page.evaluate(() => {
    const start = performance.now();
    window.postMessage({ phone: 'open', path: '/game-view-gd', extra: 6001 });
    const shows = (part: Container): boolean =>
      part.visible &&
      (Boolean((part as Sprite).texture?.label?.includes('sid_down')) || part.children.some((child) => shows(child)));
    return new Promise<number>((resolve) => {
      const look = () => {
        const there = document.querySelector('canvas') && typeof __PIXI_STAGE__ === 'object' && shows(__PIXI_STAGE__);
        if (there) resolve(performance.now() - start);
        else requestAnimationFrame(look);
      };
      look();
    });
  });

async function leave(page: Page): Promise<void> {
  await page.waitForTimeout(500);
  await page.touchscreen.tap(20, 37);
  await page.locator('canvas').waitFor({ state: 'detached' });
}

/** Milliseconds of the main thread for each frame that could be drawn. A table at rest draws only few of them. */
async function workPerFrame(measured: Measured): Promise<string> {
  const { page, devtools } = measured;
  const worked = async () =>
    (await devtools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value;
  await page.bringToFront();
  await slowed(measured, 4);
  await page.waitForTimeout(1000);
  const before = await worked();
  const frames = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        let count = 0;
        const end = performance.now() + 6000;
        const next = () => {
          count++;
          if (performance.now() < end) requestAnimationFrame(next);
          else resolve(count);
        };
        requestAnimationFrame(next);
      }),
  );
  const work = (await worked()) - before;
  await slowed(measured, 1);
  return ((work * 1000) / frames).toFixed(2);
}

const app = await openApp('waiting');
const { page } = app;

const times: string[] = [];
for (let visit = 0; visit < 2; visit++) {
  await slowed(app, 4);
  times.push((await open(page)).toFixed(0));
  await slowed(app, 1);
  await leave(page);
}
console.log(`from the tap to the table: ${times[0]} ms, the second time ${times[1]} ms`);

await open(page);
await page.waitForTimeout(2000);
const sprites = await countSprites(app);
const table = await workPerFrame(app);
const scene = await bareScene(sprites);
console.log(`work per frame, ${sprites} sprites: ${table} ms; bare scene: ${await workPerFrame(scene)} ms`);
await scene.page.close();

await page.bringToFront();
await leave(page);
const heaps: string[] = [];
for (let visit = 1; visit <= visits; visit++) {
  await open(page);
  await leave(page);
  if (visit % 5 === 0) heaps.push((await heap(app)).toFixed(1));
}
console.log(`heap after 5, 10, 15 and ${visits} visits: ${heaps.join(', ')} MB`);
await browser.close();
process.exit();
