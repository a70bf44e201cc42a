/*
 * Pins down how `decode` treats the server's JSON, with the account records as examples: what is
 * converted, what is refused and under which path, and what becomes of absent and unknown keys.
 */
import { describe, expect, test } from 'vitest';
import { PreLoginData, PreLoginUserInfo, UserInfo } from './account.ts';
import { decode } from './fields.ts';

describe('reading the account', () => {
  // Cut toward zero, -2.9 gives -2, where rounding down would give -3. Months count from 0 in a
  // Date, so 4 is May. Digits beyond milliseconds are dropped.
  test.each([
    [{ user_id: 12.9 }, 'user_id', 12],
    [{ user_id: -2.9 }, 'user_id', -2],
    [{ login_time: null }, 'login_time', null],
    [{ login_time: '2024-05-01T10:20:30' }, 'login_time', new Date(2024, 4, 1, 10, 20, 30)],
    [{ login_time: '2024-05-01 10:20:30' }, 'login_time', new Date(2024, 4, 1, 10, 20, 30)],
    [{ login_time: '2024-05-01T10:20:30.123456Z' }, 'login_time', new Date(Date.UTC(2024, 4, 1, 10, 20, 30, 123))],
    [{ login_time: '2024-05-01' }, 'login_time', new Date(2024, 4, 1)],
  ] as const)('%j', (json, key, value) => {
    expect(decode(UserInfo, json)[key]).toEqual(value);
  });

  // Month 13 fits the pattern and fails only as an invalid Date. List positions in a path count
  // from 0, and a fault in the outermost value has no path, hence `value`.
  test.each([
    [{ user_id: '12' }, 'user_id: expected number'],
    [{ user_token: 5 }, 'user_token: expected string'],
    [{ login_time: 'yesterday' }, 'login_time'],
    [{ login_time: '2024-13-01' }, 'login_time'],
    [{ game_props: [{}, 5] }, 'game_props.1'],
    [[], 'value'],
    [null, 'value'],
  ])('%j is refused', (json, message) => {
    expect(() => decode(UserInfo, json)).toThrow(message);
  });

  test('a refusal never repeats the value', () => {
    expect(() => decode(UserInfo, { login_time: 'secret' })).not.toThrow('secret');
  });

  // `JSON.stringify` leaves out undefined, so the count holds only if absent keys are null. It
  // changes with each field added to `UserInfo`.
  test('an empty account is written with every key', () => {
    const written = Object.entries(JSON.parse(JSON.stringify(decode(UserInfo, { unknown: 1 }))));
    expect(written).toHaveLength(66);
    expect(written.every(([, value]) => value === null)).toBe(true);
  });

  test("a seat device's player is read on as the logged-in user", () => {
    const player = decode(PreLoginUserInfo, {
      user_id: 7,
      points: 3,
      reg_time: '2024-05-01T10:20:30Z',
      game_props: [{ stocks: 2 }],
    });
    // The detour through JSON turns Dates back into ISO texts, which `time` needs.
    const user = decode(UserInfo, JSON.parse(JSON.stringify(player)));
    expect(user).toMatchObject({
      user_id: 7,
      reg_time: player.reg_time,
      is_set_nickname: null,
      game_props: [{ stocks: 2 }],
    });
    expect(user).not.toHaveProperty('points');
  });

  test('a number is no truth value', () => {
    expect(() => decode(PreLoginData, { match_device_bind_status: 1 })).toThrow('match_device_bind_status');
  });
});
