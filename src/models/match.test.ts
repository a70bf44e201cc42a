/*
 * Checks how JSON about matches, awards, score boards and regions is read into records, and how
 * one record is turned into another. The cases decode small literals: a key of the record that the
 * JSON lacks comes back as null, and a key that the record doesn't know is dropped. They share no
 * state, so their order doesn't matter.
 */
import { describe, expect, test } from 'vitest';
import { convert, decode } from './fields.ts';
import { CommunityListMatch, getMatchFromOtherMatch, TrainingMatchData } from './listed_matches.ts';
import { MatchDetailData, MatchDetailsSupplementaryData, MatchLiveListItemData, OfficialMatchData } from './match.ts';
import { emptyMatchAwardData, getMatchAwardDataFromReward, Reward } from './match_rules.ts';
import { CityListData } from './region.ts';
import { MatchScoreboardData, toPlayerInfo } from './scoreboard.ts';

// One wrong element, however deep, must fail the entire record instead of becoming null or being
// skipped. An empty array is no record, so `qualification: []` fails, and `[5]` fails because
// `region_restrict` holds lists within its list.
test.each([
  ['a match', MatchLiveListItemData, { match_type: '2' }],
  ['a match', MatchLiveListItemData, { qualification: [] }],
  ['a match', MatchLiveListItemData, { organizer: ['a', null] }],
  ['a match', MatchLiveListItemData, { region_restrict: [5] }],
  ['the owner', MatchDetailsSupplementaryData, { admin_list: [null] }],
  ['the banner', OfficialMatchData, { start_time: 5 }],
  ['the score board', MatchScoreboardData, { team_data: { rounds: [{ games: [{ finished_uid_open: [7] }] }] } }],
])('%s is refused whole: %o %j', (_, field, json) => {
  expect(() => decode<unknown>(field, json)).toThrow(TypeError);
});

describe('a match', () => {
  test('comes back as it was written', () => {
    const json = {
      match_type: 2.9,
      per_round_count: 2147483647,
      organizer: [],
      region_restrict: [[1, 'a'], []],
      eliminate: [{ round: 1, percent: 33.5, minute: 2 }],
    };
    const match = decode(MatchLiveListItemData, json);
    // Whole-number fields lose their fraction: 2.9 becomes 2 and 33.5 becomes 33, while
    // 2147483647, which stands for no limit, has to come through unchanged.
    expect(match).toMatchObject({ ...json, match_type: 2, eliminate: [{ round: 1, percent: 33 }] });
    expect(match.eliminate![0]).not.toHaveProperty('minute');
    expect(convert(MatchLiveListItemData, match)).toEqual(match);
  });

  test('for sharing keeps the rules as they came, without the state of the user', () => {
    const rules = { qualification: 5, reward: [{ any: 1 }] };
    const match = decode(MatchDetailData, {
      ...rules,
      signup_status: 3,
      rest_rule: [{ round: 1, seconds: 30, minute: 2 }],
    });
    expect(match).toMatchObject(rules);
    expect(match).not.toHaveProperty('signup_status');
    expect(match.rest_rule).toEqual([{ round: 1, seconds: 30 }]);
  });
});

test('a match under a venue is drawn as one under a zone', () => {
  const reward = [{ rank_from: 1 }];
  const match = decode(CommunityListMatch, { title: '周赛', qualification: 3, reward, referee_list: [7] });
  const training = decode(TrainingMatchData, { title: '周赛', qualification: 3, reward });
  const shown = getMatchFromOtherMatch(match);
  expect(shown).toMatchObject({ title: '周赛', qualification: 3, reward: [{ rank_from: 1, rank_to: null }] });
  expect(shown).not.toHaveProperty('referee_list');
  // The training match keeps `reward` as it came, without `rank_to`; the venue's match has already
  // read it as `Reward`. Converting fills in the null, so both end up equal.
  expect(getMatchFromOtherMatch(training)).toEqual(shown);
});

test('an award is edited in a copy', () => {
  const reward = decode(Reward, { rank_from: 1, reward_data: [{ name: 'cup' }] });
  const award = getMatchAwardDataFromReward(reward);
  // The conversion must build new prize objects, since a shared one would carry this edit back
  // into the reward.
  award.reward_data![0].name = 'medal';
  expect(reward.reward_data![0].name).toBe('cup');
  expect(getMatchAwardDataFromReward(decode(Reward, {})).reward_data).toBeNull();
  expect(emptyMatchAwardData(3)).toMatchObject({
    rank_from: 3,
    rank_to: 3,
    reward_data: [{ type: 1, num: 1, id: -1 }],
  });
});

test('the players of a team sit where their seat codes say', () => {
  // The second player has no seat code and falls back to side 1 and seat number 0; its `uid` stays
  // null, but its name becomes an empty string.
  const board = decode(MatchScoreboardData, { team_data: { groups: [{ uid: '7', sid_real: 45003 }, {}] } });
  expect(board.team_data!.groups!.map(toPlayerInfo)).toEqual([
    { uid: '7', icon: null, name: '', sidReal: 45003, side: 4, seatNum: 3 },
    { uid: null, icon: null, name: '', sidReal: null, side: 1, seatNum: 0 },
  ]);
});

test('regions nest', () => {
  const json = { province: { a: { id: 1, city: { b: { id: 2, area: { c: { id: 3, name: '玄武区' } } } } } } };
  expect(decode(CityListData, json).province!.a.city!.b.area!.c).toMatchObject({ id: 3, name: '玄武区', city: null });
  // Regions are keyed by name, so an array is refused even when it is empty.
  expect(() => decode(CityListData, { province: [] })).toThrow(TypeError);
});
