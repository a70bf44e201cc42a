import type { MatchLiveListItemData } from '../../../src/models/match.ts';
import { refuse } from '../area.ts';
import type { HallAnswers } from './hall.ts';
import type { World } from './index.ts';

export type Match = Partial<MatchLiveListItemData> & { id: number; title: string; serverid: number };

const practice: Match = {
  id: 6001,
  serverid: 11,
  title: '在线选拔练习赛',
  match_type: 1,
  game_type: 6,
  match_level: 1,
  creator_user_id: 10005, // 13800000005
  match_status: 4,
  total_round: 1,
  per_round_mode: 1,
  per_round_count: 4,
  per_over_option: 'A',
  level_card_type: 3,
  card_playing_mode: 2,
  player_match_type: 3,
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

/** At its tables people hold real cards; the table only keeps the score, and calls the referee. */
const live: Match = {
  ...practice,
  id: 7001,
  title: '金陵掼蛋公开赛',
  match_type: 2,
  game_type: 7,
  card_playing_mode: 1,
  level_card_type: 2,
};

export const seed = () => ({
  matches: [practice, live] as Match[],
});

export const hallAnswers = {
  getMatchDetail(world, _user, { matchid }) {
    const match = matchOr404(world, matchid);
    return { match, detail: { admin_list: [], device_count: 0 } };
  },

  getMatchScoreboard(world, _user, { matchid }) {
    const { match_status, total_round } = matchOr404(world, matchid);
    return { scoreboard: { match_status, current_round: total_round, signup_status: 3 } };
  },

  userHonorRank(world, _user, { uid }) {
    const player = world.users.find(({ user_id }) => user_id === uid);
    if (!player) return refuse(-1, '暂无该牌友的信息');
    const { mnick: nick, micon: icon, mname: name, real_auth } = player;
    const honor_list = [1, 5, 7].map((honor_id) => ({ honor_id, status: 1, desc: '' }));
    const record = { rank: uid % 100, points: 1280, champion: 2, reward: 5, win_rate: '56%', first_rate: '31%' };
    return { uid, nick, icon, name, real_auth, ...record, honor_list };
  },
} satisfies Partial<HallAnswers>;

const matchOr404 = (world: World, id: number) => findMatch(world, id) ?? refuse(-1, '赛事不存在');

export const findMatch = (world: World, id: number) => world.matches.find((match) => match.id === id);
