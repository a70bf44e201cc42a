/*
 * Plays the server against the one shared `GameMessage`, on a fake socket and a fake clock. Before
 * each test a connection is made and opened, but no login is sent, so no heartbeat runs until a
 * test calls `onConnected`. The tests then let time pass, answer or stay silent, and look at the
 * frames sent, the reactions called and the sockets made. After each test no timer may be left,
 * since the channel lives on into the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeSocket } from './fake_socket.ts';
import { Decoder, Encoder } from './frame.ts';
import { GameMessage } from './game_message.ts';
import { PBNullHeartBeat } from './generated/messages.ts';

const reactions = { onConnected: vi.fn(), onDisconnected: vi.fn() };
const server = {
  send: (main: number, sub: number, body = new Uint8Array()) =>
    FakeSocket.last.receive(Encoder.gameEncode(main, sub, body)),
  /** Command ids and body of all that came in on the newest connection. */
  get received() {
    return FakeSocket.last.sent.map((frame) => Decoder.gameDecode(frame as Uint8Array));
  },
};

beforeEach(() => {
  vi.useFakeTimers({ now: 1_767_225_600_000 });
  // Forgets the calls but keeps implementations, so a test that gives `onDisconnected` a lasting
  // one has to reset it at its end.
  vi.clearAllMocks();
  FakeSocket.install();
  GameMessage.updateUrl('ws://table.test:9000/');
  GameMessage.init();
  // Not awaited: the promise waits for the socket to open, which happens only in the next line.
  void GameMessage.connect(reactions);
  FakeSocket.last.open();
});
afterEach(async () => {
  GameMessage.dispose();
  // Lets the closing of the socket run to its end before the timers are counted.
  await vi.advanceTimersByTimeAsync(1000);
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a silent server is noticed at the second heartbeat', async () => {
  GameMessage.onConnected();
  await vi.advanceTimersByTimeAsync(5999);
  expect(server.received).toEqual([[0, 1, new PBNullHeartBeat({ timestamp: 1_767_225_603_000 }).toBuffer()]]);
  expect(GameMessage.isConnected).toBe(true);
  // The beat at 3 s got no reply, so the one due at 6 s is not sent: the line is given up. Nothing
  // reconnects here, as the reaction is an empty mock.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(GameMessage.isConnected).toBe(false);
  expect(reactions.onDisconnected).toHaveBeenCalledTimes(1);
  expect(FakeSocket.all).toHaveLength(1);
});

test('a login must be answered, even by a refusal', async () => {
  GameMessage.sendLogin(7, 'secret');
  GameMessage.onRefused();
  // Far beyond the 10 s for an answer: the refusal has stopped that timer, and the line stays
  // open.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(GameMessage.isConnected).toBe(true);
  GameMessage.sendLogin(7, 'secret');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(GameMessage.isConnected).toBe(false);
  expect(reactions.onDisconnected).toHaveBeenCalledTimes(1);
});

test('a server that answers keeps its one heartbeat', async () => {
  GameMessage.onConnected();
  // The second call must replace the interval of the first; with both running, 40 beats would go
  // out in the 60 s, not 20.
  GameMessage.onConnected();
  for (let second = 0; second < 60; second += 3) {
    await vi.advanceTimersByTimeAsync(3000);
    server.send(0, 1);
  }
  expect(server.received).toHaveLength(20);
  expect(GameMessage.isConnected).toBe(true);
});

test('what was sent has been heard once a later heartbeat is answered, and not by the answer to an earlier one', async () => {
  GameMessage.onConnected();
  await vi.advanceTimersByTimeAsync(3000);
  const hear = vi.fn();
  // Two heartbeats are now on their way, the one of the interval and this one. Replies are matched
  // in order, so the first belongs to the older beat and must not count.
  void GameMessage.isHeard().then(hear);
  server.send(0, 1);
  await vi.advanceTimersByTimeAsync(0);
  expect(hear).not.toHaveBeenCalled();
  server.send(0, 1);
  // Also lets the 3 s limit of `isHeard` run out: its `false` comes too late to change the result,
  // but its timer would still be pending after the test.
  await vi.advanceTimersByTimeAsync(3000);
  expect(hear).toHaveBeenCalledWith(true);
});

test("the server's heartbeat comes back unchanged, also before the login", () => {
  const stamp = Uint8Array.of(8, 255, 255, 255, 255, 255, 255, 255, 255, 255, 1); // 2^64 - 1
  server.send(0, 4, stamp);
  expect(server.received).toEqual([[0, 4, stamp]]);
});

test('a new connection does not inherit the heartbeat of the old one', async () => {
  GameMessage.onConnected();
  await vi.advanceTimersByTimeAsync(3000);
  void GameMessage.connect(reactions);
  // Long enough for three beats of the old interval. The first of them would already give up the
  // line, as the beat at 3 s was never answered.
  await vi.advanceTimersByTimeAsync(10_000); // a slow network
  FakeSocket.last.open();
  expect(reactions.onConnected).toHaveBeenCalledTimes(2);
  expect(reactions.onDisconnected).not.toHaveBeenCalled();
  expect(server.received).toEqual([]);
  expect(FakeSocket.all.map((socket) => socket.readyState)).toEqual([3, 1]);
});

test('the table reconnects when the line is lost', async () => {
  reactions.onDisconnected.mockImplementationOnce(() => void GameMessage.connect(reactions));
  GameMessage.onConnected();
  FakeSocket.last.end();
  FakeSocket.last.open();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(GameMessage.isConnected).toBe(true);
  expect(FakeSocket.all).toHaveLength(2);
});

test('at once comes back only who was at the table, and not time and again', async () => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0);
  // `reconnect` keeps the count of earlier attempts; `connect` would start a new one each time,
  // and the pauses would not grow.
  reactions.onDisconnected.mockImplementation(() => GameMessage.reconnect());
  /** The server ends this line, perhaps after it has told how the table stands: how long it takes until the next one. */
  const pauseAfter = async (isJoined: boolean) => {
    const count = FakeSocket.all.length;
    GameMessage.onConnected();
    if (isJoined) GameMessage.onJoined();
    FakeSocket.last.end();
    let pause = 0;
    // The first step of 0 ms runs what is due now, so a line that comes back at once counts as 0.
    for (await vi.advanceTimersByTimeAsync(0); FakeSocket.all.length === count; pause++)
      await vi.advanceTimersByTimeAsync(1000);
    expect(FakeSocket.all).toHaveLength(count + 1);
    FakeSocket.last.open();
    return pause;
  };
  const pauses = [];
  for (const isJoined of [false, false, true, false, true, true, false]) pauses.push(await pauseAfter(isJoined));
  // The third line had joined: it is back at once, and the pauses start again at 1. The fifth and
  // sixth had joined too, but so soon after it that they wait 2 and 4 s like the others.
  expect(pauses).toEqual([1, 2, 0, 1, 2, 4, 8]);
  expect(await pauseAfter(true)).toBe(0);
  random.mockRestore();
  reactions.onDisconnected.mockReset();
});

test('the players of a server that restarts are back within a second, but not in the same moment', async () => {
  reactions.onDisconnected.mockImplementation(() => GameMessage.reconnect());
  const pauses = [];
  for (const chance of [0.1, 0.5, 0.9]) {
    const random = vi.spyOn(Math, 'random').mockReturnValue(chance);
    // A new `connect` for each chance, so that no round inherits the pauses of the one before.
    void GameMessage.connect(reactions);
    FakeSocket.last.open();
    GameMessage.onJoined();
    const count = FakeSocket.all.length;
    FakeSocket.last.end();
    let pause = 0;
    for (; FakeSocket.all.length === count; pause += 100) await vi.advanceTimersByTimeAsync(100);
    pauses.push(pause);
    random.mockRestore();
  }
  expect(pauses).toEqual([100, 500, 900]);
  reactions.onDisconnected.mockReset();
});

test('a frame goes to the last handler of its two ids; others do no harm', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  GameMessage.regester(17, 4099, first);
  GameMessage.regester(17, 4099, second);
  server.send(17, 9999);
  server.send(4099, 17);
  FakeSocket.last.receive('text');
  // The error comes out of `receive` because the fake socket calls its handler directly. The next
  // frame must still arrive.
  expect(() => FakeSocket.last.receive(new Uint8Array(9))).toThrow(RangeError);
  server.send(17, 4099, Uint8Array.of(1));
  expect(first).not.toHaveBeenCalled();
  expect(second.mock.calls).toEqual([[Uint8Array.of(1)]]);
});
