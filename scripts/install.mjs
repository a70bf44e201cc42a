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
import { basename, delimiter, dirname, join, resolve } from 'node:path';

/** Runs a command in the foreground and tells whether it succeeded. */
export const run = (command, ...values) => spawnSync(command, values, { stdio: 'inherit' }).status === 0;

/** Ends the command with a complaint, unless all is well. */
export function must(isGood, complaint) {
  if (isGood) return;
  console.error(complaint);
  process.exit(1);
}

/**
 * Installs what the lock file names and node_modules lacks, always with what development needs. What is there stays, as
 * somebody may be at work with it.
 */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  must(
    major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19),
    `Pemvo needs Node 20.19, 22.12 or later, and this is ${process.versions.node}. Newer ones: https://nodejs.org/download`,
  );
  // In a shell, NODE_ENV is meant for other programs. Here each command knows by itself what it builds for.
  delete process.env.NODE_ENV;
  const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
  const installed = packages('node_modules/.package-lock.json');
  // Native parts are optional to npm, as each system needs others. The folder may have come here from another one.
  const system = Object.entries({ os: process.platform, cpu: process.arch, libc: findLibc() });
  const isNative = (part) => part.cpu && system.every(([key, own]) => part[key]?.includes(own) ?? true);
  const isMissing = Object.entries(packages('package-lock.json')).some(
    ([path, part]) => path && (!part.optional || isNative(part)) && installed[path]?.version !== part.version,
  );
  // An install that was killed leaves half a package, which npm would keep. "ci" takes all away first.
  const unfinished = 'node_modules/.unfinished';
  const wasKilled = existsSync(unfinished);
  if (!isMissing && !wasKilled) return;
  mkdirSync('node_modules', { recursive: true });
  writeFileSync(unfinished, '');
  const parts = ['--include=dev', '--include=optional'];
  const isDone = run('npm', wasKilled ? 'ci' : 'install', ...parts, '--no-save', '--no-audit', '--no-fund');
  rmSync(unfinished, { force: true });
  if (!isDone) process.exit(1);
}

function findLibc() {
  process.report.excludeNetwork = true; // it would ask for names of addresses
  return process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
}

/** Installs the browser of the tests where there is none. */
export function installChromium() {
  if (!findChromium()) aptInstall('chromium-headless-shell', 'fonts-noto-cjk');
  if (!findChromium()) aptInstall('chromium', 'fonts-noto-cjk');
  if (findChromium()) return;
  console.error(
    'The tests need Chromium and a Chinese font. On Debian: sudo apt install chromium fonts-noto-cjk\n' +
      'Elsewhere Google Chrome will do, or any such browser that you name: CHROMIUM=/path/to/it npm test',
  );
  process.exit(1);
}

/** Where a command is. A whole path leads to itself. */
const find = (name) =>
  process.env.PATH.split(delimiter)
    .map((folder) => resolve(folder, name))
    .find(existsSync);

const browsers = [
  'chromium-headless-shell', // without windows it takes half the time
  'chromium',
  'chromium-browser',
  'google-chrome',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];
/** Ubuntu has a `chromium-browser` that only says how to get one. */
const isBrowser = (path) => path && spawnSync(path, ['--version']).status === 0;

/** The browser that CHROMIUM names, or else the first that is there. */
export const findChromium = () => process.env.CHROMIUM || browsers.map(find).find(isBrowser);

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
  mkdirSync(`${folder}/lists/partial`, { recursive: true });
  const isList = /^sources\.list$|^sources\.list\.d\/.*\.(list|sources)$/;
  for (const file of readdirSync('/etc/apt', { recursive: true }).filter((name) => isList.test(name))) {
    const list = readFileSync(`/etc/apt/${file}`, 'utf8');
    const sourceList = list.replace(/^Types:.*/gm, 'Types: deb-src').replace(/^deb /gm, 'deb-src ');
    writeFileSync(`${folder}/${basename(file)}`, sourceList);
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
