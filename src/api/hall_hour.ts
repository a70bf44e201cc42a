/*
 * Plays an hour of the hall connection against a simulated line, drawing its random choices from
 * one seed so that a failing hour can be played again. A clock that replaces the global timers
 * jumps from event to event. The line uses it to open, break and answer, while the loop sends
 * requests and sometimes disposes the manager for a while. After the hour the line turns calm, and
 * the end state is checked before the clock gives the timers back.
 */
import { seededRandom } from '../cards/deal.ts';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import { ApiError } from '../net/api_error.ts';
import { FakeSocket } from '../net/fake_socket.ts';
import { fakePlatform } from '../platform/fake.ts';
import { KtWsManager } from './ws_manager.ts';

const second = 1000;
const hour = 3600 * second;

/**
 * An hour of the hall channel in simulated time, on a line that is cut, slow, refused or silent at random, with an app
 * that asks things and goes to the background now and then. Throws when something happens that never may.
 */
export async function playHour(seed: number) {
  const time = new SimulatedTime();
  const random = seededRandom(seed);
  const upTo = (milliseconds: number) => Math.floor(random() * milliseconds);
  const chance = (share: number) => random() < share;
  const report = { connections: 0, logins: 0, heartbeats: 0, requests: 0, answered: 0, failed: 0, longestGap: 0 };
  // Kept across connections, so a request repeated on a new line is noticed too.
  const sentRequests = new Set<number>();
  let isCalm = false;
  let isSilent = false;

  class Line extends FakeSocket {
    isDead = false;

    constructor(url: string) {
      super(url);
      report.connections++;
      const refused = !isCalm && chance(0.15);
      // One connection in ten may take up to about 20 seconds, the others 20 to 319 ms.
      time.after(20 + upTo(chance(0.1) && !isCalm ? 20 * second : 300), () => {
        // The socket may have been closed while it was still connecting.
        if (this.readyState !== 0) return;
        if (refused) return this.end();
        this.open();
        if (!isCalm) time.after(upTo(600 * second), () => this.cut());
      });
    }

    /** Most cuts are told at once; after some the line is dead and nobody knows. */
    private cut() {
      // A cut planned during the hour may fall due in the calm minute, and is dropped there.
      if (this.readyState !== 1 || isCalm) return;
      if (chance(0.7)) this.end(chance(0.5));
      else this.isDead = this.isSilent = true;
    }

    override send(data: string) {
      const { cmd, id, params } = JSON.parse(data);
      if (cmd === 'login') report.logins++;
      else if (cmd === 'heartbeat') report.heartbeats++;
      else if (sentRequests.has(params.n)) throw new Error(`request ${params.n} was sent twice`);
      else sentRequests.add(params.n);
      // What is swallowed here has already been counted as sent, so it may not be sent again on
      // the next line.
      if (isSilent || this.isDead) return;
      time.after(10 + upTo(chance(0.05) ? 12 * second : 200), () => {
        if (this.readyState === 1 && !this.isDead) this.receive(JSON.stringify({ id, result: { n: params.n } }));
      });
    }
  }

  try {
    globalThis.WebSocket = Line as never;
    fakePlatform();
    forgetMemory();
    await KtLocalStorage.setToken('token');
    await KtLocalStorage.setUserId(1);
    void KtWsManager.connect('ws://hall.test/hall');

    const open = new Set<number>();
    const ask = (n: number) => {
      report.requests++;
      open.add(n);
      // After a wrong reply or an unexpected error the number stays in `open`, so the check at the
      // end finds it as well.
      KtWsManager.send('ask', { n }).then(
        (reply) => {
          if (reply.n !== n) throw new Error(`request ${n} got the reply of ${reply.n}`);
          report.answered++;
          open.delete(n);
        },
        (error) => {
          if (!(error instanceof ApiError)) throw error;
          report.failed++;
          open.delete(n);
        },
      );
    };

    let lastLogin = 0;
    for (let now = 0, nextTrip = upTo(600 * second), silentUntil = 0; now < hour; ) {
      now += await time.pass(upTo(6 * second));
      ask(report.requests);
      if (chance(0.002)) silentUntil = now + upTo(90 * second);
      isSilent = now < silentUntil;
      if (KtWsManager.isLoggedIn) lastLogin = now;
      report.longestGap = Math.max(report.longestGap, now - lastLogin);
      if (now < nextTrip) continue;
      void KtWsManager.dispose();
      const before = report.connections;
      now += await time.pass(upTo(120 * second));
      if (report.connections > before) throw new Error('connected in the background');
      KtWsManager.reconnect();
      // Time in the background is no gap: the count starts anew here.
      lastLogin = now;
      nextTrip = now + upTo(600 * second);
    }

    isCalm = true;
    isSilent = false;
    // Long enough for what the hour left under way: connecting takes about 20 seconds at most, an
    // answer about 12.
    await time.pass(60 * second);
    if (!KtWsManager.isLoggedIn) throw new Error('not logged in after a calm minute');
    if (open.size) throw new Error(`requests without an end: ${[...open]}`);
    const lines = FakeSocket.all as Line[];
    // A dead line still counts as open for its socket, so it is left out by its own mark.
    if (lines.filter((line) => line.readyState === 1 && !line.isDead).length !== 1)
      throw new Error('more than one line');
    void KtWsManager.dispose();
    await time.pass(20 * second);
    if (time.left) throw new Error(`${time.left} timers left over`);
    return report;
  } catch (cause) {
    throw new Error(`Seed ${seed}: ${(cause as Error).message}`, { cause });
  } finally {
    FakeSocket.all = [];
    time.end();
  }
}

type Timer = { at: number; run: () => void; every?: number; isOfWorld?: boolean };

/** Takes the place of the real timers, and passes as fast as its events run. */
export class SimulatedTime {
  private now = 0;
  private lastId = 0;
  private readonly timers = new Map<number, Timer>();
  /**
   * Field initializers run before the constructor's body, so these are still the real timers.
   */
  private readonly real = { setTimeout, clearTimeout, setInterval, clearInterval };

  constructor() {
    const start = (run: () => void, delay = 0, every?: number) => {
      this.timers.set(++this.lastId, { at: this.now + delay, run, every });
      return this.lastId;
    };
    const clear = (id?: number) => void this.timers.delete(id ?? 0);
    Object.assign(globalThis, {
      setTimeout: (run: () => void, delay?: number) => start(run, delay),
      setInterval: (run: () => void, delay: number) => start(run, delay, delay),
      clearTimeout: clear,
      clearInterval: clear,
    });
    Object.assign(performance, { now: () => this.now });
  }

  /** What the world outside the app does, and when. */
  after(delay: number, run: () => void): void {
    this.timers.set(++this.lastId, { at: this.now + delay, run, isOfWorld: true });
  }

  /** How many timers the app still has. */
  get left(): number {
    return [...this.timers.values()].filter(({ isOfWorld }) => !isOfWorld).length;
  }

  async pass(milliseconds: number): Promise<number> {
    const until = this.now + milliseconds;
    for (;;) {
      // `setImmediate` isn't replaced: it lets pending promise callbacks run, which may start or
      // clear timers, before the next event is chosen.
      await new Promise(setImmediate); // all that follows from the last event
      // The sort is stable, so timers due at the same moment keep their order in the map.
      const [[id, next] = []] = [...this.timers].sort(([, a], [, b]) => a.at - b.at);
      if (!id || !next || next.at > until) break;
      this.now = next.at;
      // Moved on or deleted before it runs, so that a callback can clear its own interval for
      // good.
      if (next.every) next.at += next.every;
      else this.timers.delete(id);
      next.run();
    }
    this.now = until;
    return milliseconds;
  }

  end(): void {
    Object.assign(globalThis, this.real);
    // `now` was laid over the inherited method as an own property; deleting it uncovers the real
    // one.
    Reflect.deleteProperty(performance, 'now');
  }
}
