import { KtWsApi } from '../../api/ws_api.ts';
import { VipLevel } from '../../common/enums.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';

const [online, platform] = [1, 1];

export const getOnlineMatches = () => KtWsApi.getOfficialMatchesList(online);

/** The levels of membership that the platform's own matches are for. Those of the zones have none, and come first. */
export const levels = [undefined, 0, 1, 2, 3];

export const nameOf = (level?: number) => (level === undefined ? '赛区赛事' : VipLevel.getMatchName(level));

export const matchesOf = (matches: MatchLiveListItemData[], level?: number) =>
  matches.filter(({ match_level, vip_free_level }) =>
    match_level === platform ? vip_free_level === level : level === undefined,
  );
