import { expect, test } from 'vitest';
import { decode } from '../../models/fields.ts';
import { RefereeMatchRankData } from '../../models/rankings.ts';
import { getRankFormatByGameType, mainTitle, roundRank, shownFigures, totalRank } from './rank_format.ts';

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

const shown = (match: object, data = totalRank(team, 'A')) => {
  const format = getRankFormatByGameType({ gameType: 0, perRoundMode: 1, isFixedTeammates: false, ...match });
  const figures = shownFigures(format, data);
  if (figures.length) expect(figures[0].title).toBe(mainTitle(format));
  return figures.map(({ title, value }) => `${title} ${value}`).join(', ');
};

test.each([
  [{ gameType: 1 }, '总场分 7.99, 总平均得分率 50.00%, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 2 }, '总场分 7.99, 总平均得分率 50.00%, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 3 }, '总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 4 }, '总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 6, perRoundMode: 2 }, '总升级数 13, 总积分 12.34'],
  [{ gameType: 6, isFixedTeammates: true }, '总级差分 -3, 总升级数 13'],
  [{ gameType: 6, isFixedTeammates: true, perRoundMode: 2 }, '总级差分 -3, 总升级数 13, 最终级数 A+'],
  [{ gameType: 7 }, '总积分 12.34, 总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 8 }, '总积分 12.34, 总级差分 -3, 总胜轮数 3, 总平轮次 1, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 8, perRoundMode: 3 }, '总级差分 -3, 总胜轮数 3, 总升级数 13, 总对手分 2.5'],
  [{ gameType: 5 }, ''],
])('in a match of %o a team stands at %s', (match, figures) => {
  expect(shown(match)).toBe(figures);
});

test('a single round has figures of its own, and counts no rounds', () => {
  const round = roundRank(team);
  expect(round.place).toBe(1);
  expect(shown({ gameType: 1 }, round)).toBe('总场分 2, 总平均得分率 25.00%, 总升级数 5, 总对手分 8');
  expect(shown({ gameType: 6, isFixedTeammates: true, perRoundMode: 2 }, round)).toBe(
    '总级差分 1.5, 总升级数 5, 最终级数 0',
  );
});

test('who has played no round yet has no place and no points', () => {
  const round = roundRank({ ...team, round: null });
  expect(round.place).toBe(0);
  expect(shown({ gameType: 1 }, round)).toBe('总场分 0, 总平均得分率 0.00%, 总升级数 0, 总对手分 0');
});
