// How much the app loads and how soon it can be used, with the processor slowed four times, beside an empty React page.
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from '@playwright/test';
import { build } from 'vite';
import type { Backend } from '../dev/plugin.ts';
import { findChromium } from '../scripts/install.mjs';

const runs = 11;
const folder = mkdtempSync(join(tmpdir(), 'start-'));
const apiHost = 'api.example.org/~bench';

async function buildApp(): Promise<string> {
  // Vite takes VITE_ variables from the environment while it builds, so the host has to be set
  // before `build` runs. The route in `sizes` catches requests to the same host.
  process.env.VITE_API_HOST = apiHost;
  const outDir = join(folder, 'app');
  await build({ mode: 'test', logLevel: 'error', build: { outDir, emptyOutDir: true } });
  return outDir;
}

async function buildEmptyPage(): Promise<string> {
  // The page's root lies inside node_modules because the bare imports of react are looked up
  // through the parent folders; from the system's temporary folder they would not be found. It is
  // needed during the build alone and removed after it.
  const root = mkdtempSync(join(process.cwd(), 'node_modules/.empty-'));
  writeFileSync(join(root, 'index.html'), '<div id="root"></div><script type="module" src="main.js"></script>');
  writeFileSync(
    join(root, 'main.js'),
    `import { createElement } from 'react'; import { createRoot } from 'react-dom/client';
     createRoot(document.getElementById('root')).render(createElement('button', null, '暂不同意'));`,
  );
  const outDir = join(folder, 'empty');
  // Without `configFile: false` Vite would look for a config file, and its plugins and settings
  // would weigh on the page that serves as the measure.
  await build({ root, configFile: false, logLevel: 'error', build: { outDir, emptyOutDir: true } });
  rmSync(root, { recursive: true });
  return outDir;
}

/**
 * Browsers refuse to run a module script that does not come with a JavaScript type, so the `.js`
 * entry is needed for either page to start.
 */
const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

function serve(directory: string): Promise<string> {
  const server = createServer((request, response) => {
    // The request holds a bare path, which URL can parse only with some base. "/" becomes
    // "/index.html", while "/assets/a.js" stays as it is.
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

/**
 * Opens the page as a new user's phone would, and tells when its first picture is seen and its first button can be tapped.
 * The phone asks for these moments itself, as Playwright watches its own pages in a way that makes scripts start late.
 */
async function times(url: string): Promise<{ seen: number; ready: number }> {
  const devtools = await browser.newBrowserCDPSession();
  // A new browser context has an empty cache and empty storage, so each run loads everything and
  // meets the app as a new user does.
  const { browserContextId } = await devtools.send('Target.createBrowserContext');
  const { targetId } = await devtools.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await devtools.send('Target.attachToTarget', { targetId });
  // Messages to the page travel as text inside browser messages, and the answers come back through
  // one event. This map joins them by id: `send` puts its resolver in, the listener calls it.
  // Events of the page carry no id, find no resolver and are dropped.
  const answers = new Map<number, (result: { result: { value: string } }) => void>();
  devtools.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, result } = JSON.parse(message);
    answers.get(id)?.(result);
  });
  const send = (method: string, params: object = {}) =>
    new Promise<{ result: { value: string } }>((resolve) => {
      // Entries are never taken out, so the size plus one gives 1, 2, 3 and so on without repeats.
      const id = answers.size + 1;
      answers.set(id, resolve);
      const message = JSON.stringify({ id, method, params });
      void devtools.send('Target.sendMessageToTarget', { sessionId, message });
    });
  await send('Emulation.setDeviceMetricsOverride', { width: 360, height: 800, deviceScaleFactor: 1, mobile: true });
  await send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await send('Page.enable');
  // `watch` is sent as source text and runs inside the page, so it can use nothing from this
  // module. It must be registered before the navigation to be there ahead of the page's own
  // scripts.
  await send('Page.addScriptToEvaluateOnNewDocument', { source: `(${watch})()` });
  await send('Page.navigate', { url });
  // Both moments have to come within these 2.5 seconds, as the expression below reads them without
  // a fallback.
  await new Promise((resolve) => setTimeout(resolve, 2500));
  // `performance.now()` and the paint entry count from the same start of the navigation, so the
  // two numbers can be compared.
  const expression = `JSON.stringify({ ready, seen: performance.getEntriesByName('first-contentful-paint')[0].startTime })`;
  const { result } = await send('Runtime.evaluate', { expression });
  await devtools.send('Target.disposeBrowserContext', { browserContextId });
  return JSON.parse(result.value);
}

function watch(): void {
  new MutationObserver((_, observer) => {
    const button = [...document.querySelectorAll('button')].find((one) => one.textContent === '暂不同意');
    // A button under an inert element is drawn but cannot be tapped yet. Attributes are observed
    // too, so that taking `inert` away leads to another look.
    if (!button || button.closest('[inert]')) return;
    Object.assign(window, { ready: performance.now() });
    observer.disconnect();
  }).observe(document, { childList: true, subtree: true, attributes: true });
}

/** How many bytes of scripts have come until the launch page, and until the main page. */
async function sizes(url: string, backend: Backend): Promise<number[]> {
  const context = await browser.newContext({ viewport: { width: 360, height: 800 }, isMobile: true, hasTouch: true });
  const page = await context.newPage();
  const bodies: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (response.url().endsWith('.js')) bodies.push(response.body());
  });
  // The local server sends its files uncompressed, so each script is gzipped here before it is
  // counted. The list keeps growing, which makes the second total include the first.
  const size = async () => (await Promise.all(bodies)).reduce((sum, body) => sum + gzipSync(body).length, 0);
  await context.route('https://api.example.org/**', async (route) => {
    const request = route.request();
    const { pathname, search } = new URL(request.url());
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' };
    // The page and the API have different origins, so the browser may ask for permission first;
    // that question is answered here and does not reach the back end.
    if (request.method() === 'OPTIONS') return route.fulfill({ status: 204, headers });
    // The Request constructor throws when a GET is given a body.
    const body = request.method() === 'GET' ? undefined : request.postDataBuffer();
    const init = { method: request.method(), headers: request.headers(), body } as RequestInit;
    const reply = await backend.fetch(new Request(`http://localhost${pathname}${search}`, init));
    return route.fulfill({ status: reply.status, headers, body: await reply.text() });
  });
  await page.goto(url);
  const consent = page.getByRole('button', { name: '同意并接受' });
  await consent.waitFor();
  const launch = await size();
  await consent.tap();
  await page.getByRole('button', { name: '我的' }).waitFor();
  return [launch, await size()];
}

/**
 * Sorts the given array in place. With 11 values the index is 5, the sixth smallest, so a few slow
 * runs do not move the result.
 */
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
const kilobytes = (bytes: number) => `${(bytes / 1024).toFixed(1)} kB`;

const { runnerImport } = await import('vite');
const backend = (await runnerImport<{ default: Backend }>(join(process.cwd(), 'dev/backend/index.ts'))).module.default;
const [app, empty] = [await serve(await buildApp()), await serve(await buildEmptyPage())];
/**
 * `sizes` and `times` both read this variable, so the browser has to be launched before the first
 * call of either.
 */
const browser = await chromium.launch({ executablePath: findChromium() });
const [launch, main] = await sizes(app, backend);
console.log(`scripts until the launch page: ${kilobytes(launch)}; until the main page: ${kilobytes(main)}`);
const [pictures, taps, emptyTaps]: number[][] = [[], [], []];
// App and empty page take turns, so that a machine that slows down along the way burdens both
// alike.
for (let i = 0; i < runs; i++) {
  const { seen, ready } = await times(app);
  pictures.push(seen);
  taps.push(ready);
  emptyTaps.push((await times(empty)).ready);
}
const [picture, tap, emptyTap] = [pictures, taps, emptyTaps].map(median);
console.log(`first picture: ${picture.toFixed(0)} ms`);
console.log(`first tap: ${tap.toFixed(0)} ms, ${(tap - emptyTap).toFixed(0)} ms after that of an empty React page`);
backend.stop();
// The browser is still open here and would keep the process running.
process.exit();
