import type { MatchForm } from '../../api/areas/organiser.ts';
import { makeOnce } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';

/** Sends the draft's match to the others. A new one is made once, though the answer may get lost. */
export const publish = (draft: CreateMatchProvider, match: MatchForm): Promise<MatchLiveListItemData> =>
  draft.matchId && !draft.isTemplate
    ? HttpApi.editMatch({ ...match, match_id: draft.matchId })
    : makeOnce('match', draft.matchBefore, {
        make: () => HttpApi.createMatch(match),
        latest: () => latestMatch(draft),
        change: (id) => HttpApi.editMatch({ ...match, match_id: id }),
      });

/** Puts the draft by, to begin other matches with; in the same way. */
export const saveTemplate = (draft: CreateMatchProvider, match: MatchForm): Promise<unknown> =>
  draft.matchId && draft.isTemplate
    ? HttpApi.editMatchTemplate({ ...match, match_id: draft.matchId })
    : makeOnce<unknown>('template', draft.templateBefore, {
        make: () => HttpApi.createMatchTemplate(match),
        latest: () => latestTemplate(draft),
        change: (id) => HttpApi.editMatchTemplate({ ...match, match_id: id }),
      });

/** Notes what is there before the draft is sent. Nobody waits for it. */
export async function noteLatest(draft: CreateMatchProvider): Promise<void> {
  const [match, template] = await Promise.allSettled([latestMatch(draft), latestTemplate(draft)]);
  if (match.status === 'fulfilled') draft.matchBefore = match.value;
  if (template.status === 'fulfilled') draft.templateBefore = template.value;
}

type Listed = { id: number | null; creator_user_id: number | null; game_type: number | null };

/**
 * The id of the organiser's latest one. Many have the same name and the same start, so only their ids tell them apart; and
 * an old one may move up in a long list.
 */
const latestOf = ({ gameType }: CreateMatchProvider, listed: Listed[]) =>
  Math.max(
    0,
    ...listed
      .filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === gameType)
      .map(({ id }) => id ?? 0),
  );

const latestMatch = async (draft: CreateMatchProvider) =>
  latestOf(
    draft,
    draft.matchLevel === MatchLevel.personal
      ? await KtWsApi.getTrainingList()
      : await HttpApi.getMatchManagementList(draft.creatorId ?? 0, draft.matchLevel ?? 0, draft.matchType ?? 0, 1, 100),
  );
const latestTemplate = async (draft: CreateMatchProvider) =>
  latestOf(draft, await HttpApi.getMatchTemplateList(draft.creatorId ?? 0, draft.matchLevel ?? 0));
