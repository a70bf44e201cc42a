import { backdrop, glyphs, gold, icon, line, linear, mark, picture, radial, suit, text } from '../kit.mjs';
import { color, levels } from '../palette.mjs';

/** Membership levels, honours and the personal pages. */
const inFolder = (folder, pictures) =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${folder}/${name}.png`, drawn]));
/**
 * The index is shifted back by from, so names and level numbers stay true to the full list. With
 * from 1, as for the avatar borders, the first picture is v1.png, drawn from levels[1] as level 1,
 * and no v0.png is made.
 */
const eachLevel = (folder, draw, from = 0) =>
  Object.fromEntries(levels.slice(from).map((level, i) => [`${folder}/v${i + from}.png`, draw(level, i + from)]));

/**
 * Signs on a canvas of 100 by 100, with the key as file name. A part in #ground looks cut out of
 * the metal, like the heart on the egg. The swap is plain text replacement, so a sign may hold
 * neither a longer colour beginning with #face nor a reference to url(#ground), as both would be
 * changed too. A #face that escapes the swap raises no error, since it is itself a valid hex
 * colour, a pale pink.
 */
const honours = {
  king_of_heads: crown(50, 49, 1),
  veteran_player:
    '<path d="M50 26l7 15.5 17 2-12.6 11.5 3.4 16.8L50 63.3 35.2 71.8 38.6 55 26 43.5l17-2Z" fill="#face"/>',
  king_of_goudan: `${crown(50, 24, 0.5)}<path d="M50 37C64 37 73 53 73 63A23 20.5 0 0 1 27 63C27 53 36 37 50 37Z" fill="#face"/>${suit('heart', 50, 62, 23, '#ground')}`,
  peak_challenger:
    '<path d="M24 70 42 42l8 11 6-7 20 24Z" fill="#face"/><path d="M55 44V26" stroke="#face" stroke-width="2.5"/><path d="M56 26 70 31 56 36Z" fill="#face"/>',
  best_partner: `<g transform="translate(-10 0)">${suit('heart', 50, 50, 34, '#face')}</g><g transform="translate(10 0)" stroke="#ground" stroke-width="1.5">${suit('heart', 50, 50, 34, '#face')}</g>`,
};
const trophy = (place) =>
  `<path d="M37 27h26v17a13 13 0 0 1-26 0Z" fill="#face"/>${line('<path d="M36 32H27v3a9 9 0 0 0 10 9M64 32h9v3a9 9 0 0 1-10 9"/>', '#face', 3.2)}<path d="M47 56h6v8h8v7H39V64h8Z" fill="#face"/>${text(place, 50, 48, 18, { fill: '#ground', weight: 800 })}`;

/**
 * Each of the five honours yields two files, in metal and in grey, while the three official places
 * exist as won medals alone. Where two spreads give the same path the later one wins silently. The
 * .jpg background has its path written out because inFolder() appends .png.
 */
export default {
  ...Object.fromEntries(
    Object.entries(honours).flatMap(([name, sign]) => [
      [`main/scene_module/honor/obtained/${name}.png`, badge(sign, gold, '#7A2422')],
      [`main/scene_module/honor/not_obtain/${name}.png`, badge(sign, '#525C69', '#262D35')],
    ]),
  ),
  ...inFolder('main/scene_module/honor/obtained', {
    official_champion: badge(trophy(1), gold, '#7A2422'),
    official_runner_up: badge(trophy(2), 'url(#silver)', '#2D4D7C'),
    official_third_place: badge(trophy(3), 'url(#bronze)', '#2C5B4C'),
  }),

  ...eachLevel('main/person_center/vip_info/vip_bg', (level, i) => card(level, i, 355)),
  ...eachLevel('main/person_center/vip_intro/vip_bg', (level, i) => card(level, i, 320)),
  ...eachLevel('main/person_center/vip_intro/vip_logo', (level, i) => picture(96, 96, jewel(48, 48, 1, level, i))),
  ...eachLevel('main/person_center/vip_info/vip_avatar_border', frame, 1),
  ...eachLevel('main/person_center/vip_intro/dialog', (level, i) =>
    picture(
      333,
      205,
      `<defs>${linear('ground', [0, 0], [0, 1], [0, '#39424D'], [1, color.card])}${radial('lampOver', [0.5, 0.5, 0.5], [0, level.light, 0.34], [1, level.light, 0])}</defs>
       <path d="M0 205V62A17 17 0 0 1 17 45H316A17 17 0 0 1 333 62V205Z" fill="url(#ground)"/><ellipse cx="166" cy="82" rx="150" ry="80" fill="url(#lampOver)"/>
       ${jewel(166.5, 72, 1.4, level, i)}`,
    ),
  ),
  'main/person_center/vip_intro/bg/dark.png': picture(360, 800, backdrop(360, 800, ['#20272F', '#0F1215']), {
    scale: 2,
  }),
  'main/person_center/vip_intro/bg/light.jpg': picture(
    360,
    800,
    backdrop(360, 800, ['#303A45', color.page], { light: 0.3 }),
    { scale: 2 },
  ),
  ...inFolder('main/person_center/vip_intro', {
    'indicate/arrow': picture(13.33, 13.33, `<path d="M6.67 1.5 12.5 10.8H.83Z" fill="${gold}"/>`),
    'indicate/dot': picture(13.33, 13.33, `<circle cx="6.67" cy="6.67" r="3" fill="${color.hint}"/>`),
    'indicate/locked': icon(13.33, 13.33, glyphs.lock, { stroke: color.hint, weight: 2.4 }),
    'prerogative_icon/locked': picture(
      16,
      16,
      `<circle cx="8" cy="8" r="8" fill="${color.line}"/><g transform="translate(3.3 2.8) scale(.39)">${line(glyphs.lock, color.textSoft, 2.6)}</g>`,
    ),
  }),

  ...inFolder('main/person_center', {
    'user_info/btn': picture(73.33, 26.67, `<rect width="73.33" height="26.67" rx="13.33" fill="${gold}"/>`),
    'common_use_function/icon_sign': icon(16, 16, `${glyphs.calendar}<path d="M8.8 14.8l2.2 2.2 4.2-4.2"/>`, {
      stroke: color.gold,
      weight: 1.9,
    }),
    'common_use_function/icon_card': duo(
      '<path d="M5 7.4V6a2 2 0 0 1 2-2h10"/><rect x="3.4" y="7.4" width="17.2" height="12.8" rx="2.4"/>',
      '<path d="M20.4 11.6H16a2.2 2.2 0 0 0 0 4.4h4.4"/>',
    ),
    'common_use_function/icon_record': duo(
      glyphs.page.replace('M8 12.6h7M8 16.2h4.4', ''),
      '<path d="M8 12.6h7M8 16.2h4.4"/>',
    ),
    'common_use_function/icon_collect': duo(glyphs.star, '<path d="M9.6 13.2a3 3 0 0 0 4.8 0"/>'),
    'common_use_function/icon_service': duo(
      '<path d="M4.4 15V11.6a7.6 7.6 0 0 1 15.2 0V15a4.6 4.6 0 0 1-4.6 4.8h-2"/>',
      '<rect x="3" y="11.8" width="3.8" height="5.6" rx="1.6"/><rect x="17.2" y="11.8" width="3.8" height="5.6" rx="1.6"/>',
    ),
    photo_bg: picture(360, 190, backdrop(360, 190, ['#33404D', color.card], { light: 0.3 })),
    change_phone_number: picture(
      120,
      120,
      `<defs>${radial('lampOver', [0.5, 0.5, 0.5], [0, '#C08A48', 0.3], [1, '#C08A48', 0])}</defs><circle cx="60" cy="60" r="60" fill="url(#lampOver)"/>
       <rect x="36" y="14" width="48" height="92" rx="10" fill="${color.card}" stroke="${gold}" stroke-width="3"/><rect x="42" y="25" width="36" height="62" rx="4" fill="${color.raised}"/>
       ${mark(51.5, 42, 26)}<path d="M55 97h10" stroke="${color.gold}" stroke-width="3" stroke-linecap="round"/>`,
    ),
    'customer_service/header': picture(340, 170, service()),
    'facial_recognition_verify/bg_upload_passport': picture(
      200,
      126,
      `<rect x="1" y="1" width="198" height="124" rx="10" fill="${color.card}" stroke="${color.greyBlue}" stroke-dasharray="6 5"/><g transform="translate(58 22) scale(3.5)">${line(glyphs.id, color.greyBlue, 0.8)}</g>
       <circle cx="139" cy="90" r="14" fill="${gold}"/><path d="M139 83v14M132 90h14" stroke="${color.ink}" stroke-width="2.6" stroke-linecap="round"/>`,
    ),
    'facial_recognition_verify/img_upload_success': shield(color.green, '<path d="M45 59l11 11 20-21"/>'),
    'facial_recognition_verify/img_wait_for_review': shield(
      color.gold,
      '<circle cx="60" cy="58" r="18"/><path d="M60 48V59L67 64"/>',
    ),
  }),
};

/** What becomes of a name that was sent in, in a light of its colour. */
function shield(light, sign) {
  // The light fades to nothing exactly at the rim of its circle, so no edge shows. Signs bring
  // geometry without colours: the group around them sets the stroke and turns the fill off, so the
  // clock's circle stays a ring.
  return picture(
    120,
    120,
    `<defs>${radial('lampOver', [0.5, 0.5, 0.5], [0, light, 0.4], [1, light, 0])}</defs><circle cx="60" cy="60" r="60" fill="url(#lampOver)"/>
     <path d="M60 18 92 29V57C92 78 79 92 60 101C41 92 28 78 28 57V29Z" fill="${gold}"/><g fill="none" stroke="${color.ink}" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${sign}</g>`,
  );
}

/**
 * Drawn around its own origin, 30 to either side and from -24 to 25, so x and y place the middle
 * and scaling does not shift it. At (50, 24) and scale 0.5 it covers x 35 to 65 and y 12 to 36.5.
 */
function crown(x, y, scale) {
  return `<g transform="translate(${x} ${y}) scale(${scale})"><path d="M-25 16-30-14-14-2 0-24 14-2 30-14 25 16Z" fill="#face"/><rect x="-25" y="19" width="50" height="6" rx="3" fill="#face"/></g>`;
}

/** An enamelled medal in a wreath of laurel. */
function badge(sign, metal, ground) {
  // The right-hand rotation acts first: the leaf, upright at the top of the medal, tilts by 30
  // degrees about its own middle near (50, 9), and then travels round the centre by turn. In the
  // other order the tilt would swing it about a point it has already left.
  const leaf = (turn) =>
    `<g transform="rotate(${turn} 50 50) rotate(30 50 9)"><path d="M50 .6C54.4 5 54.2 12.6 50 17C45.8 12.6 45.6 5 50 .6Z" fill="${metal}"/><path d="M50 4V15" stroke="#000" stroke-opacity=".28" stroke-width=".7"/></g>`;
  // Seven leaves, 17 degrees apart, climb the left side from near the bottom. The mirrored copy in
  // the picture makes the right side, leaving a gap of 40 degrees between the leaf positions below
  // and a wider one above.
  const laurel = [-160, -143, -126, -109, -92, -75, -58].map(leaf).join('');
  const ring = (r, look) => `<circle cx="50" cy="50" r="${r}" ${look}/>`;
  // Laurel is painted first so that the metal disc covers the inner ends of the leaves. The row of
  // dots is a dashed line with dashes of length 0, which the round caps turn into dots. Its circle
  // of radius 34.2 is about 214.9 long, and 214.9 / 3.58 gives 60 dots without a seam; a new
  // radius needs a new gap. The sign is shrunk to 0.74 about its point (50, 49), which lands on
  // the centre.
  return picture(
    100,
    100,
    `<defs>${radial('enamel', [0.42, 0.3, 0.8], [0, `color-mix(in srgb, ${ground} 78%, #fff)`], [0.55, ground], [1, `color-mix(in srgb, ${ground} 62%, #000)`])}</defs>
     ${laurel}<g transform="matrix(-1 0 0 1 100 0)">${laurel}</g>
     <g filter="url(#drop)">${ring(36.5, `fill="${metal}"`)}</g>
     ${ring(34.2, 'fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="1.3" stroke-dasharray="0 3.58" stroke-linecap="round"')}
     ${ring(31.6, 'fill="url(#enamel)" stroke="#000" stroke-opacity=".35" stroke-width=".9"')}
     <path d="M23 44A28 28 0 0 1 77 44A34 24 0 0 0 23 44Z" fill="#fff" opacity=".07"/>
     <g transform="translate(50 50) scale(.74) translate(-50 -49)" filter="url(#drop)">${sign.replaceAll('#face', metal).replaceAll('#ground', ground)}</g>`,
  );
}

/** A membership card: calm at the left for the name, the mark at the right, below it a dark strip for the progress. */
function card({ light, deep, ink }, level, width) {
  // The strip below starts at 0.36 of the width and is 0.13 high, and the two add up to this 0.49.
  // For a width of 355 that is 127.8 + 46.15 = 173.95, so the three factors change together.
  const height = width * 0.49;
  // Levels 1 and 2 start from a tone mixed with the deep one and get a stronger sheen. Level 0
  // runs from deep to the plain card colour, and other levels from light to deep.
  const bright = level === 1 || level === 2;
  // Grey words are to be read on the card of everybody.
  const ground = level ? [bright ? `color-mix(in srgb, ${light} 62%, ${deep})` : light, deep] : [deep, color.card];
  return picture(
    width,
    height,
    `<defs>${linear('ground', [0, 0], [1, 1], [0, ground[0]], [1, ground[1]])}</defs>
     <rect width="${width}" height="${height}" fill="url(#ground)"/>
     <path d="M${width * 0.5} 0h50L${width * 0.4} ${height}h-50Z" fill="#fff" opacity="${bright ? 0.16 : 0.04}"/>
     <g opacity=".14">${mark(width * 0.7, height * 0.08, height * 0.9, ink, light)}</g>
     <rect y="${width * 0.36}" width="${width}" height="${width * 0.13}" fill="${color.ink}" fill-opacity=".88"/>
     ${level === 3 ? `<rect x="1" y="1" width="${width - 2}" height="${height - 2}" rx="12" fill="none" stroke="${gold}" stroke-width="1.5" opacity=".7"/>` : ''}`,
  );
}

/**
 * Returns a fragment with its own gradient, not a picture, so callers can set it into a larger
 * drawing. The stone is drawn around (48, 48), which the last translate moves to the origin, so x
 * and y are its centre. In the dialog, at y 72 and scale 1.4, it spans y 13.2 to 130.8 and rises
 * above the panel, which starts at 45. The id gem is fixed, so two levels in one picture would
 * clash.
 */
function jewel(x, y, scale, { light, deep, ink }, level) {
  const edge = level === 3 ? color.gold : light;
  return `<defs>${linear('gem', [0, 0], [0.4, 1], [0, light], [1, deep])}</defs>
    <g transform="translate(${x} ${y}) scale(${scale}) translate(-48 -48)">
      <path d="M48 6 84 27V69L48 90 12 69V27Z" fill="url(#gem)" stroke="${edge}" stroke-width="3" stroke-linejoin="round"/>
      <path d="M48 15 76 31.5V64.5L48 81 20 64.5V31.5Z" fill="none" stroke="${ink}" stroke-opacity=".35" stroke-width="1.5" stroke-linejoin="round"/>
      ${mark(33.5, 29, 38, ink, color.red)}</g>`;
}

function frame({ light, deep }, level) {
  const metal = level === 3 ? gold : 'url(#rim)';
  return picture(
    96.67,
    96.67,
    `<defs>${linear('rim', [0, 0], [1, 1], [0, light], [0.5, deep], [1, light])}</defs>
     <circle cx="48.33" cy="48.33" r="42.5" fill="none" stroke="${level === 3 ? '#121214' : deep}" stroke-width="5"/><circle cx="48.33" cy="48.33" r="44" fill="none" stroke="${metal}" stroke-width="2.5"/>
     <g transform="translate(48.33 8.5) scale(.36)">${crown(0, 0, 1).replaceAll('#face', metal)}</g>
     ${suit('heart', 48.33, 91, 10, metal)}`,
  );
}

/**
 * The inner group sets its own stroke, so the second part turns gold while the first keeps the
 * default of icon(). For the record sign the caller cuts the text lines out of the page glyph to
 * redraw them in gold; replace() needs that exact text and otherwise returns the glyph unchanged,
 * with grey lines left under the gold ones.
 */
function duo(grey, golden) {
  return icon(30.33, 30.33, `${grey}<g stroke="${color.gold}">${golden}</g>`, { weight: 1.5 });
}

function service() {
  // The three dots are centred on the gold bubble, which runs from x 88 to 216. The second
  // bubble's outline bends round the lower right corner of the first, so moving one means
  // redrawing the other.
  return `${backdrop(340, 170, ['#33404D', color.card], { light: 0.3, shapes: false })}
    <path d="M104 42h96a16 16 0 0 1 16 16v34a16 16 0 0 1-16 16h-62l-20 16v-16h-14a16 16 0 0 1-16-16V58a16 16 0 0 1 16-16Z" fill="${gold}"/>
    ${[124, 152, 180].map((x) => `<circle cx="${x}" cy="75" r="5.5" fill="${color.ink}"/>`).join('')}
    <path d="M214 76h30a12 12 0 0 1 12 12v26a12 12 0 0 1-12 12h-4v13l-15-13h-33a12 12 0 0 1-12-12v-1h18a18 18 0 0 0 16-18Z" fill="${color.greyBlue}"/>`;
}
