/*
 * These journeys watch what remains after somebody leaves. The first counts open sockets, wake
 * locks, the camera's track and stored tokens; the second counts what is sent about one match.
 * Both hook into the page before the app starts, since sockets opened earlier would escape them.
 * The third starts offline and checks that a page stays on top through a further loss of the
 * network.
 */
import type { WebSocket } from '@playwright/test';
import { atRest, expect, mainTournament, test } from './fixtures.ts';
import { TableView } from './table_view.ts';

declare global {
  interface Window {
    /** How often the phone is kept awake. */
    awake: number;
  }
}

const leaves = 'whoever leaves the table, the scanner and the account leaves nothing running there';
test(leaves, { tag: '@android' }, async ({ phone, control, isAndroid }) => {
  const { page } = phone;
  const lines: WebSocket[] = [];
  page.on('websocket', (line) => lines.push(line));
  /** To the hall and to a table. */
  const openLines = () => lines.flatMap((line) => (line.isClosed() ? [] : (/hall$|game$/.exec(line.url()) ?? [])));
  // Runs before the app's own scripts, and again after a reload. Each request adds one and each
  // release takes one away, so 0 means that nothing is held.
  await page.addInitScript(() => {
    window.awake = 0;
    const request = async () => {
      window.awake++;
      return { release: async () => void window.awake-- };
    };
    // `navigator.wakeLock` has no setter, so an assignment couldn't replace it.
    Object.defineProperty(navigator, 'wakeLock', { value: { request } });
  });
  const awake = () => page.evaluate(() => window.awake);
  await phone.startAs('13800000001', control);
  const table = new TableView(phone);
  await table.open();
  await table.shows('sid_down');
  // Sockets are listed in the order they were opened, and closed ones drop out.
  expect(openLines()).toEqual(['hall', 'game']);
  expect(await awake()).toBe(isAndroid ? 0 : 1); // there the host sees to it
  await table.tap('replay_back');
  await expect.poll(openLines).toEqual(['hall']);
  expect(await awake()).toBe(0);

  await phone.tap('扫描二维码');
  // The handle outlives the video element, so the track can still be asked after the scanner has
  // gone.
  const camera = await page.locator('video').evaluateHandle((video: HTMLVideoElement) => {
    return (video.srcObject as MediaStream).getTracks()[0];
  });
  await phone.tell('back');
  await expect.poll(() => camera.evaluate(({ readyState }) => readyState)).toBe('ended');

  const tokens = async () => (await phone.kept()).filter((name) => /token$/.test(name));
  expect(await tokens()).toHaveLength(1);
  await phone.open('/setting-page');
  await phone.tap('退出账号');
  await phone.tap('确认');
  await expect.poll(openLines).toEqual([]);
  expect(await tokens()).toEqual([]);
  // In the browser `remember` runs again here, but its mark keeps it from signing the user in once
  // more.
  await page.reload();
  await phone.tap('我的');
  await phone.shows('手机号码登录/注册');
});

test('a referee who has left the console asks nothing more about its match', async ({ phone, control }) => {
  const { page } = phone;
  let asked = 0;
  page.on('websocket', (line) =>
    line.on('framesent', ({ payload }) => {
      if (payload.includes(String(mainTournament))) asked++;
    }),
  );
  const askedInTwoMinutes = async () => {
    const before = asked;
    await page.clock.runFor(120_000);
    // `atRest` waits in real time, which the page's installed clock doesn't touch, until late
    // frames have been counted. From 5 to 9 gives 4.
    return (await atRest(async () => asked)) - before;
  };
  // Has to come before the app loads, so that its timers run on this clock.
  await page.clock.install();
  await control.setMatch(mainTournament, { referee_list: [10_001], users: 0 }); // who plays doesn't referee
  await phone.startAs('13800000001', control);
  await phone.open('/judge-management-page', mainTournament);
  await phone.tap('比赛管理');
  await phone.isAt('/judge-match-management-page');
  // Without this the zero below would prove nothing: the open page does ask.
  expect(await askedInTwoMinutes()).toBeGreaterThan(0);
  await phone.tell('back');
  await phone.tell('back');
  // Covered pages stay in the document, so wait until the console has really left it.
  await expect(phone.at('/judge-management-page')).toHaveCount(0);
  expect(await askedInTwoMinutes()).toBe(0);
});

test('after a start without a network, pages stay open when it is lost once more and returns', async ({ phone }) => {
  await phone.page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false }));
  await phone.start();
  await expect(phone.button('检查')).toBeVisible();
  await phone.tell('network', true);
  await phone.tap('我的');
  await phone.tap('手机号码登录/注册');
  await phone.isAt('/login');
  await phone.tell('network', false);
  await phone.tell('network', true);
  // Two equal readings half a second apart are needed, so a jump to another page right after the
  // network's return would show.
  expect(await atRest(() => phone.top.getAttribute('data-path'))).toBe('/login');
});
