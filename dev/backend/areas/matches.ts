import type { MatchLiveListItemData } from '../../../src/models/match.ts';
import type { World } from './index.ts';

type Match = Partial<MatchLiveListItemData> & { id: number; title: string; serverid: number };

const practice: Match = {
  id: 6001,
  serverid: 11,
  title: '在线选拔练习赛',
  match_type: 1,
  game_type: 6,
  match_level: 1,
  creator_user_id: 1,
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

export const seed = () => ({
  matches: [practice] as Match[],
});

export const findMatch = (world: World, id: number) => world.matches.find((match) => match.id === id);
