/*
 * Tests that the match log and the rounds of a match catch up with what was played while the user
 * was away. In both tests `play` sets how many entries the server answers from then on, then the
 * user comes back, and the new entry has to appear without a reload by hand.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { button, openApp, opened } from '../../ui/open_app.tsx';
import MatchRecordDetailPage from './MatchRecordDetailPage.tsx';
import MatchRecordPage from './MatchRecordPage.tsx';

const phone = openApp({
  pages: { '/match-record-page': MatchRecordPage, '/match-record-detail-page': MatchRecordDetailPage },
});

/**
 * Leaves the app and returns at once. Call `play` first, so that a fetch on return already gets
 * the new answer.
 */
const comeBack = () => {
  phone.setResumed(false);
  phone.setResumed(true);
};

test('a match that was played at another seat stands in the log when somebody comes back to it', async () => {
  const log = vi.spyOn(KtWsApi, 'getAllHandRecordsV2');
  const matches = ['周赛', '月赛', '年赛'].map((title, id) => ({ id: id + 1, title, game_type: 1 }));
  const play = (count: number) => log.mockResolvedValue(matches.slice(0, count) as never);
  play(1);
  void KtRouter.goMatchRecordPage();
  await expect.element(page.getByText('周赛')).toBeVisible();
  play(2);
  comeBack();
  await expect.element(page.getByText('月赛')).toBeVisible();
  // The second way of coming back: the log is covered by another page, a match is added meanwhile,
  // and the pop uncovers it.
  void KtRouter.goMatchRecordCollectPage();
  await opened('/match-record-collection-page');
  play(3);
  stack.pop();
  await expect.element(page.getByText('年赛')).toBeVisible();
});

test('a round that was played meanwhile joins the others, which stay as open as they were', async () => {
  const rounds = vi.spyOn(KtWsApi, 'getMatchHandRecordsV2');
  const play = (count: number) =>
    rounds.mockResolvedValue(
      Array.from({ length: count }, (_, i) => ({ games: [{ detail: { id: i + 1 } }] })) as never,
    );
  play(2);
  KtRouter.goMatchRecordDetailPage({ teamid: 1, groups: [] } as never);
  // The first round is open from the start, so this click closes it, while the next one opens the
  // second. With the new round closed, the expected states are false, true, false.
  await button(/^第一轮/).click();
  await button(/^第二轮/).click();
  play(3);
  comeBack();
  await expect.element(button(/^第三轮/)).toBeVisible();
  const open = [...document.querySelectorAll('[aria-expanded]')].map((round) => round.ariaExpanded);
  expect(open).toEqual(['false', 'true', 'false']);
});
