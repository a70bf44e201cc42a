import { TeamState } from '../../../src/common/enums.ts';
import { seatCode } from '../game/table.ts';
import { type PlayedDeal, type Round, type Seating, type Team, winnersOf } from '../world/course.ts';
import { isDuplicate, isOneTable, isOverA, isTeamOfFour, type Match } from '../world/matches.ts';
import { sum } from '../world/sum.ts';

/** What a round has brought a team. */
export type Figures = Score & {
  /** The seat code of its first player. */
  sidReal: number;
  /** The table, or those in the open and in the closed room. */
  rooms: Room[];
  /** The numbers of the teams at the table. Whoever has no opponents has a bye. */
  opponents: number[];
  teammate?: number;
  /** Who has left the table for good. */
  gaveUp?: number;
  lvups: number;
  vsLvups: number;
};

export type Room = { seating: Seating; deals: ScoredDeal[]; lvups: number; vsLvups: number };

/** A deal as a team sees it. The rate compares it with the same deal at the other tables. */
export type ScoredDeal = { deal: PlayedDeal; isWon: boolean; rate: number };

/** A result is 1 for a win, -1 for a loss, 2 for a draw, and 0 while it isn't known. */
type Score = { result: number; fieldPoints: number; avgPoints: number; score: number; diffScore: number };

/** The figures of a round by the number of the team. Whoever was out by then has none. */
export function scoreRound(match: Match, teams: Team[], round: Round, number: number): Map<number, Figures> {
  const teamIds = new Map(teams.flatMap(({ id, uids }) => uids.map((uid) => [uid, id])));
  const seatings = new Map(round.seats.flatMap((seating) => seating.uids.map((uid) => [uid, seating])));
  const hasLeft = ({ out }: Team) => out?.state === TeamState.gaveUp && out.round === number;
  const left = teams.filter(hasLeft).map(({ id }) => id);
  const isOver = round.seats.every((seating) => seating.isOver);
  const dealsByTable = groupBy(round.deals, ({ table }) => table);
  const rates = isDuplicate(match) ? ratesOf(round.deals) : undefined;

  const figures = new Map<number, Figures>();
  for (const { id, uids } of teams) {
    const seats = [...new Set(uids.flatMap((uid) => seatings.get(uid) ?? []))];
    if (!seats.length) continue;
    const rooms = seats.map((seating) => toRoom(uids, seating, dealsByTable.get(seating.table) ?? [], rates));
    const present = [...new Set(seats.flatMap((seating) => seating.uids.flatMap((uid) => teamIds.get(uid) ?? [])))];
    const partner = teamIds.get(seats[0].uids[(seats[0].uids.indexOf(uids[0]) + 2) % 4]);
    const teammate = partner === id ? undefined : partner;
    const known = {
      sidReal: sidRealOf(seats[0], uids[0]),
      rooms,
      opponents: present.filter((other) => other !== id && other !== teammate),
      teammate,
      gaveUp: present.find((other) => left.includes(other)),
      lvups: sum(rooms, (room) => room.lvups),
      vsLvups: sum(rooms, (room) => room.vsLvups),
    };
    // Duplicate matches compare the tables, so they are decided by the last one. At a single table each deal counts at once.
    const isDecided = isDuplicate(match) ? isOver : isOneTable(match) || seats.every((seating) => seating.isOver);
    figures.set(id, { ...known, ...(isDecided ? decide(match, id, known) : undecided) });
  }
  return figures;
}

export const sidRealOf = ({ table, uids }: Pick<Seating, 'table' | 'uids'>, uid: number) =>
  seatCode(uids.indexOf(uid) + 1, table);

export function toRoom(uids: number[], seating: Seating, played: PlayedDeal[], rates?: Map<PlayedDeal, number>): Room {
  const side = seating.uids.findIndex((uid) => uids.includes(uid)) % 2;
  const deals = played.map((deal) => {
    const rate = rates?.get(deal) ?? 0;
    const isEastOrWest = uids.includes(deal.seats[0]) || uids.includes(deal.seats[2]);
    const isWon = winnersOf(deal).some((uid) => uids.includes(uid));
    return { deal, isWon, rate: isEastOrWest ? rate : 1 - rate };
  });
  return {
    seating,
    deals,
    lvups: seating.lvups?.[side] ?? sum(deals, ({ deal, isWon }) => (isWon ? deal.gain : 0)),
    vsLvups: seating.lvups?.[1 - side] ?? sum(deals, ({ deal, isWon }) => (isWon ? 0 : deal.gain)),
  };
}

/** What East and West have done better than at the other tables with the same cards, as a share of all that they could. */
export function ratesOf(deals: PlayedDeal[]): Map<PlayedDeal, number> {
  // A loss counts below zero, so that the rates of two opponents always make up one.
  const leads = new Map(deals.map((deal) => [deal, winnersOf(deal).includes(deal.seats[0]) ? deal.gain : -deal.gain]));
  const byGame = groupBy(deals, ({ game }) => game);
  return new Map(
    deals.map((deal) => {
      const same = byGame.get(deal.game)!;
      const better = sum(same, (other) => (Math.sign(leads.get(deal)! - leads.get(other)!) + 1) / 2) - 0.5;
      return [deal, deal.rate ?? (same.length > 1 ? better / (same.length - 1) : 0.5)];
    }),
  );
}

const undecided: Score = { result: 0, fieldPoints: 0, avgPoints: 0, score: 0, diffScore: 0 };

function decide(match: Match, id: number, known: Omit<Figures, keyof Score>): Score {
  const { opponents, gaveUp, lvups, vsLvups, rooms } = known;
  const hasLevelTable = isTeamOfFour(match) || isOverA(match);
  if (gaveUp === id) return { ...undecided, result: -1 };
  if (gaveUp || !opponents.length) {
    return { result: 1, fieldPoints: 2, avgPoints: 0.55, score: 2, diffScore: hasLevelTable ? 15 : 17 };
  }
  if (isDuplicate(match) && !isTeamOfFour(match)) {
    const avgPoints = mean(rooms[0].deals, ({ rate }) => rate);
    const fieldPoints = toFieldPoints(avgPoints);
    return { ...undecided, result: Math.sign(fieldPoints - 1) || 2, fieldPoints, avgPoints };
  }
  const lead = lvups - vsLvups;
  return {
    ...undecided,
    result: Math.sign(lead) || 2,
    score: match.game_type === 6 ? lead : 1 + Math.sign(lead),
    diffScore: hasLevelTable ? tableScore(lead) : Math.min(26, Math.max(0, 13 + lead)),
  };
}

function toFieldPoints(rate: number): number {
  if (rate >= 0.55) return 2;
  if (rate >= 0.51) return 1.5;
  if (rate > 0.49) return 1;
  return rate > 0.45 ? 0.5 : 0;
}

/** Two opponents share twenty points. The first levels of a lead count most. */
const tableScore = (lead: number) => 10 + Math.sign(lead) * levelScores[Math.min(Math.abs(lead), 15)];
const levelScores = [0, 1, 2, 3, 3.75, 4.5, 5.25, 6, 6.5, 7, 7.5, 8, 8.5, 9, 9.5, 10];

/** Fractions that are equal stay equal, however they were added up: 55 % isn't 54.99…9 %. */
export const mean = <T>(items: readonly T[], value: (item: T) => number) =>
  Number((sum(items, value) / (items.length || 1)).toFixed(9));

function groupBy<T, K>(items: readonly T[], key: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const item of items) {
    const group = groups.get(key(item));
    if (group) group.push(item);
    else groups.set(key(item), [item]);
  }
  return groups;
}
