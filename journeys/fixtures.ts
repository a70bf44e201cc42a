import { randomUUID } from 'node:crypto';
import { test as base, type Page } from '@playwright/test';
import { type Control, control } from '../dev/control.ts';

export { expect } from '@playwright/test';

type Message = { back: undefined; resumed: boolean; network: boolean; keyboard: number };

/** A phone with the app on it. Several phones of one journey share its world; each has a memory of its own. */
export class Phone {
  constructor(
    readonly page: Page,
    private readonly world: string,
    private readonly name = 'a',
  ) {}

  /** Opens the app, for somebody who has used it before unless `isNew`. */
  async start({ isNew = false } = {}): Promise<void> {
    if (!isNew) {
      const consent = `${this.name}:android_privacy_accept_state`;
      await this.page.addInitScript((key) => localStorage.setItem(key, 'flag:true'), consent);
    }
    await this.page.goto(`/?world=${this.world}&phone=${this.name}`);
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
