/** Every sound of the app: how it is made and how loud it stands among the others (dB). */
import { bell, drum, hiss, marimba, mix, pluck, room } from './synth.mjs';
import { say } from './voice.mjs';

/** Steps of the five-note scale that all of the app's music keeps to; 0 is the D above middle C. */
const note = (step) => 293.66 * 2 ** (Math.floor(step / 5) + [0, 2, 4, 7, 9][((step % 5) + 5) % 5] / 12);

/** A card on felt: the slap, the table under it, and a breath of air. */
const card = (weight = 1) =>
  mix(
    [hiss(0.05, { from: 3800, to: 1500, width: 0.9 }), 0, 0.7],
    [hiss(0.09, { from: 700, to: 350, width: 0.8 }), 0.002, 0.7 * weight],
    [drum(190, 95, 0.12, 0), 0.002, 0.55 * weight],
  );

/** A quick run of plucked strings */
const run = (steps, pace = 0.06, seconds = 1) =>
  mix(...steps.map((step, n) => [pluck(note(step), seconds, 0.35), n * pace, 0.8 + n * 0.05]));

/** The voice in front, its music behind. */
const spoken = (words, music, { behind = 0.34, late = 0, pace } = {}) => ({
  level: -17,
  // A function, so syllables are recorded and strings plucked only for the sounds that are asked
  // for.
  make: () => {
    const voice = room(say(words, { pace }), 0.25, 0.07);
    // The voice starts 0.02 s in at full gain; the music starts at `late` seconds with gain
    // `behind`. Its room is longer and wetter than the voice's, which sets it further back.
    // Without music the voice stands alone.
    return music ? mix([voice, 0.02], [room(music(), 0.7, 0.25), late, behind]) : voice;
  },
});

/**
 * The order matters: a name's place plus one is its rank in the sound's key. `er4` is 2, `jian1`
 * is 14, and the two jokers take the ends, 1 and 15.
 */
const names = [
  'xiao3 wang2',
  'er4',
  'san1',
  'si4',
  'wu3',
  'liu4',
  'qi1',
  'ba1',
  'jiu3',
  'shi2',
  'gou1',
  'quan1',
  'kai3',
  'jian1',
  'da4 wang2',
];
/**
 * `from` and `to` are ranks, both included: 2 and 14 leave out the jokers. `voices` are scale
 * steps added to the card's own, one plucked note for each.
 */
const ranked = (prefix, before, voices, from, to) =>
  Object.fromEntries(
    names.slice(from - 1, to).map((name, index) => {
      // `index` counts from the start of the slice, so `from` brings it back to the rank. Rank 2
      // then gives step 0 and rank 14 step 9.
      const rank = index + from;
      // The higher the card, the higher its note; the small joker stands above the ace.
      const step = rank === 1 ? 11 : Math.round((rank - 2) * 0.75);
      // For example, rank 7 of `boy_dui` has step 4, so its key is boy_dui_7, its words are `dui4
      // qi1` and its strings play steps 4 and 6.
      return [
        `${prefix}_${rank}`,
        spoken(
          before + name,
          () =>
            run(
              voices.map((above) => step + above),
              0.07,
              0.9,
            ),
          { behind: 0.2 },
        ),
      ];
    }),
  );

const stringed = (words, steps, options) => spoken(words, () => run(steps), options);
const drummed = (words, beats) =>
  spoken(
    words,
    () => mix(...Array.from({ length: beats }, (_, n) => [drum(170, 70, 0.4), n * 0.11, 0.6 + 0.4 * (n / beats)])),
    { behind: 0.3 },
  );

/** What the bomb on the table does: a fuse, and at 0.28 s the burst. */
function explosion(size) {
  // The fuse lasts exactly this long, so it stops as the blow lands. `size` stretches only what
  // follows: at 1.35 the last noise runs 1.485 s and ends at 1.765 s.
  const bang = 0.28;
  return mix(
    [hiss(bang, { from: 5200, to: 2400, width: 0.5, rise: 0.2 }), 0, 0.22],
    // Phones play next to nothing below 150 Hz, so the weight of the blow lies above it.
    [drum(420, 62, 0.7 * size, 0.8), bang, 0.8],
    [drum(240, 110, 0.45 * size, 0), bang + 0.01, 0.5],
    [hiss(0.25, { from: 3200, to: 700, width: 0.9 }), bang, 1.2],
    [hiss(1.1 * size, { from: 1300, to: 260, width: 0.9 }), bang, 1.9],
  );
}

/**
 * Each key becomes a file name. `spoken`, `ranked` and the other arrow helpers run while this
 * object is built, so they must stand above it; `tune` is a hoisted function and may follow.
 */
export const sounds = {
  btn_click: {
    level: -31,
    make: () => mix([marimba(note(9), 0.07), 0, 0.5], [hiss(0.012, { from: 2600, width: 0.8 }), 0, 0.5]),
  },
  message_notify: {
    level: -22,
    // The second note comes 0.13 s after the first, with a faint bell an octave above it at the
    // same moment.
    make: () =>
      room(mix([marimba(note(7), 0.6)], [marimba(note(10), 0.8), 0.13], [bell(note(15), 0.9), 0.13, 0.12]), 0.8, 0.25),
  },

  play_card: { level: -23, make: () => card() },
  deal_card: {
    level: -30,
    make: () =>
      mix(
        [hiss(0.045, { from: 5200, to: 2300, width: 0.8, rise: 0.008 }), 0, 0.8],
        [hiss(0.04, { from: 900, to: 500 }), 0.012, 0.35],
      ),
  },
  selected_card: {
    level: -30,
    make: () => mix([marimba(note(5), 0.12), 0, 0.5], [hiss(0.02, { from: 3000, width: 0.8 }), 0, 0.4]),
  },
  tidy_reset: {
    level: -25,
    // The gaps between the nine ticks widen from about 0.022 to 0.03 s, so the riffle slows down.
    // The last tick starts at 0.206 s and is over before the card lands at 0.27.
    make: () =>
      mix(
        ...Array.from({ length: 9 }, (_, n) => [
          hiss(0.035, { from: 3000 + n * 220, to: 1600, width: 0.7 }),
          n * 0.021 + n * n * 0.0006,
          0.4 + n * 0.05,
        ]),
        [card(0.7), 0.27, 0.9],
      ),
  },
  grade: {
    level: -19,
    // Everything leads to 0.56 s: the noise ends there, the last plucked note starts at 0.44, and
    // the drum and the first bell strike together. Move one of these times and the others must
    // follow.
    make: () =>
      room(
        mix(
          [hiss(0.56, { from: 500, to: 3600, width: 0.7, rise: 0.42 }), 0, 0.3],
          [run([0, 2, 4, 5, 7], 0.06, 1.2), 0.2, 0.5],
          [drum(140, 60, 0.5), 0.56, 0.5],
          ...[5, 7, 9, 12].map((step, n) => [bell(note(step), 1.5), 0.56 + n * 0.045, 0.34]),
        ),
        1,
        0.3,
      ),
  },
  bomb: { level: -15, make: () => room(explosion(1), 0.9, 0.22) },
  joker_bomb: {
    level: -14,
    // The burst comes at 0.28 s, a deeper drum at 0.5, then five bells from 0.62 to 0.9 s, so the
    // blows are heard before the chime.
    make: () =>
      room(
        mix(
          [explosion(1.35)],
          [drum(120, 34, 1), 0.5, 0.9],
          ...[0, 5, 7, 10, 12].map((step, n) => [bell(note(step), 1.8), 0.62 + n * 0.07, 0.3]),
        ),
        1.3,
        0.28,
      ),
  },

  ...ranked('boy_card', '', [0], 1, 15),
  ...ranked('boy_dui', 'dui4 ', [0, 2], 1, 15),
  ...ranked('boy_san_zhang', 'san1 zhang1 ', [0, 2, 4], 2, 14),
  boy_triple_with_pair: stringed('san1 dai4 er4', [2, 2, 2, 5, 5]),
  boy_wood_plate: stringed('san1 lian2 dui4', [0, 2, 2, 4, 4, 6]),
  boy_steel_plate: spoken('gang1 ban3', () =>
    mix([bell(note(2), 0.9), 0.2, 0.7], [bell(note(4), 0.9), 0.22, 0.5], [drum(160, 80, 0.3), 0.2, 0.6]),
  ),
  boy_straight: stringed('shun4 .zi3', [2, 3, 4, 5, 6]),
  boy_straight_flush: stringed('tong2 hua1 shun4', [2, 4, 5, 7, 9, 12], { behind: 0.42 }),
  boy_four_bomb: drummed('si4 zha4', 1),
  boy_five_bomb: drummed('wu3 zha4', 2),
  boy_six_bomb: drummed('liu4 zha4', 2),
  boy_seven_bomb: drummed('qi1 zha4', 3),
  boy_eight_bomb: drummed('ba1 zha4', 3),
  boy_nine_bomb: drummed('jiu3 zha4', 4),
  boy_ten_bomb: drummed('shi2 zha4', 4),
  boy_joker_bomb: spoken(
    'tian1 wang2 zha4',
    () => mix([run([0, 2, 4, 5, 7, 9], 0.07)], [drum(150, 50, 0.7), 0.42, 1]),
    { behind: 0.28 },
  ),
  boy_fold: spoken('bu4 chu1'),
  boy_first: stringed('tou2 you2', [5, 7, 9, 10, 12], { behind: 0.55, late: 0.1 }),
  boy_second: stringed('er4 you2', [5, 7, 9], { behind: 0.48, late: 0.1 }),
  boy_third: stringed('san1 you2', [4, 5], { behind: 0.42, late: 0.1 }),
  boy_wind: spoken(
    'jie1 feng1',
    () =>
      mix([hiss(0.9, { from: 500, to: 1900, width: 0.35, rise: 0.4 }), 0, 0.8], [run([9, 7, 5, 4], 0.09), 0.1, 0.7]),
    { behind: 0.25 },
  ),

  bg_music: { level: -26, make: tune },
};

/** Eight quiet bars for strings that end where they begin. */
function tune() {
  const beat = 0.5;
  const melody = '5..7 9.10. 12.. 9... 7..5 4.2. 0... ....'.replaceAll(' ', '');
  // Two-digit steps are tried first, or `10` would be read as 1 and then 0. A dot is kept as an
  // entry, because it takes up a beat.
  const steps = [...melody.matchAll(/1[0-2]|\d|\./g)].map(([step]) => step);
  // One step for each bar of four beats, played twice: an octave lower on the first beat, and
  // softer as written on the third. Steps below 0 are fine, as `note` wraps them into lower
  // octaves.
  const bass = [0, 0, 2, 2, -1, -1, -5, -5];
  // A dot adds no track, but `n` has still counted it, so the next note keeps its time.
  const played = mix(
    ...steps.flatMap((step, n) => (step === '.' ? [] : [[pluck(note(Number(step)), 1.8, 0.3), n * beat, 0.6]])),
    ...bass.flatMap((step, n) => [
      [pluck(note(step - 5), 2, 0.18), n * beat * 4, 0.55],
      [pluck(note(step), 1.6, 0.15), (n * 4 + 2) * beat, 0.25],
    ]),
  );
  return room(played, 1.4, 0.3);
}
