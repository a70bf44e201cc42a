import type { Services } from '../platform/services.ts';
import { servers } from './servers.ts';

/** Newer code for one version of the package. */
type Patch = { number: number; url: string; signature: string };

/**
 * What the web site has for the installed package on the track "stable", if this phone should load it: nothing older than
 * what it has, and nothing that it refuses. It mends an app that is broken, so it needs as little of it as possible.
 */
export async function newerPatch(
  phone: Pick<Services, 'package' | 'patches'>,
  isMend?: boolean,
): Promise<Patch | null> {
  if (!phone.patches) return null;
  const { next, failed } = await phone.patches.state(isMend);
  const { version } = await phone.package.info();
  const tooLate = new AbortController();
  setTimeout(() => tooLate.abort(), 10_000);
  const address = servers.webPage(`/dist/updates/patches/${version}/stable.json`);
  const response = await fetch(address, { cache: 'no-cache', signal: tooLate.signal });
  const patch: Patch | null = response.ok ? await response.json() : null;
  return patch && patch.number > (next ?? 0) && !failed.includes(patch.number) ? patch : null;
}
