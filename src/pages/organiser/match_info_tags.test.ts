/*
 * Checks the exact tags and their order for several game types, given templates with only the
 * fields that matter. The tags are joined with commas, so one string covers both content and
 * order.
 */
import { expect, test } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import type { MatchTemplateListItemData } from '../../models/managed_matches.ts';
import { matchInfoTags } from './match_info_tags.ts';

/**
 * 2 stands for on: the last case below has `sign_switch` at 1 and gets no tag for it.
 */
const switchedOn = { pay_tribute_switch: 2, real_auth_switch: 2, sign_switch: 2 };
/**
 * The time is in seconds, so 1800 becomes 30 minutes.
 */
const untilAce = { per_round_mode: 2, per_over_option: 'A', per_round_count: noLimit, per_round_time: 1800 };

// The first case has tribute switched on, yet no tag for it is expected, as its game type does not
// show one.
test.each<[Partial<MatchTemplateListItemData>, string]>([
  [
    { game_type: 1, total_round: 4, per_round_count: 6, level_card_type: 1, ...switchedOn },
    '4轮,6副,随机级牌,实名认证,签到',
  ],
  [
    { game_type: 6, per_round_mode: 1, per_round_count: 6, player_match_type: 3, ...switchedOn },
    '固定队友,计副数,6副,进贡,实名认证',
  ],
  [
    { game_type: 7, total_round: 4, level_card_type: 3, ...untilAce, ...switchedOn },
    '过级,4轮,过A / 不限副数 / 30分钟,按序升级,进贡,实名认证,签到',
  ],
  [
    { game_type: 8, total_round: 2, per_round_mode: 3, per_round_count: 8, per_round_time: noLimit, sign_switch: 1 },
    '超A赛,2轮,8副 / 不限时间',
  ],
])('%o is summed up', (template, tags) => {
  expect(matchInfoTags(template as MatchTemplateListItemData).join()).toBe(tags);
});
