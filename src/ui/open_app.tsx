import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { forgetMemory } from '../common/preferences.ts';
import type { UserInfo } from '../models/account.ts';
import { StackHost } from '../navigation/host.tsx';
import { type Pages, providePages } from '../navigation/page_loader.ts';
import { type Path, routes } from '../navigation/routes.ts';
import { stack } from '../navigation/stack.ts';
import { fakePlatform } from '../platform/fake.ts';
import { UserAuthInfo, UserInfoProvider } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { KtToast } from './feedback/KtToast.tsx';
import './theme.css';

type Options = {
  /** The pages that the tests are about. All others are blank, the main page too. */
  pages?: { [P in Path]?: Awaited<ReturnType<Pages[P]>>['default'] };
  /** Parts of the phone that do something else than those of `fakePlatform`. */
  phone?: Parameters<typeof fakePlatform>[0];
};

/**
 * For browser tests: opens the app, once for all tests of a file, and returns its phone. Each test begins on the main page,
 * with a user logged in and nothing stored on the phone. What a test wants to see, it pushes on the `stack`.
 */
export function openApp({ pages = {}, phone: parts }: Options = {}) {
  const phone = fakePlatform(parts);
  const all = Object.keys(routes).map((path) => [path, async () => ({ default: pages[path as Path] ?? Blank })]);
  providePages(Object.fromEntries(all));
  stack.push({ kind: 'page', path: '/main' });
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <StrictMode>
      <StackHost />
    </StrictMode>,
  );
  beforeEach(async () => {
    while (stack.pop());
    await settled();
    phone.stored.clear();
    forgetMemory();
    logIn();
    toast.mockClear();
  });
  return phone;
}

/** Without an element in it, a page would show that it is still loading. */
const Blank = () => <div />;

/** Another user, or the same one with more that is known of them. */
export function logIn(values: Partial<UserInfo> = {}): void {
  const user = { user_id: 7, user_token: 'T', ...values } as UserInfo;
  read(UserAuthInfo).initData(user);
  read(UserInfoProvider).initData(user);
}

/** Pages and dialogs have come to rest, or have gone. Sooner, touches and the mouse don't reach them. */
export const settled = () =>
  vi.waitFor(() => expect(stack.drawn.filter(({ phase }) => phase !== 'here')).toHaveLength(0));

/** The page with this path lies on top and has come to rest. */
export const opened = (path: Path) => vi.waitFor(() => expect(stack.topPage).toMatchObject({ path, phase: 'here' }));

export const topPage = () => [...document.querySelectorAll<HTMLElement>('[data-path]')].at(-1)!;
export const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** What the user was told since the test began. */
export const toast = vi.spyOn(KtToast, 'showToast');
export const toasted = (message: string) => vi.waitFor(() => expect(toast).toHaveBeenLastCalledWith(message));

/** For real touches, the mouse and input methods: `chrome.send('Input.dispatchTouchEvent', …)`. */
export const chrome = cdp() as unknown as { send(command: string, options: object): Promise<void> };

/** An answer that comes when the test lets it: `ask.mockReturnValueOnce(answer.promise)`, then `answer.resolve(…)`. */
export function held<T>() {
  let resolve!: (value: T) => void;
  let reject!: (cause: Error) => void;
  const promise = new Promise<T>((yes, no) => {
    resolve = yes;
    reject = no;
  });
  return { promise, resolve, reject };
}
