import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Runs a command in the foreground and tells whether it succeeded. */
export const run = (command, ...values) => spawnSync(command, values, { stdio: 'inherit' }).status === 0;

/** Installs what the lock file names and node_modules lacks. What is there stays, for whoever is at work with it. */
export function installPackages() {
  const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
  const installed = packages('node_modules/.package-lock.json');
  const isMissing = Object.entries(packages('package-lock.json')).some(
    ([path, { version, optional }]) => path && !optional && installed[path]?.version !== version,
  );
  if (isMissing && !run('npm', 'install', '--no-save', '--no-audit', '--no-fund')) process.exit(1);
}

/** Finds the browser of the tests, or installs it, and names it to them as CHROMIUM. */
export function installChromium() {
  process.env.CHROMIUM ??= findChromium() ?? aptInstallChromium() ?? '';
  if (process.env.CHROMIUM) return;
  console.error(
    'The tests need Chromium and a Chinese font. On Debian: sudo apt install chromium fonts-noto-cjk\n' +
      'Elsewhere name the browser yourself: CHROMIUM=/path/to/chrome npm test',
  );
  process.exit(1);
}

const findChromium = () =>
  ['chromium', 'chromium-browser', 'google-chrome']
    .flatMap((name) => process.env.PATH.split(delimiter).map((folder) => join(folder, name)))
    .find(existsSync);

function aptInstallChromium() {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return undefined;
  run('apt-get', 'update');
  run('apt-get', 'install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk');
  return findChromium();
}
