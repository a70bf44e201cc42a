/** What happens in each of the table's effects. All stand around the (0, 0) of the place that plays them. */
import { suits } from '../kit.mjs';
import { color } from '../palette.mjs';
import * as parts from './parts.mjs';
import { chance, layer } from './rig.mjs';

const { glow, flash, fire, smoke, ring, spark, streak, ribbon, rays, gem } = parts;
/** Words stand on the lower half of the played cards, so that the ranks at their top can be read all the time. */
const low = 46;
/**
 * The names matter here as in every `parts` object: a layer refers to its picture by this key, and
 * the key is also the region's name in the atlas.
 */
const golden = { glow, flash, ring, spark };
const times = (count, make) => Array.from({ length: count }, (_, index) => make(index, count));

/** A word stamped on the table letter by letter, each with a flash, leaving together. */
function word(characters, { size = 100, y = 0, at = 0.1, leave = 0.9, metal = 'gold', pace = 0.06 } = {}) {
  // The letters are keyed by character, so a character that occurs twice in a word would share one
  // picture.
  const letters = Object.fromEntries(
    [...characters].map((character) => [character, parts.letter(character, size, metal)]),
  );
  // Each letter gives two layers with the same place and growth: the letter itself, and a second
  // one with `add` that lights up only around the landing.
  const layers = [...characters].flatMap((character, index) => {
    // The word is centred on x = 0 with letters 1.02 sizes apart: three letters of size 80 stand
    // at -81.6, 0 and 81.6.
    const x = (index - (characters.length - 1) / 2) * size * 1.02;
    // With the default start and pace, three letters begin at 0.1, 0.16 and 0.22 s.
    const start = at + index * pace;
    const landed = start + 0.13;
    // The letter comes down from 2.1 times its size, is pressed to 0.93 on landing and settles
    // 0.12 s later. These times must stay in order, so `leave` has to come more than 0.25 s after
    // the last letter's start.
    const grow = `${start} 2.1; ${landed} 0.93 in; ${landed + 0.12} 1 back; ${leave} 1.02 line; ${leave + 0.16} 1.12 in`;
    // The key just before the landing holds the light at 0; without it, the light would rise
    // slowly from the beginning of the effect.
    const shine = `0 0; ${landed - 0.01} 0 line; ${landed} 0.9 line; ${landed + 0.3} 0 out`;
    return [
      layer(character, {
        x,
        y,
        grow,
        fade: `0 0; ${start} 0 line; ${start + 0.1} 1 line; ${leave} 1 line; ${leave + 0.16} 0 in`,
      }),
      layer(character, { x, y, grow, add: true, fade: shine }),
    ];
  });
  // The caller spreads `letters` into its parts and `layers` into its layers; one without the
  // other would leave layers without pictures, or pictures that are not shown.
  return { letters, layers };
}

/** A soft dark ribbon under a word, opening from its middle. */
const opening = (leave, { y = 0, width = 1, height = 1 } = {}) =>
  layer('ribbon', {
    y,
    grow: `0 ${0.1 * width},${0.6 * height}; 0.2 ${width},${height} out; ${leave} ${width * 1.04},${height} line; ${leave + 0.18} ${width * 1.15},${0.2 * height} in`,
    fade: `0 0; 0.08 1 line; ${leave} 1 line; ${leave + 0.18} 0 in`,
  });

/** Pictures thrown out from a point, falling a little, turning, and gone after `life`. */
function scatter(
  part,
  count,
  {
    random,
    x = 0,
    y = 0,
    at = 0,
    near = 60,
    far = 220,
    fall = 40,
    life = 0.6,
    size = 1,
    add = true,
    from = 0,
    to = 360,
    wide = 1,
  },
) {
  return times(count, (index) => {
    // The arc is cut into `count` equal slices with one piece in each, so the pieces look random
    // but leave no large hole. Twenty pieces over 360 degrees have slices of 18 degrees, and the
    // first flies somewhere between 1.8 and 16.2.
    const angle = ((from + ((to - from) * (index + random(0.1, 0.9))) / count) * Math.PI) / 180;
    const way = random(near, far);
    // Pieces end at different moments, between 65% and 100% of `life`, so none lasts beyond `at +
    // life` except for the last 0.01 s of its fade.
    const end = at + life * random(0.65, 1);
    // `wide` stretches the throw sideways only, which makes an oval of the circle. Since y grows
    // downwards, angles from -180 to 0 throw upwards.
    const [dx, dy] = [Math.cos(angle) * way * wide, Math.sin(angle) * way];
    const big = size * random(0.5, 1.1);
    // A piece covers its way in the first 60% of its time, then drifts 8% further sideways while
    // `fall` pulls it down. A negative `fall` makes it rise, as smoke does.
    return layer(part, {
      x,
      y,
      add,
      move: `${at} 0,0; ${at + (end - at) * 0.6} ${dx},${dy} out; ${end} ${dx * 1.08},${dy + fall} in`,
      turn: `${at} ${random(0, 90)}; ${end} ${random(-260, 260)} line`,
      grow: `${at} ${big * 0.4}; ${at + 0.1} ${big} out; ${end} 0 in`,
      fade: `0 0; ${at} 0 line; ${at + 0.02} 1 line; ${end} 0.7 line; ${end + 0.01} 0 line`,
    });
  });
}

/** Light that bursts once and spreads. */
const burst = (part, at, size, life, { x = 0, y = 0, strength = 1, start = 0.1 } = {}) =>
  layer(part, {
    x,
    y,
    add: true,
    grow: `${at} ${size * start}; ${at + life} ${size} out`,
    fade: `0 0; ${at} 0 line; ${at + 0.03} ${strength} line; ${at + life} 0 both`,
  });

/** A light that runs along a word from left to right. */
const sweep = (at, reach, y = 0, life = 0.4) =>
  layer('streak', {
    y,
    add: true,
    move: `${at} ${-reach},0; ${at + life} ${reach},0 both`,
    grow: `${at} 0.4,1; ${at + life / 2} 1.7,1.2 line; ${at + life} 0.4,1 line`,
    fade: `0 0; ${at} 0 line; ${at + 0.08} 1 line; ${at + life - 0.08} 1 line; ${at + life} 0 line`,
  });

/** One gem a card above the word; `order` says when and from where each comes. */
const gems = (places, leave, order) =>
  places.map((x, index) => {
    // `from` is an offset from the gem's own resting place, not a point on the table, which is why
    // every gem's movement ends at 0,0.
    const { at, from } = order(index);
    return layer('gem', {
      x,
      y: low + 47,
      move: `${at} ${from}; ${at + 0.2} 0,0 out; ${leave} 0,0 line; ${leave + 0.16} 0,14 in`,
      grow: `${at} 0.3; ${at + 0.2} 1.25 out; ${at + 0.32} 1 both`,
      fade: `0 0; ${at} 0 line; ${at + 0.06} 1 line; ${leave} 1 line; ${leave + 0.14} 0 in`,
    });
  });

function tripleWithPair() {
  const { letters, layers } = word('三带二', { size: 80, y: low, leave: 0.88 });
  // This gives -84, -50, -16 and then 50, 84: three gems and two gems, 34 apart within a group and
  // 66 between the groups.
  const [x, step] = [-84, 34];
  const places = [x, x + step, x + 2 * step, -x - step, -x];
  // The first three gems come from the left at 0.16 s and the last two from the right at 0.3 s.
  // The word, the ribbon and the gems get the same 0.88 so that they leave together; change it in
  // all of them.
  return {
    parts: { ...letters, ribbon, gem, streak },
    layers: [
      opening(0.88, { y: low }),
      ...layers,
      ...gems(places, 0.88, (index) => (index < 3 ? { at: 0.16, from: [-150, 0] } : { at: 0.3, from: [150, 0] })),
      sweep(0.45, 170, low - 46),
    ],
  };
}

function woodPlate() {
  const { letters, layers } = word('三连对', { size: 80, y: low, leave: 0.92 });
  // Three pairs, 28 apart within a pair and 69 between neighbouring pairs. Halving the index gives
  // both gems of a pair the same start: 0.14, 0.24 and 0.34 s.
  const places = [-111, -83, -14, 14, 83, 111];
  return {
    parts: { ...letters, ribbon, gem, streak },
    layers: [
      opening(0.92, { y: low }),
      ...layers,
      ...gems(places, 0.92, (index) => ({ at: 0.14 + Math.floor(index / 2) * 0.1, from: [0, 46] })),
      sweep(0.5, 170, low - 46),
    ],
  };
}

function steelPlate() {
  const random = chance(3);
  const { letters, layers } = word('钢板', { size: 86, y: low, at: 0.24, leave: 0.95, metal: 'fire' });
  // `side` is -1 for the left half and 1 for the right. Each half rushes in from 260 outside, runs
  // 6 too far towards the middle at 0.2 s, springs back 5 and comes to rest at 0.34 s. At 0.78 of
  // its width a half reaches about 97 from its centre with its outline, so halves standing at -96
  // and 96 just meet.
  const half = (side) =>
    layer('plate', {
      x: side * 96,
      y: low,
      move: `0 ${side * 260},0; 0.2 ${side * -6},0 in; 0.27 ${side * 5},0 out; 0.34 0,0 both; 0.95 0,0 line; 1.13 ${side * 46},0 in`,
      grow: '0 0.78,0.86',
      fade: '0 0; 0.08 1 line; 0.95 1 line; 1.13 0 in',
    });
  // The flash at 0.19 s and the sparks at 0.2 s belong to the moment when the halves strike, and
  // the word starts only after it, at 0.24 s. Moving the strike means moving all of these.
  return {
    parts: { ...letters, plate: parts.plate, spark, flash },
    layers: [
      half(-1),
      half(1),
      burst('flash', 0.19, 1.4, 0.3, { y: low }),
      ...layers,
      ...scatter('spark', 14, { random, y: low, at: 0.2, near: 50, far: 170, life: 0.55, size: 0.7, wide: 1.3 }),
    ],
  };
}

function straight() {
  const { letters, layers } = word('顺子', { size: 86, y: low, at: 0.16, leave: 0.9, pace: 0.1 });
  const places = [-96, -48, 0, 48, 96];
  // The gems start 0.07 s apart, from 0.08 to 0.36 s, each from above and to the left of its
  // place. The first `sweep` below runs along the same height from 0.1 to 0.6 s, so the light
  // passes while they arrive.
  const waves = gems(places, 0.9, (index) => ({ at: 0.08 + index * 0.07, from: [-40, -30] }));
  return {
    parts: { ...letters, ribbon, gem, streak },
    layers: [opening(0.9, { y: low }), ...layers, ...waves, sweep(0.1, 200, low + 47, 0.5), sweep(0.5, 170, low - 46)],
  };
}

/** The bomb falls, and everything bursts at 0.28 s; the sound is timed to it. */
function bombs() {
  const random = chance(5);
  const { letters, layers } = word('炸弹', { size: 122, y: 34, at: 0.36, leave: 0.98, metal: 'fire', pace: 0.08 });
  // The bursts, the fire, the sparks and the end of the fall all take their time from this value.
  // The word's 0.36 and the 0.22 of the impact are written out and must be moved by hand.
  const bang = 0.28;
  // The bomb hits the table at 0.22 s, flattened to 1.14 by 0.86, then jumps up by 8 and swells
  // until the bang, where it vanishes within 0.02 s beneath the flash.
  const falling = {
    move: `0 -70,-330; 0.22 0,0 in; ${bang} 0,-8 out`,
    turn: `0 -50; 0.22 6 line; ${bang} 0 line`,
    grow: `0 0.8; 0.22 1.14,0.86 in; ${bang} 1.25,1.25 out`,
    fade: `0 0; 0.04 1 line; ${bang} 1 line; ${bang + 0.02} 0 line`,
  };
  // The spark on the fuse takes over the bomb's movement, turn and fade so that it stays with it;
  // its own `grow` must come after the spread to replace the bomb's. The offset of 52,-62 is close
  // to the end of the fuse in the bomb's drawing, 54,-60. The smoke goes without `add`, because
  // added light cannot darken anything.
  return {
    parts: { ...letters, ...golden, fire, smoke, bomb: parts.bomb },
    layers: [
      ...scatter('smoke', 8, {
        random,
        at: bang + 0.05,
        near: 70,
        far: 170,
        fall: -50,
        life: 0.75,
        size: 2.2,
        add: false,
        wide: 1.35,
      }),
      burst('glow', bang, 4.4, 0.7),
      ...scatter('fire', 13, { random, at: bang, near: 50, far: 165, fall: -20, life: 0.6, size: 2, wide: 1.35 }),
      burst('ring', bang, 2.5, 0.45),
      layer('bomb', falling),
      layer('spark', {
        ...falling,
        offset: [52, -62],
        add: true,
        grow: `0 1.3; ${bang} 1.5 line`,
      }),
      burst('flash', bang, 3.8, 0.26, { start: 0.3 }),
      ...layers,
      ...scatter('spark', 20, { random, at: bang, near: 150, far: 330, fall: 70, life: 0.75, size: 0.85, wide: 1.2 }),
    ],
  };
}

function jokerBomb() {
  const random = chance(6);
  const { letters, layers } = word('天王炸', { size: 136, y: 40, at: 0.4, leave: 1.75, metal: 'fire', pace: 0.1 });
  // The third bolt starts at 0.22 s and has its full length at 0.29 s, so it seems to set off the
  // explosion.
  const bang = 0.28;
  // A bolt shoots out to its full length in 0.07 s and flickers: bright, down to 0.35, bright
  // again, and gone 0.34 s after its start. `lean` is a fixed tilt in degrees, set by a single
  // key.
  const strike = (x, at, lean) =>
    layer('bolt', {
      x,
      y: -150,
      add: true,
      turn: `0 ${lean}`,
      grow: `${at} 1,0.3; ${at + 0.07} 1.1,1.25 in`,
      fade: `0 0; ${at} 0 line; ${at + 0.03} 1 line; ${at + 0.1} 0.35 line; ${at + 0.14} 1 line; ${at + 0.34} 0 both`,
    });
  // The last letter has settled by 0.85 s, before the crown comes down at 0.94 s. The small second
  // shower of sparks repeats the crown's height of -64 and its landing time, and the crown starts
  // to leave at 1.75 s with the word.
  return {
    parts: { ...letters, ...golden, fire, smoke, rays, bolt: parts.bolt, crown: parts.crown },
    layers: [
      ...scatter('smoke', 9, {
        random,
        at: bang + 0.05,
        near: 90,
        far: 220,
        fall: -40,
        life: 1.2,
        size: 2.6,
        add: false,
        wide: 1.5,
      }),
      layer('rays', {
        add: true,
        turn: '0 0; 2 70 line',
        grow: `${bang} 0.3; 0.7 1.7 out; 2 1.9 line`,
        fade: `0 0; ${bang} 0 line; 0.5 0.7 line; 1.6 0.6 line; 1.95 0 both`,
      }),
      strike(-120, 0.05, 14),
      strike(130, 0.14, -12),
      strike(0, 0.22, 0),
      burst('glow', bang, 5.6, 1),
      ...scatter('fire', 16, { random, at: bang, near: 70, far: 230, fall: -20, life: 0.7, size: 2.3, wide: 1.5 }),
      burst('ring', bang, 3, 0.5),
      burst('ring', bang + 0.14, 3.6, 0.6, { strength: 0.7 }),
      burst('flash', bang, 4.8, 0.3, { start: 0.3 }),
      ...layers,
      layer('crown', {
        y: -64,
        move: '0.72 0,-150; 0.94 0,6 in; 1.06 0,0 out; 1.75 0,0 line; 1.92 0,-30 in',
        turn: '0.72 -14; 0.94 3 in; 1.06 0 both',
        fade: '0 0; 0.72 0 line; 0.78 1 line; 1.75 1 line; 1.92 0 in',
      }),
      ...scatter('spark', 24, { random, at: bang, near: 190, far: 420, fall: 80, life: 1.1, size: 1, wide: 1.2 }),
      ...scatter('spark', 10, { random, y: -64, at: 0.94, near: 50, far: 130, fall: 30, life: 0.6, size: 0.7 }),
    ],
  };
}

function givenWind() {
  const random = chance(8);
  const { letters, layers } = word('接风', { size: 100, y: 20, at: 0.24, leave: 1.1, metal: 'jade', pace: 0.1 });
  // `speed` is the time in seconds that a gust takes to cross, so a larger number means a slower
  // gust. The gust is stretched to 1.2 of its size halfway and is narrower at both ends.
  const blow = (y, at, size, speed = 0.65) =>
    layer('gust', {
      y,
      add: true,
      move: `${at} -300,10; ${at + speed} 250,-10 both`,
      grow: `${at} ${size * 0.5},${size}; ${at + speed / 2} ${size * 1.2},${size} both; ${at + speed} ${size * 0.7},${size} both`,
      fade: `0 0; ${at} 0 line; ${at + 0.15} 0.95 line; ${at + speed * 0.7} 0.8 line; ${at + speed} 0 both`,
    });
  // The nine leaves set out 0.06 s apart, the last at 0.48 s.
  const leaves = times(9, (index) => {
    const [at, y] = [index * 0.06, random(-80, 70)];
    // A leaf flies for at least 0.6 s, which leaves room for the 0.12 s in which it appears and
    // the 0.15 s in which it goes. The point halfway is shifted at random, so the paths are bent
    // and differ.
    const end = at + random(0.6, 0.85);
    return layer('leaf', {
      y,
      move: `${at} -270,20; ${(at + end) / 2} ${random(-30, 30)},${random(-40, 0)} line; ${end} 280,${random(-50, 40)} line`,
      turn: `${at} 0; ${end} ${random(300, 700)} line`,
      grow: `0 ${random(0.7, 1.3)}`,
      fade: `0 0; ${at} 0 line; ${at + 0.12} 1 line; ${end - 0.15} 1 line; ${end} 0 line`,
    });
  });
  // The gusts lie on both sides of the word in the list: two come before the letters, and the
  // third, at 0.55 s, after the letters and leaves.
  return {
    parts: { ...letters, ribbon, gust: parts.gust, leaf: parts.leaf },
    layers: [
      opening(1.1, { y: 20, width: 0.85, height: 1.08 }),
      blow(-30, 0, 1.1),
      blow(34, 0.12, 0.9),
      ...layers,
      ...leaves,
      blow(0, 0.55, 0.8, 0.6),
    ],
  };
}

function straightFlush() {
  const random = chance(9);
  const { letters, layers } = word('同花顺', { size: 92, y: low, at: 0.22, leave: 0.94, pace: 0.06 });
  // The heart occurs twice but needs only one picture, since both layers use the same key. Each
  // name here must also be a key of `fills` below and of `suits`.
  const symbols = ['spade', 'heart', 'club', 'diamond', 'heart'];
  const arc = symbols.map((name, index) => {
    const x = (index - 2) * 82;
    // The cosine bends the row into an arc: the middle symbol stands at -104, its neighbours at
    // about -99 and the outer ones at about -86. The symbols start 0.04 s apart, and the last
    // comes to rest at 0.44 s.
    const [at, y] = [0.02 + index * 0.04, -78 - 26 * Math.cos(((index - 2) * Math.PI) / 5)];
    return layer(name, {
      x,
      y,
      move: `${at} -260,150; ${at + 0.26} 0,0 out; 0.94 0,-4 line; 1.1 60,-30 in`,
      turn: `${at} -160; ${at + 0.26} ${(index - 2) * 9} out`,
      grow: `${at} 0.4; ${at + 0.26} 1 back; 0.94 1 line; 1.1 0.6 in`,
      fade: `0 0; ${at} 0 line; ${at + 0.06} 1 line; 0.94 1 line; 1.1 0 in`,
    });
  });
  const fills = { spade: '#20262D', heart: color.red, club: '#20262D', diamond: color.red };
  const pips = Object.fromEntries(Object.entries(fills).map(([name, fill]) => [name, parts.suit(suits[name], fill)]));
  // The pips turn to -18, -9, 0, 9 and 18 degrees as they land, which follows the arc like a fan
  // of cards.
  return {
    parts: { ...letters, ...golden, ...pips, ribbon, rays, streak },
    layers: [
      layer('rays', {
        add: true,
        turn: '0 0; 1.1 50 line',
        grow: '0.12 0.5,0.3; 0.4 1.5,0.9 out',
        fade: '0 0; 0.12 0 line; 0.34 0.75 line; 0.86 0.6 line; 1.1 0 both',
      }),
      opening(0.94, { y: low, width: 1.05 }),
      burst('glow', 0.2, 3, 0.6, { strength: 0.8 }),
      sweep(0, 270, -90, 0.4),
      ...arc,
      ...layers,
      sweep(0.5, 210, low + 46, 0.4),
      ...scatter('spark', 18, { random, at: 0.3, near: 120, far: 270, fall: 50, life: 0.78, size: 0.8, wide: 1.25 }),
    ],
  };
}

/** A finishing place: a wreath, the word, and the more light the better the place. It stands over a small icon. */
function place(characters, metal, rank) {
  const random = chance(rank * 11);
  // The winner's effect lasts longer because the crown lands only at 0.7 s and the paper needs up
  // to 1.6 s to fall. The word, medal, wreath, rays and crown all count their leaving from this
  // value.
  const leave = rank === 1 ? 1.65 : 1.3;
  const { letters, layers } = word(characters, { size: 76, y: 2, at: 0.26, leave, metal, pace: 0.1 });
  // The pictures are named paper0 to paper3, one for each colour, and the same keys are used
  // further down to throw seven pieces of each, 28 in all. Only the first place includes them.
  const paper = Object.fromEntries(
    [color.red, color.gold, color.ownSide, '#FFFFFF'].map((fill, index) => [`paper${index}`, parts.confetti(fill)]),
  );
  // The medal and the wreath share this fade so that the dark ground does not appear or go without
  // its frame.
  const fade = `0 0; 0.1 1 line; ${leave} 1 line; ${leave + 0.18} 0 in`;
  // Spreading `false` adds nothing, so the other places get neither crown nor paper, and their
  // layer list takes the empty array instead. The paper's angles from -165 to -15 throw it upwards
  // only, after which a `fall` of 130 brings it down.
  return {
    parts: {
      ...letters,
      ...golden,
      rays,
      medal: parts.medal(metal),
      wreath: parts.wreath(metal),
      ...(rank === 1 && { ...paper, crown: parts.crown }),
    },
    layers: [
      layer('rays', {
        add: true,
        turn: `0 0; ${leave + 0.2} 60 line`,
        grow: `0 0.2; 0.45 ${rank === 1 ? 1.05 : 0.8} out`,
        fade: `0 0; 0.3 ${rank === 1 ? 0.95 : 0.5} line; ${leave - 0.2} 0.6 line; ${leave + 0.18} 0 both`,
      }),
      layer('medal', {
        grow: `0 0.2; 0.28 1 back; ${leave} 1 line; ${leave + 0.18} 0.7 in`,
        fade,
      }),
      layer('wreath', {
        grow: `0 0.3; 0.3 1 back; ${leave} 1.02 line; ${leave + 0.18} 0.7 in`,
        turn: '0 -40; 0.3 0 out',
        fade,
      }),
      burst('flash', 0.28, rank === 1 ? 1.9 : 1.3, 0.4, { strength: 0.8 }),
      ...layers,
      ...(rank === 1
        ? [
            layer('crown', {
              y: -84,
              move: `0.5 0,-90; 0.7 0,4 in; 0.8 0,0 out; ${leave} 0,0 line; ${leave + 0.18} 0,-20 in`,
              turn: '0.5 -12; 0.7 3 in; 0.8 0 both',
              grow: '0 0.85',
              fade: `0 0; 0.5 0 line; 0.56 1 line; ${leave} 1 line; ${leave + 0.18} 0 in`,
            }),
            ...Object.keys(paper).flatMap((name) =>
              scatter(name, 7, {
                random,
                at: 0.3,
                near: 90,
                far: 240,
                fall: 130,
                life: 1.3,
                size: 1.5,
                add: false,
                from: -165,
                to: -15,
              }),
            ),
          ]
        : []),
      ...scatter('spark', rank === 1 ? 16 : 8, {
        random,
        at: 0.32,
        near: 90,
        far: 180,
        fall: 30,
        life: 0.8,
        size: 0.7,
      }),
    ],
  };
}

/** Ten cards or fewer are left: a warning lamp turns behind the card back. */
function cardAlarm() {
  const length = 1.3;
  // Each ring lives for 0.55 s, so the last one, begun at 0.75 s, ends exactly with the effect at
  // 1.3 s.
  const wave = (at) => burst('ring', at, 0.75, 0.55, { start: 0.3, strength: 0.9 });
  // The lamp makes one and a half turns, 540 degrees, and is already fading during the last 0.3 s,
  // as the glow does from 0.9 s on. All of it ends at opacity 0.
  return {
    parts: { beacon: parts.beacon, ring, glow, flash },
    layers: [
      layer('glow', {
        add: true,
        grow: `0 0.5; 0.3 1.05 out; 0.6 0.75; 0.9 1.05; ${length} 0.6`,
        fade: `0 0; 0.15 1 line; 0.9 1 line; ${length} 0 both`,
      }),
      layer('beacon', {
        add: true,
        turn: `0 0; ${length} 540 line`,
        grow: '0 0.2; 0.25 0.95 out',
        fade: `0 0; 0.12 1 line; 1 1 line; ${length} 0 both`,
      }),
      wave(0.02),
      wave(0.4),
      wave(0.75),
    ],
  };
}

/** The referee is called: three waves go out from the button's bell, again and again until it is answered. */
function refereeCall() {
  const length = 1.7;
  const x = -19; // the bell
  // The last ring starts at 0.64 s and is gone at 1.54 s, before the 1.7 s are over, so no ring is
  // cut off when the effect begins again.
  const waves = [0, 0.32, 0.64].map((at) => burst('ring', at, 0.62, 0.9, { x, start: 0.25 }));
  // Both values end as they began, 0.36 and 0.55, so the glow goes on without a jump when the
  // effect repeats.
  const breath = {
    grow: `0 0.36; ${length / 2} 0.5; ${length} 0.36`,
    fade: `0 0.55; ${length / 2} 1; ${length} 0.55`,
  };
  return { parts: { ring, glow }, layers: [layer('glow', { x, add: true, ...breath }), ...waves] };
}

/** Whose turn it is: two lights chase each other round the head for as long as it lasts. */
function turnLight() {
  const length = 2;
  // One whole turn brings the light back to its starting angle, so the repeat has no seam. Any
  // `length` works, but the 360 must stay a whole number of turns.
  const round = (from) => `0 ${from}; ${length} ${from + 360} line`;
  // Halo and comet get the same radius so that the lights run on the ring. The two comets are one
  // picture, half a turn apart, and the halo's first and last keys are equal for the sake of the
  // repeat.
  return {
    parts: { halo: parts.halo(86, '#FFC95A'), comet: parts.comet(86, ['#FFB53A', '#FFF8DC'], 165), spark },
    layers: [
      layer('halo', {
        add: true,
        grow: `0 1; ${length / 2} 1.035; ${length} 1`,
        fade: `0 0.45; ${length / 2} 0.9; ${length} 0.45`,
      }),
      layer('comet', { add: true, turn: round(0) }),
      layer('comet', { add: true, turn: round(180) }),
    ],
  };
}

/** The turn of the player opposite: one light runs round the head and leaves a ring that fades. */
function teammateLight() {
  const length = 1.6;
  // The comet makes two full turns, from -90 to 630 degrees, and is gone at 1.35 s. The halo stays
  // at full size until 1.1 s and then widens to 1.22 while it fades. Unlike the light above, both
  // start and end invisible.
  return {
    parts: { halo: parts.halo(88, '#8FE3C0'), comet: parts.comet(88, ['#5FD0A0', '#F0FFF6'], 200), glow },
    layers: [
      layer('halo', {
        add: true,
        grow: `0 0.9; 0.3 1 out; 1.1 1 line; ${length} 1.22 out`,
        fade: `0 0; 0.25 1 line; 1.1 0.9 line; ${length} 0`,
      }),
      layer('comet', {
        add: true,
        turn: '0 -90; 1.35 630',
        fade: '0 0; 0.15 1 line; 1.05 1 line; 1.35 0 line',
      }),
    ],
  };
}

/** The level of the deal: a card flies in, turns over and stays; its name is written on it from 0.7 s on. */
function levelArrives() {
  const random = chance(21);
  // The card is edge-on at `turned`, touches down at `landed` and has settled 0.14 s later, at 0.7
  // s, just when the name may be written on it.
  const [turned, landed, length] = [0.38, 0.56, 1.3];
  // Turning over is done with two pictures: the back narrows to width 0 at `turned`, and the front
  // opens from width 0 at the same moment, height and place (0,-26). Those keys must agree in both
  // layers, or the change of pictures shows. The sparks live for `length - landed` = 0.74 s, so
  // they end with the effect.
  return {
    parts: { ...golden, rays, levelCard: parts.levelCard, levelBack: parts.levelBack },
    layers: [
      layer('rays', {
        add: true,
        turn: `0 0; ${length} 40 line`,
        grow: `0.3 0.3; 0.8 1.55 out; ${length} 1.6 line`,
        fade: `0 0; 0.3 0 line; 0.65 0.85 line; 0.95 0.7 line; ${length} 0 both`,
      }),
      burst('glow', turned, 4, 0.8, { strength: 0.9 }),
      layer('levelBack', {
        move: `0 0,330; ${turned} 0,-26 out`,
        turn: `0 -24; ${turned} 0 out`,
        grow: `0 0.35; 0.2 0.9,0.9 both; ${turned} 0,1.08 in`,
        fade: `0 0; 0.08 1 line; ${turned} 1 line; ${turned + 0.01} 0 line`,
      }),
      layer('levelCard', {
        move: `${turned} 0,-26; ${landed} 0,0 both`,
        grow: `${turned} 0,1.08; ${landed} 1.05,1.05 out; ${landed + 0.14} 1`,
        fade: `0 0; ${turned} 0 line; ${turned + 0.01} 1 line`,
      }),
      burst('ring', landed, 2.2, 0.5),
      burst('flash', landed, 2.4, 0.45, { strength: 0.75 }),
      ...scatter('spark', 16, { random, at: landed, near: 170, far: 290, fall: 40, life: length - landed, size: 0.9 }),
    ],
  };
}

/** The level reaches its box at the edge of the table. */
function levelLands() {
  const random = chance(22);
  // Everything starts at once, without a word or a delay, because the flight to the box is over
  // when this plays. The sparks last longest, up to 0.7 s.
  return {
    parts: golden,
    layers: [
      burst('glow', 0, 2, 0.5),
      burst('ring', 0, 1.15, 0.42),
      burst('flash', 0, 1.5, 0.3),
      ...scatter('spark', 14, { random, near: 60, far: 165, fall: 40, life: 0.7, size: 0.75, wide: 1.2 }),
    ],
  };
}

/**
 * Each key becomes the name of three files, a picture, an atlas and a skeleton, and is also what
 * the words on the command line are matched against. All the effects are built when this module is
 * loaded, even if only one of them is drawn.
 */
export const effects = {
  card_type1: woodPlate(),
  card_type2: tripleWithPair(),
  card_type3: steelPlate(),
  card_type4: straight(),
  card_type5: bombs(),
  card_type6: jokerBomb(),
  card_type8: givenWind(),
  card_type9: straightFlush(),
  rank1_tx: place('头游', 'gold', 1),
  rank2_tx: place('二游', 'silver', 2),
  rank3_tx: place('三游', 'bronze', 3),
  card_alarm: cardAlarm(),
  call_tx: refereeCall(),
  countdown_light: turnLight(),
  teammate_light: teammateLight(),
  jipai_arise: levelArrives(),
  jipai_bomb: levelLands(),
};
