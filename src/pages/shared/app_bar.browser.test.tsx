/*
 * Checks in a real page that the card count in the online tab's bar is asked for again when a
 * MatchListEvent fires, with the request itself mocked.
 */
import { expect, test, vi } from 'vitest';
import { HttpApi } from '../../api/http_api.ts';
import { KtEvent, MatchListEvent } from '../../common/events.ts';
import { stack } from '../../navigation/stack.ts';
import { button, openApp } from '../../ui/open_app.tsx';
import { KtAppBarByMainPage } from './KtAppBarByMainPage.tsx';

openApp();
test('a sign-up that has cost cards shows in their number', async () => {
  const count = vi.spyOn(HttpApi, 'getOnlineQualificationCardCount').mockResolvedValue(8);
  stack.push({ kind: 'dialog', content: <KtAppBarByMainPage section="online" /> });
  await expect.element(button('资格卡 8')).toBeVisible();

  // The new answer has to be in place before the event, which sets off the next request.
  count.mockResolvedValue(5);
  KtEvent.fire(new MatchListEvent());
  await expect.element(button('资格卡 5')).toBeVisible();
});
