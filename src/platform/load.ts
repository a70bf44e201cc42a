import { browser } from './browser.ts';
import { isInstalled, setPlatform } from './index.ts';

export async function loadPlatform(): Promise<void> {
  if (isInstalled()) setPlatform((await import('./capacitor.ts')).capacitor);
  else if (import.meta.env.DEV) setPlatform({ ...browser, ...(await import('./stand_in_installer.ts')).installer });
  else setPlatform(browser);
}
