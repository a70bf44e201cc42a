import { GameType, TableState } from '../common/enums.ts';
import { flag, int, list, type Model, real, record, text } from './fields.ts';
import { Group } from './scoreboard.ts';

const Team = record({
  teamid: int,
  team_name: text,
  groups: list(Group), // of a team of four, the last two play in the closed room
  lvups: int,
  sid_real: int,
});

/** A table of a round, as the referees see it. */
export type MatchLiveTableData = Model<typeof MatchLiveTableData>;
export const MatchLiveTableData = record({
  tableid: int, // from 5001 on in the closed room; people see `DirectionType.getSeatNum`
  round: int, // from 1, like the deal
  hand: int,
  is_stop: flag,
  is_call: flag, // somebody calls the referee or, in state 12, disputes a score
  is_finish: flag,
  timeout_diff: int, // seconds since the table's last score
  state: int, // 8 paused, 9 finished, 7 too where all tables play the same cards
  team: Team,
  result: int, // 0 until the table has one
  vs_team: Team, // without one of the two, the other has a bye
});

/** Somebody has called from there, and nobody has come yet. */
export const callsReferee = ({ is_call, state }: MatchLiveTableData) => is_call && state !== TableState.disputed;

/** Whether its round is over there. Where all tables play the same cards, one of so few deals is over with the last one. */
export const hasEnded = ({ state, result }: MatchLiveTableData, gameType: number | null) =>
  state === null ||
  state === TableState.finished ||
  (state === TableState.settled && GameType.isDuplicate(gameType)) ||
  Boolean(result);

/** How many tables need a referee. */
export type MatchLiveTableCountData = Model<typeof MatchLiveTableCountData>;
export const MatchLiveTableCountData = record({
  referee_count: int,
  timeout_count: int,
  objected_count: int,
});

export type TablePlayer = Model<typeof TablePlayer>;
export const TablePlayer = record({
  uid: text,
  name: text,
  icon: text,
  sid_real: int,
  current_round: int,
});

/** A deal that was played at a table, in both rooms where there are two. */
export type TableGame = Model<typeof TableGame>;
export const TableGame = record({
  lvup_close: int,
  finished_uid_open: list(text), // in the order in which they went out
  finished_uid_close: list(text),
  sid_real: int,
  win_uid_open: list(text),
  win_uid_close: list(text),
  seats_uid_open: list(text), // from East to North
  seats_uid_close: list(text),
  table_id_open: int,
  table_id_close: int,
  magic_open: int,
  magic_close: int,
  table_state_open: int,
  table_state_close: int,
  team_data: list(record({ teamid: int, match_point_rate: real })), // a share: 0.5 is 50%
  teamid_open: list(int),
  end_time: text,
  winner_lvup_open: int,
  lvup_open: int,
});

export type MatchTableGameData = Model<typeof MatchTableGameData>;
export const MatchTableGameData = record({
  groups: list(TablePlayer),
  data: list(TableGame),
});

/** Who sits at a table, the first team before the other. Where there are no teams, the id is 0. */
export type CombinedGroupMember = { teamId: number; uid: string };
