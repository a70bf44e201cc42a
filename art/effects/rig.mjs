/**
 * Effects are written in the table's own units and directions: x to the right, y down, angles clockwise, seconds.
 * A layer is one picture with its own movement; `skeleton` turns the layers into the file that the table plays.
 */
const eases = {
  line: undefined,
  out: [0.16, 0.8, 0.3, 1],
  in: [0.6, 0, 0.9, 0.4],
  both: [0.45, 0, 0.55, 1],
  back: [0.3, 1.7, 0.5, 1],
};

/**
 * `move`, `turn`, `grow` and `fade` are written as "time value ease; time value ease": '0 0,-80; 0.3 0,0 out' falls to
 * its place within 0.3 s and slows down at the end. `add` makes the picture light.
 */
export const layer = (part, { x = 0, y = 0, add = false, offset = [0, 0], ...tracks } = {}) => ({
  part,
  x,
  y,
  add,
  offset,
  tracks,
});

export function skeleton(parts, layers) {
  const bones = [{ name: 'root' }];
  const slots = [];
  const attachments = {};
  const animation = { bones: {}, slots: {} };
  for (const [index, { part, x, y, add, offset, tracks }] of layers.entries()) {
    const name = `${part}${index}`;
    const { width, height } = parts[part];
    const {
      move,
      turn,
      grow,
      fade = [[0, 1]],
    } = Object.fromEntries(Object.entries(tracks).map(([kind, text]) => [kind, text.split(';').map(toKey)]));
    bones.push({ name, parent: 'root', x: round(x), y: round(-y) });
    slots.push({ name, bone: name, attachment: part, color: white(fade[0][1]), ...(add && { blend: 'additive' }) });
    attachments[name] = { [part]: { x: offset[0], y: -offset[1], width, height } };
    animation.bones[name] = {
      ...(move && { translate: keys(move, ([mx, my]) => ({ x: mx, y: -my })) }),
      ...(turn && { rotate: keys(turn, (value) => ({ value: -value })) }),
      ...(grow && { scale: keys(grow, (size) => ({ x: size[0] ?? size, y: size[1] ?? size })) }),
    };
    if (fade.length > 1) {
      const hex = keys(fade, (alpha) => ({ r: 1, g: 1, b: 1, a: alpha }));
      animation.slots[name] = { rgba: hex.map(({ r, g, b, a, ...key }) => ({ ...key, color: white(a) })) };
    }
  }
  return { skeleton: {}, bones, slots, skins: [{ name: 'default', attachments }], animations: { animation } };
}

function toKey(text) {
  const [time, value, ease] = text.trim().split(' ');
  const numbers = value.split(',').map(Number);
  if (!(ease === undefined || ease in eases) || [Number(time), ...numbers].some(Number.isNaN))
    throw new Error(`Key? ${text}`);
  return [Number(time), numbers.length > 1 ? numbers : numbers[0], ease];
}

/** Curves stand at the key where they begin, as two handles of time and value for each number that changes. */
function keys(track, toValues) {
  return track.map(([time, value], index) => {
    const from = toValues(value);
    const next = track[index + 1];
    const ease = next && eases[next[2] ?? 'both'];
    const to = next && toValues(next[1]);
    const curve =
      ease &&
      Object.keys(from).flatMap((channel) =>
        [0, 2].flatMap((at) => [
          round(time + ease[at] * (next[0] - time)),
          round(from[channel] + ease[at + 1] * (to[channel] - from[channel])),
        ]),
      );
    const rounded = Object.fromEntries(Object.entries(from).map(([channel, number]) => [channel, round(number)]));
    return { time: round(time), ...rounded, ...(curve && { curve }) };
  });
}

const round = (number) => Math.round(number * 1000) / 1000 + 0;
const white = (alpha) =>
  `ffffff${Math.round(Math.min(1, Math.max(0, alpha)) * 255)
    .toString(16)
    .padStart(2, '0')}`;

/** The same chance at every drawing, so that a file changes only when its source does. */
export function chance(seed) {
  let state = seed;
  return (from = 0, to = 1) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return from + (state / 2 ** 32) * (to - from);
  };
}
