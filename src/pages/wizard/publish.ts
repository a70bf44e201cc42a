import type { MatchForm } from '../../api/areas/organiser.ts';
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
  const newest = newestOf(draft, await listedMatches(draft));
  draft.matchBefore ??= newest;
  return newest > draft.matchBefore ? HttpApi.editMatch({ ...match, match_id: newest }) : HttpApi.createMatch(match);
}

/** Puts the draft by, to begin other matches with; in the same way only once. */
export async function saveTemplate(draft: CreateMatchProvider, match: MatchForm): Promise<unknown> {
  if (draft.matchId && draft.isTemplate) return HttpApi.editMatchTemplate({ ...match, match_id: draft.matchId });
  const newest = newestOf(draft, await HttpApi.getMatchTemplateList(draft.creatorId ?? 0, draft.matchLevel ?? 0));
  draft.templateBefore ??= newest;
  return newest > draft.templateBefore
    ? HttpApi.editMatchTemplate({ ...match, match_id: newest })
    : HttpApi.createMatchTemplate(match);
}

type Listed = { id: number | null; creator_user_id: number | null; game_type: number | null };

/**
 * The id of the organiser's latest one. Many have the same name and the same start, so only their ids tell them apart; and
 * an old one may move up in a long list.
 */
const newestOf = ({ gameType }: CreateMatchProvider, listed: Listed[]) =>
  Math.max(
    0,
    ...listed
      .filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === gameType)
      .map(({ id }) => id ?? 0),
  );

const listedMatches = ({ matchLevel, creatorId, matchType }: CreateMatchProvider): Promise<Listed[]> =>
  matchLevel === MatchLevel.personal
    ? KtWsApi.getTrainingList()
    : HttpApi.getMatchManagementList(creatorId ?? 0, matchLevel ?? 0, matchType ?? 0, 1, 100);
