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

/**
 * The last patch of this version: its number, 0 for none, and the key that it was signed with, where the web site tells it.
 * Without any answer the command ends, since phones would pay for a wrong guess.
 */
export async function lastPatch() {
  const { PEMVO_LAST_PATCH } = process.env;
  const { number, key } = await offeredPatch().catch(() => ({}));
  // The site may have none any more.
  const numbers = [number, PEMVO_LAST_PATCH ? Number(PEMVO_LAST_PATCH) : undefined].filter((one) => one !== undefined);
  must(
    numbers.length && numbers.every(Number.isSafeInteger),
    `PEMVO_LAST_PATCH must be the number of the last patch for ${version}, or 0 where there is none yet: ${patchSite}/stable.json doesn’t tell it.`,
  );
  return { number: Math.max(...numbers), key };
}

async function offeredPatch() {
  const response = await fetch(`${patchSite}/stable.json`, { signal: AbortSignal.timeout(10_000) });
  return response.status === 404 ? { number: 0 } : { ...(await response.json()) };
}
