import { int, list, type Model, real, record, text } from './fields.ts';

export type RankedPlayer = Model<typeof RankedPlayer>;
export const RankedPlayer = record({
  uid: int,
  name: text,
  icon: text,
});

/** A team in the ranking of a match. */
export type MatchRankData = Model<typeof MatchRankData>;
export const MatchRankData = record({
  rank: int,
  teamid: int,
  groups: list(RankedPlayer), // of a team of four, the first two play in the open room
  total_field_points: real,
  avg_points: real, // a share: 0.5 is 50%
  total_wins: int,
  total_draws: int,
  total_lvups: int,
  total_vs_score: real,
  total_diff_score: real,
  total_score: real,
  state: int, // 2 eliminated, 4 gave up
});

/** The same in the user's records of a match that is over. */
export type MatchLogRankData = MatchRankData;
export const MatchLogRankData = MatchRankData;

/** What the places of a match have earned. */
export type MatchUserRankData = Model<typeof MatchUserRankData>;
export const MatchUserRankData = record({
  rank: int,
  points: int,
  teamid: int,
  groups: list(RankedPlayer),
});

const Open = record({
  tableid: int,
  result: int,
  magic_card: int,
  state: int,
  current_magic_card: int,
});

const RefereeRound = record({
  open: Open,
  vs_teamid: int,
  side: int,
  field_points: real,
  avg_points: real,
  result: int,
  lvups: int,
  rank: int,
  start_time: text,
  sid_real: int,
  score: real,
  diff_score: real,
  round_rank: int, // by the figures of this round alone
  new_vs_score: real,
});

/** A team as the referees rank it, with the round that they asked for. */
export type RefereeMatchRankData = Model<typeof RefereeMatchRankData>;
export const RefereeMatchRankData = record({
  matchid: int,
  teamid: int,
  team_leader: text,
  status: int,
  groups: list(record({ uid: text, name: text, icon: text })),
  total_field_points: real,
  avg_points: real,
  total_draws: int,
  total_lvups: int,
  total_vs_score: real,
  rank: int,
  played_game_num_open: int,
  team_name: text,
  state: int,
  total_score: real,
  total_diff_score: real,
  total_wins: int,
  round: RefereeRound,
});

/** A player in the ranking of the whole platform. */
export type RankData = Model<typeof RankData>;
export const RankData = record({
  uid: int,
  name: text,
  icon: text,
  score: int,
  rank: int, // 0: not ranked yet
});
