/*
 * Builds pictures as strings of SVG: the small helpers return fragments, callers join these into
 * content, and `picture` wraps the content into a whole document with its size in pixels. `icon`
 * and `atlas` end in `picture` too, so the shared gradients and filters in `defs` are at hand in
 * whatever they draw. Nothing is rendered or written here, and no call changes anything that a
 * later call reads.
 */
import { color } from './palette.mjs';

/**
 * A picture is an SVG of `width` x `height` CSS pixels, drawn at three times that size unless `scale` says otherwise.
 * `colors` caps its palette; false keeps every colour, for large soft gradients.
 */
export const picture = (width, height, content, { scale = 3, colors = 256, box = `0 0 ${width} ${height}` } = {}) => {
  // Only the pixel size grows with `scale`; the viewBox stays in CSS pixels, so content keeps its
  // coordinates. 48 x 48 at scale 4 gives 192 x 192 pixels, and broken sizes are rounded to whole
  // ones.
  const pixels = [Math.round(width * scale), Math.round(height * scale)];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels[0]}" height="${pixels[1]}" viewBox="${box}">
    <defs>${defs}</defs>${content}</svg>`;
  return { pixels, svg, colors };
};

/** A line icon is designed on a 24 x 24 grid, whatever its size on the page. */
export const icon = (width, height, content, { stroke = color.textSoft, weight = 1.7, ...options } = {}) => {
  // The longer side always spans 24 units and the shorter one is cut evenly around the middle: 48
  // x 24 gives a unit of 0.5 and the box `0 6 24 12`. The stroke is in grid units as well, so 1.7
  // comes out at about 1.56 px on an icon of 22 px.
  const unit = 24 / Math.max(width, height);
  const [w, h] = [width * unit, height * unit];
  const box = `${(24 - w) / 2} ${(24 - h) / 2} ${w} ${h}`;
  return picture(width, height, line(content, stroke, weight), { box, ...options });
};

/**
 * The group only hands its fill and stroke down, so a shape inside that sets its own keeps it.
 */
export const line = (content, stroke = color.textSoft, weight = 1.7) =>
  `<g fill="none" stroke="${stroke}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round">${content}</g>`;

/**
 * This is a reference and not a colour: it paints only inside a document that holds the `gold`
 * gradient, which `picture` puts there.
 */
export const gold = 'url(#gold)';

/**
 * Each stop is [offset from 0 to 1, colour, opacity], with full opacity when the third is left
 * out.
 */
const stops = (...list) =>
  list
    .map(([at, value, opacity = 1]) => `<stop offset="${at}" stop-color="${value}" stop-opacity="${opacity}"/>`)
    .join('');
/**
 * `from` and `to` are fractions of the painted shape's own box, so one gradient fits shapes of any
 * size. For the same reason it cannot paint a dead straight horizontal or vertical line, whose box
 * has no area.
 */
export const linear = (id, from, to, ...list) =>
  `<linearGradient id="${id}" x1="${from[0]}" y1="${from[1]}" x2="${to[0]}" y2="${to[1]}">${stops(...list)}</linearGradient>`;
export const radial = (id, [cx, cy, r], ...list) =>
  `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops(...list)}</radialGradient>`;

/**
 * This is put together while the module loads, so `stops` and `linear` must stand above it;
 * `picture` may stand higher because it reads `defs` only when called. These ids are taken in
 * every picture, and content has to choose others. The filters widen their region because blur and
 * shadow reach beyond the shape's box.
 */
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

/**
 * `y` is the baseline, not the top or the middle, and `anchor` says which part of the words stands
 * at `x`. `words` goes in as markup and `extra` as ready attributes.
 */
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
  // Frames fill shelves from left to right, tallest first, so the first frame of a shelf sets its
  // height and little room is lost below the others. Four frames of 100 x 108 and then ranks of 60
  // x 75 put nine ranks on the first shelf: the ninth starts at 958 and needs exactly 1024. The
  // next starts a shelf at y = 6 + 108 + 6 = 120. A frame can be 1012 wide at most.
  for (const [name, [w, h, content]] of Object.entries(frames).sort((a, b) => b[1][1] - a[1][1])) {
    if (x + w + gap > width) [x, y, shelf] = [gap, y + shelf + gap, 0];
    placed.push({ name, x, y, w, h, content });
    x += w + gap;
    shelf = Math.max(shelf, h);
  }
  const height = y + shelf + gap;
  // A nested svg clips to its own frame, so content that runs over does not reach a neighbour. Ids
  // are still shared by the whole sheet.
  const drawn = placed.map((f) => `<svg x="${f.x}" y="${f.y}" width="${f.w}" height="${f.h}">${f.content}</svg>`);
  // Bounds count pixels of the finished sheet, hence the scale; a frame of 100 x 108 at 6, 6 is
  // listed as `12,12,200,216`.
  const list = placed.map((f) => `${f.name}\nbounds:${[f.x, f.y, f.w, f.h].map((n) => n * scale)}\n`);
  return {
    ...picture(width, height, drawn.join(''), { scale }),
    atlas: `${file}\nsize:${width * scale},${height * scale}\nfilter:Linear,Linear\n${list.join('')}`,
  };
};

/** A quiet ground for cards and pages: a gradient, a lamp above it, and the outlines of two suits. */
export const backdrop = (width, height, [top, bottom], { lamp = '#C08A48', light = 0.22, shapes = true } = {}) => {
  // The stroke width is scaled along with the suit: at a size of 270 the factor is 11.25, and .14
  // becomes about 1.6 units.
  const ghost = (name, x, y, size, turn) =>
    `<g transform="rotate(${turn} ${x} ${y})" fill="none" stroke="${color.gold}" stroke-width=".14" opacity=".13">${suit(name, x, y, size, 'none')}</g>`;
  const size = Math.min(width, height) * 0.9;
  // The lamp fades to nothing at the rim of its ellipse, so no edge shows. On 400 x 300 it is
  // centred at y 60 and ends at 240, while the spade, 270 high around x 24, runs off the left
  // side. The ids `ground` and `lampOver` are fixed, so a picture has room for one backdrop.
  return `<defs>${linear('ground', [0, 0], [0, 1], [0, top], [1, bottom])}
      ${radial('lampOver', [0.5, 0.5, 0.5], [0, lamp, light], [0.25, lamp, light * 0.8], [1, lamp, 0])}</defs>
    <rect width="${width}" height="${height}" fill="url(#ground)"/>
    <ellipse cx="${width / 2}" cy="${height * 0.2}" rx="${width * 0.7}" ry="${height * 0.6}" fill="url(#lampOver)"/>
    ${shapes ? ghost('spade', width * 0.06, height * 0.55, size, -16) + ghost('heart', width * 0.95, height * 0.4, size, 15) : ''}`;
};

/** Line drawings on the 24 x 24 grid that several icons share. */
export const glyphs = {
  id: '<rect x="2.8" y="5" width="18.4" height="14" rx="2.6"/><circle cx="8.4" cy="10.6" r="1.8"/><path d="M5.8 15.6a2.8 2.4 0 0 1 5.2 0M14.4 10h3.6M14.4 14h3.6"/>',
  phone: '<rect x="6.8" y="2.8" width="10.4" height="18.4" rx="2.4"/><path d="M10.8 17.8h2.4"/>',
  people:
    '<circle cx="9" cy="8.2" r="3.6"/><path d="M2.6 19.8a6.4 5.6 0 0 1 12.8 0M15.6 4.8a3.6 3.6 0 0 1 0 6.8M18 14.8a6 5.4 0 0 1 3.4 5"/>',
  calendar: '<rect x="3.6" y="5" width="16.8" height="15.4" rx="2.6"/><path d="M3.6 10h16.8M8 3v3.6M16 3v3.6"/>',
  ticket:
    '<path d="M4.6 5.6H19.4A1.8 1.8 0 0 1 21.2 7.4V9.8a2.2 2.2 0 0 0 0 4.4v2.4a1.8 1.8 0 0 1-1.8 1.8H4.6a1.8 1.8 0 0 1-1.8-1.8V14.2a2.2 2.2 0 0 0 0-4.4V7.4A1.8 1.8 0 0 1 4.6 5.6Z"/><path d="M14.8 9v.02M14.8 12v.02M14.8 15v.02"/>',
  add: '<circle cx="12" cy="12" r="9.4"/><path d="M12 7.8v8.4M7.8 12h8.4"/>',
  remove: '<circle cx="12" cy="12" r="9.4"/><path d="M7.8 12h8.4"/>',
  forward: '<path d="M8.6 4.6 16 12l-7.4 7.4"/>',
  bin: '<path d="M4 6.8h16M9.4 6.6V4h5.2v2.6M6 7l1 13.2h10L18 7M10 11.2v5M14 11.2v5"/>',
  cards:
    '<rect x="3.8" y="5.4" width="10.6" height="14.4" rx="2" transform="rotate(-9 9 12.6)"/><path d="M13.6 4.2 18.6 5.2a2 2 0 0 1 1.6 2.4L18 17.8a2 2 0 0 1-2.2 1.6"/>',
  copy: '<rect x="8.4" y="8.4" width="12" height="12" rx="2.4"/><path d="M15.6 5.4A2 2 0 0 0 13.6 3.4H5.6A2 2 0 0 0 3.6 5.4v8a2 2 0 0 0 2 2"/>',
  page: '<path d="M6.4 3.4H14l4.8 4.8v10.4a2 2 0 0 1-2 2H6.4a2 2 0 0 1-2-2V5.4a2 2 0 0 1 2-2ZM13.6 3.6V8.4h5M8 12.6h7M8 16.2h4.4"/>',
  camera:
    '<path d="M4.6 7.4h3L9.4 4.6h5.2l1.8 2.8h3a2 2 0 0 1 2 2v8.4a2 2 0 0 1-2 2H4.6a2 2 0 0 1-2-2V9.4a2 2 0 0 1 2-2Z"/><circle cx="12" cy="13.2" r="3.6"/>',
  search: '<circle cx="10.6" cy="10.6" r="6.6"/><path d="M15.6 15.6 20.4 20.4"/>',
  eye: '<path d="M1.8 12C4.2 7.6 7.8 5.4 12 5.4s7.8 2.2 10.2 6.6c-2.4 4.4-6 6.6-10.2 6.6S4.2 16.4 1.8 12Z"/><circle cx="12" cy="12" r="3"/>',
  up: '<path d="M4.8 3.8h14.4M12 20.6V8M6.6 13 12 7.6l5.4 5.4"/>',
  down: '<path d="M4.8 20.2h14.4M12 3.4V16M6.6 11 12 16.4l5.4-5.4"/>',
  place: '<path d="M12 21.2C8 17 5 13.6 5 10a7 7 0 0 1 14 0c0 3.6-3 7-7 11.2Z"/><circle cx="12" cy="10" r="2.6"/>',
  lock: '<rect x="4.4" y="10" width="15.2" height="11" rx="2.4"/><path d="M7.8 9.6V7.4a4.2 4.2 0 0 1 8.4 0v2.2"/>',
  enter: '<path d="M13.6 4H18a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2h-4.4M3.8 12H14M10 7.8l4.2 4.2-4.2 4.2"/>',
  star: '<path d="M12 3.4l2.7 5.6 6.1.8-4.5 4.2 1.1 6.1L12 17.2l-5.4 2.9 1.1-6.1L3.2 9.8l6.1-.8Z"/>',
  cross: '<path d="M4.6 4.6l14.8 14.8M19.4 4.6 4.6 19.4"/>',
  save: '<path d="M12 3.6V15M7 10.2l5 5 5-5M4 17v1.6a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2V17"/>',
};
