/*
 * Draws the pictures for launch, log-in, tab bar, dialogs and member badges, and exports them as
 * one object from image path to drawing. Simple icons stand inline, while larger scenes come from
 * functions that return bare markup for `picture` to wrap. `tab` returns two entries at a time and
 * the badges are made from the palette's `levels`, so both are spread into the object. The object
 * is built on import, before the code below it is reached. The helpers can be called there because
 * they are function declarations; as `const` arrows they would throw.
 */
import { gold, icon, line, linear, mark, picture, radial, suit, text, wordmark } from '../kit.mjs';
import { color, levels } from '../palette.mjs';

/** What everybody sees first: launch picture, brand, tab bar, app bar, log-in. */
export default {
  'bg.png': picture(360, 800, launch(), { colors: false }),
  'logo.png': picture(96, 96, appIcon()),
  'auth/logo.png': picture(160.67, 101.33, `${mark(56.5, 4, 58)}${wordmark(80.33, 95, 27, { anchor: 'middle' })}`),
  'common/pemvo_logo.png': picture(92, 24, `${mark(-1, 2, 20)}${wordmark(18, 18, 16)}`),

  ...tab('homepage', {
    rest: '<path d="M4 10.6 12 4l8 6.6V18.4A1.8 1.8 0 0 1 18.2 20.2H5.8A1.8 1.8 0 0 1 4 18.4Z"/><path d="M9.4 16.2h5.2"/>',
    chosen: `<path d="M4 10.6 12 4l8 6.6V18.4A1.8 1.8 0 0 1 18.2 20.2H5.8A1.8 1.8 0 0 1 4 18.4Z"/>`,
    detail: '<path d="M9.4 16.2h5.2"/>',
  }),
  ...tab('community', {
    rest: '<path d="M2.4 8.8c.6 1.2 1.5 1.7 2.8 1.7h13.6c1.3 0 2.200-.5 2.800-1.7C17.2 8.2 13.6 6.4 12 3.6C10.4 6.4 6.8 8.2 2.4 8.800Z"/><path d="M6.4 13.2V17M12 13.2V17M17.6 13.2V17M4 20.2h16"/>',
    chosen:
      '<path d="M2.4 8.8c.6 1.2 1.5 1.7 2.8 1.7h13.6c1.3 0 2.200-.5 2.800-1.7C17.2 8.2 13.6 6.4 12 3.6C10.4 6.4 6.8 8.2 2.4 8.800Z"/><path d="M6.4 13.4V17M12 13.4V17M17.6 13.4V17M4 20.2h16" stroke-width="2.6"/>',
  }),
  ...tab('official', {
    rest: `<path d="M7.6 4h8.8v5.8a4.4 4.4 0 0 1-8.8 0Z"/><path d="M7.4 5.8H4.2v1.4a3.2 3.2 0 0 0 3.4 3.2M16.6 5.8h3.2v1.4a3.2 3.2 0 0 1-3.4 3.2M12 14.4v3.2M8.2 20.2h7.6"/>`,
    chosen: `<path d="M7.6 4h8.8v5.8a4.4 4.4 0 0 1-8.8 0Z"/><path d="M7.4 5.8H4.2v1.4a3.2 3.2 0 0 0 3.4 3.2M16.6 5.8h3.2v1.4a3.2 3.2 0 0 1-3.4 3.2" fill="none"/><path d="M12 14.4v3.2M8.2 20.2h7.6" stroke-width="2.2"/>`,
  }),
  ...tab('online', {
    rest: `<rect x="6.2" y="3.2" width="11.6" height="17.6" rx="2.4"/>${suit('heart', 12, 11, 6, color.hint)}<path d="M10.8 17.4h2.4"/>`,
    chosen: '<rect x="6.2" y="3.2" width="11.6" height="17.6" rx="2.4"/>',
    detail: `${suit('heart', 12, 11, 6.6, color.page)}<path d="M10.8 17.4h2.4"/>`,
  }),
  ...tab('mine', {
    rest: '<circle cx="12" cy="8" r="4"/><path d="M4.4 20.2a7.6 6.4 0 0 1 15.2 0Z"/>',
    chosen: '<circle cx="12" cy="8" r="4"/><path d="M4.4 20.2a7.6 6.4 0 0 1 15.2 0Z"/>',
  }),
  'main/tabbar/instant_play.png': picture(
    79,
    31.67,
    `<path d="M13 1h53a12.6 12.6 0 0 1 0 25.2H44.5l-5 4.9-5-4.9H13A12.6 12.6 0 0 1 13 1Z" fill="${gold}"/>
     ${text('马上开局', 39.5, 18.4, 13.4, { fill: color.ink })}`,
  ),

  'common/icon_scan.png': icon(
    24,
    24,
    `<path d="M3.8 8.4V6a2.2 2.2 0 0 1 2.2-2.2h2.4M15.6 3.8H18A2.2 2.2 0 0 1 20.2 6v2.4M20.2 15.6V18a2.2 2.2 0 0 1-2.2 2.2h-2.4M8.4 20.2H6A2.2 2.2 0 0 1 3.8 18v-2.4"/>
     <path d="M6.6 12h10.8" stroke="${color.gold}"/>`,
  ),
  'common/icon_information.png': icon(
    23.67,
    25.67,
    `<path d="M12 3.4a6 6 0 0 1 6 6v3.8l1.8 3.4H4.2L6 13.2V9.4a6 6 0 0 1 6-6Z"/><path d="M9.8 19.8a2.6 2.6 0 0 0 4.4 0" stroke="${color.gold}"/>`,
  ),
  'common/icon_online_coupon.png': picture(
    14,
    10,
    `<path d="M1.6 0H12.4A1.6 1.6 0 0 1 14 1.6V3.4a1.6 1.6 0 0 0 0 3.2V8.4A1.6 1.6 0 0 1 12.4 10H1.6A1.6 1.6 0 0 1 0 8.4V6.6A1.6 1.6 0 0 0 0 3.4V1.6A1.6 1.6 0 0 1 1.6 0Z" fill="${gold}"/>
     ${suit('heart', 7, 5, 5.6, color.ink)}`,
  ),

  'common/img_fail.png': picture(
    120,
    120,
    `<rect width="120" height="120" fill="${color.card}"/>
     ${line(
       `<rect x="41" y="36" width="30" height="42" rx="5" transform="rotate(-12 56 57)"/>
       <path d="M60 34.5 78 38.4a4.4 4.4 0 0 1 3.4 5.2L74.6 75a4.4 4.4 0 0 1-5.2 3.4L66 77.7"/>`,
       color.line,
       3,
     )}
     ${suit('heart', 56, 57, 14, color.line)}`,
  ),
  'main/bg_empty_content.png': picture(77.33, 71.33, emptyTable()),

  ...Object.fromEntries(levels.map((level, i) => [`common/img_vip${i}.png`, vip(i ? `VIP${i}` : '大众', level)])),

  'auth/btn_more.png': icon(11.33, 8, '<path d="M3 7.5l9 9 9-9"/>', { stroke: color.hint, weight: 3.2 }),
  'auth/icon_clear.png': cross(13.33, '#4A525E', color.textSoft),
  'auth/icon_open_eye.png': icon(
    13.33,
    13.33,
    '<path d="M1.6 12C4 7.6 7.6 5.2 12 5.2s8 2.4 10.4 6.8c-2.4 4.4-6 6.8-10.4 6.8S4 16.4 1.6 12Z"/><circle cx="12" cy="12" r="3.2"/>',
    { stroke: color.hint, weight: 2.2 },
  ),
  'auth/icon_close_eye.png': icon(
    13.33,
    13.33,
    '<path d="M1.8 9.4C4.4 13 7.8 14.8 12 14.8s7.6-1.8 10.2-5.4M12 15v4M5.4 13.2l-2.2 3.2M18.6 13.2l2.2 3.2"/>',
    { stroke: color.hint, weight: 2.2 },
  ),
  'auth/icon_passwd.png': icon(
    16.67,
    16.67,
    `<rect x="4.4" y="10" width="15.2" height="11" rx="2.4"/><path d="M7.8 9.6V7.4a4.2 4.2 0 0 1 8.4 0v2.2"/><path d="M12 14v3" stroke="${color.gold}"/>`,
    { weight: 1.9 },
  ),
  'auth/icon_sms_code.png': icon(
    16.67,
    16.67,
    `<path d="M5.4 4h13.2A2.4 2.4 0 0 1 21 6.4v8.8a2.4 2.4 0 0 1-2.4 2.4H11l-4.6 3.6v-3.6H5.4A2.4 2.4 0 0 1 3 15.2V6.4A2.4 2.4 0 0 1 5.4 4Z"/>
     <path d="M7.8 10.8h.02M12 10.8h.02M16.2 10.8h.02" stroke="${color.gold}" stroke-width="2.6"/>`,
    { weight: 1.9 },
  ),

  'common/icon_close_by_dialog.png': icon(13.33, 13.33, '<path d="M4 4l16 16M20 4 4 20"/>', {
    weight: 2.4,
    stroke: color.hint,
  }),
  'common/icon_close.png': cross(16, color.alert, '#fff'),
  'common/general_btn.png': picture(
    24,
    24,
    `<circle cx="12" cy="12" r="11" fill="${gold}"/><circle cx="12" cy="12" r="7.4" fill="${color.card}"/><circle cx="12" cy="12" r="3.2" fill="${gold}"/>`,
  ),
  'main/scene_module/btn_close_blue.png': cross(16.33, color.greyBlue, color.card),
  'main/scene_module/icon_close_circle_black.png': cross(16, '#0D0F11', color.textSoft),
  'main/live_tournament/icon_eraser.png': icon(
    18.5,
    17.5,
    `<path d="M13.6 3.6 20.4 10.4a1.6 1.6 0 0 1 0 2.2L13 20H8.2L3.6 15.4a1.6 1.6 0 0 1 0-2.2L11.4 3.6a1.6 1.6 0 0 1 2.2 0Z"/><path d="M8 9l7.4 7.6M13 20h7.6"/>`,
    { stroke: '#B2923E', weight: 1.9 },
  ),

  'upgrade/app_update_close.png': icon(23.33, 23.33, '<circle cx="12" cy="12" r="11"/><path d="M8 8l8 8M16 8l-8 8"/>', {
    weight: 1.3,
  }),
  'upgrade/bg_top.png': picture(290, 116, upgrade()),
  'guest/union.png': picture(332, 220, venueAtNight()),
};

/**
 * Makes the two states of a tab from shapes on the 24-unit grid: `tab('mine', …)` yields
 * `main/tabbar/mine_unactive.png` and `main/tabbar/mine_active.png`. `rest` is an outline in the
 * hint colour. `chosen` is filled, and `detail` holds the strokes that would vanish in that
 * filling; a tab without such strokes leaves it out and gets an empty group.
 */
function tab(name, { rest, chosen, detail = '' }) {
  // In the active icon `detail` must follow `chosen`, or the filled shape would cover it. It is
  // stroked in the page colour, so it looks cut out of the shape. Colours come from the two
  // groups, and a shape that sets its own attribute overrides them, as the handles of the
  // `official` cup do with `fill="none"`.
  return {
    [`main/tabbar/${name}_unactive.png`]: icon(22, 22, rest, { stroke: color.hint }),
    [`main/tabbar/${name}_active.png`]: icon(
      22,
      22,
      `<g fill="${color.chosenTab}" stroke="${color.chosenTab}">${chosen}</g><g stroke="${color.page}">${detail}</g>`,
    ),
  };
}

/**
 * A disc with a cross on it, where `ground` colours the disc and `stroke` the cross. The caller
 * picks the contrast: `btn_close_blue.png` puts a dark cross on a lighter disc, the other way
 * round from `icon_clear.png`.
 */
function cross(size, ground, stroke) {
  // The disc switches its stroke off on purpose. With the weight of 2.2 it would reach 11.6 + 1.1
  // = 12.7 from the centre, beyond the 12 units the grid has, and be clipped on four sides.
  return icon(
    size,
    size,
    `<circle cx="12" cy="12" r="11.6" fill="${ground}" stroke="none"/><path d="M8 8l8 8M16 8l-8 8"/>`,
    {
      stroke,
      weight: 2.2,
    },
  );
}

/**
 * Takes one entry of `levels`, whose position gives both the file name and the words: index 0 is
 * labelled 大众 and index 1 becomes VIP1 in `img_vip1.png`. Reordering the palette's list therefore
 * moves colours to other badges, and a longer list makes more files.
 */
function vip(words, { light, deep, ink }) {
  // The metal stays light over the first 40% of the diagonal and then runs to `deep`. The shape is
  // drawn twice so that the outline can be faint while the filling stays solid. Its right side
  // slants from 33 to 29, so the middle of the shape lies near 16, left of the picture's own
  // middle at 16.67, and the words are centred at 15.9 to suit.
  return picture(
    33.33,
    16.67,
    `<defs>${linear('metal', [0, 0], [1, 1], [0, light], [0.4, light], [1, deep])}</defs>
     <path d="M4.6 1H33L29 15.67H4.6A3.6 3.6 0 0 1 1 12.1V4.6A3.6 3.6 0 0 1 4.6 1Z" fill="url(#metal)"/>
     <path d="M4.6 1H33L29 15.67H4.6A3.6 3.6 0 0 1 1 12.1V4.6A3.6 3.6 0 0 1 4.6 1Z" fill="none" stroke="${ink}" stroke-width=".6" opacity=".4"/>
     ${text(words, 15.9, 12.1, 10.4, { fill: ink, weight: 800 })}`,
  );
}

/**
 * Returns markup for a square of 96 with its corners filled, not rounded. The light comes from
 * above: its centre is at 20% of the height. The mark is 58 high with 19 units above and below it,
 * so a new size needs a new position.
 */
function appIcon() {
  return `<defs>${radial('lamp', [0.5, 0.2, 0.9], [0, '#39424D'], [1, color.page])}</defs>
    <rect width="96" height="96" fill="url(#lamp)"/>${mark(25.5, 19, 58)}`;
}

/** The middle stays free: the loading dots turn there. */
function launch() {
  // A large suit in outline: the group supplies the gold stroke, and `suit` is given `none` as its
  // colour so that no filling hides the night behind it. Each is turned about its own centre. The
  // centres lie near the sides, so the picture's edge crops the shapes; the spade at x 32 with
  // size 210, for instance, begins left of 0.
  const ghost = (name, x, y, size, turn) =>
    `<g transform="rotate(${turn} ${x} ${y})" fill="none" stroke="${color.gold}" stroke-width=".12" opacity=".16">${suit(name, x, y, size, 'none')}</g>`;
  // Paint order matters: night, lamp, ghosts, then the brand on top. The lamp's last stop has no
  // opacity, so its ellipse shows no rim. The brand ends with the text at 352 and the lower suits
  // begin near 640 - 110 = 530, which leaves the space between for the dots. The last text is
  // centred on 183, not 180, because letter spacing also follows the last character; half of 6
  // moves the visible words back to the middle.
  return `<defs>
      ${linear('night', [0, 0], [0, 1], [0, '#1D232A'], [0.45, color.page], [1, '#0B0C0E'])}
      ${radial('lamp', [0.5, 0.5, 0.5], [0, '#C08A48', 0.24], [0.5, '#C08A48', 0.07], [1, '#C08A48', 0])}
    </defs>
    <rect width="360" height="800" fill="url(#night)"/>
    <ellipse cx="180" cy="230" rx="300" ry="300" fill="url(#lamp)"/>
    ${ghost('spade', 32, 150, 210, -14)}${ghost('heart', 342, 96, 190, 16)}
    ${ghost('club', 338, 640, 220, 12)}${ghost('diamond', 18, 690, 230, -10)}
    ${mark(136, 160, 96)}
    ${wordmark(180, 304, 40, { anchor: 'middle' })}
    <rect x="110" y="324" width="140" height="1" fill="url(#goldFade)"/>
    ${text('掼蛋竞技平台', 183, 352, 15, { fill: color.gold, weight: 400, extra: 'letter-spacing="6"' })}`;
}

function emptyTable() {
  // The pivot (38.6, 80) lies below the picture, whose height is 71.33, so a turn swings the card
  // sideways as in a hand of cards. Its x is the card's own middle, 24.6 + 14, so a turn of 0
  // leaves the card upright in the centre.
  const card = (turn, fill) =>
    `<g transform="rotate(${turn} 38.6 80)"><rect x="24.6" y="13" width="28" height="40" rx="4" fill="${fill}" stroke="#4C5666" stroke-width="1.3"/></g>`;
  // The side cards come first and the upright one last, lighter and on top of both. The heart sits
  // at its centre: 13 + 40 / 2 = 33.
  return `${card(-20, '#1A1F25')}${card(20, '#1A1F25')}${card(0, '#252C35')}
    ${suit('heart', 38.6, 33, 14, '#4C5666')}
    <path d="M10 64.5H67" stroke="#39424D" stroke-width="1.6" stroke-linecap="round"/>
    <path d="M61 6l1.5 3.8 3.8 1.5-3.8 1.5L61 16.6l-1.5-3.8-3.8-1.5 3.8-1.5Z" fill="${color.goldDeep}"/>`;
}

function upgrade() {
  // The two upper corners are rounded by 12 and the lower ones are square, and the sky ends in the
  // card colour, so a surface of that colour can join below without a seam. The glow has radius 78
  // around y 56 and is cut off by the picture above and below. The hull, the heart and the two
  // flames are all symmetrical about x 145, half of 290; moving the figure means changing each of
  // them.
  return `<defs>${linear('sky', [0, 0], [0, 1], [0, '#343D47'], [1, color.card])}
      ${radial('glow', [0.5, 0.5, 0.5], [0, color.gold, 0.4], [1, color.gold, 0])}</defs>
    <path d="M0 116V12A12 12 0 0 1 12 0H278A12 12 0 0 1 290 12V116Z" fill="url(#sky)"/>
    <circle cx="145" cy="56" r="78" fill="url(#glow)"/>
    ${line('<path d="M40 30v18M52 70v12M238 26v14M250 62v20M72 20v10M216 78v12"/>', color.goldDeep, 1.5)}
    <path d="M145 14c15 12 20 30 17 50l9 11v13l-15-7h-22l-15 7V75l9-11c-3-20 2-38 17-50Z" fill="${gold}"/>
    ${suit('heart', 145, 47, 19, color.red)}
    <path d="M137 86h16l-8 22Z" fill="${color.alert}"/><path d="M141 86h8l-4 12Z" fill="${color.goldLight}"/>`;
}

/** A card hall by night, its lower third calm enough for a line of text. */
function venueAtNight() {
  // One curved roof, mirrored about x 166, the middle of the picture. `y` is the height of the
  // eave tips, `half` the reach to either side, and `height` how far the ridge rises above the
  // tips. The lower edge hangs 13 below `y`.
  const roof = (y, half, height) => {
    // For `roof(32, 84, 22)` the tips are at 82 and 250 and the ridge is at y 10, running from
    // about 144 to 188.
    const [l, r] = [166 - half, 166 + half];
    // The 22 and 46 are fixed lengths while the ridge scales with `half`. With `half` under about
    // 70 the control points of each slope would pass one another (46 / 0.66) and the curve would
    // bend back.
    return `<path d="M${l} ${y}c5 9 11 13 22 13H${r - 22}c11 0 17-4 22-13C${r - 46} ${y - 3} ${166 + half * 0.34} ${y - height * 0.5} ${166 + half * 0.26} ${y - height}H${166 - half * 0.26}C${166 - half * 0.34} ${y - height * 0.5} ${l + 46} ${y - 3} ${l} ${y}Z" fill="${gold}"/>`;
  };
  // The left edges are chosen so that the row mirrors about 166 with windows 18 wide: the first
  // begins 78 to the left and the last ends at 244, 78 to the right. That is why the step across
  // the middle is 26 and the others are 28. The bars have the wall's colour, so the light seems
  // divided by them.
  const windows = [88, 116, 144, 170, 198, 226]
    .map(
      (x) =>
        `<rect x="${x}" y="100" width="18" height="40" rx="2" fill="url(#lit)"/><path d="M${x + 9} 100v40M${x} 114h18" stroke="${color.card}" stroke-width="1.6"/>`,
    )
    .join('');
  // The cord begins at y 92, just under the lower roof, whose edge hangs at 78 + 13 = 91. The two
  // calls use 62 and 270, each 104 from the middle, which puts the lanterns beside the wall that
  // begins at 76.
  const lantern = (x) =>
    `<path d="M${x} 92v6" stroke="${color.goldDeep}" stroke-width="1.4"/><ellipse cx="${x}" cy="106" rx="8" ry="7.5" fill="${color.red}"/><path d="M${x - 4} 99h8M${x - 4} 113h8M${x} 114v7" stroke="${color.gold}" stroke-width="1.8" stroke-linecap="round"/>`;
  // The hall is drawn in full size and shrunk to 80%; the shift of 33.2 keeps it centred, since
  // 166 × 0.8 + 33.2 = 166. Walls and windows precede the lower roof, which covers the wall's top
  // edge. The fade lies outside the scaled group and comes last: it starts clear at y 96 and is
  // solid from 96 + 0.8 × 124 = 195.2, so the foot of the hall sinks into the dark.
  return `<defs>
      ${radial('glow', [0.5, 0.5, 0.5], [0, '#C08A48', 0.4], [1, '#C08A48', 0])}
      ${linear('fade', [0, 0], [0, 1], [0, '#111112', 0], [0.8, '#111112'])}
      ${linear('lit', [0, 0], [0, 1], [0, '#FFE7A6'], [1, '#C98F3E'])}
    </defs>
    <ellipse cx="166" cy="92" rx="166" ry="92" fill="url(#glow)"/><g transform="translate(33.2 -2) scale(.8)">
    <rect x="112" y="44" width="108" height="30" fill="${color.card}"/>
    <rect x="142" y="47" width="48" height="17" rx="3" fill="${color.ink}" stroke="${color.gold}"/>
    ${['spade', 'heart', 'club', 'diamond'].map((name, i) => suit(name, 150.5 + i * 10.4, 55.5, 7.5, i % 2 ? color.red : color.textSoft)).join('')}
    ${roof(32, 84, 22)}
    <rect x="76" y="88" width="180" height="56" fill="${color.card}"/>${windows}
    ${roof(78, 128, 16)}${lantern(62)}${lantern(270)}
    <rect x="58" y="142" width="216" height="7" rx="2" fill="${gold}"/><rect x="40" y="152" width="252" height="7" rx="2" fill="${gold}" opacity=".55"/>
    </g><rect y="96" width="332" height="124" fill="url(#fade)"/>`;
}
