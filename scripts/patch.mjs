// npm run patch: newer code for the installed packages of this version, built, zipped and signed. It says what must be
// uploaded where. Another folder than dist can be named for the result. What else lies there stays.
import { createPrivateKey, createPublicKey, publicDecrypt, sign } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installPackages, must } from './install.mjs';
import { checkSettings, encode, keyFile, patchKey } from './settings.mjs';
import { keySite, lastPatch, patchFolder, patchSite, publishedKey, publishedPatch, version } from './version.mjs';
import { zip } from './zip.mjs';

checkSettings();
const ownKey = patchKey();
const key = readKey();
const published = await publishedKey();
const newest = await publishedPatch();
const last = lastPatch(newest);
must(
  published !== null || last,
  `No phone would look for this patch: no package ${version} is out. Either package.json has another version than the package, or the file that belongs to it wasn’t uploaded: ${keySite}.`,
);
// Where the package's own file says nothing, its patches give the key away. No phone may have taken the last one.
must(
  encode(createPublicKey(key)) === (published ?? ownKey) &&
    (published || !newest?.signature || hasSigned(newest.signature)),
  `No phone would take this patch: PEMVO_PATCH_KEY must name the key whose public half is in ${published ? keySite : keyFile}${last ? `, and which signed patch ${last}` : ''}.`,
);

// The second in which it was made: so numbers rise over all versions, whoever makes the patches. Phones take none that is
// lower than what they have, and clocks can be wrong.
const number = Math.max(Math.floor(Date.now() / 1000), last + 1);

installPackages();
const built = mkdtempSync(join(tmpdir(), 'patch-'));
process.on('exit', () => rmSync(built, { recursive: true }));
const { build } = await import('vite');
// The launch file waits for this one, and the first file must not: it comes between them (`vite.config.ts`).
const begun = { name: 'begun', test: /src\/begun\.ts$/, priority: 3 };
await build({
  logLevel: 'warn',
  define: { 'import.meta.env.VITE_PATCH': JSON.stringify(String(number)) },
  build: { outDir: built, emptyOutDir: true, rolldownOptions: { output: { codeSplitting: { groups: [begun] } } } },
});

const files = readdirSync(built, { recursive: true })
  .filter((path) => statSync(`${built}/${path}`).isFile())
  .map((path) => [path, readFileSync(`${built}/${path}`)]);
// What phones hold against the offer, so that nobody can offer an old patch as a new one.
const patch = zip([...files, ['patch.txt', Buffer.from(`${version}-${number}`)]]);
const signature = sign('sha256', patch, key).toString('base64');

const folder = `${process.argv[2] ?? 'dist'}/${patchFolder}`;
mkdirSync(folder, { recursive: true });
writeFileSync(`${folder}/${number}.zip`, patch);
const offer = { number, url: `${patchSite}/${number}.zip`, signature };
writeFileSync(`${folder}/stable.json`, JSON.stringify(offer));
console.log(`
Patch ${number} for version ${version} is ready. Upload the zip first: the other file offers it to all phones.
  ${folder}/${number}.zip  to  ${patchSite}/${number}.zip
  ${folder}/stable.json  to  ${patchSite}/stable.json`);

function readKey() {
  try {
    return createPrivateKey(readFileSync(process.env.PEMVO_PATCH_KEY));
  } catch {
    must(false, 'PEMVO_PATCH_KEY must name the file of the key that signs patches.');
  }
}

/** A signature opens only with the key that made it, also without the file that it stands for. */
function hasSigned(signature) {
  try {
    return publicDecrypt(key, Buffer.from(signature, 'base64')).length > 0;
  } catch {
    return false;
  }
}
