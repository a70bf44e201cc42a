// From the tap on the login button to the main page, against the development back end, and what is sent for it.
import { control, signedInMemory } from '../dev/control.ts';
import { Phone } from './fixtures.ts';
import { address, browser } from './measuring.ts';

const runs = 7;
const tel = '13800000001';

/** How long the app takes from the tap until the main page can be touched. */
async function logIn(phone: Phone): Promise<number> {
  const button = phone.button('登录');
  // The promise is wrapped in an object because `evaluateHandle` awaits a bare one: it would wait
  // for a click that only comes after it returns.
  const time = await button.evaluateHandle((element) => ({
    taken: new Promise<number>((resolve) => {
      // The clock starts in the page at the click itself, so the way of the tap from the test to
      // the browser does not count.
      element.addEventListener('click', () => {
        const start = performance.now();
        // Looks again at each frame until the menu exists and no `inert` ancestor keeps touches
        // from it. The result is therefore exact to about one frame.
        const look = () => {
          const menu = document.querySelector('nav');
          if (menu && !menu.closest('[inert]')) resolve(performance.now() - start);
          else requestAnimationFrame(look);
        };
        look();
      });
    }),
  }));
  await button.tap();
  return time.evaluate(({ taken }) => taken);
}

const times: number[] = [];
const sent = new Set<string>();
for (let run = 0; run < runs; run++) {
  const world = `login-${run}`;
  const { device_id } = await signedInMemory(control(address, world), tel, 'a');
  const context = await browser.newContext({ viewport: { width: 360, height: 800 }, isMobile: true, hasTouch: true });
  // Runs before the page's own scripts, so it must be registered before `goto`. The prefix `a:`
  // goes with `phone=a` in the address.
  await context.addInitScript((id) => {
    localStorage.setItem('a:device_id', id);
    localStorage.setItem('a:android_privacy_accept_state', 'flag:true');
  }, device_id);
  const page = await context.newPage();
  const phone = new Phone(page, world);
  const requests: string[] = [];
  page.on('request', (request) => {
    // From `/api/v1/user/login?x=1` this takes `user/login`. Other addresses match nothing and are
    // left out.
    const [, operation] = /api\/v1\/([^?]+)/.exec(request.url()) ?? [];
    if (operation) requests.push(operation);
  });
  page.on('websocket', (socket) => {
    socket.on('framesent', ({ payload }) => requests.push(`hall ${JSON.parse(String(payload)).cmd}`));
  });
  await page.goto(`${address}/?world=${world}&phone=a`);
  await phone.tap('我的');
  await phone.tap('手机号码登录/注册');
  await page.getByRole('tab', { name: '验证码登录', selected: true }).waitFor();
  await page.getByRole('tab', { name: '手机号登录' }).tap();
  await page.getByLabel('手机号', { exact: true }).last().waitFor();
  await page.waitForTimeout(1000);
  await phone.field('手机号').fill(tel);
  await phone.field('密码').fill('pemvo123');
  await page.getByRole('checkbox').tap();
  // Forgets what was sent on the way to the form. The listeners hold this very array, so it is
  // emptied, not replaced.
  requests.length = 0;
  times.push(await logIn(phone));
  // Runs that sent the same in the same order become one entry; another order gives a second line.
  sent.add(requests.join(', '));
  await context.close();
}
await browser.close();

times.sort((a, b) => a - b);
/**
 * With seven sorted times, `runs >> 1` is 3, the fourth and so the median.
 */
const [fastest, middle, slowest] = [times[0], times[runs >> 1], times[runs - 1]].map((time) => time.toFixed(0));
console.log(`from the tap to the main page: ${middle} ms (${fastest} to ${slowest})`);
for (const requests of sent) console.log(`sent: ${requests}`);
process.exit();
