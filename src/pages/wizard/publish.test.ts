import { expect, test, vi } from 'vitest';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { settingsOf } from '../../state/create_match/prefill.ts';
import { publish } from './publish.ts';

test('what two managers change of a match at the same time counts both', async () => {
  fakePlatform();
  const basics = { gameType: 1, matchType: 2, matchLevel: 3, creatorId: 1 };
  const match = {
    id: 5,
    title: '月赛',
    address: '鼓楼',
    max_entry_limit: 0,
    public_switch: 2,
  } as MatchLiveListItemData;
  const draft = new CreateMatchProvider();
  draft.begin(basics, settingsOf(match, basics));
  draft.change({ maxEntryLimit: 16 });

  const now = { ...match, title: '重阳赛', public_switch: 1 };
  vi.spyOn(KtWsApi, 'getMatchDetail').mockResolvedValue(now);
  const edit = vi.spyOn(HttpApi, 'editMatch').mockResolvedValue(now);
  await publish(draft);
  // Nobody is told the password that the other one has set, and a room without one would let nobody in.
  const both = { match_id: 5, title: '重阳赛', address: '鼓楼', max_entry_limit: 16, public_switch: 2 };
  expect(edit).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(both));
});
