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
    : makeOnce(draft.before, 'match', {
        make: () => HttpApi.createMatch(match),
        latest: async () => latestOf(match, await listedMatches(match)),
        change: (id) => HttpApi.editMatch({ ...match, match_id: id }),
      });

/** Puts the draft by, to begin other matches with; in the same way. */
export const saveTemplate = (draft: CreateMatchProvider, match: MatchForm): Promise<unknown> =>
  draft.matchId && draft.isTemplate
    ? HttpApi.editMatchTemplate({ ...match, match_id: draft.matchId })
    : makeOnce<'template', unknown>(draft.before, 'template', {
        make: () => HttpApi.createMatchTemplate(match),
        latest: async () =>
          latestOf(match, await HttpApi.getMatchTemplateList(match.creator_id ?? 0, match.match_level ?? 0)),
        change: (id) => HttpApi.editMatchTemplate({ ...match, match_id: id }),
      });

type Listed = { id: number | null; creator_user_id: number | null; game_type: number | null };

/**
 * The id of the organiser's latest one. Many have the same name and the same start, so only their ids tell them apart; and
 * an old one may move up in a long list.
 */
const latestOf = ({ game_type }: MatchForm, listed: Listed[]) =>
  Math.max(
    0,
    ...listed
      .filter((one) => one.creator_user_id === read(UserInfoProvider).userId && one.game_type === game_type)
      .map(({ id }) => id ?? 0),
  );

const listedMatches = ({ match_level, creator_id, match_type }: MatchForm): Promise<Listed[]> =>
  match_level === MatchLevel.personal
    ? KtWsApi.getTrainingList()
    : HttpApi.getMatchManagementList(creator_id ?? 0, match_level ?? 0, match_type ?? 0, 1, 100);
