import { execFile } from 'node:child_process';
import { generateKeyPairSync } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { extname } from 'node:path';
import { promisify } from 'node:util';
import { AndroidHost } from './android_host.ts';
import { expect, test } from './fixtures.ts';
import { PatchKeeper } from './patch_keeper.ts';

const { publicKey, privateKey } = generateKeyPairSync('rsa', {
  modulusLength: 2048,
  publicKeyEncoding: { type: 'spki', format: 'pem' },
  privateKeyEncoding: { type: 'pkcs8', format: 'pem' },
});

const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

test('a patch proves itself with its main page; one whose servers are silent is taken back for good', async ({
  phone,
  control,
  world,
  baseURL,
}, info) => {
  const { page } = phone;
  const key = info.outputPath('key.pem');
  const host = `api.example/~${world}`;
  /** Runs the command. Its folder holds the built app, too, which serves as the package's own code. */
  const makePatch = async (folder: string, settings: Record<string, string>) => {
    const env = { ...process.env, PEMVO_PATCH_KEY: key, VITE_WEB_HOST: host, VITE_PATCH_PUBLIC_KEY: publicKey };
    await promisify(execFile)('node', ['scripts/patch.mjs', folder], { env: { ...env, ...settings } });
    return JSON.parse(readFileSync(`${folder}/updates/patches/1.0.0/stable.json`, 'utf8'));
  };
  const [good, bad] = [info.outputPath('good'), info.outputPath('bad')];
  writeFileSync(key, privateKey);
  await expect(makePatch(bad, {})).rejects.toThrow("A release can't be built without VITE_API_HOST.");
  const silent = await makePatch(bad, { VITE_API_HOST: 'silent.example' });
  const sound = await makePatch(good, { VITE_API_HOST: host });

  let offer = silent;
  const patches = new PatchKeeper(publicKey, (url) => {
    const folder = url === silent.url ? bad : good;
    return readFileSync(url.replace(`https://${host}/dist`, folder));
  });
  const start = async () => {
    patches.start();
    await page.goto('https://localhost/');
  };
  let isServerDown = false;
  let connected = true;
  const answers = {
    ...patches.answers,
    'pemvo_func_channel.restartApp': start,
    'Network.getStatus': () => ({ connected, connectionType: connected ? 'wifi' : 'none' }),
  };
  const android = new AndroidHost(page, answers, (url) =>
    isServerDown ? 'http://silent.invalid' : url.replace('https://api.example', new URL(baseURL!).origin),
  );
  await page.route('https://localhost/**', (route) => {
    const path = new URL(route.request().url()).pathname.slice(1) || 'index.html';
    const body = patches.files ? patches.files.get(path) : readFileSync(`${good}/${path}`);
    return route.fulfill({ body, contentType: types[extname(path)] });
  });
  await android.install();
  await page.context().grantPermissions(['local-network-access'], { origin: 'https://localhost' });
  await page.route(/stable\.json/, (route) => route.fulfill({ json: offer }));
  android.stored.set('android_privacy_accept_state', 'flag:true');

  await test.step('the phone goes back to the package’s own code, and refuses the patch from then on', async () => {
    await start();
    await phone.tap('立即重启');
    await phone.shows('当前网络异常，是否需要重试？');
    expect(patches).toMatchObject({ running: String(silent.number), isReady: false });
    expect(patches.timeIsUp()).toBe(true);
    await page.reload();
    await phone.isAt('/main');
    expect(patches.refused).toEqual([String(silent.number)]);
  });

  await test.step('an old patch isn’t taken as the newest', async () => {
    offer = { ...silent, number: sound.number + 1 };
    const tries = () => android.calls.filter(({ methodName }) => methodName === 'deleteBundle').length;
    await start();
    await expect.poll(tries).toBe(1);
    expect(patches.next).toBeNull();
  });

  await test.step('a sound one stays, also when its servers are down another day', async () => {
    offer = sound;
    await start();
    await phone.tap('立即重启');
    await expect.poll(() => patches.running).toBe(String(sound.number));
    await expect.poll(() => patches.isReady).toBe(true);
    await phone.isAt('/main');
    isServerDown = true;
    await start();
    await phone.shows('当前网络异常，是否需要重试？');
    expect(patches.timeIsUp()).toBe(false);
    isServerDown = false;
  });

  /** As if the patch that runs had come only now. */
  const forget = () => android.stored.delete('confirmed_patch');

  await test.step('without a line a new one can’t prove anything, and nobody takes it back', async () => {
    expect(forget()).toBe(true);
    connected = false;
    await start();
    await expect.poll(() => patches.isReady).toBe(true);
    expect(forget()).toBe(false);
    connected = true;
  });

  await test.step('on a seat device its table is proof enough: no deal is broken off', async () => {
    await control.placeSeatDevice('a1b2c3d4e5f60718', 7001);
    await start();
    await phone.isAt('/game-view-gd');
    await expect.poll(forget).toBe(true);
    expect(patches.isReady).toBe(true);
  });

  expect(android.mistakes).toEqual([]);
});
