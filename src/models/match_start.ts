import { type Code, GameType, MatchMode } from '../common/enums.ts';
import { KtTimeUtil } from '../common/time.ts';

/** How a match begins, a `MatchMode`. Organisers choose that only for four players: any other match begins at its hour. */
export const matchModeOf = ({ match_mode, game_type }: { match_mode: Code; game_type: Code }): Code =>
  match_mode || (game_type === GameType.fourPersonIndividual ? null : MatchMode.startByTime);

/** When a match begins, or where that isn't known, what it waits for. */
export const startText = (mode: Code, time: Code, pattern?: string): string =>
  time ? KtTimeUtil.timeFormat(time, pattern) : MatchMode.getName(mode);
