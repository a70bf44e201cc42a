import { type Code, DirectionType } from '../common/enums.ts';
import { formatSignedSmartDecimal } from '../common/format.ts';
import type { Game, Player } from './hands.ts';

/** Who played a deal, and where: partners beside each other, East and West first. A record may not know all of them. */
const seatsOf = ({ table_info }: Game): { sid: Code; player: Player }[] =>
  [...(table_info?.seatInfos ?? [])]
    .sort((a, b) => DirectionType.getDirectionOrder(a.sid) - DirectionType.getDirectionOrder(b.sid))
    .flatMap(({ sid, player }) => (player?.uid ? { sid, player } : []));

export const playersOf = (deal: Game): Player[] => seatsOf(deal).map(({ player }) => player);

export const hasPlayed = (deal: Game, userId: number | null): boolean =>
  playersOf(deal).some(({ uid }) => Number(uid) === userId);

/** The pairs by the numbers of their teams. Partners sit opposite each other. */
export function playersByTeam(deal: Game): Map<string, Player[]> {
  const [eastWest, southNorth] = [1, 0].map((side) => seatsOf(deal).filter(({ sid }) => (sid ?? 0) % 2 === side));
  const pairs = [eastWest, southNorth]
    .filter(({ length }) => length === 2)
    .map((seats) => seats.map(({ player }) => player));
  return new Map(pairs.map((pair) => [pair[0].teamId ?? '0', pair]));
}

/** Of the players who went out, and of the one who was left where all four are named. */
export const placeOf = ({ result }: Game, { uid }: Player): string =>
  ['头游', '二游', '三游', '末游'][result?.uids?.indexOf(uid ?? '') ?? -1] ?? '';

/** What a deal has brought a team: levels, or points where partners change. */
export function gainOf(deal: Game, teamId: number, countsPoints: boolean): string {
  const team = figuresOf(deal, teamId);
  return countsPoints ? points(team?.point) : String(team?.lvups ?? 0);
}

export const roundPointsOf = (deal: Game, teamId: number | null): string =>
  points(figuresOf(deal, teamId)?.round_point);

const figuresOf = ({ result }: Game, teamId: number | null) =>
  result?.userdata?.find(({ teamid }) => teamid === teamId);

const points = (text: string | null | undefined) => formatSignedSmartDecimal(Number(text ?? 0) || 0);

/** All seats of a deal are at one table. */
export const isInOpenRoom = ({ table_info }: Game): boolean =>
  DirectionType.isOpenRoom(table_info?.seatInfos?.[0]?.sid_real);

/** By round, deal and room, the open one first. What has no number comes last. */
const sorted = (deals: readonly Game[]): Game[] => {
  const number = (value: Code) => value ?? 999_999;
  return [...deals].sort(
    (a, b) =>
      number(a.table_info?.round) - number(b.table_info?.round) ||
      number(a.table_info?.games) - number(b.table_info?.games) ||
      Number(isInOpenRoom(b)) - Number(isInOpenRoom(a)),
  );
};

/** Deals of a round, and those that were collected. */
export const SorterUtil = { sortGames: sorted, sortHands: sorted };
