import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { KtEvent, ReplaceCommunityFragmentEvent, ReplaceOnlineFragmentEvent } from '../../common/events.ts';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/page_loader.ts';
import { stack } from '../../navigation/stack.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { AppFuncSwitchProvider } from '../../state/app.ts';
import { read } from '../../state/holder.ts';
import MainPage from './MainPage.tsx';
import '../../ui/theme.css';

test('other pages lead to a section only while it is switched on', async () => {
  fakePlatform();
  const isOn = (key: string) => ({ key, status: 2, title: null, memo: null, id: null });
  read(AppFuncSwitchProvider).initData(['live_match_section', 'union_community_section', 'mine_section'].map(isOn));
  providePages({ '/main': async () => ({ default: MainPage }) } as never);
  stack.push({ kind: 'page', path: '/main' });
  createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
  await page.getByRole('button', { name: '我的' }).click();
  const isUnion = page.getByText('创建或加入');
  await expect.element(isUnion).not.toBeInTheDocument();

  KtEvent.fire(new ReplaceOnlineFragmentEvent());
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect.element(isUnion).not.toBeInTheDocument();
  KtEvent.fire(new ReplaceCommunityFragmentEvent());
  await expect.element(isUnion).toBeVisible();
});
