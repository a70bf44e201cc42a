/*
 * Drives the app in a page behind a simulated Android host, then compares source and build files
 * with what the app and its credits declare. The journey is one sequence: its steps share the
 * page, the host's record of calls and the login, so their order matters. Taps make the app call
 * the host, the test polls that record, and events go back through host.tell or host.reply. The
 * two short tests need no page and pick names out of files with regular expressions.
 */
import { existsSync, readFileSync } from 'node:fs';
import { AndroidHost, readPlugins } from './android_host.ts';
import { expect, test } from './fixtures.ts';

const tel = '13800000002';

test('inside the Android host a user reads the terms, installs a newer package, signs in and keeps a picture', async ({
  phone,
  control,
  baseURL,
}) => {
  const { page } = phone;
  const thumbnail = readFileSync('public/assets/images/gameGd/share/competition_venue.jpg');
  const answers = {
    'pemvo_func_channel.downloadApk': async () => {
      // This runs when the app calls, by which time host is assigned. The download stays pending
      // until its progress is on the screen: 3 × 1024² of 12 × 1024² bytes reads "3m/12m".
      await host.tell('pemvo_func_channel', 'downloadProgress', { received: 3 * 1024 ** 2, total: 12 * 1024 ** 2 });
      await phone.shows('3m/12m');
      return { path: '/cache/download/1-pemvo.apk' };
    },
    // Where Android can't reach Google, it takes no network for a whole one.
    'Network.getStatus': () => ({ connected: false, connectionType: 'wifi' }),
    'Camera.chooseFromGallery': () => ({
      results: [
        { webPath: `${baseURL}/_capacitor_file_/journeys/photo.heic`, thumbnail: thumbnail.toString('base64') },
      ],
    }),
    'CapacitorWechat.isInstalled': () => ({ installed: true }),
    // It adds a preview of up to 128 KB, and WeChat takes 32.
    'CapacitorWechat.share': ({ type }: Record<string, unknown>) => {
      // The throw reaches the page as a failed call with this message; a share of another type
      // succeeds with an empty object.
      if (type === 'image') throw new Error('Failed to send request to WeChat.');
    },
  };
  const host: AndroidHost = new AndroidHost(page, answers, (url) => url.replace('https://pictures.example', baseURL!));
  // Goes by the method name alone, whatever the plugin, and gives undefined until there is such a
  // call, hence the polls.
  const lastCall = (name: string) => host.calls.findLast(({ methodName }) => methodName === name);
  // Has to come before phone.start(), as an init script reaches only documents that load after it
  // was added.
  await host.install();
  /** What the kits of others were asked to do. */
  const kitCalls = () =>
    host.calls
      .filter(({ pluginId }) => ['CapacitorWechat', 'face_verification'].includes(pluginId))
      .map(({ pluginId, methodName }) => `${pluginId}.${methodName}`);
  const userIds = async () => (await control.hall()).userIds;
  await control.publishPackage({ version: '1.1.0' });
  await phone.start();

  await test.step('a web page gets a view of its own above the app, and hides while it asks for something', async () => {
    await phone.tap('《隐私政策》');
    await expect.poll(() => lastCall('place')).toBeTruthy(); // React's strict mode has opened it twice by then
    // The id of the open call serves as the view's id too: replies are sent to it, and place,
    // answerWish and close carry it.
    const { callbackId: id } = lastCall('open')!;
    await host.reply(id, { begun: true });
    // The view begins 40 below the top and ends at 40 + 760 = 800, which leaves the strip above it
    // to the app.
    await expect.poll(() => lastCall('place')?.options).toEqual({ id, x: 0, y: 40, width: 360, height: 760 });
    await host.reply(id, { wishes: ['camera'], host: 'www.example.com' });
    await phone.shows('是否允许“www.example.com”使用相机？');
    expect(lastCall('place')?.options).toMatchObject({ id, width: 0 });
    await phone.tap('允许');
    await expect.poll(() => lastCall('answerWish')?.options).toEqual({ id, granted: true });
    await host.tell('App', 'backButton', { canGoBack: false });
    await expect.poll(() => lastCall('close')?.options).toEqual({ id });
  });

  await test.step('a newer package is loaded by the host, and handed to the installer', async () => {
    expect(kitCalls()).toEqual([]); // not before the consent
    await phone.tap('同意并接受');
    // The list is compared whole, so a kit that is started twice or in another order fails here.
    await expect.poll(kitCalls).toEqual(['CapacitorWechat.initialize', 'face_verification.init']);
    await phone.tap('立即下载更新');
    await phone.tap('下载完成，立即安装');
    await expect.poll(() => lastCall('installApk')?.options).toEqual({ path: '/cache/download/1-pemvo.apk' });
    await phone.tap('关闭');
  });

  await phone.tap('我的');
  await phone.tap('手机号码登录/注册');

  await test.step('the app makes room for the keyboard, and for no more of it than lies over the app', async () => {
    const login = page.locator('[data-path="/login"] > div').first();
    // The host's getKeyboardMargin answers 24, so 324 - 24 = 300 is left as padding.
    await host.tell('Keyboard', 'keyboardWillShow', { keyboardHeight: 324 });
    await expect(login).toHaveCSS('padding-bottom', '300px');
    await host.tell('Keyboard', 'keyboardWillHide');
    await expect(login).not.toHaveCSS('padding-bottom', '300px');
  });

  await test.step('the login goes through the host, and into the protected store', async () => {
    await expect(phone.top.getByRole('tab', { name: '验证码登录', selected: true })).toBeVisible();
    await expect(phone.field('手机号')).toHaveCount(1); // the tabs have come to rest
    await phone.field('手机号').fill(tel);
    await phone.tap('获取验证码');
    await expect.poll(() => control.smsCodes()).toHaveLength(1);
    await phone.field('验证码').fill((await control.smsCodes())[0].code);
    await phone.tap('登录');
    await phone.tap('同意并接受');
    await expect.poll(userIds).toHaveLength(1);
    // Both stores of the host write to one map and differ in their keys. A plain "token" would
    // come from Preferences, a prefixed one from SecureStorage.
    const tokens = [...host.stored.keys()].filter((key) => key.endsWith('token'));
    expect(tokens).toEqual([expect.not.stringMatching(/^token$/)]);
    expect(JSON.stringify(await control.look())).not.toContain('Anna’s phone');
  });

  await test.step('away, it lets go of the hall; back again, it is there', async () => {
    const move = (isActive: boolean) => host.tell('App', 'appStateChange', { isActive });
    for (const isActive of [false, true, false]) await move(isActive); // the first leaving doesn't count
    // Without waiting for the empty hall, the poll after the return could be met by the presence
    // from before.
    await expect.poll(userIds).toHaveLength(0);
    await move(true);
    await expect.poll(userIds).toHaveLength(1);
  });

  await test.step('another network is news, and a signal that only grows weaker is none', async () => {
    const longestPause = 2500;
    await page.waitForTimeout(longestPause); // the line that is back asks, too
    let asked = 0;
    // Counting starts after the pause, so earlier requests stay out. An address that goes through
    // the interceptor is encoded within another, hence the decoding.
    page.on('request', (request) => {
      if (decodeURIComponent(request.url()).includes('UnreadCount')) asked++;
    });
    const wifi = { connected: true, connectionType: 'wifi' };
    // Ten events with two distinct states: nine times the same wifi, then cellular. A request for
    // each event would bring the count to ten at least.
    for (const status of [...Array(9).fill(wifi), { ...wifi, connectionType: 'cellular' }])
      await host.tell('Network', 'networkStatusChange', status);
    // A poll for 2 would end at the second request and miss a third, so the whole pause is waited
    // out.
    await page.waitForTimeout(longestPause);
    expect(asked).toBe(2);
  });

  await test.step('of a photo in a format that the web view does not draw, the picker’s smaller one is taken', async () => {
    await phone.open('/create-community-page');
    await phone.tap('上传头像');
    await expect(phone.at('/picture-cropper').locator('.cropper-view-box img')).toBeVisible();
    await phone.tap('确定');
    await expect(phone.top.locator('img[src*="/uploads/"]')).toHaveJSProperty('complete', true);
    await host.tell('App', 'backButton', { canGoBack: false });
    await phone.tap('放弃');
    await expect(phone.at('/create-community-page')).toHaveCount(0);
  });

  await test.step('a picture goes to the album, and the back key leads home and out', async () => {
    // The avatar on it stands behind a redirection, which the web view follows by itself.
    const avatar = 'assets/images/gameGd/head/7.png';
    // From here on the host answers CapacitorHttp requests to this origin with a 301 to https and
    // aborts intercepted ones. The route below serves what the image element loads by itself.
    host.redirecting.add('http://pictures.example');
    await page.route('http://pictures.example/**', (route) => route.fulfill({ path: `public/${avatar}` }));
    // The stored value is JSON behind the marker "text:", with which JSON.parse would throw.
    const token = JSON.parse(String(host.stored.get('capacitor-storage_token')).replace('text:', ''));
    // Keeps the server of the app's latest post and swaps the rest: ".../v1/user/info" would
    // become ".../v1/community/editCommunity".
    const editVenue = (lastCall('post')!.options.url as string).replace(/v1\/.*/, 'v1/community/editCommunity');
    await fetch(editVenue, {
      method: 'POST',
      headers: { 'user-id': '10002', 'user-token': token },
      body: new URLSearchParams({ community_id: '100001', image: `http://pictures.example/${avatar}` }),
    });
    await phone.open('/community-business-card-page', 100_001);
    await expect(phone.top.locator('img[src^="http://pictures.example"]')).toBeVisible();
    await phone.tap('保存图片');
    await phone.shows('图片已成功保存到相册');
    const saved = host.calls.find(({ methodName }) => methodName === 'savePicture')!.options;
    // Bytes 1 to 3 of a PNG file spell its name; byte 0 is not a letter.
    expect(
      Buffer.from(saved.data as string, 'base64')
        .subarray(1, 4)
        .toString(),
    ).toBe('PNG');
    await phone.tap('分享');
    await phone.tap('微信好友');
    await phone.shows('分享成功');
    await host.tell('App', 'backButton', { canGoBack: false });
    await expect(page.getByRole('button', { name: '保存图片' })).toHaveCount(0);
    for (let i = 0; i < 2; i++) await host.tell('App', 'backButton', { canGoBack: false });
    await expect.poll(() => lastCall('exitApp')).toBeTruthy();
  });

  // The host notes unknown methods and options without failing the call, so those of all steps
  // come to light here.
  expect(host.mistakes).toEqual([]);
});

test('our own part of the Android host has every method that the app knows of', () => {
  const plugins = readPlugins();
  const known = readFileSync('src/platform/capacitor_host.ts', 'utf8').matchAll(
    /registerPlugin<\{(.*?)\n\}>\('(\w+)'\)/gs,
  );
  for (const [, methods, name] of known) {
    const there = plugins.get(name)?.methods.map((method) => method.name);
    // Takes the words before "(" at an indent of exactly two spaces, so nested ones are passed
    // over. The host may have more methods than these; a plugin that is missing gives undefined
    // and fails under its name.
    expect(there, name).toEqual(expect.arrayContaining(methods.match(/(?<=^ {2})\w+(?=\()/gm)!));
  }
});

test('the licence of each library is told that the Android package is built with', () => {
  const told = [...readFileSync('public/assets/code/CREDITS.txt', 'utf8').matchAll(/^- ([\w.]+):/gm)];
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  const plugins = Object.keys(dependencies).flatMap((name) => [
    `node_modules/${name}/android`,
    `node_modules/${name}/capacitor`,
  ]);
  // From a line like implementation "androidx.webkit:webkit:1" this takes "androidx.webkit". A
  // project(...) dependency has no group before a colon and is skipped.
  const groups = ['android/app', ...plugins]
    .map((folder) => `${folder}/build.gradle`)
    .filter(existsSync)
    .flatMap((file) => readFileSync(file, 'utf8').match(/(?<=^\s*implementation\W+)\w[\w.]+(?=:\w)/gm) ?? []);
  expect(groups).toContain('androidx.webkit');
  // The added dots make a credit cover whole name parts: "androidx" covers "androidx.webkit", but
  // would not cover "androidxtra".
  expect(groups.filter((group) => !told.some(([, name]) => `${group}.`.startsWith(`${name}.`)))).toEqual([]);
});
