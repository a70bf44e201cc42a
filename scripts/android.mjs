// What building the Android package would find, without an Android SDK: aapt2 links manifest, resources and the built
// app, and javac holds the host's classes against the sources of Android and of the bridge. npm test runs it last.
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

/** Much that Android's sources need lies elsewhere, so javac complains a lot. Only what it says of our files counts. */
async function compile() {
  const permissions = readFileSync(`${sources}/core/res/AndroidManifest.xml`, 'utf8')
    .match(/(?<=<permission android:name="android\.permission\.)\w+/g)
    .map((name) => `public static final String ${name} = "android.permission.${name}";`);
  const weChat = 'com/tencent/mm/opensdk';
  const standIns = {
    'android/Manifest': `public class Manifest { public static class permission { ${permissions.join(' ')} } }`,
    'androidx/appcompat/app/AppCompatActivity': 'public class AppCompatActivity extends android.app.Activity {}',
    'androidx/core/view/WindowCompat':
      'public class WindowCompat { public static native WindowInsetsControllerCompat getInsetsController(android.view.Window window, android.view.View view); }',
    'androidx/core/view/WindowInsetsControllerCompat':
      'public class WindowInsetsControllerCompat { public static final int BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE = 2; public native void setSystemBarsBehavior(int behavior); }',
    [`${weChat}/modelmsg/WXMediaMessage`]:
      'public class WXMediaMessage { public WXImageObject mediaObject; public native void setThumbImage(android.graphics.Bitmap picture); }',
    [`${weChat}/modelmsg/WXImageObject`]:
      'public class WXImageObject { public WXImageObject(android.graphics.Bitmap picture) {} }',
    [`${weChat}/modelmsg/SendMessageToWX`]:
      'public class SendMessageToWX { public static class Req { public String transaction; public WXMediaMessage message; public int scene; } }',
    [`${weChat}/openapi/WXAPIFactory`]: `public class WXAPIFactory {
      public interface Api { boolean sendReq(com.tencent.mm.opensdk.modelmsg.SendMessageToWX.Req request); }
      public static native Api createWXAPI(android.content.Context context, String appId, boolean checksSignature);
    }`,
    'org/json/JSONObject': 'public class JSONObject { public java.util.Iterator<String> keys() { return null; } }',
    // It must be found, or javac has seen nothing.
    'test/Mistake': 'class Mistake { int sdk = android.os.Build.MODEL; }',
  };
  for (const [path, text] of Object.entries(standIns))
    write(`${path}.java`, `package ${dirname(path).replaceAll('/', '.')}; ${text}`);

  const bridge = 'node_modules/@capacitor/android/capacitor/src/main/java';
  const path = [folder, `${sources}/core/java`, `${sources}/graphics/java`, bridge].join(':');
  const options = ['-J-XX:TieredStopAtLevel=1', '-proc:none', '-implicit:none', '-Xmaxerrs', '100000', '-d', folder];
  const files = readdirSync(classes).map((name) => `${classes}/${name}`);
  const mistake = `${folder}/test/Mistake.java`;
  const [said] = await ask('javac', ...options, '-sourcepath', path, mistake, ...files);
  const errors = said.split(/^(?=\S+\.java:\d+: )/m);
  if (!errors.some((error) => error.startsWith(mistake))) return [`javac is blind:\n${said.slice(0, 2000)}`];
  return errors.filter((error) => error.startsWith(classes));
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
  const [resources, filled] = [`${folder}/res.zip`, `${folder}/AndroidManifest.xml`];
  const steps = [
    ['compile', '--dir', `${folder}/res`, '-o', resources],
    ['link', '-I', androidResources, '--manifest', filled, '-A', 'dist', '-o', `${folder}/app.apk`, resources],
  ];
  for (const step of steps) {
    const [said, isGood] = await ask('aapt2', ...step);
    if (!isGood) return [said];
  }
  // A permission may silently want a part of the phone. Devices without it are then not offered the app.
  const [summary] = await ask('aapt2', 'dump', 'badging', `${folder}/app.apk`);
  return summary.match(/uses-implied-feature: .* permission'/g) ?? [];
}

/** Nobody else notices a class that the manifest misspells, until the package starts. */
function missingClasses() {
  const files = readdirSync(classes, { recursive: true });
  return [...manifest.matchAll(/<activity\s+android:name="\.([\w.]+)"/g)]
    .filter(([, name]) => !files.includes(`${name.replaceAll('.', '/')}.java`))
    .map(([, name]) => `The manifest names a class that isn't there: ${name}`);
}
