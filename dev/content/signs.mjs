/** What a membership gives, and how one gains experience: golden lines on a dark tile. */
import { glyphs, gold, line } from '../../art/kit.mjs';
import { color } from '../../art/palette.mjs';

/**
 * The glyph placement in `sign` depends on this number without reading it: a 24-unit glyph scaled
 * by 2.75 is 66 wide, and the shift of 27 leaves 27 on either side, 120 in all. Change one and the
 * others must follow.
 */
const size = 120;

/**
 * Wraps a glyph's inner SVG markup in a complete picture, so `glyph` must be well-formed elements
 * drawn on a 24 by 24 grid.
 */
const sign = (glyph) => `
  <svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">
    <defs>
      <linearGradient id="gold" x2=".25" y2="1"><stop stop-color="${color.goldLight}"/><stop offset=".45" stop-color="${color.gold}"/><stop offset="1" stop-color="${color.goldDeep}"/></linearGradient>
      <linearGradient id="tile" x2=".3" y2="1"><stop stop-color="#3A444F"/><stop offset="1" stop-color="${color.raised}"/></linearGradient>
    </defs>
    <rect width="${size}" height="${size}" fill="url(#tile)"/>
    <g transform="translate(27 27) scale(2.75)">${line(glyph, gold, 1.5)}</g>
  </svg>`;

/**
 * Left open on purpose of reuse: the `d` attribute and the tag are closed by `found` and `join`,
 * which append their own strokes to the same path. Used alone it is broken markup.
 */
const house = '<path d="M3.4 11.4 12 4l8.6 7.4M5.8 9.8v10h12.4v-10';

/**
 * Each key gains the prefix on its way out, so `ticket` is found as `sign-ticket`.
 */
export const pictures = Object.fromEntries(
  Object.entries({
    selection: glyphs.cards,
    ticket: glyphs.ticket,
    frame:
      '<circle cx="12" cy="13" r="8.6"/><circle cx="12" cy="11.4" r="2.7"/><path d="M7.2 18.2a5 4.2 0 0 1 9.6 0M9.4 4.6 9 1.6l3 1.6 3-1.6-.4 3"/>',
    badge:
      '<path d="M12 2.6 20 7v10l-8 4.4L4 17V7Z"/><path d="M12 8.2l1.2 2.5 2.7.4-2 1.9.5 2.7L12 14.4l-2.4 1.3.5-2.7-2-1.9 2.7-.4Z"/>',
    replay: '<path d="M4.4 12a7.8 7.8 0 1 0 2.4-5.6L4.2 8.8M4 4.2v4.8h4.8"/><path d="M10.2 9v6l5-3Z"/>',
    collection: glyphs.star,
    service:
      '<path d="M4 14.4V12a8 8 0 0 1 16 0v2.4M4 13.6h3v5.2H5.6A1.6 1.6 0 0 1 4 17.2ZM20 13.6h-3v5.2h1.4a1.6 1.6 0 0 0 1.6-1.6ZM18.4 18.8c0 1.6-1.6 2.4-4.6 2.4"/>',
    found: `${house}M12 11v5.4M9.3 13.7h5.4"/>`,
    join: `${house}M12 15.8V13M9.8 19.8v-4.4a2.2 2.2 0 0 1 4.4 0v4.4"/>`,
    staff: glyphs.people,
    match: glyphs.calendar,
    name: glyphs.id,
    hall: glyphs.place,
    invite: glyphs.add,
  }).map(([name, glyph]) => [`sign-${name}`, sign(glyph)]),
);
