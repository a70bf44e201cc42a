/*
 * Checks how the ranking splits its players between the podium and the table, by the text on the
 * page. With three or more the first three stand on the podium, and the table takes those that are
 * left.
 */
import { expect, test, vi } from 'vitest';
import { KtWsApi } from '../../api/ws_api.ts';
import type { RankData } from '../../models/rankings.ts';
import { stack } from '../../navigation/stack.ts';
import { openApp } from '../../ui/open_app.tsx';
import { FeaturedRankList } from './FeaturedRankList.tsx';

openApp();

const titles = '名次 用户名 积分';
/**
 * The podium reads second, first, third, as the winner stands in the middle.
 */
const podium = '牌友2 899 牌友1 900 牌友3 898';
test.each([
  [2, `排行榜 更多 ${titles} 1 牌友1 900 2 牌友2 899`],
  [3, `排行榜 更多 ${podium}`],
  [4, `排行榜 更多 ${podium} ${titles} 4 牌友4 897`],
  [0, ''],
])('the best of %i players', async (count, text) => {
  // Player 1 has 900 points and each next one a point less, so the fourth has 897.
  const players = Array.from({ length: count }, (_, i) => ({
    uid: i + 1,
    name: `牌友${i + 1}`,
    icon: null,
    score: 900 - i,
    rank: i + 1,
  }));
  vi.spyOn(KtWsApi, 'getRankings').mockResolvedValue([{} as RankData, players]);
  stack.push({
    kind: 'dialog',
    content: (
      <main>
        <FeaturedRankList width={340} />
      </main>
    ),
  });
  // The text of neighbouring elements is joined without spaces: those in the table are only for
  // the reader and are taken out.
  await vi.waitFor(() => expect(document.querySelector('main')?.textContent).toBe(text.replaceAll(' ', '')));
});
