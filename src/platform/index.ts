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

export const setPlatform = (services: Services) => {
  platform = services;
};
