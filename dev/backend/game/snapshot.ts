import { TableState } from '../../../src/common/enums.ts';
import type { Values } from '../../../src/net/codec.ts';
import {
  PBTexasSubCmdID as Id,
  PBFinalGame,
  PBLookerList,
  type PBSeatGuandan,
  PBTableInfoGuandan,
} from '../../../src/net/generated/messages.ts';
import { FinishType, MatchState } from '../../../src/table/model/table_messages.ts';
import type { World } from '../areas/index.ts';
import {
  type Course,
  courseOf,
  isLastRound,
  lastDealAt,
  type PlayedDeal,
  teamOf,
  timeAt,
  winnersOf,
} from '../world/course.ts';
import { has } from '../world/manners.ts';
import { findMatch, type Match, realNameIn } from '../world/matches.ts';
import { pauseOf } from '../world/pause.ts';
import { playerOf } from '../world/people.ts';
import type { Deal } from './deal.ts';
import { linesAt, tellAll } from './lines.ts';
import { partnerOf, type Seat, seatOf, type Table } from './table.ts';
import { resisters, tributeAfter } from './tribute.ts';

/** The whole table, as this player may see it. */
export function snapshot(world: World, table: Table, uid: number): PBTableInfoGuandan {
  const match = findMatch(world, table.matchId)!;
  const course = courseOf(world, table);
  const { pauseState, leftTime: pauseStateLeftTime } = pauseOf(world, table);
  const { deal, lastFinishUid, seats } = table;
  return new PBTableInfoGuandan({
    tid: table.id,
    state: table.phase === TableState.finished && has(world, 'settlesRounds') ? TableState.settled : table.phase,
    matchid: match.id,
    matchName: match.title,
    matchType: match.game_type,
    matchStartTime: match.start_time ?? 0,
    round: table.round,
    games: table.game,
    totalRoundNum: match.total_round,
    gamesPerRound: match.per_round_count,
    perRoundTime: match.per_round_time,
    magicCard: table.magicCard,
    magicCard13: table.magicCard13,
    magicCard24: table.magicCard24,
    outCardTime: match.out_card_time,
    timeBank: match.time_bank,
    unfinishedTableNum: unfinishedTables(course, table),
    pauseState,
    pauseStateLeftTime,
    ...stateInfo(world, course),
    seatInfos: (Object.values(seats) as Seat[]).map((seat) => seatRecord(world, table, seat, uid)),
    lastFinishUid,
    ...tributeInfo(world, table),
    ...(deal &&
      !isSettled(table) && {
        pos: deal.turn.sid,
        lastPos: trickOf(world, deal).lastPos,
        finishUid: deal.finished.map((sid) => seats[sid]!.player.uid),
      }),
  });
}

/** How a tribute stands: who resists it, or since when and how long the players are asked for a card. */
function tributeInfo(world: World, table: Table): Values<PBTableInfoGuandan> {
  const { deal, phase, seats } = table;
  if (phase === TableState.resisted) {
    const tribute = tributeAfter(findMatch(world, table.matchId)!, table)!;
    const [bigKingUid, bigKingUid2] = resisters(tribute, deal!).map((sid) => seats[sid]!.player.uid);
    return { bigKingUid, bigKingUid2 };
  }
  return deal?.tribute ? tributeTimes(world, table) : {};
}

/** In seconds. */
export function tributeTimes(world: World, table: Table) {
  const time = timeAt(world, table);
  const total = findMatch(world, table.matchId)!.out_card_time;
  const spent = ((time - table.deal!.tribute!.since) / 1000) * world.game.speed;
  const leftTime = Math.max(0, Math.ceil(total - spent));
  const currentTime = Math.round(time / 1000);
  return { stateTime: currentTime - total + leftTime, leftTime, currentTime };
}

/** Everybody at the table begins from a new snapshot. */
export function showTable(world: World, table: Table): void {
  tellAll(world, table, Id.PBTexasSubCmdID_TableInfo, (uid) => snapshot(world, table, uid));
  tellLookers(world, table);
}

export const lookers = (world: World, table: Table) =>
  linesAt(world, table).flatMap(({ player }) => (seatOf(table, player.uid) ? [] : player));

export function tellLookers(world: World, table: Table): void {
  tellAll(world, table, Id.PBTexasSubCmdID_LookerList, new PBLookerList({ lookers: lookers(world, table) }));
}

/** How a match stands, as several messages say it. Phones count on from the differences of the times. */
export function stateInfo(world: World, course: Course) {
  const time = timeAt(world, course);
  const currentTime = Math.round(time / 1000);
  const seconds = (then: number) => currentTime + Math.ceil((then - time) / 1000);
  return {
    matchState: has(world, 'numbersOtherwise') ? (otherNumbers[course.state] ?? course.state) : course.state,
    matchStateTime: seconds(course.since),
    matchStateTimeEnd: course.until ? seconds(course.until) : currentTime,
    currentTime,
  };
}

const otherNumbers: Record<number, number> = { [MatchState.waiting]: 14, [MatchState.playing]: 11 };

/** How many tables still play the round. Players whose own table has only ended a deal wait for those that still play theirs. */
export function unfinishedTables({ tables }: Course, own?: Table): number {
  const isWaitedFor = ({ phase, game }: Table) =>
    own?.phase === TableState.settled
      ? game === own.game && !TableState.isHidden(phase)
      : phase !== TableState.finished;
  return tables.filter(isWaitedFor).length;
}

/** Only the result of the last deal is to be seen. */
const isSettled = ({ phase }: Table) => phase === TableState.settled || phase === TableState.finished;

/** A seat as this player may see it. The own cards are seen, and who is out sees the partner's; nobody else sees any. */
export function seatRecord(world: World, table: Table, taken: Seat, uid: number): Values<PBSeatGuandan> {
  const { deal } = table;
  // A name may have changed since its player sat down.
  const player = playerOf(world, taken.player.uid);
  const name = realNameIn(world, findMatch(world, table.matchId)!, player.uid);
  const seat = { ...taken, player: { ...player, name } };
  if (!deal || isSettled(table)) return seat;
  const { sid } = seat;
  const viewer = seatOf(table, uid)?.sid;
  const maySee = viewer === sid || (viewer && !deal.hands[viewer].length && partnerOf(viewer) === sid);
  const act = trickOf(world, deal).acts[sid];
  return {
    ...seat,
    ...clock(world, table, seat),
    state: deal.turn.sid === sid ? deal.turn.state : 0,
    cards: maySee ? deal.hands[sid] : [],
    cardsnum: deal.hands[sid].length,
    outcards: act?.cards,
    outcardsnum: act?.cards.length,
    outcardstype: act?.type,
    needShow: act ? 1 : 0,
    ...giftInfo(deal, sid),
  };
}

/** The plays that lie on the table. */
const trickOf = (world: World, deal: Deal) => (has(world, 'keepsLastPlay') && deal.before) || deal;

/** What a seat gives before the deal, and what it has given already. */
function giftInfo({ tribute }: Deal, sid: number): Values<PBSeatGuandan> {
  if (!tribute) return {};
  const { losers, winners, paid, returned } = tribute;
  return {
    gongState: losers.includes(sid) ? 2 : winners.includes(sid) ? 3 : 0,
    jingongCard: paid.find(({ from }) => from === sid)?.card,
    huigongCard: returned.find(({ from }) => from === sid)?.card,
  };
}

/** What is left of a seat's turn and of its time bank, which begins when the turn's own time is over. */
export function clock(world: World, table: Table, { sid, timeout = 0 }: Seat) {
  const totaltime = findMatch(world, table.matchId)!.out_card_time;
  const { turn } = table.deal!;
  if (turn.sid !== sid) return { totaltime, lefttime: 0, timeout };
  const left = totaltime - ((timeAt(world, table) - turn.since) / 1000) * world.game.speed;
  return {
    totaltime,
    lefttime: Math.max(0, Math.ceil(left)),
    timeout: Math.max(0, Math.ceil(timeout + Math.min(0, left))),
  };
}

/** A deal that ends the last round is the end of the match for its table. */
export const finishTypeOf = (match: Match, course: Course, deal?: PlayedDeal) =>
  deal?.endsRound && isLastRound(match, course) ? FinishType.match : 0;

/** The result of a table's latest deal. */
export function finalGame(world: World, table: Table): PBFinalGame {
  const match = findMatch(world, table.matchId)!;
  const course = courseOf(world, table);
  const deal = lastDealAt(course, table.id)!;
  return new PBFinalGame({
    uids: deal.order,
    winuids: winnersOf(deal),
    winscore: deal.gain,
    userdata: deal.seats.map((uid) => {
      const { id: teamid, name: teamName } = teamOf(course, uid)!;
      return { uid, teamid, teamName };
    }),
    tableid: table.id,
    unfinishedTableNum: unfinishedTables(course, table),
    finishType: finishTypeOf(match, course, deal),
    finishId: deal.endsRound,
  });
}
