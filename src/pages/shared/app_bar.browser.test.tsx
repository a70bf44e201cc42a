import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtEvent, MatchListEvent } from '../../common/events.ts';
import type { UserInfo } from '../../models/account.ts';
import { StackHost } from '../../navigation/host.tsx';
import { stack } from '../../navigation/stack.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtAppBarByMainPage } from './KtAppBarByMainPage.tsx';
import '../../ui/theme.css';

test('a sign-up that has cost cards shows in their number', async () => {
  fakePlatform();
  read(UserAuthInfo).initData({ user_id: 7, user_token: 'T' } as UserInfo);
  const count = vi.spyOn(HttpApi, 'getOnlineQualificationCardCount').mockResolvedValue(8);
  stack.push({ kind: 'dialog', content: <KtAppBarByMainPage section="online" /> });
  createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
  await expect.element(page.getByRole('button', { name: '资格卡 8' })).toBeVisible();

  count.mockResolvedValue(5);
  KtEvent.fire(new MatchListEvent());
  await expect.element(page.getByRole('button', { name: '资格卡 5' })).toBeVisible();
});
