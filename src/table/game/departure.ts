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

/** The next table doesn't wait longer for one that says nothing. */
const patience = 5000;
/** Just after a restart, a table can seem to be full. One that stays so has given the seat away. */
const attempts = 5;

/** The room that was left last, and the line that was told, as long as its server may not have heard of it. */
let left: { idx: PBTableIndex; line?: WebSocketManager; session: number; refusals: number } | undefined;

/** Whoever has logged out since, or is somebody else, has nothing to say there. */
const isDue = () => left?.session === session;

/**
 * Whoever leaves the room where friends choose their seats gives up the own one. If the server didn't hear of it, the match
 * would begin with them: so it is told on the next line, whoever opens that, and on whatever page the user is by then.
 */
export const departure = {
  begin(idx: PBTableIndex, line?: WebSocketManager): void {
    left = { idx, line, session, refusals: 0 };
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

  /** For whoever has logged in on a line. It serves one table at a time, so theirs comes second. */
  async tell(): Promise<void> {
    const room = left;
    if (!room || !isDue()) return;
    const { PBMainCmdID_Texas: table } = PBMainCmdID;
    const ask = (name: 'joinTable' | 'leaveTable') =>
      GameMessage.manager?.sendPBMessage(table, tableRequests[name].id, new PBTableCmd({ idx: room.idx }));
    const isTold = await new Promise<boolean>((resolve) => {
      GameMessage.regester(table, Id.PBTexasSubCmdID_JoinTableSuccess, () => {
        if (left === room) ask('leaveTable'); // else the user has just come back
        resolve(true);
      });
      GameMessage.regester(table, Id.PBTexasSubCmdID_JoinTableFail, (body) => {
        const { code } = PBJoinTableFail.fromBuffer(PBTableCmd.fromBuffer(body).contentData);
        resolve(code !== JoinTableFailCode.JoinTableFailCode_TableFull || ++room.refusals === attempts);
      });
      ask('joinTable');
      setTimeout(() => resolve(false), patience);
    });
    if (isTold && left === room) left = undefined;
  },
};

/** No table needs a line now. */
function connect(): void {
  const { PBStateSubCmdID_LoginStateRet: loginAnswer } = PBStateSubCmdID;
  GameMessage.regester(PBMainCmdID.PBMainCmdID_State, loginAnswer, async (body) => {
    const line = GameMessage.manager;
    if (PBLoginStateRet.fromBuffer(body).ret) await departure.tell();
    else left = undefined;
    if (GameMessage.manager !== line) return;
    if (isDue()) GameMessage.reconnect();
    else GameMessage.dispose();
  });
  const onConnected = () => {
    const { uid, token } = read(UserAuthInfo);
    if (isDue()) GameMessage.sendLogin(uid!, token!);
    else GameMessage.dispose();
  };
  void GameMessage.connect({ onConnected, onDisconnected: () => GameMessage.reconnect() });
}
