import { DirectionType } from '../common/enums.ts';
import { int, list, type Model, real, record, text } from './fields.ts';

/** A player of a team. */
export type Group = Model<typeof Group>;
export const Group = record({
  uid: text,
  name: text,
  icon: text,
  sid_real: int, // seat code, for `DirectionType`
  old_sid_real: int,
});

const Game = record({
  lvup_open: int,
  finished_uid_open: list(text),
  match_point: real,
  match_point_rate: real,
});

/** A round in one of the two rooms. */
const RoundClose = record({
  tableid: int,
  lvups: int,
  passed_magic_card: int,
  magic_card: int,
  state: int,
  current_magic_card: int,
});

export type Round = Model<typeof Round>;
export const Round = record({
  open: RoundClose,
  close: RoundClose,
  vs_teamid: int,
  side: int,
  games: list(Game),
  field_points: real,
  avg_points: real,
  lvups: int, // levels that the team rose
  rank: int,
  start_time: text,
  sid_real: int,
});

export type TeamData = Model<typeof TeamData>;
export const TeamData = record({
  matchid: int,
  teamid: int,
  team_leader: text,
  status: int,
  groups: list(Group), // of a team of four, the first two play in the open room
  total_field_points: real,
  avg_points: real,
  total_draws: int,
  total_lvups: int,
  rank: int,
  rounds: list(Round), // the last one is being played, or was the last
  played_game_num_open: int,
  team_name: text,
});

const Detail = record({
  state: int, // 2 eliminated, 3 ranked and playing on
  rank: int,
});

const MatchScoreboardDataClose = record({ round_status: int });

/** A match as it stands for the signed-in user, asked for every few seconds. */
export type MatchScoreboardData = Model<typeof MatchScoreboardData>;
export const MatchScoreboardData = record({
  match_status: int, // below 4 not started, 4 running, 5 paused, 6 finished
  entry_count: int,
  max_entry_limit: int, // 0 is no limit
  entry_start_leftime: int, // seconds left when the server answered, like all that ends so
  start_lefttime: int,
  entry_lefttime: int,
  sign_lefttime: int,
  sign_start_lefttime: int,
  signup_status: int, // as in `MatchLiveListItemData`
  current_round: int,
  current_game: int,
  unfinished_table_num: int,
  break_lefttime: int,
  detail: Detail,
  open: MatchScoreboardDataClose,
  close: MatchScoreboardDataClose,
  team_data: TeamData,
  vs_team_data: TeamData, // without `teamid`, the team has no opponent in this round
  round_lefttime: int,
  round_status: int, // 1 and 6 waiting for the next round, 2 running, 3 waiting for tables, 4 paused, 5 rest
});

/** A player where the score board or a table card shows one. */
export type PlayerInfo = {
  uid: string | null;
  icon: string | null;
  name: string;
  /** The whole seat code. Side and number are the same in both rooms. */
  sidReal: number | null;
  side: DirectionType;
  seatNum: number;
};

export const toPlayerInfo = ({ uid, icon, name, sid_real }: Group): PlayerInfo => ({
  uid,
  icon,
  name: name ?? '',
  sidReal: sid_real,
  side: DirectionType.getSeatSide(sid_real),
  seatNum: DirectionType.getSeatNum(sid_real),
});
