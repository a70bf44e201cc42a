/*
 * Checks how `WebSocketManager` opens, reopens and closes its connection, with a fake socket and
 * fake timers in place of network and clock. A test usually calls `connect` and then plays the
 * server through `FakeSocket.last`, which opens, ends or receives. The manager answers through its
 * reactions, which `create` collects in one list, so their order is checked as well as their
 * content. Time moves only when a test advances it; until then no pause and no limit runs out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { KtEvent, OnlineEvent } from '../common/events.ts';
import { FakeSocket } from './fake_socket.ts';
import { PBReqSit } from './generated/messages.ts';
import { WebSocketManager } from './web_socket_manager.ts';

beforeEach(() => {
  vi.useFakeTimers();
  FakeSocket.install();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A manager that writes down what it reports. */
function create(url = 'ws://hall.test:8000/ws') {
  const reports: unknown[] = [];
  const note = (name: string) => (): void => {
    reports.push(name);
  };
  // The manager looks up each reaction on this very object when it calls it, so a test may replace
  // one after `create`. What is replaced no longer writes into `reports`.
  const reactions = {
    onMessage: (data: string | Uint8Array) => void reports.push(data),
    onConnected: note('connected'),
    onDisconnected: note('disconnected'),
    onDone: note('done'),
    onError: note('error'),
  };
  return { manager: new WebSocketManager(url, reactions), reactions, reports };
}

test.each([
  ['at the latest', 0, 1],
  ['at the earliest', 1 - Number.EPSILON, 0.5],
])('a refused connection is tried after longer and longer pauses until it opens: %s', async (_, chance, share) => {
  // `nextPause` takes off half of what chance says: 0 leaves the full pause, a number just below 1
  // leaves half. The first pause is thus 1000 ms or 500 ms, and the two rows mark the ends of the
  // range.
  const random = vi.spyOn(Math, 'random').mockReturnValue(chance);
  const { manager, reports } = create();
  const first = manager.connect();
  FakeSocket.last.end();
  expect(await first).toBe(false);
  // A millisecond before each pause is over there is no new socket, a millisecond after it there
  // is. Doubling would make the fifth pause 16 s, but `Retries` stops at 8. The last socket isn't
  // ended, so that it can open below.
  for (const [i, seconds] of [1, 2, 4, 8, 8].entries()) {
    await vi.advanceTimersByTimeAsync(seconds * share * 1000 - 1);
    expect(FakeSocket.all).toHaveLength(i + 1);
    expect(manager.reconnectAttempts).toBe(i + 1);
    await vi.advanceTimersByTimeAsync(2);
    expect(FakeSocket.all).toHaveLength(i + 2);
    if (i < 4) FakeSocket.last.end();
  }
  FakeSocket.last.open();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(FakeSocket.all).toHaveLength(6);
  expect(reports).toEqual(['error', 'error', 'error', 'error', 'error', 'connected']);
  expect(manager).toMatchObject({ isConnected: true, reconnectAttempts: 0 });
  random.mockRestore();
});

test('whoever has a network again need not wait for the next attempt', async () => {
  const { manager } = create();
  // No attempt has failed yet, so `reconnectAttempts` is 0 and the event opens nothing.
  KtEvent.fire(new OnlineEvent());
  await vi.advanceTimersByTimeAsync(0);
  expect(FakeSocket.all).toHaveLength(0);
  manager.connect();
  FakeSocket.last.end();
  await vi.advanceTimersByTimeAsync(1);
  // The pause lasts at least half a second and only 1 ms has passed, so the second socket is the
  // work of this event.
  KtEvent.fire(new OnlineEvent());
  await vi.advanceTimersByTimeAsync(0);
  FakeSocket.last.open();
  // Opening has set the count back to 0: this event must not lead to a third socket.
  KtEvent.fire(new OnlineEvent());
  await vi.advanceTimersByTimeAsync(60_000);
  expect(FakeSocket.all).toHaveLength(2);
});

test('a connection that nobody answers is given up after ten seconds, and tried again', async () => {
  const { manager, reports } = create();
  const first = manager.connect();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await first).toBe(false);
  // The pause after the first failure is one second at most, so the second socket exists by now,
  // and its own ten seconds aren't over.
  await vi.advanceTimersByTimeAsync(3000);
  FakeSocket.last.open();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(FakeSocket.all).toHaveLength(2);
  expect(reports).toEqual(['error', 'connected']);
});

test.each([
  ['closed by the server', false, 'done'],
  ['broken', true, 'error'],
])('an open connection that is %s opens again', async (_, withError, report) => {
  const { manager, reports } = create();
  manager.connect();
  FakeSocket.last.open();
  FakeSocket.last.end(withError);
  expect(manager.isConnected).toBe(false);
  await vi.advanceTimersByTimeAsync(3000);
  FakeSocket.last.open();
  expect(FakeSocket.all).toHaveLength(2);
  // The cause is reported before the end of the connection, and once: `hasEnded` drops the close
  // that follows an error.
  expect(reports).toEqual(['connected', report, 'disconnected', 'connected']);
});

test('a reaction that fails does not end the attempts', async () => {
  const { manager, reactions } = create();
  reactions.onDisconnected = () => {
    throw new Error('no page');
  };
  manager.connect();
  FakeSocket.last.open();
  // The error passes through `end`, but its `finally` has by then marked the connection as closed
  // and set the next attempt.
  expect(() => FakeSocket.last.end()).toThrow('no page');
  await vi.advanceTimersByTimeAsync(3000);
  FakeSocket.last.open();
  expect(manager.isConnected).toBe(true);
});

type Created = ReturnType<typeof create>;
test.each<[string, (created: Created) => void, unknown[]]>([
  ['before it connects', ({ manager }) => manager.dispose(), []],
  [
    'while it opens',
    ({ manager }) => {
      manager.connect();
      manager.dispose();
    },
    [],
  ],
  [
    'as it opens',
    ({ manager, reactions }) => {
      // This replaces the reaction that would note 'connected', so the list stays empty although
      // the socket did open.
      reactions.onConnected = () => manager.dispose();
      manager.connect();
      FakeSocket.last.open();
    },
    [],
  ],
  [
    'while it is open',
    ({ manager }) => {
      manager.connect();
      FakeSocket.last.open();
      manager.dispose();
      FakeSocket.last.receive('too late');
    },
    ['connected'],
  ],
  [
    'as it ends',
    ({ manager, reactions }) => {
      // Disposal happens in the middle of `end`, whose `finally` still calls `attemptReconnect`.
      // That must see `isDisposed` and set no timer.
      reactions.onDisconnected = () => manager.dispose();
      manager.connect();
      FakeSocket.last.open();
      FakeSocket.last.end();
    },
    ['connected', 'done'],
  ],
  [
    'before the next attempt',
    ({ manager }) => {
      manager.connect();
      FakeSocket.last.end();
      manager.dispose();
    },
    ['error'],
  ],
])('disposed %s, it stays silent and closed', async (_, act, expected) => {
  const created = create();
  act(created);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await created.manager.connect()).toBe(false);
  expect(created.manager.sendMessage('hello')).toBe(false);
  expect(created.reports).toEqual(expected);
  // The first case makes no socket at all, the others one.
  expect(FakeSocket.all.length).toBeLessThan(2);
  expect(FakeSocket.all.every((socket) => socket.readyState === 3)).toBe(true);
  // The opening limit, the next attempt and the half second for closing each have a timer, and one
  // left behind would be counted here.
  expect(vi.getTimerCount()).toBe(0);
});

test('a connection that is disposed while it opens counts as refused', async () => {
  const { manager } = create();
  const opening = manager.connect();
  await manager.dispose();
  expect(await opening).toBe(false);
  expect(FakeSocket.last.closeCode).toBe(1000);
});

test('on a dead line, disposing takes half a second', async () => {
  const { manager } = create();
  manager.connect();
  FakeSocket.last.open();
  // The close gets no answer, so the helper's limit rejects after 500 ms. `dispose` logs that and
  // resolves all the same.
  FakeSocket.last.isSilent = true;
  const disposed = vi.fn();
  manager.dispose().then(disposed);
  await vi.advanceTimersByTimeAsync(499);
  expect(disposed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(disposed).toHaveBeenCalled();
});

test('several calls of connect open one connection', async () => {
  const { manager } = create();
  const opening = Promise.all([manager.connect(), manager.connect()]);
  FakeSocket.last.open();
  expect(await opening).toEqual([true, true]);
  expect(await manager.connect()).toBe(true);
  FakeSocket.last.end();
  manager.connect(); // instead of the attempt that is due in 3 s
  // The second socket never opens, and its limit runs out just as this time ends. The pause after
  // that lasts at least a second, so no third socket appears.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(FakeSocket.all).toHaveLength(2);
});

test('texts, bytes and messages pass', () => {
  const { manager, reports } = create();
  expect(manager.sendMessage('too early')).toBe(false);
  manager.connect();
  FakeSocket.last.open();
  expect(manager.sendMessage('{"cmd":"heartbeat"}')).toBe(true);
  // Both ids can be found in the frame below as two bytes each, 0, 17 and 0, 4. The message comes
  // last: 8, 2 is protobuf for field 1 with the value 2.
  manager.sendPBMessage(17, 4, new PBReqSit({ sid: 2 }));
  expect(FakeSocket.last.sent).toEqual([
    '{"cmd":"heartbeat"}',
    Uint8Array.of(0, 0, 0, 12, 0, 2, 0, 17, 0, 4, 0, 0, 8, 2),
  ]);
  FakeSocket.last.receive('{"id":"1"}');
  FakeSocket.last.receive(Uint8Array.of(1, 2));
  expect(reports).toEqual(['connected', '{"id":"1"}', Uint8Array.of(1, 2)]);
});

test('an address that is none fails at once, for good', async () => {
  // The constructor throws before the opening limit is set, so the caller gets the error and no
  // further attempt is planned.
  await expect(create('not an address').manager.connect()).rejects.toThrow();
  expect(vi.getTimerCount()).toBe(0);
});
