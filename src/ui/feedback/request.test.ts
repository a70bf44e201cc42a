/*
 * Checks when a waiting request covers the app and who may uncover it, using the real navigation
 * stack, fake timers and promises that the tests settle by hand. The last test checks which
 * failures become toasts.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { StackView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtLoading } from './KtLoading.tsx';
import { KtToast } from './KtToast.tsx';
import { underOverlay, userRequest } from './request.ts';

// Restored after each test, or the fake clock would carry over into the next one.
afterEach(() => vi.useRealTimers());

/** Opens a page on which a request waits, and says how to answer it. */
function wait(entry = stack.push({ kind: 'page' })) {
  // Set by the time `wait` returns, because `underOverlay` calls the request synchronously, before
  // its first `await`.
  let answer!: () => void;
  void underOverlay({ entry }, () => new Promise<void>((resolve) => (answer = resolve)));
  return { entry, answer };
}

/**
 * Moves the fake clock on by a second first, so that an overlay that comes with a delay has had
 * its time.
 */
const isCovered = async () => {
  await vi.advanceTimersByTimeAsync(1000);
  return KtLoading.state === 'shown';
};

test('a late answer to a page that was left does not uncover the next one, which still waits', async () => {
  vi.useFakeTimers();
  const first = wait();
  expect(await isCovered()).toBe(true);
  first.entry.close();
  expect(await isCovered()).toBe(false);

  const second = wait();
  // Closing the first page has already set that request's `own` back to 0, so its end hides
  // nothing, though the second request's overlay is up.
  first.answer();
  expect(await isCovered()).toBe(true);
  second.answer();
  expect(await isCovered()).toBe(false);
});

test('a page that was left before its code had come does not keep the overlay of what was tapped next', async () => {
  vi.useFakeTimers();
  const left = stack.push({ kind: 'page' });
  left.close();
  const next = wait();
  // Its entry is closed already, so this request must neither show an overlay nor keep the one
  // that `next` has shown.
  const late = wait(left);
  expect(await isCovered()).toBe(true);
  next.answer();
  expect(await isCovered()).toBe(false);
  late.answer();
});

test.each([
  ['it has come', true],
  ['it is still waited for', false],
])(
  'what comes up during a request can be answered, and when it goes, the page is covered unless %s',
  async (_, comes) => {
    vi.useFakeTimers();
    const { answer } = wait();
    expect(await isCovered()).toBe(true);
    const question = stack.push({ kind: 'dialog' });
    expect(await isCovered()).toBe(false);
    // An answer ends the request's listening to the stack, so closing the question afterwards
    // doesn't bring the overlay back. Without one, the dialog's going makes the page the latest
    // entry again, and the overlay returns.
    if (comes) answer();
    question.close();
    expect(await isCovered()).toBe(!comes);
    answer();
    expect(await isCovered()).toBe(false);
  },
);

test('what a dialog is about to say is no toast as well', async () => {
  // A bare object will do: with `overlay: false` the entry of the view is never read.
  const view = { mounted: true } as StackView;
  const fail = (code: number, message: string) => () => Promise.reject(new ApiError(code, message));
  await userRequest(view, fail(-1005, '登录信息已过期'), { overlay: false });
  await userRequest(view, fail(-1, '报名已截止'), { overlay: false });
  expect(KtToast.list.map((toast) => toast.message)).toEqual(['报名已截止']);
});
