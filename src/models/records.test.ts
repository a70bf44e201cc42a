/*
 * Checks deals and match results from decoding to the text that is shown. The first cases pin down
 * which keys each kind of record keeps, the next ones how players, places, gains and the order of
 * deals are worked out from a decoded deal. The last ones run one fixed set of figures through
 * different rules and compare the finished lines, once for the poster and once for the records.
 */
import { expect, test } from 'vitest';
import { gainOf, isInOpenRoom, placeOf, playersByTeam, playersOf, roundPointsOf, SorterUtil } from './deals.ts';
import { convert, decode } from './fields.ts';
import { byFormat, figuresOf, textOf, titles, totalOf } from './formats.ts';
import { Game, Hand, HandRecordsItemData, MatchHandRecordsV2Data } from './hands.ts';
import { Conf, HandRecordDataV2 } from './match_log.ts';
import { MatchLogRankData } from './rankings.ts';

const deal = (json: object): Game => decode(Game, json);
/**
 * The seats are out of order on purpose, so that a test can't pass by keeping the input's order.
 * Seats 1 and 3 form team '1', seats 2 and 4 team '0'.
 */
const seats = [4, 2, 3, 1].map((sid) => ({ sid, player: { uid: `1000${sid}`, teamId: String(sid % 2) } }));

test.each([
  ['cards', { records: [{ cards: ['5'] }] }],
  ['the id of a player', { table_info: { seatInfos: [{ player: { uid: 7 } }] } }],
  ['the number of a team', { result: { userdata: [{ teamid: '7' }] } }],
])('a deal is refused whole if %s came in another kind', (_, json) => {
  expect(() => deal(json)).toThrow(TypeError);
});

test('a collected deal is read on as any other', () => {
  // The record's key is `current_maigc`, spelled like that; `current_magic` is unknown to it and
  // gets dropped.
  const json = {
    table_info: { out_card_time: 15, played_game_num: 3 },
    result: { userdata: [{ point: '1.5', current_maigc: 4, current_magic: 5 }] },
  };
  const hand = decode(Hand, json);
  expect(convert(Game, hand)).toEqual(deal(json));
  // `toEqual` ignores the order of keys, so the order is checked separately: it comes from the
  // record, not from the JSON.
  expect(Object.keys(hand.table_info!).at(-1)).toBe('time_bank');
  expect(Object.keys(deal(json).table_info!).at(-1)).toBe('played_game_num');
});

test('the oldest records know less of a seat', () => {
  const seat = { sid: 1, sid_real: 10_001, player: { uid: '7', teamId: '1' } };
  const { table_info } = decode(HandRecordsItemData, { table_info: { seatInfos: [seat] } });
  const player = { uid: '7', nick: null, icon: null };
  expect(table_info!.seatInfos).toEqual([{ sid: 1, player, cards: null, cardsnum: null }]);
});

test('a match beside collected deals keeps its rules as they came', () => {
  // `entry_start_lefttime` has one t more than the record's key, so its value isn't picked up and
  // the field stays null.
  const json = { game_type: 6.9, co_organizer: [{ id: 1 }], entry_start_lefttime: 5 };
  expect(decode(Conf, json)).toMatchObject({ game_type: 6, co_organizer: [{ id: 1 }], entry_start_leftime: null });
  expect(() => decode(HandRecordDataV2, json)).toThrow('co_organizer');
});

test('partners sit beside each other', () => {
  expect(playersOf(deal({ table_info: { seatInfos: seats } })).map(({ uid }) => uid)).toEqual([
    '10001',
    '10003',
    '10002',
    '10004',
  ]);
  // Without seat 4, team '0' has one player left and is omitted entirely. The same happens below
  // to team '1' when seat 3 has no player.
  expect([...playersByTeam(deal({ table_info: { seatInfos: seats.slice(1) } })).keys()]).toEqual(['1']);
  const withoutWest = seats.map((seat) => (seat.sid === 3 ? { ...seat, player: null } : seat));
  const [team, ...others] = playersByTeam(deal({ table_info: { seatInfos: withoutWest } })).values();
  expect([team.map(({ uid }) => uid), others]).toEqual([['10002', '10004'], []]);
});

test('a deal as it ended', () => {
  const userdata = [
    { teamid: 1, lvups: 2, point: '3.5', round_point: '-2' },
    { teamid: 2, point: '?' },
  ];
  const ended = deal({ table_info: { seatInfos: seats }, result: { uids: ['10003', '10001'], userdata } });
  expect(playersOf(ended).map((player) => placeOf(ended, player))).toEqual(['二游', '头游', '', '']);
  // Team 2 has no `lvups` and an unreadable `point`, and team 3 has no entry at all; these cases
  // give '0' rather than an empty text. Only the points carry a plus sign.
  expect([1, 2, 3].map((team) => gainOf(ended, team, false))).toEqual(['2', '0', '0']);
  expect([1, 2, 3].map((team) => gainOf(ended, team, true))).toEqual(['+3.5', '0', '0']);
  expect(roundPointsOf(ended, 1)).toBe('-2');
});

test('deals stand in the order in which they were played, the open room first', () => {
  const played = (round: number | null, games: number, sid_real = 10_001) =>
    deal({ table_info: { round, games, seatInfos: [{ sid_real }] } });
  const inOrder = [played(1, 2), played(1, 2, 15_003), played(2, 1), played(null, 1), deal({})];
  // The input is a reversed copy, so `inOrder` itself stays as the expected result. Deals without
  // a round go last, and a deal without a table comes after them.
  expect(SorterUtil.sortGames([...inOrder].reverse())).toEqual(inOrder);
  expect(inOrder.map(isInOpenRoom)).toEqual([true, false, true, true, true]);
});

test('the log lists matches by format', () => {
  // Types 5, 0 and null belong to no format and vanish. Types 1 and 2 share one, where the matches
  // keep their input order: 2, then 1.
  const shown = byFormat([3, 5, 2, 0, 1, null, 6], (type) => type);
  expect(shown.map(({ title, matches }) => [title, matches])).toEqual([
    ['四人竞技', [6]],
    ['复式双人瑞士移位赛', [2, 1]],
    ['复式四人团体瑞士移位赛', [3]],
  ]);
});

/**
 * The third decimals test the cut to two places: 12.345 must read 12.34, and -2.345 must read
 * -2.34.
 */
const team = { total_score: 12.345, total_diff_score: -3, total_wins: 2, total_lvups: 5, avg_points: 0.5 };
const round = { avg_points: 0.1234, diff_score: -2.345, result: -1, lvups: 3, vs_score: 1 };
const read = (place: 'records' | 'poster', rules: { gameType: number; isFixedTeammates?: boolean }) => {
  // `rules` is spread last so that a row can override the defaults. `countsPoints` is derived from
  // it, as a row that set the two separately could contradict itself.
  const match = {
    ...{ perOverOption: '6', isFixedTeammates: false, isPerRoundOver: false, isOverA: false, ...rules },
    countsPoints: rules.gameType === 6 && !rules.isFixedTeammates,
  };
  // Only the poster gets `field_points` for the round. In the records it stays null and reads 0,
  // as do other figures missing from the literals.
  const values = {
    total: totalOf(decode(MatchLogRankData, team)),
    round: { ...decode(MatchHandRecordsV2Data, round), ...(place === 'poster' && { field_points: 12.345 }) },
  };
  // Joining in the order given by `figuresOf` lets one string check the choice, order, title and
  // format of the figures. A part without figures yields an empty string.
  return (['total', 'round'] as const).map((part) =>
    figuresOf(match, part, place)
      .map((figure) => `${titles[figure]} ${textOf(match, figure, values[part])}`)
      .join(', '),
  );
};

test.each([
  [{ gameType: 6 }, '', ''],
  [
    { gameType: 7, levelCardType: 1 },
    '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5',
    '积分 0, 级差分 -2.34, 胜负 负, 升级数 3, 对手分 1',
  ],
  [
    { gameType: 8, levelCardType: 3 },
    '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5',
    '积分 0, 级差分 -2.34, 胜负 负, 最终级数 5, 升级数 3, 对手分 1',
  ],
  [
    { gameType: 8, levelCardType: 3, isOverA: true },
    '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5',
    '积分 0, 级差分 -2.34, 胜负 负, 升级数 3, 对手分 1',
  ],
  [
    { gameType: 7, levelCardType: 3, isOverA: true },
    '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5',
    '积分 0, 级差分 -2.34, 胜负 负, 升级数 3, 对手分 1',
  ],
  [
    { gameType: 1 },
    '场分 0, 平均得分率 50.00%, 胜轮数 2, 升级数 5',
    '场分 12.34, 平均得分率 12.34%, 胜负 负, 升级数 3, 对手分 1',
  ],
  [{ gameType: 3 }, '级差分 -3, 胜轮数 2, 升级数 5, 对手分 0', '级差分 -2.34, 胜负 负, 升级数 3, 对手分 1'],
])('the poster of a result where the rules are %o', (match, ...expected) => {
  expect(read('poster', match)).toEqual(expected);
});

// Individual matches of type 6 show signed points, but with fixed teammates they show levels
// instead, where `perOverOption` '6' reads 6+.
test.each([
  [{ gameType: 6 }, '积分 +12.34', ''],
  [{ gameType: 6, isFixedTeammates: true, isPerRoundOver: true }, '升级数 5, 最终级数 6+', ''],
  [
    { gameType: 7, isOverA: true },
    '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5',
    '积分 0, 级差分 -2.34, 胜负 负, 升级数 3, 对手分 1',
  ],
  [{ gameType: 7 }, '积分 12.34, 级差分 -3, 胜轮数 2, 升级数 5', '积分 0, 级差分 -2.34, 胜负 负, 升级数 3, 对手分 1'],
  [{ gameType: 2 }, '场分 0, 平均得分率 50.00%, 胜轮数 2, 升级数 5', '场分 0, 平均得分率 12.34%, 胜负 负, 升级数 3'],
  [
    { gameType: 8, isOverA: true },
    '级差分 -3, 胜轮数 2, 升级数 5, 对手分 0',
    '级差分 -2.34, 胜负 负, 升级数 3, 对手分 1',
  ],
  [{ gameType: 4 }, '级差分 -3, 胜轮数 2, 平轮数 0, 升级数 5', '级差分 -2.34, 胜负 负, 升级数 3, 对手分 1'],
])('what counts where the rules are %o', (match, ...expected) => {
  expect(read('records', match)).toEqual(expected);
});
