/*
 * Checks when the launch watch fetches and loads newer code, with the web site, the platform and
 * the clock all faked. Each row sets the page stack and the consent, starts the watch, moves the
 * clock six seconds on and counts requests and loads. `hasTried` in `repair.ts` outlives a row, so
 * only the first row that mends asks with `true`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import type { Path } from '../navigation/routes.ts';
import { stack } from '../navigation/stack.ts';
import { fakePlatform } from '../platform/fake.ts';
import { repair } from './repair.ts';

vi.stubGlobal('location', new URL('http://app.test/'));
const site = vi.fn(async () => Response.json({ number: 3, url: 'https://files.test/3.zip', signature: 'S' }));
vi.stubGlobal('fetch', site);
vi.useFakeTimers();

const load = vi.fn(async () => {});

// `load` is one mock for all rows, so its calls are cleared here; clearing keeps the
// implementations.
beforeEach(() => {
  const state = async () => ({ running: null, next: null, failed: [] });
  fakePlatform({ patches: { state, load, confirm: async () => {} } });
  forgetMemory();
  vi.clearAllMocks();
});

// Only the bottom page decides: an empty stack counts as '/', and the network page on top of '/'
// changes nothing.
test.each<[string, Path[], boolean, number]>([
  ['nothing is drawn', [], true, 1],
  ['it stands still', ['/'], true, 1],
  ['somebody reads about the missing network', ['/', '/no-network-page'], true, 1],
  ['somebody reads the terms', ['/'], false, 0],
  ['the main page has come', ['/main'], true, 0],
  ['a seat has come', ['/game-view-gd'], true, 0],
])('six seconds after the start, %s', async (_, paths, hasConsented, loads) => {
  if (hasConsented) await KtLocalStorage.acceptAndroidPrivacy();
  vi.spyOn(stack, 'pages', 'get').mockReturnValue(paths.map((path) => ({ path })) as never);
  repair.watchLaunch();
  // The async variant also lets promises settle, which the consent check inside the timer and the
  // download after it need before the counts are read.
  await vi.advanceTimersByTimeAsync(6000);
  expect([site.mock.calls.length, load.mock.calls.length]).toEqual([loads, loads]);
});
