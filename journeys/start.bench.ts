// How much the app loads and how soon it can be used, with the processor slowed four times, beside an empty React page.
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { type Browser, chromium } from '@playwright/test';
import { build } from 'vite';
import type { Backend } from '../dev/plugin.ts';

const runs = 5;
const folder = mkdtempSync(join(tmpdir(), 'start-'));
const apiHost = 'api.example.org/~bench';

async function buildApp(): Promise<string> {
  process.env.VITE_API_HOST = apiHost;
  const outDir = join(folder, 'app');
  await build({ mode: 'test', logLevel: 'error', build: { outDir, emptyOutDir: true } });
  return outDir;
}

async function buildEmptyPage(): Promise<string> {
  const root = mkdtempSync(join(process.cwd(), 'node_modules/.empty-'));
  writeFileSync(join(root, 'index.html'), '<div id="root"></div><script type="module" src="main.js"></script>');
  writeFileSync(
    join(root, 'main.js'),
    `import { createElement } from 'react'; import { createRoot } from 'react-dom/client';
     createRoot(document.getElementById('root')).render(createElement('button', null, '暂不同意'));`,
  );
  const outDir = join(folder, 'empty');
  await build({ root, configFile: false, logLevel: 'error', build: { outDir, emptyOutDir: true } });
  return outDir;
}

const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

function serve(directory: string): Promise<string> {
  const server = createServer((request, response) => {
    const path = new URL(request.url as string, 'http://x').pathname.replace(/\/$/, '/index.html');
    try {
      response.setHeader('content-type', types[extname(path)] ?? 'application/octet-stream');
      response.end(readFileSync(join(directory, path)));
    } catch {
      response.writeHead(404).end();
    }
  }).unref();
  return new Promise((resolve) =>
    server.listen(0, () => resolve(`http://localhost:${(server.address() as AddressInfo).port}/`)),
  );
}

/** Opens the page as a new user's phone would, and tells when its first picture is seen and its first button can be tapped. */
async function open(browser: Browser, url: string, backend: Backend, { goesOn = false } = {}) {
  const context = await browser.newContext({ viewport: { width: 360, height: 800 }, isMobile: true, hasTouch: true });
  const page = await context.newPage();
  const bodies: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (response.url().endsWith('.js')) bodies.push(response.body());
  });
  const size = async () => (await Promise.all(bodies)).reduce((sum, body) => sum + gzipSync(body).length, 0);
  await context.addInitScript(() => {
    new MutationObserver((_, observer) => {
      const button = [...document.querySelectorAll('button')].find((one) => one.textContent === '暂不同意');
      if (!button || button.closest('[inert]')) return;
      Object.assign(window, { ready: performance.now() });
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true, attributes: true });
  });
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await page.goto(url, { waitUntil: 'commit' });
  // Asking all the time would slow the page down. It remembers by itself.
  await page.waitForTimeout(3000);
  const ready = await page.evaluate(() => (window as { ready?: number }).ready ?? Number.NaN);
  const seen = await page.evaluate(
    () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN,
  );
  const result = { ready, seen, scripts: await size(), main: 0 };
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  // Only now does the app ask the server. Playwright would slow every file down by watching for that before.
  await context.route('https://api.example.org/**', async (route) => {
    const request = route.request();
    const { pathname, search } = new URL(request.url());
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' };
    if (request.method() === 'OPTIONS') return route.fulfill({ status: 204, headers });
    const body = request.method() === 'GET' ? undefined : request.postDataBuffer();
    const init = { method: request.method(), headers: request.headers(), body } as RequestInit;
    const reply = await backend.fetch(new Request(`http://localhost${pathname}${search}`, init));
    return route.fulfill({ status: reply.status, headers, body: await reply.text() });
  });
  if (goesOn) {
    await page.getByRole('button', { name: '同意并接受' }).tap();
    await page.getByRole('button', { name: '我的' }).waitFor();
    result.main = await size();
  }
  await context.close();
  return result;
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
const kilobytes = (bytes: number) => `${(bytes / 1024).toFixed(1)} kB`;

const { runnerImport } = await import('vite');
const backend = (await runnerImport<{ default: Backend }>(join(process.cwd(), 'dev/backend/index.ts'))).module.default;
const [app, empty] = [await serve(await buildApp()), await serve(await buildEmptyPage())];
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const times = { app: [] as number[], empty: [] as number[], picture: [] as number[] };
for (let i = 0; i < runs; i++) {
  times.empty.push((await open(browser, empty, backend)).ready);
  const { ready, seen } = await open(browser, app, backend);
  times.app.push(ready);
  times.picture.push(seen);
}
const sizes = await open(browser, app, backend, { goesOn: true });
await browser.close();
const [appTime, emptyTime] = [median(times.app), median(times.empty)];
console.log(
  `scripts until the launch page: ${kilobytes(sizes.scripts)}; until the main page: ${kilobytes(sizes.main)}`,
);
console.log(`first picture: ${median(times.picture).toFixed(0)} ms`);
console.log(
  `first tap: ${appTime.toFixed(0)} ms; empty React page: ${emptyTime.toFixed(0)} ms; ${(appTime / emptyTime).toFixed(2)} times`,
);
backend.stop();
process.exit();
