import { expect, test, vi } from 'vitest';
import { browser } from './browser.ts';

test('the screen stays awake for as long as it is wanted, also after the page was hidden', async () => {
  const held = new Set<object>();
  vi.spyOn(navigator.wakeLock, 'request').mockImplementation(async () => {
    const lock = { release: async () => void held.delete(lock) };
    held.add(lock);
    return lock as never;
  });
  const tell = (value: boolean) => window.postMessage({ phone: 'resumed', value });

  void browser.screen.keepAwake(true);
  void browser.screen.keepAwake(false); // before the browser has answered
  await vi.waitFor(() => expect(held.size).toBe(0));
  await browser.screen.keepAwake(true);
  held.clear(); // as browsers do when the page is hidden
  // The state must first turn false, because an unchanged value is ignored; turning true then asks
  // for a new lock.
  tell(false);
  tell(true);
  await vi.waitFor(() => expect(held.size).toBe(1));
  await browser.screen.keepAwake(false);
  await vi.waitFor(() => expect(held.size).toBe(0));
});
