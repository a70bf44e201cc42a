import { randomUUID } from 'node:crypto';
import { test as base, type Page } from '@playwright/test';
import { type Control, control, signedInMemory } from '../dev/control.ts';

export { expect } from '@playwright/test';

type Message = { back: undefined; resumed: boolean; network: boolean; keyboard: number; logOut: undefined };

/** A phone with the app on it. Several phones of one journey share its world; each has a memory of its own. */
export class Phone {
  constructor(
    readonly page: Page,
    private readonly world: string,
    private readonly name = 'a',
  ) {}

  /** Opens the app, for somebody who has used it before unless `isNew`. Card tables can run faster than life. */
  async start({ isNew = false, speed = 1 } = {}): Promise<void> {
    if (!isNew) await this.remember({ android_privacy_accept_state: 'flag:true' });
    await this.page.goto(`/?world=${this.world}&phone=${this.name}&speed=${speed}`);
  }

  /** The same with the user of that phone number signed in. */
  async startAs(tel: string, control: Control, { speed = 1 } = {}): Promise<void> {
    await this.remember(await signedInMemory(control, tel, this.name));
    await this.start({ speed });
  }

  /** Puts values into the phone's store before the app first asks for them. */
  private async remember(values: Record<string, string>): Promise<void> {
    const entries = Object.entries(values).map(([key, value]) => [`${this.name}:${key}`, value]);
    await this.page.addInitScript((entries) => {
      for (const [key, value] of entries) if (localStorage.getItem(key) === null) localStorage.setItem(key, value);
    }, entries);
  }

  /** What happens to a phone outside the app: its back key, its network, the way to the background. */
  async tell<K extends keyof Message>(phone: K, ...[value]: Message[K] extends undefined ? [] : [Message[K]]) {
    await this.page.evaluate((message) => window.postMessage(message), { phone, value });
  }

  /** Somebody else's phone. */
  async another(name: string): Promise<Phone> {
    return new Phone(await this.page.context().newPage(), this.world, name);
  }
}

/** Each journey has a fresh world, and may do to it what it likes. */
export const test = base.extend<{ world: string; control: Control; phone: Phone }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names out of the braces
  world: ({}, use) => use(randomUUID()),
  control: ({ baseURL, world }, use) => use(control(new URL(baseURL!).origin, world)),
  phone: ({ page, world }, use) => use(new Phone(page, world)),
});
