/*
 * Drives the one `KtWsManager` over fake sockets and a fake clock, with the test in the part of
 * the hall: it opens a socket, reads what was sent and answers by id. A connection counts as
 * logged in only after its login has been answered, so most tests start with `connect`, and those
 * about failures stop earlier or end the socket. The manager is shared by all tests and keeps its
 * last address, and whether it was ever logged in, even after `dispose`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountExceptionEvent, KtEvent, NewsEvent } from '../common/events.ts';
import { forgetMemory } from '../common/preferences.ts';
import { KtLocalStorage } from '../common/store.ts';
import { FakeSocket } from '../net/fake_socket.ts';
import { fakePlatform } from '../platform/fake.ts';
import { KtWsManager } from './ws_manager.ts';

const url = 'ws://hall.test/hall';
const lost = { code: -1, message: '网络异常，请稍后重试' };

beforeEach(async () => {
  vi.useFakeTimers();
  // Takes the random spread out of the rebuild pause, so a first rebuild comes after exactly 1000
  // ms.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  FakeSocket.install();
  fakePlatform();
  forgetMemory();
  await KtLocalStorage.setToken('secret');
  await KtLocalStorage.setUserId(7);
});
afterEach(async () => {
  await KtWsManager.dispose();
  await later(2000); // the phone asks what it has missed
  // A heartbeat, rebuild or reply limit that outlived its connection would show up here. It has to
  // be counted before the real timers return.
  expect(vi.getTimerCount()).toBe(0);
  vi.restoreAllMocks();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const later = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
const sent = (socket: FakeSocket) => socket.sent.map((text) => JSON.parse(String(text)));
const commandsOf = (socket: FakeSocket) => sent(socket).map(({ cmd }) => cmd);
/**
 * Replies to the newest frame on that socket, so it must be called before anything else is sent
 * there.
 */
const answer = (socket: FakeSocket, reply: object = { result: {} }) =>
  socket.receive(JSON.stringify({ id: sent(socket).at(-1).id, ...reply }));

/** The newest connection opens, and the hall accepts its login. */
async function accept(): Promise<FakeSocket> {
  const socket = FakeSocket.last;
  socket.open();
  // The login goes out only after token and user id have been read from the store; until then
  // there is no frame to answer.
  await later(0);
  answer(socket);
  await later(0);
  return socket;
}

async function connect(): Promise<FakeSocket> {
  // Not awaited: the promise waits for the socket to open, which happens only in `accept`.
  void KtWsManager.connect(url);
  await later(0);
  return accept();
}

/** What became of a request, as soon as it has ended. */
function request(cmd: string, params = {}) {
  // `value` stays undefined while the request is pending, which tells waiting from failed.
  const outcome: { value?: unknown } = {};
  KtWsManager.send(cmd, params).then(
    (result) => {
      outcome.value = result;
    },
    ({ code, message }) => {
      outcome.value = { code, message };
    },
  );
  return outcome;
}

test('a request says who asks what, and gets the reply that has its id', async () => {
  const socket = await connect();
  const [first, second] = [request('one', { a: 1, b: null }), request('two')];
  await later(0);
  const [login, one, two] = sent(socket);
  expect(login).toMatchObject({ jsonrpc: '2.0', cmd: 'login', params: { uid: 7, token: 'secret' } });
  expect(one).toEqual({ jsonrpc: '2.0', cmd: 'one', id: expect.stringMatching(/^[\da-f-]{36}$/), params: { a: 1 } });
  // The second request is answered first, so matching replies by order instead of id would swap
  // the results.
  socket.receive(JSON.stringify({ id: two.id, result: { x: 2 } }));
  socket.receive(JSON.stringify({ id: one.id, error: { code: -7, message: '不行' } }));
  await later(0);
  expect([first.value, second.value]).toEqual([{ code: -7, message: '不行' }, { x: 2 }]);
});

test('a line that is cut: what was sent fails, what was not goes out once on the next connection', async () => {
  const socket = await connect();
  const early = request('early');
  await later(0);
  socket.end();
  // The connection has just gone, so this request waits up to 5000 ms for a login, long enough for
  // the rebuild after 1000.
  const late = request('late');
  await later(999);
  expect(early.value).toEqual(lost);
  expect(FakeSocket.all).toHaveLength(1);
  await later(1);
  const next = await accept();
  expect(commandsOf(next)).toEqual(['login', 'late']);
  answer(next);
  await later(0);
  expect(late.value).toEqual({});
  expect(commandsOf(socket)).toEqual(['login', 'early']);
});

test('a hall that takes lines and ends them at once is asked less and less often', async () => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0);
  await connectWithoutAnswer();
  // The pause doubles up to 8 seconds. Only an accepted login resets it, so lines that merely open
  // keep it growing.
  for (const seconds of [1, 2, 4, 8, 8]) {
    const count = FakeSocket.all.length;
    FakeSocket.last.end();
    await later(seconds * 1000 - 1);
    expect(FakeSocket.all).toHaveLength(count);
    await later(1);
    expect(FakeSocket.all).toHaveLength(count + 1);
    FakeSocket.last.open();
    await later(0);
  }
  random.mockRestore();
});

test('a hall that restarts has its phones back one after the other', async () => {
  const pauses = [];
  for (const chance of [0, 0.25, 0.5, 1 - Number.EPSILON]) {
    vi.mocked(Math.random).mockReturnValue(chance);
    await connect();
    const count = FakeSocket.all.length;
    FakeSocket.last.end();
    let pause = 0;
    // Measures in steps of 100 ms: 1000 + 2000 * 0.25 gives 1500, and a chance just below 1 is
    // rounded up to 3000.
    for (; FakeSocket.all.length === count; pause += 100) await later(100);
    pauses.push(pause);
    // Also starts the retries afresh, so each round measures a first pause.
    await KtWsManager.dispose();
  }
  expect(pauses).toEqual([1000, 1500, 2000, 3000]);
});

test('after a break what others may have changed meanwhile loads anew', async () => {
  const socket = await connect();
  // If an earlier test has logged in, this login already asks for news; that has to pass before
  // the listener is set.
  await later(2000);
  const reload = vi.fn();
  const subscription = KtEvent.on(NewsEvent, reload);
  socket.end();
  await later(1000);
  expect(reload).not.toHaveBeenCalled();
  await accept();
  await later(2000);
  expect(reload).toHaveBeenCalledOnce();
  subscription.cancel();
});

test('a request fails when no connection comes in time, or no reply', async () => {
  const unsent = request('unsent');
  await later(4999);
  expect(unsent.value).toBeUndefined();
  await later(1);
  expect(unsent.value).toEqual(lost);
  const socket = await connect();
  const unheard = request('unheard');
  await later(10_000);
  expect(unheard.value).toEqual(lost);
  // When its five seconds are over, the request leaves the waiting set, so a later login doesn't
  // send it after all.
  expect(commandsOf(socket)).not.toContain('unsent');
});

test('a silent hall is left after three heartbeats, and its late failures spare the next connection', async () => {
  const socket = await connect();
  await later(40_000);
  // Beats go out at 10, 20, 30 and 40 s, and each waits 10 s for its reply. The third failure thus
  // falls at 40 s, together with the fourth beat.
  expect(commandsOf(socket)).toEqual(['login', 'heartbeat', 'heartbeat', 'heartbeat', 'heartbeat']);
  expect(FakeSocket.all).toHaveLength(1);
  socket.isSilent = true; // it doesn't even answer the goodbye
  // The rebuild starts after 1000 ms and first waits for the old socket to close, so a goodbye
  // without an answer may hold it up for 500 ms at most.
  await later(1500);
  const next = await accept();
  for (let beat = 0; beat < 6; beat++) {
    await later(10_000);
    answer(next);
  }
  expect(FakeSocket.all).toHaveLength(2);
  expect(KtWsManager.isLoggedIn).toBe(true);
});

test('a burst of reasons to rebuild makes one connection', async () => {
  const socket = await connect();
  for (let i = 0; i < 5; i++) {
    KtWsManager.reconnect();
    await later(900);
  }
  expect(FakeSocket.all).toHaveLength(1);
  // The last call came at 3600 ms and each one restarts the pause, so the rebuild is due at 4600.
  await later(100);
  expect(FakeSocket.all).toHaveLength(2);
  expect(socket.closeCode).toBe(1000);
});

test('a request waits for the rebuilt connection rather than go down with the old one', async () => {
  const socket = await connect();
  KtWsManager.reconnect(); // the app returns from the background
  // The old connection still counts as logged in here; only the pending rebuild makes the request
  // wait.
  request('late');
  await later(1000);
  const next = await accept();
  expect([commandsOf(socket), commandsOf(next)]).toEqual([['login'], ['login', 'late']]);
});

test('of two connections that are asked for at once only the newer is opened', async () => {
  const first = KtWsManager.connect(url);
  void KtWsManager.connect('ws://hall.test/other');
  // The second call closes the first connection before it has made a socket, and a closed one
  // refuses to open.
  expect(await first).toBe(false);
  await accept();
  await later(9000);
  expect(FakeSocket.all.map((socket) => socket.url)).toEqual(['ws://hall.test/other']);
});

test('a slow login is not torn down by the failure of the one before it', async () => {
  void KtWsManager.connect(url);
  await later(0);
  FakeSocket.last.open();
  await later(0);
  void KtWsManager.connect(url);
  await later(0);
  FakeSocket.last.open();
  // Closing the first connection fails its login. Were that to ask for a rebuild, it would come
  // after 1000 ms and replace the second connection within this wait.
  await later(3000);
  answer(FakeSocket.last);
  await later(0);
  expect(KtWsManager.isLoggedIn).toBe(true);
  expect(FakeSocket.all).toHaveLength(2);
});

test.each<[string, () => unknown]>([
  ['after a drop', () => FakeSocket.last.end()],
  ['with a rebuild on its way', () => KtWsManager.reconnect()],
  ['with a login on its way', () => connectWithoutAnswer()],
])('the background closes the line for good %s, until the app returns', async (_, prepare) => {
  await connect();
  await prepare();
  void KtWsManager.dispose();
  const count = FakeSocket.all.length;
  // Longer than the longest rebuild pause and the reply limit, so a forgotten timer would have
  // opened a socket by now.
  await later(60_000);
  expect(FakeSocket.all).toHaveLength(count);
  // Works without an address because the manager keeps the one of the last login.
  KtWsManager.reconnect();
  await later(1000);
  await accept();
  expect(KtWsManager.isLoggedIn).toBe(true);
});

/**
 * Stops where the line is open and the login, if one is stored, has been sent but not answered.
 */
async function connectWithoutAnswer() {
  void KtWsManager.connect(url);
  await later(0);
  FakeSocket.last.open();
  await later(0);
}

test('without a stored login the line stays silent', async () => {
  await KtLocalStorage.removeToken();
  void KtWsManager.connect(url);
  await later(0);
  FakeSocket.last.open();
  // With no login there are no heartbeats either, so nothing can fail and cause a rebuild.
  await later(60_000);
  expect(FakeSocket.last.sent).toEqual([]);
  expect(KtWsManager.isLoggedIn).toBe(false);
});

test('a refused login is tried again, and each refusal is told once', async () => {
  const messages: string[] = [];
  const subscription = KtEvent.on(AccountExceptionEvent, ({ message }) => messages.push(message));
  await connectWithoutAnswer();
  answer(FakeSocket.last, { error: { code: -10001, message: 'expired' } });
  // Covers the rebuild pause. The message itself comes from reading the frame, and the failed
  // login adds no second one.
  await later(1000);
  expect(messages).toEqual([expect.stringContaining('过期')]);
  await accept();
  expect(KtWsManager.isLoggedIn).toBe(true);
  subscription.cancel();
});
