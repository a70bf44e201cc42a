import { KtPackageUtil, orElse } from '../common/device.ts';
import { servers } from '../common/servers.ts';
import { decode, entries, int, type Model, text } from '../models/fields.ts';
import { platform } from '../platform/index.ts';

// It mends an app that is broken, so it needs as little of it as possible.

/** Newer code for one version of the package. */
const Patch = entries({ number: int, url: text, signature: text });

/** What the web site has for the installed package on the track "stable". */
async function newestPatch(): Promise<Model<typeof Patch> | null> {
  const version = await KtPackageUtil.getVersion();
  const address = servers.webPage(`/dist/updates/patches/${version}/stable.json`);
  const response = await fetch(address, { cache: 'no-cache', signal: AbortSignal.timeout(10_000) });
  return response.ok ? decode(Patch, await response.json()) : null;
}

/** The same if this phone should load it: nothing older than what it has, and nothing that it once took back. */
async function newerPatch(): Promise<Model<typeof Patch> | null> {
  const state = await platform.patches?.state();
  const patch = state && (await newestPatch());
  return patch && patch.number > (state.next ?? 0) && !state.failed.includes(patch.number) ? patch : null;
}

/** Whether there is a newer patch to load. */
export const checkPatchUpdate = () =>
  orElse('KtPackageUtil checkPatchUpdate', false, async () => (await newerPatch()) !== null);

/** Whether a loaded patch waits for a restart. */
export const patchReadyToInstall = () =>
  orElse('KtPackageUtil patchReadyToInstall', false, async () => {
    const state = await platform.patches?.state();
    return Boolean(state?.next && state.next !== state.running);
  });

let loading: Promise<void> | null = null;

/** Loads the newer patch for the next start. Whoever asks meanwhile waits for the same one. */
export function downloadUpdatePatch(): Promise<void> {
  loading ??= orElse('KtPackageUtil.downloadUpdatePatch', undefined, async () => {
    const patch = await newerPatch();
    if (patch) await platform.patches?.load(patch);
  }).finally(() => {
    loading = null;
  });
  return loading;
}
