/*
 * Drives httpManager through its two ways of sending, a stubbed XMLHttpRequest for the page and a
 * post function given by the fake platform for the host, and checks its downloads. The stub never
 * answers by itself: send stores the request in the shared variable waiting, and the test then
 * sets status and response and calls the handlers. A test that used the stub must clear waiting at
 * its end, because the next one takes a defined value as the sign that its own request has gone
 * out.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountExceptionEvent, KtEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { servers } from '../common/servers.ts';
import { KtLocalStorage } from '../common/store.ts';
import { fakePlatform } from '../platform/fake.ts';
import type { Bytes, Post } from '../platform/services.ts';
import { LostAnswerError } from './api_error.ts';
import { httpManager } from './http.ts';

/** The request that waits for its answer. */
let waiting: {
  onload(): void;
  onloadend(): void;
  upload: { onprogress(): void };
  body: Bytes;
  headers: Record<string, string>;
  status: number;
  response: string;
};
let isAborted = false;
vi.stubGlobal(
  'XMLHttpRequest',
  class {
    upload = {};
    onabort = () => {};
    open() {}
    headers: Record<string, string> = {};
    setRequestHeader(name: string, value: string) {
      this.headers[name] = value;
    }
    abort() {
      isAborted = true;
      this.onabort();
    }
    send(body: Bytes) {
      // Assigning onto this keeps the same object, so handlers that the client sets on its request
      // can be called through waiting.
      waiting = Object.assign(this, { body }) as never;
    }
  },
);
vi.stubGlobal('location', new URL('http://app.test/'));

let exceptions = 0;
// Registered once for the whole run, so the counter is reset before each test, not the listener.
KtEvent.on(AccountExceptionEvent, () => exceptions++);

beforeEach(() => {
  fakePlatform();
  forgetMemory();
  exceptions = 0;
});

// The event is expected only if checkToken is true and the token at sending is still the one at
// the answer: T1 then T2 gives 0, and so does having no token both times. The promise rejects with
// code -1005 in every case.
test.each([
  ['the login of now', true, 'T1', 'T1', 1],
  ['a login that has ended', true, 'T1', null, 0],
  ['the login before this one', true, 'T1', 'T2', 0],
  ['a login that is asked about', false, 'T1', 'T1', 0],
  ['somebody without a login', true, null, null, 0],
  ['somebody who has logged in meanwhile', true, null, 'T1', 0],
])('a refusal of %s', async (_, checkToken, tokenThen, tokenNow, count) => {
  if (tokenThen) await KtLocalStorage.setToken(tokenThen);
  const request = httpManager.post('users/any', {}, { checkToken });
  // The token may change only after the request has been sent, or the request would go out with
  // tokenNow instead of tokenThen.
  await vi.waitFor(() => expect(waiting).toBeDefined());
  if (tokenNow) await KtLocalStorage.setToken(tokenNow);
  else await KtLocalStorage.removeToken();
  Object.assign(waiting, { status: 200, response: '{"code":-1005,"message":"过期"}' });
  waiting.onload();
  waiting.onloadend();
  await expect(request).rejects.toMatchObject({ code: -1005, message: '过期' });
  expect(exceptions).toBe(count);
  waiting = undefined as never;
});

test('an upload that the browser tells of fails ten seconds after its last news', async () => {
  const request = httpManager.post('users/uploadImage', { upload: new Blob(['x'.repeat(100_000)]) });
  // The expectation is attached before time moves, so the rejection already has a handler when the
  // abort causes it.
  const failure = expect(request).rejects.toBeInstanceOf(LostAnswerError);
  await vi.waitFor(() => expect(waiting).toBeDefined());
  vi.useFakeTimers();
  // Four rounds, at 0, 9, 18 and 27, make 36 seconds in total without an abort, since each
  // onprogress call starts the wait again. The single second after the loop completes ten since
  // the last call.
  for (let seconds = 0; seconds < 30; seconds += 9) {
    waiting.upload.onprogress();
    await vi.advanceTimersByTimeAsync(9000);
    expect(isAborted).toBe(false);
  }
  await vi.advanceTimersByTimeAsync(1000);
  expect(isAborted).toBe(true);
  vi.useRealTimers();
  await failure;
  waiting = undefined as never;
});

test.each([
  ['an answer', { upload: new Blob(['x'.repeat(100_002)]) }, 200, '{"code":0,"data":"D"}', 35_051, 'D'],
  ['no answer for a change without a file', { name: 'A' }, 502, '', 10_036, new LostAnswerError('请求失败')],
])('a host that sends in silence has a fixed time: %s', async (_, input, status, text, timeout, end) => {
  const post = vi.fn(async () => ({ status, text }));
  fakePlatform({ post });
  // The catch turns a rejection into a value, so one comparison serves both the data 'D' and the
  // expected error.
  expect(await httpManager.post('users/any', input).catch((failure) => failure)).toEqual(end);
  expect(post).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ timeout }));
});

test.each(['the page', 'the host'])(
  '%s sends texts as they were typed, and files with their name and kind',
  async (by) => {
    const post = vi.fn(async (_: Post) => ({ status: 200, text: '{"code":0}' }));
    if (by === 'the host') fakePlatform({ post });
    const upload = new File(['\n\r\n'], '我的"1".png', { type: 'image/png' });
    const request = httpManager.post('users/any', { intro: '一\n二\n三', upload });
    await vi.waitFor(() => expect(waiting ?? post.mock.lastCall).toBeDefined());
    // Exactly one of the two is set: waiting for the page, the recorded call for the host.
    const { body, headers } = waiting ?? post.mock.lastCall![0];
    // Response parses the multipart body using the boundary in the sent headers, so body and
    // headers must match.
    const form = await new Response(body, { headers }).formData();
    expect(form.get('intro')).toBe('一\n二\n三');
    const file = form.get('upload') as File;
    expect([file.name, file.type, await file.text()]).toEqual(['我的"1".png', 'image/png', '\n\r\n']);
    if (waiting) Object.assign(waiting, { status: 200, response: '{"code":0}' }).onload();
    waiting?.onloadend();
    await request;
    waiting = undefined as never;
  },
);

// '%20' is decoded to a space. The fallback update.apk replaces a name that would decode to
// '../settings.apk', a malformed escape and an empty last segment.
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
  // The token goes along only to the host of the API base URL; its path /v1/ does not matter, as
  // /pemvo.apk gets the token too. For other hosts the headers must be empty.
  const headers = isKnown ? expect.objectContaining({ 'user-token': 'T1' }) : {};
  expect(download).toHaveBeenCalledWith(expect.objectContaining({ fileName, headers }));
});

test('nothing is downloaded that could be changed on its way', async () => {
  const transfer = { signal: new AbortController().signal, onReceiveProgress: () => {} };
  await expect(httpManager.download('http://files.test/pemvo.apk', transfer)).rejects.toThrow();
});
