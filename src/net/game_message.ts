import { logger } from '../common/logger.ts';
import { Decoder, Encoder } from './frame.ts';
import { PBLoginState, PBMainCmdID, PBNullHeartBeat } from './generated/messages.ts';
import { Retries } from './retries.ts';
import { type SocketReactions, WebSocketManager } from './web_socket_manager.ts';

/** For the answer to a login. A server that hangs takes it and stays silent. */
const answerLimit = 10_000;

type Reactions = SocketReactions & {
  /** The line has died without a word, and is about to be given up: others over the same network may have died with it. */
  onDead?(): void;
};

/** The line to a card table. Handlers and address outlive its connections. */
export class GameChannel {
  /** The connection of now. Requests go out through its `sendPBMessage`. */
  manager?: WebSocketManager;
  private url?: string;
  private readonly handlers = new Map<number, (body: Uint8Array) => void>();
  private reactions?: Reactions;
  private retries = new Retries();
  /** For the answer to the login, then for the heartbeats. */
  private timer?: ReturnType<typeof setInterval>;
  /** Heartbeats sent since the last reply. */
  private curRecvHartTimeOutCount = 0;
  /** What waits for the answer to each heartbeat that is on its way. */
  private unheard: (() => void)[] = [];

  get isConnected(): boolean {
    return this.manager?.isConnected ?? false;
  }

  updateUrl(url: string): void {
    this.url = url;
    logger.debug(`updateUrl to ${url}`);
  }

  /** Registers what keeps the line alive. A table does it before its own handlers. */
  init(): void {
    this.regester(PBMainCmdID.PBMainCmdID_Null, 1, () => {
      this.curRecvHartTimeOutCount = 0;
      this.unheard.shift()?.();
    });
    // The server's own heartbeat goes back as it came: its stamp may be larger than a number can hold exactly.
    this.regester(PBMainCmdID.PBMainCmdID_Null, 4, (body) => {
      this.manager?.sendMessage(Encoder.gameEncode(PBMainCmdID.PBMainCmdID_Null, 4, body));
    });
  }

  /** Each pair of command ids has one handler, the last. */
  regester(mainCmdId: number, subCmdId: number, handler: (body: Uint8Array) => void): void {
    this.handlers.set((mainCmdId << 16) | subCmdId, handler);
  }

  /** Puts a new connection in the place of the old one, and tells whether it opened at the first attempt. */
  async connect(reactions: Reactions): Promise<boolean> {
    this.reactions = reactions;
    this.retries = new Retries();
    return this.replaceManager(reactions).connect();
  }

  /** The same for a connection that has ended, and not sooner than its server can bear. */
  reconnect(): void {
    if (this.reactions) this.replaceManager(this.reactions).attemptReconnect();
  }

  private replaceManager(reactions: SocketReactions): WebSocketManager {
    if (!this.url) throw new Error('The address of the game server is not known yet');
    logger.debug(`[GameMessage] connecting to game server ${this.url} ...`);
    this.dispose();
    const onMessage = (data: string | Uint8Array) => this.process(data);
    const onDisconnected = () => {
      this.stopTimer();
      this.unheard = [];
      reactions.onDisconnected();
    };
    this.manager = new WebSocketManager(this.url, { ...reactions, onMessage, onDisconnected }, this.retries);
    return this.manager;
  }

  sendLogin(uid: number, token: string): void {
    this.manager?.sendPBMessage(PBMainCmdID.PBMainCmdID_State, 2, new PBLoginState({ uid, token }));
    this.stopTimer();
    this.timer = setInterval(() => this.giveUp(), answerLimit);
  }

  /** Starts the heartbeat. The table calls it when the server has accepted the login. */
  onConnected(): void {
    this.stopTimer();
    this.timer = setInterval(() => this.sendHeartbeat(), 3000);
  }

  /** Runs once the server has answered a heartbeat of now: then it has heard what was sent before, too. */
  whenHeard(run = () => {}): void {
    this.unheard.push(run);
    this.manager?.sendPBMessage(PBMainCmdID.PBMainCmdID_Null, 1, new PBNullHeartBeat({ timestamp: Date.now() }));
  }

  /** Whether it answers a last one. */
  isHeard(): Promise<boolean> {
    this.stopTimer();
    return new Promise((resolve) => {
      this.whenHeard(() => resolve(true));
      setTimeout(() => resolve(false), 3000);
    });
  }

  /** The table has told how it stands. */
  onJoined(): void {
    this.retries.onUse();
  }

  /** The line stays open, and is of no use. */
  onRefused(): void {
    this.stopTimer();
  }

  dispose(): void {
    logger.debug('[GameMessage] dispose');
    this.stopTimer();
    this.unheard = [];
    void this.manager?.dispose();
    this.manager = undefined;
  }

  private process(data: string | Uint8Array) {
    if (typeof data === 'string') return logger.error(`Received non-binary data: ${data}`);
    const [mainCmdId, subCmdId, body] = Decoder.gameDecode(data);
    const handler = this.handlers.get((mainCmdId << 16) | subCmdId);
    if (handler) handler(body);
    else logger.error(`not register maincmd: ${mainCmdId} subcmd: ${subCmdId}`);
  }

  private sendHeartbeat() {
    logger.debug(`[GameMessage] sendHeartBeat _curRecvHartTimeOutCount:${this.curRecvHartTimeOutCount}`);
    this.curRecvHartTimeOutCount++;
    if (this.curRecvHartTimeOutCount < 2) return this.whenHeard();
    this.reactions?.onDead?.();
    this.giveUp();
  }

  private giveUp() {
    this.dispose();
    this.reactions?.onDisconnected();
  }

  private stopTimer() {
    clearInterval(this.timer);
    this.curRecvHartTimeOutCount = 0;
  }
}

/** There is one for the whole run. */
export const GameMessage = new GameChannel();
