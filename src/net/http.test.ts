import { beforeEach, expect, test, vi } from 'vitest';
import { AccountExceptionEvent, KtEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { servers } from '../common/servers.ts';
import { KtLocalStorage } from '../common/store.ts';
import { fakePlatform } from '../platform/fake.ts';
import { endedLogins, httpManager } from './http.ts';

/** The request that waits for its answer. */
let waiting: {
  onload(): void;
  onloadend(): void;
  onreadystatechange(): void;
  upload: { onloadstart(): void };
  status: number;
  response: string;
};
vi.stubGlobal(
  'XMLHttpRequest',
  class {
    upload = {};
    onabort = () => {};
    open() {}
    setRequestHeader() {}
    abort() {
      this.onabort();
    }
    send() {
      waiting = this as never;
    }
  },
);
vi.stubGlobal('location', new URL('http://app.test/'));

let exceptions = 0;
KtEvent.on(AccountExceptionEvent, () => exceptions++);

beforeEach(() => {
  fakePlatform();
  forgetMemory();
  exceptions = 0;
});

test.each([
  ['the login of now', true, 'T1', 1],
  ['a login that has ended', true, null, 1],
  ['the login before this one', true, 'T2', 0],
  ['a login on its way out', false, 'T1', 0],
  ['a login that the user has ended', true, null, 0, ['T1']],
])('a refusal of %s', async (_, checkToken, tokenNow, count, ended = [] as string[]) => {
  await KtLocalStorage.setToken('T1');
  const request = httpManager.post('users/any', {}, { checkToken });
  await vi.waitFor(() => expect(waiting).toBeDefined());
  if (tokenNow) await KtLocalStorage.setToken(tokenNow);
  else await KtLocalStorage.removeToken();
  for (const token of ended) endedLogins.add(token);
  Object.assign(waiting, { status: 200, response: '{"code":-1005,"message":"过期"}' });
  waiting.onload();
  waiting.onloadend();
  await expect(request).rejects.toMatchObject({ code: -1005, message: '过期' });
  expect(exceptions).toBe(count);
  waiting = undefined as never;
});

test.each([
  ['a host that tells how it gets on', true, 11, 'fails'],
  ['a host that sends in silence', false, 20, 'answers'],
])('an upload of %s', async (_, reports, seconds, end) => {
  const request = httpManager.post('users/uploadImage', { upload: new Blob(['x'.repeat(100_000)]) });
  const ended = request.then(
    () => 'answers',
    () => 'fails',
  );
  await vi.waitFor(() => expect(waiting).toBeDefined());
  vi.useFakeTimers();
  if (reports) waiting.upload.onloadstart();
  waiting.onreadystatechange(); // comes too early from Android's host
  await vi.advanceTimersByTimeAsync(seconds * 1000);
  Object.assign(waiting, { status: 200, response: '{"code":0}' });
  waiting.onload();
  vi.useRealTimers();
  expect(await ended).toBe(end);
  waiting = undefined as never;
});

test.each([
  ['https://files.test/a/pemvo%201.2.apk?x=1', 'pemvo 1.2.apk', false],
  ['https://files.test/..%2Fsettings.apk', 'update.apk', false],
  ['https://files.test/%', 'update.apk', false],
  ['https://files.test/a/', 'update.apk', false],
  ['https://api.test/pemvo.apk', 'pemvo.apk', true],
])('%s is written as %s', async (url, fileName, isKnown) => {
  const download = vi.fn(async () => '');
  fakePlatform({ package: { download } });
  vi.spyOn(servers, 'apiBaseUrl').mockReturnValue('https://api.test/v1/');
  await KtLocalStorage.setToken('T1');
  await httpManager.download(url, { signal: new AbortController().signal, onReceiveProgress: () => {} });
  const headers = isKnown ? expect.objectContaining({ 'user-token': 'T1' }) : {};
  expect(download).toHaveBeenCalledWith(expect.objectContaining({ fileName, headers }));
});

test('nothing is downloaded that could be changed on its way', async () => {
  const transfer = { signal: new AbortController().signal, onReceiveProgress: () => {} };
  await expect(httpManager.download('http://files.test/pemvo.apk', transfer)).rejects.toThrow();
});
