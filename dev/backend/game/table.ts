import type { Values } from '../../../src/net/codec.ts';
import type { PBSeatGuandan } from '../../../src/net/generated/messages.ts';
import { TableState } from '../../../src/table/game/table_messages.ts';
import type { Match } from '../areas/matches.ts';
import type { Deal } from './deal.ts';
import type { StepName } from './steps.ts';

export type Player = { uid: number; name: string; nick: string; icon: string };

/** A taken seat: what its record in the protocol says (`timeout` is its time bank), and who plays for it. */
export type Seat = Values<PBSeatGuandan> & { sid: number; player: Player; hasReady: boolean; automatic: boolean };

export type Table = {
  serverId: number;
  matchId: number;
  matchName: string;
  gameType: number;
  /** A `TableState`. Of a settled deal clients only hear the result. */
  phase: number;
  round: number;
  game: number;
  gamesPerRound: number;
  magicCard: number;
  magicCard13: number;
  magicCard24: number;
  seats: Partial<Record<number, Seat>>;
  /** From the moment when the cards are dealt to the next deal. */
  deal?: Deal;
  /** What the next deal is shuffled with; each deal after it counts on, so a match can be played again. */
  seed?: number;
  /** Cards that the seats get in the next deal, as people write them: ["big big h2", "", "s5"]. The others are shuffled. */
  wishes?: string[];
  /** The players of the deal before, in the order in which they went out. */
  lastFinishUid?: number[];
  /** What the table does next by itself, by the name of the step, and when by the world's clock. */
  next: { at: number; step: StepName }[];
  /** The code with which it refuses whoever wants to join, for trying that out. */
  refusal: number | null;
};

export const seatNumbers = [1, 2, 3, 4];

/** East, South, West, North at the first table of the match. */
export const seatCode = (sid: number) => sid * 10000 + 1;

/** The automatic players take the seats from the second on. */
export const newTable = (match: Match, players: Player[]): Table => ({
  serverId: match.serverid,
  matchId: match.id,
  matchName: match.title,
  gameType: match.game_type!,
  phase: match.card_playing_mode === 1 ? TableState.handGrabbed : TableState.waiting,
  round: 1,
  game: 1,
  gamesPerRound: match.per_round_count!,
  magicCard: 0x302,
  magicCard13: 0x302,
  magicCard24: 0x302,
  seats: Object.fromEntries(players.map((player, i) => [i + 2, newSeat(i + 2, player, { automatic: true })])),
  next: [],
  refusal: null,
});

export const newSeat = (sid: number, player: Player, { automatic = false } = {}): Seat => ({
  sid,
  player,
  automatic,
  hasReady: false,
  sidReal: seatCode(sid),
});

export const seatOf = (table: Table, uid: number): Seat | undefined =>
  Object.values(table.seats).find((seat) => seat?.player.uid === uid);
