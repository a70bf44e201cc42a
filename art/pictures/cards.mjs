/*
 * Draws the card pictures as two atlases and one single image. Grounds, backs, masks and jokers go
 * into the first atlas, ranks and suits in their colours into the second; only the big joker is
 * also drawn whole. The helpers return SVG strings, which are gathered in `backgrounds` and
 * `faces` while the module loads and packed in the export at the end.
 */
import { atlas, gold, linear, mark, picture, suit, text } from '../kit.mjs';
import { color } from '../palette.mjs';

/**
 * The cards. In a hand only a strip of each card shows: its upper 55 to 85 units, and 102 to 136 of its width. The rank
 * begins at 14 units and has to end above 68, which is where most high columns cut it. All edges are dark enough to part
 * white from white.
 */
const suitOf = { d: ['diamond', color.red], c: ['club', color.ink], h: ['heart', color.red], s: ['spade', color.ink] };
const names = { 11: 'J', 12: 'Q', 13: 'K', 14: 'A' };

/**
 * The stroke lies half on each side of its path, so an inset of 1.5 lets the 3 units of edge end
 * exactly at the frame.
 */
const face = (w, h, fill, edge, r) =>
  `<rect x="1.5" y="1.5" width="${w - 3}" height="${h - 3}" rx="${r}" fill="${fill}" stroke="${edge}" stroke-width="3"/>`;

const rank = (words, fill) => {
  // Only '10' has two characters; it is narrowed and held to 61 units to share the frame of the
  // single ones. Letters sort after '9' as strings and get 104, the figures 2 to 9 get 98.
  const [x, stretch, fit] =
    words.length > 1 ? [28.5, 62, 'textLength="61" lengthAdjust="spacingAndGlyphs"'] : [30, words > '9' ? 104 : 98, ''];
  const letters = text(words === 'Q' ? 'O' : words, x, 51.5, 73, {
    fill,
    weight: 760,
    extra: `font-stretch="${stretch}%" ${fit}`,
  });
  // A tail below the line would be lost first.
  return words === 'Q' ? `${letters}<path d="M31 31 52 50" stroke="${fill}" stroke-width="10.5"/>` : letters;
};

/**
 * Baselines run from 37 in steps of 45.5 to 219, just inside the frame of 220. Every letter is
 * forced to a width of 26, which keeps the column even.
 */
const lettering = (fill) =>
  [...'JOKER']
    .map((letter, i) =>
      text(letter, 14, 37 + i * 45.5, 52, {
        fill,
        weight: 800,
        extra: 'font-stretch="62%" textLength="26" lengthAdjust="spacingAndGlyphs"',
      }),
    )
    .join('');

/**
 * Later shapes cover earlier ones: the band has to follow the cap and the face to hide the seam
 * between them.
 */
const jester = (left, right, trim, skin) => `
  <path d="M60 82C30 84 10 66 9 32C26 34 38 44 43 57C45 36 51 20 60 10Z" fill="${left}"/>
  <path d="M60 82C90 84 110 66 111 32C94 34 82 44 77 57C75 36 69 20 60 10Z" fill="${right}"/>
  <path d="M43 57C42 66 43 74 46 81H74C77 74 78 66 77 57C75 36 69 20 60 10C51 20 45 36 43 57Z" fill="${trim}"/>
  <path d="M34 84a26 29 0 0 0 52 0Z" fill="${skin}"/>
  <path d="M28 74Q60 62 92 74V87Q60 76 28 87Z" fill="${left}"/>
  <circle cx="11" cy="30" r="8.5" fill="${trim}"/><circle cx="109" cy="30" r="8.5" fill="${trim}"/><circle cx="60" cy="10" r="8.5" fill="${right}"/>
  <path d="M45 91q4-4 8 0M67 91q4-4 8 0M47 99q13 13 26 0" fill="none" stroke="${color.ink}" stroke-width="3" stroke-linecap="round"/>
  <path d="M22 132 34 110 46 120 60 113 74 120 86 110 98 132Z" fill="${right}"/><path d="M46 132 60 113 74 132Z" fill="${trim}"/>`;

const bigJester = jester('#D3262E', '#E0912B', '#F6D05B', '#FCE3C8');
const smallJester = jester('#2A2F37', '#68727F', '#B4BCC7', '#E9E6E0');

const back = (w, h) => {
  const pattern = [];
  // The grid runs past the edge, 10 columns by 15 rows on 180 x 258, and the clip path trims it.
  for (let row = 0; row * 18 < h; row++)
    for (let column = 0; column * 18 < w; column++)
      pattern.push(suit((row + column) % 2 ? 'heart' : 'diamond', column * 18 + 9, row * 18 + 9, 8, '#3C4753'));
  return `<defs><clipPath id="inside"><rect x="14" y="14" width="${w - 28}" height="${h - 28}" rx="8"/></clipPath></defs>
    ${face(w, h, color.card, '#0C0E11', 15)}
    <g clip-path="url(#inside)">${pattern.join('')}</g>
    <rect x="11" y="11" width="${w - 22}" height="${h - 22}" rx="9" fill="none" stroke="${gold}" stroke-width="3"/>
    <circle cx="${w / 2}" cy="${h / 2}" r="43" fill="${color.card}" stroke="${gold}" stroke-width="3"/>${mark(w / 2 - 21, h / 2 - 27, 54)}`;
};

const paper = `${linear('paper', [0, 0], [0, 1], [0, '#FFFFFF'], [1, '#F1EFE8'])}${linear('level', [0, 0], [0, 1], [0, '#FFF9CF'], [1, '#FBE38F'])}
  ${linear('ribbon', [0, 0], [0, 1], [0, '#D92B3A'], [1, '#9E1020'])}${linear('plate', [0, 0], [0, 1], [0, '#E0662A'], [1, '#B93A0A'])}`;

/**
 * Only `pokerBg` carries the gradients of `paper`. All frames end up in one document, so the
 * others find `level`, `ribbon` and `plate` there and lose their fill if that frame goes.
 */
const backgrounds = {
  pokerBack: [180, 258, back(180, 258)],
  pokerBg: [180, 258, `<defs>${paper}</defs>${face(180, 258, 'url(#paper)', '#8F8B80', 15)}`],
  pokerBgGrade: [180, 258, face(180, 258, 'url(#level)', '#A87A1C', 15)],
  pokerBgSmall: [130, 158, face(130, 158, 'url(#paper)', '#8F8B80', 12)],
  pokerBgGradeSmall: [130, 158, face(130, 158, 'url(#level)', '#A87A1C', 12)],
  pokerMaskA: [180, 258, '<rect width="180" height="258" rx="16" fill="#7A0D12" fill-opacity=".34"/>'],
  pokerMaskB: [
    180,
    258,
    `<rect width="180" height="258" rx="16" fill="#1450B4" fill-opacity=".27"/><rect x="3" y="3" width="174" height="252" rx="13" fill="none" stroke="#2C7BF2" stroke-width="6"/>`,
  ],
  grade: [54, 116, '<rect x="1" y="1" width="52" height="114" rx="12" fill="url(#plate)"/>'],
  gradeIcon: [92, 42, `<path d="M14 0H92L82 21 92 42H0V14A14 14 0 0 1 14 0Z" fill="url(#ribbon)"/>`],
  gradeIconSmall: [66, 26, `<path d="M0 0H56A10 10 0 0 1 66 10V26H0L6 13Z" fill="url(#ribbon)"/>`],
  jokerBig: [120, 134, bigJester],
  jokerSmall: [120, 134, smallJester],
  jokerB: [28, 220, lettering(color.red)],
  jokerS: [28, 220, lettering(color.ink)],
};

const faces = {};
for (const [letter, [name, fill]] of Object.entries(suitOf)) {
  // A suit of 104 around 50, 50 reaches from -2 to 102; moved down by 4 it stands between 2 and
  // 106 of 108.
  faces[name] = [100, 108, `<g transform="translate(0 4)">${suit(name, 50, 50, 104, fill)}</g>`];
  // The ace counts as 14, so keys run from `d2` to `d14` for each suit letter.
  for (let n = 2; n <= 14; n++) faces[letter + n] = [60, 75, rank(names[n] ?? String(n), fill)];
}

/**
 * The single joker is a document of its own and therefore brings `paper` along. It is drawn at
 * scale 1, the atlases at their default of 2.
 */
export default {
  'gameGd/poker/pokerBg.png': atlas('pokerBg.png', backgrounds),
  'gameGd/poker/poker1.png': atlas('poker1.png', faces),
  'gameGd/jinGong/big_joker.png': picture(
    131,
    158,
    `<defs>${paper}</defs>${face(131, 158, 'url(#paper)', '#8F8B80', 12)}
     <g transform="translate(13 16) scale(.58)">${lettering(color.red)}</g><g transform="translate(44 57) scale(.66)">${bigJester}</g>`,
    { scale: 1 },
  ),
};
