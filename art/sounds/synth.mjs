/** A small studio: every sound is a list of samples at 44,100 a second, mono, between -1 and 1. */
export const rate = 44100;
const samples = (seconds, make) =>
  Float32Array.from({ length: Math.round(seconds * rate) }, (_, n) => make(n / rate, n));

let state = 1;
/** Called before each sound, so that its noise is the same every time and its file changes only with its source. */
export const restartNoise = () => {
  state = 1;
};
const white = () => {
  state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
  return state / 2 ** 31 - 1;
};

/** Puts sounds together: [sound, when it starts, how loud]. */
export function mix(...tracks) {
  const length = Math.max(...tracks.map(([sound, at = 0]) => sound.length + Math.round(at * rate)));
  const out = new Float32Array(length);
  for (const [sound, at = 0, gain = 1] of tracks) {
    const start = Math.round(at * rate);
    for (let n = 0; n < sound.length; n++) out[start + n] += sound[n] * gain;
  }
  return out;
}

/** A struck bar or bell: partials [ratio, loudness, seconds to fade]. */
export function bell(
  pitch,
  seconds = 0.8,
  partials = [
    [1, 1, 1],
    [2.76, 0.35, 0.45],
    [5.4, 0.12, 0.2],
  ],
) {
  return samples(seconds, (t) => {
    const ring = partials.reduce(
      (sum, [ratio, loudness, fade]) =>
        sum + loudness * Math.sin(2 * Math.PI * pitch * ratio * t) * Math.exp((-6 * t) / (fade * seconds)),
      0,
    );
    return ring * Math.min(1, t / 0.002) * 0.6;
  });
}
export const marimba = (pitch, seconds = 0.5) =>
  bell(pitch, seconds, [
    [1, 1, 1],
    [3.93, 0.28, 0.25],
    [9.2, 0.06, 0.08],
  ]);

/** A plucked string, like a guzheng's: noise that runs round a loop and loses its edge. */
export function pluck(pitch, seconds = 1.2, brightness = 0.5) {
  const length = rate / pitch - 0.5;
  const loop = new Float32Array(Math.ceil(length) + 2);
  let last = 0;
  for (let n = 0; n < loop.length; n++) {
    last += (white() - last) * brightness;
    loop[n] = last;
  }
  const mean = loop.reduce((sum, value) => sum + value, 0) / loop.length;
  for (let n = 0; n < loop.length; n++) loop[n] -= mean; // or the string's middle would stand aside for a while
  const whole = Math.floor(length);
  const part = length - whole;
  let at = 0;
  let before = 0;
  const fade = 0.5 ** (1 / (pitch * seconds * 0.22));
  return samples(seconds, (t) => {
    const read = (back) => loop[(at - back + loop.length * 4) % loop.length];
    const value = read(whole) * (1 - part) + read(whole + 1) * part;
    loop[at] = ((value + before) / 2) * fade;
    before = value;
    at = (at + 1) % loop.length;
    return value * Math.min(1, (seconds - t) / 0.05) * 1.6;
  });
}

/** A drum skin: its pitch falls from `high` to `low`, with a short knock at the start. */
export function drum(high, low, seconds = 0.5, knock = 0.25) {
  let phase = 0;
  const skin = samples(seconds, (t) => {
    phase += (2 * Math.PI * (low + (high - low) * Math.exp(-t * 28))) / rate;
    return Math.sin(phase) * Math.exp((-5.5 * t) / seconds) * Math.min(1, t / 0.001);
  });
  return mix([skin], [hiss(0.03, { from: 1800, to: 900, width: 1 }), 0, knock]);
}

/** Noise within a band that moves from one pitch to another. `rise` is how long it takes to swell. */
export function hiss(seconds, { from, to = from, width = 1, rise = 0.001 }) {
  let [low, band] = [0, 0];
  return samples(seconds, (t) => {
    const pitch = from * (to / from) ** (t / seconds);
    const step = 2 * Math.sin((Math.PI * Math.min(pitch, rate / 7)) / rate);
    low += step * band;
    band += step * (white() - low - band * width);
    const left = (t - rise) / (seconds - rise);
    return band * (t < rise ? (t / rise) ** 2 : Math.exp(-5 * left) * (1 - left));
  });
}

/** A room: a few early echoes, then a soft tail. */
export function room(sound, seconds = 0.5, wet = 0.2) {
  const tail = new Float32Array(sound.length + Math.round(seconds * rate));
  for (const [delay, sign] of [
    [0.0297, 1],
    [0.0371, -1],
    [0.0411, 1],
    [0.0437, -1],
  ]) {
    const loop = new Float32Array(Math.round(delay * rate));
    const feedback = 10 ** ((-3 * delay) / seconds);
    let soft = 0;
    for (let n = 0; n < tail.length; n++) {
      const out = loop[n % loop.length];
      soft += (out - soft) * 0.45;
      loop[n % loop.length] = (sound[n] ?? 0) + soft * feedback;
      tail[n] += out * sign;
    }
  }
  return mix([sound], [tail, 0, wet * 0.5]);
}

/**
 * Brings a sound to its place among the others: `level` is the loudness in dB of its loudest fifth of a second, which is
 * about how long an ear takes to judge it. Peaks are rounded off below full scale, and both ends are silent.
 */
export function master(sound, level) {
  let [before, high] = [0, 0];
  // Ears make little of low notes, so these count less.
  const heard = sound.map((value) => {
    high = 0.975 * (high + value - before);
    before = value;
    return high;
  });
  const span = Math.round(0.2 * rate);
  let [sum, loudest] = [0, 0];
  for (let n = 0; n < heard.length; n++) {
    sum += heard[n] ** 2 - (heard[n - span] ?? 0) ** 2;
    loudest = Math.max(loudest, sum);
  }
  const gain = 10 ** (level / 20) / Math.sqrt(loudest / span);
  const knee = 0.6;
  const end = lastHeard(sound, gain);
  return sound.slice(0, end).map((value, n) => {
    const loud = Math.abs(value * gain);
    const round = loud < knee ? loud : knee + (0.88 - knee) * Math.tanh((loud - knee) / (0.88 - knee));
    return Math.sign(value) * round * Math.min(1, n / 40, (end - n) / 900);
  });
}

function lastHeard(sound, gain) {
  let end = sound.length;
  while (end > 1 && Math.abs(sound[end - 1] * gain) < 0.0015) end--;
  return Math.min(sound.length, end + 400);
}
