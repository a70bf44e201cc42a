// npm run look: keeps a picture of every page, as its users see it, in test-results/look, several to a sheet, and lists
// what is hard to tap or to read. npm run look -- judge 320x568 1.3 en: only the pages with that text in their path, on a
// small phone with large text, in English.
import { mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { installChromium, installPackages, run } from './install.mjs';

const values = process.argv.slice(2);
const take = (pattern, usual) => {
  const place = values.findIndex((value) => pattern.test(value));
  return place < 0 ? usual : values.splice(place, 1)[0];
};
const size = take(/^\d+x\d+$/, '360x800');
const text = take(/^\d(\.\d+)?$/, '1');
const language = take(/^(en|zh|zh_rhant)$/, 'zh');
installPackages();
installChromium();

const folder = join('test-results/look', [size, text, language].join('-'));
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
Object.assign(process.env, { LOOK: folder, SIZE: size, TEXT: text, LANGUAGE: language });
run('npx', 'playwright', 'test', '--config', 'journeys/look/config.ts', ...(values[0] ? ['-g', values[0]] : []));

const pages = readdirSync(folder).sort();
for (const page of pages.filter((name) => name.endsWith('.txt'))) {
  const found = readFileSync(join(folder, page), 'utf8');
  if (found) console.log(`\n${page.slice(0, -4)}\n${found}`);
}

const [width, height] = size.split('x').map(Number);
const pictures = pages.filter((name) => name.endsWith('.png'));
const across = 6;
const perSheet = across * 2;
for (let first = 0; first < pictures.length; first += perSheet) {
  const names = pictures.slice(first, first + perSheet);
  const sheet = join(folder, `sheet-${String(first / perSheet + 1).padStart(2, '0')}.png`);
  const places = names.map((name, i) => ({
    input: join(folder, name),
    left: (i % across) * (width + 8),
    top: Math.floor(i / across) * (height + 8),
  }));
  const room = { width: across * (width + 8), height: 2 * (height + 8), channels: 3, background: '#888' };
  await sharp({ create: room }).composite(places).png().toFile(sheet);
  console.log(sheet, names.map((name) => name.slice(0, -4)).join(' '));
}
