/*
 * Decodes raw records into one shared MatchDetailsProvider and compares the texts made from it.
 * The cases cover rounds, fee, which facts appear, and the figures by which teams and single
 * rounds are compared. As the provider outlives each test, a case has to load its own record
 * before reading. Figures are joined into one string, so their order is pinned along with their
 * values.
 */
import { expect, test } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { MatchRankData } from '../../models/rankings.ts';
import { MatchRoundListItemData } from '../../models/rounds.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { formatFacts } from './format_facts.ts';
import { rankFigures, roundFigures } from './match_figures.ts';

const match = new MatchDetailsProvider(1);
const show = (record: object) => match.initDetailsData(decode(MatchLiveListItemData, record));
/**
 * Rows become properties named by their label, so a row left out reads as undefined.
 */
const facts = (record: object) => {
  show(record);
  return Object.fromEntries(formatFacts(match));
};

const fiveRounds = { game_type: 1, total_round: 5 };
const until = (per_over_option: string) => ({ per_round_mode: 2, per_over_option });
// Mode 3 shows its time only with game type 8, where 90 seconds read as 2分钟; type 1 stops at
// 5轮10副. Type 6 drops the total even when total_round is given.
test.each([
  [{ ...fiveRounds, per_round_mode: 1, per_round_count: 8, per_round_time: 1800 }, '5轮8副'],
  [{ ...fiveRounds, ...until('A'), per_round_count: noLimit, per_round_time: 1800 }, '5轮，每轮过A/不限副数/30分钟'],
  [{ ...fiveRounds, ...until('8'), per_round_count: 7, per_round_time: 61 }, '5轮，每轮过8/7副/2分钟'],
  [{ ...fiveRounds, ...until('8'), per_round_count: 7, per_round_time: noLimit }, '5轮，每轮过8/7副/不限时间'],
  [{ game_type: 8, total_round: 4, per_round_mode: 3, per_round_count: 10, per_round_time: 90 }, '4轮，每轮10副/2分钟'],
  [{ ...fiveRounds, per_round_mode: 3, per_round_count: 10, per_round_time: 90 }, '5轮10副'],
  [{ game_type: 6, total_round: 1, per_round_mode: 1, per_round_count: noLimit }, '不限副数'],
  [{ game_type: 6, ...until('A'), per_round_count: 9 }, '过A/9副'],
])('the rounds of %o are %s', (record, rounds) => {
  expect(facts(record).比赛轮次).toBe(rounds);
});

const cards = { qualification_type: 3, qualification: { title: '资格卡', num: 2 } };
// A card entry without a qualification still has a text: the missing name gives -- and the missing
// number counts as 1.
test.each([
  [{ qualification_type: 1, vip_free_level: 2 }, '免费'],
  [cards, '资格卡*2'],
  [{ ...cards, vip_free_level: 3 }, '资格卡*2 / VIP3'],
  [{ qualification_type: 3 }, '--*1'],
  [{ qualification_type: 2, vip_free_level: 1 }, 'VIP1'],
])('an entry of %o costs %s', (record, fee) => {
  expect(facts({ game_type: 1, ...record }).报名费).toBe(fee);
});

test('what a match tells of itself depends on where and how it is played', () => {
  const offline = { match_type: 2, match_level: 1, match_mode: 3, max_entry_limit: 0, rule_explain: '瑞士移位' };
  // The limit of 0 reads as 无上限, and an empty address keeps its row with --.
  expect(facts({ game_type: 8, ...offline, address: '' })).toMatchObject({
    参赛队数: '0队/无上限',
    匹配规则: '瑞士移位',
    比赛地点: '--',
  });
  const individual = facts({ game_type: 6, match_type: 1, match_mode: 1, player_match_type: 2, level_card_type: 3 });
  // Comparing all keys also proves what is absent: fee, start time and place.
  expect(Object.keys(individual)).toEqual(['参赛队数', '比赛类型', '比赛轮次', '匹配规则', '级牌类型']);
  expect(individual).toMatchObject({ 匹配规则: '随机匹配', 级牌类型: '按序升级' });
});

/**
 * 7.999 has to come out as 7.99, cut and not rounded, while 0.53456 does round, to 53.46%.
 */
const team = decode(MatchRankData, {
  total_field_points: 7.999,
  avg_points: 0.53456,
  total_wins: 3,
  total_draws: 1,
  total_lvups: 20,
  total_vs_score: 2.5,
  total_diff_score: 31,
  total_score: 12.5,
});
// Mode 3 takes 总积分 away from type 8 but changes nothing for type 7.
test.each([
  [{ game_type: 1 }, '总场分 7.99, 平均得分率 53.46%, 总胜轮数 3, 总平轮次 1, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 2 }, '平均得分率 53.46%, 总胜轮数 3, 总平轮次 1, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 4 }, '总级差分 31, 总胜轮数 3, 总平轮次 1, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 6, player_match_type: 3 }, '升级数 20'],
  [{ game_type: 6, player_match_type: 1 }, '积分 +12.5'],
  [{ game_type: 7 }, '总积分 12.5, 总级差分 31, 总胜轮数 3, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 7, per_round_mode: 3 }, '总积分 12.5, 总级差分 31, 总胜轮数 3, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 8, per_round_mode: 1 }, '总积分 12.5, 总级差分 31, 总胜轮数 3, 总升级数 20, 总对手分 2.5'],
  [{ game_type: 8, per_round_mode: 3 }, '总级差分 31, 总胜轮数 3, 总升级数 20, 总对手分 2.5'],
])('teams of %o are compared by %s', (record, figures) => {
  show(record);
  expect(
    rankFigures(match)
      .map(({ title, of }) => `${title} ${of(team)}`)
      .join(', '),
  ).toBe(figures);
});

/** A won round whose closed room was lost. */
const round = (sid_real: number) => ({
  team: {
    teamid: 1,
    groups: [{ uid: '7', sid_real }],
    round: {
      ...{ lvups: 3, diff_score: 1.5, score: 3, field_points: 2, avg_points: 0.5, result: 1 },
      open: { lvups: 5, result: 1 },
      close: { lvups: 2, result: -1 },
    },
  },
  vs_team: { teamid: 2, round: { lvups: 1, score: -3, open: { lvups: 0 }, close: { lvups: 4 } } },
});
// For game type 3 the seat picks the room: 10005 shows the open one, 5 : 0, and 25005 the closed
// one, 2 : 4 and lost, though the round as a whole was won. 级差分 stays 1.5 in both, as the rooms
// carry no diff_score.
test.each([
  [{ game_type: 1 }, 10005, '升级数 3 : 1', '场分 2, 平均得分率 50.00%, 胜负 胜, 升级数 3'],
  [{ game_type: 3 }, 10005, '升级数 5 : 0', '级差分 1.5, 胜负 胜, 升级数 5'],
  [{ game_type: 3 }, 25005, '升级数 2 : 4', '级差分 1.5, 胜负 负, 升级数 2'],
  [{ game_type: 6, player_match_type: 2 }, 10001, '积分 +3 : -3', '积分 +3'],
  [{ game_type: 6, player_match_type: 3 }, 10001, '升级数 3 : 1', '升级数 3'],
  [{ game_type: 7, per_round_mode: 3 }, 10001, '升级数 3 : 1', '积分 3, 级差分 1.5, 胜负 胜, 升级数 3'],
  [{ game_type: 8, per_round_mode: 3 }, 10001, '升级数 3 : 1', '级差分 1.5, 胜负 胜, 升级数 3'],
])('a round of %o at seat %i', (record, seat, result, figures) => {
  show(record);
  const shown = roundFigures(match, decode(MatchRoundListItemData, round(seat)));
  expect(`${shown.title} ${shown.score}`).toBe(result);
  expect(shown.figures.map(({ title, value }) => `${title} ${value}`).join(', ')).toBe(figures);
});

test('of a round without an opponent nothing is missing', () => {
  show({ game_type: 7 });
  const { score, figures } = roundFigures(match, decode(MatchRoundListItemData, {}));
  // Missing numbers show as 0, but a missing result shows as --, since 0 would not say that it is
  // unknown.
  expect([score, ...figures.map(({ value }) => value)]).toEqual(['0 : 0', '0', '0', '--', '0']);
});
