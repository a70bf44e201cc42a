import { KtWsApi } from '../../api/ws_api.ts';
import { MatchLevel, MatchType, VipLevel } from '../../common/enums.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';

export const getOnlineMatches = () => KtWsApi.getOfficialMatchesList(MatchType.online);

/** The levels of membership that the platform's own matches are for. Those of the zones have none, and come first. */
export const levels = [undefined, 0, 1, 2, 3];

export const nameOf = (level?: number) => (level === undefined ? '赛区赛事' : VipLevel.getMatchName(level));

export const matchesOf = (matches: MatchLiveListItemData[], level?: number) =>
  matches.filter(({ match_level, vip_free_level }) =>
    match_level === MatchLevel.official ? vip_free_level === level : level === undefined,
  );
