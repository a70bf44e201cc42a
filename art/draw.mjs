/**
 * Draws the app's pictures into public/assets/images. `npm run art -- poker` draws only those with "poker" in their path.
 * `npm run art -- effects` draws only the table's skeletal effects, `sounds` makes only the sounds, and `figures` only the
 * font of the score boards; a further word chooses among them by name.
 */
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { findChromium } from '../scripts/install.mjs';
import { drawEffects } from './effects/draw.mjs';
import { cutFigures } from './figures.mjs';
import { makeSounds } from './sounds/make.mjs';

const here = (path) => new URL(path, import.meta.url);
/**
 * Every entry of the folder is imported as a module, so one that cannot be imported stops the run.
 * The default exports are merged into one table from path to picture, and where two modules name
 * the same path, the later one wins.
 */
const modules = await Promise.all((await readdir(here('pictures/'))).map((file) => import(here(`pictures/${file}`))));
const pictures = Object.entries(Object.assign({}, ...modules.map((module) => module.default)));
/**
 * A path must contain all the words; without words every picture is wanted.
 */
const wanted = pictures.filter(([path]) => process.argv.slice(2).every((word) => path.includes(word)));

const archivo = await readFile(
  here('../node_modules/@fontsource-variable/archivo/files/archivo-latin-standard-normal.woff2'),
  'base64',
);
const style = `<style>
  @font-face { font-family: Archivo; font-weight: 100 900; font-stretch: 62% 125%;
    src: url(data:font/woff2;base64,${archivo}) }
  body { margin: 0 } svg { display: block; font-family: Archivo, 'Noto Sans CJK SC' }
</style>`;

const browser = await chromium.launch({ executablePath: findChromium() });
/**
 * The six pages share this one iterator: each takes the next picture as soon as it is free, so no
 * entry is drawn twice. With the array itself in its place, each page would draw the whole list.
 */
const queue = wanted.values();
await Promise.all(Array.from({ length: 6 }, drawNext));
await browser.close();
console.log(`${wanted.length} pictures drawn`);

/**
 * The words that filtered the paths above are read again here as a kind and its names, so a word
 * such as "poker" runs none of the three.
 */
const [kind, ...names] = process.argv.slice(2);
if (!kind || kind === 'effects') await drawEffects(names);
if (!kind || kind === 'sounds') makeSounds(names);
if (!kind || kind === 'figures') await cutFigures();

async function drawNext() {
  const page = await browser.newPage();
  // The parser puts the style into the head, so it outlives the body that each picture replaces.
  await page.setContent(`${style}<div style="font-family: Archivo">.</div><main></main>`);
  for (const [path, { pixels, svg, colors, atlas }] of queue) {
    await page.setViewportSize({ width: pixels[0], height: pixels[1] });
    await page.evaluate(async (content) => {
      document.body.innerHTML = content;
      // New content can call for a font that is not loaded yet, and a screenshot taken before that
      // would show fallback letters.
      await document.fonts.ready;
    }, svg);
    const drawn = sharp(await page.screenshot({ omitBackground: true }));
    const file = here(`../public/assets/images/${path}`);
    await mkdir(new URL('.', file), { recursive: true });
    await writeFile(file, await encode(drawn, path, colors).toBuffer());
    if (atlas) await writeFile(here(`../public/assets/images/${path.replace('.png', '.atlas')}`), atlas);
  }
}

function encode(image, path, colors) {
  // JPEG has no transparency, so the alpha channel is flattened away before encoding.
  if (!path.endsWith('.png')) return image.flatten().jpeg({ quality: 86, mozjpeg: true });
  return image.png(colors ? { palette: true, colors, effort: 10 } : { compressionLevel: 9, effort: 10 });
}
