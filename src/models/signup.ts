import { entries, int, list, type Model, optional, record, text } from './fields.ts';
import { RankedPlayer } from './rankings.ts';

/** Somebody chosen for a team that signs up, as the pages on the way hand them on. */
export type SingUpTeammateInfo = {
  uid: number;
  phone: string;
  /** The real one in matches that show real names. */
  name: string;
  icon: string | null;
  /** Whoever signs the team up. */
  isCaptain: boolean;
  /** 4 is verified. Only known of somebody found by a search. */
  realAuth?: number | null;
};

/** A member as the sign-up itself names one. */
export const SignupMember = entries({ uid: int, name: text, icon: optional(text) });

/** A team, or a single player, in the list of those who have signed up. */
export type MatchLivePlayerItemData = Model<typeof MatchLivePlayerItemData>;
export const MatchLivePlayerItemData = record({
  team_id: int,
  team_leader: int,
  team_name: text,
  team_members: list(RankedPlayer),
  register_time: int,
  matchid: int,
  status: int, // 2 signed up, 3 signed in, 8 withdrawn, 9 eliminated
  id: text,
});
