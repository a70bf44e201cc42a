import type { MatchForm } from '../../api/areas/organisers.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';

/**
 * Sends the draft's match to the others, and makes it only once: the answer to an earlier try may have got lost on its
 * way. Then the match is there already, and takes what is new.
 */
export async function publish(draft: CreateMatchProvider, match: MatchForm): Promise<MatchLiveListItemData> {
  if (draft.matchId && !draft.isTemplate) return HttpApi.editMatch({ ...match, match_id: draft.matchId });
  const matches = ownIds(draft, await listedMatches(draft));
  draft.matchesBefore ??= matches;
  const made = newest(matches, draft.matchesBefore);
  return made ? HttpApi.editMatch({ ...match, match_id: made }) : HttpApi.createMatch(match);
}

/** Puts the draft by, to begin other matches with; in the same way only once. */
export async function saveTemplate(draft: CreateMatchProvider, match: MatchForm): Promise<unknown> {
  if (draft.matchId && draft.isTemplate) return HttpApi.editMatchTemplate({ ...match, match_id: draft.matchId });
  const templates = ownIds(draft, await HttpApi.getMatchTemplateList(draft.creatorId ?? 0, draft.matchLevel ?? 0));
  draft.templatesBefore ??= templates;
  const made = newest(templates, draft.templatesBefore);
  return made ? HttpApi.editMatchTemplate({ ...match, match_id: made }) : HttpApi.createMatchTemplate(match);
}

const newest = (ids: (number | null)[], before: (number | null)[]) => ids.find((id) => !before.includes(id));

type Listed = { id: number | null; creator_user_id: number | null; game_type: number | null };

/** Many have the same name and the same start, so only their ids tell them apart. */
const ownIds = ({ gameType }: CreateMatchProvider, listed: Listed[]) =>
  listed
    .filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === gameType)
    .map(({ id }) => id);

const listedMatches = ({ matchLevel, creatorId, matchType }: CreateMatchProvider): Promise<Listed[]> =>
  matchLevel === MatchLevel.personal
    ? KtWsApi.getTrainingList()
    : HttpApi.getMatchManagementList(creatorId ?? 0, matchLevel ?? 0, matchType ?? 0, 1, 100);
