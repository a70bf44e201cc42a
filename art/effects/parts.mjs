/** The pictures that the effects share. Each is drawn around its own middle; `scale` saves room where all is soft. */
import { color } from '../palette.mjs';

/**
 * Each stop is a position from 0 to 1, a colour and an opacity that may be left out for a solid
 * colour. The positions have to rise, since SVG does not let a stop lie before the previous one.
 */
const stops = (list) =>
  list
    .map(([at, value, opacity = 1]) => `<stop offset="${at}" stop-color="${value}" stop-opacity="${opacity}"/>`)
    .join('');
/**
 * These gradients stretch over the box of the shape they fill, so one definition serves shapes of
 * different sizes. A radial one ends at the rim of a circle, whatever its radius.
 */
const radial = (id, list) => `<radialGradient id="${id}">${stops(list)}</radialGradient>`;
const down = (id, list) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops(list)}</linearGradient>`;
const across = (id, list) => `<linearGradient id="${id}">${stops(list)}</linearGradient>`;

/** Letters, medals and plates come in these metals: light, middle, deep, outline. */
const metals = {
  gold: ['#FFF8D2', '#F2D26A', '#B07A1E', '#4A2708'],
  fire: ['#FFF6C4', '#FFC03A', '#E2521B', '#5A1206'],
  silver: ['#FFFFFF', '#D5DEE8', '#8494A8', '#273342'],
  bronze: ['#FFE9D2', '#E0A273', '#96562B', '#3D1C0B'],
  jade: ['#F4FFE9', '#B4E3A0', '#3E9A6B', '#0C3A2B'],
};

/**
 * This text goes into the `defs` of every sheet, so a part can use any of these ids without
 * bringing its own. The soft gradients end at opacity 0 to leave no visible edge. A metal has its
 * light colour twice, at the top and again at 0.5 between two middle tones, which makes a bright
 * band across it. The blurs get half the shape's size as room on each side, because they spill
 * beyond its outline.
 */
export const definitions = [
  radial('glow', [
    [0, '#FFE3A0', 1],
    [0.25, '#FFB648', 0.55],
    [0.6, '#E8701A', 0.14],
    [1, '#D85A10', 0],
  ]),
  radial('white', [
    [0, '#FFFFFF', 1],
    [0.3, '#FFEDBE', 0.7],
    [0.65, '#FFA63C', 0.16],
    [1, '#FF8A20', 0],
  ]),
  radial('fire', [
    [0, '#FFF3B8', 1],
    [0.3, '#FFB53A', 0.9],
    [0.62, '#E8481A', 0.5],
    [1, '#8E1B0A', 0],
  ]),
  radial('smoke', [
    [0, '#3A332F', 0.75],
    [0.6, '#2A2624', 0.4],
    [1, '#1C1A1A', 0],
  ]),
  radial('iron', [
    [0, '#7B8794'],
    [0.25, '#3C444D'],
    [0.75, '#171B20'],
    [1, '#07090B'],
  ]),
  across('beam', [
    [0, '#FFE9A8', 0],
    [0.75, '#FFE9A8', 0.85],
    [1, '#FFFFFF', 1],
  ]),
  across('ribbon', [
    [0, '#101C2B', 0],
    [0.2, '#101C2B', 0.94],
    [0.5, '#1A2C42', 0.96],
    [0.8, '#101C2B', 0.94],
    [1, '#101C2B', 0],
  ]),
  across('rim', [
    [0, color.gold, 0],
    [0.5, '#F7E7A6', 1],
    [1, color.gold, 0],
  ]),
  down('steel', [
    [0, '#F3F7FB'],
    [0.18, '#AEBBC9'],
    [0.5, '#6F7F90'],
    [0.54, '#8B9AAA'],
    [1, '#3F4C5A'],
  ]),
  down('card', [
    [0, '#FFFEF8'],
    [1, '#F1E7C9'],
  ]),
  ...Object.entries(metals).map(([name, [light, middle, deep]]) =>
    down(name, [
      [0, light],
      [0.42, middle],
      [0.5, light],
      [0.56, middle],
      [1, deep],
    ]),
  ),
  '<filter id="blur2" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="2"/></filter>',
  '<filter id="blur5" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="5"/></filter>',
].join('');

/**
 * Width and height are in the units of the drawing; only the packing multiplies them by `scale`. A
 * part of 256 at 0.5 takes 128 pixels on the sheet. The content must stay within half the width
 * and height on each side of (0, 0), as the sheet cuts off the rest.
 */
const part = (width, height, content, scale = 1) => ({ width, height, content, scale });

/** One letter of an effect's word, in metal with a dark rim that keeps it readable above light cards. */
export const letter = (character, size, metal = 'gold') => {
  // Only the light tone and the outline are needed here; the middle and deep tones are used by the
  // gradient.
  const [light, , , rim] = metals[metal];
  // The y of a text is its baseline, so it is set 0.35 of the size below the middle to centre the
  // character.
  const word = (extra) =>
    `<text y="${size * 0.35}" font-size="${size}" text-anchor="middle" stroke-linejoin="round" ${extra}>${character}</text>`;
  // Three copies lie on top of each other: the broad dark rim, the light edge and the plain face.
  // Half of a stroke falls outside the letter, so at size 100 the rim shows about 7.5 and the
  // light edge about 2.3. The box of 1.24 sizes leaves 12 around the letter for them.
  return part(
    size * 1.24,
    size * 1.24,
    word(`fill="${rim}" stroke="${rim}" stroke-width="${size * 0.15}"`) +
      word(`fill="url(#${metal})" stroke="${light}" stroke-width="${size * 0.045}" paint-order="stroke"`) +
      word(`fill="url(#${metal})"`),
  );
};

/**
 * Nothing sharp is lost by storing this at half size, which takes a quarter of the room.
 */
export const glow = part(256, 256, '<circle r="126" fill="url(#glow)"/>', 0.5);
export const flash = part(256, 256, '<circle r="126" fill="url(#white)"/>', 0.5);
export const fire = part(128, 128, '<circle r="62" fill="url(#fire)"/>');
export const smoke = part(128, 128, '<circle r="62" fill="url(#smoke)"/>', 0.5);
/**
 * The blurred stroke reaches 118 from the middle before the blur, which leaves 10, twice the
 * blur's deviation, before the picture ends at 128. A larger radius would cut the glow off.
 */
export const ring = part(
  256,
  256,
  `<circle r="112" fill="none" stroke="#FFC95A" stroke-width="12" opacity=".55" filter="url(#blur5)"/>
   <circle r="112" fill="none" stroke="#FFF1C0" stroke-width="5"/>`,
);
/** A star of four thin points */
export const spark = part(
  64,
  64,
  `<circle r="30" fill="url(#glow)" opacity=".8"/>
   <path d="M0-31Q2.5-2.5 31 0Q2.5 2.5 0 31Q-2.5 2.5-31 0Q-2.5-2.5 0-31Z" fill="#FFFBE6"/>`,
);
/** A line of light, its head to the right */
export const streak = part(200, 12, '<path d="M-98 0L80-4A5 5 0 0 1 80 4Z" fill="url(#beam)"/>');
/**
 * The two bright lines are 3 high and lie across the upper and lower edges at -50 and 50. They are
 * shorter than the band, and both fade out towards the ends, so the ribbon has no hard sides.
 */
export const ribbon = part(
  560,
  120,
  `<rect x="-280" y="-50" width="560" height="100" fill="url(#ribbon)"/>
   <rect x="-240" y="-51.5" width="480" height="3" fill="url(#rim)"/><rect x="-240" y="48.5" width="480" height="3" fill="url(#rim)"/>`,
  0.75,
);
/** Light rays around a middle, to be turned slowly */
export const rays = part(
  420,
  420,
  Array.from({ length: 14 }, (_, index) => {
    // Long and short rays take turns. The number of rays must be even, or two long ones would
    // stand side by side where the circle closes.
    const length = index % 2 ? 150 : 205;
    // Each ray is a wedge a fifth as wide at its end as it is long. The minus sign after the
    // length also separates the two numbers of the path. The gradient is measured from the middle
    // in the units of the drawing, so short and long rays have the same brightness at the same
    // distance.
    return `<path d="M0 0L${length}-${length * 0.1}V${length * 0.1}Z" fill="url(#ray)" filter="url(#blur2)" transform="rotate(${(index * 360) / 14})"/>`;
  }).join('') +
    `<radialGradient id="ray" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="205">
      <stop offset="0" stop-color="#FFD98A" stop-opacity=".85"/><stop offset=".5" stop-color="#FFAA3C" stop-opacity=".4"/><stop offset="1" stop-color="#F07A1A" stop-opacity="0"/></radialGradient>`,
  0.75,
);
/** One small gem for each card of a play */
export const gem = part(
  36,
  36,
  `<circle r="17" fill="url(#glow)" opacity=".7"/>
   <path d="M0-12L10 0L0 12L-10 0Z" fill="url(#gold)" stroke="#4A2708" stroke-width="1.6" stroke-linejoin="round"/>
   <path d="M0-8L-6.5 0L0 1Z" fill="#fff" opacity=".8"/>`,
);
/**
 * The fuse is one path drawn twice, dark and broad, then light and dashed, which looks like a
 * cord. If its end at 54,-60 moves, the spark's offset in `bombs` has to follow.
 */
export const bomb = part(
  150,
  170,
  `<path d="M14-38C20-62 40-72 54-60" fill="none" stroke="#2A1A0C" stroke-width="11" stroke-linecap="round"/>
   <path d="M14-38C20-62 40-72 54-60" fill="none" stroke="#C9A063" stroke-width="6" stroke-linecap="round" stroke-dasharray="5 4"/>
   <rect x="-6" y="-46" width="34" height="20" rx="5" fill="url(#gold)" stroke="#3A2208" stroke-width="2.5" transform="rotate(14 11 -36)"/>
   <circle cy="22" r="58" fill="url(#iron)" stroke="#050607" stroke-width="3"/>
   <path d="M-40 2A46 46 0 0 1-14-18" fill="none" stroke="#DCE6F0" stroke-width="8" stroke-linecap="round" opacity=".75"/>
   <path d="M-57 30Q0 52 57 30" fill="none" stroke="url(#gold)" stroke-width="7"/>`,
);
/**
 * Four points, at 104 to the left and right and 32 above and below the middle.
 */
const rivets = [-1, 1].flatMap((side) => [-32, 32].map((y) => [side * 104, y]));
/** Half of a riveted plate; the other half is the same one, turned round */
export const plate = part(
  250,
  112,
  `<rect x="-122" y="-52" width="244" height="104" rx="8" fill="url(#steel)" stroke="#1D2732" stroke-width="4"/>
   <rect x="-114" y="-44" width="228" height="88" rx="5" fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="2"/>
   ${rivets.map(([x, y]) => `<circle cx="${x}" cy="${y}" r="5.5" fill="#DFE7EF" stroke="#1D2732" stroke-width="2"/>`).join('')}`,
);
/**
 * The three strokes share a gradient measured across the whole picture, so they fade in together
 * from a transparent tail on the left to a white head on the right, the way the gust travels.
 */
export const gust = part(
  300,
  120,
  `<g fill="none" stroke-linecap="round" stroke="url(#breeze)">
     <path d="M-140 14C-60-18 20-14 90 2C130 12 142-22 116-32C98-38 88-20 102-14" stroke-width="9"/>
     <path d="M-100 42C-30 16 40 24 86 38" stroke-width="6"/><path d="M-80-18C-30-40 20-40 56-34" stroke-width="5"/></g>
   <linearGradient id="breeze" gradientUnits="userSpaceOnUse" x1="-140" y1="0" x2="140" y2="0">
     <stop offset="0" stop-color="#BFF3DC" stop-opacity="0"/><stop offset=".6" stop-color="#D9FBE9"/><stop offset="1" stop-color="#fff"/></linearGradient>`,
);
/**
 * The fill comes from the shared jade gradient, the same one that the word of this effect uses.
 */
export const leaf = part(
  34,
  20,
  '<path d="M-15 2C-8-10 8-10 15-2C8 9-6 10-15 2Z" fill="url(#jade)"/><path d="M-13 2L12-1.500" stroke="#0C3A2B" stroke-opacity=".5"/>',
);
/**
 * A blurred yellow shape lies under a narrower, nearly white one, so that the bolt has a hot core
 * with a glow around it.
 */
export const bolt = part(
  120,
  340,
  `<path d="M20-166L-42 8H-4L-30 166L50-34H10L44-166Z" fill="#FFD45A" opacity=".8" filter="url(#blur5)"/>
   <path d="M20-160L-34 4H4L-24 150L42-30H4L38-160Z" fill="#FFFBE0"/>`,
);
/**
 * Angles from 12 to 131 degrees, counted from the bottom of the wreath up one side. The stem ends
 * at 120, so the last leaves reach just past its tip, and about 98 degrees stay open at the top.
 * Each angle carries two leaves, turned apart, and the second branch is the mirror image of the
 * first.
 */
const leaves = Array.from({ length: 8 }, (_, index) => 12 + index * 17);
/** Two branches, open at the top */
export const wreath = (metal) =>
  part(
    250,
    250,
    [1, -1]
      .map(
        (side) =>
          `<g transform="scale(${side} 1)"><path d="M0 100A100 100 0 0 0 86-50" fill="none" stroke="url(#${metal})" stroke-width="4"/>
          ${leaves
            .map(
              (angle) =>
                `<g transform="rotate(${-angle}) translate(0 100)"><path d="M0 0C-2-14 10-22 22-20C22-8 14 2 0 0Z" fill="url(#${metal})" stroke="${metals[metal][3]}" stroke-width="1.500" transform="rotate(28)"/>
                <path d="M0 0C-2-14 10-22 22-20C22-8 14 2 0 0Z" fill="url(#${metal})" stroke="${metals[metal][3]}" stroke-width="1.500" transform="rotate(112)"/></g>`,
            )
            .join('')}</g>`,
      )
      .join(''),
  );
/**
 * The beads sit on the three points of the outline. The factor 0.96 draws the outer ones in from
 * 52 to about 50.
 */
export const crown = part(
  110,
  80,
  `<path d="M-46 30L-52-18L-24 4L0-34L24 4L52-18L46 30Z" fill="url(#gold)" stroke="#4A2708" stroke-width="4" stroke-linejoin="round"/>
   <path d="M-44 20H44" stroke="#4A2708" stroke-opacity=".5" stroke-width="3"/>
   <circle cy="10" r="6" fill="${color.red}"/><circle cx="-25" cy="13" r="4" fill="${color.ownSide}"/><circle cx="25" cy="13" r="4" fill="${color.ownSide}"/>
   ${[
     [-52, -20],
     [0, -35],
     [52, -20],
   ]
     .map(([x, y]) => `<circle cx="${x * 0.96}" cy="${y}" r="5" fill="#FFF8D2" stroke="#4A2708" stroke-width="1.500"/>`)
     .join('')}`,
);
/** The dark ground within a wreath */
export const medal = (metal) =>
  part(
    190,
    190,
    `<circle r="90" fill="#101C2B" opacity=".92"/><circle r="88" fill="none" stroke="url(#${metal})" stroke-width="3"/>
     <circle r="80" fill="none" stroke="url(#${metal})" stroke-width="1" opacity=".6"/>`,
  );
export const confetti = (fill) =>
  part(14, 9, `<rect x="-6" y="-3.500" width="12" height="7" rx="1.500" fill="${fill}"/>`);
/**
 * The shift is applied before the enlargement, so the point (12, 12) of the path lands in the
 * middle. The outline grows with the shape, from 1.7 to about 3.6.
 */
export const suit = (path, fill) =>
  part(
    64,
    64,
    `<path d="${path}" transform="scale(2.1) translate(-12 -12)" fill="${fill}" stroke="#FFF3C9" stroke-width="1.700" stroke-linejoin="round" paint-order="stroke"/>`,
  );
/** A comet running round a head of the given radius: a tail of short arcs that grow brighter */
export const comet = (radius, [tail, head], reach = 200) => {
  // SVG strokes cannot change colour or width along their way, so the tail is put together from 50
  // arcs. With a reach of 165 degrees each covers 3.3.
  const steps = 50;
  const point = (index) => {
    const angle = ((index / steps) * reach * Math.PI) / 180;
    return `${(radius * Math.cos(angle)).toFixed(1)} ${(radius * Math.sin(angle)).toFixed(1)}`;
  };
  // Called twice: a broad set of arcs for the blurred glow and a narrow one for the line itself.
  const arcs = (width) =>
    Array.from({ length: steps }, (_, index) => {
      // Runs from 0.02 at the end of the tail to 1 at the head, and decides colour, width and
      // opacity.
      const light = (index + 1) / steps;
      // Each arc runs a fifth of a step into the next one, so no gaps show between them. The last
      // eight, above 0.85, take the head's colour. The power of 1.8 keeps the tail faint: halfway
      // along, the opacity is only about 0.29.
      return `<path d="M${point(index)}A${radius} ${radius} 0 0 1 ${point(index + 1.2)}" fill="none" stroke="${light > 0.85 ? head : tail}"
        stroke-width="${(width * (0.35 + 0.65 * light)).toFixed(1)}" stroke-opacity="${(light ** 1.8).toFixed(3)}"/>`;
    }).join('');
  // The head's light sits where the last step ends, at `reach` degrees.
  const [x, y] = point(steps).split(' ');
  // The 26 beyond the radius hold the head's light of 15 and the blurred glow; a radius of 86
  // gives a picture of 224.
  const side = (radius + 26) * 2;
  return part(
    side,
    side,
    `<g filter="url(#blur5)" opacity=".9">${arcs(16)}</g>${arcs(6)}<circle cx="${x}" cy="${y}" r="15" fill="url(#white)"/>`,
  );
};
/**
 * The 30 around the radius hold half of the broad stroke, 7, and the blur outside it.
 */
export const halo = (radius, tint) =>
  part(
    (radius + 30) * 2,
    (radius + 30) * 2,
    `<circle r="${radius}" fill="none" stroke="${tint}" stroke-width="14" opacity=".6" filter="url(#blur5)"/>
     <circle r="${radius}" fill="none" stroke="${tint}" stroke-width="3" opacity=".8"/>`,
    0.75,
  );
/** The card that announces the level, with room for its name */
export const levelCard = part(
  260,
  340,
  `<rect x="-122" y="-160" width="244" height="324" rx="24" fill="#000" opacity=".45" filter="url(#blur5)"/>
   <rect x="-120" y="-162" width="240" height="320" rx="22" fill="url(#gold)" stroke="#6B4511" stroke-width="2"/>
   <rect x="-110" y="-152" width="220" height="300" rx="15" fill="url(#card)" stroke="#B98B35" stroke-width="2"/>
   <path d="M-70 66H70" stroke="#D9B766" stroke-width="2"/>
   ${[
     [-1, -1],
     [1, -1],
     [1, 1],
     [-1, 1],
   ]
     .map(
       ([x, y]) =>
         `<path d="M${x * 98} ${y < 0 ? -112 : 108}V${y < 0 ? -140 : 136}H${x * 70}" fill="none" stroke="#C99B45" stroke-width="3" stroke-linecap="round"/>`,
     )
     .join('')}`,
);
/**
 * The gold frame has the same size, place and corners as that of `levelCard`, so the two match
 * when one takes the other's place during the turn.
 */
export const levelBack = part(
  260,
  340,
  `<rect x="-120" y="-162" width="240" height="320" rx="22" fill="url(#gold)" stroke="#6B4511" stroke-width="2"/>
   <rect x="-108" y="-150" width="216" height="296" rx="14" fill="#1E2A3A"/>
   <g fill="none" stroke="${color.gold}" stroke-width="2" opacity=".8"><path d="M0-120L80-2L0 116L-80-2Z"/><path d="M0-86L57-2L0 82L-57-2Z"/><circle cy="-2" r="22"/></g>`,
);
/** A lamp's two beams, seen from above */
export const beacon = part(
  260,
  90,
  `${[1, -1].map((side) => `<path d="M0 0L${side * 126}-40V40Z" fill="url(#warning)"/>`).join('')}
   <radialGradient id="warning" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="128"><stop offset="0" stop-color="#FFD27A"/><stop offset=".4" stop-color="#FF7A2E" stop-opacity=".7"/><stop offset="1" stop-color="#F63437" stop-opacity="0"/></radialGradient>`,
  0.75,
);
