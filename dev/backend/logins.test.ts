/*
 * Plays courses of steps, such as "login A 3, no line", on a simulated phone and checks that app,
 * storage, HTTP headers and hall all name the same user in the end. The app's own login code runs
 * against the server's code in the same process, joined by a stubbed XMLHttpRequest and WebSocket
 * that deliver on simulated time. `live` runs a course step by step, lets the given seconds pass
 * after each, and reads the result before it closes the app. The app's state belongs to modules,
 * so phones have to live one after another, each cleaned up before the next.
 */
import { EventEmitter } from 'node:events';
import { expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import { SimulatedTime } from '../../src/api/hall_hour.ts';
import { HttpApi } from '../../src/api/http_api.ts';
import { giveWay, hasLogin, logOut } from '../../src/api/login.ts';
import { KtWsManager } from '../../src/api/ws_manager.ts';
import { seededRandom } from '../../src/cards/deal.ts';
import { VerificationCodeType } from '../../src/common/enums.ts';
import {
  AccountExceptionEvent,
  AskAgainEvent,
  KtEvent,
  LoginRefusedEvent,
  OnlineEvent,
} from '../../src/common/events.ts';
import { forgetMemory } from '../../src/common/preferences.ts';
import { FakeSocket } from '../../src/net/fake_socket.ts';
import { identityHeaders } from '../../src/net/http.ts';
import { fakePlatform } from '../../src/platform/fake.ts';
import { UserAuthInfo, UserInfoProvider } from '../../src/state/account.ts';
import { read } from '../../src/state/holder.ts';
import { answerApi } from './api.ts';
import { controls, seedWorld, sockets } from './areas/index.ts';
import { sendCode, sessionOf } from './world/accounts.ts';
import { addLine } from './world/lines.ts';

// The server takes no time: how long an answer is on its way is for the phone's line to say.
vi.mock('node:timers/promises', () => ({ setTimeout: async () => {} }));

/**
 * The fixed courses expect these uids, so they must be the ones that the seeded world gives to
 * these numbers.
 */
const people = { A: { uid: 10001, tel: '13800000001' }, B: { uid: 10002, tel: '13800000002' } };
type Person = keyof typeof people;

/** A phone, its user, its line and its servers. What the main page does about the login, it does here, too. */
class Phone {
  private readonly world = seedWorld('logins');
  private readonly time = new SimulatedTime();
  private device = fakePlatform();
  /** Of the app. What was on its way when it was closed reaches nobody. */
  private run = 0;
  private isLaunched = true;
  private isOnline = true;
  private isForeground = true;
  /**
   * Seconds until an HTTP answer arrives. Frames of the hall don't use it: they take the 0.05 of
   * `later` even when the phone is slow.
   */
  private delay = 0.05;
  /**
   * Each opened page is a new object, so a login still under way can tell from its own page that
   * it was left, even if another is open by now.
   */
  private loginPage = { mounted: false, isBusy: false };
  /**
   * Set while a stored login is held back by the open login page; `leaveLogin` then lets `catchUp`
   * try it.
   */
  private isStoredLoginWaiting = false;
  private readonly subscriptions = [
    KtEvent.on(AskAgainEvent, () => this.catchUp()),
    KtEvent.on(AccountExceptionEvent, (event) => {
      // A guest has no login to lose, so only a refused login counts then, and nothing does while
      // the app is closed.
      if (!(hasLogin() || event instanceof LoginRefusedEvent) || !this.isLaunched) return;
      void logOut();
      this.openLogin();
    }),
  ];

  constructor() {
    // Inside the stubbed classes `this` is the request or the socket.
    const phone = this;
    vi.stubGlobal('location', new URL('http://app.test/'));
    vi.stubGlobal(
      'XMLHttpRequest',
      class {
        upload = {};
        status = 200;
        response = '';
        onload = () => {};
        onerror = () => {};
        onloadend = () => {};
        private readonly request = {
          method: '',
          url: '',
          headers: new Headers(),
          formData: async () => new FormData(),
        };
        open = (method: string, url: string) => Object.assign(this.request, { method, url });
        setRequestHeader = (name: string, value: string) => this.request.headers.set(name, value);
        async send(form: BodyInit | null) {
          const { run, isOnline } = phone;
          // Wrapping the body in a Response lets its `formData` parse what the app sent, by the
          // headers set so far.
          if (form) this.request.formData = () => new Response(form, { headers: this.request.headers }).formData();
          const path = new URL(this.request.url).pathname.split('/v1/')[1];
          const reply = isOnline && answerApi(phone.world, path, this.request as never, 'http://app.test/~main');
          this.response = reply ? await (await reply).text() : '';
          // The server has already acted by now; only its answer is under way. It arrives if the
          // phone was online at both ends and the app wasn't closed in between. Otherwise the app
          // sees an error, though the server may have changed.
          phone.later(() => {
            (reply && phone.isOnline && run === phone.run ? this.onload : this.onerror)();
            this.onloadend();
          }, phone.delay);
        }
      },
    );
    vi.stubGlobal(
      'WebSocket',
      class extends FakeSocket {
        private readonly server = Object.assign(new EventEmitter(), {
          // A frame that arrives after the socket has closed, or before it is open, is dropped.
          send: (frame: string) => phone.later(() => this.readyState === 1 && this.receive(frame)),
        });
        constructor(url: string) {
          super(url);
          this.addEventListener('close', () => this.server.emit('close'));
          phone.later(() => {
            // The app may have closed the socket while it was still connecting; then the hall
            // never hears of it.
            if (this.readyState !== 0) return;
            if (!phone.isOnline) return this.end();
            const server = this.server as unknown as WebSocket;
            addLine(phone.world, server);
            sockets.hall(phone.world, server);
            this.open();
          });
        }
        override send = (data: string) => phone.later(() => this.server.emit('message', data, false));
      },
    );
    // These belong to modules and outlive a phone, so what the last one left has to go first.
    FakeSocket.all = [];
    forgetMemory();
    read(UserAuthInfo).clear();
  }

  private get isGuest() {
    return read(UserAuthInfo).isNotLogin;
  }

  private readonly later = (run: () => unknown, seconds = 0.05) => this.time.after(seconds * 1000, () => void run());

  /**
   * A guest on the login page isn't logged in behind their back: the stored login only gets marked
   * as waiting. Any other guest resumes it, and a user asks for their own data anew.
   */
  private catchUp() {
    if (!this.isLaunched) return;
    this.isStoredLoginWaiting = this.isGuest && this.loginPage.mounted;
    if (this.isStoredLoginWaiting) return;
    const asked = this.isGuest ? HttpApi.resumeLogin() : HttpApi.getUserInfo({ mounted: true });
    // A failed answer is normal without a line; unhandled, the rejection would fail the test run.
    asked.catch(() => {});
  }

  private openLogin() {
    // Unmounts an earlier page before it is replaced, so at most one page is ever mounted.
    this.leaveLogin();
    this.loginPage = { mounted: true, isBusy: false };
    giveWay();
    this.isStoredLoginWaiting = this.isGuest;
  }

  private leaveLogin() {
    if (!this.loginPage.mounted) return;
    this.loginPage.mounted = false;
    if (this.isStoredLoginWaiting) this.later(() => this.catchUp(), 0.5);
  }

  private codeFor({ tel }: { tel: string }, scene: string): string {
    sendCode(this.world, `+86 ${tel}`, scene);
    // Has to be read at once, before another code is sent.
    return this.world.smsCodes.at(-1)!.code;
  }

  private async logIn(who: Person) {
    if (this.isGuest && this.isLaunched && !this.loginPage.mounted) this.openLogin();
    const page = this.loginPage;
    if (!page.mounted || page.isBusy) return;
    page.isBusy = true;
    const smsCode = this.codeFor(people[who], VerificationCodeType.verificationCodeLogin);
    const asked = HttpApi.smsCodeLogin(page, { areaCode: '86', phoneNumber: people[who].tel, smsCode });
    const isIn = await asked.then(
      () => true,
      () => false,
    );
    // The page may have been left during the wait. If it is still mounted, it is the current one,
    // since `openLogin` unmounts the old page first.
    if (isIn && page.mounted) this.leaveLogin();
    page.isBusy = false;
  }

  /** The app ends without a word, and begins anew with what the phone has stored. */
  private async start() {
    // Copied before `close`, which lets 25 seconds pass: what the ending app still writes doesn't
    // reach the next start.
    const stored = [...this.device.stored];
    await this.close();
    this.device = fakePlatform();
    for (const [key, value] of stored) this.device.stored.set(key, value);
    forgetMemory();
    read(UserAuthInfo).clear();
    // Read after `close`, which raises it. If the app is closed again before the answer, that
    // answer no longer launches it.
    const { run } = this;
    const launched = () => {
      if (run === this.run) this.isLaunched = true;
    };
    HttpApi.tokenLogin().then(launched, launched);
  }

  private async close() {
    // Cuts off the answers to earlier requests. The second raise below does the same for requests
    // made during the wait, which outlasts even two slow answers in a row (2 × 9 s).
    this.run++;
    this.isLaunched = false;
    this.isForeground = true;
    this.loginPage.mounted = false;
    void KtWsManager.dispose();
    await this.time.pass(25_000); // until nothing of the app is left
    void KtWsManager.dispose();
    this.run++;
  }

  private show(isForeground: boolean) {
    if (isForeground === this.isForeground) return;
    this.isForeground = isForeground;
    this.device.setResumed(isForeground);
    if (!isForeground) return KtWsManager.dispose();
    KtWsManager.reconnect();
    this.catchUp();
  }

  private connect(isOnline: boolean) {
    if (isOnline === this.isOnline) return;
    this.isOnline = isOnline;
    // Going offline ends sockets that are connecting or open (state 0 or 1). HTTP needs nothing
    // here, as `send` looks at `isOnline` itself.
    if (isOnline) KtEvent.fire(new OnlineEvent());
    else for (const line of FakeSocket.all) if (line.readyState < 2) line.end();
  }

  /**
   * `live` awaits what a step returns, and time stands still meanwhile. A step that waits for an
   * answer must therefore not return its promise, or the course would hang; `start` may, since
   * `close` moves the time itself. `randomCourse` draws from these keys, so adding or reordering
   * steps changes the course of every seed.
   */
  static readonly steps: Record<string, (phone: Phone) => unknown> = {
    'no line': (phone) => phone.connect(false),
    line: (phone) => phone.connect(true),
    'silent hall': (phone) => controls.silenceHall(phone.world, true),
    hall: (phone) => controls.silenceHall(phone.world, false),
    slow: (phone) => {
      phone.delay = 9;
    },
    quick: (phone) => {
      phone.delay = 0.05;
    },
    'login page': (phone) => phone.isGuest && phone.isLaunched && !phone.loginPage.mounted && phone.openLogin(),
    'login A': (phone) => void phone.logIn('A'),
    'login B': (phone) => void phone.logIn('B'),
    back: (phone) => phone.leaveLogin(),
    'log out': (phone) => {
      if (phone.isGuest || phone.loginPage.mounted) return;
      void logOut();
      phone.openLogin();
    },
    'give up': (phone) => {
      const user = phone.world.users.find(({ user_id }) => user_id === read(UserAuthInfo).uid);
      if (!user || phone.loginPage.mounted) return;
      HttpApi.removeAccount(phone.codeFor(user, VerificationCodeType.cancelAccount)).then(
        (wasThere) => wasThere && phone.openLogin(),
        () => {},
      );
    },
    'other device': (phone) => {
      // A's account may be gone after "give up"; then there is nobody to sign in.
      if (phone.world.users.some(({ tel }) => tel === people.A.tel))
        controls.signIn(phone.world, people.A.tel, 'other');
    },
    expired: (phone) => {
      if (phone.world.users.some(({ tel }) => tel === people.A.tel)) controls.expireLogin(phone.world, people.A.tel);
    },
    background: (phone) => phone.show(false),
    foreground: (phone) => phone.show(true),
    start: (phone) => phone.start(),
  };

  /** Takes the steps, each with the seconds that pass after it, and answers who is logged in after a calm minute. */
  async live(course: string) {
    try {
      // Whatever the course did, the phone ends online, quick and in the foreground, with the hall
      // talking. Leaving the login page comes last, because a stored login waits for that.
      for (const step of `${course}, line, hall, quick, foreground, back 60`.split(', ')) {
        // "login A 3" gives the name "login A" and 3 seconds; "no line" has no number and takes 0.
        const [, name, seconds] = /^(.*?)(?: (\d+))?$/.exec(step)!;
        await Phone.steps[name](this);
        await this.time.pass(Number(seconds ?? 0) * 1000);
      }
      // The `await` matters: without it the app would be closed while `whoIsIn` is still reading.
      return await this.whoIsIn();
    } finally {
      await this.close();
      for (const subscription of this.subscriptions) subscription.cancel();
      this.time.end();
    }
  }

  private async whoIsIn() {
    // Drops the word and colon in front of the stored JSON, so `word:10001` gives 10001; a missing
    // key gives null.
    const stored = (key: string) => JSON.parse(this.device.stored.get(key)?.replace(/^\w+:/, '') ?? 'null');
    // An ended or unknown session gives a text instead of null, so a leftover token can't pass for
    // being logged out.
    const holderOf = (token: string | null) => {
      const session = sessionOf(this.world, token);
      return token === null ? null : session && !session.end ? session.userId : 'an ended login';
    };
    const { uid, token } = read(UserAuthInfo);
    const headers = await identityHeaders();
    return {
      app: uid,
      'its token': holderOf(token),
      store: stored('user_id'),
      'stored token': holderOf(stored('token')),
      http: holderOf(headers['user-token'] ?? null),
      hall: controls.hall(this.world).userIds.join() || null,
      mine: this.isGuest ? null : read(UserInfoProvider).userId,
    };
  }
}

/**
 * Has the same keys as the answer of `whoIsIn`. The hall joins its users into a string, so 10001
 * becomes "10001" there, and two users at once could never match; null stays null.
 */
const everywhere = (uid: number | null) => ({
  ...{ app: uid, 'its token': uid, store: uid, 'stored token': uid, http: uid },
  ...{ hall: uid && String(uid), mine: uid },
});

// In the first course A's login is stored and the app restarts without a line; once the line is
// back, the phone has to be A again in all seven places.
test.each<[string, Person | null]>([
  ['login A 3, no line, start 1, line', 'A'],
  ['login A 3, no line, start 1, slow, line 2, login B', 'A'],
  ['login A 3, no line, start 1, slow, line 2, login page 10, login B 10', null],
  ['login A 3, no line, start 1, slow, line 1, login A 1, quick 20', 'A'],
  ['login A 3, expired, start', null],
  ['slow, login A 10, start', null],
  ['login A 3, slow, give up 1, log out 1, quick, login B 20', 'B'],
])('after "%s" everything agrees on %s', async (course, who) => {
  expect(await new Phone().live(course)).toEqual(everywhere(who && people[who].uid));
});

test('whatever happens to a phone, everything agrees on one user, or on nobody', async () => {
  for (let seed = 1; seed <= 200; seed++) {
    const course = randomCourse(seed);
    const found = await new Phone().live(course);
    // Nobody says who should be logged in, only that the other places agree with the app. The
    // message holds the course, which can be replayed as a row of the fixed ones above.
    expect(found, `seed ${seed}: ${course}`).toEqual(everywhere(found.app));
  }
});

function randomCourse(seed: number): string {
  const random = seededRandom(seed);
  const oneOf = <T>(all: T[]) => all[Math.floor(random() * all.length)];
  const begin = oneOf(['login B 3', 'login A 3, no line, start 1', 'login B 3, no line, start 1, slow, line 2']);
  const steps = Object.keys(Phone.steps);
  // The length is cut to a whole number, so 3 to 9 random steps follow the beginning. The order of
  // the draws decides what a seed means.
  return [
    begin,
    ...Array.from({ length: 3 + random() * 7 }, () => `${oneOf(steps)} ${oneOf([0, 1, 3, 6, 10, 16])}`),
  ].join(', ');
}
