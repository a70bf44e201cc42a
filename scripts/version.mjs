import { readFileSync } from 'node:fs';
import { must } from './install.mjs';

/** Of the package and its patches. Android counts it as one number (`android/app/build.gradle`). */
export const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
must(
  /^\d{1,3}(\.\d{1,3}){2}$/.test(version),
  'The version in package.json must be three numbers below 1000, like 1.2.3.',
);

/** Where the web site keeps the patches of this version. */
export const patchFolder = `updates/patches/${version}`;
export const patchSite = `https://${process.env.VITE_WEB_HOST}/dist/${patchFolder}`;

/** Uploaded with the package, it stays for good: so the version is known to be taken, whatever becomes of its patches. */
export const keySite = `${patchSite}/key.json`;

/** The key that phones with this version check patches with: null where no package is out, nothing where the site is silent. */
export async function publishedKey() {
  const known = await ask(keySite);
  return known === null ? null : known.key;
}

/** What phones with this version are offered: null where there is no patch, nothing in it where the site is silent. */
export const publishedPatch = () => ask(`${patchSite}/stable.json`);

/**
 * The number of this version's last patch, 0 for none. Without any answer the command ends, since phones would pay for a
 * wrong guess.
 */
export function lastPatch(offer) {
  const { PEMVO_LAST_PATCH } = process.env;
  // The site may have none any more.
  const numbers = [offer ? offer.number : 0, PEMVO_LAST_PATCH ? Number(PEMVO_LAST_PATCH) : undefined].filter(
    (one) => one !== undefined,
  );
  must(
    numbers.length && numbers.every(Number.isSafeInteger),
    `PEMVO_LAST_PATCH must be the number of the last patch for ${version}, or 0 where there is none yet: ${patchSite}/stable.json doesn’t tell it.`,
  );
  return Math.max(...numbers);
}

/** What a file of the web site says: null where there is none, and nothing where the site is silent or means another. */
async function ask(address) {
  try {
    const response = await fetch(address, { signal: AbortSignal.timeout(10_000) });
    return response.status === 404 ? null : { ...(await response.json()) };
  } catch {
    return {};
  }
}
