import { browser } from './browser.ts';
import type { Services } from './services.ts';

export type { DeviceInfo, Orientation, Services, Stop } from './services.ts';

/** The phone that the app runs on. Start-up waits for `loadPlatform` before anything asks it. */
export let platform: Services = browser;

export async function loadPlatform(): Promise<void> {
  const host = (window as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor;
  if (host?.isNativePlatform()) platform = (await import('./capacitor.ts')).capacitor;
}
