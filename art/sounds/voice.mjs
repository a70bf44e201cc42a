/** The table's voice: recorded syllables, joined and brought down to a young man's pitch. */
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { mix, rate } from './synth.mjs';

const pitch = 0.62;
const throat = 0.86;

/** `say('shun4 zi3')`. A syllable with a dot before it is light and short, as at the end of many words. */
export function say(words, { pace = 1 } = {}) {
  const spoken = words.split(' ').map((word, index, all) => {
    const light = word.startsWith('.');
    const last = index === all.length - 1;
    // People take their time over the last syllable, and their voice sinks on the way.
    const tempo = pace * (light ? 1.25 : last ? 0.9 : 1.12);
    return syllable(word.replace('.', ''), { tempo, tone: 1 - index * 0.03, gain: light ? 0.7 : 1 });
  });
  let at = 0;
  return mix(
    ...spoken.map((sound) => {
      const track = [sound, at];
      at += sound.length / rate - 0.035;
      return track;
    }),
  );
}

const spokenBefore = new Map();

function syllable(name, { tempo, tone, gain }) {
  const key = `${name} ${tempo} ${tone}`;
  const sound = spokenBefore.get(key) ?? record(name, tempo, tone);
  spokenBefore.set(key, sound);
  return sound.map((value) => value * gain);
}

function record(name, tempo, tone) {
  const file = fileURLToPath(new URL(`syllables/${name}.ogg`, import.meta.url));
  // Played slower, the whole throat grows; the rest of the way down only the pitch changes.
  const filters = [
    'apad=pad_dur=0.2',
    `asetrate=${rate * throat}`,
    `aresample=${rate}`,
    `rubberband=pitch=${(pitch * tone) / throat}:tempo=${tempo / throat}:formant=preserved:pitchq=quality:window=short`,
    'highpass=f=85',
    'equalizer=f=180:t=q:w=1:g=2.5',
    'equalizer=f=3200:t=q:w=1:g=2',
  ];
  const raw = execFileSync(
    'ffmpeg',
    ['-v', 'error', '-i', file, '-af', filters.join(), '-f', 'f32le', '-ac', '1', '-ar', `${rate}`, '-'],
    { maxBuffer: 1 << 26 },
  );
  const sound = new Float32Array(raw.buffer.slice(raw.byteOffset, raw.byteOffset + raw.length));
  const peak = sound.reduce((most, value) => Math.max(most, Math.abs(value)), 0);
  const heard = (value) => Math.abs(value) > peak * 0.025;
  const cut = sound.slice(sound.findIndex(heard), sound.findLastIndex(heard) + 1);
  const [attack, release] = [0.004 * rate, 0.045 * rate];
  return cut.map((value, n) => (value / peak) * Math.min(1, n / attack, (cut.length - n) / release));
}
