/*
 * Turns the state of a match into what a referee sees: a filtered list of tables, counts of those
 * that need help, and the deals of one table. The seatings of a round say who sat where, its
 * recorded deals say what was played, and the tables of the course say what is happening now. The
 * last of these belong to the latest round, so an earlier round is told from its seatings and
 * deals alone. In a team of four, two tables whose ids lie 5000 apart are joined into one account.
 * Nothing here changes the course.
 */
import { DirectionType, RoomStatus, TableState } from '../../../src/common/enums.ts';
import type { MatchLiveTableData, MatchTableGameData, TableGame } from '../../../src/models/live_tables.ts';
import type { World } from '../areas/index.ts';
import { callsReferee, isDisputed, isOverdue, secondsSinceScore } from '../game/calls.ts';
import { type Table, uidsAt } from '../game/table.ts';
import type { Sendable } from '../world/area.ts';
import {
  type Course,
  type PlayedDeal,
  partnersAt,
  type Round,
  type Seating,
  teamOf,
  winnersOf,
} from '../world/course.ts';
import { isTeamOfFour, type Match } from '../world/matches.ts';
import { page } from '../world/paging.ts';
import { ratesOf, sidRealOf, toRoom } from './scores.ts';
import { playerIn, seatIn } from './team_record.ts';

/** Which tables a referee asks for; null asks for any. The first round is 0, and without one it is the latest. */
type Wanted = {
  roundid: number | null;
  /**
   * Null or 0 asks for both rooms.
   */
  tab_filter: number | null;
  /**
   * In this flag and the next two, false asks for no more than null does: it does not leave out
   * the tables that need help.
   */
  is_referee: boolean | null;
  is_timeout: boolean | null;
  is_objected: boolean | null;
  /**
   * An empty list lets no table through, unlike null.
   */
  tableid_list: number[] | null;
  /**
   * Counts only together with a page size, and is 1 if absent.
   */
  page_no: number | null;
  page_size: number | null;
};

/**
 * The records follow the order of the seatings. A round that does not exist has no seatings and
 * gives an empty list.
 */
export function liveTables(
  world: World,
  match: Match,
  course: Course,
  { roundid, tab_filter, is_referee, is_timeout, is_objected, tableid_list, page_no, page_size }: Wanted,
): Sendable<MatchLiveTableData>[] {
  const latest = course.rounds.length - 1;
  // Round 0 is a real choice, so only null falls back to the latest. Before the first round this
  // is -1, which finds no seatings.
  const number = roundid ?? latest;
  // Left empty for an earlier round, because a table of today may have the same id as one that was
  // played at then.
  const tables = new Map(number === latest ? course.tables.map((table) => [table.id, table]) : []);
  // A condition that is asked for fails without a live table, so in an earlier round these three
  // filters find nothing.
  const needs = (isNeeded: boolean | null, table: Table | undefined, test: (table: Table) => boolean) =>
    !isNeeded || Boolean(table && test(table));
  const seats = (course.rounds[number]?.seats ?? []).filter(({ table: id }) => {
    const table = tables.get(id);
    return (
      (!tab_filter || DirectionType.isOpenRoom(id) === (tab_filter === RoomStatus.open)) &&
      (!tableid_list || tableid_list.includes(id)) &&
      needs(is_referee, table, callsReferee) &&
      needs(is_timeout, table, (one) => isOverdue(world, match, one)) &&
      needs(is_objected, table, isDisputed)
    );
  });
  // Paging comes after filtering, so pages are full of matching tables. Without a page size all of
  // them are shown.
  const shown = page_size ? page(seats, { page: page_no ?? 1, pageSize: page_size }) : seats;
  return shown.map((seating) => tableRecord(world, match, course, number, seating, tables.get(seating.table)));
}

/** How many tables need a referee, and why. */
export const tableCounts = (world: World, match: Match, { tables }: Course) => ({
  referee_count: tables.filter(callsReferee).length,
  timeout_count: tables.filter((table) => isOverdue(world, match, table)).length,
  objected_count: tables.filter(isDisputed).length,
});

/** A table as it stands, or as it was left in a round before. */
function tableRecord(
  world: World,
  match: Match,
  course: Course,
  number: number,
  seating: Seating,
  table?: Table,
): Sendable<MatchLiveTableData> {
  const round = course.rounds[number];
  const deals = round.deals.filter((deal) => deal.table === seating.table);
  // A uid of 0 marks an empty place.
  const hasBye = seating.uids.includes(0);
  /** The player at a place of the table, with the partner. The other pair of a team of four sits in the other room. */
  const side = (place: number) => {
    const uid = seating.uids[place];
    if (!uid) return undefined;
    const team = teamOf(course, uid)!;
    const partners = partnersAt(seating.uids, place);
    // Team mates in the other room sit at another table, which is why their seats are looked up in
    // all seatings of the round, while the level-ups are counted for the pair at this table.
    const members = isTeamOfFour(match) ? team.uids : partners;
    return {
      teamid: team.id,
      team_name: team.name || null, // single players have none
      groups: members.map((member) => ({ ...player(world, match, member), sid_real: seatIn(round.seats, member) })),
      lvups: toRoom(partners, seating, deals).lvups,
      sid_real: sidRealOf(seating, uid),
    };
  };
  // Places 0 and 1 are neighbours and so belong to opposing pairs. A side is undefined if its
  // place is empty.
  const [team, vs_team] = [side(0), side(1)];
  // The result is seen from the first team: level-ups of 5 against 3 give 1, 3 against 5 give -1,
  // and 3 against 3 give 0, which becomes 2 for a draw. An unfinished table or a bye stays at 0,
  // and the bye is tested first because one side may be undefined then.
  return {
    tableid: seating.table,
    round: number + 1,
    hand: table?.game ?? deals.length,
    is_stop: Boolean(table?.paused),
    is_call: Boolean(table && (callsReferee(table) || isDisputed(table))),
    is_finish: seating.isOver,
    timeout_diff: table && secondsSinceScore(world, table),
    state: hasBye ? TableState.waiting : stateOf(table),
    team,
    vs_team,
    result: seating.isOver && !hasBye ? Math.sign(team!.lvups - vs_team!.lvups) || 2 : 0,
  };
}

/**
 * Finished goes before paused, and paused before the phase. Without a live table the round is
 * past, which counts as finished.
 */
const stateOf = (table?: Table): number =>
  !table || table.phase === TableState.finished ? TableState.finished : table.paused ? TableState.paused : table.phase;

/**
 * The uid comes last so that the string wins over whatever the spread brings along.
 */
const player = (world: World, match: Match, uid: number) => ({ ...playerIn(world, match, uid), uid: String(uid) });

/** Every deal of a table in a round, the first of which is 0; of a team of four in both rooms. */
export function tableGames(
  world: World,
  match: Match,
  course: Course,
  tableId: number,
  number: number,
): Sendable<MatchTableGameData> {
  const round: Round | undefined = course.rounds[number];
  const seating = round?.seats.find(({ table }) => table === tableId);
  if (!seating) return { groups: [], data: [] };
  // Either room may be asked for: the id is first brought back to that of the open room, from
  // which the other follows.
  const openId = DirectionType.getSeatNum(tableId);
  const isLatest = number === course.rounds.length - 1;
  // Worked out from all deals of the round, and looked up later by the deal object itself, so the
  // deals must be passed on uncopied.
  const rates = ratesOf(round.deals);
  // A disputed deal is not recorded in the round yet. It is added behind the recorded ones, and
  // only for the latest round, to which the live tables belong.
  const dealsAt = (id: number) => [
    ...round.deals.filter(({ table }) => table === id),
    ...(isLatest ? course.tables.filter((table) => table.id === id && isDisputed(table)).map(disputedDeal) : []),
  ];
  const open = dealsAt(openId);
  const close = isTeamOfFour(match) ? dealsAt(openId + 5000) : [];
  // The longer list sets the number of records. With three deals in the open room and two in the
  // other, the third record has only its open half.
  return {
    groups: seating.uids.filter(Boolean).map((uid) => ({
      ...player(world, match, uid),
      sid_real: sidRealOf(seating, uid),
      current_round: number + 1,
    })),
    data: (open.length > close.length ? open : close).map((_, i) => gameRecord(course, rates, open[i], close[i])),
  };
}

type DisputedDeal = Pick<PlayedDeal, 'table' | 'game' | 'seats' | 'order' | 'rate'>;

/** What was entered and then disputed counts for nothing yet. */
export function disputedDeal({ id, game, seats, deal }: Table): DisputedDeal {
  // Seats count from 1 and the uids from index 0: with uids a, b, c, d, a finish of 2, 4, 1, 3
  // becomes b, d, a, c. The table must have a deal.
  const uids = uidsAt({ seats });
  const { finished, rate } = deal!;
  return { table: id, game, seats: uids, order: finished.map((sid) => uids[sid - 1]), rate };
}

/**
 * Levels, gain and end are optional, since a disputed deal has none of them.
 */
type Shown = DisputedDeal & Partial<PlayedDeal>;

/** One of the two rooms may be a deal ahead. */
function gameRecord(course: Course, rates: Map<unknown, number>, open?: Shown, close?: Shown): Sendable<TableGame> {
  // A disputed deal is not in the map and brings its own rate. Without an open deal there is no
  // rate, and the team data stays empty.
  const rate = rates.get(open) ?? open?.rate;
  // At least one of the two deals must be given. The first two seats are neighbours, so they name
  // both teams.
  const [east, south] = (open ?? close)!.seats.map((uid) => teamOf(course, uid)!.id);
  // A room without this deal adds no fields at all. The two rates add up to 1: 0.75 for one team
  // leaves 0.25 for the other.
  return {
    ...(open && {
      finished_uid_open: open.order.map(String),
      win_uid_open: winnersOf(open).map(String),
      seats_uid_open: open.seats.map(String),
      table_id_open: open.table,
      magic_open: open.levels?.[0],
      winner_lvup_open: open.gain,
      end_time: open.end ? new Date(open.end).toISOString() : undefined,
    }),
    ...(close && {
      finished_uid_close: close.order.map(String),
      win_uid_close: winnersOf(close).map(String),
      seats_uid_close: close.seats.map(String),
      table_id_close: close.table,
      magic_close: close.levels?.[0],
    }),
    team_data:
      rate === undefined
        ? []
        : [
            { teamid: east, match_point_rate: rate },
            { teamid: south, match_point_rate: 1 - rate },
          ],
  };
}
