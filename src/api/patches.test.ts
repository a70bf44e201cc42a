/*
 * Runs the three patch functions on a faked platform whose patch state differs by case, while a
 * stubbed `fetch` offers patch 3 each time. What counts as newer must agree with what a download
 * then hands to `load`.
 */
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { checkPatchUpdate, downloadUpdatePatch, patchReadyToInstall } from './patches.ts';

vi.stubGlobal('location', new URL('http://app.test/'));

// With `running` 2 and `next` 3 the two differ, so a restart is due; with 3 and 3 nothing waits.
test.each([
  ['is new', { running: null, next: null, failed: [] }, true, false],
  ['waits for a restart', { running: 2, next: 3, failed: [] }, false, true],
  ['runs', { running: 3, next: 3, failed: [] }, false, false],
  ['is older than what runs', { running: 4, next: 4, failed: [] }, false, false],
  ['did not start well', { running: null, next: null, failed: [3] }, false, false],
])('a patch that %s', async (_, state, isNewer, isReady) => {
  const load = vi.fn(async () => {});
  fakePlatform({ patches: { state: async () => state, load, confirm: async () => {} } });
  vi.stubGlobal('fetch', async () => Response.json({ number: 3, url: 'https://files.test/3.zip', signature: 'S' }));
  expect([await checkPatchUpdate(), await patchReadyToInstall()]).toEqual([isNewer, isReady]);
  await downloadUpdatePatch();
  expect(load).toHaveBeenCalledTimes(isNewer ? 1 : 0);
});
