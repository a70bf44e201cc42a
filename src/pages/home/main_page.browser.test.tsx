/*
 * Runs the real MainPage in a browser and steers it from outside: a stubbed HttpApi answers its
 * requests, KtEvent fires the events it listens for, and the navigation stack lays pages over it.
 * Each test first sets the account, then pushes the page as a dialog and looks at the texts and
 * buttons that result. State read through the holders has to be in place before the push where a
 * test depends on what the page shows first.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import {
  AccountExceptionEvent,
  KtEvent,
  LoginSuccessEvent,
  ReplaceCommunityFragmentEvent,
  ReplaceOnlineFragmentEvent,
} from '../../common/events.ts';
import { stack } from '../../navigation/stack.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { AppFuncSwitchProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import { button, logIn, openApp, opened, settled } from '../../ui/open_app.tsx';
import MainPage from './MainPage.tsx';

const phone = openApp();

test('while no section is open, that is said, and can be asked again', async () => {
  read(UserAuthInfo).clear();
  // Queued answers are used up in order: this empty list goes to the first request, and the
  // section queued further down to the one that the second tap makes.
  const asked = vi.spyOn(HttpApi, 'getFunctionInfo').mockResolvedValueOnce([]);
  stack.push({ kind: 'dialog', content: <MainPage /> });
  await expect.element(page.getByText('暂未开放，请稍后再来')).toBeVisible();
  await button('重试').click();
  await vi.waitFor(() => expect(asked).toHaveBeenCalledOnce());
  asked.mockResolvedValueOnce([{ key: 'mine_section', status: 2, title: null, memo: null, id: null }]);
  await settled();
  await button('重试').click();
  await expect.element(page.getByText('我的', { exact: true })).toBeVisible();
  await expect.element(button('重试')).not.toBeInTheDocument();
});

test('other pages lead to a section only while it is switched on', async () => {
  read(UserAuthInfo).clear();
  // Status 2 is what makes a section show up in these tests; with status 1 the next test makes one
  // vanish.
  const isOn = (key: string) => ({ key, status: 2, title: null, memo: null, id: null });
  read(AppFuncSwitchProvider).initData(['live_match_section', 'union_community_section', 'mine_section'].map(isOn));
  stack.push({ kind: 'dialog', content: <MainPage /> });
  await button('我的').click();
  const isUnion = page.getByText('创建或加入');
  await expect.element(isUnion).not.toBeInTheDocument();

  KtEvent.fire(new ReplaceOnlineFragmentEvent());
  // A text that is absent passes the check at once, so the page gets 100 ms to react wrongly
  // before its absence counts for anything.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect.element(isUnion).not.toBeInTheDocument();
  KtEvent.fire(new ReplaceCommunityFragmentEvent());
  await expect.element(isUnion).toBeVisible();
});

test('a section that was switched off while the app waited is gone', async () => {
  read(UserAuthInfo).clear();
  const section = (key: string, status: number) => ({ key, status, title: null, memo: null, id: null });
  read(AppFuncSwitchProvider).initData([section('live_match_section', 2), section('mine_section', 2)]);
  stack.push({ kind: 'dialog', content: <MainPage /> });
  await expect.element(button('我的')).toBeVisible();
  // Stubbed after the page is up and before the app resumes, so that the new list answers the
  // request made on resuming. It leaves out one section and gives the other status 1.
  vi.spyOn(HttpApi, 'getFunctionInfo').mockResolvedValueOnce([section('mine_section', 1)]);
  phone.setResumed(false);
  phone.setResumed(true);
  await expect.element(button('我的')).not.toBeInTheDocument();
});

test('a login that only the line held up at the start is made as soon as the main page is there', async () => {
  read(UserAuthInfo).clear();
  // The stub keeps the call from reaching the server. The check below asks for at least one call,
  // so a repeated one does not fail the test.
  const resumeLogin = vi.spyOn(HttpApi, 'resumeLogin').mockResolvedValue();
  stack.push({ kind: 'dialog', content: <MainPage /> });
  await vi.waitFor(() => expect(resumeLogin).toHaveBeenCalled());
});

test('what opens by itself after a login waits until nobody is on another page', async () => {
  const sheet = page.getByText('完善个人资料');
  read(UserAuthInfo).clear();
  stack.push({ kind: 'dialog', content: <MainPage /> });
  // The entry is kept because closing it later is what uncovers the main page again.
  const login = stack.push({ kind: 'page', path: '/login' });
  await settled();
  logIn({ is_set_nickname: 0 });
  KtEvent.fire(new LoginSuccessEvent());
  // One second is the time in which the sheet could come too early. After the login page closes no
  // second event is fired, so the sheet that then appears stems from the login before.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  await expect.element(sheet).not.toBeInTheDocument();
  login.close();
  await expect.element(sheet).toBeVisible();
});

// Each row pairs the words for the test title with one way to close the notice. Some of these may
// return a promise and others not; the await on the call takes both.
test.each([
  ['the button', () => button('确认').click()],
  ['the back key', () => stack.back()],
  ['a tap from before it came', () => stack.pop()],
])('a login that has run out is told once, and %s leads to a new one', async (_, close) => {
  logIn({ is_set_nickname: 1 });
  stack.push({ kind: 'dialog', content: <MainPage /> });
  await settled();
  // Counted once the page has settled, so that the notice alone can add to it. Two events then
  // have to leave exactly one entry more, with the text of the first.
  const open = stack.entries.length;
  for (const request of ['first', 'second']) KtEvent.fire(new AccountExceptionEvent(request));
  await expect.element(page.getByText('first')).toBeVisible();
  expect(stack.entries).toHaveLength(open + 1);
  await settled();
  await close();
  await opened('/login');
});
