/*
 * Finds matches that have been played and shapes them into the records that the log shows. The
 * lookups share one list, joined from past matches, earlier ones and the running courses, from
 * which matches without a finished deal are dropped. A match picked there goes on to the functions
 * that describe its entry, a team's rounds or a single deal. What concerns a team's place and
 * rounds comes from the ranking, so that it is computed in one place. Seats count from 1, while
 * the arrays that hold them count from 0.
 */
import type { Game, MatchHandRecordsV2Data } from '../../../src/models/hands.ts';
import { FinishType } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import type { DealRecord } from '../game/deal.ts';
import { seatCode, seatNumbers } from '../game/table.ts';
import type { Sendable } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { entriesOf, type PlayedDeal, type PlayedMatch, teamOf, winnersOf } from '../world/course.ts';
import { findMatch, realNameIn } from '../world/matches.ts';
import { playerOf } from '../world/people.ts';
import { pastOf } from './past.ts';
import { listRounds, type PlayedRound, rank } from './ranking.ts';

/**
 * In seconds, like `startOf`: 30 * 86,400 = 2,592,000. `logOf` divides the clock by 1000 before it
 * subtracts this.
 */
const thirtyDays = 30 * 86_400;

/** Every match of which a deal was played to its end, the latest first. */
const playedMatches = (world: World): PlayedMatch[] =>
  [
    ...pastOf(world),
    ...world.game.earlier,
    ...Object.values(world.game.courses).map((course) => ({ ...course, match: findMatch(world, course.matchId)! })),
  ]
    .filter((played) => dealsOf(played).length)
    .sort((a, b) => startOf(b) - startOf(a));

/**
 * Empty when no deal was finished. `playedMatches` filters by that before it sorts, because
 * `startOf` reads the first round and would throw on a match without rounds.
 */
const dealsOf = ({ rounds }: PlayedMatch) => rounds.flatMap(({ deals }) => deals);

/** In seconds. A match can be held again: with its number, this tells which one is meant. */
export const startOf = ({ rounds }: PlayedMatch) => Math.trunc(rounds[0].start / 1000);

/** The matches in which somebody has played lately. */
export const logOf = (world: World, uid: number): PlayedMatch[] =>
  playedMatches(world).filter(
    (played) =>
      startOf(played) > now(world) / 1000 - thirtyDays && dealsOf(played).some(({ seats }) => seats.includes(uid)),
  );

/**
 * `start` has to be cut to whole seconds as `startOf` does it: 1,800,000,000,999 ms is found as
 * 1,800,000,000.
 */
export const findPlayed = (world: World, id: number, start: number): PlayedMatch | undefined =>
  playedMatches(world).find((played) => played.match.id === id && startOf(played) === start);

/** These deals, by the matches in which they were played. */
export const findDeals = (world: World, ids: readonly number[]) =>
  playedMatches(world).flatMap((played) => {
    // The round comes from its position, counted from 1. Results follow the order of play and not
    // that of `ids`; an unknown id adds nothing, and one given twice adds its deal once.
    const deals = played.rounds.flatMap(({ deals }, i) =>
      deals.filter(({ id }) => ids.includes(id)).map((deal) => ({ deal, round: i + 1 })),
    );
    // `flatMap` dissolves the empty array, so a match with none of these deals leaves no entry.
    return deals.length ? { played, deals } : [];
  });

/** A match as its player finds it in the log. */
export const logEntry = (played: PlayedMatch, uid: number) => ({
  ...played.match,
  join_password: undefined,
  start_time: startOf(played),
  entry_count: entriesOf(played).length,
  rank: rank(played.match, played).find(({ team }) => team.uids.includes(uid))?.rank,
});

/** The rounds of a team, with its deals in all rooms. Without any it had a bye. */
export function roundRecords(
  world: World,
  played: PlayedMatch,
  teamId: number,
  collected: readonly number[],
): Sendable<MatchHandRecordsV2Data>[] {
  const own = rank(played.match, played).find(({ team }) => team.id === teamId);
  if (!own) return [];
  // The deals of both rooms run on in one list. Each takes the number of its round along, by which
  // `dealRecord` tells whether the match ended with it.
  const toRecord = (round: PlayedRound) => ({
    field_points: round.fieldPoints,
    avg_points: round.avgPoints,
    result: round.result,
    lvups: round.lvups,
    diff_score: round.diffScore,
    score: round.score,
    vs_score: round.vsScore,
    games: round.rooms.flatMap(({ deals }) =>
      deals.map(({ deal }) => dealRecord(world, played, { deal, round: round.number }, collected)),
    ),
  });
  return listRounds<Sendable<MatchHandRecordsV2Data>>(own, toRecord, {});
}

/** Everything about a deal: who sat where with which cards, what they played, and how it ended. */
export function dealRecord(
  world: World,
  played: PlayedMatch,
  { deal, round }: { deal: PlayedDeal; round: number },
  collected: readonly number[],
): Sendable<Game> {
  const { match, teams } = played;
  const { record, seats, gain } = deal;
  const winners = winnersOf(deal);
  const [magic_card, magic_card_13, magic_card_24] = deal.levels;
  // Without a `record` the cards, the first seat and the plays stay undefined, but the result is
  // still complete. `pos` is the seat that made the first play, and `played_game_num` leaves out
  // the deal itself: 2 for the third.
  return {
    table_info: {
      tid: deal.table,
      matchid: match.id,
      match_name: match.title,
      match_type: match.match_type,
      match_start_time: String(startOf(played)),
      magic_card,
      magic_card_13,
      magic_card_24,
      pos: record?.plays[0]?.[0],
      played_game_num: deal.game - 1,
      games: deal.game,
      round,
      total_round_num: match.total_round,
      games_per_round: match.per_round_count,
      per_round_time: match.per_round_time,
      out_card_time: match.out_card_time,
      time_bank: match.time_bank,
      seatInfos: seatNumbers.map((sid) => ({
        sid,
        sid_real: seatCode(sid, deal.table),
        player: playerRecord(world, played, seats[sid - 1]),
        cards: record?.hands[sid - 1],
        cardsnum: record?.hands[sid - 1]?.length,
      })),
    },
    records: record && playRecords(record, seats),
    result: {
      uids: deal.order.map(String),
      winuids: winners.map(String),
      winscore: gain,
      userdata: seats.map((uid) => {
        const hasWon = winners.includes(uid);
        // One `gain` serves both sides: with 3, the winners get "3" and three levels, the others
        // "-3" and none.
        const points = String(hasWon ? gain : -gain);
        // Whoever has a seat must belong to a team of the match, otherwise this throws.
        const { id: teamid, name: team_name } = teamOf({ teams }, uid)!;
        return { uid: String(uid), point: points, round_point: points, teamid, team_name, lvups: hasWon ? gain : 0 };
      }),
      tableid: deal.table,
      finish_type: deal.endsRound && round >= match.total_round ? FinishType.match : 0,
      finish_id: deal.endsRound,
    },
    detail: { id: deal.id, is_collect: collected.includes(deal.id) },
  };
}

function playerRecord(world: World, { match, teams }: PlayedMatch, uid: number) {
  const name = realNameIn(world, match, uid) || undefined;
  // The order matters: what follows the spread replaces the fields of `playerOf`, so `uid` is a
  // string and `name` is the one found for this match, or undefined if that is empty.
  return { ...playerOf(world, uid), uid: String(uid), name, teamId: String(teamOf({ teams }, uid)!.id) };
}

/** Only the play with which somebody goes out tells a place. */
function playRecords({ hands, plays }: DealRecord, seats: number[]): Sendable<Game>['records'] {
  // A new array of counts, so that the recorded hands keep their cards.
  const left = hands.map(({ length }) => length);
  return plays.map(([sid, cardstype, cards]) => {
    // A running count, right only as long as the plays are taken in their order. A play without
    // cards leaves it as it is.
    left[sid - 1] -= cards.length;
    const leftcardsnum = left[sid - 1];
    // Spreading 0 or false adds no field, so `cards` and `finish_num` appear only where they
    // apply. The place is the number of empty hands including this one: if 0, 5, 3 and 8 cards are
    // left and the third seat plays its 3, it comes second.
    return {
      sid,
      cardstype,
      leftcardsnum,
      uid: String(seats[sid - 1]),
      cardsnum: cards.length,
      ...(cards.length && { cards }),
      ...(!leftcardsnum && { finish_num: left.filter((count) => !count).length }),
    };
  });
}
