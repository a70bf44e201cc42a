import { browser } from './browser.ts';
import { setPlatform } from './index.ts';

export async function loadPlatform(): Promise<void> {
  const host = (window as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor;
  if (host?.isNativePlatform()) setPlatform((await import('./capacitor.ts')).capacitor);
  else if (import.meta.env.DEV) setPlatform({ ...browser, ...(await import('./stand_in_installer.ts')).installer });
  else setPlatform(browser);
}
