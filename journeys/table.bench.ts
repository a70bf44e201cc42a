// The table in its waiting room: the main thread's work per frame, beside a bare PixiJS scene with as many sprites; how
// soon it can be used; and the memory after many visits. The processor is slowed four times where times are measured.
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type CDPSession, chromium, type Page } from '@playwright/test';
import type { Container, Sprite } from 'pixi.js';
import { build } from 'vite';
import { control, signedInMemory } from '../dev/control.ts';

declare const __PIXI_STAGE__: Container | undefined;

const visits = 20;
const seconds = 6;

const server = spawn('node', ['journeys/server.mjs']);
const address = await new Promise<string>((resolve) => {
  server.stdout.on('data', (text) => {
    const [found] = /http:\S+\//.exec(String(text)) ?? [];
    if (found) resolve(found);
  });
});
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const context = await browser.newContext({
  viewport: { width: 800, height: 360 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
});

async function newPage(): Promise<[Page, CDPSession]> {
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  // The thread's own time: what other programs take of the processor doesn't count.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  return [page, devtools];
}

const metric = async (devtools: CDPSession, name: string) =>
  (await devtools.send('Performance.getMetrics')).metrics.find((one) => one.name === name)!.value;

const slowed = (devtools: CDPSession, rate: number) => devtools.send('Emulation.setCPUThrottlingRate', { rate });

/** Milliseconds of the main thread for each frame. */
async function workPerFrame(page: Page, devtools: CDPSession): Promise<number> {
  await page.bringToFront();
  await slowed(devtools, 4);
  await page.waitForTimeout(1000);
  const before = await metric(devtools, 'TaskDuration');
  const frames = await page.evaluate(
    (time) =>
      new Promise<number>((resolve) => {
        let count = 0;
        const end = performance.now() + time;
        const next = () => {
          count++;
          if (performance.now() < end) requestAnimationFrame(next);
          else resolve(count);
        };
        requestAnimationFrame(next);
      }),
    seconds * 1000,
  );
  const work = (await metric(devtools, 'TaskDuration')) - before;
  await slowed(devtools, 1);
  return (work * 1000) / frames;
}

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
  await page.touchscreen.tap(20, 37);
  await page.locator('canvas').waitFor({ state: 'detached' });
}

async function bareScene(sprites: number): Promise<Page> {
  const root = mkdtempSync(join(process.cwd(), 'node_modules/.bare-'));
  writeFileSync(join(root, 'index.html'), '<body style="margin:0"><script type="module" src="main.js"></script>');
  writeFileSync(
    join(root, 'main.js'),
    `import { Application, Sprite, Texture } from 'pixi.js';
     const app = new Application();
     await app.init({ width: 800, height: 360, resolution: 2, autoDensity: true, preference: 'webgl' });
     document.body.append(app.canvas);
     for (let i = 0; i < ${sprites}; i++)
       app.stage.addChild(new Sprite({ texture: Texture.WHITE, tint: i * 4001, width: 60, height: 40, x: (i * 37) % 740, y: (i * 53) % 320 }));`,
  );
  await build({ root, configFile: false, logLevel: 'error', build: { outDir: 'dist', target: 'esnext' } });
  const page = await context.newPage();
  await page.route('http://bare.test/**', (route) => {
    const path = new URL(route.request().url()).pathname.replace(/\/$/, '/index.html');
    const contentType = path.endsWith('.js') ? 'text/javascript' : 'text/html';
    return route.fulfill({ contentType, body: readFileSync(join(root, 'dist', path)) });
  });
  await page.goto('http://bare.test/');
  await page.locator('canvas').waitFor();
  rmSync(root, { recursive: true });
  return page;
}

const [page, devtools] = await newPage();
const memory = await signedInMemory(control(new URL(address).origin, 'bench'), '13800000001', 'a');
await page.addInitScript(
  (values) => {
    for (const [key, value] of Object.entries(values)) localStorage.setItem(`a:${key}`, value);
  },
  { ...memory, android_privacy_accept_state: 'flag:true' },
);
await page.goto(`${address}?world=bench&phone=a`);
await page.locator('[data-path="/main"]').waitFor();
await page.waitForTimeout(2000);

await slowed(devtools, 4);
const first = await open(page);
await slowed(devtools, 1);
await page.waitForTimeout(1500);
await leave(page);
await slowed(devtools, 4);
const second = await open(page);
await slowed(devtools, 1);
console.log(`from the tap to the table: ${first.toFixed(0)} ms, the second time ${second.toFixed(0)} ms`);

await page.waitForTimeout(2000);
const sprites = await page.evaluate(() => {
  const count = (part: Container): number =>
    part.visible
      ? Number('texture' in part || 'text' in part) + part.children.reduce((sum, one) => sum + count(one), 0)
      : 0;
  return count(__PIXI_STAGE__!);
});
const table = await workPerFrame(page, devtools);
const bare = await bareScene(sprites);
const bareDevtools = await context.newCDPSession(bare);
await bareDevtools.send('Performance.enable', { timeDomain: 'threadTicks' });
const bareWork = await workPerFrame(bare, bareDevtools);
await bare.close();
console.log(`work per frame, ${sprites} sprites: ${table.toFixed(2)} ms; bare scene: ${bareWork.toFixed(2)} ms`);

await page.bringToFront();
await leave(page);
const heaps: number[] = [];
for (let visit = 1; visit <= visits; visit++) {
  await open(page);
  await leave(page);
  if (visit % 5) continue;
  await page.waitForTimeout(1000);
  await devtools.send('HeapProfiler.collectGarbage');
  heaps.push((await metric(devtools, 'JSHeapUsedSize')) / 1024 / 1024);
}
console.log(`heap after 5, 10, 15 and ${visits} visits: ${heaps.map((heap) => heap.toFixed(1)).join(', ')} MB`);
await browser.close();
server.kill();
process.exit();
