/**
 * Draws what the development back end shows as the platform's content: covers, banners, posters, highlights and short
 * videos. Videos need ffmpeg. `node dev/content/draw.mjs poster` draws only what begins like that.
 */
import { execFileSync } from 'node:child_process';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import encodeQR from 'qr';
import sharp from 'sharp';
import { mark, radial, suits, text } from '../../art/kit.mjs';
import { color } from '../../art/palette.mjs';
import { findChromium } from '../../scripts/install.mjs';
import { pictures as backgrounds } from './backgrounds.mjs';
import { card, cup, fan } from './figures.mjs';
import { pictures as highlights } from './highlights.mjs';
import { pictures as posters } from './posters.mjs';
import { pictures as signs } from './signs.mjs';

/**
 * Paths start from the folder of this script, wherever it is run from.
 */
const here = (path) => join(import.meta.dirname, path);
/**
 * The step grows with the scale, so cards overlap alike at any size. At 1.05 they are 77.7 apart,
 * and six from 130 end at 518.5.
 */
const row = (names, x, y, { scale = 1, step = 74 } = {}) =>
  names.map((name, i) => card(name, x + i * step * scale, y, 0, scale)).join('');

/** The playing table from above, with a place for each of the four. */
const table = (x, y, size) => `<g transform="translate(${x} ${y}) scale(${size / 100})">
  <rect x="-70" y="-44" width="140" height="88" rx="30" fill="#3A2716"/><rect x="-64" y="-38" width="128" height="76" rx="25" fill="#1F6B4A"/>
  ${[
    [0, -60, color.otherSide],
    [0, 60, color.otherSide],
    [-88, 0, color.ownSide],
    [88, 0, color.ownSide],
  ]
    .map(
      ([cx, cy, fill]) =>
        `<circle cx="${cx}" cy="${cy}" r="11" fill="${fill}" stroke="${color.gold}" stroke-width="2"/>`,
    )
    .join('')}
  ${row(['H5', 'S5', 'D5'], -15, 0, { scale: 0.26, step: 60 })}</g>`;

/**
 * The width and height stand side by side in the first tag because the loop that saves the
 * pictures reads their size from there. The outlines of the suits have a weight of .1 as they are
 * scaled up: at a height of 360 that makes about 1.4 pixels.
 */
const scene = (width, height, [light, dark], content) => `
  <svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <defs>${radial('lamp', [0.5, 0.35, 0.8], [0, light], [1, dark])}
      <linearGradient id="gold" x2=".25" y2="1"><stop stop-color="${color.goldLight}"/><stop offset=".45" stop-color="${color.gold}"/><stop offset="1" stop-color="${color.goldDeep}"/></linearGradient></defs>
    <rect width="100%" height="100%" fill="url(#lamp)"/>
    <g fill="none" stroke="${color.gold}" stroke-width=".1" opacity=".25">
      <path d="${suits.spade}" transform="translate(${-height * 0.25} ${height * 0.25}) scale(${height / 26})"/>
      <path d="${suits.heart}" transform="translate(${width - height * 0.7} ${-height * 0.2}) scale(${height / 26})"/></g>
    ${content}</svg>`;

/** A code as WeChat gives one to whoever wants to be found there. */
const code = (link) => {
  // A grid of true and false, with a light border of two already in it. Each dark one becomes a
  // square of 1 by 1, and the viewBox stretches the grid to 480.
  const modules = encodeQR(link, 'raw', { ecc: 'quartile', border: 2 });
  const squares = modules.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 ${modules.length} ${modules.length}">
    <rect width="100%" height="100%" fill="#fff"/><path d="${squares.join('')}"/></svg>`;
};

/**
 * The grounds are pairs for scene: the light colour in the middle, then the dark one at the edge.
 */
const felt = ['#2B7A57', '#123626'];
const night = ['#2E4A66', '#101B27'];
const wine = ['#7A2E35', '#2A0F14'];
const wood = ['#7A5634', '#2B1C10'];
const slate = ['#4A5563', '#191D22'];

const cover = (ground, content) => scene(640, 360, ground, content);
/**
 * The keys become file names and are what the command line picks from. Where two spreads share a
 * key, the later one wins.
 */
const pictures = {
  service: code('https://service.pemvo.example/wechat'),
  ...posters,
  ...highlights,
  ...backgrounds,
  ...signs,
  'cover-1': cover(felt, fan(['S9', 'S10', 'SJ', 'SQ', 'SK'], 320, 200, { scale: 1.25 })),
  'cover-2': cover(night, cup(320, 185, 230)),
  'cover-3': cover(wood, table(320, 180, 210)),
  'cover-4': cover(wine, fan(['H8', 'S8', 'D8', 'C8'], 320, 200, { scale: 1.35, spread: 14 })),
  'cover-5': cover(slate, `${cup(180, 190, 170)}${fan(['HA', 'SA', 'DA'], 440, 205, { scale: 1.1, spread: 15 })}`),
  'cover-6': cover(felt, row(['D3', 'S3', 'H4', 'C4', 'D5', 'S5'], 130, 180, { scale: 1.05 })),
  'cover-7': cover(night, `${table(210, 185, 150)}${cup(480, 185, 170)}`),
  'cover-8': cover(wine, `${mark(250, 70, 220)}`),
  ...Object.fromEntries(
    [
      [felt, '一起掼蛋', '全国现场大赛 报名中', fan(['H10', 'HJ', 'HQ', 'HK', 'HA'], 770, 225, { scale: 1.25 })],
      [night, '在线选拔', '每晚八点 准时开赛', `${cup(790, 205, 240)}`],
      [wood, '赛馆赛区', '找到你身边的牌友', table(770, 200, 190)],
      [wine, '名局回顾', '最后一张红心配', fan(['S6', 'H6', 'C6', 'D6', 'H2'], 770, 225, { scale: 1.2 })],
      [slate, '新手入门', '十分钟学会掼蛋', row(['S3', 'S4', 'S5', 'S6', 'S7'], 620, 205, { scale: 1.05 })],
    ].map(([ground, title, line, content], i) => [
      `banner-${i + 1}`,
      scene(
        1000,
        400,
        ground,
        `${content}${text(title, 70, 195, 74, { anchor: 'start' })}${text(line, 72, 255, 30, { anchor: 'start', fill: color.gold, weight: 400 })}`,
      ),
    ]),
  ),
};

/** Each shows how a play is laid, card by card. */
const lessons = {
  straight: ['顺子', '五张连续的牌', felt, ['D3', 'S4', 'H5', 'C6', 'D7']],
  fullhouse: ['三带二', '三张相同，带一对', night, ['H9', 'S9', 'D9', 'C4', 'D4']],
  tube: ['三连对', '三个连续的对子', wood, ['D5', 'S5', 'H6', 'C6', 'D7', 'S7']],
  plate: ['钢板', '两个连续的三张', slate, ['D8', 'S8', 'H8', 'C9', 'D9', 'S9']],
  flush: ['同花顺', '同一花色的顺子，大过五张炸弹', felt, ['S9', 'S10', 'SJ', 'SQ', 'SK']],
  bomb: ['炸弹', '四张以上相同的牌', wine, ['HK', 'SK', 'DK', 'CK']],
  upright: ['竖着拍的一局', '最后三张', wood, ['HA', 'SA', 'DA']],
};
/**
 * 8 seconds at 15 a second make 120 frames. The longest lessons have six cards, the last of which
 * lies still from 4.8 seconds on, so there is time left to look.
 */
const seconds = 8;
const rate = 15;

const frame = ([title, line, ground, names], time, [width, height]) => {
  const cards = names.map((name, i) => {
    // From 0 to 1 within half a second; card i sets off at 0.8 + 0.7 * i. The third starts at 2.2
    // and is halfway at 2.45, where eased is already 0.875, as cards slow down towards their
    // place.
    const way = Math.min(1, Math.max(0, (time - 0.8 - i * 0.7) / 0.5));
    const eased = 1 - (1 - way) ** 3;
    const x = width / 2 + (i - (names.length - 1) / 2) * 84;
    const scale = 1 + 0.04 * Math.sin(time * 2 + i);
    // A card that hasn't set off is left out. Halfway, at a height of 360, it is still 31.5 below
    // its place and turned by 5 degrees; at the end both are 0.
    return way ? card(name, x, height * 0.46 + (1 - eased) * height * 0.7, (1 - eased) * 40, scale) : '';
  });
  return scene(
    width,
    height,
    ground,
    `${text(title, width / 2, height * 0.14, 34)}${cards.join('')}
     ${text(line, width / 2, height * 0.82, 20, { fill: color.gold, weight: 400 })}
     ${text(`${time.toFixed(1)} s`, width - 20, 30, 16, { anchor: 'end', fill: color.textSoft, weight: 400 })}`,
  );
};

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
// Without the margin and with the svg as a block, the drawing starts in the corner and fills the
// viewport. The style goes into the head, so it outlives the exchange of the body for each
// picture.
await page.setContent(`<style>body { margin: 0 } svg { display: block; font-family: 'Noto Sans CJK SC' }</style>`);
/**
 * All drawings share one page, so calls must be awaited one after another. The JPEG is an
 * intermediate step, hence its high quality.
 */
const draw = async (svg, width, height) => {
  await page.setViewportSize({ width, height });
  await page.evaluate((content) => {
    document.body.innerHTML = content;
  }, svg);
  return page.screenshot({ type: 'jpeg', quality: 95 });
};

/**
 * Takes an entry, of which it reads the name. A beginning may fit several: f draws both fullhouse
 * and flush.
 */
const isWanted = ([name]) => name.startsWith(process.argv[2] ?? '');

await mkdir(here('media'), { recursive: true });
for (const [name, svg] of Object.entries(pictures).filter(isWanted)) {
  // Reads the first width and height that stand next to each other; a picture without such a pair
  // would stop the run here.
  const size = /width="(\d+)" height="(\d+)"/.exec(svg).slice(1).map(Number);
  await sharp(await draw(svg, ...size))
    .webp({ quality: 80 })
    .toFile(here(`media/${name}.webp`));
}

const frames = here('frames');
// The folder of frames is made anew for each lesson and removed after it, so no frame of one gets
// into the next.
for (const [name, lesson] of Object.entries(lessons).filter(isWanted)) {
  const size = name === 'upright' ? [360, 640] : [640, 360];
  await mkdir(frames, { recursive: true });
  for (let i = 0; i < seconds * rate; i++) {
    // Numbers are padded to three digits, 000 to 119, as ffmpeg looks for them by %03d.
    await writeFile(`${frames}/${String(i).padStart(3, '0')}.jpg`, await draw(frame(lesson, i / rate, size), ...size));
  }
  // The still picture is the last frame, where all cards lie in place. It must be taken before the
  // frames are removed.
  const poster = sharp(`${frames}/${String(seconds * rate - 1).padStart(3, '0')}.jpg`);
  await poster.webp({ quality: 80 }).toFile(here(`media/${name}.webp`));
  const input = ['-y', '-loglevel', 'error', '-framerate', rate, '-i', `${frames}/%03d.jpg`];
  // A key frame at least every 30 frames, which is 2 seconds: the stream below is cut without
  // encoding again and can begin a piece only at a key frame.
  const code = ['-c:v', 'libx264', '-pix_fmt', 'yuv420p', '-preset', 'veryslow', '-crf', '30', '-g', 2 * rate];
  execFileSync('ffmpeg', [...input, ...code, '-movflags', '+faststart', here(`media/${name}.mp4`)].map(String));
  await rm(frames, { recursive: true });
}

await browser.close();
// The stream is cut from flush.mp4, so it is made only in a run that has just drawn that video.
if (!isWanted(['flush'])) process.exit();

// A stream as the platform sends them: a list of short pieces.
const form = ['-hls_segment_type', 'fmp4', '-hls_fmp4_init_filename', 'flush-0.m4s'];
/**
 * A list size of 0 keeps all pieces in the list. Their numbers start at 1, since flush-0.m4s is
 * the name of the initial part.
 */
const pieces = ['-hls_time', '2', '-hls_list_size', '0', '-hls_segment_filename', here('media/flush-%d.m4s')];
execFileSync('ffmpeg', [
  ...['-y', '-loglevel', 'error', '-i', here('media/flush.mp4'), '-c', 'copy', '-start_number', '1'],
  ...[...form, ...pieces, here('media/flush.m3u8')],
]);
