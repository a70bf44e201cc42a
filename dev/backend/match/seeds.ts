import { noLimit } from '../../../src/common/enums.ts';
import type { Match } from './matches.ts';

const practice: Match = {
  id: 6001,
  serverid: 11,
  title: '在线选拔练习赛',
  match_type: 1,
  game_type: 6,
  match_level: 1,
  creator_user_id: 10005, // 13800000005
  total_round: 1,
  per_round_mode: 1,
  per_round_count: 4,
  per_round_time: noLimit,
  per_over_option: 'A',
  level_card_type: 3,
  card_playing_mode: 2,
  player_match_type: 3,
  match_mode: 1,
  out_card_time: 15,
  time_bank: 30,
  entry_mode: 1,
  qualification_type: 1,
  pay_tribute_switch: 2,
  play_card_tips_switch: 2,
  sort_card_switch: 2,
  straight_flush_tips_switch: 2,
  hidden_nick_switch: 1,
  show_realname_switch: 1,
};

const live: Match = {
  ...practice,
  match_type: 2,
  match_mode: 3,
  total_round: 4,
  level_card_type: 1,
  pay_tribute_switch: 1,
  rule_explain: '首轮随机，瑞士移位',
  per_round_ready_time: [1, 2, 3].map((round) => ({ round, seconds: 30 })),
};

/** One match for each way to play. The first digit of its number is its game type. */
export const seededMatches: Match[] = [
  practice,
  { ...practice, id: 6002, title: '周末轮转赛', player_match_type: 1, level_card_type: 1, pay_tribute_switch: 1 },
  { ...live, id: 1001, title: '江苏复式双人公开赛', game_type: 1, entry_count: 12 },
  {
    ...live,
    id: 3001,
    title: '长三角城市团体赛',
    game_type: 3,
    entry_count: 6,
    rule_explain: '分开室和闭室，首轮随机，瑞士移位',
    rest_rule: [{ round: 2, seconds: 0, minute: 90 }],
  },
  /** At its tables people hold real cards; the table only keeps the score, and calls the referee. */
  {
    ...live,
    id: 7001,
    title: '金陵掼蛋公开赛',
    game_type: 7,
    entry_count: 8,
    card_playing_mode: 1,
    level_card_type: 2,
    start_time: 0,
  },
  {
    ...live,
    id: 7002,
    title: '中秋单人积分赛',
    game_type: 7,
    entry_count: 24,
    rule_explain: '每轮随机',
    eliminate_switch: 2,
    eliminate: [1, 2, 3].map((round) => ({ round, percent: 50 })),
  },
  {
    ...live,
    id: 8001,
    title: '紫金山杯双人组队赛',
    game_type: 8,
    entry_count: 103, // one team more than there are seats
    per_round_mode: 2,
    per_round_count: 7,
    per_round_time: 3600,
    level_card_type: 3,
    pay_tribute_switch: 2,
  },
  {
    ...live,
    id: 1002,
    title: '玄武湖双人赛',
    game_type: 1,
    entry_count: 7,
    max_entry_limit: 16,
    entry_mode: 2,
    isOpen: true,
  },
];
