import { readFile } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import {
  test as base,
  expect as baseExpect,
  type CDPSession,
  type Locator,
  type Page,
  type Route,
} from '@playwright/test';
import { unkind } from '../dev/backend/world/manners.ts';
import { type Control, control, signedInMemory } from '../dev/control.ts';
import type { Language } from '../src/common/language.ts';
import type { Path } from '../src/navigation/routes.ts';
import { AndroidHost } from './android_host.ts';

/** The matches that are there in every journey's world. */
export * from '../dev/backend/match/seeded_ids.ts';

/** The launch alone takes four seconds by design, and on a busy machine a card table half a minute. */
export const expect = baseExpect.configure({ timeout: 60_000 });

type Message = {
  back: undefined;
  resumed: boolean;
  network: boolean;
  keyboard: number;
  /** How large its user wants texts; 1 is usual. */
  text: number;
  /** Whether pictures may be kept in the album. */
  album: boolean;
  /** Whether WeChat is installed, and how it answers. */
  weChat: 'missing' | 'accepts' | 'refuses' | 'fails';
  /** Whether there is room for a new package. */
  disk: boolean;
  language: Language;
  logOut: undefined;
  /** The text of a code that is held in front of the camera. */
  sees: string;
};

/** In pixels from the left and the top of the screen. */
type Point = [x: number, y: number];

/** A phone with the app on it. Several phones of one journey share its world; each has a memory of its own. */
export class Phone {
  private devtools?: Promise<CDPSession>;
  private isTouched = false;

  constructor(
    readonly page: Page,
    private readonly world: string,
    protected readonly name = 'a',
  ) {}

  /** Opens the app, for somebody who has used it before unless `isNew`. Card tables can run faster than life. */
  async start({ isNew = false, speed = 1, camera = 'granted', text = 1 } = {}): Promise<void> {
    if (!isNew) await this.remember({ android_privacy_accept_state: 'flag:true' });
    // People tap once all pages have come to rest. Playwright would scroll a page into view on its way, and so turn to
    // another tab.
    const moving = this.page.locator('[data-path]:is([class*=entering], [class*=leaving])').first();
    await this.page.addLocatorHandler(moving, async () => {});
    const rate = Number(process.env.SLOWED ?? 1);
    if (rate > 1) await (await this.getDevtools()).send('Emulation.setCPUThrottlingRate', { rate });
    await this.page.goto(`/?world=${this.world}&phone=${this.name}&speed=${speed}&camera=${camera}&text=${text}`);
  }

  /** The same with the user of that phone number signed in. */
  async startAs(tel: string, control: Control, options: Parameters<Phone['start']>[0] = {}): Promise<void> {
    await this.remember(await signedInMemory(control, tel, this.name));
    await this.start(options);
  }

  /** Puts values into the phone's store before the app first asks for them. What it forgets later stays forgotten. */
  protected async remember(values: Record<string, string>): Promise<void> {
    const entries = Object.entries(values).map(([key, value]) => [`${this.name}:${key}`, value]);
    await this.page.addInitScript((entries) => {
      const mark = `remembered ${entries}`;
      for (const [key, value] of localStorage.getItem(mark) ? [] : entries) localStorage.setItem(key, value);
      localStorage.setItem(mark, 'once');
    }, entries);
  }

  /** What the app keeps on the phone, by name. */
  async kept(): Promise<string[]> {
    return this.page.evaluate(() => Object.keys(localStorage));
  }

  /** What happens to a phone outside the app: its back key, its network, the way to the background. */
  async tell<K extends keyof Message>(phone: K, ...[value]: Message[K] extends undefined ? [] : [Message[K]]) {
    await this.page.evaluate(post, { phone, value });
  }

  /** Opens a page by its path, once the app has started, and tells it what its route names. */
  async open(path: Path, extra?: unknown): Promise<void> {
    await this.page.locator('[data-path="/main"]').waitFor({ state: 'attached' });
    await this.page.evaluate(post, { phone: 'open', path, extra });
  }

  // What people see and tap. A covered page stays in the document, so look for things where they can be reached.

  /** The page on top, once no dialog lies over it. */
  get top(): Locator {
    return this.page.locator('[data-path]:not([inert])');
  }

  /** That page has this path. */
  async isAt(path: Path): Promise<void> {
    await expect(this.top).toHaveAttribute('data-path', path);
  }

  /** The page of a path, also while it is covered. Of several it is the upper one. */
  at(path: Path): Locator {
    return this.page.locator(`[data-path="${path}"]`).last();
  }

  /** A button on top, or in the dialog there, by its whole name. With a path it has to be on that page. */
  button(name: string | RegExp, path?: Path): Locator {
    return this.onTop((path ? this.at(path) : this.page).getByRole('button', { name, exact: true }));
  }

  async tap(name: string | RegExp, path?: Path): Promise<void> {
    await this.button(name, path).tap();
  }

  /** What people type into, by its whole label. */
  field(label: string): Locator {
    return this.onTop(this.page.getByLabel(label, { exact: true }));
  }

  /** This can be read on the screen, once. */
  async shows(text: string | RegExp): Promise<void> {
    await expect(this.visible(text)).toHaveCount(1);
  }

  async hides(text: string | RegExp): Promise<void> {
    await expect(this.visible(text)).toHaveCount(0);
  }

  private visible(text: string | RegExp): Locator {
    return this.page.getByText(text).filter({ visible: true });
  }

  private onTop(found: Locator): Locator {
    return found.and(this.page.locator(':not([inert] *)'));
  }

  // What fingers and the camera do

  /** Reads a code with the scanner of the main page: one with this text, or one in a PNG. */
  async scan(code: string | Buffer): Promise<void> {
    const button = this.page.getByRole('button', { name: '扫描二维码' });
    await button.waitFor();
    if (typeof code === 'string') await this.tell('sees', code);
    else await this.page.evaluate(show, `data:image/png;base64,${code.toString('base64')}`);
    await button.tap();
  }

  /** The picture that comes into the album with a tap on that button. */
  async savedBy(button: string): Promise<Buffer> {
    const download = this.page.waitForEvent('download');
    await this.tap(button);
    return readFile(await (await download).path());
  }

  /** Picks a picture from the album, which that button opens. */
  async pick(button: string, picture: string): Promise<void> {
    const album = this.page.waitForEvent('filechooser');
    await this.tap(button);
    await (await album).setFiles(picture);
  }

  /** The next request of that name finds no line before then. */
  async hold(request: string, line: Promise<unknown>): Promise<void> {
    const wait = (route: Route) => line.then(() => route.continue());
    await this.page.route(`**/${request}`, wait, { times: 1 });
  }

  private getDevtools(): Promise<CDPSession> {
    this.devtools ??= this.page.context().newCDPSession(this.page);
    return this.devtools;
  }

  /** Where fingers are now: they come down or move there. Without a point they let go. */
  async touch(...points: Point[]): Promise<void> {
    const devtools = await this.getDevtools();
    const type = points.length === 0 ? 'touchEnd' : this.isTouched ? 'touchMove' : 'touchStart';
    this.isTouched = points.length > 0;
    await devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) });
  }

  /** A finger that comes down at one point, goes to another and stays there. */
  async draw([fromX, fromY]: Point, [toX, toY]: Point): Promise<void> {
    await this.touch([fromX, fromY]);
    for (let i = 1; i <= 12; i++) {
      await this.touch([fromX + ((toX - fromX) * i) / 12, fromY + ((toY - fromY) * i) / 12]);
      await this.page.waitForTimeout(16);
    }
  }

  /** The same, and it lets go. */
  async swipe(from: Point, to: Point): Promise<void> {
    await this.draw(from, to);
    await this.touch();
  }

  /** Somebody else's phone, in a window of its own: behind another tab each tap would take three seconds. */
  async another(name: string): Promise<Phone> {
    const window = await this.page.context().browser()!.newContext();
    return new (this.constructor as typeof Phone)(await window.newPage(), this.world, name);
  }
}

/** The same phone with the app inside the Android host, whose native half a stand-in plays. */
class AndroidPhone extends Phone {
  private readonly host = new AndroidHost(this.page);
  private installed?: Promise<void>;

  override async start(options?: Parameters<Phone['start']>[0]): Promise<void> {
    this.installed ??= this.host.install();
    await this.installed;
    await super.start(options);
  }

  protected override async remember(values: Record<string, string>): Promise<void> {
    for (const [key, value] of Object.entries(values)) {
      const place = key === 'token' ? `capacitor-storage_${key}` : key;
      if (!this.host.stored.has(place)) this.host.stored.set(place, value);
    }
  }

  override async kept(): Promise<string[]> {
    return [...this.host.stored.keys()];
  }

  override async tell<K extends keyof Message>(phone: K, ...[value]: Message[K] extends undefined ? [] : [Message[K]]) {
    const news: { [K in keyof Message]?: () => Promise<void> } = {
      back: () => this.host.tell('App', 'backButton', { canGoBack: false }),
      resumed: () => this.host.tell('App', 'appStateChange', { isActive: value }),
      network: () => this.host.connect(value as boolean),
    };
    await (news[phone]?.() ?? super.tell(phone, ...([value] as never)));
  }

  override async savedBy(button: string): Promise<Buffer> {
    const saved = () => this.host.calls.filter(({ methodName }) => methodName === 'savePicture');
    const { length } = saved();
    await this.tap(button);
    await expect.poll(() => saved().length).toBe(length + 1);
    return Buffer.from(saved().at(-1)!.options.data as string, 'base64');
  }

  override async pick(button: string, picture: string): Promise<void> {
    this.host.album = picture;
    await this.tap(button);
  }

  override async hold(request: string, line: Promise<unknown>): Promise<void> {
    this.host.held.set(request, line);
  }
}

/** Runs on the phone until the app has heard the message. A page that it opens then lies on top. */
const post = (message: object) =>
  new Promise<void>((resolve) => {
    addEventListener('message', () => resolve(), { once: true });
    window.postMessage(message);
  });

/** Runs on the phone: holds a picture in front of its camera. */
async function show(picture: string): Promise<void> {
  window.postMessage({ phone: 'sees', value: await (await fetch(picture)).blob() });
}

let passTime: Control['passTime'];

/** The clock of a journey's world stands still. It goes on until this has come: something to be seen, or that `control` tells. */
export async function until<T>(comes: () => Promise<T>): Promise<T> {
  let isWaiting = true;
  const goOn = async () => {
    for (let before = Date.now(); isWaiting; ) {
      await wait(50);
      const elapsed = Date.now() - before;
      before += elapsed;
      // A machine that stalls holds up the phones as well.
      await passTime(Math.min(elapsed, 100));
    }
  };
  const coming = comes().finally(() => {
    isWaiting = false;
  });
  const [came] = await Promise.all([coming, goOn()]);
  return came;
}

/** What is seen once nothing moves any more. */
export async function atRest<T>(see: () => Promise<T>): Promise<T> {
  for (let seen = await see(); ; ) {
    await wait(500);
    const before = seen;
    seen = await see();
    if (isDeepStrictEqual(seen, before)) return seen;
  }
}

type Options = {
  /** With `test.use({ isUnkind: true })` the platform of a file's journeys behaves as badly as a real one may. */
  isUnkind: boolean;
  isAndroid: boolean;
};

/** Each journey has a fresh world, always the same one, and may do to it what it likes. */
export const test = base.extend<Options & { world: string; control: Control; phone: Phone }>({
  isUnkind: [false, { option: true }],
  isAndroid: [false, { option: true }],
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names out of the braces
  world: ({}, use, { testId, repeatEachIndex, retry }) => use(`${testId}-${repeatEachIndex}-${retry}`),
  control: [
    async ({ baseURL, world, isUnkind }, use) => {
      const controls = control(new URL(baseURL!).origin, world);
      await controls.stopClock();
      if (isUnkind) await controls.setManners(unkind());
      passTime = controls.passTime;
      await use(controls);
    },
    { auto: true },
  ],
  async phone({ browser, page, world, isAndroid }, use) {
    await use(new (isAndroid ? AndroidPhone : Phone)(page, world));
    const others = browser.contexts().filter((window) => window !== page.context());
    await Promise.all(others.map((window) => window.close()));
  },
});
