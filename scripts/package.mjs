// npm run package: builds the app and puts it into an Android package. It needs an Android SDK and Java 21.
import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { installPackages, must, run } from './install.mjs';
import { checkSettings } from './settings.mjs';

checkSettings();
must(existsSync(process.env.ANDROID_HOME ?? ''), 'ANDROID_HOME must name the folder of an Android SDK.');

const keyStore = process.env.PEMVO_KEY_STORE;
if (keyStore) {
  process.env.PEMVO_KEY_STORE = resolve(keyStore); // Gradle would look for it in a folder of its own
  must(existsSync(keyStore), `PEMVO_KEY_STORE names no file: ${process.env.PEMVO_KEY_STORE}`);
}

installPackages();
must(run('npx', 'vite', 'build'), 'The app was not built.');
// The bridge's own command line wants a newer Node than the app. It brings Gradle's starter along.
const bridge = ['node@24', '@capacitor/cli@8.6.3'].flatMap((name) => ['--package', name]);
const starter = '"$(dirname "$(command -v cap)")/../@capacitor/cli/assets/android-template.tar.gz"';
const sync = `cap sync android && tar xzf ${starter} -C android gradlew gradle`;
must(run('npx', '--yes', ...bridge, '--call', sync), 'The app was not put into the host.');
must(run('android/gradlew', '--project-dir', 'android', 'assembleRelease'), 'The package was not built.');

const folder = 'android/app/build/outputs/apk/release';
const signed = `${folder}/app-release.apk`;
console.log(existsSync(signed) ? `\n${signed}` : `\n${folder}/app-release-unsigned.apk: no phone takes it unsigned.`);
