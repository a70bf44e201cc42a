/*
 * Plays a restart within one test: pages are kept, the stack is cleared and started over, and the
 * kept ones must return above the main page.
 */
import { expect, test, vi } from 'vitest';
import { fakePlatform } from '../platform/fake.ts';
import { UserAuthInfo } from '../state/account.ts';
import { read } from '../state/holder.ts';
import { keepPages, reopenPages } from './reopening.ts';
import { stack } from './stack.ts';

fakePlatform();
const open = (...paths: string[]) => paths.map((path) => stack.push({ kind: 'page', path }));

test('a new start opens the pages again, up to the first that shows what only the old app knew', async () => {
  read(UserAuthInfo).initData({ user_id: 7, user_token: 'T' } as never);
  open('/main', '/match-record-page', '/match-record-team-rank-page', '/match-record-detail-page');
  keepPages();
  while (stack.pop());
  stack.replaceTopPage({ kind: 'page', path: '/' });
  reopenPages();
  stack.replaceTopPage({ kind: 'page', path: '/main' });
  // Of the three pages above `/main`, the second is in `notAlone`, so the list is cut at index 1:
  // one page reopens, two in all.
  await vi.waitFor(() => expect(stack.pages).toHaveLength(2));
  expect(stack.topPage!.path).toBe('/match-record-page');
});
