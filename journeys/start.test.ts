/*
 * Plays a phone's first contact with the app: consent, a start without network or with a failing
 * back end, a guest's view, letter size, the gesture that goes back, and old browsers. Conditions
 * that the app reads while starting are set before `phone.start`, through `control` or a script
 * that runs ahead of the page's own. After that, taps and messages sent with `phone.tell` move the
 * app on, and the tests check what shows.
 */
import { expect, practice, test } from './fixtures.ts';
import { openTable } from './table_view.ts';

test('a new user reads what to agree to, refuses once, agrees, and lands on the main page', async ({ phone }) => {
  const { page } = phone;
  await phone.start({ isNew: true });
  for (const document of ['《运动员声明》', '《隐私政策》']) {
    await phone.tap(document);
    await expect(page.locator('iframe').last().contentFrame().locator('h1')).toBeVisible();
    await phone.tell('back');
    await expect(page.getByRole('dialog', { name: '运动员声明和隐私政策' })).toBeVisible();
  }
  // Going back from the consent dialog must not count as an answer: the button that refuses can
  // still be tapped afterwards.
  await phone.tell('back');
  await phone.tap('暂不同意');
  await phone.tap('同意并继续');
  await expect(phone.button('我的')).toBeVisible();
  // Nothing is tapped after the reload, so the consent must have been stored for the main page to
  // come up again.
  await page.reload();
  await expect(phone.button('我的')).toBeVisible();
});

test('refusing twice ends the app', async ({ phone }) => {
  await phone.start({ isNew: true });
  await phone.tap('暂不同意');
  await phone.tap('退出应用');
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);
  // The end of the app is recognised by its root element being gone from the page.
  await expect(phone.page.locator('#root')).toHaveCount(0);
});

test('started without a network, the app says what to do and goes on once it is there', async ({ phone, control }) => {
  const { page } = phone;
  // The app reads `onLine` as false from its first script on, while the real connection keeps
  // working. What lets it go on is the message about the network below.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false }));
  await phone.start();
  await expect(phone.button('检查')).toBeVisible();
  await phone.tell('back');
  await phone.shows('再操作一次退出');
  await phone.tap('检查');
  await phone.shows('请设置你的网络');
  await phone.tell('network', true);
  // The same news comes twice on purpose: a second start of the login would leave two `preLogin`
  // entries in the journal, where one is expected.
  await phone.tell('network', true);
  await phone.hides('请设置你的网络');
  await expect(phone.button('我的')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const { journal } = await control.look();
  expect(journal.filter(({ what }) => what.includes('preLogin'))).toHaveLength(1);
});

for (const reply of ['failure', 'rubbish'] as const) {
  test(`a back end that answers with ${reply} is asked again when the user wants it`, async ({ phone, control }) => {
    const question = '当前网络异常，是否需要重试？';
    await control.setFault('getFunctionInfo', { reply });
    await control.setFault('preLogin', { reply });
    await phone.start();
    // Both faults are in place from the start and are lifted one by one. The question must
    // therefore come twice, first for `getFunctionInfo` and, once that is answered, for
    // `preLogin`.
    for (const operation of ['getFunctionInfo', 'preLogin'] as const) {
      await phone.shows(question);
      await control.setFault(operation, null);
      await phone.tell('back');
      await phone.shows('再操作一次退出');
      await phone.tap('重试');
      await phone.hides(question);
    }
    await expect(phone.button('我的')).toBeVisible();
  });
}

test('a guest sees the sections that are switched on, and is asked to log in where it is needed', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await control.switchSection('online_section', false);
  await phone.start();
  await phone.tap('赛区赛馆');
  await expect(page.getByRole('button', { name: '在线选拔' })).toHaveCount(0);
  await phone.shows('登录即可体验完整功能');
  await phone.open('/no-network-page');
  await phone.shows('请设置你的网络');
  await phone.tell('language', 'en');
  await phone.shows('Please set your network');
  // The first step back closes the page without network, the second brings the warning, and the
  // third ends the app.
  await phone.tell('back');
  await phone.tell('back');
  await phone.shows('再操作一次退出');
  await phone.tell('back');
  await expect(page.locator('#root')).toHaveCount(0);
});

test('texts take the size that was chosen in the phone’s settings while the app waited', async ({ phone }) => {
  await phone.start();
  await phone.tap('我的');
  // Reads the size as the browser computes it, so "14px" becomes 14 and the test would then expect
  // 18.2.
  const size = () =>
    phone.page.getByText('登录即可体验完整功能').evaluate((text) => Number.parseFloat(getComputedStyle(text).fontSize));
  const before = await size();
  // The new size arrives while the app is in the background, so it must be kept or applied for the
  // time after it resumes.
  await phone.tell('resumed', false);
  await phone.tell('text', 1.3);
  await phone.tell('resumed', true);
  await expect.poll(size).toBeCloseTo(before * 1.3);
});

test('a page is drawn back to the one before it from the left edge of the screen', async ({ phone }) => {
  const { page } = phone;
  // An incoming page bears a class with "entering" in its name; the gesture waits until no page
  // has it.
  const hasArrived = () => expect(page.locator('[class*=entering]')).toHaveCount(0);
  await phone.start({ isNew: true });
  await phone.tap('《隐私政策》');
  await hasArrived();
  await phone.draw([5, 400], [220, 400]);
  await phone.shows('运动员声明和隐私政策');
  await phone.touch();
  await phone.tap('同意并接受');
  await phone.tap('我的');
  await phone.tap('手机号码登录/注册');
  await expect(phone.at('/login')).toBeVisible();
  await phone.open('/no-network-page');
  await phone.shows('请设置你的网络');
  await hasArrived();
  await phone.swipe([5, 400], [300, 400]);
  await phone.draw([5, 400], [300, 400]); // while the first page is still leaving
  await expect(page.getByText('请设置你的网络')).toHaveCount(0);
  // The second gesture has to take hold of the login page although the page above it was still
  // leaving, so its left edge has moved more than 200 pixels.
  expect((await phone.at('/login').boundingBox())?.x).toBeGreaterThan(200);
  await phone.touch();
  await expect(page.getByRole('button', { name: '返回' })).toHaveCount(0);
  await phone.shows('登录即可体验完整功能');
});

test('on a phone whose web view is from 2021, people play all the same', async ({ phone, control }) => {
  await phone.page.addInitScript(() => {
    // Each entry names an owner and then the functions to take from it. They are gone before the
    // app's scripts run, so a call without a replacement would throw.
    const younger: [object, ...string[]][] = [
      [Array.prototype, 'at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'],
      [String.prototype, 'at'],
      [Object, 'hasOwn'],
      [URL, 'canParse'],
      [window, 'reportError'],
      [AbortSignal, 'timeout'],
      [AbortSignal.prototype, 'throwIfAborted'],
      [CanvasRenderingContext2D.prototype, 'roundRect'],
      [OffscreenCanvasRenderingContext2D.prototype, 'roundRect'],
    ];
    for (const [owner, ...names] of younger) for (const name of names) Reflect.deleteProperty(owner, name);
  });
  const table = await openTable(phone, control);
  await control.goToMoment(practice, 'follow');
  await table.tap('提示');
  await table.tap('出牌');
  await table.hides('出牌');
});

test('a browser that is too old for the app says so', async ({ phone }) => {
  await phone.page.addInitScript(() => {
    // The browser stays a new one; a "no" to every feature query must be enough to bring up the
    // message.
    CSS.supports = () => false;
  });
  await phone.start();
  await phone.shows(/暂时打不开 Pemvo/);
});
