/** Makes the app's sounds in public/assets/audio; needs ffmpeg. Words given choose among them by name. */
import { execFileSync } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { sounds } from './sounds.mjs';
import { master, rate, restartNoise } from './synth.mjs';

const folder = fileURLToPath(new URL('../../public/assets/audio/', import.meta.url));

export function makeSounds(words) {
  mkdirSync(folder, { recursive: true });
  // A name must hold all the words given, so `boy bomb` picks boy_four_bomb but not joker_bomb.
  // With no words `every` is true, and the whole set is made.
  const wanted = Object.entries(sounds).filter(([name]) => words.every((word) => name.includes(word)));
  for (const [name, { level, make }] of wanted) {
    // This has to come before `make()`, which draws the noise: a sound made alone then equals the
    // one from a full run.
    restartNoise();
    const input = Buffer.from(master(make(), level).buffer);
    // Raw samples carry no header, so ffmpeg must be told their format, rate and channel count.
    const from = ['-f', 'f32le', '-ar', `${rate}`, '-ac', '1', '-i', '-'];
    const to = [
      '-c:a',
      'libmp3lame',
      '-b:a',
      '64k',
      '-map_metadata',
      '-1',
      '-fflags',
      '+bitexact',
      '-y',
      `${folder}${name}.mp3`,
    ];
    execFileSync('ffmpeg', ['-v', 'error', ...from, ...to], { input });
  }
  console.log(`${wanted.length} sounds made`);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) makeSounds(process.argv.slice(2));
