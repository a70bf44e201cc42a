/*
 * Puts a phone as seat device at a table of the seeded `duplicate` match and checks what it shows
 * while rounds end, players move and lines break. Tests change the world through `controls`, let
 * fake seconds go by with `pass`, and then read the device's words, its table or its cut-off
 * state. The steps change `world` and `device` in place, so both are made anew before a test.
 * Nothing that waits on a timer happens until `pass` is awaited, so an expectation holds for that
 * moment only.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { UserLoginDeviceStateProvider } from '../../src/state/app.ts';
import { read } from '../../src/state/holder.ts';
import { KtToast } from '../../src/ui/feedback/KtToast.tsx';
import { controls, seedWorld, type World } from './areas/index.ts';
import { gameLines } from './game/lines.ts';
import { duplicate } from './match/seeded_ids.ts';
import { TablePhone } from './table_phone.ts';

const me = '13800000001';
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

let world: World;
let device: TablePhone;

// Fake timers come first, so that timers which the world and the device start are already fake
// ones.
beforeEach(() => {
  vi.useFakeTimers();
  world = seedWorld();
  controls.setMatch(world, duplicate, { entry_count: 4 });
  controls.goOn(world, duplicate);
  device = new TablePhone(world, duplicate);
});
// The device leaves while time is still fake, so what it clears are the timers it was given.
afterEach(() => {
  device.leave();
  vi.useRealTimers();
});

/** In the first round, at the device of my seat. */
async function play(): Promise<void> {
  await device.standAtSeat();
  device.open();
  await pass(2);
  controls.takeSeat(world, 'seat-device', me);
  await pass(6);
}

test('nobody is called to a seat that stays empty in the next round', async () => {
  await device.standAtSeat(20002);
  device.open();
  await pass(2);
  expect(device.words).toContain('瘦西湖张老师');
  // The team goes before the round ends, so the draw for round 2 finds nobody for this seat.
  controls.moveTeam(world, duplicate, me, 'is withdrawn');
  controls.endRound(world, duplicate);
  await pass(20);
  // The pattern is anchored at the first word, so a name called ahead of the waiting text would
  // fail it too.
  expect(device.words).toMatch(/^等待 第 2 轮 开赛 \S+ 您当前的座位为 南区2号位 请扫码入座!/);
});

test.each([
  ['the next draw', '第 3 轮', controls.endRound],
  ['the end of the match', '比赛已结束', controls.endMatch],
])('where a seat’s player has gone is said until %s, also if nobody sits down there', async (_, news, end) => {
  await play();
  const way = '南风知意 10001 您当前的座位为 东区2号位 请前往对应方位!';
  controls.moveTeam(world, duplicate, me, 'rests');
  controls.endRound(world, duplicate);
  await pass(20);
  expect(device.words).toContain(way);
  // The next round begins with the seat still empty, and the way must stay readable for the player
  // who left it.
  controls.goOn(world, duplicate);
  await pass(6);
  expect(device.words).toContain(way);
  end(world, duplicate);
  await pass(20);
  expect(device.words).toContain(news);
  expect(device.words).not.toContain('请前往对应方位!');
});

test.each(['hallIsAhead', 'hallIsBehind'] as const)('a player reads where to go, although %s', async (manner) => {
  controls.setManners(world, [manner]);
  await play();
  controls.moveTeam(world, duplicate, me, 'rests');
  controls.endRound(world, duplicate);
  // A Set keeps the order of first sight, so `at(-1)` is the phrase that was new last. An earlier
  // phrase that returns does not move to the end. Within this test the name hides the imported
  // `read`.
  const read = new Set<string>();
  for (let second = 0; second < 25; second++) {
    await pass(1);
    read.add(/开赛准备|请前往对应方位!|请扫码入座!/.exec(device.words)?.[0] ?? '');
  }
  expect([...read].at(-1)).toBe('请前往对应方位!');
});

test('whoever sits down before the score board names them is sent on by the own name', async () => {
  await device.standAtSeat();
  device.open();
  controls.endRound(world, duplicate);
  await pass(20);
  controls.drawAgain(world, duplicate);
  const { tel, about } = controls.seats(world).find(({ seat_id }) => seat_id === 10001)!;
  const name = about.split(' ').at(-1)!;
  // The name must be unknown to the device here, or the last expectation would prove nothing about
  // learning it later.
  expect(device.words).not.toContain(name);
  controls.takeSeat(world, 'seat-device', tel);
  controls.goOn(world, duplicate);
  await pass(10);
  controls.moveTeam(world, duplicate, tel, 'rests');
  controls.endRound(world, duplicate);
  await pass(20);
  expect(device.words).toMatch(new RegExp(`${name} \\d+ 您当前的座位为 \\S+ 请前往对应方位!`));
});

test('whoever sits down between two rounds keeps the seat, also where tables open late', async () => {
  controls.setManners(world, ['forgetsWhoWaits']);
  controls.setMatch(world, duplicate, { per_round_ready_time: [{ round: 1, seconds: 60 }] });
  await device.standAtSeat();
  device.open();
  controls.endRound(world, duplicate);
  await pass(20);
  controls.takeSeat(world, 'seat-device', controls.seats(world).find(({ seat_id }) => seat_id === 10001)!.tel);
  await pass(20);
  expect(device.words).toContain('等待 第二轮 第 1 副开始');
  controls.goOn(world, duplicate);
  await pass(10);
  expect(device.seesTable).toBe(true);
});

test('a table without a line is known as such until it is back, or its player has gone', async () => {
  await play();
  const state = read(UserLoginDeviceStateProvider);
  const setSilent = (silent: boolean) => controls.setGameServer(world, { silent });
  // Silence comes before the cut, so that a new line finds no answering server and the break
  // lasts.
  setSilent(true);
  controls.cutLines(world);
  await pass(60);
  expect(state.isCutOff).toBe(true);
  // Locking and waking the phone must not clear the state, as the server is still silent.
  device.setResumed(false);
  await pass(1);
  device.setResumed(true);
  await pass(60);
  expect(state.isCutOff).toBe(true);
  setSilent(false);
  await pass(20);
  expect(state.isCutOff).toBe(false);

  setSilent(true);
  controls.cutLines(world);
  await pass(5);
  expect(state.isCutOff).toBe(true);
  controls.placeSeatDevice(world, 'seat-device', duplicate); // and with it nobody
  await pass(20);
  expect(device.words).toContain('请扫码入座!');
  expect(state.isCutOff).toBe(false);
});

test.each<[string, number, () => void]>([
  ['both lines die without a word', 10, () => device.holdLines()],
  [
    'line to the hall has died without a word when the other one breaks',
    20,
    () => {
      device.holdLines('hall');
      // The hall's line is already held without a word when the game sockets close, so the device
      // gets only one open sign of trouble.
      for (const { socket } of gameLines(world)) socket.close();
    },
  ],
])('a player keeps the seat at a device whose %s, and is back within %i s', async (_, seconds, happen) => {
  await play();
  const say = vi.spyOn(KtToast, 'showToast');
  happen();
  await pass(seconds);
  expect(read(UserLoginDeviceStateProvider).isCutOff).toBe(false);
  await pass(40);
  expect(device.seesTable).toBe(true);
  expect(say).not.toHaveBeenCalledWith('设备验证超时');
});
