/*
 * Builds real signed patches with the project's script and plays a phone that loads, starts,
 * confirms and takes them back. PatchKeeper holds what the phone keeps, AndroidHost answers the
 * app's native calls, and the page route serves the files of whichever code runs. The steps share
 * one phone and the variables for the offer, the broken code and the damage, so each begins where
 * the one before ended and their order matters. The number of an offer also keys the counts of
 * calls, which is why most steps renew it.
 */
import { execFile } from 'node:child_process';
import { generateKeyPairSync, sign } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { extname } from 'node:path';
import { promisify } from 'node:util';
import { version } from '../scripts/version.mjs';
import { zip } from '../scripts/zip.mjs';
import { AndroidHost } from './android_host.ts';
import { atRest, expect, realCards, test } from './fixtures.ts';
import { PatchKeeper, unzip } from './patch_keeper.ts';

/**
 * The private half signs patches. The public half is built into the app and given to the keeper,
 * so both check against the same pair.
 */
const { publicKey, privateKey } = generateKeyPairSync('rsa', {
  modulusLength: 2048,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
});

/**
 * Browsers refuse module scripts that come without a JavaScript type.
 */
const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

const host = 'api.example';
const crashes = 'https://crashes.example/';

test('a patch proves itself with its main page; one whose servers stay silent is taken back for good', async ({
  phone,
  control,
  world,
  baseURL,
}, info) => {
  const { page } = phone;
  const [key, folder] = [info.outputPath('key.pem'), info.outputPath('made')];
  // Each call builds anew and returns the offer written to stable.json. The settings come last, so
  // they win over the shell and the shared values.
  const makePatch = async (settings: Record<string, string>) => {
    const shell = { ...process.env, NODE_ENV: 'development', PEMVO_PATCH_KEY: key };
    const own = { VITE_WEB_HOST: host, VITE_PATCH_PUBLIC_KEY: publicKey, VITE_CRASH_REPORT_URL: crashes };
    const env = { ...shell, ...own, ...settings };
    await promisify(execFile)('node', ['scripts/patch.mjs', folder], { env });
    return JSON.parse(readFileSync(`${folder}/updates/patches/${version}/stable.json`, 'utf8'));
  };
  const read = (url: string) => readFileSync(url.replace(`https://${host}/dist`, folder));
  // The script is given the path of the key, so the file must be there before the first build.
  writeFileSync(key, privateKey);
  const silent = await makePatch({ VITE_API_HOST: 'silent.example', PEMVO_LAST_PATCH: '0' });
  // Somebody's clock was wrong: the web site says so.
  const last = silent.number + 1e9;
  const offered = encodeURIComponent(JSON.stringify({ ...silent, number: last }));
  // Node imports this module before the script runs, so every fetch in it is answered with the
  // offer numbered `last`. The JSON is encoded because it travels inside a URL.
  const site = `data:text/javascript,globalThis.fetch=async()=>Response.json(${offered})`;
  const sound = await makePatch({ VITE_API_HOST: host, NODE_OPTIONS: `--import=${site}` });
  // The number goes up from the last one published even when that lies far ahead: with 1000
  // published it would be 1001, whatever the clock says.
  expect(sound.number).toBe(last + 1);
  /** The same code as a later patch. */
  const renew = (number: number) => {
    // The number stands in patch.txt, in the begun chunk and in the address, and all three change
    // together. The signature covers the bytes of the archive, so it is made last.
    const files = unzip(read(sound.url)).set('patch.txt', Buffer.from(`${version}-${number}`));
    const [begun] = [...files.keys()].filter((path) => path.startsWith('assets/begun'));
    files.set(begun, Buffer.from(String(files.get(begun)).replace(sound.number, String(number))));
    const code = zip([...files]);
    const url = sound.url.replace(sound.number, number);
    // Downloads read from this folder, so the new archive must lie where its address points.
    writeFileSync(url.replace(`https://${host}/dist`, folder), code);
    return { number, url, signature: sign('sha256', code, privateKey).toString('base64') };
  };
  // The package's own code is the same build as the sound patch. It is served whenever no patch
  // runs.
  const ownCode = unzip(read(sound.url));
  expect(String(ownCode.get('assets/code/PACKAGES.txt'))).toContain('react-dom');

  let offer = silent;
  const patches = new PatchKeeper(publicKey, read);
  // The keeper switches first, since the route picks files by what runs at the moment of the
  // request. When the app itself asks for a restart, it comes through here as well.
  const start = async () => {
    patches.start();
    await page.goto('https://localhost/');
  };
  let isServerDown = false;
  let connected = true;
  const answers = {
    ...patches.answers,
    'pemvo_func_channel.restartApp': start,
    'LiveUpdate.reload': start,
    'App.getInfo': () => ({ version }),
    'Network.getStatus': () => ({ connected, connectionType: connected ? 'wifi' : 'none' }),
  };
  // Names under .invalid never resolve, which makes the servers unreachable. Otherwise the host is
  // replaced by the test server and the path of this world.
  const android = new AndroidHost(page, answers, (url) =>
    isServerDown ? 'http://silent.invalid' : url.replace(`https://${host}`, `${new URL(baseURL!).origin}/~${world}`),
  );
  /** The code that breaks: a patch, or null for the package's own. */
  let broken: string | null | undefined;
  // Only the file with this text changes, so the app starts and fails when its home page is drawn.
  // The throw sits in a function because it must stand where an expression is expected.
  const breakHomePage = (_: string, code: string) =>
    code.replace('`热门资讯`', '(() => { throw new Error("broken") })()');
  // Only the launch file gets the statement, ahead of its own code.
  const beginWith = (statement: string) => (path: string, code: string) =>
    path.startsWith('assets/launch') ? `${statement};${code}` : code;
  const breakFirstFile = beginWith('throw new Error("broken")');
  let damage = breakHomePage;
  await page.route('https://localhost/**', (route) => {
    const path = new URL(route.request().url()).pathname.slice(1) || 'index.html';
    const file = (patches.files ?? ownCode).get(path);
    // While `broken` is undefined nothing matches: null means the package's own code, a string a
    // patch. Files other than scripts are left whole.
    const isBroken = patches.running === broken && path.endsWith('.js');
    const body = isBroken ? damage(path, String(file)) : file;
    return route.fulfill({ body, contentType: types[extname(path)] });
  });
  await android.install();
  await page.context().grantPermissions(['local-network-access'], { origin: 'https://localhost' });
  /** How often phones have looked for newer code. */
  let asked = 0;
  await page.route(/stable\.json/, (route) => {
    asked++;
    return route.fulfill({ json: offer });
  });
  android.stored.set('android_privacy_accept_state', 'flag:true');

  // Counts over the whole test, for one number. A renewed offer therefore begins at 0.
  const calls = (name: string, { number }: { number: number }) =>
    android.calls.filter(({ methodName, options }) => methodName === name && options.bundleId === String(number))
      .length;

  /** The process lives on, and the next start may find itself in it: no clock may go on there. */
  const leave = async () => {
    for (let i = 0; i < 2; i++) await android.tell('App', 'backButton', { canGoBack: false });
    await expect.poll(() => android.calls.some(({ methodName }) => methodName === 'exitApp')).toBe(true);
    // If a patch runs that hasn't been confirmed, this is false only if the app called ready on
    // its way out.
    expect(patches.timeIsUp()).toBe(false);
  };

  await test.step('the phone goes back to the package’s own code, and tries the patch only once more', async () => {
    const tryPatch = async () => {
      await phone.shows('当前网络异常，是否需要重试？');
      expect(patches).toMatchObject({ running: String(silent.number), isReady: false });
    };
    // The package's own code runs first and fetches the silent patch; the tap restarts into it.
    // After timeIsUp the own code loads it a second time.
    await start();
    await phone.tap('立即重启');
    await tryPatch();
    expect(patches.timeIsUp()).toBe(true);
    await page.reload();
    await phone.tap('立即重启');
    await tryPatch();
    await leave(); // who waits half a minute for an app that doesn't open?
    await start();
    await tryPatch();
    await start();
    // timeIsUp isn't called on this round, so it is the app itself that goes back to the package's
    // code.
    await expect.poll(() => patches.running).toBeNull();
    await phone.isAt('/main');
  });

  await test.step('an old patch isn’t taken as the newest', async () => {
    // Archive and signature are still those of the silent patch and pass the check. Only the
    // announced number is higher, and patch.txt inside contradicts it.
    offer = { ...silent, number: sound.number + 1 };
    await start();
    await expect.poll(() => calls('deleteBundle', offer)).toBe(1);
    expect(patches.next).toBeNull();
    // Both belong to the step before: the first try and the one repeat.
    expect(calls('downloadBundle', silent)).toBe(2);
  });

  await test.step('an app that gets no further than its launch loads newer code for its next start', async () => {
    // The launch can't finish without this answer, so the home page is never reached.
    await control.setFault('getFunctionInfo', { reply: 'failure' });
    offer = sound;
    await start();
    await expect.poll(() => patches.next).toBe(String(sound.number));
    await control.setFault('getFunctionInfo', null);
  });

  await test.step('a sound one stays, also when its servers are down another day', async () => {
    await start();
    expect(patches.running).toBe(String(sound.number));
    await expect.poll(() => patches.isReady).toBe(true);
    await phone.isAt('/main');
    isServerDown = true;
    await start();
    await phone.shows('当前网络异常，是否需要重试？');
    // This patch reached the main page before, so silence from the servers no longer counts
    // against it.
    expect(patches.timeIsUp()).toBe(false);
    isServerDown = false;
  });

  await test.step('an app whose home page breaks at each start begins with newer code', async () => {
    // The number after the sound one was used up by the false offer above, hence + 2.
    offer = renew(sound.number + 2);
    for (const code of [String(sound.number), null]) {
      // Setting `next` decides what the coming start runs; setting `broken` to the same value
      // damages just that code.
      broken = patches.next = code;
      await start();
      const report = (await page.waitForRequest(crashes)).postDataJSON();
      // For the package's own code the report carries null, for a patch its number.
      expect(report).toMatchObject({ message: 'broken', version, patch: code && Number(code) });
      await phone.shows('页面打不开，请重试');
      await expect.poll(() => patches.next).toBe(String(offer.number));
      await start();
      await phone.isAt('/main');
      await phone.shows('热门资讯');
    }
  });

  await test.step('whatever runs, an app whose first file breaks becomes the newer one by itself', async () => {
    damage = breakFirstFile;
    // The list is made once, before the loop changes `next`: first the patch of the step before,
    // then the package's own code.
    for (const code of [patches.next, null]) {
      offer = renew(offer.number + 1);
      broken = patches.next = code;
      let goOn = () => {};
      // The executor runs at once, so goOn is the real resolver before the app starts. Once
      // resolved, the promise holds up no later download, and needn't be removed.
      patches.line = new Promise((resolve) => {
        goOn = resolve;
      });
      await start();
      await phone.shows('正在更新，请稍候');
      await expect.poll(() => calls('downloadBundle', offer)).toBe(1);
      await start(); // who waits for a dark picture? The phone goes on loading
      await expect.poll(() => calls('downloadBundle', offer)).toBe(2);
      goOn();
      // Nobody has tapped anything: the restart into the newer code comes from the app.
      await phone.isAt('/main');
      expect(patches.running).toBe(String(offer.number));
    }
  });

  await test.step('a patch whose first file breaks or never ends is taken back, however soon people leave', async () => {
    const isBroken = () => phone.shows('页面打不开，请重试');
    /** Whoever runs in circles hears no more of the phone. */
    const loop = beginWith('androidBridge.onmessage = () => {}; document.body.append("looping")');
    const isLooping = () => phone.shows('looping');
    for (const [fault, isSeen] of [
      [breakFirstFile, isBroken],
      [loop, isLooping],
    ] as const) {
      damage = fault;
      offer = renew(offer.number + 1);
      broken = String(offer.number);
      // Back to the package's own code, which has to fetch the bad patch like any other.
      patches.running = patches.next = null;
      await start();
      await expect.poll(() => patches.next).toBe(broken);
      // Starts one to three still run the patch; the fourth ends on the package's code. timeIsUp
      // is never called here, so the way back can't depend on a phone that waits long enough.
      for (let i = 0; i < 3; i++) {
        await start();
        expect(patches.running).toBe(broken);
        await isSeen();
      }
      await start();
      await phone.isAt('/main');
      expect(patches).toMatchObject({ running: null, next: null });
    }
    damage = breakHomePage;
  });

  await test.step('an app that is broken tries at each start what found no room', async () => {
    offer = renew(offer.number + 1);
    broken = null;
    patches.isFull = true;
    // `times` runs 0, 1, 2, so the downloads must number 1, 2, 3: one for each start, whichever
    // file breaks.
    for (const [times, fault] of [breakFirstFile, breakHomePage, breakFirstFile].entries()) {
      damage = fault;
      await start();
      await phone.shows('页面打不开，请重试');
      await expect.poll(() => calls('downloadBundle', offer)).toBe(times + 1);
    }
    patches.isFull = false;
    // The damage is still in the first file, so the loaded patch takes over without a tap.
    await start();
    await phone.isAt('/main');
    expect(patches.running).toBe(String(offer.number));
    damage = breakHomePage;
  });

  await test.step('a patch that finds no room is loaded once a day', async () => {
    offer = renew(offer.number + 1);
    patches.isFull = true;
    await start();
    await expect.poll(() => calls('downloadBundle', offer)).toBe(1);
    // An unchanged number of downloads means something only after the phone has looked for code
    // again and come to rest.
    const before = asked;
    await start();
    await expect.poll(() => asked).toBeGreaterThan(before);
    await atRest(async () => asked);
    expect(calls('downloadBundle', offer)).toBe(1);
    // 86,400,000 ms are 24 hours. The script works from the next load on and stays for the later
    // steps. The old function is kept first, or the new one would call itself.
    await page.addInitScript(() => {
      const { now } = Date;
      Date.now = () => now() + 86_400_000;
    });
    patches.isFull = false;
    await start();
    await expect.poll(() => patches.next).toBe(String(offer.number));
    expect(calls('downloadBundle', offer)).toBe(2);
  });

  /** As if the patch that runs had come only now. */
  const forget = () => android.stored.delete('confirmed_patch');

  await test.step('without a line a new one can’t prove anything, and nobody takes it back', async () => {
    expect(forget()).toBe(true);
    connected = false;
    await start();
    await expect.poll(() => patches.isReady).toBe(true);
    // The app called ready, so nothing is taken back, yet it stored no confirmation: the patch has
    // still to prove itself.
    expect(forget()).toBe(false);
    connected = true;
  });

  await test.step('on a seat device its table is proof enough: no deal is broken off', async () => {
    await control.placeSeatDevice('a1b2c3d4e5f60718', realCards);
    await start();
    await phone.isAt('/game-view-gd');
    // Each poll deletes what it finds, so this turns true as soon as the table has made the app
    // store its confirmation.
    await expect.poll(forget).toBe(true);
    expect(patches.isReady).toBe(true);
  });

  await test.step('what an old web view lacks is there before the first file asks for it', async () => {
    // The launch file now calls toSorted in its first statement and breaks if the function isn't
    // there yet.
    damage = beginWith('["b", "a"].toSorted()');
    broken = patches.next;
    // Init scripts run before those of the page, so the app finds both functions missing.
    await page.addInitScript(() => {
      Reflect.deleteProperty(URL, 'canParse');
      Reflect.deleteProperty(Array.prototype, 'toSorted');
    });
    await start();
    await phone.isAt('/game-view-gd');
  });

  // Checked last, so it covers the calls of every step.
  expect(android.mistakes).toEqual([]);
});
