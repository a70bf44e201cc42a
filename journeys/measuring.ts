// What the measurements share: a server of their own and a browser; for the card table a phone that lies on its side, too,
// and a bare scene.
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type CDPSession, chromium, type Page } from '@playwright/test';
import type { Container } from 'pixi.js';
import { build } from 'vite';
import { type Control, control } from '../dev/control.ts';
import { findChromium } from '../scripts/install.mjs';
import { Phone } from './fixtures.ts';

declare const __PIXI_STAGE__: Container;

const server = spawn('node', ['journeys/server.mjs', '--measured']);
process.on('exit', () => server.kill());
export const address = await new Promise<string>((resolve) => {
  server.stdout.on('data', (text) => {
    const [found] = /http:\/\/[^/]+/.exec(String(text)) ?? [];
    if (found) resolve(found);
  });
});
/** What the browser's camera films: pictures in JPEG, one after the other. */
export const film = join(mkdtempSync(join(tmpdir(), 'film-')), 'film.mjpeg');
export const browser = await chromium.launch({
  executablePath: findChromium(),
  args: [
    '--use-fake-ui-for-media-stream',
    '--use-fake-device-for-media-stream',
    `--use-file-for-fake-video-capture=${film}`,
  ],
});
const newContext = (width: number, height: number) =>
  browser.newContext({
    baseURL: address,
    viewport: { width, height },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
  });
const context = await newContext(800, 360);

/** A page with what tells about its main thread. */
export type Measured = { page: Page; devtools: CDPSession };

async function newPage(screen = context): Promise<Measured> {
  const page = await screen.newPage();
  const devtools = await screen.newCDPSession(page);
  // The thread's own time: what other programs take of the processor doesn't count.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  return { page, devtools };
}

/** A phone that stands upright, in a world of its own. */
export async function uprightPhone(name: string): Promise<Measured & { phone: Phone; world: Control }> {
  const opened = await newPage(await newContext(360, 800));
  return { ...opened, phone: new Phone(opened.page, name), world: control(address, name) };
}

/** The app on its main page, in a world of its own, with a user who is signed in. */
export async function openApp(
  name: string,
  options: Parameters<Phone['startAs']>[2] = {},
): Promise<Measured & { phone: Phone; world: Control }> {
  const opened = await newPage();
  const world = control(address, name);
  const phone = new Phone(opened.page, name, name);
  await phone.startAs('13800000001', world, options);
  await opened.page.locator('[data-path="/main"]').waitFor();
  await opened.page.waitForTimeout(2000);
  return { ...opened, phone, world };
}

export const slowed = ({ devtools }: Measured, rate: number) =>
  devtools.send('Emulation.setCPUThrottlingRate', { rate });

/** In megabytes, without what nobody needs any more. */
export async function heap({ devtools }: Measured): Promise<number> {
  await devtools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devtools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 1024 / 1024;
}

/** How many pictures and words the table draws. */
export const countSprites = ({ page }: Measured) =>
  page.evaluate(() => {
    const count = (part: Container): number =>
      part.visible
        ? Number('texture' in part || 'text' in part) + part.children.reduce((sum, one) => sum + count(one), 0)
        : 0;
    return count(__PIXI_STAGE__);
  });

/** A PixiJS scene that only moves so many sprites, to hold the table against. */
export async function bareScene(sprites: number): Promise<Measured> {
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
  const opened = await newPage();
  await opened.page.route('http://bare.test/**', (route) => {
    const path = new URL(route.request().url()).pathname.replace(/\/$/, '/index.html');
    const contentType = path.endsWith('.js') ? 'text/javascript' : 'text/html';
    return route.fulfill({ contentType, body: readFileSync(join(root, 'dist', path)) });
  });
  await opened.page.goto('http://bare.test/');
  await opened.page.locator('canvas').waitFor();
  rmSync(root, { recursive: true });
  return opened;
}

type Task = { name: string; pid: number; tid: number; ts: number; dur: number; tdur: number };

/** What the main thread does while something runs, with the processor slowed four times. */
async function trace(measured: Measured, run: () => Promise<unknown>): Promise<Task[]> {
  const { page } = measured;
  await page.bringToFront();
  await slowed(measured, 4);
  const timeline = 'disabled-by-default-devtools.timeline';
  const categories = [timeline, `${timeline}.frame`, 'devtools.timeline', 'blink.user_timing'];
  await browser.startTracing(page, { categories });
  await page.evaluate(() => performance.mark('measured')); // other pages are in the trace, too
  await run();
  const { traceEvents }: { traceEvents: Task[] } = JSON.parse(String(await browser.stopTracing()));
  await slowed(measured, 1);
  const { pid, tid } = traceEvents.find(({ name }) => name === 'measured')!;
  return traceEvents.filter((task) => task.pid === pid && task.tid === tid);
}

/** What counts. Handing over the picture doesn't: here it is copied by the processor, on a phone it stays in the graphics chip. */
const shares: Record<string, number> = { RunTask: 1, Commit: -1 };
/** In milliseconds. Some of what doesn't count comes without a time of its own. */
const workOf = ({ name, tdur }: Task) => (name in shares ? shares[name] * (tdur / 1000) : 0);

/** The work of each frame. */
export async function workOfFrames(measured: Measured, run: () => Promise<unknown>): Promise<number[]> {
  const tasks = await trace(measured, run);
  const frames = tasks.filter(({ name }) => name === 'BeginMainThreadFrame');
  const starts = frames.map(({ ts }) => ts).sort((a, b) => a - b);
  const work = starts.map(() => 0);
  for (const task of tasks) {
    const frame = starts.findLastIndex((start) => start <= task.ts + task.dur);
    if (frame >= 0 && workOf(task)) work[frame] += workOf(task);
  }
  return work;
}

/** The work within a tenth of a second after each event of this name, such as a mark that the page sets. */
export async function workAfter(event: string, measured: Measured, run: () => Promise<unknown>): Promise<number[]> {
  const tasks = await trace(measured, run);
  const events = tasks.filter(({ name }) => name === event);
  return events.map(({ ts }) =>
    tasks
      .filter((task) => task.ts + task.dur >= ts && task.ts < ts + 100_000)
      .reduce((sum, task) => sum + workOf(task), 0),
  );
}

export function median(values: number[], part = 0.5): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length * part)];
}
