import type { Page } from '@playwright/test';
import type { Container, Sprite, Text } from 'pixi.js';
import { expect } from './fixtures.ts';

declare const __PIXI_STAGE__: Container;

/** Something drawn on the table: words, or the file name of a picture, and where on the screen its middle lies. */
type Drawn = { what: string; x: number; y: number };

/** The card table as a player sees it. It is one canvas, so its words and pictures are read from the scene. */
export class TableView {
  constructor(private readonly page: Page) {}

  /** Opens the table of a match, as the page beside the phone does. */
  async open(matchId = 6001): Promise<void> {
    await expect(this.page.locator('[data-path="/main"]')).toBeVisible();
    await this.page.evaluate((extra) => window.postMessage({ phone: 'open', path: '/game-view-gd', extra }), matchId);
    await expect(this.page.locator('canvas')).toBeVisible();
  }

  /** Everything that is seen, from the back to the front. */
  all(): Promise<Drawn[]> {
    return this.page.evaluate(() => {
      const canvas = document.querySelector('canvas');
      if (!canvas) return [];
      const box = canvas.getBoundingClientRect();
      const isTurned = box.width !== canvas.clientWidth;
      const scale = canvas.clientWidth / 2400;
      const drawn: Drawn[] = [];
      const visit = (part: Container) => {
        if (!part.visible || part.alpha === 0) return;
        const words = (part as Text).text;
        const picture = (part as Sprite).texture?.label?.match(/([^/]+)\.\w+$/)?.[1];
        const what = typeof words === 'string' ? words : picture;
        if (what) {
          const { x, y, width, height } = part.getBounds();
          const [right, down] = [(x + width / 2) * scale, (y + height / 2) * scale];
          drawn.push(
            isTurned
              ? { what, x: Math.round(box.right - down), y: Math.round(box.top + right) }
              : { what, x: Math.round(box.left + right), y: Math.round(box.top + down) },
          );
        }
        part.children.forEach(visit);
      };
      visit(__PIXI_STAGE__);
      return drawn;
    });
  }

  async shows(...wanted: string[]): Promise<void> {
    await expect.poll(async () => (await this.all()).map(({ what }) => what)).toEqual(expect.arrayContaining(wanted));
  }

  async hides(...unwanted: string[]): Promise<void> {
    await expect.poll(async () => (await this.all()).filter(({ what }) => unwanted.includes(what))).toEqual([]);
  }

  /** Taps the topmost thing that reads or is called so. */
  async tap(what: string): Promise<void> {
    await this.shows(what);
    const { x, y } = (await this.all()).findLast((one) => one.what === what)!;
    await this.page.touchscreen.tap(x, y);
  }
}
