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
  const matches = await ownMatches(draft);
  draft.matchesBefore ??= matches;
  const made = matches.find((id) => !draft.matchesBefore?.includes(id));
  return made ? HttpApi.editMatch({ ...match, match_id: made }) : HttpApi.createMatch(match);
}

/** Many have the same name and the same start, so only their ids tell them apart. */
async function ownMatches({ matchLevel, creatorId, matchType, gameType }: CreateMatchProvider) {
  const matches =
    matchLevel === MatchLevel.personal
      ? await KtWsApi.getTrainingList()
      : await HttpApi.getMatchManagementList(creatorId ?? 0, matchLevel ?? 0, matchType ?? 0, 1, 100);
  return matches
    .filter((match) => match.creator_user_id === read(UserInfoProvider).userId && match.game_type === gameType)
    .map(({ id }) => id);
}
