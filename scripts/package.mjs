// npm run package: builds the app and puts it into an Android package. It needs an Android SDK and Java 21.
import { existsSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { webDir } from '../capacitor.config.js';
import { installPackages, must, run } from './install.mjs';
import { checkSettings, patchKey } from './settings.mjs';
import { keySite, lastPatch, publishedKey, publishedPatch, version } from './version.mjs';

checkSettings();
const key = patchKey();
must(existsSync(process.env.ANDROID_HOME ?? ''), 'ANDROID_HOME must name the folder of an Android SDK.');

const keyStore = process.env.PEMVO_KEY_STORE;
if (keyStore) {
  process.env.PEMVO_KEY_STORE = resolve(keyStore); // Gradle would look for it in a folder of its own
  must(existsSync(keyStore), `PEMVO_KEY_STORE names no file: ${process.env.PEMVO_KEY_STORE}`);
  const others = ['PEMVO_KEY_ALIAS', 'PEMVO_KEY_STORE_PASSWORD', 'PEMVO_KEY_PASSWORD'];
  must(
    others.every((name) => process.env[name]),
    `PEMVO_KEY_STORE needs ${others.join(', ')} as well.`,
  );
}
must(
  !(await publishedKey()) && lastPatch(await publishedPatch()) === 0,
  `Raise the version in package.json: ${version} is out, and phones would run its patches in place of this package.`,
);

installPackages();
must(run('npx', 'vite', 'build', '--outDir', webDir, '--emptyOutDir'), 'The app was not built.');
// The bridge's command line tells no failure. It writes its settings last, and without them no patch would be checked.
const assets = 'android/app/src/main/assets';
rmSync(assets, { recursive: true, force: true });
// The bridge's own command line wants a newer Node than the app. It brings Gradle's starter along.
const bridge = ['node@24', '@capacitor/cli@8.6.3'].flatMap((name) => ['--package', name]);
const starter = '"$(dirname "$(command -v cap)")/../@capacitor/cli/assets/android-template.tar.gz"';
const sync = `cap sync android && tar xzf ${starter} -C android gradlew gradle`;
const isPutIn = run('npx', '--yes', ...bridge, '--call', sync) && existsSync(`${assets}/capacitor.config.json`);
must(isPutIn, 'The app was not put into the host.');
must(run('android/gradlew', '--project-dir', 'android', 'assembleRelease'), 'The package was not built.');

const folder = 'android/app/build/outputs/apk/release';
const signed = `${folder}/app-release.apk`;
console.log(existsSync(signed) ? `\n${signed}` : `\n${folder}/app-release-unsigned.apk: no phone takes it unsigned.`);
writeFileSync(`${folder}/key.json`, JSON.stringify({ key }));
console.log(`
Before anybody gets it, upload what says that version ${version} is taken, and which key its phones know:
  ${folder}/key.json  to  ${keySite}`);
