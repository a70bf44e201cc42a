/*
 * Builds the pictures for sharing as one object that maps an image path to its drawing. Each entry
 * composes SVG markup from the kit's parts and the local helpers, then passes it to `picture` or
 * `icon` with a size. `inFolder` puts the folder in front of the short names, and the spreads join
 * the groups into the default export. All of this runs once, on import, so the arrow helpers must
 * stand above the export; `fan` and `ribbon` are function declarations and may follow it.
 */
import { backdrop, glyphs, gold, icon, line, linear, mark, picture, radial, suit, text, wordmark } from '../kit.mjs';
import { color } from '../palette.mjs';

/** Posters that players send to friends, and the panels at the table from which they do so. */
const inFolder = (folder, pictures) =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${folder}/${name}`, drawn]));

/**
 * Each pair is the ground handed to `backdrop`. The community and union pairs are shared beyond
 * their posters: they also colour the two masks and the `competition_venue` and `competition_area`
 * pictures, so a change here shows in all of these.
 */
const grounds = {
  official: ['#6E2423', '#1B1214'],
  personal: ['#2B4A6B', '#10171F'],
  community: ['#1F4668', '#0F1C2A'],
  union: ['#1D5560', '#0E2321'],
};
/**
 * The fan turns about (170, 610), 40 units below the lower edge of the 570-high poster. With size
 * 115.6 the middle card runs from 610 - 196.52 = 413.48 down to 529.08, and the outer cards still
 * end just above the edge. `head` comes last so that it lies over the ground and the cards.
 */
const poster = (ground, head = '') =>
  picture(340, 570, `${backdrop(340, 570, ground, { light: 0.42, shapes: false })}${fan(170, 610, 115.6)}${head}`);
/** Above the card of a match that belongs to no venue or zone. */
const brand = `${mark(104, 29, 34)}${wordmark(137, 56.5, 28)}
  ${text('全能掼蛋竞技平台', 170, 84, 12, { fill: gold, weight: 500, extra: 'letter-spacing="4"' })}`;
/**
 * The frame is inset by .75, half its stroke of 1.5, so the outline is not cut at the picture's
 * edge. `waist` is the height of the dividing line measured from the top, which stops 24 units
 * short of either side: 235 long on a panel 283 wide.
 */
const panel = (width, height, waist) =>
  picture(
    width,
    height,
    `<defs>${linear('pane', [0, 0], [0, 1], [0, '#0B0F13', 0.62], [1, '#0B0F13', 0.82])}</defs>
     <rect x=".75" y=".75" width="${width - 1.5}" height="${height - 1.5}" rx="14" fill="url(#pane)" stroke="${gold}" stroke-opacity=".65" stroke-width="1.5"/>
     <rect x="24" y="${waist}" width="${width - 48}" height="1" fill="url(#goldFade)"/>`,
  );
/**
 * The content is drawn on a 24 by 24 grid, scaled to 54% of the disc and moved in by 23%, which
 * centres it because 23 + 54 + 23 = 100. At size 51 that is a scale of 1.1475 and an offset of
 * 11.73. The grid's corners lie 38% of the size from the centre, inside the radius of 50%. The
 * stroke of 1.9 scales along with the shape.
 */
const round = (size, ground, content) =>
  picture(
    size,
    size,
    `<defs>${linear('ground', [0, 0], [0, 1], [0, ground[0]], [1, ground[1]])}</defs><circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}" fill="url(#ground)"/>
    <g transform="translate(${size * 0.23} ${size * 0.23}) scale(${(size * 0.54) / 24})">${line(content, '#fff', 1.9)}</g>`,
  );

/**
 * Both outlines use the 24-unit grid that `round` expects. The second has no closing `Z`: it stops
 * where the first bubble stands, so the two strokes do not cross.
 */
const bubbles =
  '<path d="M9.4 3.6c4.2 0 7.4 2.7 7.4 6s-3.2 6-7.4 6c-.8 0-1.6-.1-2.3-.3L4 16.8l.7-2.8C3 12.9 2 11.3 2 9.6c0-3.3 3.2-6 7.4-6ZM18.8 10.4c2 .9 3.2 2.6 3.2 4.5 0 1.4-.7 2.7-1.9 3.7l.5 2.2-2.6-1.2c-.6.1-1.1.2-1.7.2-2.2 0-4.1-.9-5.2-2.3"/>';
/**
 * Top and bottom colour of a disc, in the order in which `round` reads them; the same holds for
 * `slate`.
 */
const wechat = ['#4DB56E', '#2B8A4C'];
const slate = ['#4A5665', '#343D48'];

/**
 * A name given twice within a folder would silently keep the later drawing. The folder
 * `gameGd/board` is also filled by `table.mjs`, with `close.png`, so a new name there has to
 * differ from that one too.
 */
export default {
  '../icons/logo.png': picture(
    40,
    40,
    `${backdrop(40, 40, ['#39424D', color.page], { shapes: false })}${mark(10.8, 8, 24)}`,
  ),

  ...inFolder('common/share', {
    'bg_share_official_match.jpg': poster(grounds.official, brand),
    'bg_share_personal_match.jpg': poster(grounds.personal, brand),
    'bg_share_community_match.jpg': poster(grounds.community),
    'bg_share_union_match.jpg': poster(grounds.union),
    'bg_share_honor.jpg': picture(340, 470, backdrop(340, 470, ['#57431E', '#14120E'], { light: 0.42 })),
    'bg_share_rank.jpg': picture(340, 240, `${backdrop(340, 240, ['#4A3A1E', color.page], { light: 0.5 })}`),
    'bg_share_community_mask.png': picture(340, 200, backdrop(340, 200, grounds.community)),
    'bg_share_union_mask.png': picture(340, 200, backdrop(340, 200, grounds.union)),
    'short_share_match_mask.png': panel(283, 390, 102),
    'long_share_match_mask.png': panel(283, 320, 120),
    'data_line.png': picture(
      71,
      3,
      `<defs>${linear('rule', [0, 0], [1, 0], [0, color.gold, 0], [1, color.gold])}</defs><path d="M0 1.5 68 .8 71 1.5 68 2.2Z" fill="url(#rule)"/>`,
    ),
    'logo_grey.png': picture(
      56,
      20,
      `${mark(-0.5, 2.5, 15, '#C6C6C6', '#3A3F46')}${wordmark(12, 13.8, 10, { fill: '#C6C6C6' })}`,
    ),
    'icon_wechat.png': round(36.67, wechat, bubbles),
    'icon_local_download.png': round(36.67, slate, glyphs.save),
    'icon/friend.png': round(51, wechat, bubbles),
    'icon/circle.png': round(
      51,
      ['#5B8DEF', '#3460B8'],
      '<circle cx="12" cy="12" r="9.4"/><circle cx="12" cy="12" r="3.4"/><path d="M12 2.6 15.2 10M21.4 12l-8.2 3M12 21.4 8.8 14M2.6 12l8.2-3"/>',
    ),
    'icon/collect.png': round(51, ['#D9A544', '#A3701E'], glyphs.star),
    'icon/copy.png': round(
      51,
      slate,
      '<path d="M10 14a4 4 0 0 0 5.8.200l3.6-3.6a4 4 0 0 0-5.7-5.7L12.4 6.2M14 10a4 4 0 0 0-5.8-.2L4.6 13.4a4 4 0 0 0 5.7 5.7l1.3-1.3"/>',
    ),
    'icon/more.png': round(51, slate, '<path d="M5.6 12h.02M12 12h.02M18.4 12h.02" stroke-width="3.4"/>'),
    'icon/close.png': icon(16, 16, glyphs.cross, { stroke: color.hint, weight: 2 }),
  }),

  ...inFolder('gameGd/share', {
    'bg.jpg': picture(666, 300, backdrop(666, 300, ['#223329', '#0D1411']), { scale: 2 }),
    'competition_venue.jpg': picture(485, 275, backdrop(485, 275, grounds.community, { light: 0.36 }), { scale: 2 }),
    'competition_area.jpg': picture(485, 275, backdrop(485, 275, grounds.union, { light: 0.36 }), { scale: 2 }),
    'training_area.jpg': picture(485, 275, backdrop(485, 275, ['#4A3A1E', '#15120D'], { light: 0.36 }), { scale: 2 }),
    'logo.png': picture(70, 22, `${mark(-0.5, 2, 18)}${wordmark(14.5, 15.8, 12.6)}`),
    'rim_1.png': picture(60, 60, `<circle cx="30" cy="30" r="28.5" fill="none" stroke="${gold}" stroke-width="3"/>`),
    'rim_2.png': picture(
      60,
      60,
      `<rect x="1.5" y="1.5" width="57" height="57" rx="11" fill="none" stroke="${gold}" stroke-width="3"/>`,
    ),
    'vector1.png': ribbon('赛馆', color.ownSide),
    'vector2.png': ribbon('赛区', '#1F6B4A'),
    'self.png': picture(
      16,
      16,
      `<circle cx="8" cy="8" r="8" fill="${gold}"/>${text('我', 8, 11.7, 10, { fill: color.ink })}`,
    ),
    'crown.png': picture(13.5, 9.97, `<path d="M1.3 8.8.5 2.4 4 5 6.75.6 9.5 5 13 2.4 12.2 8.8Z" fill="${gold}"/>`),
    // stretched over a row: only its edges, 12 wide, keep their shape
    'light.png': picture(
      54,
      54,
      `<rect x="1" y="1" width="52" height="52" rx="8" fill="${color.gold}" fill-opacity=".16" stroke="${color.gold}" stroke-opacity=".75" stroke-width="1.5"/>`,
      { scale: 1 },
    ),
    'share_Icon.png': icon(
      20,
      20,
      `<path d="M11 4.4H6.4A2.4 2.4 0 0 0 4 6.8v10.8A2.4 2.4 0 0 0 6.4 20h10.8a2.4 2.4 0 0 0 2.4-2.4V13M15 3.8h5.2V9M19.8 4.2l-8.4 8.4"/>`,
      { stroke: color.gold, weight: 1.9 },
    ),
    'wechat.png': round(44, wechat, bubbles),
    'save_locally.png': round(44, slate, glyphs.save),
  }),

  ...inFolder('gameGd/board', {
    'board_bg.png': picture(454, 250, backdrop(454, 250, ['#26313B', '#141A1F']), { scale: 2 }),
    'vector.png': picture(
      454,
      11.67,
      `<defs>${radial('glow', [0.5, 1, 0.5], [0, color.gold, 0.3], [1, color.gold, 0])}</defs>
       <rect x="80" width="294" height="11.67" fill="url(#glow)"/><rect x="60" y="10.97" width="334" height=".7" fill="url(#goldFade)"/>`,
    ),
    'line.png': picture(
      106.67,
      1.33,
      `<defs>${linear('rule', [0, 0], [1, 0], [0, color.gold, 0.8], [1, color.gold, 0])}</defs><rect width="106.67" height="1.33" fill="url(#rule)"/>`,
    ),
    'details.png': icon(12.67, 12.67, glyphs.page, { stroke: color.gold, weight: 2.2 }),
    'rank.png': icon(12.67, 12.67, '<path d="M3.6 20.4V13H9M9 20.4V5.6h6v14.8M15 10h5.4v10.4M2.6 20.4h18.8"/>', {
      stroke: color.gold,
      weight: 2.2,
    }),
  }),
};

/** Cards that rise from the lower edge. */
function fan(x, y, size) {
  // All cards share the pivot (x, y), which lies 0.7 of `size` below their lower edge; this gap is
  // what spreads them when they turn. They are painted from left to right, so each covers part of
  // the one before, and the middle one (index 2) is the red heart. The opacity sits on the outer
  // group, not on the cards, so that a covered card does not shine through the one on top. The
  // suit stands 0.35 of `size` below the card's top, a little above its middle.
  return `<g opacity=".5">${[-34, -17, 0, 17, 34]
    .map(
      (
        turn,
        i,
      ) => `<g transform="rotate(${turn} ${x} ${y})"><rect x="${x - size * 0.34}" y="${y - size * 1.7}" width="${size * 0.68}" height="${size}" rx="${size * 0.07}" fill="#11161B" stroke="${color.goldDeep}" stroke-width="1"/>
        ${suit(['spade', 'heart', 'heart', 'diamond', 'club'][i], x, y - size * 1.35, size * 0.3, i === 2 ? color.red : color.goldShade)}</g>`,
    )
    .join('')}</g>`;
}

/**
 * The middle block is 40 wide at its top and takes the full height of 18, while the tails run from
 * 3 to 16 with a notch 4 deep. The words are centred on 28 at size 11, so two Chinese characters
 * take about 22 units; much longer words would run out over the tails.
 */
function ribbon(words, fill) {
  return picture(
    56,
    18,
    `<path d="M0 3H8V0H48V3H56L52 9.5 56 16H47V18H9V16H0L4 9.5Z" fill="${fill}"/>${text(words, 28, 13, 11, { fill: '#fff' })}`,
  );
}
