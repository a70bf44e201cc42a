/** Draws the table's skeletal effects into public/assets/images/gameGd/spine. Words given choose among them by name. */
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { findChromium } from '../../scripts/install.mjs';
import { effects } from './effects.mjs';
import { definitions } from './parts.mjs';
import { skeleton } from './rig.mjs';

const here = (path) => new URL(path, import.meta.url);
/**
 * The slash at the end matters: without it, `new URL(name, folder)` would put the files beside the
 * folder instead of in it.
 */
const folder = here('../../public/assets/images/gameGd/spine/');
const font = here(
  '../../node_modules/@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2',
);
const style = `<style>
  @font-face { font-family: Brush; src: url(data:font/woff2;base64,${await readFile(font, 'base64')}) }
  body { margin: 0 } svg { display: block; font-family: Brush }
</style>`;

export async function drawEffects(words) {
  await mkdir(folder, { recursive: true });
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage();
  await page.setContent(`${style}<p style="font-family: Brush">炸</p>`);
  // The one character in the page makes the browser load the brush font. It is waited for once,
  // here, because all the sheets drawn in the loop use the same page and font.
  await page.evaluate(() => document.fonts.ready);
  const wanted = Object.entries(effects).filter(([name]) => words.every((word) => name.includes(word)));
  for (const [name, { parts, layers }] of wanted) {
    const { width, height, places } = pack(parts);
    // The view box puts (0, 0) in the middle of each picture, as the parts are drawn, while the
    // place gives its size on the sheet, already scaled and rounded up.
    const pictures = Object.entries(parts).map(([part, { width: w, height: h, content }]) => {
      const [x, y, across, down] = places[part];
      return `<svg x="${x}" y="${y}" width="${across}" height="${down}" viewBox="${-w / 2} ${-h / 2} ${w} ${h}">${content}</svg>`;
    });
    await page.setViewportSize({ width, height });
    await page.evaluate(
      (content) => {
        document.body.innerHTML = content;
      },
      `<svg width="${width}" height="${height}"><defs>${definitions}</defs>${pictures.join('')}</svg>`,
    );
    const drawn = await page.screenshot({ omitBackground: true });
    await writeFile(
      new URL(`${name}.png`, folder),
      await sharp(drawn).png({ compressionLevel: 9, effort: 10 }).toBuffer(),
    );
    // A place turns into text as its four numbers with commas, so [0, 0, 128, 128] becomes
    // `bounds:0,0,128,128`.
    const regions = Object.entries(places).map(([part, place]) => `${part}\nbounds:${place}\n`);
    await writeFile(
      new URL(`${name}.atlas`, folder),
      `${name}.png\nsize:${width},${height}\nfilter:Linear,Linear\n${regions.join('')}`,
    );
    await writeFile(new URL(`${name}.json`, folder), JSON.stringify(skeleton(parts, layers)));
  }
  await browser.close();
  console.log(`${wanted.length} effects drawn`);
}

/** Rows of pictures, the tallest first, with a gap so that none bleeds into its neighbour. */
function pack(parts) {
  const gap = 4;
  const sizes = Object.entries(parts).map(([name, { width, height, scale = 1 }]) => [
    name,
    Math.ceil(width * scale),
    Math.ceil(height * scale),
  ]);
  // The widest picture always fits into a row, even when it is broader than 512.
  const limit = Math.max(512, ...sizes.map(([, width]) => width + gap));
  const places = {};
  let [x, y, row, widest] = [0, 0, 0, 0];
  // For the card alarm, the ring (256) stands at 0,0 and the glow (128) at 260,0. The flash would
  // reach 392 + 128 = 520, beyond 512, so it opens a second row at 0,260, and the beacon follows
  // at 132,260. The sheet becomes 392 by 392.
  for (const [name, width, height] of sizes.sort((a, b) => b[2] - a[2])) {
    if (x + width > limit) [x, y, row] = [0, y + row, 0];
    places[name] = [x, y, width, height];
    x += width + gap;
    row = Math.max(row, height + gap);
    widest = Math.max(widest, x);
  }
  return { width: widest, height: y + row, places };
}

// True only when this module is run directly; when art/draw.mjs imports it, that script makes the
// call.
if (process.argv[1] === import.meta.filename) await drawEffects(process.argv.slice(2));
