/*
 * Pins the arithmetic of the look-ups and their answers to null and unknown codes.
 */
import { expect, test } from 'vitest';
import { DirectionType, GameType, MagicCardValue, MatchMode, PerRoundMode, VipLevel } from './enums.ts';

// 45003 is 4 * 10000 + 5003: north, and past 5000, so table 3 of the closed room. There is no side
// 5, so 55000 falls back to east.
test.each([
  [13002, 3002, DirectionType.east, true],
  [15001, 1, DirectionType.east, false],
  [15000, 0, DirectionType.east, true],
  [20003, 3, DirectionType.south, true],
  [45003, 3, DirectionType.north, false],
  [55000, 0, DirectionType.east, true],
  [null, 0, DirectionType.east, true],
])('seat code %s: table %i, side %i, in the open room: %s', (code, table, side, open) => {
  expect(DirectionType.getSeatNum(code)).toBe(table);
  expect(DirectionType.getSeatSide(code)).toBe(side);
  expect(DirectionType.isOpenRoom(code)).toBe(open);
});

test('one pair of partners is listed before the other', () => {
  const byOrder = (a: number, b: number) => DirectionType.getDirectionOrder(a) - DirectionType.getDirectionOrder(b);
  // 7 is no side and gets place 9999, behind the four.
  expect([7, 4, 3, 2, 1].sort(byOrder)).toEqual([1, 3, 2, 4, 7]);
});

// Levels start at 2: 12 rises reach 14, the ace, and a 13th passes it. An unknown name caps at 2,
// so one rise gives 2+.
test.each([
  ['A', 12, 'A'],
  ['A', 13, 'A+'],
  ['10', 3, '5'],
  ['K', 0, '2'],
  ['Q', 20, 'Q+'],
  [null, 0, '2'],
  ['?', 1, '2+'],
])('up to %s after %i rises: %s', (overOption, levelUps, name) => {
  expect(MagicCardValue.getFinalLevelName(overOption, levelUps)).toBe(name);
});

test('codes that are new to the app still get an answer', () => {
  expect([MatchMode.getName(4), PerRoundMode.getName(null), DirectionType.getText(0)]).toEqual(['--', '', '--']);
  // Only 6 and 7 are entered alone, so null counts as teams.
  expect([GameType.isMulti(3), GameType.isMulti(7), GameType.isMulti(null)]).toEqual([true, false, true]);
  expect([GameType.getName(4), GameType.getName(5)]).toEqual(['复式四人团体瑞士移位赛', '未知']);
  expect([VipLevel.getVipIcon(4), VipLevel.getVipName(4)]).toEqual(['assets/images/common/img_vip0.png', '大众会员']);
});
