/*
 * Draws the pictures of the card table, its buttons, seats, countdowns and replay controls, and
 * exports them as one object from image path to drawing. Most helpers return a finished drawing
 * made through `world`, which sets the scale to 1 unless the caller overrides it. A few, such as
 * `ring`, `clock`, `bell` and `hand`, are bare markup that still has to be placed in a picture.
 * Signs made for a 24-unit grid go through `grid` or `player`; others are written in the picture's
 * own units. The export runs on import, so the arrow helpers have to precede it.
 */
import { gold, line, linear, mark, picture, radial, suit, text, wordmark } from '../kit.mjs';
import { color } from '../palette.mjs';

/** The card table. Its world is 2400 units wide, as many as a phone has pixels, so these are drawn one to one. */
const world = (width, height, content, options) => picture(width, height, content, { scale: 1, ...options });
/**
 * May name `inFolder` before its declaration because the body runs later, when the export is
 * built.
 */
const common = (pictures) => inFolder('gameGd/common', pictures);
/**
 * Joins folder and name with a slash and leaves the drawing untouched. A leading slash in a name
 * or a trailing one in the folder would give a doubled slash in the key.
 */
const inFolder = (folder, pictures) =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${folder}/${name}`, drawn]));

/** Labels lie over the buttons and are white: these grounds are deep enough to carry them. */
const paints = {
  green: ['#3A9C6C', '#1D6A45', '#0F3F28', gold],
  amber: ['#C48C32', '#87561A', '#523209', gold],
  dark: ['#37424E', '#212932', '#0E1216', gold],
  grey: ['#4A525D', '#343B45', '#1B2026', '#5B6572'],
};

/** A button whose label sits `raise` above the middle; the rest below is its thickness and shadow. */
const plate = (paint, width, height, raise) => {
  // The first two colours shade the face from top to bottom, the third is the visible thickness
  // and the last the rim. A name that `paints` lacks throws here, while the module loads.
  const [top, bottom, side, rim] = paints[paint];
  // Height of the face, solved so that its middle falls where the label sits. For a height of 140
  // and a `raise` of 5 it is 2 × (70 - 5 - 8) = 114: the face spans 8 to 122, and its middle is
  // 65, which is 5 above 70. A greater `raise` therefore also makes the face lower.
  const tall = 2 * (height / 2 - raise - 8);
  // Corners are rounded by 36 until the face is less than 72 high; from there half the height
  // makes the ends fully round and keeps the radius within what the shape can hold.
  const r = Math.min(36, tall / 2);
  // How far the side shows below the face. The room left works out as 2 × `raise` + 4, so a
  // `raise` of 3 or more gives the full 10, and a smaller one gives less. Either way the side ends
  // at least 4 units above the picture's lower edge, which leaves space for the blurred shadow.
  const lip = Math.min(10, height - tall - 12);
  return world(
    width,
    height,
    `<defs>${linear('fill', [0, 0], [0, 1], [0, top], [1, bottom])}<filter id="fall"><feGaussianBlur stdDeviation="4"/></filter></defs>
     <rect x="12" y="${16 + lip}" width="${width - 24}" height="${tall - 8}" rx="${r}" fill="#000" opacity=".5" filter="url(#fall)"/>
     <rect x="8" y="${8 + lip}" width="${width - 16}" height="${tall}" rx="${r}" fill="${side}"/>
     <rect x="9.5" y="9.5" width="${width - 19}" height="${tall - 3}" rx="${r - 1.5}" fill="url(#fill)" stroke="${rim}" stroke-width="3"/>
     <rect x="${r}" y="13" width="${width - 2 * r}" height="2" rx="1" fill="#fff" opacity=".28"/>`,
  );
};

/**
 * A dark tone for the veils and the empty seats, distinct from `color.ink`, which colours the
 * black suits on the buttons.
 */
const ink = '#0C1012';
/** The page around the table goes on with the table's own felt, so nobody sees where one ends. */
const felt = (scale) =>
  picture(
    2400,
    1080,
    `<defs>${radial('felt', [0.5, 0.42, 0.62], [0, '#28604F'], [0.16, '#255A4A'], [0.55, '#15392F'], [0.75, '#0F2821'], [0.9, '#0B1C17'])}</defs>
     <rect width="2400" height="1080" fill="url(#felt)"/>`,
    { scale, colors: false },
  );

const banner = (width, height, opacity, trimmed = true) =>
  world(
    width,
    height,
    `<defs>${linear('veil', [0, 0], [1, 0], [0, ink, 0], [0.22, ink, opacity], [0.78, ink, opacity], [1, ink, 0])}</defs>
     <rect width="${width}" height="${height}" fill="url(#veil)"/>
     ${trimmed ? `<rect width="${width}" height="2" fill="url(#goldFade)"/><rect y="${height - 2}" width="${width}" height="2" fill="url(#goldFade)"/>` : ''}`,
  );

/**
 * Outline and words share `fill`, and `ground` lies beneath. The radius is half of the drawn
 * height, so the ends are full half circles. The baseline sits 0.36 of the letter size below the
 * middle, which centres the characters by eye: for a height of 50 and size 32 it is 25 + 11.52 =
 * 36.52.
 */
const chip = (width, height, words, ground, fill, size) =>
  world(
    width,
    height,
    `<rect x="1.5" y="1.5" width="${width - 3}" height="${height - 3}" rx="${height / 2 - 1.5}" fill="${ground}" stroke="${fill}" stroke-width="2"/>
     ${text(words, width / 2, height / 2 + size * 0.36, size, { fill })}`,
  );

/**
 * The size is fixed for two characters: at 34 each they take about 68 of the 108 units. A longer
 * label needs a wider picture, not just other words.
 */
const room = (words, ground, light) =>
  world(
    108,
    50,
    `<rect x="1" y="1" width="106" height="48" rx="12" fill="${ground}"/>${text(words, 54, 37, 34, { fill: light, weight: 700 })}`,
  );

/**
 * `metal` goes straight into the `fill` attribute, so it can be a plain colour, as for the fourth
 * place, or a reference to a gradient, as for the second and third. The stroke of 3 reaches 1.5
 * beyond the points, which is why they keep 2 to 3 units from the edges.
 */
const place = (words, metal, shade, inked) =>
  world(
    90,
    57,
    `<path d="M13 3H77L88 28.5 77 54H13L2 28.5Z" fill="${metal}" stroke="${shade}" stroke-width="3" stroke-linejoin="round"/>
     ${text(words, 45, 40, 32, { fill: inked, weight: 700 })}`,
  );

/**
 * An empty seat with a sign above its words. `sign` is in the picture's own units, not on the
 * 24-unit grid, and has to end well above the words, whose baseline is 148; the two signs in use
 * stay within 52 to 102. The circle is centred on 97 both ways, so in a picture 200 high it sits 3
 * above the middle.
 */
const seat = (words, sign) =>
  world(
    194,
    200,
    `<circle cx="97" cy="97" r="78" fill="${ink}" fill-opacity=".62" stroke="${gold}" stroke-width="3" stroke-dasharray="10 9"/>
     ${line(sign, color.gold, 7)}${text(words, 97, 148, 34, { fill: color.text, weight: 500 })}`,
  );

/**
 * The stroke straddles the radius, so half of it and one spare unit are taken off to keep the ring
 * inside the picture. `ring(170, 12, …)` has radius 85 - 6 - 1 = 78 and covers 72 to 84.
 * `Countdown_bg.png` and `Countdown_1.png` use the same size and width, so that one fits exactly
 * over the other; change them together.
 */
const ring = (size, width, stroke, ground = 'none') =>
  `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2 - width / 2 - 1}" fill="${ground}" stroke="${stroke}" stroke-width="${width}"/>`;
/**
 * Only the definition of the gradient. A picture that paints with `url(#clock)` must also put this
 * into its own `<defs>`, as both countdown rings do.
 */
const clock = linear('clock', [0, 0], [1, 1], [0, '#B6F08C'], [1, '#2FA866']);

/**
 * The knob's centre is at 32 or at 118 - 32 = 86, so it keeps the same gap of 6 to the track's end
 * in either state. Both states share one size and can be swapped without a shift.
 */
const toggle = (on) =>
  world(
    118,
    64,
    `<rect x="2" y="2" width="114" height="60" rx="30" fill="${on ? color.goldDeep : '#39424D'}"/>
     <circle cx="${on ? 86 : 32}" cy="32" r="24" fill="${on ? '#FFF7D6' : '#8C96A3'}"/>`,
  );

/**
 * Drawn on the 24-unit grid, so it has to go through `grid`; placed directly in a `world` picture
 * it would be a tiny shape in the corner.
 */
const bell = `<path d="M12 4.6a7 7 0 0 1 7 7V16H5V11.6a7 7 0 0 1 7-7Z"/><path d="M3 19.6H21M12 4.4V2.6M9.6 2.4h4.8"/>`;
/**
 * Fits a sign from the 24-unit grid into a picture of any proportion without distorting it.
 * `weight` counts in grid units and grows with the sign: 2 becomes about 6.6 in a picture 84 by
 * 79.
 */
const grid = (width, height, content, stroke = color.textSoft, weight = 1.9) => {
  // The shorter side decides, so the sign fits both ways.
  const unit = Math.min(width, height) / 24;
  // What the longer side has left over is split evenly. At 84 by 79 the unit is 79 / 24 and the
  // sign moves 2.5 to the right and 0 down; at 33 by 25 it moves 4 to the right.
  return world(
    width,
    height,
    `<g transform="translate(${(width - 24 * unit) / 2} ${(height - 24 * unit) / 2}) scale(${unit})">${line(content, stroke, weight)}</g>`,
  );
};

/**
 * Leaving out `fill` gives the grey state: a dark ground and a dull suit in place of the
 * card-white ground and the suit's own colour. The shape and its position are the same in both, so
 * a button can change state in place.
 */
const suitButton = (name, fill) =>
  world(
    60,
    60,
    `<rect x="2" y="2" width="56" height="56" rx="14" fill="${fill ? color.face : '#2B333C'}"/>${suit(name, 30, 30, 38, fill ?? '#59636F')}`,
  );

/**
 * The picture stays 287 by 155 whatever the frame's height, so the two boxes can replace each
 * other. Both frames are centred on y 75: 6 + 138 / 2 and 22 + 106 / 2. `waist` counts from the
 * top of the picture, not of the frame, and without it there is no dividing line.
 */
const box = (top, height, waist) =>
  world(
    287,
    155,
    `<rect x="3" y="${top}" width="281" height="${height}" rx="20" fill="#12181C" fill-opacity=".78" stroke="${gold}" stroke-width="2"/>
     ${waist ? `<rect x="20" y="${waist}" width="247" height="1.5" fill="url(#goldFade)" opacity=".6"/>` : ''}`,
  );

/**
 * The radius of 27 is half the drawn height of 54, which makes a pill. Three characters at 34 fill
 * about 102 of the 149 units.
 */
const tribute = (words, ground) =>
  world(
    149,
    56,
    `<rect x="1" y="1" width="147" height="54" rx="27" fill="${ground}"/>${text(words, 74.5, 40, 34, { fill: '#FFF4CF', weight: 700 })}`,
  );
/**
 * A pennant for a single character: the sides reach down to 62 and the notch rises to 50 in the
 * middle, so the baseline at 40 leaves the character clear of it.
 */
const seal = (word, ground) =>
  world(
    60,
    65,
    `<path d="M4 2H56V62L30 50 4 62Z" fill="${ground}" stroke="#FFE9A8" stroke-width="2.5" stroke-linejoin="round"/>${text(word, 30, 40, 34, { fill: '#FFF4CF' })}`,
  );

/**
 * Written for a picture of 123 by 124 and coloured by its own attributes, so it goes into `world`
 * as it is, without `grid` or `line`.
 */
const hand = `<path d="M50 96C38 92 26 80 18 66C14 58 24 52 31 59L40 69V22A9 9 0 0 1 58 22V50L88 56A13 13 0 0 1 98 70L92 98A14 14 0 0 1 78 109H64A18 18 0 0 1 50 96Z" fill="#FFF3D9" stroke="${color.goldShade}" stroke-width="4" stroke-linejoin="round"/>`;

/**
 * `Table_bg.png` comes out at 2400 × 0.5 by 1080 × 0.5, which is 1200 by 540, the size at which
 * `Table_light.png` is drawn, so the light fits over the felt one to one. `stand_up_icon.png` and
 * `stand_up.png` repeat the same path at different sizes and colours; a change to the figure
 * belongs in both. `gameGd/board` gets its other pictures from `share.mjs`, so names there must
 * differ across the two.
 */
export default {
  ...inFolder('gameGd/table', {
    'Table_bg.png': felt(0.5),
    'Room_bg.png': felt(0.25),
    'offline_bg.jpg': felt(0.25),
    'Table_light.png': world(
      1200,
      540,
      `<defs>${radial('lamp', [0.5, 0.5, 0.5], [0, '#E6C98A', 0.16], [0.2, '#DDB878', 0.13], [0.6, '#C08A48', 0.05], [1, '#C08A48', 0])}</defs>
       <ellipse cx="600" cy="270" rx="600" ry="270" fill="url(#lamp)"/>`,
      { colors: false },
    ),
    'logo.png': world(
      348,
      125,
      `<g opacity=".3">${mark(10, 20, 86, '#08120F', '#2B6B57')}${wordmark(84, 86, 57, { fill: '#08120F' })}</g>`,
    ),
    'table_small.png': world(
      938,
      824,
      `<defs>${radial('felt', [0.5, 0.42, 0.62], [0, '#2A6653'], [1, '#123229'])}</defs>
       <rect x="8" y="8" width="922" height="808" rx="150" fill="#14100A"/><rect x="12" y="12" width="914" height="800" rx="146" fill="none" stroke="${gold}" stroke-width="4"/>
       <rect x="46" y="46" width="846" height="732" rx="116" fill="url(#felt)"/><rect x="74" y="74" width="790" height="676" rx="92" fill="none" stroke="${color.gold}" stroke-opacity=".3" stroke-width="3"/>
       <g opacity=".4">${mark(419, 342, 140, '#0A1F19', '#2B6B57')}</g>`,
    ),
  }),

  ...common({
    'btn_green.png': plate('green', 341, 140, 5),
    'btn_yellow.png': plate('amber', 341, 140, 5),
    'btn_green_small.png': plate('green', 281, 140, 5),
    'btn_yellow_small.png': plate('amber', 281, 140, 5),
    'offline_btn_green.png': plate('green', 252, 147, 14),
    'offline_btn_yellow.png': plate('amber', 252, 147, 14),
    'offline_btn_grey.png': plate('grey', 252, 147, 14),
    'btn_tidy.png': plate('dark', 341, 140, 4),
    'btn_grey.png': plate('grey', 341, 140, 4),
    'btn_recover.png': plate('dark', 341, 140, 4),
    'btn_tidy_small.png': plate('dark', 281, 120, 4),
    'btn_tidy_grey_small.png': plate('grey', 281, 120, 4),
    'btn_one_tidy.png': plate('dark', 281, 120, 4),
    'btn_trust.png': plate('amber', 341, 140, 5),
    'game_btn_ready.png': plate('green', 431, 150, 8),
    'game_btn_invite.png': plate('dark', 431, 150, 8),

    'menu.png': grid(120, 120, '<path d="M7 8.4H17M7 12H17M7 15.6H17"/>', color.gold, 1.5),
    'stand_up_icon.png': grid(
      80,
      80,
      '<circle cx="14.2" cy="4.6" r="2.3"/><path d="M14.2 9.2V14.6L12.4 20.8M14.2 14.6 16.6 20.8M14.2 9.6 18.2 12.4M4.4 8.4V20.6M4.4 14.8H9.6V20.6"/>',
      color.gold,
    ),
    'btn_ranking.png': world(
      207,
      85,
      `<rect x="3" y="3" width="201" height="79" rx="39" fill="#12181C" fill-opacity=".78" stroke="${gold}" stroke-width="2"/>
       <path d="M36 58V42H49V30H62V48H75V58Z" fill="${gold}"/>${text('排名', 132, 56, 38, { weight: 500 })}`,
    ),
    'btn_caipan.png': world(
      204,
      105,
      `<rect x="3" y="9" width="198" height="87" rx="43" fill="#12181C" fill-opacity=".78" stroke="${gold}" stroke-width="2"/>`,
    ),
    'Call_img.png': grid(84, 79, bell, color.gold, 2),
    'info_bg.png': box(6, 138, 68),
    'info_bg_s.png': box(22, 106),
    'board_btn_arrow.png': grid(33, 25, '<path d="M8 3.5 16.5 12 8 20.5"/>', color.gold, 3.2),
    'arrow.png': world(37, 22, `<path d="M18.5 0 37 22H0Z" fill="${color.card}"/>`),
    'black_arrow.png': world(59, 42, '<path d="M29.5 0 59 42H0Z" fill="#000" fill-opacity=".9"/>'),
    'question.png': grid(
      44,
      44,
      '<circle cx="12" cy="12" r="10"/><path d="M9 9.4a3 3 0 1 1 4.4 2.7c-1 .5-1.4 1-1.4 2M12 17.2v.02"/>',
      color.hint,
    ),
    'btn_oppen.png': toggle(true),
    'btn_colse.png': toggle(false),

    'suit_bg.png': world(
      510,
      90,
      `<rect x="12" y="14" width="486" height="68" rx="34" opacity=".4"/><rect x="2" y="2" width="506" height="74" rx="37" fill="#161C21" stroke="${color.line}" stroke-width="2"/>`,
    ),
    'spades.png': suitButton('spade', color.ink),
    'hearts.png': suitButton('heart', color.red),
    'clubs.png': suitButton('club', color.ink),
    'diamonds.png': suitButton('diamond', color.red),
    'spades_grey.png': suitButton('spade'),
    'hearts_grey.png': suitButton('heart'),
    'clubs_grey.png': suitButton('club'),
    'diamonds_grey.png': suitButton('diamond'),

    'Countdown_bg.png': world(170, 170, ring(170, 12, '#2B333C', '#0E1316')),
    'Countdown_1.png': world(170, 170, `<defs>${clock}</defs>${ring(170, 12, 'url(#clock)')}`),
    'big_countdown_bg.png': world(414, 414, ring(414, 22, gold)),
    'time_bank_bg.png': world(
      449,
      254,
      `<defs>${radial('lamp', [0.5, 0.5, 0.5], [0, '#F67534', 0.4], [1, '#F67534', 0])}</defs><ellipse cx="224.5" cy="127" rx="224" ry="100" fill="url(#lamp)"/>
       <rect x="74" y="92" width="301" height="70" rx="35" fill="#1A100B" stroke="#F67534" stroke-width="2.5"/>`,
    ),
    'playing.png': chip(189, 50, '出牌中', '#0E1316', '#B6F08C', 32),
    'bg_tips_big.png': banner(840, 125, 0.86),
    'bg_tips.png': banner(893, 80, 0.97), // over the buttons of the straight flushes
    'bg_tips_shallow.png': banner(972, 134, 0.5, false),
    'Img_hand.png': world(123, 124, hand),
    'drag_tips.png': world(
      420,
      95,
      `<path d="M26 25H196L210 5 224 25H394A24 24 0 0 1 418 49V69A24 24 0 0 1 394 93H26A24 24 0 0 1 2 69V49A24 24 0 0 1 26 25Z" fill="#12181C" fill-opacity=".94" stroke="${color.goldDeep}" stroke-width="2"/>`,
    ),
    'our_play.png': chip(216, 80, '己方级牌', color.ownSide, '#E4EEFF', 42),
    'opponent_play.png': chip(216, 80, '对方级牌', color.otherSide, '#FFE9E4', 42),
    'open_room.png': room('开室', '#1F6B4A', '#D9F7E6'),
    'close_room.png': room('闭室', '#7A4A1C', '#FFE9C9'),
    'blue_arrow.png': grid(50, 50, '<path d="M6 15l6-6 6 6"/>', '#86A1B2', 2.4),
    'green_arrow.png': grid(50, 50, '<path d="M9 6l6 6-6 6"/>', color.gold, 2.2),
    'Back_btn.png': world(28, 50, line('<path d="M24 4 5 25 24 46"/>', color.text, 5)),
    'close.png': grid(60, 60, '<path d="M5 5l14 14M19 5 5 19"/>', color.hint, 2),
    'id.png': world(
      34,
      34,
      `<rect x="1" y="5" width="32" height="24" rx="5" fill="${color.hint}"/>${text('ID', 17, 23.5, 17, { fill: color.card, weight: 800 })}`,
    ),
    'stand_up.png': grid(
      42,
      42,
      '<circle cx="14.2" cy="4.6" r="2.3"/><path d="M14.2 9.2V14.6L12.4 20.8M14.2 14.6 16.6 20.8M14.2 9.6 18.2 12.4M4.4 8.4V20.6M4.4 14.8H9.6V20.6"/>',
      color.text,
      2.2,
    ),
  }),

  ...inFolder('gameGd/avatar', {
    'Head_rim.png': world(
      160,
      160,
      `<circle cx="80" cy="80" r="79.5" fill="${gold}"/><circle cx="80" cy="80" r="75" fill="${color.card}"/>`,
    ),
    'card_back.png': world(
      57,
      80,
      `<rect x="1" y="1" width="55" height="78" rx="8" fill="${color.card}" stroke="#0C0E11" stroke-width="2"/><rect x="5" y="5" width="47" height="70" rx="5" fill="none" stroke="${gold}" stroke-width="2"/>`,
    ),
    'light.png': world(
      95,
      120,
      `<defs><filter id="glow" x="-40%" y="-40%" width="180%" height="180%"><feGaussianBlur stdDeviation="5"/></filter></defs>
       <rect x="16" y="17" width="63" height="86" rx="11" fill="none" stroke="#FF5A3C" stroke-width="9" filter="url(#glow)"/><rect x="17.5" y="18.5" width="60" height="83" rx="10" fill="none" stroke="#FFB38A" stroke-width="3"/>`,
    ),
    'teammate.png': world(
      147,
      48,
      `<rect x="1" y="1" width="145" height="46" rx="23" fill="#0E1316" fill-opacity=".86" stroke="${color.goldDeep}" stroke-width="2"/>`,
    ),
    'bg_name.png': world(220, 50, '<rect width="220" height="50" rx="25" fill="#0B0D0D" fill-opacity=".68"/>'),
    'sid_down.png': seat('坐下', '<path d="M97 52v46M76 80l21 20 21-20"/>'),
    'invite.png': seat('邀请', '<path d="M97 54v48M73 78h48"/>'),
    'readyed.png': chip(140, 53, '已准备', '#12382A', '#9BE8BE', 33),
    'Countdown_0.png': world(160, 160, `<defs>${clock}</defs>${ring(160, 12, 'url(#clock)', 'rgba(8,12,14,.5)')}`),
    'First.png': place('头游', gold, '#6B4E12', '#3B2A05'),
    'Second.png': place('二游', 'url(#silver)', '#4B5563', '#1F2935'),
    'Third.png': place('三游', 'url(#bronze)', '#5A3418', '#3A1F0C'),
    'Fourth.png': place('末游', '#39424D', '#1B2026', color.textSoft),
  }),

  ...inFolder('gameGd/jinGong', {
    'jin_gong.png': tribute('进贡中', '#8C2A1E'),
    'huan_gong.png': tribute('还贡中', '#1F5D8C'),
    'kang_gong.png': world(
      113,
      60,
      `<rect x="1" y="1" width="111" height="58" rx="14" fill="#8C2A1E" stroke="${gold}" stroke-width="3"/>${text('抗贡', 56.5, 44, 39, { fill: '#FFF4CF' })}`,
    ),
    'jin_gong_icon.png': seal('贡', '#B42A2A'),
    'huan_gong_icon.png': seal('还', '#1A64AB'),
    'point.png': world(21, 24, `<circle cx="10.5" cy="12" r="8" fill="#FFF4CF"/>`),
  }),

  ...inFolder('gameGd/replay', {
    'replay_back.png': world(73, 73, line('<path d="M46 13 23 36.5 46 60"/>', color.text, 6.5)),
    'play.png': player('<path d="M9.4 7.2 17.4 12l-8 4.8Z" fill="currentColor"/>'),
    'pause.png': player('<path d="M9.4 7.8v8.4M14.6 7.8v8.4" stroke-width="2.6"/>'),
    'next_left.png': player('<path d="M15.6 7.6 10 12l5.6 4.4Z" fill="currentColor"/><path d="M7.8 7.6v8.8"/>', false),
    'next_right.png': player(
      '<path d="M8.4 7.6 14 12l-5.6 4.4Z" fill="currentColor"/><path d="M16.2 7.6v8.8"/>',
      false,
    ),
  }),

  ...inFolder('gameGd/board', {
    'close.png': grid(
      90,
      90,
      `<circle cx="12" cy="12" r="9" fill="${color.card}"/><path d="M8.8 8.8l6.4 6.4M15.2 8.8l-6.4 6.4"/>`,
      color.textSoft,
      1.4,
    ),
  }),
};

/**
 * A replay control. `ringed` draws the circle around the sign and is switched off for the two step
 * buttons. As a function declaration it can stand below the export that calls it.
 */
function player(sign, ringed = true) {
  // The scale of 3.29 brings the 24-unit grid to 78.96, just inside the 79 of the picture. The
  // colour is set once on the group, and both the stroke and the filled triangles follow it
  // through `currentColor`; a sign that named its own colour would drop out of that. The ring
  // reaches 10.6 + 0.8 = 11.4 from the centre, so it is not clipped.
  return world(
    79,
    79,
    `<g transform="scale(3.29)" color="${color.gold}">${line(`${ringed ? '<circle cx="12" cy="12" r="10.6"/>' : ''}${sign}`, 'currentColor', 1.6)}</g>`,
  );
}
