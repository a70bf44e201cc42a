/*
 * Builds the twenty round portraits as SVG strings and exports them under numbered file names.
 * Small helpers return the markup of single parts, and every drawing joins such parts with +, so
 * the order of the terms is the paint order: a later part covers an earlier one. The canvas is 96
 * by 96 with its axis at x 48, and both() mirrors about that axis, which is why paired parts are
 * given for the left half. The drawings are kept as functions and run when the export at the end
 * lays each one between its ground and a shade.
 */
import { linear, picture, radial } from '../kit.mjs';
import { color } from '../palette.mjs';

/**
 * Lines, pupils and most noses take this tone. It is kept apart from color.ink of the palette,
 * which the export mixes into the grounds.
 */
const ink = '#23201F';
/**
 * The light fur of seven animals, from the panda's head to the red panda's muzzle, so a change
 * here shows on all of them. The rabbit and the sheep have whites of their own.
 */
const cream = '#FBF4E6';

/**
 * Numbers go into the markup as they come, so the parts placed by sine and cosine round them
 * first: toFixed(1) gives a string, and the unary plus turns it back into a number, "76.0" into
 * 76. The lion's mane sets 14 circles at steps of a seventh of pi, starting at (48, 76) below and
 * passing (48, 26) above. That count has to stay even, or two circles of the same brown would meet
 * where the ring closes.
 */
const circle = (x, y, r, fill, extra = '') => `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${extra}/>`;
/**
 * The turn is in degrees about the oval's own centre, clockwise because y grows downwards, so
 * turning never moves the part. Inside both() the copy leans the other way: the panda's patch at x
 * 36 turned by 28 comes back at x 60 turned by -28.
 */
const oval = (x, y, rx, ry, fill, turn = 0) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" transform="rotate(${turn} ${x} ${y})"/>`;
/**
 * Filled without an outline. A path left open is filled as if its ends were joined.
 */
const shape = (d, fill) => `<path d="${d}" fill="${fill}"/>`;
/**
 * Fill is none because an open curve would otherwise be filled with black between its ends. Round
 * caps and joins reach half the width beyond the path, 1.4 for the tiger's stripes of 2.8.
 */
const stroke = (d, width = 2, tint = ink) =>
  `<path d="${d}" fill="none" stroke="${tint}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
/** Draws the left half's part on the right as well. */
const both = (content) => `${content}<g transform="matrix(-1 0 0 1 96 0)">${content}</g>`;

/**
 * The distance counts from the axis to one eye, so the default 10.5 puts them at x 37.5 and 58.5.
 * Eyes are drawn twice here instead of with both(), because a mirrored glint would sit on the
 * opposite side of the second eye.
 */
const eyes = (apart = 10.5, y = 50, r = 3.1) => {
  // The glint scales with the eye: for r 3.1 it lies about 1.1 to the right and 1.2 above the
  // centre, with a radius of about 1.
  const eye = (x) => circle(x, y, r, ink) + circle(x + r * 0.35, y - r * 0.4, r * 0.32, '#fff');
  return eye(48 - apart) + eye(48 + apart);
};
/**
 * The opacity sits on the group around both cheeks, so the coat shows through them and one colour
 * serves light and dark fur.
 */
const blush = (y = 58, apart = 18, fill = '#F27D72') =>
  `<g opacity=".45">${both(oval(48 - apart, y, 4.2, 2.6, fill))}</g>`;
/**
 * Here y is the top edge at the sides; the upper line bulges to y - 1 and the tip lies at y + 3.8
 * whatever the width. With w 3.6 the nose runs from x 44.4 to 51.6. The minus before the width
 * also separates two numbers in the path, so w has to be positive: a negative one would write two
 * minus signs and break the path.
 */
const nose = (y, fill = ink, w = 3.6) =>
  shape(`M${48 - w} ${y}q${w} -2 ${2 * w} 0q-.6 3.4-${w} 3.8q-3-.4-${w} -3.8Z`, fill);
/**
 * Half a mouth, mirrored: a short line down the axis, then a curve out to the left. With w 4 it
 * ends at x 40.4, so the whole mouth is 15.2 wide. The line starts at y - 2.5, and callers choose
 * y a few units below the nose to join the two.
 */
const smile = (y, w = 4) =>
  both(stroke(`M48 ${y - 2.5}V${y - 0.8}Q${48 - w * 0.9} ${y + w * 0.8} ${48 - w * 1.9} ${y - 0.8}`, 1.7));
/**
 * The radii come before y because many heads keep the default height, where they span y 29 to 77.
 * The sheep adds wool over its head: 11 circles for ten steps, so that both ends of the half ring,
 * (72, 47) and (24, 47), are included.
 */
const head = (fill, rx = 27, ry = 24, y = 53) => oval(48, y, rx, ry, fill);
/**
 * The centre lies below the lower edge of the canvas, so just the shoulders show, from y 76 to 96,
 * and the belly from y 82. Without a belly colour the && yields the empty string itself, which
 * adds nothing to the markup.
 */
const body = (fill, belly = '') => oval(48, 101, 29, 25, fill) + (belly && oval(48, 103, 17, 21, belly));

/** Twenty companions. They are cut to a circle, so nothing that matters stands in a corner. */
const heads = [
  // panda
  [
    '#3E7A5E',
    () =>
      body('#2A2B2F') +
      both(circle(26, 32, 9.5, '#2A2B2F')) +
      head(cream, 29, 25) +
      both(oval(36, 51, 7, 8.8, '#2A2B2F', 28)) +
      both(circle(37.4, 50.5, 3.4, '#fff') + circle(37.8, 50.8, 2.2, ink)) +
      nose(58) +
      smile(65, 3.4) +
      blush(62, 20),
  ],
  // tiger, with the king's sign on its brow
  [
    '#2C5B73',
    () =>
      body('#F2A03D', cream) +
      both(circle(27, 32, 9, '#F2A03D') + circle(27.5, 33, 5, '#7A3F1C')) +
      head('#F2A03D', 28, 25) +
      both(oval(40.5, 63, 9.5, 8, cream)) +
      stroke('M42 33.5H54M43 38.5H53M41.5 43.5H54.5M48 33.5V43.5', 2.8) +
      both(stroke('M21.5 50l7 1.5M22.5 57l6-.3M25.5 64l5-2', 2.8)) +
      eyes(12, 52) +
      nose(58, '#8E3B30') +
      smile(66, 3.6),
  ],
  // rabbit
  [
    '#9A4D62',
    () =>
      body('#F4EDE6') +
      both(oval(37, 21, 6.8, 18, '#F4EDE6', -8) + oval(37.2, 22, 3.4, 13, '#F0A9A8', -8)) +
      head('#F4EDE6', 25, 22, 55) +
      eyes(10.5, 53) +
      nose(59, '#D9686C', 2.6) +
      smile(65.5, 3) +
      shape('M45.8 66h4.4v4q-2.2 1-4.4 0Z', '#fff') +
      blush(61, 16),
  ],
  // dragon
  [
    '#8C2F2B',
    () =>
      body('#3D9C7A', '#F3DE9A') +
      both(
        stroke('M36 32C33 24 27 22 25 13M30 22q-4 0-7-3', 4.5, color.gold) +
          shape('M22 45C12 40 11 50 14 58q6 2 11-1Z', '#2C7A5E'),
      ) +
      head('#3D9C7A', 26, 23, 51) +
      oval(48, 63, 21, 12.5, '#57B894') +
      both(circle(41, 59, 1.9, '#1F5A45') + stroke('M29 64q-9 1-13 8', 2, color.gold)) +
      stroke('M36 67.5q12 6 24 0', 1.9, '#1F5A45') +
      both(stroke('M32 41.5q5-3.5 10-.5', 3.2, color.gold)) +
      eyes(11, 48.5, 3.4) +
      shape('M48 24l4 8-4 5-4-5Z', color.gold),
  ],
  // fox
  [
    '#2E6B6A',
    () =>
      body('#E5773A', cream) +
      both(
        shape('M21 46C17 32 19 20 22 15C31 18 39 26 42 33Z', '#E5773A') +
          shape('M25 38C22.5 31 23 25 24.5 21.5C30 24.5 34 29 36 33Z', '#5A2A1E'),
      ) +
      shape('M48 79C36 77 19 66 16.5 55C20 39 32 31 48 31S76 39 79.5 55C77 66 60 77 48 79Z', '#E5773A') +
      shape('M48 79C36 77 19 66 16.5 55C27 51 38 54 48 66C58 54 69 51 79.5 55C77 66 60 77 48 79Z', cream) +
      eyes(11.5, 53) +
      nose(68, ink, 4),
  ],
  // black cat
  [
    '#7A5AA0',
    () =>
      body('#2B2D36') +
      both(
        shape('M22 47C19 34 20 23 22.5 17C31 20 38 26 41 32Z', '#2B2D36') +
          shape('M26 36C24.5 31 25 27 26 24C30 26 33 29 35 32Z', '#A5677C'),
      ) +
      head('#2B2D36', 27.5, 23.5) +
      both(oval(37, 51, 5.6, 6, '#F0CE55') + oval(37.3, 51.2, 2, 4.6, ink) + circle(38.2, 49, 1.1, '#fff')) +
      nose(59.5, '#E58A94', 2.6) +
      stroke('M41 64.5q3.5 3 7 0q3.5 3 7 0', 1.7, '#8C8FA0') +
      both(stroke('M28 60l-10-2M28 63.5l-9 2', 1.2, '#8C8FA0')),
  ],
  // shiba
  [
    '#42648F',
    () =>
      body('#DB9A52', cream) +
      both(
        shape('M22 42C20 30 22 20 25 16C33 20 38 27 40 33Z', '#DB9A52') +
          shape('M26.5 35C25.5 29 26 25 27.5 22.5C31.5 25.5 34 29 35 32Z', '#8A5527'),
      ) +
      head('#DB9A52', 28.5, 24.5) +
      both(oval(32, 62, 11, 11.5, cream) + circle(36.5, 42.5, 2.8, cream)) +
      oval(48, 65, 13, 11, cream) +
      eyes(11.5, 51) +
      nose(58, ink, 4) +
      smile(66.5, 4) +
      oval(48, 70.2, 3, 2.6, '#E5746E'),
  ],
  // bear
  [
    '#7C6A2E',
    () =>
      body('#8A5A3B', '#C9986B') +
      both(circle(26.5, 32, 9.5, '#8A5A3B') + circle(27, 33, 5.2, '#C9986B')) +
      head('#8A5A3B', 28, 25) +
      oval(48, 62, 12.5, 10, '#E0B88C') +
      eyes(11.5, 50) +
      nose(56.5, ink, 4.4) +
      smile(65.5, 3.4),
  ],
  // owl
  [
    '#34497E',
    () =>
      body('#8B6B52', '#D9BE97') +
      shape('M20 28C28 31 36 27 48 30C60 27 68 31 76 28C78 44 76 76 48 78C20 76 18 44 20 28Z', '#8B6B52') +
      both(
        circle(36, 49, 12.5, '#EBD9B8') +
          circle(36, 49, 8.6, '#F2B632') +
          circle(36.5, 49, 5.6, ink) +
          circle(38.5, 46.8, 1.9, '#fff'),
      ) +
      shape('M48 53l4.5 5.5L48 66l-4.5-7.5Z', '#E8862E') +
      both(stroke('M21 28.5Q32 35 45 38', 4.2, '#64483A')),
  ],
  // penguin
  [
    '#4E8FA6',
    () =>
      body('#27364D', '#fff') +
      head('#27364D', 27, 26, 50) +
      shape('M48 44C43 35 26 36 26.5 53C27 68 39 75 48 75S69 68 69.5 53C70 36 53 35 48 44Z', '#fff') +
      eyes(10, 52, 3.3) +
      shape('M41 58q7-5 14 0q-3 7-7 7.5q-4-.5-7-7.5Z', '#F2A32E') +
      blush(61, 15.5),
  ],
  // lion
  [
    '#7E3B33',
    () =>
      body('#E8B04E') +
      Array.from({ length: 14 }, (_, i) =>
        circle(
          +(48 + 27 * Math.sin((i * Math.PI) / 7)).toFixed(1),
          +(51 + 25 * Math.cos((i * Math.PI) / 7)).toFixed(1),
          9.5,
          i % 2 ? '#A9561F' : '#B9642A',
        ),
      ).join('') +
      both(circle(30, 33, 6.5, '#E8B04E') + circle(30.5, 34, 3.5, '#A9561F')) +
      head('#F0BC5C', 23.5, 21.5, 53) +
      both(oval(42.5, 62.5, 7, 6, cream)) +
      eyes(9.5, 51) +
      nose(56.5, '#7A3526', 4) +
      smile(64.5, 3.2),
  ],
  // koala
  [
    '#4F7F4A',
    () =>
      body('#9AA4B0', '#DDE3E8') +
      both(circle(22.5, 39, 12.5, '#9AA4B0') + circle(23.5, 40, 7.8, '#E8C9CC')) +
      head('#A9B3BF', 25.5, 24, 53) +
      oval(48, 57.5, 5.6, 8, '#33363D') +
      oval(46.3, 53.5, 1.5, 2.2, '#6E7480') +
      eyes(12.5, 50) +
      stroke('M43 69.5q5 3 10 0', 1.7) +
      blush(61, 16),
  ],
  // frog
  [
    '#6A4B86',
    () =>
      body('#6DB04A', '#E3EFB5') +
      both(circle(33, 34, 10.5, '#6DB04A')) +
      oval(48, 55, 29, 21.5, '#6DB04A') +
      both(circle(33, 34, 7, '#fff') + circle(34, 34.5, 4.2, ink) + circle(35.4, 33, 1.4, '#fff')) +
      stroke('M29 58Q48 73 67 58', 2.2, '#2F5A20') +
      both(circle(45.5, 51, 1.1, '#2F5A20')) +
      blush(59, 23),
  ],
  // monkey
  [
    '#B07A2B',
    () =>
      body('#6E4630', '#E9BE95') +
      both(circle(20.5, 52, 8.5, '#6E4630') + circle(21.5, 52, 5, '#E9BE95')) +
      head('#6E4630', 27, 26, 51) +
      shape(
        'M48 40C42 33 28 37 29 49C29.5 53 31 55 31 58C31 70 39 74 48 74S65 70 65 58C65 55 66.5 53 67 49C68 37 54 33 48 40Z',
        '#F0CBA3',
      ) +
      eyes(9, 49.5) +
      both(circle(46.3, 57.5, 1, '#6E4630')) +
      stroke('M38 63Q48 71 58 63', 1.9, '#6E4630') +
      shape('M44 26C44 20 49 17 53 17C51 20 53 23 52 27Z', '#6E4630'),
  ],
  // pig
  [
    '#5C7896',
    () =>
      body('#F3AFAE') +
      both(shape('M24 42C18 33 20 25 24 23C32 24 38 29 39 34Z', '#E58F92')) +
      head('#F6BBB8', 28, 24.5) +
      oval(48, 60, 10.5, 7.8, '#E98F93') +
      both(oval(44.3, 60, 1.9, 2.9, '#A8525B')) +
      eyes(13, 50.5) +
      stroke('M43 71.5q5 3 10 0', 1.7, '#A8525B') +
      blush(60, 21, '#E8676F'),
  ],
  // chick fresh from the egg
  [
    '#3F7C92',
    () =>
      head('#FBD34F', 25, 25, 50) +
      stroke('M48 26q-1-6 3-9M47 26q-5-2-6-6', 3, '#FBD34F') +
      eyes(10.5, 47) +
      shape('M42.5 53.5Q48 49.5 53.5 53.5Q48 61 42.5 53.5Z', '#EE8A2B') +
      blush(55, 17) +
      shape('M16 62l8 6 8-7 8 7 8-7 8 7 8-7 8 7 8-6C82 84 68 102 48 102S14 84 16 62Z', '#FBF6EA') +
      shape('M66 96C74 90 79 80 80 66l-8 2C72 82 62 94 48 102Q58 101 66 96Z', '#E4D9C4'),
  ],
  // elephant
  [
    '#A25B3B',
    () =>
      body('#7F95AD') +
      both(
        shape('M31 34C16 26 6 38 10 54C13 66 24 68 31 62Z', '#7F95AD') +
          shape('M29 40C20 35 13 42 15.5 53C17.5 61 24 62 29 58Z', '#D8A9A6'),
      ) +
      head('#92A8BF', 22, 23, 48) +
      shape('M39 54C39 66 38 76 43 83C47 88 56 87 58 80C55 82 51 81 51.5 76C52 70 57 64 57 54Z', '#92A8BF') +
      stroke('M42 64q5 2 11 0M41.5 70q5 2 10 0', 1.5, '#6C839B') +
      eyes(11, 46) +
      blush(54, 15),
  ],
  // deer
  [
    '#3B6A50',
    () =>
      body('#B9783F', cream) +
      both(
        stroke('M39 32C36 25 30 24 28 13M32.5 22C28 22 24 20 22 16', 4, '#E7CF9C') +
          shape('M27 44C15 43 11 36 10.5 31C19 29 28 33 32 39Z', '#B9783F') +
          shape('M25 40.5C18 39.5 15.5 36 14.5 33.5C20 33 25 35 28 38Z', '#F0C9A8'),
      ) +
      shape('M48 78C38 78 35 70 31 62C25 52 26 32 48 31C70 32 71 52 65 62C61 70 58 78 48 78Z', '#C98849') +
      oval(48, 68, 10.5, 8.5, cream) +
      both(circle(43, 38, 1.7, cream)) +
      circle(48, 42, 1.7, cream) +
      eyes(12.5, 53, 3.4) +
      nose(63.5, ink, 4) +
      smile(71.5, 2.6),
  ],
  // red panda
  [
    '#5B6FA8',
    () =>
      body('#3A2724') +
      both(circle(25, 33, 9.5, cream) + circle(26, 34.5, 5.8, '#3A2724')) +
      head('#BF5230', 28.5, 24) +
      both(
        oval(35, 42, 5.5, 3.4, cream, -18) +
          shape('M20.5 56C25 51 31 55 36 61C35 69 32 73 29.5 72C23 67 20 61 20.5 56Z', cream) +
          stroke('M34.5 55C33 61 31 65 30 71', 3.6, '#8C3620'),
      ) +
      oval(48, 63.5, 10.5, 8.5, cream) +
      eyes(11, 51) +
      nose(58.5, ink, 3.8) +
      smile(66.5, 3),
  ],
  // sheep
  [
    '#4A5A96',
    () =>
      body('#F5EFE2') +
      both(oval(19, 52, 8.5, 4.8, '#4A3D3A', 24)) +
      head('#F5EFE2', 26, 23, 48) +
      Array.from({ length: 11 }, (_, i) =>
        circle(
          +(48 + 24 * Math.cos((i * Math.PI) / 10)).toFixed(1),
          +(47 - 20 * Math.sin((i * Math.PI) / 10)).toFixed(1),
          8.5,
          '#F5EFE2',
        ),
      ).join('') +
      shape('M31 46Q48 36 65 46C67 62 60 77 48 77S29 62 31 46Z', '#5A4A46') +
      both(circle(41, 40.5, 6.5, '#F5EFE2')) +
      circle(48, 38.5, 7, '#F5EFE2') +
      both(circle(39.5, 55, 3.7, '#fff') + circle(39.9, 55.2, 2.3, ink)) +
      nose(64.5, '#E8A9A4', 3) +
      stroke('M44 70.5q4 2.5 8 0', 1.6, '#E8A9A4'),
  ],
];

/**
 * The place in the list makes the file name, panda 1.png and sheep 20.png, so an entry put in the
 * middle renumbers all that follow; new ones belong at the end. Within a picture the ground comes
 * first, its colour in the middle and mixed with the palette's ink towards the rim, then the
 * animal, then a black shade that grows from nothing at y 72 to 28 percent at the lower edge. The
 * shade has to come last to darken the shoulders as well.
 */
export default Object.fromEntries(
  heads.map(([ground, draw], i) => [
    `gameGd/head/${i + 1}.png`,
    picture(
      96,
      96,
      `<defs>${radial('ground', [0.5, 0.35, 0.75], [0, ground], [1, `color-mix(in srgb, ${ground} 45%, ${color.ink})`])}
        ${linear('fall', [0, 0], [0, 1], [0, '#000', 0], [1, '#000', 0.28])}</defs>
       <rect width="96" height="96" fill="url(#ground)"/>${draw()}<rect y="72" width="96" height="24" fill="url(#fall)"/>`,
    ),
  ]),
);
