import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { UserInfo } from '../../models/account.ts';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/pages.ts';
import { stack } from '../../navigation/stack.ts';
import { loadPlatform } from '../../platform/load.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { CompleteProfileDialog } from './CompleteProfileDialog.tsx';
import { KtNoTitleDialog } from './KtNoTitleDialog.tsx';
import '../theme.css';

await loadPlatform();
providePages({ '/': async () => ({ default: () => null }) } as never);
createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
const view = stack.push({ kind: 'page', path: '/' });

test('who cancels and then taps on confirm has cancelled', async () => {
  const onConfirm = vi.fn();
  KtNoTitleDialog.show(view, '确定要删除吗？', onConfirm);
  const [cancel, confirm] = ['取消', '确认'].map((name) => page.getByRole('button', { name }));
  await expect.element(confirm).toBeVisible();
  (cancel.element() as HTMLElement).click();
  setTimeout(() => (confirm.element() as HTMLElement).click(), 50);
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(stack.entries).toHaveLength(1);
  expect(onConfirm).not.toHaveBeenCalled();
});

test('only a user who has been logged out gets past the sheet for the nickname', async () => {
  read(UserAuthInfo).initData({ user_token: 'T', user_id: 7 } as UserInfo);
  CompleteProfileDialog.show(view);
  await expect.element(page.getByText('完善个人资料')).toBeVisible();
  stack.back();
  expect(stack.entries).toHaveLength(2);
  read(UserAuthInfo).clear();
  stack.back();
  expect(stack.entries).toHaveLength(1);
});
