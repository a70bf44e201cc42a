import { browser } from './browser.ts';
import { setPlatform } from './index.ts';

export async function loadPlatform(): Promise<void> {
  const host = (window as { Capacitor?: { isNativePlatform(): boolean } }).Capacitor;
  setPlatform(host?.isNativePlatform() ? (await import('./capacitor.ts')).capacitor : browser);
}
