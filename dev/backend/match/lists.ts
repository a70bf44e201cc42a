/*
 * Makes the records that the hall sends about a match: the match itself, its entries, the ranking
 * for players and for referees, and the rounds of one team. Rankings and histories both start from
 * the standings that are worked out anew from the course for each request, which is why their
 * figures agree. A few small helpers turn a standing or a round into fields, so that the lists
 * share the same names and values. Course and match are only read.
 */
import { RoomStatus, TeamState } from '../../../src/common/enums.ts';
import type { MatchRankData, RefereeMatchRankData } from '../../../src/models/rankings.ts';
import type { MatchRoundListItemData, Round as RoundRecord } from '../../../src/models/rounds.ts';
import type { MatchLivePlayerItemData } from '../../../src/models/signup.ts';
import type { World } from '../areas/index.ts';
import type { User } from '../world/accounts.ts';
import type { Sendable } from '../world/area.ts';
import {
  type Course,
  type PlayedMatch,
  partnersAt,
  type Round,
  type Seating,
  secondsAt,
  type Team,
} from '../world/course.ts';
import { has } from '../world/manners.ts';
import { findMatch, isOneTable, type Match } from '../world/matches.ts';
import { matchOf } from './opening.ts';
import { listRounds, type PlayedRound, rank, rankRound, roundOf, type Standing } from './ranking.ts';
import { sidRealOf } from './scores.ts';
import { entryStatus, matchStatus } from './status.ts';
import { playerIn, roomRecord } from './team_record.ts';

/** A match as this user sees it. Whoever must know its password is only told that there is one. */
export function matchRecord(world: World, matchId: number, { user_id }: User) {
  const { match, course } = matchOf(world, matchId);
  // A match without a password keeps its empty value, so a phone can tell that none is needed.
  const join_password = match.join_password && '******';
  // Where people sit down by themselves, they do so before it runs.
  const isNamed = !has(world, 'namesServerLate') || isOneTable(match) || course.rounds.length > 0;
  // 0 says that no server is named yet.
  const serverid = isNamed ? match.serverid : 0;
  // The order matters: the masked password and the server must come after the match, or its own
  // values would be sent.
  return { ...match, serverid, join_password, ...matchStatus(world, match, course, user_id) };
}

/** A team in the list of those who have signed up. */
export const entryRecord = (
  world: World,
  match: Match,
  course: Course,
  team: Team,
): Sendable<MatchLivePlayerItemData> => ({
  id: `${course.matchId}-${team.id}`,
  matchid: course.matchId,
  team_id: team.id,
  team_leader: team.uids[0],
  team_name: team.name,
  team_members: team.uids.map((uid) => playerIn(world, match, uid)),
  status: entryStatus(match, team, secondsAt(world, course)),
});

/** Nobody has a place before the first round. */
export function ranking(world: World, { match, ...played }: PlayedMatch): Sendable<MatchRankData>[] {
  // The standings would otherwise list teams that have not played.
  if (!played.rounds.length) return [];
  return rank(match, played).map((standing) => ({
    ...rankFigures(standing),
    groups: standing.team.uids.map((uid) => playerIn(world, match, uid)),
  }));
}

/** The same for referees, with what each team has reached in one round if they ask for one. The first is 1. */
export function refereeRanking(
  world: World,
  match: Match,
  course: Course,
  number: number | null,
): Sendable<RefereeMatchRankData>[] {
  if (!course.rounds.length) return [];
  const standings = rank(match, course);
  // Team ids, best first, for that round alone. Null and 0 both ask for no round.
  const ofRound = number ? rankRound(match, standings, number) : [];
  return standings.map((standing) => {
    const { id, name, uids } = standing.team;
    const round = roundOf(standing, number);
    // A team without that round gets no round record. The place is the index plus 1, so the first
    // id in the list has rank 1, and an id that is not in it would get 0.
    return {
      ...rankFigures(standing),
      matchid: course.matchId,
      team_name: name,
      team_leader: String(uids[0]),
      groups: uids.map((uid) => ({ ...playerIn(world, match, uid), uid: String(uid) })),
      round: round && {
        ...roundFigures(round),
        round_rank: ofRound.indexOf(id) + 1,
        new_vs_score: round.vsScore,
        sid_real: round.sidReal,
      },
    };
  });
}

/**
 * Used for players and referees alike. A team that is not out counts as playing.
 */
const rankFigures = (standing: Standing) => ({
  rank: standing.rank,
  teamid: standing.team.id,
  total_field_points: standing.fieldPoints,
  avg_points: standing.avgPoints,
  total_wins: standing.wins,
  total_draws: standing.draws,
  total_lvups: standing.lvups,
  total_vs_score: standing.vsScore,
  total_diff_score: standing.diffScore,
  total_score: standing.score,
  state: standing.team.out?.state ?? TeamState.playing,
});

/** The rounds of a team, or the deals at a single table, as they went in one of the rooms where there are two. */
export function roundList(
  world: World,
  course: Course,
  teamId: number,
  room: number | null,
): Sendable<MatchRoundListItemData>[] {
  const match = findMatch(world, course.matchId)!;
  // At a single table each deal is made into a round before ranking, so that partners and
  // opponents are found for each deal separately.
  const standings = rank(match, isOneTable(match) ? { ...course, rounds: course.rounds.flatMap(eachDeal) } : course);
  const own = standings.find(({ team }) => team.id === teamId);
  // A team id that is not in the ranking gives an empty list.
  if (!own) return [];
  const toRecord = (round: PlayedRound) => {
    // Only a request for the closed room takes the second one. Null and every other value show the
    // first.
    const { seating } = round.rooms[room === RoomStatus.close ? 1 : 0];
    // The first place with a member of the team. Partners sit opposite each other, so the next
    // place belongs to the opponents: from place 0 that is 1.
    const place = seating.uids.findIndex((uid) => own.team.uids.includes(uid));
    // After a bye there is no first opponent, nothing is found, and the record has no other side.
    const vs = standings.find(({ team }) => team.id === round.opponents[0]);
    return {
      team: side(world, match, own, round.number, seating, place),
      vs_team: vs && side(world, match, vs, round.number, seating, place + 1),
    };
  };
  return listRounds<Sendable<MatchRoundListItemData>>(own, toRecord, { team: identity(match, own) });
}

/** The players of a single table may get other partners for each deal, which stands for itself. */
const eachDeal = ({ start, deals }: Round): Round[] =>
  deals.map((deal) => ({ start, seats: [{ table: deal.table, uids: deal.seats, isOver: true }], deals: [deal] }));

/**
 * Tells whose record it is, with the rank in the whole match and not in a single round.
 */
const identity = ({ id: matchid }: Match, { team, rank }: Standing) => ({
  matchid,
  teamid: team.id,
  team_name: team.name,
  rank,
});

/**
 * Joins two sources: the figures come from the standing, the people from the seating. The standing
 * must have played the round with this number.
 */
function side(world: World, match: Match, standing: Standing, number: number, seating: Seating, place: number) {
  const round = roundOf(standing, number)!;
  // Only the two at this table are listed, even for a team of four, whose other pair sits in the
  // other room.
  const uids = partnersAt(seating.uids, place);
  return {
    ...identity(match, standing),
    groups: uids.map((uid) => ({
      ...playerIn(world, match, uid),
      uid: String(uid),
      sid_real: sidRealOf(seating, uid),
    })),
    round: { ...roundFigures(round), sid_real: sidRealOf(seating, uids[0]) },
  };
}

/**
 * The figures are those of the round as a whole, with each room on its own beside them. With a
 * single room, the closed one stays undefined.
 */
const roundFigures = (round: PlayedRound): Sendable<RoundRecord> => ({
  open: roomRecord(round.rooms[0], round),
  close: round.rooms[1] && roomRecord(round.rooms[1], round),
  vs_teamid: round.opponents[0],
  teammate_teamid: round.teammate,
  lvups: round.lvups,
  diff_score: round.diffScore,
  score: round.score,
  field_points: round.fieldPoints,
  avg_points: round.avgPoints,
  result: round.result,
  rank: round.rank,
});
