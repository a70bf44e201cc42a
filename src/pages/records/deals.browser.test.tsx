/*
 * Tests how deals are kept and let go on the detail page and on the collection page, by clicking
 * through the real pages. The variable `kept` plays the server: the replaced collect and cancel
 * calls change it, and `deal` looks into it for its mark at the moment it is built. It is emptied
 * before each test, so a test that needs kept deals has to fill it before it opens the page.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtWsApi } from '../../api/ws_api.ts';
import type { Game } from '../../models/hands.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ApiError } from '../../net/api_error.ts';
import { button, logIn, openApp, opened, toasted, topPage } from '../../ui/open_app.tsx';
import MatchRecordCollectionPage from './MatchRecordCollectionPage.tsx';
import MatchRecordDetailPage from './MatchRecordDetailPage.tsx';

openApp({
  pages: {
    '/match-record-detail-page': MatchRecordDetailPage,
    '/match-record-collection-page': MatchRecordCollectionPage,
  },
});

/** What the server holds. */
let kept: number[];
/**
 * Held in a variable because one test makes it refuse; the cancelling call succeeds throughout.
 */
const collect = vi.spyOn(KtWsApi, 'collectMatchRecord');
vi.spyOn(KtWsApi, 'cancelCollectMatchRecord').mockImplementation(async (id) => {
  kept = kept.filter((other) => other !== id);
});

beforeEach(() => {
  logIn({ user_id: 1 });
  kept = [];
  // The reset also drops a refusal that was queued and not used up, so it must come before the
  // implementation is set again.
  collect.mockReset().mockImplementation(async (id) => void kept.push(id));
});

/**
 * Seats 1 and 3 get team 1, seats 2 and 4 team 0, so partners sit opposite each other. The mark is
 * fixed when the deal is built: later changes of `kept` show only in deals built after them.
 */
const deal = (games: number) =>
  ({
    table_info: {
      round: 1,
      games,
      seatInfos: [1, 2, 3, 4].map((sid) => ({
        sid,
        player: { uid: `${sid}`, nick: `甲${sid}`, teamId: `${sid % 2}` },
      })),
    },
    detail: { id: games, is_collect: kept.includes(games) },
  }) as Game;

/** By the number of the deal, with the open one marked. */
const shown = () =>
  [...document.querySelectorAll('[data-path="/match-record-collection-page"] [aria-expanded]')].map(
    (row) => `${/第(\d)副/.exec(row.textContent)![1]}${row.ariaExpanded === 'true' ? ' open' : ''}`,
  );

test('a deal that was kept says so after its round was closed and opened; a refusal changes nothing', async () => {
  // Built while nothing is kept, so this answer goes on saying "not kept". That the deal is marked
  // after the round was closed and opened must therefore come from the page's own memory.
  vi.spyOn(KtWsApi, 'getMatchHandRecordsV2').mockResolvedValue([{ games: [deal(1)] }] as never);
  KtRouter.goMatchRecordDetailPage({ teamid: 1, groups: [] } as never);
  // Refuses the first click only. The second one falls back to the implementation from beforeEach
  // and puts the id into `kept`.
  collect.mockRejectedValueOnce(new ApiError(-1, '不行'));
  await button('收藏').click();
  await toasted('不行');
  await button('收藏').click();
  await expect.element(button('已收藏')).toBeVisible();
  const round = button(/^第一轮/);
  await round.click();
  await expect.element(button('已收藏')).not.toBeInTheDocument();
  await round.click();
  await expect.element(button('已收藏')).toBeVisible();
  expect(kept).toEqual([1]);
});

test('deals that are let go one right after the other leave the list, and the first that stays is shown open', async () => {
  kept = [1, 2, 3];
  // The deals are built on each call, so a refresh sees what is kept by then. With none left the
  // whole match is missing from the answer.
  vi.spyOn(KtWsApi, 'getMatchCollectRecords').mockImplementation(async () =>
    kept.length ? ([{ conf: { id: 5, game_type: 1 }, hands: kept.map(deal) }] as never) : [],
  );
  void KtRouter.goMatchRecordCollectPage();
  await vi.waitFor(() => expect(shown()).toEqual(['1 open', '2', '3']));
  await button('已收藏').first().click();
  await vi.waitFor(() => expect(shown()).toEqual(['2 open', '3'])); // the refresh has yet to come to its end
  await button('已收藏').first().click();
  await vi.waitFor(() => expect(shown()).toEqual(['3 open']));
  await expect.element(button('已收藏')).toBeVisible();
});

test('of 300 kept deals only those in sight are drawn, and what was opened or let go leaves the others in place', async () => {
  kept = Array.from({ length: 300 }, (_, i) => i + 1);
  vi.spyOn(KtWsApi, 'getMatchCollectRecords').mockImplementation(
    async () => [{ conf: { id: 5, game_type: 1 }, hands: kept.map(deal) }] as never,
  );
  void KtRouter.goMatchRecordCollectPage();
  await opened('/match-record-collection-page');
  // The character before the number keeps the match exact: 2 finds 第2副 but not 第12副.
  const row = (games: number) => page.getByRole('button', { name: new RegExp(`第${games}副`) });
  const scroller = () => topPage().querySelector('[class*=scroller]')!;
  await row(2).click();
  await expect.element(row(2)).toHaveAttribute('aria-expanded', 'true');

  scroller().scrollTo(0, 6000);
  await expect.element(row(130)).toBeInTheDocument();
  await expect.element(row(2)).not.toBeInTheDocument();
  // Far fewer than 300, which shows that rows out of sight are really taken out of the document.
  expect(topPage().querySelectorAll('[aria-expanded]').length).toBeLessThan(40);
  // Taken before the deal is let go, to compare with the position afterwards.
  const { scrollTop } = scroller();
  await row(130).getByText('已收藏').click();
  await expect.element(row(130)).not.toBeInTheDocument();
  expect(scroller().scrollTop).toBe(scrollTop);

  // Row 2 had left the document, so its open state must have been held outside the row.
  scroller().scrollTo(0, 0);
  await expect.element(row(2)).toHaveAttribute('aria-expanded', 'true');
});
