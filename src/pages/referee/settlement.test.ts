/*
 * Deals are decoded from bare records and given to settledTeams, sideOf and pointRateText, whose
 * results are compared as short text or numbers. One deal with a different finish order for each
 * room serves most cases, and each case changes only the part of the table that it is about.
 */
import { expect, test } from 'vitest';
import { decode } from '../../models/fields.ts';
import { TableGame, type TablePlayer } from '../../models/live_tables.ts';
import { pointRateText, settledTeams, sideOf } from './settlement.ts';

const groups = ['A1', 'A2', 'B1', 'B2'].map((uid) => ({ uid, name: uid }) as TablePlayer);
const members = groups.map(({ uid }) => ({ teamId: uid!.startsWith('A') ? 1 : 2, uid: uid! }));
const game = (record: object) => decode(TableGame, record);
const open = game({ finished_uid_open: ['B1', 'A1', 'A2', 'B2'], finished_uid_close: ['A2', 'B2', 'B1', 'A1'] });
const table = { groups, members, gameType: 1, isOpen: null };

/**
 * A copy, so the other cases keep their four seats. One number of 0 is enough to put everybody in
 * one list.
 */
const noTeams = members.with(3, { teamId: 0, uid: 'B2' });
// Places are counted before anybody is left out: without A1, who went out second, A2 still has
// place 3.
test.each([
  ['the team that was out first comes first', open, {}, 'B1 1, B2 4 | A1 2, A2 3'],
  ['the other room has a result of its own', open, { gameType: 3, isOpen: false }, 'A2 1, A1 4 | B2 2, B1 3'],
  ['who plays alone has no team', open, { gameType: 7 }, 'B1 1, A1 2, A2 3, B2 4'],
  ['a team without a number is none', open, { members: noTeams }, 'B1 1, A1 2, A2 3, B2 4'],
  ['who is not known is left out', open, { groups: groups.slice(1) }, 'B1 1, B2 4 | A2 3'],
  ['who still held cards has no place', game({ finished_uid_open: ['A2', 'B1'] }), {}, 'A2 1 | B1 2'],
  ['a deal without a result shows nobody', game({}), {}, ''],
  ['nor does one of which no seats are known', open, { members: [] }, ''],
])('%s', (_, deal, change, shown) => {
  const teams = settledTeams(deal, { ...table, ...change });
  expect(
    teams.map((team) => team.map(({ player, finishOrder }) => `${player.uid} ${finishOrder}`).join(', ')).join(' | '),
  ).toBe(shown);
});

test('everybody has the seat of their room', () => {
  // C1 sits nowhere and gets 1, east, like A1 who really sits there.
  const seats = game({ seats_uid_open: ['A1', 'B1', 'A2', 'B2'], seats_uid_close: ['B1', 'A1', 'B2', 'A2'] });
  expect(['A1', 'B1', 'A2', 'B2', 'C1'].map((uid) => sideOf(seats, null, uid))).toEqual([1, 2, 3, 4, 1]);
  expect(sideOf(seats, false, 'A2')).toBe(4);
});

// 0.57 * 100 is 56.99999999999999, which would be cut to 56.99 if it weren't rounded to eight
// places first.
test.each([
  [0.29, '29%'],
  [0.57, '57%'],
  [0.58, '58%'],
  [33.3 / 100, '33.3%'],
  [2 / 3, '66.66%'],
  [1, '100%'],
  [undefined, '0%'],
])('a share of %d is %s', (match_point_rate, text) => {
  expect(pointRateText(game({ team_data: [{ teamid: 2, match_point_rate }] }), 2)).toBe(text);
});
