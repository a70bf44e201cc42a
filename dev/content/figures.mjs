/** People and things of a tournament, for pictures of it. A figure is some 200 high, its neck at x, y. */
import { gold, linear, mark, radial, suit, text } from '../../art/kit.mjs';
import { color } from '../../art/palette.mjs';

/** Places a drawing. */
export const group = (x, y, scale, content, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${content}</g>`;
/**
 * Fill and any extra attributes go into the markup as they are, so callers pass finished SVG
 * values, such as a colour or url(#shade), and quote extra attributes themselves.
 */
const shape = (path, fill, extra = '') => `<path d="${path}" fill="${fill}" ${extra}/>`;
/**
 * Round caps and joins let a thick stroke pass for a limb: arm() draws sleeves 20 wide with it,
 * and elbow and cuff come out rounded without shapes of their own.
 */
const line = (path, stroke, width) =>
  `<path d="${path}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/** A colour, and the same shape once more in the shade that falls on it. */
const lit = (path, fill) => shape(path, fill) + shape(path, 'url(#shade)');

/** The same dice for each picture, so that it always comes out the same. */
export function dice(seed) {
  // The state belongs to the returned function, so each call of dice() starts a run of its own.
  // Whoever shares one function also shares the order of draws: one more or one fewer random()
  // call changes everything drawn after it.
  let state = seed * 7919;
  return () => {
    // The product stays below 2^53, as the state is under 2^31, so the arithmetic is exact and the
    // run is the same everywhere. With seed 3 the state goes from 23757 to 399283910.
    state = (state * 16_807 + 11) % 2_147_483_647;
    // The remainder never reaches the divisor, so the result is at least 0 and below 1 (about
    // 0.186 for the first draw of seed 3). Math.floor(random() * length) therefore stays a valid
    // index.
    return state / 2_147_483_647;
  };
}

/**
 * Figures name these by id, as in url(#shade) or url(#near), and carry no definitions themselves.
 * They have to end up inside photo(), which puts this block into each picture. The wider region of
 * "near" leaves room for its stronger blur, which would otherwise be cut off at the edges.
 */
const defs = [
  linear('shade', [0, 0], [1, 1], [0, '#fff', 0.16], [0.45, '#fff', 0], [0.55, '#000', 0], [1, '#000', 0.34]),
  linear('gold', [0, 0], [0.25, 1], [0, color.goldLight], [0.45, color.gold], [1, color.goldDeep]),
  linear('beam', [0, 0], [0, 1], [0, '#FFE9B0', 0.34], [1, '#FFE9B0', 0]),
  radial('felt', [0.5, 0.35, 0.75], [0, '#3C9A6D'], [0.55, '#22704D'], [1, '#0F3B29']),
  radial('glow', [0.5, 0.5, 0.5], [0, '#FFE3A0', 0.6], [0.5, '#FFE3A0', 0.22], [1, '#FFE3A0', 0]),
  radial('corner', [0.5, 0.45, 0.75], [0.55, '#000', 0], [1, '#000', 0.55]),
  '<filter id="far"><feGaussianBlur stdDeviation="3.2"/></filter><filter id="near" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="5"/></filter>',
].join('');

/** A picture under warm lamps, darker towards its corners. */
export const photo = ([width, height], [top, bottom], content) => `
  <svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="Noto Sans CJK SC">
    <defs>${defs}${linear('wall', [0, 0], [0, 1], [0, top], [1, bottom])}</defs>
    <rect width="${width}" height="${height}" fill="url(#wall)"/>${content}
    <rect width="${width}" height="${height}" fill="url(#corner)"/></svg>`;

/** Out of focus, far away or right before the camera. */
export const blurred = (content, how = 'far') => `<g filter="url(#${how})">${content}</g>`;

/**
 * The keys are the first letters of card names. card() destructures what it finds here, so a name
 * that starts with another letter throws.
 */
const suitOf = { S: ['spade', color.ink], H: ['heart', color.red], C: ['club', color.ink], D: ['diamond', color.red] };

/** A card of 100 x 140 around its middle, "H10" for example. */
export const card = (name, x, y, turn = 0, scale = 1) => {
  // The first letter gives the suit and all the rest is the rank, which is why "H10" works with
  // its two digits.
  const [sign, fill] = suitOf[name[0]];
  // The black rectangle lies 3 lower than the face and is painted first, so only a strip of it
  // shows below as a shadow.
  return group(
    x,
    y,
    scale,
    `<rect x="-50" y="-67" width="100" height="140" rx="9" fill="#000" opacity=".3"/>
    <rect x="-50" y="-70" width="100" height="140" rx="9" fill="${color.face}" stroke="#B5B0A2"/>
    ${text(name.slice(1), -33, -38, 32, { fill })}${suit(sign, -33, -20, 22, fill)}${suit(sign, 8, 18, 62, fill)}`,
    turn,
  );
};

/**
 * Outline, shadow and the order of x, y, turn and scale match card(), so fan() can put either one
 * in the same place.
 */
export const cardBack = (x, y, turn = 0, scale = 1) =>
  group(
    x,
    y,
    scale,
    `<rect x="-50" y="-67" width="100" height="140" rx="9" fill="#000" opacity=".3"/>
    <rect x="-50" y="-70" width="100" height="140" rx="9" fill="${color.face}"/>
    <rect x="-43" y="-63" width="86" height="126" rx="5" fill="#7A2E35"/>
    <rect x="-36" y="-56" width="72" height="112" rx="3" fill="none" stroke="${color.gold}" stroke-width="2"/>
    ${mark(-20, -28, 56)}`,
    turn,
  );

/** Cards held like a hand, around x, y. Without names their backs are seen. */
export const fan = (cards, x, y, { scale = 1, spread = 11, turn = 0 } = {}) => {
  // A number becomes that many nulls, and a null is drawn as a back below. A list may also mix
  // names and nulls.
  const names = typeof cards === 'number' ? Array.from({ length: cards }, () => null) : cards;
  const held = names.map((name, i) => {
    // Leans are spread evenly around zero: five cards at 11 degrees give -22, -11, 0, 11 and 22.
    // With an even count no card stands upright.
    const lean = (i - (names.length - 1) / 2) * spread;
    const angle = (lean * Math.PI) / 180;
    // The cards turn about a point 260 below the middle one. At a lean of 22 degrees a card moves
    // about 97 sideways and 19 down, as y grows downwards. Math wants radians, but the third value
    // stays in degrees for rotate().
    const place = [Math.sin(angle) * 260, (1 - Math.cos(angle)) * 260, lean];
    return name ? card(name, ...place) : cardBack(...place);
  });
  // Later cards are painted over earlier ones. Scale and turn apply to the hand as a whole, around
  // x, y.
  return group(x, y, scale, held.join(''), turn);
};

/** Behind the head, and over it. The head is 46 x 54 around its middle. */
const hairs = {
  short: ['', 'M-25 0C-29-31-12-37 3-36C21-36 29-23 25 0C24-8 21-13 17-17C6-12-8-13-17-18C-21-13-23-8-25 0Z'],
  crop: ['', 'M-24-4C-26-26-13-34 0-34C13-34 26-26 24-4C21-14 18-19 12-21C4-23-5-23-12-21C-18-19-21-14-24-4Z'],
  bob: [
    'M-28 16C-35-22-20-38 0-38C20-38 35-22 28 16C24 26-24 26-28 16Z',
    'M-25 6C-30-24-16-36 0-36C18-36 29-24 25 6C24-6 20-13 13-18C2-10-12-9-19-12C-22-6-24 0-25 6Z',
  ],
  long: [
    'M-28 50C-36-10-30-38 0-38C30-38 36-10 28 50C16 58-16 58-28 50Z',
    'M-25 6C-30-24-16-36 0-36C18-36 29-24 25 6C24-6 19-14 6-22C-4-12-14-8-20-8C-22-4-24 0-25 6Z',
  ],
  bun: [
    'M-12-36A13 13 0 1 1 14-36Z',
    'M-25 0C-29-30-12-36 0-36C16-36 29-28 25 0C23-10 18-18 6-23C-4-14-14-11-20-12C-23-8-24-4-25 0Z',
  ],
  thin: ['', 'M-25 4C-29-10-25-20-19-24C-20-14-20-8-22 4ZM25 4C29-10 25-20 19-24C20-14 20-8 22 4Z'],
  cap: ['', 'M-26-6C-28-30-14-37 0-37C14-37 28-30 26-6C16-12-16-12-26-6Z'],
};

/**
 * Somebody, down to the waist. `look` is where the face is turned to, from -1 to 1 across and down, and false from behind.
 * Each arm has an elbow and a hand, from the shoulder on.
 */
export function person(
  x,
  y,
  scale,
  {
    skin = '#E8B48F',
    hair = 'short',
    tint = '#1D1A1C',
    shirt = '#2E4A66',
    look = [0, 0],
    mood = 'calm',
    glasses,
    arms = [],
    over = '',
    badge,
  },
) {
  // An empty back means that no hair hangs behind the head. The name must be a key of hairs, or
  // the destructuring throws.
  const [back, front] = hairs[hair];
  // The head is drawn around its own middle and lifted by 34 further down. From behind it has no
  // ears or face, and the oval takes the colour of the hair. A cap takes the colour of the shirt,
  // and its brim shows only from the front.
  const head = `${shape('M-9 14H9V42C9 50-9 50-9 42Z', skin)}${shape('M-9 30C-4 36 4 36 9 30V42C9 50-9 50-9 42Z', '#000', 'opacity=".18"')}
    ${look ? `<circle cx="-23" cy="3" r="5" fill="${skin}"/><circle cx="23" cy="3" r="5" fill="${skin}"/>` : ''}
    ${lit('M-23-4C-23-38 23-38 23-4C23 16 12 28 0 28C-12 28-23 16-23-4Z', look ? skin : tint)}
    ${look ? face(look, mood, tint, glasses) : ''}${lit(front, hair === 'cap' ? shirt : tint)}
    ${hair === 'cap' && look ? shape('M-24-9C-12-17 20-17 33-6C20-9-10-9-24-9Z', color.goldDeep) : ''}`;
  const body = lit('M-44 40C-42 16-28 8-10 4C-4 10 4 10 10 4C28 8 42 16 44 40L40 130H-40Z', shirt);
  const collar = look ? shape('M-12 3C-6 14 6 14 12 3L8 0C4 7-4 7-8 0Z', '#fff', 'opacity=".35"') : '';
  const pin = badge
    ? `${line('M-14 8L-2 52L12 8', color.gold, 2.5)}<rect x="-11" y="50" width="20" height="27" rx="2.5" fill="${color.face}"/><rect x="-7" y="55" width="12" height="9" fill="${shirt}"/><path d="M-7 69H5M-7 73H1" stroke="#8a8a8a" stroke-width="1.6"/>`
    : '';
  // Long hair falls behind the shoulders, or over them for whoever is seen from behind.
  const mane = back && group(0, -34, 1, lit(back, tint));
  // The first arm belongs to the left side of the picture, the second to the right. A falsy entry
  // leaves that arm out, and there is no shoulder for a third.
  const shoulders = [-37, 37];
  const reach = arms.map((joints, i) => joints && arm(shoulders[i], 24, joints, skin, shirt));
  // The order is the depth: the neck lies over the shirt, raised arms pass before the face, and
  // `over` covers everything. The filter drops false and empty parts, which would otherwise be
  // printed as words such as "false" in the SVG.
  const parts = [look && mane, body, collar, pin, group(0, -34, 1, head), !look && mane, ...reach, over];
  return group(x, y, scale, parts.filter(Boolean).join(''));
}

/**
 * Elbow and hand are points in the person's own coordinates, with the neck at 0, 0, and not
 * distances from the shoulder.
 */
function arm(x, y, [elbow, hand], skin, shirt) {
  const [ex, ey] = elbow;
  const [hx, hy] = hand;
  // The sleeve ends 35% of the way from elbow to hand. An elbow at -58, 66 and a hand at -30, 104
  // put the cuff at -48.2, 79.3.
  const [mx, my] = [ex + (hx - ex) * 0.35, ey + (hy - ey) * 0.35];
  // Skin comes first so that the sleeve covers its upper end. The last stroke darkens the sleeve,
  // which sets it off from a body of the same colour.
  return `${line(`M${ex} ${ey}L${hx} ${hy}`, skin, 12)}<circle cx="${hx}" cy="${hy}" r="9" fill="${skin}"/>
    ${line(`M${x} ${y}L${ex} ${ey}L${mx} ${my}`, shirt, 20)}${line(`M${x} ${y}L${ex} ${ey}L${mx} ${my}`, '#0004', 20)}`;
}

function face([across, down], mood, tint, glasses) {
  // Turning the face only shifts its features over the oval: a look of 0.9, 0.3 gives 8.1, 0.4.
  // Values beyond 1 push them towards the rim of the head.
  const [x, y] = [across * 9, down * 8 - 2];
  const dark = '#2A1B18';
  const eyes =
    mood === 'happy'
      ? line(`M${x - 13} ${y + 1}q4-5 8 0M${x + 5} ${y + 1}q4-5 8 0`, dark, 2.4)
      : `<ellipse cx="${x - 9}" cy="${y}" rx="2.5" ry="3" fill="${dark}"/><ellipse cx="${x + 9}" cy="${y}" rx="2.5" ry="3" fill="${dark}"/>`;
  // All three mouths are built and one is picked, so the mood has to be one of these keys. Eyes
  // and brows have a fallback for other moods, but the mouth has none.
  const mouth = {
    calm: line(`M${x - 5} ${y + 15}q5 3 10 0`, '#8C3B33', 2.2),
    tense: line(`M${x - 4} ${y + 16}h9`, '#8C3B33', 2.2),
    happy: shape(`M${x - 8} ${y + 12}h16c0 11-16 11-16 0Z`, '#7A2B2B') + shape(`M${x - 7} ${y + 12}h14v3h-14Z`, '#fff'),
  }[mood];
  // Tense brows drop by 2 towards the nose; the others are slightly arched.
  const brow =
    mood === 'tense'
      ? `M${x - 14} ${y - 8}l8 2M${x + 14} ${y - 8}l-8 2`
      : `M${x - 14} ${y - 8}q4-3 8-1M${x + 6} ${y - 9}q4-2 8 1`;
  // The nose moves 2 further than the rest at a full turn and bends to the side that is looked at,
  // to the right when the look is straight. Glasses come last, centred on the eyes.
  return `${line(brow, tint, 2.2)}${eyes}${line(`M${x + across * 2} ${y + 3}l${across < 0 ? -2 : 2} 5`, '#0005', 2)}${mouth}
    <circle cx="${x - 14}" cy="${y + 9}" r="4.5" fill="#D9534A" opacity=".22"/><circle cx="${x + 14}" cy="${y + 9}" r="4.5" fill="#D9534A" opacity=".22"/>
    ${glasses ? `<g fill="#fff" fill-opacity=".14" stroke="${dark}" stroke-width="1.8"><circle cx="${x - 9}" cy="${y}" r="7.5"/><circle cx="${x + 9}" cy="${y}" r="7.5"/></g>` : ''}`;
}

/**
 * The drawing is 94 high at a scale of 1, so size is roughly the height in the picture: 200 gives
 * 188.
 */
export const cup = (x, y, size, turn = 0) =>
  group(
    x,
    y,
    size / 100,
    `<path d="M-26-48H26V-16A26 26 0 0 1-26-16Z" fill="${gold}"/><path d="M-26-40H-42A18 22 0 0 0-22-6M26-40H42A18 22 0 0 1 22-6" fill="none" stroke="${gold}" stroke-width="6"/>
  <path d="M-5 8H5V26H-5ZM-20 26H20V34H-20ZM-28 34H28V46H-28Z" fill="${gold}"/>${suit('heart', 0, -22, 26, color.red)}<path d="M-19-42V-18" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity=".5"/>`,
    turn,
  );

/** Falls over the whole picture, always in the same way. */
export function confetti(width, height, count, random) {
  const tints = [color.gold, color.goldLight, color.red, '#5BA7E0', '#F2F2F2', '#4FB286'];
  return Array.from({ length: count }, () => {
    const size = 4 + random() * 9;
    // The power of 1.4 gathers the pieces near the top: a draw of 0.5 lands at 0.38 of the height.
    return `<rect width="${size}" height="${size * 0.5}" rx="1" fill="${tints[Math.floor(random() * tints.length)]}" opacity="${0.55 + random() * 0.45}" transform="translate(${random() * width} ${random() ** 1.4 * height}) rotate(${random() * 360})"/>`;
  }).join('');
}

/** Lamps out of focus. */
export const bokeh = (width, height, count, random, tints = ['#F5D58A', '#FFB874', '#9FC8E8']) =>
  Array.from(
    { length: count },
    () =>
      `<circle cx="${random() * width}" cy="${random() * height}" r="${8 + random() * 26}" fill="${tints[Math.floor(random() * tints.length)]}" opacity="${0.05 + random() * 0.2}"/>`,
  ).join('');

/** Light that falls from a lamp at x. */
export const beam = (x, height, spread) =>
  `<path d="M${x - 14}-9H${x + 14}L${x + spread} ${height}H${x - spread}Z" fill="url(#beam)" filter="url(#near)"/>`;

/** The near half of a playing table, seen from one of its seats. */
export const tableTop = (width, height, top, inset = 0.2) => {
  const [left, right] = [width * inset, width * (1 - inset)];
  // The near side runs 5% past the picture on both sides and 20 below it, so the table never ends
  // in view. A rim grows only half as much at the far edge, which looks flatter from a seat.
  const edge = (grow) =>
    `M${left - grow} ${top - grow * 0.5}H${right + grow}L${width * 1.05 + grow} ${height + 20}H${-width * 0.05 - grow}Z`;
  // The largest outline is painted first, and each smaller one leaves a strip of it visible as the
  // rim.
  return `${shape(edge(26), '#2A1B10')}${shape(edge(18), '#6B4A2B')}${shape(edge(0), 'url(#felt)')}`;
};

/** Tea, hot, with a heart on the cup. */
export const teacup = (x, y, size) =>
  group(
    x,
    y,
    size,
    `<ellipse cx="0" cy="66" rx="70" ry="16" fill="#000" opacity=".3"/><ellipse cx="0" cy="58" rx="66" ry="15" fill="#D8D3C4"/><path d="M-44-40H44C44 20 30 52 0 52C-30 52-44 20-44-40Z" fill="#F4F0E6"/><path d="M-44-40H44C44 20 30 52 0 52C-30 52-44 20-44-40Z" fill="url(#shade)"/><path d="M44-26C74-30 70 22 32 20" fill="none" stroke="#E6E0D2" stroke-width="9"/><ellipse cx="0" cy="-40" rx="44" ry="11" fill="#E6E0D2"/><ellipse cx="0" cy="-39" rx="37" ry="8" fill="#B4712E"/>
     <path d="M-14-60C-24-84 0-92-10-118M12-60C2-84 26-92 16-118" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".2" filter="url(#far)"/>${suit('heart', 0, 6, 30, color.red)}`,
  );
