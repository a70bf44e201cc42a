/** What stands over a tournament before it begins, and the cards that open one. */
import { gold, suit, text } from '../../art/kit.mjs';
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
  teacup,
} from './figures.mjs';
import { crowd } from './highlights.mjs';

/**
 * Wider and lower than the highlights, so crowd() and the confetti get their width from here.
 */
const [width, height] = [1200, 480];

/** The lowest third is free for the title that the app writes there. */
const poster = (colors, content) => photo([width, height], colors, content);

/**
 * The second line stands 46 below the title and 4 further in, to the right for "start" and to the
 * left otherwise.
 */
const words = (title, line, x, y, anchor = 'start') =>
  `${text(title, x, y, 76, { anchor, fill: gold, weight: 900 })}${text(line, x + (anchor === 'start' ? 4 : -4), y + 46, 27, { anchor, fill: color.text, weight: 500 })}`;

/**
 * A ray is about 6.9 degrees wide, so 36 of them, 10 degrees apart, leave gaps between them. The
 * count should be even, or two rays of the same strength meet where the circle closes.
 */
const rays = (x, y, count, tint = '#FFE3A0') =>
  Array.from(
    { length: count },
    (_, i) =>
      `<path d="M0 0L${-900 * Math.sin(0.06)}-900H${900 * Math.sin(0.06)}Z" fill="${tint}" opacity="${i % 2 ? 0.05 : 0.13}" transform="translate(${x} ${y}) rotate(${(i * 360) / count})"/>`,
  ).join('');

/** A thousand people, and a hand of cards that rises over them like the sun. */
function thousand() {
  const random = dice(17);
  const hand = ['H10', 'HJ', 'HQ', 'HK', 'HA'];
  // The crowd is painted after the fan and rises before it. The words come last, so no confetti
  // falls on them.
  return poster(
    ['#A8323A', '#2A0D12'],
    `${rays(845, 330, 36)}<circle cx="845" cy="280" r="380" fill="url(#glow)"/>${bokeh(width, 300, 30, random)}
     ${fan(hand, 845, 222, { scale: 1.32, spread: 15 })}
     ${crowd(random, { across: width, rows: 3, top: 340, step: 46, scale: 0.5, waving: 0.5 })}
     ${confetti(width, 360, 120, random)}${words('千人同场', '一千位牌友 一座奖杯', 66, 150)}`,
  );
}

/** Partners, back to back. */
function partners() {
  const random = dice(29);
  const arms = [
    [
      [-58, 66],
      [-28, 96],
    ],
    [
      [58, 66],
      [28, 96],
    ],
  ];
  // Takes a number for backs or a list of names, like fan() itself. At 402 the cards cover the
  // hands of the players, which end near 388.
  const hand = (x, cards) => group(x, 402, 0.66, fan(cards, 0, 0, { spread: 10 }));
  // The one on the left looks left and the other right, which is what puts them back to back. Both
  // stand in the right half, as the title takes the left.
  return poster(
    ['#1F6B57', '#0A211B'],
    `${[620, 800, 980].map((x) => beam(x, 470, 170)).join('')}${blurred(crowd(random, { across: width, rows: 3, top: 230, scale: 0.66, mood: 'calm' }))}
     ${person(745, 206, 1.9, { skin: '#D9A27C', hair: 'crop', shirt: '#C9A24B', look: [-0.7, 0], mood: 'happy', arms })}
     ${person(945, 206, 1.9, { hair: 'long', tint: '#2B211D', shirt: '#8C3B3F', look: [0.7, 0], mood: 'happy', arms })}
     ${hand(745, 6)}${hand(945, ['S8', 'H8', 'D8', 'C8', 'H2'])}${words('好牌好搭档', '现场大赛 报名进行中', 66, 150)}`,
  );
}

/** The teams of the cities play for one cup. */
function cities() {
  const random = dice(31);
  // The outline runs down to 480 and closes there, so it also fills the ground under the houses.
  const skyline =
    'M0 420V330H40V300H70V260H92V300H130V340H170V240L190 214L210 240V340H260V290H300V250H316V190H324V250H340V320H400V280H460V330H500V220C500 190 560 190 560 220V330H620V270H660V240H700V310H760V330H800V200H812V150L820 120L828 150V200H840V330H890V290H940V250H980V310H1040V270H1080V330H1130V300H1200V480H0Z';
  // These take the first 450 numbers of the dice, three for each window, although they are painted
  // after the lamps. Another count would also move lamps and confetti.
  const windows = Array.from({ length: 150 }, () => {
    const [x, y] = [random() * width, 300 + random() * 130];
    return `<rect x="${x}" y="${y}" width="4" height="6" fill="#FFD98A" opacity="${0.2 + random() * 0.6}"/>`;
  }).join('');
  // The side of -1 or 1 mirrors place, turn and the offset of the back, so one expression serves
  // both pairs, at 630 and 1090. The backs come second and cover part of the aces.
  return poster(
    ['#27477A', '#0B1426'],
    `${rays(860, 230, 30, '#9FC8E8')}${bokeh(width, 260, 24, random)}<path d="${skyline}" fill="#0D1B30"/>${windows}
     <circle cx="860" cy="200" r="280" fill="url(#glow)"/>${cup(860, 210, 300)}
     ${[-1, 1].map((side) => group(860 + side * 230, 250, 0.8, card(side < 0 ? 'SA' : 'HA', 0, 0, side * 14) + cardBack(side * 52, 14, side * 26))).join('')}
     ${confetti(width, 330, 80, random)}${words('为城市而战', '四人一队 开室闭室同场', 66, 150)}`,
  );
}

/** A card of the card bag: a picture of 180 x 180, seen at a third of that. */
const ticket = (colors, content) =>
  photo(
    [180, 180],
    colors,
    `<g fill="none" stroke="${color.goldLight}" stroke-width="2" opacity=".5"><rect x="9" y="9" width="162" height="162" rx="20"/></g>${content}`,
  );

/**
 * Everything is drawn once, while the module loads, and kept as finished SVG. The importing side
 * finds pictures by these keys, so they must stay stable. Contents of a ticket are centred around
 * 90, 90 and should keep inside its frame, from 9 to 171: the cup of 122 is about 115 high.
 */
export const pictures = {
  'poster-1': thousand(),
  'poster-2': partners(),
  'poster-3': cities(),
  'card-venue': ticket(['#2E8A61', '#0F3B29'], `${fan(['S10', 'HJ', 'SQ'], 90, 92, { scale: 0.6, spread: 14 })}`),
  'card-online': ticket(
    ['#3A6FA8', '#132A44'],
    `<rect x="54" y="24" width="72" height="132" rx="12" fill="#0E1A24" stroke="#D8D3C4" stroke-width="5"/>${card('HA', 90, 89, 0, 0.56)}`,
  ),
  'card-main': ticket(['#6B4A1B', '#1E1206'], `${cup(90, 90, 122)}`),
  'card-city': ticket(
    ['#7A4E9A', '#261436'],
    `<path d="M22 140V102H40V78H58V102H70V58L78 42L86 58V108H98V68H110V38H114V68H126V110H140V86H158V140Z" fill="#F0C987"/>`,
  ),
  'card-member': ticket(
    ['#3A3A3D', '#0C0C0E'],
    `<path d="M44 130L30 60L66 86L90 40L114 86L150 60L136 130Z" fill="${gold}"/>${suit('heart', 90, 106, 32, color.red)}`,
  ),
  'card-tea': ticket(['#B4712E', '#3A1F0C'], `${teacup(84, 108, 0.86)}`),
  'card-deck': ticket(['#B8323A', '#3A0D12'], `${card('SA', 114, 88, 12, 0.78)}${cardBack(72, 90, -10, 0.78)}`),
};
