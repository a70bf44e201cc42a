import { KtEvent, OnlineEvent } from '../common/events.ts';
import { logger } from '../common/logger.ts';
import type { Message } from './codec.ts';
import { Encoder } from './frame.ts';
import { Retries } from './retries.ts';

export type SocketReactions = {
  onConnected(): void;
  /** An open connection has ended. One that never opened, or was disposed, doesn't come here. */
  onDisconnected(): void;
  onDone?(): void;
  onError?(): void;
};

/** The browser itself would give a network that swallows everything some minutes. */
const openingLimit = 10_000;

/** A WebSocket that opens itself again whenever it ends, until it is disposed. Both the hall and the table use it. */
export class WebSocketManager {
  isConnected = false;
  isDisposed = false;
  /** Since the last time it was open. */
  reconnectAttempts = 0;
  private channel?: WebSocket;
  private opening?: Promise<boolean>;
  private retry?: ReturnType<typeof setTimeout>;
  /** The pause may have been for want of a network. */
  private readonly whenOnline = KtEvent.on(OnlineEvent, () => void (this.reconnectAttempts && this.connect()));

  constructor(
    readonly url: string,
    private readonly reactions: SocketReactions & { onMessage(data: string | Uint8Array): void },
    /** Its creator's, if that replaces one manager by the next. */
    private readonly retries = new Retries(),
  ) {}

  /** Tells whether the connection is open now. If not, further attempts follow by themselves. */
  async connect(): Promise<boolean> {
    if (this.isDisposed || this.isConnected) return this.isConnected;
    this.opening ??= this.open().finally(() => {
      this.opening = undefined;
    });
    return this.opening;
  }

  /** Connects after a pause. */
  attemptReconnect(): void {
    if (this.isDisposed) return;
    this.reconnectAttempts++;
    const pause = this.retries.nextPause();
    logger.debug(`[WebSocketManager] reconnect attempt ${this.reconnectAttempts} in ${Math.round(pause)} ms`);
    this.retry = setTimeout(() => this.connect(), pause);
  }

  /** Nothing is kept for later: false means that the data is lost. */
  sendMessage(data: string | Uint8Array<ArrayBuffer>): boolean {
    if (this.isConnected) this.channel?.send(data);
    else logger.debug('[WebSocketManager] sendMessage: not connected');
    return this.isConnected;
  }

  sendPBMessage(mainCmdId: number, subCmdId: number, message: Message): boolean {
    return this.sendMessage(Encoder.gameEncode(mainCmdId, subCmdId, message.toBuffer()));
  }

  async dispose(): Promise<void> {
    this.isDisposed = true;
    this.isConnected = false;
    clearTimeout(this.retry);
    this.whenOnline.cancel();
    try {
      await close(this.channel);
    } catch (error) {
      logger.error(`[WebSocketManager] dispose error: ${error}`);
    }
  }

  private async open(): Promise<boolean> {
    clearTimeout(this.retry);
    logger.debug(`[WebSocketManager] connect: url:${this.url}`);
    const channel = new WebSocket(this.url);
    channel.binaryType = 'arraybuffer';
    this.channel = channel;

    return new Promise((resolve) => {
      const limit = setTimeout(() => channel.close(), openingLimit);
      channel.onopen = () => {
        clearTimeout(limit);
        if (!this.isDisposed) this.opened();
        resolve(this.isConnected);
      };
      channel.onmessage = ({ data }) => {
        if (!this.isDisposed) this.reactions.onMessage(typeof data === 'string' ? data : new Uint8Array(data));
      };
      // A failure is reported twice, as an error and then as the end: only the first counts.
      let hasEnded = false;
      const end = (report: 'onDone' | 'onError') => {
        clearTimeout(limit);
        resolve(false);
        if (hasEnded || this.isDisposed) return;
        hasEnded = true;
        logger.debug(`[WebSocketManager] ${report}: url:${this.url}`);
        try {
          this.reactions[report]?.();
          if (this.isConnected) this.reactions.onDisconnected();
        } finally {
          this.isConnected = false;
          this.attemptReconnect();
        }
      };
      channel.onerror = () => end('onError');
      channel.onclose = () => end('onDone');
    });
  }

  private opened() {
    this.reconnectAttempts = 0;
    this.isConnected = true;
    try {
      this.reactions.onConnected();
    } catch (error) {
      logger.error(`[WebSocketManager] onConnected: ${error}`);
    }
  }
}

/** Without a line the other side never answers, so nobody waits for it longer than half a second. */
function close(channel?: WebSocket): Promise<void> {
  return new Promise((resolve, reject) => {
    if (!channel) throw new Error('never connected');
    if (channel.readyState === channel.CLOSED) return resolve();
    const limit = setTimeout(() => reject(new Error('no answer to the close')), 500);
    channel.addEventListener('close', () => {
      clearTimeout(limit);
      resolve();
    });
    channel.close(1000);
  });
}
