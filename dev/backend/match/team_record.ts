import { DirectionType, TeamState } from '../../../src/common/enums.ts';
import type { Values } from '../../../src/net/codec.ts';
import type {
  PBLiveMatchGame,
  PBLiveMatchGroupData,
  PBLiveMatchRound,
  PBLiveMatchTeamData,
  PBRoundDataTable,
} from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import { type Course, type Seating, winnersOf } from '../world/course.ts';
import { findMatch, type Match, realNameIn } from '../world/matches.ts';
import { playerOf } from '../world/people.ts';
import type { PlayedRound, Standing } from './ranking.ts';
import { type Figures, type Room, type ScoredDeal, sidRealOf } from './scores.ts';

/** A team as the rankings show it. */
export function teamRecord(world: World, course: Course, standing: Standing): Values<PBLiveMatchTeamData> {
  const { team, rounds, rank } = standing;
  const latest = rounds.at(-1);
  return {
    matchid: course.matchId,
    teamid: team.id,
    teamName: team.name,
    teamLeader: team.uids[0],
    groups: team.uids.map((uid) => memberRecord(world, course, uid)),
    isByes: latest?.number === course.rounds.length && !latest.opponents.length,
    state: team.out?.state ?? TeamState.playing,
    rank,
    totalFieldPoints: standing.fieldPoints,
    avgPoints: standing.avgPoints,
    totalWins: standing.wins,
    totalDraws: standing.draws,
    totalLvups: standing.lvups,
    totalVsScore: standing.vsScore,
    totalDiffScore: standing.diffScore,
    totalScore: standing.score,
  };
}

/** A player by the name that the match shows. Where names are hidden, only the seats at the card table go without. */
export function playerIn(world: World, match: Match, uid: number) {
  const { nick, icon } = playerOf(world, uid);
  return { uid, name: realNameIn(world, match, uid) || nick, icon };
}

export function memberRecord(world: World, course: Course, uid: number): Values<PBLiveMatchGroupData> {
  return {
    ...playerIn(world, findMatch(world, course.matchId)!, uid),
    sidReal: seatIn(course.rounds.at(-1)?.seats, uid),
    nextRoundSidReal: seatIn(course.coming, uid),
    currentRound: course.rounds.length,
  };
}

/** The seat code of a player in a round; 0 for nobody's. */
export function seatIn(seats: Seating[] | undefined, uid: number): number {
  const seating = seats?.find(({ uids }) => uids.includes(uid));
  return seating ? sidRealOf(seating, uid) : 0;
}

/** A round with all its deals, as its team sees it. */
export function roundRecord(round: PlayedRound): Values<PBLiveMatchRound> {
  const [open, close] = round.rooms;
  const games = Math.max(...round.rooms.map(({ deals }) => deals.length));
  return {
    open: roomRecord(open, round),
    close: close && roomRecord(close, round),
    vsTeamid: round.opponents[0],
    teammateTeamid: round.teammate,
    side: DirectionType.getSeatSide(round.sidReal) % 2 ? 1 : 2,
    sidReal: round.sidReal,
    games: Array.from({ length: games }, (_, i) => dealRecord(open.deals[i], close?.deals[i])),
    fieldPoints: round.fieldPoints,
    avgPoints: round.avgPoints,
    result: round.result,
    lvups: round.lvups,
    diffScore: round.diffScore,
    score: round.score,
    newVsScore: round.vsScore,
    rank: round.rank,
  };
}

/** What a room has brought. Where nobody plays to the end, in a bye or after somebody gave up, it counts as the round. */
export const roomRecord = (
  { seating, lvups, vsLvups }: Room,
  { opponents, gaveUp, result }: Figures,
): Values<PBRoundDataTable> => ({
  tableid: seating.table,
  lvups,
  result: !opponents.length || gaveUp ? result : seating.isOver ? Math.sign(lvups - vsLvups) || 2 : 0,
});

/** One of the two rooms may be a deal ahead. */
const dealRecord = (open?: ScoredDeal, close?: ScoredDeal): Values<PBLiveMatchGame> => ({
  ...(open && {
    lvupOpen: open.isWon ? open.deal.gain : 0,
    finishedUidOpen: open.deal.order,
    winUidOpen: winnersOf(open.deal),
    winnerLvupOpen: open.deal.gain,
    seatsUidOpen: open.deal.seats,
    tableIdOpen: open.deal.table,
    magicOpen: open.deal.levels[0],
    magic13Open: open.deal.levels[1],
    magic24Open: open.deal.levels[2],
    score: open.deal.gain,
    matchPointRate: open.rate,
    endTime: Math.round(open.deal.end / 1000),
  }),
  ...(close && {
    lvupClose: close.isWon ? close.deal.gain : 0,
    finishedUidClose: close.deal.order,
    winUidClose: winnersOf(close.deal),
    seatsUidClose: close.deal.seats,
    tableIdClose: close.deal.table,
    magicClose: close.deal.levels[0],
    magic13Close: close.deal.levels[1],
    magic24Close: close.deal.levels[2],
  }),
});
