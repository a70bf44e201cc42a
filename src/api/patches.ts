import { orElse } from '../common/device.ts';
import { newerPatch } from '../common/newer_patch.ts';
import { platform } from '../platform/index.ts';

/** Whether there is a newer patch to load. */
export const checkPatchUpdate = () =>
  orElse('KtPackageUtil checkPatchUpdate', false, async () => (await newerPatch(platform)) !== null);

/** Whether a loaded patch waits for a restart. */
export const patchReadyToInstall = () =>
  orElse('KtPackageUtil patchReadyToInstall', false, async () => {
    const state = await platform.patches?.state();
    return Boolean(state?.next && state.next !== state.running);
  });

let loading: Promise<void> | null = null;

/** Loads the newer patch for the next start. Whoever asks meanwhile waits for the same one. */
export function downloadUpdatePatch(isMend = false): Promise<void> {
  loading ??= orElse('KtPackageUtil.downloadUpdatePatch', undefined, async () => {
    const patch = await newerPatch(platform, isMend);
    if (patch) await platform.patches?.load(patch);
  }).finally(() => {
    loading = null;
  });
  return loading;
}
