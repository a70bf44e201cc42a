import {
  BoardMode,
  EntryMode,
  GameType,
  LevelCardType,
  PlayerMatchType,
  QualificationType,
  Switch,
} from '../../../src/common/enums.ts';
import type { World } from '../areas/index.ts';
import type { Operation, Refusal } from './area.ts';
import { has } from './manners.ts';

/** A reply as it goes out, without what another server may leave out. */
export const toJson = (world: World, reply: object): string =>
  JSON.stringify(reply, (_, value) => {
    if (typeof value !== 'object' || !value) return value;
    if (has(world, 'leavesOutFields') && 'game_type' in value) return withoutTiming(withoutUsual(value));
    if (has(world, 'leavesOutPlayers') && 'seatInfos' in value) return withoutPlayer(value);
    return value;
  });

/** What a match has unless its organiser says otherwise. */
const usual: Record<string, unknown> = {
  real_auth_switch: Switch.off,
  sign_switch: Switch.off,
  entry_mode: EntryMode.team,
  board_mode: BoardMode.realTimeStatus,
  qualification_type: QualificationType.free,
  player_match_type: PlayerMatchType.clockwise,
  level_card_type: LevelCardType.random,
};

const withoutUsual = <Match extends object>(match: Match): Match =>
  Object.fromEntries(Object.entries(match).filter(([key, value]) => usual[key] !== value)) as Match;

/** A single table begins with its players and any other match at its hour, so organisers set only one of both. */
function withoutTiming(match: { game_type: unknown; match_mode?: unknown; start_time?: unknown }): object {
  if (match.game_type !== GameType.fourPersonIndividual) return { ...match, match_mode: undefined };
  const isPlayed = 'rank' in match; // a log finds its matches again by their start
  return isPlayed ? match : { ...match, start_time: undefined };
}

/** West and North in turn, so that each pair is whole now and then. */
const withoutPlayer = ({ seatInfos, games, ...table }: { seatInfos: { sid: number }[]; games?: number }) => ({
  ...table,
  games,
  seatInfos: seatInfos.map((seat) => (seat.sid === ((games ?? 0) % 2 ? 4 : 3) ? { ...seat, player: undefined } : seat)),
});

/** A code for what isn't there has been promised only where somebody looks for a venue or a zone by its number. */
export const codeOf = (world: World, { code }: Refusal, operation?: Operation): number =>
  has(world, 'refusesInOwnWay') && code === -1030 && !lookUps.includes(operation) ? -4404 : code;

const lookUps: (Operation | undefined)[] = ['getCommunityById', 'getUnionById'];
