import { any, convert, list, type Model, record, text } from './fields.ts';
import { basics, listedMatch, live, looks, rules, standing, terms } from './match_fields.ts';
import { Reward } from './match_rules.ts';

/** A match under a zone of the user, as the lists of zones, venues and training matches show it. */
export type UnionListMatch = Model<typeof UnionListMatch>;
export const UnionListMatch = record({
  ...basics,
  ...standing,
  ...terms,
  ...looks,
  ...rules,
  ...live,
  join_password: text,
  qualification: any,
});

/** A match of the training area. */
export type TrainingMatchData = Model<typeof TrainingMatchData>;
export const TrainingMatchData = record({
  ...listedMatch,
  per_round_ready_time: list(any),
  eliminate: list(any),
});

/** A match under a venue. */
export type CommunityListMatch = Model<typeof CommunityListMatch>;
export const CommunityListMatch = record({
  ...listedMatch,
  reward: list(Reward),
  eliminate: list(any),
  referee_list: list(any),
});

/** For the one match card that all three lists have. */
export const getMatchFromOtherMatch = (match: TrainingMatchData | CommunityListMatch): UnionListMatch =>
  convert(UnionListMatch, match);
