/*
 * Makes the small signs, cards and backgrounds of the pages and exports them as one object from
 * file path to picture. Single-colour signs come from the shared glyphs through small() or icon(),
 * while larger pictures are put together by the functions after the export. Some of those, such as
 * room, medal and side, return a finished picture; others, such as tile, player, cup and stage,
 * return bare markup that the caller wraps with a size. Gradient ids like ground are repeated from
 * one function to another, so two fragments that define the same id should not be put into one
 * picture.
 */
import { backdrop, glyphs, gold, icon, line, linear, picture, radial, suit, text } from '../kit.mjs';
import { color } from '../palette.mjs';

/** Small signs, backgrounds and pictures of the pages: home, matches, venues and zones, rankings, messages. */
const inFolder = (folder, pictures) =>
  Object.fromEntries(Object.entries(pictures).map(([name, drawn]) => [`${folder}/${name}.png`, drawn]));
/**
 * The glyph is given by its key in glyphs, and a misspelt key is not caught here but passes
 * undefined on to icon(). Signs that are not square or need another line weight call icon()
 * directly, as the match lock does.
 */
const small = (glyph, stroke, size = 16) => icon(size, size, glyphs[glyph], { stroke, weight: 2 });

/**
 * The functions used here stand further down and can be called because function declarations are
 * hoisted; as const arrows they would throw while the module loads. Names may contain slashes, so
 * details/bg_team becomes main/live_tournament/details/bg_team.png. Paths ending in .jpg or .jpeg
 * are written out whole, since inFolder() appends .png.
 */
export default {
  ...inFolder('common', {
    icon_arrow_down: icon(12, 12, '<path d="M4 8.4l8 8 8-8"/>', { stroke: color.hint, weight: 2.6 }),
    icon_arrow_up: icon(12, 12, '<path d="M4 15.6l8-8 8 8"/>', { stroke: color.hint, weight: 2.6 }),
    open_room: room('开室', '#1F6B4A', '#D9F7E6'),
    close_room: room('闭室', '#7A4A1C', '#FFE9C9'),
    icon_scene_coupon: picture(
      20.73,
      14.67,
      `<path d="M2.3 .6H18.4A1.7 1.7 0 0 1 20.1 2.3V5a2.4 2.4 0 0 0 0 4.7v2.7a1.7 1.7 0 0 1-1.7 1.7H2.3A1.7 1.7 0 0 1 .6 12.4V9.7A2.4 2.4 0 0 0 .6 5V2.3A1.7 1.7 0 0 1 2.3.6Z" fill="${gold}"/>${suit('spade', 10.37, 7.33, 8.6, color.ink)}`,
    ),
  }),
  'main/homepage/icon_view_grey.png': small('eye', color.hint),
  'main/shop/icon_search.png': small('search', color.off),

  ...inFolder('main/scene_module', {
    back: icon(12, 12, glyphs.forward, { stroke: color.hint, weight: 2.4 }),
    icon_arrow_forward_blue: icon(14, 14, glyphs.forward, { stroke: color.blue, weight: 2.4 }),
    btn_delete_blue: small('bin', color.blue, 18),
    card_bag_yellow: small('ticket', color.gold),
    icon_add_circle: small('add', color.ink, 18),
    icon_add_circle_blue: small('add', color.blue, 18),
    icon_add_circle_yellow: small('add', color.gold, 18),
    icon_delete_circle_blue: small('remove', color.blue, 18),
    icon_calendar: small('calendar', color.hint),
    icon_calendar_blue: small('calendar', color.blue),
    icon_copy_yellow: small('copy', color.gold),
    icon_draft: small('page', color.ink, 18),
    icon_game_handle: small('cards', color.hint),
    icon_id_blue: small('id', color.blue),
    icon_id_grey: small('id', color.hint),
    icon_people: small('people', color.hint),
    icon_phone_blue: small('phone', color.blue),
    icon_phone_grey: small('phone', color.hint),
    icon_photograph_blue: small('camera', color.blue, 32),
    icon_ticket_grey: small('ticket', color.hint),
    icon_match_lock: icon(11.67, 13.33, glyphs.lock, { stroke: color.hint, weight: 2.2 }),

    bg_default_community: picture(332, 176, backdrop(332, 176, ['#22384A', '#12202B'])),
    bg_match_unlock: picture(332, 86.67, tile('#2C3742', color.card, color.gold)),
    bg_match_lock: picture(332, 86.67, tile('#25292E', '#191C20', '#4C5666')),
    bg_upload_image: picture(100, 100, upload('<circle cx="50" cy="50" r="48"', 34)),
    bg_upload_square_image: picture(100, 100, upload('<rect x="2" y="2" width="96" height="96" rx="14"', 34)),

    icon_match_spin_egg: format(egg()),
    icon_match_scene_single: format(player(30, 1)),
    icon_match_online_single: format(
      `<rect x="13" y="3" width="34" height="54" rx="6" fill="${color.ink}" stroke="${gold}" stroke-width="2.4"/><g transform="translate(9.6 11) scale(.68)">${player(30, 1)}</g>`,
    ),
    icon_match_scene_double: format(player(19, 0.82) + player(41, 0.82, 'url(#silver)')),
    icon_match_four_person_non_duplex: format(
      `${player(19, 0.82)}${player(41, 0.82, 'url(#silver)')}<path d="M24 55h12" stroke="${color.red}" stroke-width="3" stroke-linecap="round"/>`,
    ),
    icon_match_scene_team: format(
      `<g opacity=".75">${player(12, 0.62, 'url(#silver)', 10)}${player(48, 0.62, 'url(#silver)', 10)}</g>${player(22, 0.76)}${player(38, 0.76)}`,
    ),
    icon_match_multi_type: format(
      `<path d="M6 52V38H22V26H38V14H54V52Z" fill="${gold}" opacity=".9"/>${[14, 30, 46].map((x, i) => suit(['spade', 'heart', 'club'][i], x, 46, 9, i === 1 ? color.red : color.ink)).join('')}`,
    ),
  }),

  ...inFolder('main/scene_module/rank', {
    first: medal(1, gold, '#6B4E12', '#3B2A05'),
    second: medal(2, 'url(#silver)', '#4B5563', '#1F2935'),
    third: medal(3, 'url(#bronze)', '#5A3418', '#3A1F0C'),
    podium: picture(340, 144.5, podium()),
  }),

  ...inFolder('main/union', {
    icon_cancel_set_top: small('down', color.textSoft),
    icon_on_set_top: small('up', '#00BFFF'),
    icon_set_top: picture(
      26,
      26,
      `<path d="M0 0H16A10 10 0 0 1 26 10V26Z" fill="${gold}"/><g transform="translate(11.5 2.5) scale(.5)">${line(glyphs.up, color.ink, 2.8)}</g>`,
    ),
    icon_create_community: icon(
      18,
      18,
      '<path d="M4 10.6 12 4l8 6.6V18.4A1.8 1.8 0 0 1 18.2 20.2H5.8A1.8 1.8 0 0 1 4 18.4Z"/><path d="M12 11v5.6M9.2 13.8h5.6"/>',
      { stroke: color.gold, weight: 2 },
    ),
    icon_game_handle_black: small('cards', color.ink, 18),
    icon_game_handle_yellow: small('cards', color.gold, 18),
    icon_handler_community: small('cards', color.gold),
    icon_id_community: small('id', color.hint),
    icon_people_community: small('people', color.hint),
    icon_join_room_grey: small('enter', color.textSoft, 18),
    bg_desk: picture(340, 150, desk()),
  }),

  ...inFolder('main/person_center/message', {
    icon_address: small('place', color.hint),
    icon_date: small('calendar', color.hint),
    icon_people: small('people', color.hint),
    icon_coupon_grey: small('ticket', color.hint),
    icon_coupon_blue: small('ticket', color.blue),
    icon_go: icon(12, 12, glyphs.forward, { stroke: color.gold, weight: 2.4 }),
  }),

  ...inFolder('main/live_tournament', {
    logo: picture(
      80,
      80,
      `${backdrop(80, 80, ['#7A2C2A', '#2A1214'], { shapes: false })}<g transform="translate(13 11) scale(2.25)">${cup()}</g>${suit('heart', 40, 30, 13, color.red)}`,
    ),
    icon_close_transparent: icon(
      24,
      24,
      '<circle cx="12" cy="12" r="10.6"/><path d="M8.4 8.4l7.2 7.2M15.6 8.4l-7.2 7.2"/>',
      { stroke: color.text, weight: 1.4 },
    ),
    img_empty: picture(
      46.67,
      46.67,
      `<circle cx="23.33" cy="23.33" r="22.5" fill="${color.card}" stroke="${color.line}" stroke-dasharray="4 3"/><g transform="translate(11.3 11.3)">${line(glyphs.people, color.greyBlue, 1.5)}</g>`,
    ),
    'sign_up/bg_user_info': picture(340, 68, tile('#27313B', color.card, color.greyBlue)),
    'details/bg_team': picture(
      165,
      180,
      `<defs>${linear('ground', [0, 0], [0, 1], [0, '#2A3440'], [1, '#171C22'])}</defs><rect x=".5" y=".5" width="164" height="179" rx="10" fill="url(#ground)" stroke="${color.line}"/>`,
    ),
    'details/bg_left_team': side(color.ownSide),
    'details/bg_right_team': side(color.otherSide),
  }),
  'main/live_tournament/details/bg_screen.jpg': picture(360, 200, stage(360, 200)),
  'main/online_match/bg_sign_in.jpeg': picture(340, 240, backdrop(340, 240, ['#2B3846', '#161C22'])),
  'main/official_match/bg_stage.png': picture(360, 220, stage(360, 220, color.page)),
};

/**
 * Made for two full-width characters: at size 11.5 they take 23 of the 34 units, while a third
 * would bring them to 34.5 and past the plate. The x of 17 is the middle of the plate.
 */
function room(words, ground, light) {
  return picture(
    34,
    16.67,
    `<rect width="34" height="16.67" rx="4" fill="${ground}"/>${text(words, 17, 12.5, 11.5, { fill: light, weight: 700 })}`,
  );
}

/** A wide card with a sheen from the left and faint suits at the right, where an icon may stand. */
function tile(left, right, edge) {
  // Drawn at 340 by 90 whatever the picture's size, so the smaller ones, 332 by 86.67 and 340 by
  // 68, show its upper left part. The coloured edge starts at x 0 for that reason and is never cut
  // off. Both bands of the sheen move 50 to the left on the way down, which keeps them parallel.
  return `<defs>${linear('ground', [0, 0], [1, 0.3], [0, left], [1, right])}</defs>
    <rect width="340" height="90" fill="url(#ground)"/><path d="M210 0H250L200 90H160Z" fill="#fff" opacity=".035"/><path d="M268 0H278L228 90H218Z" fill="#fff" opacity=".035"/>
    <rect width="3" height="90" fill="${edge}"/>`;
}

/**
 * The frame arrives as an unfinished tag, such as a circle without its closing slash, because the
 * fill and the dashed stroke are appended to it here. A complete element would give broken markup.
 * The camera is scaled from a grid of 24 and centred across: size 34 puts it at x 33 to 67. It
 * starts at y 23, which leaves more room below it.
 */
function upload(frame, size) {
  return `${frame} fill="${color.card}" stroke="${color.greyBlue}" stroke-width="1.5" stroke-dasharray="5 4"/>
    <g transform="translate(${50 - size / 2} 23) scale(${size / 24})">${line(glyphs.camera, color.blue, 1.4)}</g>`;
}

/**
 * Gives the match signs their common canvas of 60 by 60. Their content is laid out for it, with x
 * 30 as the middle.
 */
function format(content) {
  return picture(60, 60, content);
}

/**
 * The figure is drawn around its own origin, 24 up and down and 19 to either side, so x is its
 * middle and scaling keeps it in place; y moves it down from the middle of the canvas. Two players
 * at 19 and 41 with scale 0.82 overlap by about 9 units, where the later one covers the earlier
 * and the outline in the card colour parts them. The online sign shrinks a whole player by 0.68
 * and shifts it by 9.6, and 9.6 + 30 * 0.68 brings it back to x 30, the middle of the phone.
 */
function player(x, scale, fill = gold, y = 0) {
  return `<g transform="translate(${x} ${30 + y}) scale(${scale})"><circle cy="-13" r="11" fill="${fill}" stroke="${color.card}" stroke-width="1.5"/>
    <path d="M-19 24C-19 8-10 1 0 1S19 8 19 24Z" fill="${fill}" stroke="${color.card}" stroke-width="1.5"/>${suit('heart', 0, 13, 9, color.red)}</g>`;
}

/**
 * The two arrows round the egg are mirror images about x 30 but written out separately, so a
 * change to one has to be repeated for the other with x replaced by 60 - x.
 */
function egg() {
  return `<path d="M30 10C40 10 46 23 46 33A16 17 0 0 1 14 33C14 23 20 10 30 10Z" fill="${gold}"/>${suit('heart', 30, 32, 14, color.red)}
    ${line('<path d="M6 38a25 25 0 0 0 16 17M54 38a25 25 0 0 1-16 17M22 49.5 22.5 55.5 16 56M38 49.5 37.5 55.5 44 56"/>', color.textSoft, 2)}`;
}

/**
 * The ribbon is painted before the disc, which starts at y 6.5 and so hides the ribbon's lower
 * ends at y 11. The number takes an ink of its own, darker than the edge, to stand out from the
 * metal.
 */
function medal(place, metal, edge, ink) {
  return picture(
    26,
    26,
    `<path d="M6 1h5l2 6 2-6h5l-4 10h-6Z" fill="${color.red}"/><circle cx="13" cy="15.5" r="9" fill="${metal}" stroke="${edge}"/>${text(place, 13, 20, 12.5, { fill: ink, weight: 800 })}`,
  );
}

/** Three steps side by side. Pictures stand on them, names and points on their fronts, which fade into what is below. */
function podium() {
  // Listed in paint order, not from left to right: the winner's step comes last. The steps touch
  // without a gap, silver ending at x 114 where gold begins and gold ending at 226 where bronze
  // begins, so a new width moves its neighbours. Slant tells how far the back edge is drawn in at
  // the left and right, which turns the outer steps towards the middle.
  const steps = [
    { x: 4, width: 110, y: 74, slant: [14, 0], metal: 'silver', shine: '#C9D0DA' },
    { x: 226, width: 110, y: 82, slant: [0, 14], metal: 'bronze', shine: '#D09A68' },
    { x: 114, width: 112, y: 50, slant: [9, 9], metal: 'gold', shine: color.goldLight },
  ];
  // The metal's name is part of the gradient ids, which keeps the three steps from sharing one.
  // The spot of light sits midway between the centres of the front and back edges: for silver
  // these are 59 and 66, and 4 + 55 + 14 / 4 gives 62.5. Fronts reach down to y 145, just beyond
  // the picture's 144.5, so no line of background is left below. The glow lies over the front and
  // has faded out at 40 percent of its height.
  const step = ({ x, width, y, slant: [left, right], metal, shine }) => `
    <defs>${linear(`glow-${metal}`, [0, 0], [0, 1], [0, shine, 0.26], [0.4, shine, 0])}
      ${linear(`front-${metal}`, [0, 0], [0, 1], [0, '#35414D'], [1, color.card])}</defs>
    <path d="M${x + left} ${y - 9}H${x + width - right}L${x + width} ${y}H${x}Z" fill="#4A5865"/>
    <ellipse cx="${x + width / 2 + (left - right) / 4}" cy="${y - 4.5}" rx="${width * 0.34}" ry="3" fill="${shine}" opacity=".55" filter="url(#spot)"/>
    <rect x="${x}" y="${y}" width="${width}" height="${145 - y}" fill="url(#front-${metal})"/>
    <rect x="${x}" y="${y}" width="${width}" height="${145 - y}" fill="url(#glow-${metal})"/>
    <rect x="${x}" y="${y}" width="${width}" height="2" fill="url(#${metal === 'gold' ? 'goldAcross' : metal})"/>`;
  // The blur filter is defined once for the three spots. Its area is made three times as high as
  // the shape because a spot is just 6 units tall, and the usual margin of a tenth would cut the
  // blur off in a straight line.
  return `<defs><filter id="spot" x="-20%" y="-100%" width="140%" height="300%"><feGaussianBlur stdDeviation="1.6"/></filter></defs>
    ${steps.map(step).join('')}`;
}

function desk() {
  // Seats come before the table so that its edge covers part of them. The corner radius of 56 is
  // half the table's height, which makes its ends round, and the felt keeps the same form 10 units
  // further in with a radius of 46. In each pair of cards the second overlaps the first by 5 units
  // and carries the suit at x + 1.5, its own middle; index 0 gives the red heart and index 1 the
  // spade.
  return `${backdrop(340, 150, ['#1B252E', color.card], { shapes: false })}
    <defs>${radial('felt', [0.5, 0.4, 0.7], [0, '#2A6653'], [1, '#143A2F'])}</defs>
    ${[
      [70, 24],
      [270, 24],
      [40, 112],
      [300, 112],
    ]
      .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="13" fill="#2B333C" stroke="${color.goldDeep}"/>`)
      .join('')}
    <rect x="50" y="20" width="240" height="112" rx="56" fill="#14100A" stroke="${gold}" stroke-width="2"/><rect x="60" y="30" width="220" height="92" rx="46" fill="url(#felt)"/>
    ${[
      [96, 56, -14],
      [244, 96, 12],
    ]
      .map(
        ([x, y, turn], i) =>
          `<g transform="rotate(${turn} ${x} ${y})"><rect x="${x - 22}" y="${y - 13}" width="19" height="27" rx="3" fill="${color.face}"/><rect x="${x - 8}" y="${y - 13}" width="19" height="27" rx="3" fill="${color.face}" stroke="#8F8B80" stroke-width=".6"/>${suit(i ? 'spade' : 'heart', x + 1.5, y, 11, i ? color.ink : color.red)}</g>`,
      )
      .join('')}`;
}

/**
 * A fragment centred on x 12. The logo enlarges it by 2.25 and shifts it by 13, which puts its
 * axis at 13 + 12 * 2.25 = 40, the middle of the 80 wide picture, where the heart is laid over the
 * bowl.
 */
function cup() {
  return `<path d="M7 3.5h10v6.5a5 5 0 0 1-10 0Z" fill="${gold}"/>${line('<path d="M6.8 5.5H3.6v1.2a3.4 3.4 0 0 0 3.6 3.4M17.2 5.5h3.2v1.2a3.4 3.4 0 0 1-3.6 3.4"/>', color.gold, 1.4)}
    <path d="M10.8 14.5h2.4v3.5H16a1 1 0 0 1 1 1v1.8H7V19a1 1 0 0 1 1-1h2.8Z" fill="${gold}"/>`;
}

/** A stage under lamps; at the bottom it fades into the page. */
function stage(width, height, below = '#101418') {
  // A beam starts 20 units above the picture, 6 wide, and opens to twice the spread at the lower
  // edge, around the point to. At a width of 360 the left one goes from x 34 to the stretch
  // between 100 and 192. It has no fill of its own and takes the gradient from the group around
  // it.
  const beam = (x, spread, to) => `<path d="M${x - 3} -20H${x + 3}L${to + spread} ${height}H${to - spread}Z"/>`;
  // Centred above the upper edge, so just the lower rim of the glow shows, 6 units before the
  // blur. The lamps are listed by the same x as the beams, and the two lists have to agree.
  const lamp = (x) => `<ellipse cx="${x}" cy="-6" rx="16" ry="12" fill="#F2DFA0" opacity=".35" filter="url(#soft)"/>`;
  const middle = width / 2;
  // The ground ends in the colour given as below, so a caller passing the page's colour gets a
  // picture that runs into the page without a seam. The beams have faded out at 90 percent of
  // their height and leave that edge undisturbed.
  return `<defs>${linear('ground', [0, 0], [0, 1], [0, '#2B3947'], [1, below])}${linear('beam', [0, 0], [0, 1], [0, '#F2DFA0', 0.3], [0.9, '#F2DFA0', 0])}
      ${radial('floor', [0.5, 0.5, 0.5], [0, '#C9A65E', 0.2], [1, '#C9A65E', 0])}</defs>
    <rect width="${width}" height="${height}" fill="url(#ground)"/><ellipse cx="${middle}" cy="${height * 0.62}" rx="${width * 0.55}" ry="${height * 0.36}" fill="url(#floor)"/>
    <g fill="url(#beam)" filter="url(#soft)">${beam(34, 46, middle - 34)}${beam(width - 34, 46, middle + 34)}${beam(middle, 62, middle)}</g>
    ${[34, middle, width - 34].map(lamp).join('')}`;
}

/**
 * Both teams get the same plate, wide at the top and narrower below, and the colour alone tells
 * them apart. The outline is symmetrical, so neither side needs a mirrored version.
 */
function side(fill) {
  return picture(
    59.67,
    18.67,
    `<path d="M0 0H59.67L53 14.67A6 6 0 0 1 47.5 18.67H12.2A6 6 0 0 1 6.7 14.67Z" fill="${fill}"/>`,
  );
}
