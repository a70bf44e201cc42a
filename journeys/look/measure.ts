/*
 * Measures a page as it stands on the screen, once for fingers and once for eyes. Both functions
 * ask the browser what lies at a point, so whatever is covered or outside the window is passed
 * over. For contrast the texts are collected first, then the page is photographed with its letters
 * made transparent, and each text's color is compared with the average of the pixels in its box.
 */
import type { Page } from '@playwright/test';
import sharp from 'sharp';

/** What can be tapped and takes a finger of less than 40 pixels, measured by what each point of the screen belongs to. */
export const smallTargets = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const targets =
      'button, [role=button], [role=tab], [role=radio], [role=checkbox], [role=switch], a, label, input, textarea';
    const found: string[] = [];
    const edge = document.querySelector<HTMLElement>('[class*=_edge_]');
    if (edge) edge.style.pointerEvents = 'none'; // taps go through it
    for (const target of document.querySelectorAll(targets)) {
      if (target.closest('[inert]') || target.matches(':disabled')) continue;
      const { left, top, width, height } = target.getBoundingClientRect();
      const [x, y] = [left + width / 2, top + height / 2];
      // An icon inside a button counts as the button, while something lying over it does not.
      // Outside the window there is no element, which counts as a miss.
      const isHit = (dx: number, dy: number) => document.elementFromPoint(x + dx, y + dy)?.closest(targets) === target;
      if (!isHit(0, 0)) continue;
      // Walks from the middle one pixel at a time, at most 24 each way. A button 30 wide gives 14
      // + 15 + 1 = 30; a large one stops at 49, which is more than the limit asks.
      const reach = (dx: number, dy: number) => {
        let steps = 0;
        while (steps < 24 && isHit(dx * (steps + 1), dy * (steps + 1))) steps++;
        return steps;
      };
      const [across, down] = [reach(-1, 0) + reach(1, 0) + 1, reach(0, -1) + reach(0, 1) + 1];
      if (Math.min(across, down) < 39)
        found.push(
          `target ${across} x ${down} "${(target.getAttribute('aria-label') ?? target.textContent)?.slice(0, 20)}"`,
        );
    }
    return found;
  });

/** Texts whose contrast with what lies behind them is below 4.5, or 3 for large ones. */
export async function weakTexts(page: Page): Promise<string[]> {
  const texts = await page.evaluate(() => {
    const found: { text: string; color: string; opacity: number; size: number; box: number[] }[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      const element = node.parentElement!;
      const range = document.createRange();
      // The box of the words themselves, as their element can be much larger.
      range.selectNodeContents(node);
      const { left, top, right, bottom } = range.getBoundingClientRect();
      const isSeen = document.elementFromPoint((left + right) / 2, (top + bottom) / 2);
      if (!node.textContent?.trim() || !isSeen || element.closest('[inert]')) continue;
      // Passes over a text that something unrelated covers. Either may contain the other, because
      // an element that takes no touches yields the one behind it.
      if (!element.contains(isSeen) && !isSeen.contains(element)) continue;
      const { color, fontSize } = getComputedStyle(element);
      // Opacity multiplies on the way up: 0.5 within 0.8 leaves 0.4.
      let opacity = 1;
      for (let one: Element | null = element; one; one = one.parentElement)
        opacity *= Number(getComputedStyle(one).opacity);
      const box = [Math.max(0, left), Math.max(0, top), Math.min(innerWidth, right), Math.min(innerHeight, bottom)];
      if (box[2] - box[0] < 2 || box[3] - box[1] < 2) continue;
      found.push({
        text: node.textContent.trim().slice(0, 20),
        color,
        opacity,
        size: Number.parseFloat(fontSize),
        box,
      });
    }
    return found;
  });
  // The same without its words shows what lies behind them.
  const style = await page.addStyleTag({
    content:
      '* { color: transparent !important; -webkit-text-fill-color: transparent !important; text-shadow: none !important; transition: none !important }',
  });
  // Taken while the letters are transparent. Without alpha each pixel has three bytes, which
  // `averageOf` counts on, and the boxes fit only if one pixel of the picture is one CSS pixel.
  const ground = sharp(await page.screenshot()).removeAlpha();
  await style.evaluate((element) => (element as Element).remove());
  const { data, info } = await ground.raw().toBuffer({ resolveWithObject: true });
  const lines: string[] = [];
  for (const { text, color, opacity, size, box } of texts) {
    const behind = averageOf(data, info.width, box);
    // `rgb(…)` gives three numbers and alpha becomes 1; `rgba(…)` brings its own as the fourth.
    const [r, g, b, alpha = 1] = color.match(/[\d.]+/g)!.map(Number);
    const share = alpha * opacity;
    // What the eye gets: black with a share of 0.6 on white becomes 255 × 0.4 = 102, which has a
    // contrast of about 5.7 and passes.
    const seen = [r, g, b].map((value, i) => value * share + behind[i] * (1 - share));
    const contrast = contrastOf(seen, behind);
    if (contrast < (size >= 24 ? 3 : 4.5)) lines.push(`contrast ${contrast.toFixed(1)} "${text}" ${color}`);
  }
  return lines;
}

function averageOf(data: Buffer, width: number, [left, top, right, bottom]: number[]): number[] {
  const sum = [0, 0, 0];
  let count = 0;
  for (let y = Math.floor(top); y < Math.floor(bottom); y++)
    for (let x = Math.floor(left); x < Math.floor(right); x++, count++)
      for (let i = 0; i < 3; i++) sum[i] += data[(y * width + x) * 3 + i];
  // A box without a whole pixel gives zeros instead of a division by zero.
  return sum.map((value) => value / Math.max(1, count));
}

/**
 * The contrast ratio of WCAG, from 1 for equal colors to 21 for black on white. Sorting by
 * luminance makes the order of the two colors irrelevant.
 */
function contrastOf(...colors: number[][]): number {
  const [dark, light] = colors
    .map((color) => {
      const [r, g, b] = color.map((value) => (value <= 10.3 ? value / 3294 : ((value / 255 + 0.055) / 1.055) ** 2.4));
      return 0.2126 * r + 0.7152 * g + 0.0722 * b;
    })
    .sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}
