import { any, int, list, type Model, record } from './fields.ts';
import { Hand } from './hands.ts';
import { checked, listedMatch } from './match_fields.ts';
import { LatePunish } from './match_rules.ts';

const match = {
  ...listedMatch,
  random_assign_seat_switch: int,
  show_realname_switch: int,
  over_graded: int,
  sign_count: int,
  signin_time: int,
  bind_device_status: int,
  rank: int, // the place that the user reached
};

/** A match in the user's log. */
export type HandRecordDataV2 = Model<typeof HandRecordDataV2>;
export const HandRecordDataV2 = record({ ...match, ...checked, per_round_ready_time: list(any) });

/** The same beside the deals that the user has collected. */
export type Conf = Model<typeof Conf>;
export const Conf = record({ ...match, late_punish: list(LatePunish), eliminate: list(any) });

export type MatchRecordCollectItemData = Model<typeof MatchRecordCollectItemData>;
export const MatchRecordCollectItemData = record({
  conf: Conf,
  hands: list(Hand),
});
