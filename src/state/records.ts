import type { Conf, HandRecordDataV2 } from '../models/match_log.ts';
import type { MatchLogRankData } from '../models/rankings.ts';
import { UserInfoProvider } from './account.ts';
import { holderOf, read } from './holder.ts';
import { MatchRules } from './rules.ts';

const noMatch = {
  matchId: null as number | null,
  title: null as string | null,
  /** In seconds, as the server wants it back. */
  startTime: null as number | null,
  gameType: null as number | null,
  playerMatchType: null as number | null,
  perRoundMode: null as number | null,
  cardPlayingMode: null as number | null,
  perOverOption: null as string | null,
  realAuthSwitch: null as number | null,
  showRealNameSwitch: null as number | null,
};

const noTeam = {
  teamId: null as number | null,
  /** Whose deals are shown: those of the user, or else of the first member. */
  uid: null as number | null,
  /** The same in the closed room, where there is one. */
  closeRoomUid: null as number | null,
};

/** The match, and then the team, whose records the user is looking at. */
export class MatchRecordProvider extends holderOf({ ...noMatch, ...noTeam }, MatchRules) {
  initHandRecordDataV2(match: HandRecordDataV2 | Conf): this {
    this.set({
      ...noTeam,
      matchId: match.id,
      title: match.title,
      startTime: match.start_time,
      gameType: match.game_type,
      playerMatchType: match.player_match_type,
      perRoundMode: match.per_round_mode,
      cardPlayingMode: match.card_playing_mode,
      perOverOption: match.per_over_option,
      realAuthSwitch: match.real_auth_switch,
      showRealNameSwitch: match.show_realname_switch,
    });
    return this;
  }

  initMatchLogRankData({ teamid, groups }: MatchLogRankData): void {
    const uids = (groups ?? []).map(({ uid }) => uid);
    const { userId } = read(UserInfoProvider);
    const place = uids.indexOf(userId);
    const own = place < 0 ? null : userId;
    const [first = null, , third = null] = uids;
    if (!this.isFourPersonTeamMatch) this.set({ teamId: teamid, uid: own ?? first, closeRoomUid: null });
    else if (place < 2) this.set({ teamId: teamid, uid: own ?? first, closeRoomUid: third });
    else this.set({ teamId: teamid, uid: first, closeRoomUid: own });
  }

  clearAll(): void {
    this.set({ ...noMatch, ...noTeam });
  }

  clearMatchLogRankData(): void {
    this.set(noTeam);
  }
}
