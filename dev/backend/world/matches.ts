import { CardPlayingMode, GameType, noLimit, PerRoundMode } from '../../../src/common/enums.ts';
import type { MatchLiveListItemData } from '../../../src/models/match.ts';
import type { World } from '../areas/index.ts';
import { holderOf, managersOf } from './circles.ts';
import type { Plan } from './hours.ts';
import { realNameOf } from './people.ts';

/** What a match obeys; the rest of its record is only shown. */
type Rule =
  | 'id'
  | 'title'
  | 'serverid'
  | 'match_type'
  | 'game_type'
  | 'creator_user_id'
  | 'total_round'
  | 'per_round_mode'
  | 'per_round_count'
  | 'per_round_time'
  | 'per_over_option'
  | 'level_card_type'
  | 'card_playing_mode'
  | 'player_match_type'
  | 'pay_tribute_switch'
  | 'out_card_time'
  | 'time_bank';

export type Match = Omit<Partial<MatchLiveListItemData>, Rule> & {
  [K in Rule]: NonNullable<MatchLiveListItemData[K]>;
} & {
  /** How many of the users that a world begins with have signed up already: the first six, unless it says otherwise. */
  users?: number;
  /** Its deals take as long as in life, and by themselves tables call, dispute a score or forget to enter it. */
  isBusy?: boolean;
  /** The number by which it is found; without one it is made from the id. */
  share_code?: string;
  /** Who has come in with its password. */
  guests?: number[];
  /** When it takes place, counted from when somebody first asks for it. */
  plan?: Plan;
};

export const findMatch = (world: World, id: number) => world.matches.find((match) => match.id === id);

/** The `status` of a match that lists show. Deleted after its end, it stays in the records of its players. */
export const published = 1;
export const listedMatches = ({ matches }: World) => matches.filter(({ status }) => status === published);

/** Whoever runs the venue or zone that holds it. */
export function adminsOf(world: World, match: Match): number[] {
  const holder = holderOf(world, match);
  return holder ? managersOf(holder) : [];
}

export const isAdmin = (world: World, match: Match, uid: number) =>
  uid === match.creator_user_id || adminsOf(world, match).includes(uid);

export const isStaff = (world: World, match: Match, uid: number) =>
  isAdmin(world, match, uid) || Boolean(match.referee_list?.includes(uid));

/** In duplicate matches all tables play the same cards, and wait for each other after each deal. */
export const isDuplicate = ({ game_type }: Match) => GameType.isDuplicate(game_type);
/** The table only keeps the score. */
export const hasRealCards = ({ card_playing_mode }: Match) => card_playing_mode === CardPlayingMode.pokerCard;
export const isTeamOfFour = ({ game_type }: Pick<Match, 'game_type'>) => GameType.isTeamOfFour(game_type);
/** Pairs over the ace are compared by their levels alone. Single players keep their points. */
export const isOverA = ({ game_type, per_round_mode }: Match) =>
  game_type === GameType.doubleTeams && per_round_mode === PerRoundMode.overA;
/** The four of one table play against each other, and sit down by themselves. */
export const isOneTable = ({ game_type }: Pick<Match, 'game_type'>) => game_type === GameType.fourPersonIndividual;

/** How many seconds a round takes, as far as its rules say: about four minutes a deal. 0 where nothing limits it. */
export function lengthOfRound({ per_round_time, per_round_count }: Match): number {
  if (per_round_time && per_round_time !== noLimit) return per_round_time;
  return per_round_count === noLimit ? 0 : per_round_count * 240;
}

/** The real name, in a match that shows it. */
export const realNameIn = (world: World, { show_realname_switch }: Match, uid: number): string =>
  show_realname_switch === 2 ? realNameOf(world, uid) : '';
