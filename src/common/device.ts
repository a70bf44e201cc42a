import { platform } from '../platform/index.ts';
import { createRandomNum } from './format.ts';
import { logger } from './logger.ts';
import { KtLocalStorage } from './store.ts';

/** Many devices report this one alike. */
const invalidAndroidId = '9774d56d682e549c';

/** What the phone or a server is asked for, or the `fallback` where that fails. */
export async function orElse<T>(name: string, fallback: T, get: () => Promise<T>): Promise<T> {
  try {
    return await get();
  } catch (e) {
    logger.error(`${name} e: `, e);
    return fallback;
  }
}

let firstDeviceId: Promise<string> | undefined;

async function makeDeviceId(): Promise<string> {
  const androidId = await orElse('getDeviceId', null, platform.device.androidId);
  const id =
    androidId && androidId !== invalidAndroidId ? androidId : `${Date.now()}_${createUUID()}_${createRandomNum()}`;
  void KtLocalStorage.setDeviceId(id);
  return id;
}

export const KtDeviceUtil = {
  /** Requests that start together on a new phone must carry the same id, or the server sees several phones. */
  async getDeviceId(): Promise<string> {
    firstDeviceId ??= KtLocalStorage.getDeviceId().then((stored) => stored || makeDeviceId());
    return firstDeviceId;
  },
  getDeviceName: () =>
    orElse('getDeviceName', 'unknown', async () => {
      const { displayName, product, brand } = await platform.device.info();
      return displayName ?? product ?? brand ?? 'unknown';
    }),
  getDeviceModel: () => orElse('getDeviceModel', 'unknown', async () => (await platform.device.info()).model),
  getOsName: async () => 'android',
  getOsVersion: () => orElse('getOsVersion', 'unknown', async () => (await platform.device.info()).osVersion),
  isSimulator: () => orElse('isSimulator', false, async () => !(await platform.device.info()).isPhysical),
  getBrowserName: async () => 'unknown',
  getAndroidSdkVersion: async () => (await platform.device.info()).sdkVersion,
  isAndroidQOrLater: async () => (await KtDeviceUtil.getAndroidSdkVersion()) >= 29,
};

export const KtPackageUtil = {
  getVersion: () => orElse('KtPackageUtil getVersion', '', async () => (await platform.package.info()).version),
  getBuildNumber: () => orElse('KtPackageUtil getBuildNumber', '1', async () => (await platform.package.info()).build),
  getAppName: () => orElse('KtPackageUtil getAppName', '--', async () => (await platform.package.info()).name),
  /** Null while the package's own code runs. */
  getPatchNumber: () =>
    orElse('KtPackageUtil getPatchNumber', null, async () => (await platform.patches?.state())?.running ?? null),
};

/** Compares a face with an identity document. Unlike the others it fails when the phone does. */
export const KtFaceUtil = {
  init: () => platform.face.init(),
  getMetaInfos: () => platform.face.getMetaInfos(),
  verify: (certifyId: string) => platform.face.verify({ certifyId }),
};

/** A refusal of the phone changes nothing for the caller. */
export const KtPlatformUtil = {
  restartApp: () => orElse('restartApp', undefined, platform.app.restart),
  exitApp: () => orElse('exitApp', undefined, platform.app.exit),
  /** Whether the phone has taken it. */
  installApk: (path: string) =>
    orElse('installApk', false, async () => {
      await platform.package.install!(path);
      return true;
    }),
};

export async function noNetwork(): Promise<boolean> {
  const status = await orElse<string[]>('noNetwork', [], platform.network.status);
  return isOffline(status);
}
export const isOffline = (status: string[]) => status.length === 0 || status.includes('none');

export async function vibration({ duration = 500 } = {}): Promise<void> {
  if (await platform.vibration.available()) await platform.vibration.vibrate(duration);
}
export const touchFeedback = () => vibration({ duration: 15 });

/** `crypto.randomUUID` exists only on secure pages, and a phone in the house network opens the app over plain HTTP. */
export function createUUID(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6] & 0x0f) | 0x40;
  bytes[8] = (bytes[8] & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
}
