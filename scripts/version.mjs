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

/** The number of the patch that phones with this version are offered now; 0 is none. */
export async function offeredPatch() {
  const response = await fetch(`${patchSite}/stable.json`, { signal: AbortSignal.timeout(10_000) });
  return response.status === 404 ? 0 : (await response.json()).number;
}
