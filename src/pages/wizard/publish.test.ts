import { afterEach, expect, test, vi } from 'vitest';
import { HttpApi } from '../../api/http_api.ts';
import type { MatchManagementListItemData, MatchTemplateListItemData } from '../../models/managed_matches.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { requestOf } from '../../state/create_match/request.ts';
import { read } from '../../state/holder.ts';
import { publish, saveTemplate } from './publish.ts';

afterEach(() => vi.restoreAllMocks());

test('a template whose answer was lost is put by once', async () => {
  read(UserInfoProvider).userId = 1;
  const templates = [{ id: 3, creator_user_id: 1, game_type: 6 }] as MatchTemplateListItemData[];
  vi.spyOn(HttpApi, 'getMatchTemplateList').mockImplementation(async () => [...templates]);
  const create = vi.spyOn(HttpApi, 'createMatchTemplate').mockImplementationOnce(async () => {
    templates.unshift({ ...templates[0], id: 4 });
    throw new Error('lost');
  });
  const edit = vi.spyOn(HttpApi, 'editMatchTemplate').mockResolvedValue({} as never);
  const draft = new CreateMatchProvider();
  draft.begin({ matchLevel: 3, creatorId: 100001, matchType: 2, gameType: 6 }, { title: '月赛' });
  await expect(saveTemplate(draft, requestOf(draft))).rejects.toThrow('lost');
  await saveTemplate(draft, requestOf(draft));
  expect(create).toHaveBeenCalledOnce();
  expect(edit.mock.calls).toMatchObject([[{ match_id: 4, title: '月赛' }]]);
});

test('a match is made once, and never takes the place of one that looks the same', async () => {
  read(UserInfoProvider).userId = 1;
  const matches = [{ id: 7, creator_user_id: 1, game_type: 6, title: '棋社赛事' }] as MatchManagementListItemData[];
  vi.spyOn(HttpApi, 'getMatchManagementList').mockImplementation(async () => [...matches]);
  const create = vi.spyOn(HttpApi, 'createMatch');
  const edit = vi.spyOn(HttpApi, 'editMatch').mockResolvedValue({ id: 8 } as MatchLiveListItemData);
  const draft = new CreateMatchProvider();
  draft.begin({ matchLevel: 3, creatorId: 100001, matchType: 2, gameType: 6 }, { title: '棋社赛事' });

  // Refused, then made without an answer, then renamed and published again. Meanwhile an older one has moved up in the list.
  create.mockRejectedValueOnce(new Error('refused'));
  await expect(publish(draft, requestOf(draft))).rejects.toThrow();
  matches.push({ ...matches[0], id: 3 });
  create.mockImplementationOnce(async () => {
    matches.push({ ...matches[0], id: 8 });
    throw new Error('lost');
  });
  await expect(publish(draft, requestOf(draft))).rejects.toThrow();
  draft.change({ title: '重阳赛' });
  await publish(draft, requestOf(draft));
  expect(create).toHaveBeenCalledTimes(2);
  expect(edit.mock.calls).toMatchObject([[{ match_id: 8, title: '重阳赛' }]]);
});
