// npm run patch: newer code for the installed packages of this version, built, zipped and signed. It says what must be
// uploaded where. Another folder than dist can be named for the result. What else lies there stays.
import { createPrivateKey, createPublicKey, sign } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installPackages, must } from './install.mjs';
import { checkSettings, readPublicKey } from './settings.mjs';
import { lastPatch, patchFolder, patchSite, version } from './version.mjs';
import { zip } from './zip.mjs';

checkSettings();
const { PEMVO_PATCH_KEY, VITE_PATCH_PUBLIC_KEY } = process.env;
const key = readKey();
const publicKey = createPublicKey(key);
must(
  readPublicKey(VITE_PATCH_PUBLIC_KEY).equals(publicKey),
  'No phone would take this patch: PEMVO_PATCH_KEY and VITE_PATCH_PUBLIC_KEY are no pair.',
);
const last = await lastPatch();
const signer = publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
must(
  [undefined, signer].includes(last.key),
  `No phone would take this patch: PEMVO_PATCH_KEY isn’t the key that signed patch ${last.number}.`,
);

// The second in which it was made: so numbers rise over all versions, whoever makes the patches. Phones take none that is
// lower than what they have, and clocks can be wrong.
const number = Math.max(Math.floor(Date.now() / 1000), last.number + 1);

installPackages();
const built = mkdtempSync(join(tmpdir(), 'patch-'));
process.on('exit', () => rmSync(built, { recursive: true }));
const { build } = await import('vite');
await build({ logLevel: 'warn', build: { outDir: built, emptyOutDir: true } });

const files = readdirSync(built, { recursive: true })
  .filter((path) => statSync(`${built}/${path}`).isFile())
  .map((path) => [path, readFileSync(`${built}/${path}`)]);
// What phones hold against the offer, so that nobody can offer an old patch as a new one.
const patch = zip([...files, ['patch.txt', Buffer.from(`${version}-${number}`)]]);
const signature = sign('sha256', patch, key).toString('base64');

const folder = `${process.argv[2] ?? 'dist'}/${patchFolder}`;
mkdirSync(folder, { recursive: true });
writeFileSync(`${folder}/${number}.zip`, patch);
const offer = { number, url: `${patchSite}/${number}.zip`, signature, key: signer };
writeFileSync(`${folder}/stable.json`, JSON.stringify(offer));
console.log(`
Patch ${number} for version ${version} is ready. Upload the zip first: the other file offers it to all phones.
  ${folder}/${number}.zip  to  ${patchSite}/${number}.zip
  ${folder}/stable.json  to  ${patchSite}/stable.json`);

function readKey() {
  try {
    return createPrivateKey(readFileSync(PEMVO_PATCH_KEY));
  } catch {
    must(false, 'PEMVO_PATCH_KEY must name the file of the key that signs patches.');
  }
}
