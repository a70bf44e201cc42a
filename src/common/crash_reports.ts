import { KtPackageUtil } from './device.ts';
import { logger } from './logger.ts';
import { servers } from './servers.ts';

/** The last thing to do for an error that nobody caught: tell its developers, without any data of the user. */
async function record(error: unknown): Promise<void> {
  logger.error('uncaught e: ', error);
  if (!servers.crashReportUrl) return;
  const { name, message, stack } = error instanceof Error ? error : new Error(String(error));
  const [version, patch] = [await KtPackageUtil.getVersion(), await KtPackageUtil.getPatchNumber()];
  const report = { name, message, stack, version, patch, time: Date.now() };
  navigator.sendBeacon(servers.crashReportUrl, JSON.stringify(report));
}

export const crashReports = {
  record,
  start(): void {
    window.addEventListener('error', ({ error, message }) => {
      // The browser's way to say that sizes go on changing in the next frame, as in every long list.
      if (!message.startsWith('ResizeObserver loop')) void record(error ?? message);
    });
    window.addEventListener('unhandledrejection', (event) => void record(event.reason));
  },
};
