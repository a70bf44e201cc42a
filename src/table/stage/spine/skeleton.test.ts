/*
 * Builds a small skeleton in memory and reads its posed hand at chosen moments, so that each rule
 * of bones, curves, colours and pictures can be checked by numbers worked out by hand. The last
 * test turns to the real effects on disk: it poses each of them at several moments, compares the
 * pictures used with the atlas, and looks at what is left on the screen at the end.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { describe, expect, test } from 'vitest';
import { durationOf, pose, readAtlas, type SkeletonFile } from './skeleton.ts';

/** An arm of two bones, 100 and 50 long, with a hand at its end. */
const arm = (bones: SkeletonFile['animations'][string]['bones'], slots = {}): SkeletonFile => ({
  bones: [
    { name: 'root' },
    { name: 'upper', parent: 'root', x: 100 },
    { name: 'lower', parent: 'upper', x: 50, rotation: 90 },
  ],
  slots: [{ name: 'hand', bone: 'lower', attachment: 'open', color: 'ff000080' }],
  skins: [
    { name: 'default', attachments: { hand: { open: { width: 10, height: 10 }, fist: { width: 8, height: 8 } } } },
  ],
  animations: { animation: { bones, slots } },
});
const at = (file: SkeletonFile, time: number) => {
  const [{ matrix, color, region }] = pose(file, 'animation', time);
  // Adding 0 turns the -0 that the flipped signs leave into 0, which `toEqual` would otherwise
  // tell apart.
  return { matrix: matrix.map((n) => Math.round(n * 100) / 100 + 0), color: color.map((n) => +n.toFixed(2)), region };
};

describe('a skeleton on the screen, where y grows downwards', () => {
  // Each row gives the bones' timelines, the time and the expected matrix. At rest the hand lies
  // at 100 + 50 = 150. With the shoulder at 90 degrees the forearm's 50 point upwards, which is
  // -50 here. The slow curve has both its handles at time 1 and value 0: time 0.875 falls on the
  // curve's middle, where the value is 80 / 8 = 10, so x is 160.
  test.each([
    ['at rest, the hand turned up', {}, 0, [0, -1, 1, 0, 150, 0]],
    [
      'the shoulder turns half way up',
      { upper: { rotate: [{}, { time: 1, value: 180 }] } },
      0.5,
      [-1, 0, 0, -1, 100, -50],
    ],
    [
      'the root moves and grows',
      { root: { translate: [{ x: 5, y: 7 }], scale: [{ x: 2, y: 1 }] } },
      9,
      [0, -1, 2, 0, 305, -7],
    ],
    ['a late key leaves the start alone', { upper: { translate: [{ time: 1, x: 99 }] } }, 0.9, [0, -1, 1, 0, 150, 0]],
    ['a leaning bone', { lower: { shear: [{ y: 45 }] } }, 0, [0, -1, 0.71, -0.71, 150, 0]],
    [
      'a stepped key holds',
      { upper: { translate: [{ curve: 'stepped' as const }, { time: 1, x: 9 }] } },
      0.99,
      [0, -1, 1, 0, 150, 0],
    ],
    [
      'a curve that starts slowly',
      { upper: { translate: [{ curve: [1, 0, 1, 0, 0, 0, 1, 0] }, { time: 1, x: 80 }] } },
      0.875,
      [0, -1, 1, 0, 160, 0],
    ],
  ])('%s', (_, bones, time, matrix) => {
    expect(at(arm(bones), time).matrix).toEqual(matrix);
  });

  test('colours fade and pictures change', () => {
    const file = arm(
      {},
      {
        hand: {
          rgba: [
            { time: 1, color: 'ffffffff' },
            { time: 2, color: 'ffffff00' },
          ],
          attachment: [
            { time: 1.5, name: 'fist' },
            { time: 2, name: null },
          ],
        },
      },
    );
    // Before the first keys the slot's own settings hold: red with opacity 80 in hex, 128 / 255 or
    // about 0.5, and the open hand.
    expect(at(file, 0)).toMatchObject({ color: [1, 0, 0, 0.5], region: 'open' });
    expect(at(file, 1.5)).toMatchObject({ color: [1, 1, 1, 0.5], region: 'fist' });
    // A key whose name is null takes the picture away; it doesn't fall back to the slot's own one.
    expect(at(file, 2)).toMatchObject({ color: [1, 1, 1, 0], region: undefined });
    expect(durationOf(file, 'animation')).toBe(2);
  });
});

test('every effect finds its pictures, and ends unseen or, where it loops, as it began', () => {
  const folder = 'public/assets/images/gameGd/spine/';
  const names = readdirSync(folder).flatMap((file) => (file.endsWith('.json') ? [file.slice(0, -5)] : []));
  // A missing or added effect shows here; without the count, an empty folder would pass the loop
  // below unchecked.
  expect(names).toHaveLength(17);
  for (const name of names) {
    const file: SkeletonFile = JSON.parse(readFileSync(`${folder}${name}.json`, 'utf8'));
    const regions = readAtlas(readFileSync(`${folder}${name}.atlas`, 'utf8'));
    const end = durationOf(file, 'animation');
    // A picture may appear only for part of the animation, so the names are checked every eighth
    // of its length.
    for (let time = 0; time <= end; time += end / 8)
      for (const { region } of pose(file, 'animation', time))
        if (region) expect([...regions.keys()], name).toContain(region);

    // What can be seen at a moment, as sorted lines that compare regardless of drawing order.
    // Rounding to a tenth forgives small differences between the first and last keys.
    const seen = (time: number) =>
      pose(file, 'animation', time)
        .filter(({ color }) => color[3] > 0.01)
        .map(({ region, matrix, color }) =>
          [region, ...matrix, color[3]].map((n) => (typeof n === 'number' ? Math.round(n * 10) / 10 + 0 : n)).join(' '),
        )
        .sort();
    if (['call_tx', 'countdown_light'].includes(name)) expect(seen(end), name).toEqual(seen(0));
    // The card of the level stays, and the table writes on it.
    else expect(seen(end), name).toHaveLength(name === 'jipai_arise' ? 1 : 0);
  }
});
