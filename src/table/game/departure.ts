import { session } from '../../api/call.ts';
import { GameMessage } from '../../net/game_message.ts';
import {
  PBTexasSubCmdID as Id,
  JoinTableFailCode,
  PBJoinTableFail,
  PBLoginStateRet,
  PBMainCmdID,
  PBStateSubCmdID,
  PBTableCmd,
  type PBTableIndex,
} from '../../net/generated/messages.ts';
import type { WebSocketManager } from '../../net/web_socket_manager.ts';
import { UserAuthInfo } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { tableRequests } from '../model/table_messages.ts';

const patience = 5000;
/** Just after a restart, a table can seem to be full. One that stays so has given the seat away, and a silent one has gone. */
const attempts = 5;

/** The room that was left last, and the line that was told, as long as its server may not have heard of it. */
let left: { idx: PBTableIndex; line?: WebSocketManager; session: number; attempts: number } | undefined;

/** Whoever has logged out since, or is somebody else, has nothing to say there. */
const isDue = () => left?.session === session;

/**
 * Whoever leaves the room where friends choose their seats gives up the own one. If the server didn't hear of it, the match
 * would begin with them: so it is told on the next line, whoever opens that, and on whatever page the user is by then.
 */
export const departure = {
  begin(idx: PBTableIndex, line?: WebSocketManager): void {
    left = { idx, line, session, attempts: 0 };
  },

  /** The user is back. */
  cancel(matchId: number): void {
    if (left?.idx.mid === matchId) left = undefined;
  },

  /** A table has gone, and leaves its line. */
  async takeLine(): Promise<void> {
    const line = GameMessage.manager;
    const isHeard = line !== undefined && left?.line === line && (await GameMessage.isHeard());
    if (GameMessage.manager !== line) return; // the next table has its own
    if (isHeard) left = undefined;
    if (isDue()) connect();
    else GameMessage.dispose();
  },

  /** For whoever has logged in on a line. It serves one table at a time, so theirs comes second, without waiting for this one. */
  tell(): void {
    if (!left || !isDue()) return;
    const { idx } = left;
    for (const { id } of [tableRequests.joinTable, tableRequests.leaveTable]) {
      GameMessage.manager?.sendPBMessage(PBMainCmdID.PBMainCmdID_Texas, id, new PBTableCmd({ idx }));
    }
    if (++left.attempts === attempts) left = undefined;
  },

  /** What comes from another table than the one that is shown. */
  hear(id: Id, { idx, contentData }: PBTableCmd): void {
    if (idx.mid !== left?.idx.mid) return;
    const isRefused = id === Id.PBTexasSubCmdID_JoinTableFail;
    const isFull =
      isRefused && PBJoinTableFail.fromBuffer(contentData).code === JoinTableFailCode.JoinTableFailCode_TableFull;
    if (id === Id.PBTexasSubCmdID_JoinTableSuccess || (isRefused && !isFull)) left = undefined;
  },
};

/** No table needs a line now. */
function connect(): void {
  const { PBMainCmdID_State: state, PBMainCmdID_Texas: table } = PBMainCmdID;
  GameMessage.regester(state, PBStateSubCmdID.PBStateSubCmdID_LoginStateRet, async (body) => {
    const line = GameMessage.manager;
    if (PBLoginStateRet.fromBuffer(body).ret) departure.tell();
    else left = undefined;
    if (isDue()) await new Promise((resolve) => setTimeout(resolve, patience));
    if (GameMessage.manager !== line) return;
    if (isDue()) GameMessage.reconnect();
    else GameMessage.dispose();
  });
  for (const id of [Id.PBTexasSubCmdID_JoinTableSuccess, Id.PBTexasSubCmdID_JoinTableFail]) {
    GameMessage.regester(table, id, (body) => departure.hear(id, PBTableCmd.fromBuffer(body)));
  }
  const onConnected = () => {
    const { uid, token } = read(UserAuthInfo);
    if (isDue()) GameMessage.sendLogin(uid!, token!);
    else GameMessage.dispose();
  };
  void GameMessage.connect({ onConnected, onDisconnected: () => GameMessage.reconnect() });
}
