import { spawnSync } from 'node:child_process';
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { homedir } from 'node:os';
import { delimiter, dirname, join } from 'node:path';

/** Runs a command in the foreground and tells whether it succeeded. */
export const run = (command, ...values) => spawnSync(command, values, { stdio: 'inherit' }).status === 0;

/** Ends the command with a complaint, unless all is well. */
export function must(isGood, complaint) {
  if (isGood) return;
  console.error(complaint);
  process.exit(1);
}

/**
 * Installs what the lock file names and node_modules lacks, always with what development needs. What is there stays, for
 * whoever is at work with it.
 */
export function installPackages() {
  // It is the shell's word about other programs. Here each command knows by itself what it builds for.
  delete process.env.NODE_ENV;
  const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
  const installed = packages('node_modules/.package-lock.json');
  const isMissing = Object.entries(packages('package-lock.json')).some(
    ([path, { version, optional }]) => path && !optional && installed[path]?.version !== version,
  );
  // An install that was killed leaves half a package, which npm would keep. "ci" takes all away first.
  const unfinished = 'node_modules/.unfinished';
  const wasKilled = existsSync(unfinished);
  if (!isMissing && !wasKilled) return;
  mkdirSync('node_modules', { recursive: true });
  writeFileSync(unfinished, '');
  const isDone = run('npm', wasKilled ? 'ci' : 'install', '--include=dev', '--no-save', '--no-audit', '--no-fund');
  rmSync(unfinished, { force: true });
  if (!isDone) process.exit(1);
}

/** Installs the browser of the tests where there is none. */
export function installChromium() {
  if (!findChromium()) aptInstall('chromium-headless-shell', 'fonts-noto-cjk');
  if (!findChromium()) aptInstall('chromium', 'fonts-noto-cjk');
  if (findChromium()) return;
  console.error(
    'The tests need Chromium and a Chinese font. On Debian: sudo apt install chromium fonts-noto-cjk\n' +
      'Elsewhere name the browser yourself: CHROMIUM=/path/to/chrome npm test',
  );
  process.exit(1);
}

const find = (name) =>
  process.env.PATH.split(delimiter)
    .map((folder) => join(folder, name))
    .find(existsSync);

/** The browser that CHROMIUM names, or else the first that is there. Without windows it takes half the time. */
export const findChromium = () =>
  process.env.CHROMIUM ||
  ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'].map(find).find(Boolean);

const canInstall = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');

function aptInstall(...names) {
  if (canInstall && run('apt-get', 'update')) run('apt-get', 'install', '-y', '--no-install-recommends', ...names);
}

/**
 * Debian has parts of Android: the tool that links packages, the system's resources, and the sources of its classes.
 * Answers where the sources lie, or nothing where one of the three can't be had.
 */
export function installAndroid() {
  const tools = { aapt2: 'aapt', javac: 'default-jdk-headless' };
  const missing = Object.keys(tools).filter((name) => !find(name));
  if (missing.length || !existsSync(androidResources))
    aptInstall('android-framework-res', ...missing.map((name) => tools[name]));
  const sources = join(homedir(), '.cache', 'pemvo-tests', 'android');
  if (!existsSync(sources) && canInstall) fetchAndroid(sources);
  return Object.keys(tools).every(find) && [androidResources, sources].every(existsSync) ? sources : undefined;
}

export const androidResources = '/usr/share/android-framework-res/framework-res.apk';

/** The machine's own lists name the packages alone, so a copy of them is asked for the sources. */
function fetchAndroid(sources) {
  mkdirSync(dirname(sources), { recursive: true });
  const folder = mkdtempSync(`${sources}-`);
  const lists = '/etc/apt/sources.list.d';
  mkdirSync(`${folder}/lists/partial`, { recursive: true });
  for (const file of readdirSync(lists).filter((name) => /\.(list|sources)$/.test(name))) {
    const list = readFileSync(`${lists}/${file}`, 'utf8');
    writeFileSync(`${folder}/${file}`, list.replace(/^Types:.*/gm, 'Types: deb-src').replace(/^deb /gm, 'deb-src '));
  }
  const settings = [`Dir::Etc::sourceparts=${folder}`, `Dir::State::Lists=${folder}/lists`];
  const apt = [
    'apt-get',
    '-qq',
    ...['Dir::Etc::sourcelist=/dev/null', ...settings].flatMap((option) => ['-o', option]),
  ];
  const name = 'android-platform-frameworks-base';
  const parts = 'core/java graphics/java core/res/AndroidManifest.xml';
  const load = `${apt.join(' ')} update && ${apt.join(' ')} source --download-only ${name}`;
  // Moved only when whole, so that a broken attempt isn't taken for the sources.
  const unpack = `mkdir parts && tar xf ${name}_*.orig.tar.xz -C parts ${parts}`;
  if (run('sh', '-c', `cd ${folder} && ${load} && ${unpack}`)) renameSync(`${folder}/parts`, sources);
  rmSync(folder, { recursive: true });
}
