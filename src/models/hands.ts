import { type Field, flag, int, list, type Model, real, record, text } from './fields.ts';

/**
 * Deals that were played, card by card. What is 64 bits long at the table is text here: ids of players, points, times.
 * A deal comes in three records, which hold the same keys in another order.
 */

/** A play, or without `cards` a pass. */
export type Record = Model<typeof Record>;
export const Record = record({
  cards: list(int),
  cardsnum: int,
  uid: text,
  sid: int,
  cardstype: int, // as the protocol numbers the types
  leftcardsnum: int, // still in the hand
  finish_num: int, // the place, 1 to 4; only on the play with which somebody goes out
});

export type Player = Model<typeof Player>;
export const Player = record({
  uid: text,
  name: text, // the verified one
  country: int,
  gender: int,
  nick: text,
  icon: text,
  teamId: text,
});

const seat = {
  sid: int, // from East (1) to North
  player: Player,
  cards: list(int), // as they were dealt
  cardsnum: int,
};

export type SeatInfo = Model<typeof SeatInfo>;
export const SeatInfo = record({
  ...seat,
  sid_real: int, // seat code, for `DirectionType`
  has_ready: flag,
});

const table = {
  tid: int,
  matchid: int,
  match_start_time: text,
  game_start_time: text,
  magic_card: int, // the level card of the deal
  magic_card_13: int,
  magic_card_24: int,
  last_pos: int,
  pos: int,
  played_game_num: int,
  games: int, // the number of the deal in its round
  round: int,
  seatInfos: list(SeatInfo),
  total_round_num: int,
  games_per_round: int,
  per_round_time: int,
  match_type: int,
  unfinished_table_num: int,
  out_card_time: int,
  time_bank: int,
  match_name: text,
  match_state: int,
  match_state_time: text,
  match_state_time_end: text,
  current_time: text,
};

const userdatum = {
  uid: text,
  round_point: text,
  point: text,
  teamid: int,
  team_name: text,
  nick_name: text,
  passed_magic: int,
  current_maigc: int,
  lvups: int, // levels that the player's team rose
  round_lvups: int,
};

const hand = <T, U>(tableInfo: Field<T>, userdata: Field<U>) =>
  record({
    table_info: tableInfo, // as it stood when the deal began
    records: list(Record),
    result: record({
      uids: list(text), // in the order in which they went out
      winscore: int,
      winuids: list(text),
      userdata: list(userdata),
      gameState: int,
      tableid: int,
      unfinished_table_num: int,
      finish_type: int,
      finish_id: int,
    }),
    detail: record({
      id: int, // by which it is collected
      is_collect: flag,
    }),
  });

const { played_game_num, ...tableOfRound } = table;
const { point, ...userdatumOfRound } = userdatum;

/** A deal as all pages and the replay know it. */
export type Game = Model<typeof Game>;
export const Game = hand(record({ ...tableOfRound, played_game_num }), record({ ...userdatumOfRound, point }));

export type TableInfo = NonNullable<Game['table_info']>;

const { out_card_time, time_bank, ...tableOfCollection } = table;

/** A deal that the user has collected. */
export type Hand = Model<typeof Hand>;
export const Hand = hand(record({ ...tableOfCollection, out_card_time, time_bank }), record(userdatum));

/** A round of a team. */
export type MatchHandRecordsV2Data = Model<typeof MatchHandRecordsV2Data>;
export const MatchHandRecordsV2Data = record({
  field_points: real,
  avg_points: real, // a share: 0.5 is 50%
  result: int, // 1 won, -1 lost, 2 drawn
  lvups: int,
  diff_score: real,
  score: real,
  vs_score: real,
  games: list(Game), // none: the team had a bye
});

/** A deal without its result, as the oldest records have it. */
export type HandRecordsItemData = Model<typeof HandRecordsItemData>;
export const HandRecordsItemData = record({
  table_info: record({
    ...table,
    seatInfos: list(record({ ...seat, player: record({ uid: text, nick: text, icon: text }) })),
  }),
  records: list(Record),
});
