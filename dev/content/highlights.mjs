/** The best moments of tournaments, as somebody with a good camera would have caught them. */
import { gold, mark, text } from '../../art/kit.mjs';
import { color } from '../../art/palette.mjs';
import {
  beam,
  blurred,
  bokeh,
  card,
  cardBack,
  confetti,
  cup,
  dice,
  fan,
  group,
  person,
  photo,
  tableTop,
  teacup,
} from './figures.mjs';

/**
 * These are also the defaults of crowd() and banner(), so a picture of another width has to pass
 * its own, as the posters do with `across`.
 */
const [width, height] = [960, 540];
const scene = (colors, content) => photo([width, height], colors, content);

/**
 * Scenes pick from this list by index, so a new order changes the people in them.
 */
const tan = ['#E8B48F', '#D9A27C', '#F0C4A2', '#C98F68'];
const hairOf = ['short', 'bob', 'crop', 'bun', 'thin', 'long'];
const shirts = ['#2E4A66', '#8C3B3F', '#3C6B57', '#C9A24B', '#5B4E7A', '#D8D3C4', '#34434F', '#A85B3A'];
/**
 * The factors 4, 6, 4 and 8 are the lengths of the lists; a longer list needs its factor raised,
 * or the new entries are never drawn. Each person takes four draws, in the order of the
 * properties. A cap is not among the hairs, so nobody drawn here wears one like the referee's.
 */
const anybody = (random) => ({
  skin: tan[Math.floor(random() * 4)],
  hair: hairOf[Math.floor(random() * 6)],
  tint: ['#1D1A1C', '#2B211D', '#4A3226', '#8E8A86'][Math.floor(random() * 4)],
  shirt: shirts[Math.floor(random() * 8)],
});

/** Rows of people who look on, the last ones first. */
export function crowd(
  random,
  { across = width, rows = 3, top = 150, step = 62, scale = 0.62, mood = 'happy', waving = 0 } = {},
) {
  // Each row is larger and lower than the one before and is painted over it, which gives the
  // depth.
  return Array.from({ length: rows }, (_, row) => {
    const size = scale * (1 + row * 0.22);
    // Shoulders are 88 wide at a scale of 1, so a step of 98 leaves a small gap between
    // neighbours.
    const gap = 98 * size;
    // One more than fits, as odd rows begin half a gap further right. At the default scale the
    // first row has a gap of 60.76 and 17 people across 960.
    const count = Math.ceil(across / gap) + 1;
    return Array.from({ length: count }, (_, i) => {
      // Odd rows stand between the heads of the row behind them, and each person is moved by up to
      // 7 to either side.
      const x = (i + (row % 2) / 2) * gap + (random() - 0.5) * 14;
      // This number is drawn even when waving is 0, where it can never be smaller. A waving person
      // takes more draws than a quiet one, so another value of waving changes all who come later.
      const isWaving = random() < waving;
      // The first arm is up for everybody who waves, the second for about 60% of them; otherwise
      // its entry is false, which person() skips.
      const arms = isWaving
        ? [
            [
              [-52, -20],
              [-46 + random() * 20, -86],
            ],
            random() < 0.6 && [
              [52, -20],
              [40 + random() * 16, -90],
            ],
          ]
        : [];
      const look = [random() * 1.4 - 0.7, random() * 0.4 - 0.1];
      // The draw for the height comes before those of anybody(), because arguments are evaluated
      // from left to right.
      return person(x, top + row * step + random() * 10, size, { ...anybody(random), look, mood, arms });
    }).join('');
  }).join('');
}

const banner = (words, y, size, { x = width / 2, ground = '#7A1F28' } = {}) => {
  // Each character counts as one size wide, which suits Chinese, and one more size is left free on
  // both sides. Seven characters at 34 give a half width of 153. Latin words would get a banner
  // that is too wide for them.
  const half = (words.length * size) / 2 + size;
  // The ground begins 1.15 sizes above y and ends half a size below it, because y is where the
  // words stand and not their middle.
  return `<rect x="${x - half}" y="${y - size * 1.15}" width="${half * 2}" height="${size * 1.65}" rx="4" fill="${ground}"/>
    <rect x="${x - half + 5}" y="${y - size * 1.15 + 5}" width="${half * 2 - 10}" height="${size * 1.65 - 10}" rx="2" fill="none" stroke="${color.gold}" stroke-width="1.5" opacity=".7"/>
    ${text(words, x, y, size, { fill: color.goldLight })}`;
};

/**
 * The beams end at 95% of the height. They are part of the content like anything else, so their
 * place in the template decides what they shine over.
 */
const lamps = (...places) => places.map((x) => beam(x, height * 0.95, 190)).join('');

/** A hand of cards that somebody holds, seen from outside. */
const held = (x, y, scale, count, turn = 0) => group(x, y, scale, fan(count, 0, 0, { spread: 9 }), turn);

/** The last deal of a final, from the seat of the one who has to play. */
function lastDeal() {
  // Each picture has a seed of its own, so a change to one scene leaves the people in the others
  // as they were.
  const random = dice(3);
  const behind = blurred(
    crowd(random, { rows: 2, top: 130, scale: 0.6, mood: 'calm' }) + banner('全国掼蛋总决赛', 62, 34),
  );
  // Elbows out and hands low before the body: all three players share this, and their cards are
  // placed over the hands later.
  const arms = [
    [
      [-58, 66],
      [-30, 104],
    ],
    [
      [58, 66],
      [30, 104],
    ],
  ];
  // The one opposite is smaller and higher up, hence further away. The two at the sides look
  // inwards, with opposite signs.
  const players = [
    person(480, 212, 1.3, { hair: 'bob', shirt: '#8C3B3F', look: [0.1, 0.5], mood: 'tense', glasses: true, arms }),
    person(128, 262, 1.6, { skin: tan[1], hair: 'thin', tint: '#8E8A86', look: [0.9, 0.3], badge: true, arms }),
    person(832, 262, 1.6, { skin: tan[2], shirt: '#3C6B57', look: [-0.9, 0.3], badge: true, arms }),
  ];
  // The cards lie 68 apart around zero, from -136 to 136, with small uneven heights and turns as
  // if put down by hand.
  const played = ['S9', 'S10', 'SJ', 'SQ', 'SK'].map((name, i) =>
    card(name, i * 68 - 136, [0, 4, -2, 3, 0][i], i * 3 - 6),
  );
  // The table hides the players below the chest, so it comes after them, and the cards after the
  // table. The nearest hand is centred at 545, below the edge at 540, so only its upper part
  // shows. Guandan is played with two packs, so one SK on the table and another in the hand is no
  // slip.
  return scene(
    ['#3B3045', '#141419'],
    `${lamps(200, 480, 760)}${behind}${players.join('')}${tableTop(width, height, 366, 0.2)}
     ${held(480, 348, 0.5, 7)}${held(150, 428, 0.62, 6, 8)}${held(810, 428, 0.62, 5, -8)}
     ${group(480, 418, 0.5, played.join(''))}
     ${fan(['H2', 'HK', 'SK', 'DK', 'CK', 'H8', 'S8'], 480, 545, { scale: 1, spread: 9 })}`,
  );
}

/** A whole hall at play, from the stand. */
function hall() {
  const random = dice(8);
  const tables = [0, 1, 2, 3].flatMap((row) => {
    // The rows grow from 0.5 to 1.22, and the gap grows with them, from 165 to about 403.
    const size = 0.5 + row * 0.24;
    const gap = 330 * size;
    return Array.from({ length: Math.ceil(width / gap) + 2 }, (_, i) => {
      // Two tables more than fit are centred on the picture, so the outer ones run off both sides:
      // the first row goes from -97.5 to 1057.5. Odd rows are moved by half a gap.
      const x = width / 2 + (i - Math.ceil(width / gap) / 2 - 0.5 + (row % 2) / 2) * gap;
      // The rows stand at 214, 277, 374 and 505. The distance between them grows, as it does for a
      // floor that comes nearer.
      return group(x, 214 + row * row * 17 + row * 46, size, fourAt(random));
    });
  });
  const screen = `<rect x="300" y="36" width="360" height="104" rx="6" fill="#0E1A24" stroke="#3C4B58" stroke-width="4"/>
    ${text('第三轮', 480, 78, 26, { fill: color.goldLight })}${text('18:42', 480, 122, 36)}`;
  // The floor is painted over the first beams and under the tables, and two more beams fall over
  // the tables themselves.
  return scene(
    ['#27435A', '#0F1D1A'],
    `${lamps(120, 360, 600, 840)}${screen}<path d="M0 176H960V540H0Z" fill="#1B2C33"/>${tables.join('')}${lamps(240, 720)}`,
  );
}

/** A table of four from above, the nearest player from behind. */
function fourAt(random) {
  // Seats take their people from the dice in the order in which the template calls for them:
  // opposite, left, right, nearest. Moving a call changes who sits where.
  const sitting = (x, y, look, scale = 0.62) => person(x, y, scale, { ...anybody(random), look });
  // The table covers the laps of the three behind it. The nearest player comes last, larger and
  // from behind, and covers its front edge.
  return `${sitting(0, -46, [0, 0.5])}${sitting(-84, -18, [0.9, 0.4])}${sitting(84, -18, [-0.9, 0.4])}
    <path d="M-68 2H68L92 60H-92Z" fill="#5A3D24"/><path d="M-63 5H63L84 55H-84Z" fill="url(#felt)"/>
    ${card('H7', -14, 28, -8, 0.16)}${card('S7', 2, 28, 4, 0.16)}${card('C7', 18, 29, 10, 0.16)}${sitting(0, 62, false, 0.72)}`;
}

/** The winners hold up the cup. */
function winners() {
  const random = dice(5);
  // Both wear the same shirt and look up and inwards to the cup.
  const left = { hair: 'short', shirt: '#C0392F', look: [0.3, -0.3], mood: 'happy', badge: true };
  const right = {
    skin: tan[2],
    hair: 'long',
    tint: '#2B211D',
    shirt: '#C0392F',
    look: [-0.3, -0.3],
    mood: 'happy',
    badge: true,
  };
  // The raised hands end at 446, 161 and 514, 161, each 34 from the middle of the cup at 480.
  // Whoever moves a person or changes the scale has to move the cup as well. The cup is painted
  // after both, so it lies over their hands, and the confetti falls over all of it.
  return scene(
    ['#5A1F2B', '#180C12'],
    `${lamps(180, 480, 780)}${bokeh(width, 300, 26, random)}${blurred(crowd(random, { rows: 2, top: 316, scale: 0.6, waving: 0.5 }))}
     <circle cx="480" cy="130" r="260" fill="url(#glow)"/>
     ${person(362, 322, 1.75, {
       ...left,
       arms: [
         [
           [-66, 34],
           [-46, 92],
         ],
         [
           [58, -26],
           [48, -92],
         ],
       ],
     })}
     ${person(598, 322, 1.75, {
       ...right,
       arms: [
         [
           [-58, -26],
           [-48, -92],
         ],
         [
           [66, 34],
           [46, 92],
         ],
       ],
     })}
     ${cup(480, 118, 200)}${confetti(width, height, 150, random)}`,
  );
}

/** Four kings come down on the table. */
function bomb() {
  const rays = Array.from({ length: 28 }, (_, i) => {
    // The inner ends alternate between 150, 172 and 194. The outer radius of 620 lies beyond the
    // corners, which are about 556 from the centre at 480, 280.
    const [from, to] = [150 + (i % 3) * 22, 620];
    const angle = (i / 28) * Math.PI * 2;
    // The turn is in radians: 0.05 to either side makes a ray about 62 wide at its outer end,
    // while it begins in a single point.
    const at = (radius, turn) => `${480 + Math.cos(angle + turn) * radius} ${280 + Math.sin(angle + turn) * radius}`;
    return `<path d="M${at(from, 0)}L${at(to, 0.05)}L${at(to, -0.05)}Z" fill="#FFE9B0" opacity="${i % 2 ? 0.1 : 0.2}"/>`;
  }).join('');
  // The sleeve reaches up to -30 and the wrist only down to -22. This overlap hides the joint when
  // the hand is painted over the sleeve.
  const sleeve = (tint) =>
    `<path d="M-44 40C-40 0-30-20-24-30H24C30-20 40 0 44 40V220H-44Z" fill="${tint}"/><path d="M-44 40C-40 0-30-20-24-30H24C30-20 40 0 44 40V220H-44Z" fill="url(#shade)"/>`;
  const hand = `<path d="M-26-22C-34-60-30-86-20-104C-16-112-6-110-7-100L-10-74L-4-112C-2-122 9-121 9-111L8-74L17-106C20-115 30-112 28-102L22-66L31-84C36-92 44-87 41-79C36-60 32-40 26-22Z" fill="${tan[0]}"/>
    <path d="M-26-22C-34-60-30-86-20-104C-16-112-6-110-7-100L-10-74L-4-112C-2-122 9-121 9-111L8-74L17-106C20-115 30-112 28-102L22-66L31-84C36-92 44-87 41-79C36-60 32-40 26-22Z" fill="url(#shade)"/>`;
  // The beaten nines lie small and behind. The kings are 100 apart and turn from -18 to 18
  // degrees, large enough to overlap each other. No dice are needed here, as nothing is left to
  // chance.
  return scene(
    ['#2E8A61', '#0F3B29'],
    `<rect width="${width}" height="${height}" fill="url(#felt)"/>${rays}
     ${group(300, 96, 0.62, card('D9', 0, 0, -16) + card('S9', 60, -4, -4) + card('C9', 122, 0, 6))}
     ${['HK', 'SK', 'DK', 'CK'].map((name, i) => card(name, 330 + i * 100, 284 + [8, -12, -8, 14][i], i * 12 - 18, 1.45)).join('')}
     ${group(812, 452, 1.35, sleeve('#2E4A66') + hand, -52)}`,
  );
}

/** Partners after a deal that nobody believed in. */
function highFive() {
  const random = dice(11);
  // Both results keep the order of left arm, right arm. The player on the left raises the second
  // one, the player on the right the first, so that the inner hands meet.
  const arms = (side) =>
    side < 0
      ? [
          [
            [-50, 66],
            [-24, 108],
          ],
          [
            [66, -14],
            [92, -74],
          ],
        ]
      : [
          [
            [-66, -14],
            [-92, -74],
          ],
          [
            [50, 66],
            [24, 108],
          ],
        ];
  // Twelve strokes at 30 degrees make a full circle around 480, 150, where the hands meet. Each
  // leaves the innermost 34 free.
  const sparks = Array.from(
    { length: 12 },
    (_, i) =>
      `<path d="M0-34V-56" stroke="#FFE9B0" stroke-width="5" stroke-linecap="round" transform="translate(480 150) rotate(${i * 30})"/>`,
  ).join('');
  // The raised hands come to 483.6 and 476.4 across, both at about 151 down. This follows from the
  // people's places, their scale of 1.8 and the arms above, so those belong together with the
  // sparks.
  return scene(
    ['#6B4A2B', '#1B120C'],
    `${bokeh(width, 330, 30, random)}${blurred(crowd(random, { rows: 2, top: 180, scale: 0.66, waving: 0.25 }))}
     ${person(318, 284, 1.8, { skin: tan[1], hair: 'crop', shirt: '#2B6CB0', look: [0.8, -0.2], mood: 'happy', arms: arms(-1) })}
     ${person(642, 284, 1.8, { hair: 'bun', tint: '#3A2620', shirt: '#2B6CB0', look: [-0.8, -0.2], mood: 'happy', glasses: true, arms: arms(1) })}
     ${sparks}${tableTop(width, height, 450, 0.1)}${['H10', 'D10', 'S10', 'C10', 'H2'].map((name, i) => card(name, 380 + i * 50, 496, i * 4 - 8, 0.5)).join('')}`,
  );
}

/** The referee decides. */
function referee() {
  const random = dice(21);
  // It is drawn in the coordinates of the person, from the neck down, and handed over as `over`.
  // So it moves and grows with the referee.
  const whistle = `<path d="M-16 8L0 58L16 8" fill="none" stroke="#E5E5E5" stroke-width="2.5"/><rect x="-8" y="56" width="18" height="11" rx="5" fill="${color.red}"/>`;
  const arms = [
    [
      [-60, 60],
      [-30, 96],
    ],
    [
      [58, -6],
      [54, -84],
    ],
  ];
  // A negative second value of look turns a face up, so both players look up to the referee, who
  // stands between them and higher in the picture. The table comes after all three and hides them
  // from the chest or waist down.
  return scene(
    ['#2F5A6B', '#0F1C22'],
    `${lamps(480)}${blurred(crowd(random, { rows: 2, top: 150, scale: 0.6, mood: 'calm' }))}
     ${person(480, 236, 1.95, { skin: tan[0], hair: 'cap', shirt: '#1D2126', look: [-0.3, 0.1], arms, over: `${whistle}${text('裁判', 0, 92, 15, { fill: color.goldLight })}` })}
     ${person(170, 330, 1.7, {
       skin: tan[3],
       hair: 'short',
       shirt: '#A85B3A',
       look: [0.8, -0.5],
       mood: 'tense',
       arms: [
         [
           [-50, 66],
           [-24, 108],
         ],
         [
           [62, 60],
           [70, 20],
         ],
       ],
     })}
     ${person(800, 330, 1.7, {
       hair: 'long',
       shirt: '#5B4E7A',
       look: [-0.8, -0.5],
       arms: [
         [
           [-50, 66],
           [-24, 108],
         ],
         [
           [50, 66],
           [24, 108],
         ],
       ],
     })}
     ${tableTop(width, height, 452, 0.1)}${held(178, 500, 0.5, 5, 6)}${held(790, 500, 0.5, 6, -6)}${card('SA', 430, 494, -6, 0.5)}${card('HA', 486, 490, 5, 0.5)}${card('DA', 540, 496, 12, 0.5)}`,
  );
}

/** Those who came to cheer. */
function fans() {
  const random = dice(35);
  // The origin is the top of the pole, and the flag turns around that point. The words sit at 64,
  // the middle of a cloth that is 128 wide.
  const flag = (x, y, words, tint, turn) =>
    group(
      x,
      y,
      1,
      `<path d="M0 0V150" stroke="#C9A24B" stroke-width="6" stroke-linecap="round"/><path d="M0 0C40-14 70 14 128 0V66C80 80 46 52 0 66Z" fill="${tint}"/><path d="M0 0C40-14 70 14 128 0V66C80 80 46 52 0 66Z" fill="url(#shade)"/>${text(words, 64, 46, 34, { fill: color.goldLight })}`,
      turn,
    );
  // Here the crowd is the subject, so it is not blurred, and its rows are 104 apart to show more
  // of each person. The flags come after it and stand before the faces.
  return scene(
    ['#4A3B6B', '#17131F'],
    `${lamps(140, 480, 820)}${bokeh(width, 220, 24, random)}${crowd(random, { rows: 3, top: 178, step: 104, scale: 0.95, waving: 0.55 })}
     ${flag(178, 66, '加油', '#B8323A', -8)}${flag(664, 46, '南京队', '#2B6CB0', 6)}${confetti(width, 420, 90, random)}`,
  );
}

/** A pause with tea, and a hand that was good for something. */
function tea() {
  // The lines lie at 150, 196, 274, 384 and 526 and get thicker, so the boards seem to come
  // nearer. The first one is the far edge of the table.
  const planks = [0, 1, 2, 3, 4]
    .map((i) => `<path d="M0 ${150 + i * i * 16 + i * 30}H960" stroke="#000" stroke-width="${2 + i}" opacity=".22"/>`)
    .join('');
  // The ribbon is painted first and its ends vanish under the disc, which has its middle at 0, 0.
  const medal = `<path d="M-40-130L0-30L40-130" fill="none" stroke="#B8323A" stroke-width="26"/><circle r="52" fill="${gold}"/><circle r="41" fill="none" stroke="${color.goldShade}" stroke-width="2.5" opacity=".6"/>${text('冠军', 0, 12, 32, { fill: color.goldShade })}`;
  return scene(
    ['#8A5A34', '#3A2212'],
    `${bokeh(width, 150, 22, dice(2))}<path d="M0 150H960V540H0Z" fill="#7A4E2C"/>${planks}
     ${teacup(170, 250, 1.15)}${teacup(806, 218, 0.95)}
     ${fan(['S10', 'SJ', 'SQ', 'SK', 'SA'], 452, 340, { scale: 1.2, spread: 13, turn: -6 })}${group(742, 420, 1.1, medal, 14)}`,
  );
}

/** Two who have played together for forty years. */
function oldFriends() {
  const random = dice(44);
  // At a scale of about 2 these hands end near 448 in the picture, close behind the cards that are
  // placed at 462.
  const arms = [
    [
      [-58, 66],
      [-26, 100],
    ],
    [
      [58, 66],
      [26, 100],
    ],
  ];
  // One hand is seen from its back, the other lies open, so that its threes can be read. H3 comes
  // twice, which two packs allow.
  return scene(
    ['#B97F45', '#3A2212'],
    `${bokeh(width, height, 40, random, ['#FFE3A0', '#FFB874', '#FFF2D0'])}
     ${person(330, 238, 2.1, { skin: tan[1], hair: 'thin', tint: '#D5D0C8', shirt: '#34434F', look: [0.6, 0.2], mood: 'happy', glasses: true, arms })}
     ${person(636, 246, 2.05, { skin: tan[2], hair: 'bun', tint: '#B5B0A8', shirt: '#8C3B3F', look: [-0.6, 0.2], mood: 'happy', arms })}
     ${held(330, 462, 0.78, 7)}${group(636, 462, 0.78, fan(['H3', 'D3', 'S3', 'C3', 'H3'], 0, 0, { spread: 11 }))}`,
  );
}

/** The team of a city, before its first round. */
function team() {
  const random = dice(52);
  // Each hand passes the middle to the other side, at 70 and 78 down, so the arms cross. The
  // second arm is painted over the first.
  const folded = [
    [
      [-50, 64],
      [18, 70],
    ],
    [
      [50, 64],
      [-18, 78],
    ],
  ];
  const four = [
    { skin: tan[0], hair: 'short' },
    { skin: tan[2], hair: 'long', tint: '#2B211D' },
    { skin: tan[1], hair: 'crop', glasses: true },
    { skin: tan[0], hair: 'bob', tint: '#3A2620' },
  ];
  // The four stand at 156, 372, 588 and 804, with equal margins. The outer two are 22 lower than
  // the inner ones, and their looks, from 0.35 down to -0.34, turn towards the middle. The mark is
  // given as `over`, or the folded arms would hide it.
  return scene(
    ['#1F5A48', '#0C1F19'],
    `${lamps(160, 400, 560, 800)}${blurred(crowd(random, { rows: 1, top: 210, scale: 0.6, mood: 'calm' }))}${banner('淮安代表队', 84, 42)}
     ${four.map((one, i) => person(156 + i * 216, 300 + (i % 3 ? -10 : 12), 2, { ...one, shirt: '#D9A441', look: [0.35 - i * 0.23, 0], mood: i % 2 ? 'calm' : 'happy', arms: folded, over: `<g opacity=".95">${mark(-22, 94, 26, '#7A1F28')}</g>` })).join('')}`,
  );
}

/** The last figures on the big screen. */
function scores() {
  const random = dice(61);
  // Only the index tells the rows apart: it moves the second one down by 78 and gives it the other
  // colour.
  const rows = [
    ['淮安一队', '8'],
    ['金陵老友', '7'],
  ].map(
    ([name, score], i) =>
      `<rect x="226" y="${128 + i * 78}" width="508" height="66" rx="8" fill="${i ? '#992E22' : '#1A54AB'}" opacity=".85"/>${text(name, 254, 173 + i * 78, 34, { anchor: 'start' })}${text(score, 700, 177 + i * 78, 48, { anchor: 'end', fill: color.goldLight })}`,
  );
  // A look of false shows them from behind, facing the screen. Waving follows the index and not
  // the dice: the second, fifth and eighth raise both arms.
  const heads = Array.from({ length: 9 }, (_, i) => {
    const isWaving = i % 3 === 1;
    return person(40 + i * 112, 392 + (i % 2) * 26, 1.25, {
      ...anybody(random),
      look: false,
      arms: isWaving
        ? [
            [
              [-56, -20],
              [-46, -88],
            ],
            [
              [56, -20],
              [46, -88],
            ],
          ]
        : [],
    });
  });
  // The heads come last, so they stand between the camera and the screen.
  return scene(
    ['#162838', '#05080B'],
    `<rect x="180" y="34" width="600" height="272" rx="12" fill="#0B141C" stroke="#4A6478" stroke-width="6"/><rect x="180" y="34" width="600" height="272" rx="12" fill="#6FB4E8" opacity=".1" filter="url(#near)"/>
     ${text('决赛 · 第四轮', 480, 96, 34, { fill: color.textSoft })}${rows.join('')}${lamps(90, 870)}${heads.join('')}`,
  );
}

/** Whoever has lost is the first to congratulate. */
function handshake() {
  const random = dice(73);
  // The inner hands end at 477.6 and 482.4 across and 387.4 down, so they overlap around 480. The
  // person on the right is painted later, and that hand lies on top.
  return scene(
    ['#3F4E5E', '#12171C'],
    `${lamps(300, 660)}${blurred(crowd(random, { rows: 2, top: 150, scale: 0.62 }))}
     ${person(280, 262, 1.9, {
       skin: tan[3],
       hair: 'crop',
       shirt: '#A85B3A',
       look: [0.8, 0.1],
       mood: 'happy',
       badge: true,
       arms: [
         [
           [-54, 66],
           [-40, 112],
         ],
         [
           [62, 62],
           [104, 66],
         ],
       ],
     })}
     ${person(680, 262, 1.9, {
       hair: 'bob',
       shirt: '#2F6E5C',
       look: [-0.8, 0.1],
       mood: 'happy',
       badge: true,
       arms: [
         [
           [-62, 62],
           [-104, 66],
         ],
         [
           [54, 66],
           [40, 112],
         ],
       ],
     })}
     ${tableTop(width, height, 456, 0.08)}${[0, 1, 2, 3, 4, 5].map((i) => cardBack(330 + i * 60, 506, i * 23 - 50, 0.5)).join('')}`,
  );
}

/**
 * The place in this list gives the name: lastDeal is highlight-1 and handshake highlight-12. A
 * scene put in between renames all that follow, so new ones belong at the end. All are drawn while
 * the module loads, which is why the constants they use have to stand above this line.
 */
export const pictures = Object.fromEntries(
  [lastDeal, winners, bomb, hall, fans, highFive, referee, oldFriends, scores, team, tea, handshake].map((draw, i) => [
    `highlight-${i + 1}`,
    draw(),
  ]),
);
