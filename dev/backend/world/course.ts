// Begin here. A match is a set of rules (`matches.ts`) and a `Course`: what has happened in it so far. All rooms of the back
// end stand on this one and import only what comes after them: `areas`, `circles`, `match`, `game`, `world`.
//
// `game` plays one table: `turns` and `tribute_steps` lead through a deal, or `real_cards` takes its result. What happens
//   there is written into the course, and `snapshot` shows it to phones.
// `match` leads from deal to deal and from round to round, and works out from the course what phones ask for:
//   Before the first round: `opening` makes the course when somebody first asks for the match, and people come through
//     `signup` and `door`, or sit down in the `waiting_room` of a single table. `hours`, in this room, says what comes when.
//   From round to round: `seating` draws who sits where, and `rounds` begins and ends each round. Meanwhile come
//     `refereeing`, `departures` and `elimination`. `steps` runs all that is due, unless there is a `pause`.
//   What follows from the deals: `scores` of a round, the `ranking` of the match, then `prizes` and `points`.
//   What phones get to see: `notices` at the card table, `status`, `scoreboard` and `lists` on the pages of a match, `floor`
//     for its referees, `records` and `results` afterwards.
//   Where matches come from: `seeds`, `past` and `history` when a world begins, and `publishing` when a user makes one.
// `circles` lets people into venues and zones, and `areas` answers the phones, at the card table in its `game.ts`.

import { PlayerMatchType } from '../../../src/common/enums.ts';
import type { MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import type { DealRecord } from '../game/deal.ts';
import type { Table } from '../game/table.ts';
import type { CourseStep } from '../match/steps.ts';
import { now } from './basics.ts';
import type { Next } from './later.ts';
import type { Match } from './matches.ts';

/**
 * How a match goes, from its first player to its ranking. Only what has happened is kept: every figure is worked out
 * from the deals, so that no two of them can contradict each other.
 */
export type Course = Clock & {
  serverId: number;
  matchId: number;
  /** A `MatchState`, and since when and until when it lasts, if that is known. */
  state: (typeof MatchState)[keyof typeof MatchState];
  since: number;
  until: number;
  teams: Team[];
  rounds: Round[];
  /** The match ends with the round that is being played, whatever its rules say. */
  endsEarly: boolean;
  /** Who sits where in the next round, once that is drawn. */
  coming?: Seating[];
  /** Numbers of teams that are to have a bye in it. */
  resting: number[];
  /** The tables of the latest round. */
  tables: Table[];
  /** Everything that is drawn by lot follows from it. */
  seed: number;
  next: Next<CourseStep>[];
  /** The table that was chosen for people without a seat. */
  shownTable?: number;
  /** The code with which it refuses whoever wants to join, for trying that out. */
  refusal: number | null;
};

/**
 * The time of a match or of one of its tables: how far it is behind the world's, and where it stands still until the
 * players have taken up their cards again.
 */
export type Clock = { delay: number; paused?: { at: number; until?: number } };

/** One player, two partners, or four players of whom the first two sit in the open room. */
export type Team = {
  id: number;
  name: string;
  uids: number[];
  /** The cards that its captain has paid. */
  fee?: { id: number; num: number };
  /** What its members show at the door. */
  ticket?: string;
  /** What the staff have noted. False: they took it back. */
  hasSignedIn?: boolean;
  /** It was sent away, as somebody is missing. */
  isWithdrawn?: boolean;
  /** Why it plays no more, a `TeamState`, and since which round. */
  out?: { state: number; round: number };
};

export type Round = {
  start: number;
  seats: Seating[];
  deals: PlayedDeal[];
  /** Who has heard its result, where that is told only once. */
  told?: number[];
};

/** Who sits at a table, from East to North. Nobody sits at an empty place (0), and its neighbours have a bye. */
export type Seating = {
  table: number;
  uids: number[];
  isOver: boolean;
  /** What a referee has corrected: the levels that East and West, and South and North, have risen. */
  lvups?: (number | null)[];
};

export type PlayedDeal = {
  /** Players who collect a deal name it by this. */
  id: number;
  table: number;
  game: number;
  /** From East to North. */
  seats: number[];
  /** In the order in which they went out. */
  order: number[];
  /** How many levels or points the winners gained. */
  gain: number;
  /** The level card of the deal, of East and West, and of South and North. */
  levels: number[];
  end: number;
  /** The share of East and West, where a referee has corrected it. */
  rate?: number;
  /** Why the round ended with this deal, as `RoundEnd` names it; 0 if it went on. */
  endsRound: number;
  /** Nobody writes down what is played with real cards. */
  record?: DealRecord;
};

/** A match as far as it was played, for the records. */
export type PlayedMatch = Pick<Course, 'teams' | 'rounds'> & { match: Match };

export const courseOf = (world: World, { matchId }: { matchId: number }): Course => world.game.courses[matchId];

/** In milliseconds. */
export const timeAt = (world: World, { paused, delay }: Clock): number => paused?.at ?? now(world) - delay;

/** The same in whole seconds, as the hours of a match are given. */
export const secondsAt = (world: World, clock: Clock) => Math.floor(timeAt(world, clock) / 1000);

export const isLastRound = ({ total_round }: Match, { rounds, endsEarly }: Course) =>
  endsEarly || rounds.length >= total_round;

/** What a table has played last in the latest round. */
export const lastDealAt = ({ rounds }: Course, tableId?: number): PlayedDeal | undefined =>
  rounds.at(-1)?.deals.findLast(({ table }) => table === tableId);

/** The teams that take part: all but those that were sent away before they had played. */
export const entriesOf = ({ teams, rounds }: Pick<Course, 'teams' | 'rounds'>): Team[] =>
  teams.filter(({ isWithdrawn, uids }) => !isWithdrawn || hasPlayed({ rounds }, uids[0]));

export const hasPlayed = ({ rounds }: Pick<Course, 'rounds'>, uid: number) =>
  rounds.some(({ seats }) => seats.some(({ uids }) => uids.includes(uid)));

export const teamOf = ({ teams }: Pick<Course, 'teams'>, uid: number) => teams.find(({ uids }) => uids.includes(uid));

/** Whoever sits at one place of a table and opposite it, East or South first. */
export const partnersAt = (seats: number[], place: number): number[] =>
  [seats[place % 2], seats[(place % 2) + 2]].filter(Boolean);

/** Who wins and loses together at a single table: two who stay partners, or everybody alone. */
export const togetherAt = ({ player_match_type }: Match, seats: number[]): number[][] =>
  player_match_type === PlayerMatchType.fixedTeammates
    ? [partnersAt(seats, 0), partnersAt(seats, 1)].filter(({ length }) => length)
    : seats.filter(Boolean).map((uid) => [uid]);

/** The partners who won: the first one out, and who sits opposite. */
export function winnersOf({ seats, order }: Pick<PlayedDeal, 'seats' | 'order'>): number[] {
  const first = seats.indexOf(order[0]);
  return [seats[first], seats[(first + 2) % 4]];
}
