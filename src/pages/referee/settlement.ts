import { DirectionType, GameType } from '../../common/enums.ts';
import { formatSmartTruncatedDecimal } from '../../common/format.ts';
import type { CombinedGroupMember, TableGame, TablePlayer } from '../../models/live_tables.ts';

/** A player of a deal that is over. The place counts from 1. */
export type CombinedSettlePlayerInfo = { teamId: number; finishOrder: number; player: TablePlayer };

export type Table = {
  groups: TablePlayer[];
  members: CombinedGroupMember[];
  gameType: number;
  /** Null where there is only one room. */
  isOpen: boolean | null;
};

/** The teams of a deal, the one that went out first above the other. Where everybody plays alone, all are in one. */
export function settledTeams(game: TableGame, table: Table): CombinedSettlePlayerInfo[][] {
  const { groups, members, gameType, isOpen } = table;
  const hasTeams = GameType.isMulti(gameType) && members.every(({ teamId }) => teamId > 0);
  const finishUid = hasTeams ? finishOf(game, isOpen) : (game.finished_uid_open ?? []);
  const teamOf = (uid: string) => (hasTeams ? members.find((member) => member.uid === uid)?.teamId : -1);
  const players = finishUid.flatMap((uid, place) => {
    const player = groups.find((one) => one.uid === uid);
    const teamId = teamOf(uid);
    return player && teamId !== undefined ? [{ teamId, finishOrder: place + 1, player }] : [];
  });
  const firstTeam = players[0]?.teamId;
  return [
    players.filter(({ teamId }) => teamId === firstTeam),
    players.filter(({ teamId }) => teamId !== firstTeam),
  ].filter((team) => team.length > 0);
}

/** The user ids in the order in which they went out. */
export const finishOf = (game: TableGame, isOpen: boolean | null) =>
  (isOpen === false ? game.finished_uid_close : game.finished_uid_open) ?? [];

/** Where somebody sat in that deal. */
export function sideOf(game: TableGame, isOpen: boolean | null, uid: string | null): DirectionType {
  const seats = (isOpen === false ? game.seats_uid_close : game.seats_uid_open) ?? [];
  const place = seats.indexOf(uid ?? '');
  return place > 0 && place < 4 ? ((place + 1) as DirectionType) : DirectionType.east;
}

/** What a team got of the deal's points. */
export const pointRateText = ({ team_data }: TableGame, teamId: number): string =>
  percentText(team_data?.find((team) => team.teamid === teamId)?.match_point_rate ?? 0);

/** Shares like 0.29 aren't exact, and times 100 they fall short of their percent. */
export const percentText = (rate: number) => `${formatSmartTruncatedDecimal(Number((rate * 100).toFixed(8)))}%`;
