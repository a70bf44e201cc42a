/*
 * Draws the square emblems as pictures of 80 x 80 units, each a glowing ground with a mostly
 * golden drawing on top. An entry of the list pairs a ground colour with a function that returns
 * the drawing's SVG, and the export calls each function once while the module loads. The place in
 * the list decides the file name, so a new emblem belongs at the end: put in earlier, it would
 * shift the numbers of those behind it.
 */
import { gold, line, picture, radial, suit } from '../kit.mjs';
import { color } from '../palette.mjs';

/**
 * Inner shapes that look cut out of the gold are painted with this one tone, whatever the ground
 * behind them.
 */
const dark = '#1A1D22';

/** Nine emblems that an organiser can choose for a match. */
const emblems = [
  [
    '#7A2C2A',
    () => `<path d="M27 18H53V35a13 13 0 0 1-26 0Z" fill="${gold}"/>
    ${line('<path d="M26 23H17v3a9 9 0 0 0 10 9M54 23h9v3a9 9 0 0 1-10 9"/>', color.gold, 3.4)}
    <path d="M37 47h6v8h7a3 3 0 0 1 3 3v4H27V58a3 3 0 0 1 3-3h7Z" fill="${gold}"/>${suit('heart', 40, 31, 14, color.red)}`,
  ],
  [
    '#2D4D7C',
    () => `${suit('spade', 40, 45, 40, gold)}<path d="M28 24 26.5 12l7.5 5 6-8 6 8 7.5-5L52 24Z" fill="${gold}"/>`,
  ],
  [
    '#5B3A7E',
    () => `${line('<path d="M48 25l4-5c3-3 7-2 8 2"/>', color.goldDeep, 3)}<circle cx="38" cy="45" r="19" fill="${gold}"/><rect x="43" y="22" width="12" height="9" rx="2" transform="rotate(38 49 26.5)" fill="${gold}"/>
    <path d="M62 12l1.7 5.3L69 19l-5.3 1.7L62 26l-1.7-5.3L55 19l5.3-1.7Z" fill="${color.alert}"/>${suit('heart', 38, 46, 19, dark)}`,
  ],
  [
    '#2C6B62',
    () =>
      `<path d="M40 13C52 13 60 30 60 43A20 21 0 0 1 20 43C20 30 28 13 40 13Z" fill="${gold}"/><path d="M43.5 24 31 43h8l-3 14 13.5-19h-8Z" fill="${dark}"/>`,
  ],
  [
    '#7B5A24',
    () => `<path d="M40 12 61 19V39C61 52 52 61 40 67C28 61 19 52 19 39V19Z" fill="${gold}"/><path d="M40 18 55.5 23.2V39C55.5 48.5 49 55.5 40 60.5C31 55.5 24.5 48.5 24.5 39V23.2Z" fill="${dark}"/>
    <path d="M40 26l4 8.8 9.5 1-7.1 6.4 2 9.4L40 46.8l-8.4 4.8 2-9.4-7.1-6.4 9.5-1Z" fill="${gold}"/>`,
  ],
  [
    '#39424D',
    () =>
      `${[-26, 26, 0]
        .map(
          (
            turn,
            i,
          ) => `<g transform="rotate(${turn} 40 76)"><rect x="27" y="18" width="26" height="37" rx="3.5" fill="${i === 2 ? color.face : gold}" stroke="${dark}" stroke-width="1.6"/>
      ${i === 2 ? suit('heart', 40, 36, 17, color.red) : suit(i ? 'club' : 'spade', i ? 47 : 33, 25, 8, dark)}</g>`,
        )
        .join('')}`,
  ],
  [
    '#8A3D20',
    () =>
      `<path d="M41 10C43 22 60 30 60 48A20 20 0 0 1 20 48C20 40 24 35 27 30C29 34 31 36 33 36C35 28 34 18 41 10Z" fill="${gold}"/><path d="M41 34C42 41 50 44 50 53A10 10 0 0 1 30 53C30 49 32 46 34 44C35 46 36 47 37.5 47C39 43 38.5 38 41 34Z" fill="${color.alert}"/>`,
  ],
  [
    '#27505E',
    () =>
      `<path d="M10 64 31 31l9 13 7-9L70 64Z" fill="${gold}"/><path d="M31 31l-9 14 5 3 5-4 5 4 2.5-4.5Z" fill="${color.face}"/>${line('<path d="M47 35V13"/>', color.textSoft, 2.4)}<path d="M48 13 64 18.5 48 24Z" fill="${color.alert}"/>`,
  ],
  [
    '#3E6B3C',
    () => `${line('<path d="M56 37h5a7 7 0 0 1 0 14h-6M19 39 12 33"/>', color.gold, 4)}<path d="M19 34H57c1 15-5 27-12 27H31C24 61 18 49 19 34Z" fill="${gold}"/><path d="M23 31a15 8 0 0 1 30 0Z" fill="${gold}"/><circle cx="38" cy="21" r="3" fill="${gold}"/>
    ${line('<path d="M24 66H52"/>', color.goldDeep, 3)}${suit('heart', 38, 47, 13, color.red)}`,
  ],
];

/**
 * The glow is centred at 40, 24 with a radius of 64. The lower corners are about 69 away and so
 * have the full end colour, which is 40% ground and 60% ink: #39424D ends near #232930. The id
 * `ground` can be the same in all of them because each picture is a separate document. Numbers
 * start at 1, and the default scale of 3 makes 240 x 240 pixels.
 */
export default Object.fromEntries(
  emblems.map(([ground, draw], i) => [
    `main/scene_module/icon/${i + 1}.png`,
    picture(
      80,
      80,
      `<defs>${radial('ground', [0.5, 0.3, 0.8], [0, ground], [1, `color-mix(in srgb, ${ground} 40%, ${color.ink})`])}</defs>
       <rect width="80" height="80" fill="url(#ground)"/>${draw()}`,
    ),
  ]),
);
