import type { Locator, Page } from '@playwright/test';
import type { Container, Sprite, Text } from 'pixi.js';
import type { Control } from '../dev/control.ts';
import { formatCards, parseCards } from '../src/cards/index.ts';
import { Decoder } from '../src/net/frame.ts';
import { expect, type Phone, practice } from './fixtures.ts';

declare const __PIXI_STAGE__: Container;

/**
 * Something drawn on the table: words, or the file name of a picture, and where on the screen its middle lies. A card of
 * the hand has its value and whether it is selected, and lies where a finger reaches it.
 */
type Drawn = { what: string; x: number; y: number; card?: number; isSelected?: boolean };

/** What a card of the hand has beside its pictures. */
type HandCard = { card?: { value: number }; maskSpriteCom: Sprite };

/** The card table as a player sees it. It is one canvas, so its words and pictures are read from the scene. */
export class TableView {
  private readonly page: Page;

  constructor(private readonly phone: Phone) {
    this.page = phone.page;
  }

  /** Opens the table of a match, as the page beside the phone does. */
  async open(matchId = practice): Promise<void> {
    await this.phone.open('/game-view-gd', matchId);
    await expect(this.page.locator('canvas')).toBeVisible();
  }

  /** What happens ends the line to the table. Waits until the next one has told how the table stands. */
  async outlives(happen: () => Promise<unknown>): Promise<void> {
    const [joinTableFail, tableInfo] = [4098, 4099];
    const isBack = new Promise<void>((resolve) => {
      this.page.on('websocket', (line) =>
        line.on('framereceived', ({ payload }) => {
          if (!line.url().endsWith('/game')) return;
          const [, message] = Decoder.gameDecode(new Uint8Array(payload as Buffer));
          if (message === joinTableFail || message === tableInfo) resolve();
        }),
      );
    });
    await happen();
    await isBack;
    await this.page.evaluate(() => new Promise(requestAnimationFrame));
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
      const place = (x: number, y: number) =>
        isTurned
          ? { x: Math.round(box.right - y * scale), y: Math.round(box.top + x * scale) }
          : { x: Math.round(box.left + x * scale), y: Math.round(box.top + y * scale) };
      const visit = (part: Container) => {
        if (!part.visible || part.alpha === 0) return;
        const { card, maskSpriteCom } = part as unknown as HandCard;
        if (card) {
          const { x, y } = part.toGlobal({ x: 40, y: 25 });
          drawn.push({ what: 'card', card: card.value, isSelected: maskSpriteCom.visible, ...place(x, y) });
        }
        const words = (part as Text).text;
        const picture = (part as Sprite).texture?.label?.match(/([^/]+)\.\w+$/)?.[1];
        const what = typeof words === 'string' ? words : picture;
        if (what) {
          const { x, y, width, height } = part.getBounds();
          if (width) drawn.push({ what, ...place(x + width / 2, y + height / 2) }); // else its letters are on their way
        }
        part.sortChildren(); // else this waits for the next picture
        part.children.forEach(visit);
      };
      visit(__PIXI_STAGE__);
      return drawn;
    });
  }

  /** The skeletal effects that are to be seen, by name. */
  effects(): Promise<string[]> {
    return this.page.evaluate(() => {
      const find = (part: Container): string[] =>
        part.visible
          ? [...(part.label?.startsWith('effect ') ? [part.label.slice(7)] : []), ...part.children.flatMap(find)]
          : [];
      return find(__PIXI_STAGE__);
    });
  }

  async shows(...wanted: string[]): Promise<void> {
    await expect.poll(async () => (await this.all()).map(({ what }) => what)).toEqual(expect.arrayContaining(wanted));
  }

  /** Notes down all words from now on, as some stand there for two seconds only. Waits for those that it is then asked for. */
  async noteWords(): Promise<(...wanted: string[]) => Promise<void>> {
    const noted = await this.page.evaluateHandle(() => {
      const words = new Set<string>();
      const note = (part: Container) => {
        if (!part.visible) return;
        if ('text' in part) words.add(String(part.text));
        part.children.forEach(note);
      };
      setInterval(() => note(__PIXI_STAGE__), 100);
      return words;
    });
    return (...wanted) =>
      expect.poll(() => noted.evaluate((words) => [...words])).toEqual(expect.arrayContaining(wanted));
  }

  async hides(...unwanted: string[]): Promise<void> {
    await expect.poll(async () => (await this.all()).filter(({ what }) => unwanted.includes(what))).toEqual([]);
  }

  /** What lies above the table is an ordinary part of the page: `panel('matchRank')`. */
  panel(name: string): Locator {
    return this.page.locator(`[data-panel="${name}Overlay"]`);
  }

  /** Taps the topmost thing that reads or is called so, once the page has come to rest. */
  async tap(what: string): Promise<void> {
    await this.shows(what);
    await (await this.page.locator('canvas').elementHandle())!.waitForElementState('stable');
    let target: Drawn | undefined;
    // By now a quick turn may be over: then its button comes again with the next one.
    await expect
      .poll(async () => {
        target = (await this.all()).findLast((one) => one.what === what);
        return target;
      })
      .toBeDefined();
    await this.page.touchscreen.tap(target!.x, target!.y);
  }

  /** How many cards a player holds. The table counts up to ten of them. */
  async countOf(name: string): Promise<number | undefined> {
    const words = (await this.all()).map(({ what }) => what);
    const seat = words.slice(words.lastIndexOf('Head_rim', words.indexOf(name)), words.indexOf(name));
    const count = seat.slice(seat.indexOf('card_back')).find((word) => /^\d+$/.test(word));
    return seat.includes('card_back') && count ? Number(count) : undefined;
  }

  // The hand

  /** The own cards as people write them, column by column. */
  async hand({ selected = false } = {}): Promise<string> {
    const cards = (await this.all()).filter(({ card, isSelected }) => card && (isSelected || !selected));
    return formatCards(cards.map(({ card }) => card!));
  }

  async tapCard(name: string): Promise<void> {
    const [{ x, y }] = await this.findCards([name]);
    await this.page.touchscreen.tap(x, y);
  }

  /** One finger over the hand, from card to card. */
  async swipe(...names: string[]): Promise<void> {
    const way = await this.findCards(names);
    for (const { x, y } of way) await this.phone.touch([x, y]);
    await this.phone.touch();
  }

  /** A card that is named twice is there twice. */
  private async findCards(names: string[]): Promise<Drawn[]> {
    const wanted = parseCards(names.join(' '));
    let found: Drawn[] = [];
    await expect
      .poll(async () => {
        const hand = (await this.all()).filter(({ card }) => card);
        found = wanted.flatMap((value) => {
          const index = hand.findIndex(({ card }) => (card! & 0xfff) === (value & 0xfff));
          return index < 0 ? [] : hand.splice(index, 1);
        });
        return formatCards(found.map(({ card }) => card!));
      })
      .toBe(formatCards(wanted));
    return found;
  }
}

/** The practice match's table, for the user who finds the first seat free. */
export async function openTable(phone: Phone, control: Control, options?: { speed: number }): Promise<TableView> {
  await phone.startAs('13800000001', control, options);
  const table = new TableView(phone);
  await table.open();
  await table.shows('sid_down');
  return table;
}

/** For how many frames the phone is woken within two seconds. */
export const countFrames = (page: Page) =>
  page.evaluate(async () => {
    const ask = window.requestAnimationFrame;
    let frames = 0;
    window.requestAnimationFrame = (run) => {
      frames++;
      return ask.call(window, run);
    };
    await new Promise((resolve) => setTimeout(resolve, 2000));
    window.requestAnimationFrame = ask;
    return frames;
  });

/** The phone takes away what the table draws with, and gives it back. */
export const loseGraphics = (page: Page) =>
  page.evaluate(async () => {
    const graphics = document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
    graphics.loseContext();
    await new Promise((resolve) => setTimeout(resolve, 100));
    graphics.restoreContext();
  });
