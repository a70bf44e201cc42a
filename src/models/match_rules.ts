import { convert, int, list, type Model, record, text } from './fields.ts';

/** The card that an entry costs, and how many of them. */
export type Qualification = Model<typeof Qualification>;
export const Qualification = record({
  id: int,
  title: text,
  num: int,
});

/** The time to prepare after `round`, before the next one starts. */
export type PerRoundReadyTime = Model<typeof PerRoundReadyTime>;
export const PerRoundReadyTime = record({
  round: int,
  seconds: int,
});

export type RestRule = Model<typeof RestRule>;
export const RestRule = record({
  round: int,
  seconds: int,
  minute: int,
});

export type LatePunish = Model<typeof LatePunish>;
export const LatePunish = record({
  from: int,
  to: int,
  status: int,
});

/** After `round`, so many percent of the entrants are out. */
export type EliminateData = Model<typeof EliminateData>;
export const EliminateData = record({
  round: int,
  percent: int,
});

/** One prize. */
export type RewardData = Model<typeof RewardData>;
export const RewardData = record({
  type: int, // 1 typed in by the organiser, otherwise as in the organiser's wallet
  name: text,
  num: int,
  image: text,
  id: int, // of the wallet entry, -1 for a typed-in one
});

/** What the ranks from `rank_from` to `rank_to` win. */
export type Reward = Model<typeof Reward>;
export const Reward = record({
  rank_from: int,
  rank_to: int,
  memo: text,
  point_factor: int,
  reward_data: list(RewardData),
});

/** The same while it is being edited: changed in place, and sent in this order. */
export type MatchAwardData = Model<typeof MatchAwardData>;
export const MatchAwardData = record({
  rank_from: int,
  rank_to: int,
  point_factor: int,
  memo: text,
  reward_data: list(RewardData),
});

export const getMatchAwardDataFromReward = (reward: Reward): MatchAwardData => convert(MatchAwardData, reward);

/** A new tier for one rank, with one prize to fill in. */
export const emptyMatchAwardData = (rank: number): MatchAwardData => ({
  rank_from: rank,
  rank_to: rank,
  point_factor: 0,
  memo: '',
  reward_data: [customizedRewardData()],
});

export const customizedRewardData = (): RewardData => ({ type: 1, name: '', num: 1, image: '', id: -1 });
