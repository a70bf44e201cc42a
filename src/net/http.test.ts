import { beforeEach, expect, test, vi } from 'vitest';
import { AccountExceptionEvent, KtEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import { fakePlatform } from '../platform/fake.ts';
import { httpManager } from './http.ts';

/** The request that waits for its answer. */
let waiting: { onload(): void; onloadend(): void; status: number; response: string };
vi.stubGlobal(
  'XMLHttpRequest',
  class {
    upload = {};
    open() {}
    setRequestHeader() {}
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
])('a refusal of %s', async (_, checkToken, tokenNow, count) => {
  await KtLocalStorage.setToken('T1');
  const request = httpManager.post('users/any', {}, { checkToken });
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
