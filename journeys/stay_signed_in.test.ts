/*
 * Follows a login through restarts, lost lines, second phones and log-outs that are interrupted.
 * Being signed in is checked from two sides: the hall on the server lists the player's id, and the
 * phone shows neither the guest's prompt nor a dialog. Faults and delays set through `control`
 * stop a request halfway, so that a reload, a step back or another login falls into that gap. Many
 * steps need the state left by the ones before, such as a phone that has been signed in once
 * before `fillLogin` is used.
 */
import type { Control } from '../dev/control.ts';
import { expect, type Phone, practice, realCards, test } from './fixtures.ts';

/** One of the people that every world begins with. */
const player = { id: 10001, tel: '13800000001', passwd: 'pemvo123' };

/**
 * Compares the whole list, so 1 means exactly [10001] and 0 means []. Anybody else in the hall, or
 * the same player twice, fails the check.
 */
const isInHall = (control: Control, count = 1) =>
  expect.poll(async () => (await control.hall()).userIds, { timeout: 15_000 }).toEqual(Array(count).fill(player.id));

async function isSignedIn(phone: Phone, control: Control) {
  // The hall is awaited first, because a check that something is absent would pass at once while
  // the login is still running.
  await isInHall(control);
  await phone.page.getByText('我的', { exact: true }).tap();
  await expect(phone.page.getByText('登录即可体验完整功能')).toHaveCount(0);
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);
}

/** On the login page; only the button is left to tap. */
async function fillLogin(phone: Phone) {
  const { page } = phone;
  await page.getByRole('tab', { name: '手机号登录' }).tap();
  // Waits until the tab is selected, so that the password is not typed while the other form is
  // still there.
  await expect(page.getByRole('tab', { name: '手机号登录', selected: true })).toBeVisible();
  // No phone number is typed. The tests that call this have all had the player signed in on this
  // phone before.
  await phone.field('密码').fill(player.passwd);
  await page.getByRole('checkbox').tap();
}

test('a player stays signed in, whatever happens to the phone and the line', async ({ phone, control }) => {
  const { page } = phone;
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);

  await test.step('a restart', async () => {
    await page.reload();
    await isSignedIn(phone, control);
  });

  await test.step('the background, which closes the line from the second time on', async () => {
    await phone.tell('resumed', false);
    await phone.tell('resumed', true);
    await isInHall(control);
    await phone.tell('resumed', false);
    // The list must be empty before the phone resumes, so the line has to close in the background
    // and not merely be replaced on return.
    await isInHall(control, 0);
    await phone.tell('resumed', true);
    await isSignedIn(phone, control);
  });

  await test.step('no network for a while', async () => {
    // Offline comes before the cut; the other way round the phone could open a new line in
    // between.
    await page.context().setOffline(true);
    await control.cutHall();
    await page.waitForTimeout(5000);
    await page.context().setOffline(false);
    await isSignedIn(phone, control);
  });

  await test.step('a line that is cut in the middle of a request', async () => {
    await control.setFault('hall getMatchDetail', { reply: 'failure' });
    await phone.open('/game-view-gd', practice);
    await phone.isAt('/game-view-gd');
    await phone.isAt('/main'); // the table has asked twice
    await control.setFault('hall getMatchDetail', null);
    await isSignedIn(phone, control);
    await phone.open('/game-view-gd', practice);
    await expect(page.locator('canvas')).toBeVisible();
  });
});

test('whoever starts without a line is signed in once it is back, and sees what became of the account meanwhile', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const newcomer = '13800000004';
  // Aborting this request keeps the login from finishing, so the phone shows the guest's view
  // until the route is taken away.
  await page.route('**/getUserInfo', (route) => route.abort());
  await phone.startAs(newcomer, control);
  await phone.tap('我的');
  await phone.shows('登录即可体验完整功能');
  // From here on nobody taps a login button: the app has to try again by itself.
  await page.unroute('**/getUserInfo');
  await phone.tap('设置');
  await phone.shows('未认证');

  await page.context().setOffline(true);
  await control.cutHall();
  // The change is made while the phone is offline, so it can learn of it only by asking again
  // after the line is back.
  await control.proveName(newcomer, '安娜');
  await page.waitForTimeout(2000);
  await page.context().setOffline(false);
  await phone.shows('已认证');
});

test('a login on a second phone ends the one on the first, which says so', async ({ phone, control }) => {
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);
  const second = await phone.another('b');
  await second.startAs(player.tel, control);
  await expect(phone.page.getByText(/^您的账号在其他设备上登录了/)).toHaveCount(1);
  await phone.tap('确认');
  await expect(phone.page.getByRole('tab', { name: '验证码登录' })).toBeVisible();
  await isSignedIn(second, control);
  // After the reload the first phone must come up as a guest. Had it kept its login, it could sign
  // in again and push out the second phone.
  await phone.page.reload();
  await phone.tap('我的');
  await phone.shows('登录即可体验完整功能');
});

test('whoever logs in while somebody else does so elsewhere hears of it', async ({ phone, control }) => {
  const { page } = phone;
  let isElsewhere = false;
  // Holds up the hall's line until somebody else has signed in, so the login made on this phone is
  // already overtaken when it reaches the server. The flag is off for the first sign-in, which has
  // to succeed.
  await page.routeWebSocket(/hall/, async (line) => {
    if (isElsewhere) await control.signIn(player.tel, 'other');
    line.connectToServer();
  });
  await phone.startAs(player.tel, control); // the server knows the phone
  await isSignedIn(phone, control);
  await phone.tell('logOut');
  await fillLogin(phone);
  isElsewhere = true;
  await phone.tap('登录');
  await phone.shows(/^您的账号在其他设备上登录了/);
  await phone.tap('确认');
  // The flag must be off before the next tap on the login button, or this attempt would be
  // overtaken as well.
  isElsewhere = false;
  await phone.field('密码').fill(player.passwd);
  await phone.tap('登录');
  await isSignedIn(phone, control);
});

test('a login that has run out is told once', async ({ phone, control }) => {
  const { page } = phone;
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);
  await control.expireLogin(player.tel);
  // the next heartbeat is refused
  await expect(page.getByText(/^您的登录信息已经过期/)).toHaveCount(1);
  await phone.tap('确认');
  await expect(page.getByRole('tab', { name: '验证码登录' })).toBeVisible();
  // Once the notice is confirmed, no second one may follow.
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a log-out counts although the app is closed before the server answers', async ({ phone, control }) => {
  const { page } = phone;
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);
  await control.setFault('logout', { delay: 2000 });
  // The wait is set up before the log-out, since a request that has already gone out would be
  // missed.
  const isAsked = page.waitForRequest(/logout/);
  await phone.tell('logOut');
  await isAsked;
  await page.waitForTimeout(300); // nobody is quicker than what the phone has begun to write and to send
  await page.reload();
  await phone.tap('我的');
  await phone.shows('登录即可体验完整功能');
  // One entry is expected: the restart must neither lose the log-out nor send it again.
  const said = (await control.look()).journal.filter(({ what }) => what === 'logout');
  expect(said).toMatchObject([{ about: '0' }]);
});

test('whoever leaves the login page while it runs is a guest, and still is after a restart', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await phone.startAs(player.tel, control); // the server knows the phone
  await isSignedIn(phone, control);
  await phone.tell('logOut');
  await fillLogin(phone);
  // The delay keeps the login unfinished for two seconds after this request, which leaves time to
  // step back in the middle of it.
  await control.setFault('getUserPreferences', { delay: 2000 });
  const isStored = page.waitForRequest(/getUserPreferences/);
  await phone.tap('登录');
  await isStored;
  await phone.tell('back');
  const logOuts = async () => (await control.look()).journal.filter(({ what }) => what === 'logout');
  // One log-out comes from the `logOut` message above, the other must come from leaving the login
  // that was under way.
  await expect.poll(logOuts).toHaveLength(2);
  await isInHall(control, 0);
  await phone.shows('登录即可体验完整功能');
  await page.reload();
  await phone.tap('我的');
  await phone.shows('登录即可体验完整功能');
});

test('a log-out that hangs does not end the login made meanwhile, and no secret shows anywhere', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  // Gathers console texts and page addresses from before the first login on, so that both logins
  // are covered.
  const seen: string[] = [];
  page.on('console', (message) => seen.push(message.text()));
  page.on('framenavigated', () => seen.push(page.url()));
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);
  // The first token has to be read before the log-out, as the next login stores another.
  const tokens = [await storedToken(phone)];
  // This log-out gets no answer. When the app stops waiting for it, the login made meanwhile must
  // remain, also after a reload.
  await control.setFault('logout', { reply: 'silence' });
  await phone.tell('logOut');
  await fillLogin(phone);
  await phone.tap('登录');
  await isInHall(control);
  await page.waitForTimeout(11_000); // the log-out gives up
  await isSignedIn(phone, control);
  await page.reload();
  await isSignedIn(phone, control);
  tokens.push(await storedToken(phone));
  // With an empty list the search for secrets would pass without proving anything.
  expect(seen.length).toBeGreaterThan(10);
  expect(tokens[0]).not.toBe(tokens[1]);
  for (const secret of [player.passwd, ...tokens]) expect(seen.filter((text) => text.includes(secret))).toEqual([]);
});

const storedToken = (phone: Phone) =>
  phone.page.evaluate(() => {
    // The value is stored as text:"abc"; cutting the six characters in front and the quote at the
    // end leaves abc.
    const key = Object.keys(localStorage).find((key) => key.endsWith(':token')) as string;
    return (localStorage.getItem(key) as string).slice('text:"'.length, -1);
  });

test('a device at a playing table has a login of its own, beside the player’s phone', async ({ phone, control }) => {
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);
  const device = await phone.another('table');
  await control.placeSeatDevice('phone-table', realCards);
  await device.startAs('13800000002', control);
  await expect(device.page.locator('canvas')).toBeVisible();
  // Both must be in the hall at the same time, in this order; the device must not push out the
  // player's phone.
  await expect.poll(async () => (await control.hall()).userIds).toEqual([player.id, 10009]);
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);
});

test('a stored login that is still tried gives way to whoever logs in by hand, and comes back when they leave', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await phone.startAs(player.tel, control);
  await isSignedIn(phone, control);

  /** Ends on the login page. The stored login waits for its second answer until it is told to go on. */
  const startWithoutLine = async () => {
    await page.route('**/getUserInfo', (route) => route.abort());
    await page.reload();
    await phone.tap('我的');
    // A promise runs its function at once, so `goOn` already holds the resolver when `hold` is
    // called and can be returned later.
    let goOn = () => {};
    await phone.hold('getUserPreferences', new Promise<void>((resolve) => (goOn = resolve)));
    // Set up before the route is lifted, because the app's next try may follow immediately.
    const isTried = page.waitForRequest(/getUserPreferences/);
    await page.unroute('**/getUserInfo');
    await isTried;
    await phone.tap('手机号码登录/注册');
    return goOn;
  };

  await test.step('they leave', async () => {
    // `goOn` is not kept here. Signing in after the step back has to work without this test
    // letting the held answer go.
    await startWithoutLine();
    await phone.isAt('/login');
    await phone.tell('back');
    await isSignedIn(phone, control);
  });

  await test.step('they log in, which ends the stored login', async () => {
    const goOn = await startWithoutLine();
    await fillLogin(phone);
    // Both logins must overlap: the new one has reached the server but not yet finished on the
    // phone when the stored one gets its answer.
    await control.setFault('passwdLogin', { heldBack: 2000 });
    await phone.tap('登录');
    await expect
      .poll(async () => (await control.look()).journal.filter(({ what }) => what === 'passwdLogin'))
      .toHaveLength(1);
    const isRefused = page.waitForResponse(/getUserPreferences/);
    // The journal has shown the new login by now, so the stored one is released too late and is
    // refused. That refusal must stay unseen by the player.
    goOn();
    await isRefused;
    await page.waitForTimeout(500);
    // Counts once, without retrying; a retrying check would also pass if a dialog came up and went
    // away again.
    expect(await page.getByRole('dialog').count()).toBe(0);
    await phone.isAt('/main');
    await isSignedIn(phone, control);
  });
});
