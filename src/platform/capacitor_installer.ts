import { App } from '@capacitor/app';
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
import { Network } from '@capacitor/network';
import { Preferences } from '@capacitor/preferences';
import { LiveUpdate } from '@capawesome/capacitor-live-update';
import { host, once } from './capacitor_host.ts';
import { confirmedKey } from './index.ts';
import type { Patches, Services } from './services.ts';

const patches: Patches = {
  async state(isMend) {
    const number = (bundleId: string | null) => (bundleId === null ? null : Number(bundleId));
    return {
      running: number((await LiveUpdate.getCurrentBundle()).bundleId),
      next: number((await LiveUpdate.getNextBundle()).bundleId),
      failed: [...(await refused()), ...(isMend ? [] : await unfit())].map(Number),
    };
  },
  load: ({ number, url, signature }) =>
    load(String(number), url, signature).catch(async (failure: Error) => {
      if (!lostLine.test(failure.message)) await Preferences.set({ key: unfitKey, value: `${number} ${Date.now()}` });
      throw failure;
    }),
  confirm: once(async () => {
    await ready();
    const { bundleId } = await LiveUpdate.getCurrentBundle();
    if (!bundleId) return;
    await Preferences.set({ key: confirmedKey, value: bundleId });
    localStorage.setItem(confirmedKey, bundleId); // its next start asks there, as the bridge is slow
  }),
};

async function load(bundleId: string, url: string, signature: string): Promise<void> {
  const isThere = async () => (await LiveUpdate.getDownloadedBundles()).bundleIds.includes(bundleId);
  if (!(await isThere()))
    await LiveUpdate.downloadBundle({ bundleId, url, signature }).catch(async (failure) => {
      if (!(await isThere())) throw failure; // what an earlier start was still loading may come first
    });
  // Only what lies in the zip is signed: an old patch, or one for another version, may be offered as the newest.
  const path = `_capacitor_live_update_bundles/${bundleId}/patch.txt`;
  const { data } = await Filesystem.readFile({ path, directory: Directory.Data, encoding: Encoding.UTF8 });
  if (data !== `${(await App.getInfo()).version}-${bundleId}`) {
    await LiveUpdate.deleteBundle({ bundleId });
    throw new Error(`patch ${bundleId} is ${data}`);
  }
  await LiveUpdate.setNextBundle({ bundleId });
}

/** What the plugin says where the line is to blame, and neither the file nor the phone. */
const lostLine = /\bnet\b|connection|socket|stream|ssl|timed out|closed|downloaded/i;
/** The patch that was loaded last and couldn't be kept, with the time. Eleven megabytes at each start are too many. */
const unfitKey = 'unfit_patch';

/** It is left alone for a day. */
async function unfit(): Promise<string[]> {
  const [patch, time] = await read(unfitKey);
  return Math.abs(Date.now() - Number(time)) < 86_400_000 ? [patch] : []; // clocks are also put back
}

/** A new patch is added at each start. */
const begunKey = 'begun_patches';
/** A patch is added each time the phone has taken it back. */
const failedKey = 'failed_patches';

const read = async (key: string) => (await Preferences.get({ key })).value?.split(' ') ?? [];
const add = async (key: string, patch: string) =>
  Preferences.set({ key, value: [...(await read(key)), patch].join(' ') });

/** The patches that this phone refuses. Once is not enough: their servers may have been down just then. */
async function refused(): Promise<string[]> {
  const repeated = (patches: string[], times: number) =>
    patches.filter((patch, i) => patches.slice(0, i + 1).filter((one) => one === patch).length === times);
  return [...repeated(await read(failedKey), 2), ...repeated(await read(begunKey), 4)];
}

/** Tells the plugin that all is well. It answers whether the phone has taken a patch back just before. */
export async function ready(): Promise<void> {
  const { rollback, previousBundleId } = await LiveUpdate.ready();
  if (rollback && previousBundleId) await add(failedKey, previousBundleId);
}

/**
 * The plugin wants to hear at each start that all is well. A patch that was confirmed once needn't prove it again: its
 * servers may be down today. Without a line a new one can't prove anything, so the next start tries it.
 */
async function keepPatch(): Promise<void> {
  const { bundleId } = await LiveUpdate.getCurrentBundle();
  const isTried = bundleId === null || (await Preferences.get({ key: confirmedKey })).value === bundleId;
  if (isTried || (await Network.getStatus()).connectionType === 'none') return ready();
  await add(begunKey, bundleId);
  if (!(await refused()).includes(bundleId)) return;
  // People close an app that doesn't open sooner than the plugin takes the patch back.
  await LiveUpdate.reset();
  await beginAnew();
  await new Promise(() => {}); // what waits for the count would begin, and might never let go
}
export const begun = keepPatch();

/** With the code of the next start. */
export const beginAnew = () => LiveUpdate.reload();

export const installer: Pick<Services, 'package' | 'patches'> = {
  package: {
    info: once(() => App.getInfo()),
    async download({ url, fileName, headers, signal, onProgress }) {
      const progress = await host.addListener('downloadProgress', ({ received, total }) => onProgress(received, total));
      const cancel = () => void host.cancelDownload();
      signal.addEventListener('abort', cancel);
      try {
        signal.throwIfAborted();
        return (await host.downloadApk({ url, fileName, headers })).path;
      } finally {
        signal.removeEventListener('abort', cancel);
        void progress.remove();
      }
    },
    install: (path) => host.installApk({ path }),
  },
  patches,
};
