/*
 * Checks which figures a team's standing shows under the rules of each kind of match, in which
 * order and how they are written. One decoded standing serves all cases; `shown` builds a new
 * match from the given rules and joins titles and values into one string to compare.
 */
import { expect, test } from 'vitest';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { RefereeMatchRankData } from '../../models/rankings.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { getRankFormatByGameType, placeOf, shownFigures } from './rank_format.ts';

/**
 * The totals differ from the figures of the round, so mixing them up shows. Further decimals are
 * cut, not rounded: 7.999 becomes 7.99 and 12.345 becomes 12.34.
 */
const team = decode(RefereeMatchRankData, {
  rank: 2,
  total_score: 12.345,
  total_field_points: 7.999,
  total_diff_score: -3,
  avg_points: 0.5,
  total_wins: 3,
  total_draws: 1,
  total_lvups: 13,
  total_vs_score: 2.5,
  round: { round_rank: 1, score: 4, field_points: 2, diff_score: 1.5, avg_points: 0.25, lvups: 5, new_vs_score: 8 },
});

const shown = (rules: object, isTotal = true, standing = team) => {
  const match = new MatchDetailsProvider(1);
  match.initDetailsData(decode(MatchLiveListItemData, { per_over_option: 'A', ...rules }));
  const figures = shownFigures(match, standing, isTotal);
  // The titles must agree with the format for the same match. Where there are no figures, both
  // sides are undefined.
  expect(figures[0]?.title).toBe(getRankFormatByGameType(match)[0]?.title);
  return figures.map(({ title, value }) => `${title} ${value}`).join(', ');
};

// Modes matter only for some types: mode 3 changes nothing for type 7, but takes 总积分 and 总平轮次 from
// type 8. Type 5 has no figures at all.
test.each([
  [{ game_type: 1 }, '总场分 7.99, 总平均得分率 50.00%, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 2 }, '总场分 7.99, 总平均得分率 50.00%, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 3 }, '总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 4 }, '总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 6, per_round_mode: 2 }, '总升级数 13, 总积分 12.34'],
  [{ game_type: 6, player_match_type: 3 }, '总级差分 -3, 总升级数 13'],
  [{ game_type: 6, player_match_type: 3, per_round_mode: 2 }, '总级差分 -3, 总升级数 13, 最终级数 A+'],
  [{ game_type: 7 }, '总积分 12.34, 总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 7, per_round_mode: 3 }, '总积分 12.34, 总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 8 }, '总积分 12.34, 总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 8, per_round_mode: 3 }, '总级差分 -3, 总胜轮数 3, 总升级数 13, 总对手分 2.5'],
  [{ game_type: 5 }, ''],
])('in a match of %o a team stands at %s', (match, figures) => {
  expect(shown(match)).toBe(figures);
});

test('a single round has figures of its own, and counts no rounds', () => {
  expect([true, false].map((isTotal) => placeOf(team, isTotal))).toEqual([2, 1]);
  expect(shown({ game_type: 1 }, false)).toBe('总场分 2, 总平均得分率 25.00%, 总升级数 5, 总对手分 8');
  expect(shown({ game_type: 6, player_match_type: 3, per_round_mode: 2 }, false)).toBe(
    '总级差分 1.5, 总升级数 5, 最终级数 0',
  );
});

// The place is null, but the figures are written as zeros; the team's totals must not fill in for
// the round.
test('who has played no round yet has no place and no points', () => {
  const waiting = { ...team, round: null };
  expect(placeOf(waiting, false)).toBeNull();
  expect(shown({ game_type: 1 }, false, waiting)).toBe('总场分 0, 总平均得分率 0.00%, 总升级数 0, 总对手分 0');
});
