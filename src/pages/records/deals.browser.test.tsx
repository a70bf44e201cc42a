import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtWsApi } from '../../api/ws_api.ts';
import type { Game } from '../../models/hands.ts';
import { StackHost } from '../../navigation/host.tsx';
import { providePages } from '../../navigation/page_loader.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { UserAuthInfo, UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import MatchRecordCollectionPage from './MatchRecordCollectionPage.tsx';
import MatchRecordDetailPage from './MatchRecordDetailPage.tsx';
import '../../ui/theme.css';

fakePlatform();
providePages({
  '/main': async () => ({ default: () => null }),
  '/match-record-detail-page': async () => ({ default: MatchRecordDetailPage }),
  '/match-record-collection-page': async () => ({ default: MatchRecordCollectionPage }),
} as never);
read(UserAuthInfo).initData({ user_id: 1, user_token: 'T' } as never);
read(UserInfoProvider).initData({ user_id: 1 } as never);
createRoot(document.body.appendChild(document.createElement('div'))).render(<StackHost />);
stack.push({ kind: 'page', path: '/main' });
const toast = vi.spyOn(KtToast, 'showToast');

/** What the server holds. */
let kept: number[];
const collect = vi.spyOn(KtWsApi, 'collectMatchRecord');
vi.spyOn(KtWsApi, 'cancelCollectMatchRecord').mockImplementation(async (id) => {
  kept = kept.filter((other) => other !== id);
});

beforeEach(async () => {
  kept = [];
  collect.mockReset().mockImplementation(async (id) => void kept.push(id));
  toast.mockClear();
  while (stack.pop());
  await vi.waitFor(() => expect(stack.drawn).toHaveLength(1));
});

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

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
/** By the number of the deal, with the open one marked. */
const shown = () =>
  [...document.querySelectorAll('[data-path="/match-record-collection-page"] [aria-expanded]')].map(
    (row) => `${/第(\d)副/.exec(row.textContent)![1]}${row.ariaExpanded === 'true' ? ' open' : ''}`,
  );

test('a deal that was kept says so after its round was closed and opened; a refusal changes nothing', async () => {
  vi.spyOn(KtWsApi, 'getMatchHandRecordsV2').mockResolvedValue([{ games: [deal(1)] }] as never);
  KtRouter.goMatchRecordDetailPage({ teamid: 1, groups: [] } as never);
  collect.mockRejectedValueOnce(new ApiError(-1, '不行'));
  await button('收藏').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('不行'));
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
