import { createUUID } from '../common/device.ts';
import { HallLoginEvent, KtEvent } from '../common/events.ts';
import { KtLocalizations } from '../common/language.ts';
import { logger } from '../common/logger.ts';
import { KtLocalStorage } from '../common/store.ts';
import { ApiError, LostAnswerError } from '../net/api_error.ts';
import { Retries } from '../net/retries.ts';
import { WebSocketManager } from '../net/web_socket_manager.ts';
import { catchUp, type Frame, readFrame } from './ws_interceptor.ts';

type Json = Record<string, unknown>;

/** How long a request waits for a connection that can carry it, and then for its reply. */
const sendWait = 5000;
const replyWait = 10_000;
const rebuildPause = 1000;
/** A hall that restarts loses a whole tournament in one moment. Its phones come back one after the other. */
const spread = 2000;
const heartbeatPause = 10_000;
/** The hall's code for an account that another device has taken over. */
const usedElsewhere = -10004;

/**
 * The one line to the hall. A login opens it; from then on it rebuilds itself, always as a whole: what belongs to one
 * connection lives and dies with it.
 */
class HallChannel {
  /** The address of the last login. It outlives a log-out and the background. */
  private url?: string;
  private connection?: Connection;
  private closing: Promise<unknown> = Promise.resolve();
  private rebuild?: ReturnType<typeof setTimeout>;
  private retries = new Retries();
  private readonly waiting = new Set<(connection: Connection) => void>();
  private hasBeenLoggedIn = false;
  /** What the hall has answered to the login of now, if it didn't accept that. */
  private refusals: ApiError[] = [];

  /** Whether the hall has accepted the login on the connection of now. */
  get isLoggedIn(): boolean {
    return this.connection?.phase === 'loggedIn';
  }

  /** What ends a new login. The hall may learn of one a moment late, so it is asked once more. */
  get refusal(): ApiError | undefined {
    return this.refusals.find(({ code }) => code === usedElsewhere) ?? this.refusals[1];
  }

  /** Puts a new connection in the place of the old one, and tells whether it opened at the first attempt. */
  async connect(url: string): Promise<boolean> {
    this.url = url;
    logger.debug(`[KtWsManager] connecting to hall server ${url} ...`);
    const closed = this.close();
    const connection = new Connection(url, this.retries, {
      onLoggedIn: () => {
        this.retries.onUse();
        for (const go of [...this.waiting]) go(connection);
        KtEvent.fire(new HallLoginEvent());
        if (this.hasBeenLoggedIn) catchUp();
        this.hasBeenLoggedIn = true;
      },
      onRefused: (refusal) => this.refusals.push(refusal),
      onBroken: () => this.reconnect(Math.max(rebuildPause, this.retries.nextPause()) + spread * Math.random()),
    });
    this.connection = connection;
    // The hall may count a user as gone when the older of two connections ends last.
    await closed;
    return connection.open();
  }

  /** Rebuilds the connection in a second, or later; a burst of reasons makes one rebuild. */
  reconnect(pause = rebuildPause): void {
    clearTimeout(this.rebuild);
    this.rebuild = setTimeout(() => {
      if (this.url) this.connect(this.url).catch((e) => logger.error('[KtWsManager] _reconnect error: ', e));
    }, pause);
  }

  /** Closes the line until the next login or return to the foreground. */
  async dispose(): Promise<void> {
    this.retries = new Retries();
    this.refusals = [];
    await this.close();
  }

  private async close(): Promise<void> {
    clearTimeout(this.rebuild);
    this.rebuild = undefined;
    const { connection } = this;
    this.connection = undefined;
    this.closing = Promise.all([this.closing, connection?.close()]);
    await this.closing;
  }

  /** Tells whether the hall accepts a login within that time. */
  waitForLogin(milliseconds: number): Promise<boolean> {
    return this.whenLoggedIn(milliseconds, () => true).then((isLoggedIn) => isLoggedIn ?? false);
  }

  /**
   * Sends a request as soon as a logged-in connection can carry it, and answers the reply's `result`. It is sent once:
   * when its connection ends before the reply, the request fails.
   */
  async send(cmd: string, params: object): Promise<Json> {
    const reply = await this.whenLoggedIn(sendWait, (connection) => connection.ask(cmd, params));
    return resultOf(reply);
  }

  /** Runs at once or at the next login; null when none comes in time. */
  private whenLoggedIn<T>(milliseconds: number, run: (connection: Connection) => T | Promise<T>): Promise<T | null> {
    return new Promise((resolve) => {
      const go = (connection?: Connection) => {
        clearTimeout(limit);
        this.waiting.delete(go);
        resolve(connection ? run(connection) : null);
      };
      const limit = setTimeout(go, milliseconds);
      // A connection that is about to be replaced would take the request along.
      if (this.isLoggedIn && !this.rebuild) go(this.connection);
      else this.waiting.add(go);
    });
  }
}

export const KtWsManager = new HallChannel();

/** One connection, which only goes forward through its phases. Once closed it asks for nothing any more. */
class Connection {
  phase: 'connecting' | 'open' | 'loggedIn' | 'closed' = 'connecting';
  private socket?: WebSocketManager;
  private readonly unanswered = new Map<string, (reply: Frame | null) => void>();
  private heartbeat?: ReturnType<typeof setInterval>;
  private heartbeatFailures = 0;

  constructor(
    private readonly url: string,
    private readonly retries: Retries,
    private readonly channel: { onLoggedIn(): void; onRefused(refusal: ApiError): void; onBroken(): void },
  ) {}

  private get isClosed(): boolean {
    return this.phase === 'closed';
  }

  /** Tells whether the first attempt succeeds; others follow by themselves. */
  async open(): Promise<boolean> {
    if (this.isClosed) return false;
    const reactions = {
      onMessage: (data: string | Uint8Array) => {
        const frame = readFrame(String(data));
        this.unanswered.get(frame?.id ?? '')?.(frame);
      },
      onConnected: () => void this.logIn(),
      onDisconnected: () => {
        void this.close();
        this.channel.onBroken();
      },
    };
    this.socket = new WebSocketManager(this.url, reactions, this.retries);
    return this.socket.connect();
  }

  async close(): Promise<void> {
    this.phase = 'closed';
    clearInterval(this.heartbeat);
    for (const settle of [...this.unanswered.values()]) settle(null);
    await this.socket?.dispose();
  }

  /** Null: no reply came in time, or before the connection ended. */
  ask(cmd: string, params: object): Promise<Frame | null> {
    return new Promise((resolve) => {
      const id = createUUID();
      const settle = (reply: Frame | null) => {
        clearTimeout(limit);
        this.unanswered.delete(id);
        resolve(reply);
      };
      const limit = setTimeout(() => settle(null), replyWait);
      this.unanswered.set(id, settle);
      const given = Object.fromEntries(Object.entries(params).filter(([, value]) => value != null));
      if (!this.socket?.sendMessage(JSON.stringify({ jsonrpc: '2.0', cmd, id, params: given }))) settle(null);
    });
  }

  /** Without a stored login the connection stays open, and silent. */
  private async logIn(): Promise<void> {
    this.phase = 'open';
    const token = await KtLocalStorage.getToken();
    const uid = await KtLocalStorage.getUserId();
    if (token === null || uid === null || this.isClosed) return;
    try {
      await resultOf(await this.ask('login', { uid, token }));
      if (this.isClosed) return;
      this.phase = 'loggedIn';
      this.heartbeat = setInterval(() => void this.beat(), heartbeatPause);
      this.channel.onLoggedIn();
    } catch (e) {
      if (this.isClosed) return;
      logger.warning('[KtWsManager] Exception occurred, triggering reconnection: ', e);
      if (e instanceof ApiError && e.isAboutLogin) this.channel.onRefused(e);
      this.channel.onBroken();
    }
  }

  /** Three beats in a row without an answer: the line is dead, although nobody said so. */
  private async beat(): Promise<void> {
    const reply = await this.ask('heartbeat', {});
    this.heartbeatFailures = reply?.result && !reply.error ? 0 : this.heartbeatFailures + 1;
    if (this.heartbeatFailures >= 3 && !this.isClosed) this.channel.onBroken();
  }
}

async function resultOf(reply: Frame | null): Promise<Json> {
  if (!reply) {
    throw new LostAnswerError((await KtLocalizations.getLocalizations()).networkAbnormalityPleaseTryAgainLater);
  }
  if (reply.error) throw new ApiError(reply.error.code, reply.error.message ?? '', reply.error.errorData);
  if (!reply.result) throw new TypeError('a reply without a result');
  return reply.result;
}
