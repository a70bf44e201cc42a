/*
 * Feeds `checkVersionUpdate` a complete notice with a few fields changed for each case, and
 * compares the result with the expected offer or null. The faked package is at 1.4.0, and the
 * notice offers 1.5.0 unless a case says otherwise.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { HttpApi } from './http_api.ts';
import { checkVersionUpdate } from './updates.ts';

vi.stubGlobal('location', new URL('http://app.test/'));

const notice = {
  version: '1.5.0',
  native_app_min_version: '1.0.0',
  update_title: '新版本',
  update_content: '更快',
  download_link: 'https://files.test/pemvo.apk',
  force_update_switch: 1,
};

beforeEach(() => {
  fakePlatform({ package: { info: async () => ({ name: 'Pemvo', version: '1.4.0', build: '1' }) } });
});

// Versions compare number by number: 1.10.0 beats 1.4.0 because 10 is more than 4, though as text
// it would sort first. `1.5` fails `validateStrict`, so `compare` throws, and the catch in
// `checkVersionUpdate` turns that into null.
test.each([
  ['a newer version', {}, { isForced: false }],
  ['one that must be installed', { force_update_switch: 2 }, { isForced: true }],
  ['one whose second number has two digits', { version: '1.10.0' }, { isForced: false }],
  ['the same version', { version: '1.4.0' }, null],
  ['an older version', { version: '1.3.9' }, null],
  ['a version that is none', { version: '1.5' }, null],
  ['one for newer phones only', { native_app_min_version: '2.0.0' }, null],
  ['no notes', { update_content: '' }, null],
  ['a link that can be tampered with', { download_link: 'http://files.test/pemvo.apk', force_update_switch: 2 }, null],
])('the notice of %s', async (_, changes, offer) => {
  vi.spyOn(HttpApi, 'getAppLatestVersionInfo').mockResolvedValue({ native: { ...notice, ...changes } } as never);
  const expected = offer && { title: '新版本', content: '更快', packageUrl: notice.download_link, ...offer };
  expect(await checkVersionUpdate()).toEqual(expected);
});

test('a browser is offered nothing that it could not install', async () => {
  vi.spyOn(HttpApi, 'getAppLatestVersionInfo').mockResolvedValue({ native: notice } as never);
  // This replaces the platform from `beforeEach`; with `install` null the function returns before
  // it asks for the notice.
  fakePlatform({ package: { install: null } });
  expect(await checkVersionUpdate()).toBeNull();
});
