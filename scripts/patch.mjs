// npm run patch: newer code for the installed packages of this version, built, zipped and signed. It says what must be
// uploaded where. Another folder than dist can be named for the result.
import { createPublicKey, sign } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { installPackages, must } from './install.mjs';
import { zip } from './zip.mjs';

const { PEMVO_PATCH_KEY, VITE_WEB_HOST, VITE_PATCH_PUBLIC_KEY } = process.env;
must(existsSync(PEMVO_PATCH_KEY ?? ''), 'PEMVO_PATCH_KEY must name the file of the key that signs patches.');
const key = readFileSync(PEMVO_PATCH_KEY);

installPackages();
const folder = process.argv[2] ?? 'dist';
const { build } = await import('vite');
await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } });

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
// The second in which it was made: so numbers rise over all versions, whoever makes the patches. A phone that took one
// back refuses its number for ever.
const number = Math.floor(Date.now() / 1000);

const files = readdirSync(folder, { recursive: true })
  .filter((path) => statSync(`${folder}/${path}`).isFile())
  .map((path) => [path, readFileSync(`${folder}/${path}`)]);
// What phones hold against the offer, so that nobody can offer an old patch as a new one.
const patch = zip([...files, ['patch.txt', Buffer.from(`${version}-${number}`)]]);
const signature = sign('sha256', patch, key).toString('base64');
const publicKey = createPublicKey(key).export({ type: 'spki', format: 'der' }).toString('base64');
must(
  VITE_PATCH_PUBLIC_KEY.replace(/-----[A-Z ]+-----|\s/g, '') === publicKey,
  'No phone would take this patch: PEMVO_PATCH_KEY and VITE_PATCH_PUBLIC_KEY are no pair.',
);

const home = `updates/patches/${version}`;
const url = `https://${VITE_WEB_HOST}/dist/${home}/${number}.zip`;
mkdirSync(`${folder}/${home}`, { recursive: true });
writeFileSync(`${folder}/${home}/${number}.zip`, patch);
writeFileSync(`${folder}/${home}/stable.json`, JSON.stringify({ number, url, signature }));
console.log(`
Patch ${number} for version ${version} is ready. Upload the zip first: the other file offers it to all phones.
  ${folder}/${home}/${number}.zip  to  ${url}
  ${folder}/${home}/stable.json  to  ${url.replace(/[^/]+$/, 'stable.json')}`);
