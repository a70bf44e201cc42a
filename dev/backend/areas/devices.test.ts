/*
 * Checks who is refused a seat at a seat device, and whose scores the device is shown. Each test
 * gets a new world in which device `d1` stands at a seat of the match `realCards`. No test
 * connects a socket, so even the right request ends in a refusal: that the device isn't online.
 */
import { beforeEach, expect, test } from 'vitest';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { realCards, tournament } from '../match/seeded_ids.ts';
import { newUser } from '../world/accounts.ts';
import { hallAnswers } from './devices.ts';
import { controls, seedWorld, type World } from './index.ts';
import * as matches from './live.ts';

/** Its first player sits in the East of the first table, where the device stands. */
const device = { device_uid: 10009, matchid: realCards, device_id: 'd1' };

let world: World;
beforeEach(() => {
  world = seedWorld();
  // Without further arguments the device is bound and stands at seat 10001.
  controls.placeSeatDevice(world, 'd1', realCards);
  controls.goOn(world, realCards);
});
/**
 * A function, because the world is replaced before each test.
 */
const course = () => world.game.courses[realCards];

// A row holds its name, what differs from the right request, the expected message and, if needed,
// a change to the world beforehand. The checks run in a fixed order, so a row must pass the
// earlier ones to reach its own. The late player counts as seated only because round 1 and seat
// 30001 are what the plan says.
test.each<[string, object, string, (() => void)?]>([
  ['somebody who sits elsewhere', { uid: 10002 }, '您的座位为1号桌-南位，请前往该座位'],
  ['a stranger', { uid: 10010 }, '您没有参加本场比赛'],
  ['another device', { device_id: 'd2' }, '该设备不属于本场比赛'],
  ['the code of another login', { device_uid: 10001 }, '该设备不属于本场比赛'],
  ['the code of another match', { matchid: tournament }, '该设备不属于本场比赛'],
  ['a match that doesn’t exist', { matchid: 5 }, '赛事不存在'],
  ['a device that isn’t there', {}, '座位设备没有联网，请联系工作人员'],
  [
    'a late player',
    {},
    '该座位已有人入座',
    () => Object.assign(world.seatDevices[0], { player: { uid: 10003, round: 1, seat: 30001 } }),
  ],
  [
    'a rest before the seats are drawn',
    {},
    '座位尚未编排，请稍候',
    () => Object.assign(course(), { state: MatchState.resting }),
  ],
  ['a match that is over', {}, '比赛已结束', () => Object.assign(course(), { state: MatchState.over })],
])('a seat is refused to %s', (_, { uid = 10001, ...values }: { uid?: number }, message, happen) => {
  // Belongs to no team of the match, which makes this user the stranger.
  world.users.push(newUser(10010, '86', '13800000010'));
  happen?.();
  const user = world.users.find(({ user_id }) => user_id === uid)!;
  expect(() => hallAnswers.userLoginDevice(world, user, { ...device, ...values })).toThrow(message);
});

test('a device is told the scores of whoever is to sit there', () => {
  // The device asks with its own account, 10009, yet the board shows the team of 10001, whose seat
  // it stands at.
  const account = world.users.find(({ user_id }) => user_id === device.device_uid)!;
  const { scoreboard } = matches.hallAnswers.getMatchScoreboard(world, account, { matchid: realCards });
  expect(scoreboard.team_data?.groups).toMatchObject([
    { uid: '10001', sid_real: 10001 },
    { uid: '10003', sid_real: 30001 }, // the partner of this round
  ]);
});
