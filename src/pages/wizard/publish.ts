import type { MatchForm } from '../../api/areas/organisers.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { UserInfoProvider } from '../../state/account.ts';
import type { CreateMatchProvider } from '../../state/create_match/draft.ts';
import { read } from '../../state/holder.ts';

/** Sends the draft's match to the others. */
export async function publish(draft: CreateMatchProvider, match: MatchForm): Promise<MatchLiveListItemData> {
  if (draft.matchId && !draft.isTemplate) return HttpApi.editMatch({ ...match, match_id: draft.matchId });
  // The answer to an earlier try may have got lost on its way: then the match is there already, and takes what is new.
  const made = draft.wasSent ? await findMade(draft) : undefined;
  draft.wasSent = true;
  return made ? HttpApi.editMatch({ ...match, match_id: made }) : HttpApi.createMatch(match);
}

async function findMade(draft: CreateMatchProvider): Promise<number | null | undefined> {
  const { matchLevel, creatorId, matchType, title, gameType, startTime } = draft;
  const matches =
    matchLevel === MatchLevel.personal
      ? await KtWsApi.getTrainingList()
      : await HttpApi.getMatchManagementList(creatorId ?? 0, matchLevel ?? 0, matchType ?? 0, 1, 100);
  const start = startTime && KtTimeUtil.stringToTimestamp(startTime);
  return matches.find(
    (match) =>
      match.creator_user_id === read(UserInfoProvider).userId &&
      match.title === title &&
      match.game_type === gameType &&
      (match.start_time || null) === start &&
      (match.match_status ?? 0) < 4,
  )?.id;
}
