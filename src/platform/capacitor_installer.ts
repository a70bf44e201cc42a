import { App } from '@capacitor/app';
import { LiveUpdate } from '@capawesome/capacitor-live-update';
import { host, once } from './capacitor_host.ts';
import type { Patches, Services } from './services.ts';

/** The plugin checks a patch only where the build has named the key. */
const patches: Patches | null = import.meta.env.VITE_PATCH_PUBLIC_KEY
  ? {
      async state() {
        const number = (bundleId: string | null) => (bundleId === null ? null : Number(bundleId));
        return {
          running: number((await LiveUpdate.getCurrentBundle()).bundleId),
          next: number((await LiveUpdate.getNextBundle()).bundleId),
          failed: (await LiveUpdate.getBlockedBundles()).bundleIds.map(Number),
        };
      },
      async load({ number, url, signature }) {
        const bundleId = String(number);
        const { bundleIds } = await LiveUpdate.getDownloadedBundles();
        if (!bundleIds.includes(bundleId)) await LiveUpdate.downloadBundle({ bundleId, url, signature });
        await LiveUpdate.setNextBundle({ bundleId });
      },
      confirm: async () => void (await LiveUpdate.ready()),
    }
  : null;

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
