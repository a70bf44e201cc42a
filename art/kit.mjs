import { color } from './palette.mjs';

/**
 * A picture is an SVG of `width` x `height` CSS pixels, drawn at three times that size unless `scale` says otherwise.
 * `colors` caps its palette; false keeps every colour, for large soft gradients.
 */
export const picture = (width, height, content, { scale = 3, colors = 256, box = `0 0 ${width} ${height}` } = {}) => {
  const pixels = [Math.round(width * scale), Math.round(height * scale)];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels[0]}" height="${pixels[1]}" viewBox="${box}">
    <defs>${defs}</defs>${content}</svg>`;
  return { pixels, svg, colors };
};

/** A line icon is designed on a 24 x 24 grid, whatever its size on the page. */
export const icon = (width, height, content, { stroke = color.textSoft, weight = 1.7, ...options } = {}) => {
  const unit = 24 / Math.max(width, height);
  const [w, h] = [width * unit, height * unit];
  const box = `${(24 - w) / 2} ${(24 - h) / 2} ${w} ${h}`;
  return picture(width, height, line(content, stroke, weight), { box, ...options });
};

export const line = (content, stroke = color.textSoft, weight = 1.7) =>
  `<g fill="none" stroke="${stroke}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round">${content}</g>`;

export const gold = 'url(#gold)';

const stops = (...list) =>
  list
    .map(([at, value, opacity = 1]) => `<stop offset="${at}" stop-color="${value}" stop-opacity="${opacity}"/>`)
    .join('');
export const linear = (id, from, to, ...list) =>
  `<linearGradient id="${id}" x1="${from[0]}" y1="${from[1]}" x2="${to[0]}" y2="${to[1]}">${stops(...list)}</linearGradient>`;
export const radial = (id, [cx, cy, r], ...list) =>
  `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops(...list)}</radialGradient>`;

const defs = [
  linear('gold', [0, 0], [0.25, 1], [0, color.goldLight], [0.45, color.gold], [1, color.goldDeep]),
  linear('goldAcross', [0, 0], [1, 0], [0, color.goldDeep], [0.5, color.goldLight], [1, color.goldDeep]),
  linear('goldFade', [0, 0], [1, 0], [0, color.gold, 0], [0.5, color.gold], [1, color.gold, 0]),
  linear('silver', [0, 0], [0.25, 1], [0, '#F2F4F7'], [0.5, '#B9C0CA'], [1, '#7D8796']),
  linear('bronze', [0, 0], [0.25, 1], [0, '#F0C9A2'], [0.5, '#C08A5A'], [1, '#7F5433']),
  linear('panel', [0, 0], [0, 1], [0, '#2A323B'], [1, color.card]),
  `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="6"/></filter>`,
  `<filter id="drop" x="-30%" y="-30%" width="160%" height="160%"><feDropShadow dx="0" dy="1" stdDeviation="1" flood-color="#000" flood-opacity=".45"/></filter>`,
].join('');

/** The four suits on a 24 x 24 grid. */
export const suits = {
  spade:
    'M12 1.2C13.4 4.9 21.8 9.2 21.8 14.7C21.8 17.7 19.6 19.5 17.2 19.5C15.4 19.5 13.9 18.6 13.1 17.3C13.3 19.9 14.3 21.7 16.2 22.8H7.8C9.7 21.7 10.7 19.9 10.9 17.3C10.1 18.6 8.6 19.5 6.8 19.5C4.4 19.5 2.2 17.7 2.2 14.7C2.2 9.2 10.6 4.9 12 1.2Z',
  heart:
    'M12 22.2C10.4 18.4 1.8 14 1.8 7.9C1.8 4.5 4.3 2.1 7.2 2.1C9.4 2.1 11.2 3.4 12 5.5C12.8 3.4 14.6 2.1 16.8 2.1C19.7 2.1 22.2 4.5 22.2 7.9C22.2 14 13.6 18.4 12 22.2Z',
  club: 'M12 1.4A5 5 0 0 1 16 9.4A5.1 5.1 0 1 1 13.2 16.6C13.4 19.6 14.4 21.7 16.2 22.8H7.8C9.6 21.7 10.6 19.6 10.8 16.6A5.1 5.1 0 1 1 8 9.4A5 5 0 0 1 12 1.4Z',
  diamond: 'M12 1C13.7 5 16.7 9 20.4 12C16.7 15 13.7 19 12 23C10.3 19 7.3 15 3.6 12C7.3 9 10.3 5 12 1Z',
};

/** A suit of height `size`, its middle at x, y. */
export const suit = (name, x, y, size, fill) =>
  `<path d="${suits[name]}" fill="${fill}" transform="translate(${x - size / 2} ${y - size / 2}) scale(${size / 24})"/>`;

/** The house mark: a golden P around the wild heart. `size` is its height, x and y its top left corner. */
export const mark = (x, y, size, fill = gold, heart = color.red) => `
  <g transform="translate(${x} ${y}) scale(${size / 100})">
    <path d="M8 8a8 8 0 0 1 8-8H46a34 34 0 0 1 0 68H29V92a8 8 0 0 1-8 8H16a8 8 0 0 1-8-8Z" fill="${fill}"/>
    ${suit('heart', 45, 35, 40, heart)}
  </g>`;

export const text = (words, x, y, size, { fill = color.text, weight = 700, anchor = 'middle', extra = '' } = {}) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" fill="${fill}" text-anchor="${anchor}" ${extra}>${words}</text>`;

/** The brand's name in its wide letters. */
export const wordmark = (x, y, size, { fill = color.text, anchor = 'start' } = {}) =>
  text('Pemvo', x, y, size, { fill, anchor, weight: 750, extra: 'font-stretch="122%" letter-spacing="-.01em"' });

/** Packs frames (name: [width, height, content]) into one picture and lists them in the atlas format of the table. */
export const atlas = (file, frames, scale = 2) => {
  const width = 1024;
  const gap = 6;
  const placed = [];
  let [x, y, shelf] = [gap, gap, 0];
  for (const [name, [w, h, content]] of Object.entries(frames).sort((a, b) => b[1][1] - a[1][1])) {
    if (x + w + gap > width) [x, y, shelf] = [gap, y + shelf + gap, 0];
    placed.push({ name, x, y, w, h, content });
    x += w + gap;
    shelf = Math.max(shelf, h);
  }
  const height = y + shelf + gap;
  const drawn = placed.map((f) => `<svg x="${f.x}" y="${f.y}" width="${f.w}" height="${f.h}">${f.content}</svg>`);
  const list = placed.map((f) => `${f.name}\nbounds:${[f.x, f.y, f.w, f.h].map((n) => n * scale)}\n`);
  return {
    ...picture(width, height, drawn.join(''), { scale }),
    atlas: `${file}\nsize:${width * scale},${height * scale}\nfilter:Linear,Linear\n${list.join('')}`,
  };
};
