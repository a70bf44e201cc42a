import { int, list, type Model, real, record, text } from './fields.ts';
import { Group } from './scoreboard.ts';

/** A round in one of the two rooms. */
const Close = record({
  tableid: int,
  result: int,
  lvups: int,
  state: int,
});

const Game = record({
  lvup_open: int,
  finished_uid_open: list(int),
  match_point: real,
  match_point_rate: real,
});

/** What a round has brought a team. */
export type Round = Model<typeof Round>;
export const Round = record({
  open: Close,
  close: Close,
  vs_teamid: int,
  side: int,
  lvups: int, // levels that the team rose
  diff_score: real,
  rank: int,
  sid_real: int, // seat code, for `DirectionType`
  score: real,
  teammate_teamid: int,
  round_rank: int,
  games: list(Game),
  field_points: real,
  avg_points: real,
  result: int, // 1 won, -1 lost, 2 drawn
  start_time: text,
});

const team = {
  matchid: int,
  teamid: int,
  team_leader: text,
  status: int,
  groups: list(Group), // of a team of four, the first two play in the open room
  total_lvups: int,
  total_diff_score: real,
  rank: int,
  played_game_num_open: int,
  team_name: text,
  state: int,
  total_score: real,
  round: Round,
  total_field_points: real,
  total_draws: int,
  total_vs_score: real,
};
const { total_score: _, ...vsTeam } = team;

export type Team = Model<typeof Team>;
export const Team = record(team);

export type VsTeam = Model<typeof VsTeam>;
export const VsTeam = record(vsTeam);

/** One round of a team, with its opponent in it. */
export type MatchRoundListItemData = Model<typeof MatchRoundListItemData>;
export const MatchRoundListItemData = record({
  team: Team,
  vs_team: VsTeam, // without `teamid`, the team had a bye
});
