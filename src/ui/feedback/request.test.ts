import { afterEach, expect, test, vi } from 'vitest';
import type { StackView } from '../../navigation/hooks.ts';
import { ApiError } from '../../net/api_error.ts';
import { KtLoading } from './KtLoading.tsx';
import { KtToast } from './KtToast.tsx';
import { underOverlay, userRequest } from './request.ts';

afterEach(() => vi.useRealTimers());

test('a late answer to a page that was left does not uncover the next one, which still waits', async () => {
  vi.useFakeTimers();
  const open = () => ({ mounted: true, entry: { listeners: new Set<(event: string) => void>() } });
  const answers: (() => void)[] = [];
  const request = () => new Promise<void>((answer) => answers.push(answer));
  const isShown = async () => {
    await vi.advanceTimersByTimeAsync(1000);
    return KtLoading.state === 'shown';
  };

  const first = open();
  void underOverlay(first as unknown as StackView, request);
  expect(await isShown()).toBe(true);
  for (const tell of first.entry.listeners) tell('removed');
  expect(await isShown()).toBe(false);

  void underOverlay(open() as unknown as StackView, request);
  answers[0]();
  expect(await isShown()).toBe(true);
  answers[1]();
  expect(await isShown()).toBe(false);
});

test('what a dialog is about to say is no toast as well', async () => {
  const view = { mounted: true } as StackView;
  const fail = (code: number, message: string) => () => Promise.reject(new ApiError(code, message));
  await userRequest(view, fail(-1005, '登录信息已过期'), { overlay: false });
  await userRequest(view, fail(-1, '报名已截止'), { overlay: false });
  expect(KtToast.list.map((toast) => toast.message)).toEqual(['报名已截止']);
});
