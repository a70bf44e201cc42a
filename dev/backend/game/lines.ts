import type { WebSocket } from 'ws';
import type { Message } from '../../../src/net/codec.ts';
import { Encoder } from '../../../src/net/frame.ts';
import { PBMainCmdID, PBTableCmd, type PBTexasSubCmdID } from '../../../src/net/generated/messages.ts';
import type { World } from '../areas/index.ts';
import type { Player } from '../world/people.ts';
import type { Table } from './table.ts';

/**
 * An open connection to the game server. Whoever has come to a match hears what happens there, also without a seat, and
 * of one table at a time more than of the others.
 */
export type Line = { socket: WebSocket; player?: Player; isSeatDevice?: boolean; matchId?: number; tableId?: number };
export type Visitor = Line & Required<Pick<Line, 'player'>>;

type Address = { serverId: number; matchId: number };

const open = new WeakMap<World, Set<Line>>();

export function gameLines(world: World): Set<Line> {
  const lines = open.get(world) ?? new Set();
  open.set(world, lines);
  return lines;
}

export const linesOfMatch = (world: World, { matchId }: Address): Visitor[] =>
  [...gameLines(world)].filter((line): line is Visitor => line.matchId === matchId);

export const linesAt = (world: World, table: Table): Visitor[] =>
  linesOfMatch(world, table).filter((line) => line.tableId === table.id);

export const send = (line: Line, mainCmdId: number, subCmdId: number, body: Uint8Array) =>
  line.socket.send(Encoder.gameEncode(mainCmdId, subCmdId, body));

export function tell({ serverId, matchId }: Address, line: Line, id: PBTexasSubCmdID, message?: Message): void {
  const envelope = new PBTableCmd({ idx: { flag: serverId, mid: matchId }, contentData: message?.toBuffer() });
  send(line, PBMainCmdID.PBMainCmdID_Texas, id, envelope.toBuffer());
}

/** To everybody at the table; a function makes for each player what that player may see. */
export function tellAll(
  world: World,
  table: Table,
  id: PBTexasSubCmdID,
  message: Message | ((uid: number) => Message),
) {
  for (const line of linesAt(world, table))
    tell(table, line, id, typeof message === 'function' ? message(line.player.uid) : message);
}
