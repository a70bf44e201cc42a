import type { Services } from './services.ts';

export type {
  Bytes,
  Camera,
  CameraPermission,
  DeviceInfo,
  Download,
  LocationPermission,
  Orientation,
  Position,
  Reply,
  Services,
  Stop,
  WeChatMessage,
  WeChatScene,
} from './services.ts';

/** The phone that the app runs on. Start-up sets it before anything asks. */
export let platform = {} as Services;

/** Whether that is a phone with the package on it, and not a browser. */
export const isInstalled = () =>
  Boolean((globalThis as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor?.isNativePlatform());

/** Where the number of the patch stands that has proved itself. */
export const confirmedKey = 'confirmed_patch';

export const setPlatform = (services: Services) => {
  platform = services;
};
