// What building the Android package would find, without an Android SDK: aapt2 links manifest, resources and the built app,
// and javac holds the host's classes against the sources of Android and of the bridge. npm test runs it after the build.
import { execFile } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { androidResources, installAndroid } from './install.mjs';

const host = 'android/app/src/main';
const classes = `${host}/java/com/pemvo/app`;
const manifest = readFileSync(`${host}/AndroidManifest.xml`, 'utf8');

const sources = installAndroid();
if (!sources) {
  console.error('Left out: the Android package’s resources and classes. Their checks need packages of Debian.');
  process.exit(process.env.CI ? 1 : 0);
}
const folder = mkdtempSync(join(tmpdir(), 'package-'));
process.on('exit', () => rmSync(folder, { recursive: true }));
const write = (path, text) => {
  mkdirSync(dirname(`${folder}/${path}`), { recursive: true });
  writeFileSync(`${folder}/${path}`, text);
};
/** What a command prints, and whether it succeeded. */
const ask = (command, ...values) =>
  new Promise((resolve) =>
    execFile(command, values, { maxBuffer: 2 ** 28 }, (error, out, complaints) => resolve([out + complaints, !error])),
  );

const complaints = (await Promise.all([compile(), link(), missingClasses()])).flat();
for (const complaint of complaints) console.error(complaint);
process.exitCode = complaints.length ? 1 : 0;

/** Much that Android's sources need lies elsewhere, so javac complains a lot. Only what it says of our own files counts. */
async function compile() {
  const permissions = readFileSync(`${sources}/core/res/AndroidManifest.xml`, 'utf8')
    .match(/(?<=<permission android:name="android\.permission\.)\w+/g)
    .map((name) => `public static final String ${name} = "android.permission.${name}";`);
  write(
    'android/Manifest.java',
    `package android; public class Manifest { public static class permission { ${permissions.join(' ')} } }`,
  );
  write(
    'androidx/appcompat/app/AppCompatActivity.java',
    'package androidx.appcompat.app; public class AppCompatActivity extends android.app.Activity {}',
  );
  write(
    'org/json/JSONObject.java',
    'package org.json; public class JSONObject { public java.util.Iterator<String> keys() { return null; } }',
  );
  write('Mistake.java', 'class Mistake { int sdk = android.os.Build.MODEL; }');
  const path = [
    folder,
    `${sources}/core/java`,
    `${sources}/graphics/java`,
    'node_modules/@capacitor/android/capacitor/src/main/java',
  ];
  const files = [`${folder}/Mistake.java`, ...readdirSync(classes).map((name) => `${classes}/${name}`)];
  const options = ['-J-XX:TieredStopAtLevel=1', '-proc:none', '-implicit:none', '-Xmaxerrs', '100000', '-d', folder];
  const [said] = await ask('javac', ...options, '-sourcepath', path.join(':'), ...files);
  const errors = said.split(/^(?=\S+\.java:\d+: )/m).filter((error) => files.some((file) => error.startsWith(file)));
  const [found, own] = [
    errors.filter((error) => error.includes('Mistake.java')),
    errors.filter((error) => !error.includes('Mistake.java')),
  ];
  return found.length === 1 ? own : [`javac doesn't see what it should:\n${said.slice(0, 2000)}`];
}

async function link() {
  cpSync(`${host}/res`, `${folder}/res`, { recursive: true });
  write(
    'res/values/androidx.xml',
    '<resources><style name="Theme.AppCompat.NoActionBar" parent="android:Theme.Material.NoActionBar" /></resources>',
  );
  // What Android 10 doesn't know yet, and what Gradle fills in.
  const older = manifest
    .replace(/<queries>.*<\/queries>|<property[^>]*>|android:dataExtractionRules="[^"]*"/gs, '')
    .replace(/\$\{applicationId\}/g, 'com.pemvo.app')
    .replace('<manifest ', '<manifest package="com.pemvo.app" ');
  write('AndroidManifest.xml', older);
  const steps = [
    ['compile', '--dir', `${folder}/res`, '-o', `${folder}/res.zip`],
    [
      'link',
      '-I',
      androidResources,
      '--manifest',
      `${folder}/AndroidManifest.xml`,
      '-A',
      'dist',
      '-o',
      `${folder}/app.apk`,
      `${folder}/res.zip`,
    ],
  ];
  for (const step of steps) {
    const [said, isGood] = await ask('aapt2', ...step);
    if (!isGood) return [said];
  }
  return [];
}

/** Nobody else notices a class that the manifest misspells, until the package starts. */
function missingClasses() {
  const files = readdirSync(classes, { recursive: true });
  return [...manifest.matchAll(/<activity\s+android:name="\.([\w.]+)"/g)]
    .filter(([, name]) => !files.includes(`${name.replaceAll('.', '/')}.java`))
    .map(([, name]) => `The manifest names a class that isn't there: ${name}`);
}
