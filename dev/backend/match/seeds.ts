/*
 * Lays out the seeded matches as plain data, in layers of spreads: `practice` is the ground,
 * `live` changes it, and the entries of the list change what is particular to them. `signUps`,
 * `selections` and `amongFriends` run while `seededMatches` is being built, so the constants they
 * read have to stand above it. A last `map` then sets `game_type` from the id and puts the creator
 * at the head of the referees, whatever the layers said before.
 */
import { MatchLevel, noLimit } from '../../../src/common/enums.ts';
import { type Match, published } from '../world/matches.ts';
import * as seeded from './seeded_ids.ts';

/**
 * The matches below take from here what they don't set themselves, so a field changed here changes
 * in many of them. Where no other creator is named, 10005 also becomes the first referee.
 */
export const practice: Match = {
  id: seeded.practice,
  serverid: 11,
  title: '在线选拔练习赛',
  match_type: 1,
  game_type: 6,
  match_level: 1,
  status: published,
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
  icon: '5',
  qualification_type: 1,
  vip_free_level: 0,
  pay_tribute_switch: 2,
  play_card_tips_switch: 2,
  sort_card_switch: 2,
  straight_flush_tips_switch: 2,
  hidden_nick_switch: 1,
  show_realname_switch: 1,
};

/** Among the matches of the platform; the others only accompany them. */
export const mainEvent = 1;

/**
 * In seconds, as the hours of a plan are: `day + hour` is 90,000, a start after 25 hours.
 */
const [hour, day] = [3600, 86_400];

/** The last prize has a picture, the others a name only. */
const reward = [
  { places: [1, 1], prizes: ['冠军奖杯', '现金奖励3000元'] },
  { places: [2, 3], prizes: ['奖牌'] },
  { places: [4, 8], prizes: ['赞助商提供的掼蛋纪念扑克牌礼盒（两副装，附收纳袋与规则手册）'] },
].map(({ places: [rank_from, rank_to], prizes }) => ({
  rank_from,
  rank_to,
  memo: '',
  point_factor: 0,
  reward_data: [
    ...prizes.map((name) => ({ type: 1, name, num: 1, image: '', id: -1 })),
    { type: 2, name: '现场赛资格卡', num: 9 - rank_to, image: 'assets/images/common/icon_scene_coupon.png', id: 1 },
  ],
}));

/**
 * Spreading copies one level only, so matches that don't replace `reward` or
 * `per_round_ready_time` hold the very same objects: give a match its own instead of changing them
 * in place. Taken by itself, this one still has the id and `game_type` of `practice`, and no
 * creator among its referees.
 */
export const live: Match = {
  ...practice,
  match_type: 2,
  match_mode: 3,
  referee_list: [10008],
  plan: { start_time: 300 },
  entry_mode: 2,
  address: '南京市玄武区龙蟠中路体育馆二楼',
  icon: '1',
  poster: '/content/poster-2.webp',
  reward,
  total_round: 4,
  level_card_type: 1,
  pay_tribute_switch: 1,
  rule_explain: '首轮随机，瑞士移位',
  per_round_ready_time: [1, 2, 3].map((round) => ({ round, seconds: 30 })),
};

/** One match for each way to play. The first digit of its number is its game type. */
export const seededMatches: Match[] = [
  practice,
  {
    ...practice,
    id: seeded.rotation,
    title: '周末轮转赛',
    icon: '7',
    player_match_type: 1,
    level_card_type: 1,
    pay_tribute_switch: 1,
  },
  { ...live, id: seeded.duplicate, title: '江苏复式双人公开赛', entry_count: 12 },
  { ...live, id: seeded.byRate, title: '扬子江双人邀请赛', entry_count: 8, icon: '2' },
  {
    ...live,
    id: seeded.twoRooms,
    title: '长三角城市团体赛',
    entry_count: 6,
    rule_explain: '分开室和闭室，首轮随机，瑞士移位',
    rest_rule: [{ round: 2, seconds: 0, minute: 90 }],
  },
  { ...live, id: seeded.roundRobin, title: '高校团体循环赛', entry_count: 5, rule_explain: '单循环', icon: '4' },
  /** At its tables people hold real cards; the table only keeps the score, and calls the referee. */
  {
    ...live,
    id: seeded.realCards,
    title: '金陵掼蛋公开赛',
    entry_count: 8,
    entry_mode: 1,
    card_playing_mode: 1,
    level_card_type: 2,
    users: 8,
    plan: { start_time: 0 },
  },
  {
    ...live,
    id: seeded.singles,
    title: '中秋单人积分赛',
    entry_count: 24,
    entry_mode: 1,
    rule_explain: '每轮随机',
    eliminate_switch: 2,
    eliminate: [1, 2, 3].map((round) => ({ round, percent: 50 })),
  },
  {
    ...live,
    id: seeded.tournament,
    title: '紫金山杯双人组队赛',
    entry_count: 103, // one team more than there are seats
    per_round_mode: 2,
    per_round_count: 7,
    per_round_time: 3600,
    level_card_type: 3,
    pay_tribute_switch: 2,
  },
  /** Its referees have the hands full: three hundred tables. */
  {
    ...live,
    id: seeded.carnival,
    title: '三百桌掼蛋嘉年华',
    icon: '9',
    entry_count: 600,
    total_round: 6,
    card_playing_mode: 1,
    level_card_type: 3,
    referee_list: [10007, 10008],
    isBusy: true,
  },
  { ...live, id: seeded.realDuplicate, title: '手抓牌复式双人赛', icon: '7', entry_count: 12, card_playing_mode: 1 },
  ...signUps(),
  ...selections(),
  ...amongFriends(),
].map((match) => ({
  ...match,
  game_type: Math.trunc(match.id / 1000),
  referee_list: [match.creator_user_id, ...(match.referee_list ?? [])],
}));

/** Matches of the next days. Who wants to play in them signs up, comes in good time and shows the ticket. */
function signUps(): Match[] {
  // This referee list replaces the one of `live`, so these matches end up with 10005 and 10006.
  // With `sign_switch` at 2, `signIn` keeps to the hours of the sign-in; the match with a password
  // sets 1, and there they don't count.
  const open: Match = { ...live, users: 0, sign_switch: 2, random_assign_seat_switch: 2, referee_list: [10006] };
  // Tests count on some of these numbers: after the 11 entries of `openSingles` the next team is
  // number 12, and a limit of 7 makes `openPairs` full. `mainTournament` has 200 entries for 200
  // places, so `checkSignUp` turns the next one away.
  return [
    {
      ...open,
      id: seeded.openPairs,
      title: '玄武湖双人赛',
      icon: '5',
      entry_count: 7,
      max_entry_limit: 16,
      plan: { start_time: 2 * hour },
    },
    {
      ...open,
      id: seeded.openSingles,
      title: '城南单人积分赛',
      icon: '6',
      entry_count: 11,
      entry_mode: 1,
      plan: { start_time: 3 * hour },
    },
    {
      ...open,
      id: seeded.openFours,
      title: '全国掼蛋团体邀请赛江苏赛区选拔赛（城市组）',
      icon: '3',
      entry_count: 5,
      real_auth_switch: 2,
      show_realname_switch: 2,
      qualification_type: 3,
      qualification: { id: 1, title: '现场赛资格卡', num: 2 },
      vip_free_level: 2,
      plan: { start_time: day },
    },
    {
      ...open,
      id: seeded.mainTournament,
      title: '千人掼蛋大会',
      icon: '8',
      match_attr: mainEvent,
      poster: '/content/poster-1.webp',
      organizer: ['江苏省掼蛋协会'],
      qualification_type: 3,
      qualification: { id: 5, title: '千人大会主赛资格卡', num: 1 },
      entry_count: 200,
      max_entry_limit: 200,
      plan: { start_time: day + hour },
    },
    {
      ...open,
      id: seeded.withPassword,
      title: '老友双人赛',
      icon: '4',
      entry_count: 3,
      join_password: '246810',
      public_switch: 1,
      sign_switch: 1,
      random_assign_seat_switch: 1,
      plan: { start_time: 2 * day },
    },
    {
      ...open,
      id: 1003,
      title: '新春双人赛',
      entry_count: 0,
      address: '',
      icon: '',
      reward: null,
      plan: { entry_time: day, start_time: 5 * day },
    },
  ];
}

/** Online matches of the platform, by the membership that makes them free, and those of a zone. */
function selections(): Match[] {
  // Type 3 asks for a card, which `evenings` completes with a number; the matches of the zone go
  // back to 1. The plan is still that of `live`, 300 seconds, until an entry sets its own.
  const online: Match = {
    ...live,
    match_type: 1,
    users: 0,
    address: '',
    poster: '',
    rule_explain: '每轮随机',
    qualification_type: 3,
  };
  // `entryCard` lets in free whoever has this level or a higher one, and others pay: 8102 costs
  // nothing from level 2 on, and 2 cards below it.
  const evenings: [id: number, title: string, level: number, cards: number, hours: number][] = [
    [7101, '白银晚场积分赛', 1, 1, 2],
    [8101, '白银双人选拔赛', 1, 1, 5],
    [7102, '白银周末选拔赛', 1, 2, 49],
    [7103, '黄金晚场积分赛', 2, 2, 3],
    [8102, '黄金双人选拔赛', 2, 2, 6],
    [7104, '黄金周末选拔赛', 2, 3, 51],
    [7105, '黑金晚场积分赛', 3, 3, 4],
    [8103, '黑金双人选拔赛', 3, 3, 7],
    [7106, '年度总决赛线上直通赛（黑金会员专场）', 3, 5, 75],
  ];
  // `(i * 7) % 16` keeps the entries between 9 and 24 and the same in each world: 9, 16, 23, then
  // 9 + 21 % 16 = 14. Titles and ids of the zone's matches are paired by index, so both lists need
  // the same length and order.
  return [
    { ...practice, id: 6003, title: '午间快速赛', icon: '3' },
    ...evenings.map(([id, title, vip_free_level, num, hours], i) => ({
      ...online,
      id,
      title,
      vip_free_level,
      entry_mode: id < 8000 ? 1 : 2,
      entry_count: 9 + ((i * 7) % 16),
      icon: String((i % 9) + 1),
      qualification: { id: 2, title: '线上电子资格卡', num },
      plan: { start_time: hours * hour },
    })),
    ...['金陵赛区周三夜赛', '金陵赛区双人线上赛', '金陵赛区新秀赛'].map((title, i) => ({
      ...online,
      id: [7107, 8104, 7108][i],
      title,
      match_level: 2,
      creator_id: 1001,
      entry_mode: i === 1 ? 2 : 1,
      entry_count: 6 + i * 5,
      icon: String(9 - i),
      qualification_type: 1,
      plan: { start_time: (i + 2) * 3 * hour },
    })),
  ];
}

/** What zones and venues hold in their halls, and people by themselves. */
function amongFriends(): Match[] {
  // `referee_list` still comes from `live`, so 10008 is a referee in these matches too, behind
  // whoever created them.
  const held: Match = { ...live, users: 0, reward: null, poster: '', total_round: 3, address: '老城南掼蛋馆二楼' };
  // `creator_id` is the zone, `creator_user_id` a person, who becomes the first referee.
  const ofZone = { ...held, match_level: MatchLevel.union, creator_id: 1001, creator_user_id: 10001 };
  // The match 1301 replaces both ids, since it belongs to another venue.
  const ofVenue = { ...held, match_level: MatchLevel.community, creator_id: 100_001, creator_user_id: 10002 };
  // Grows out of `practice`, not `held`, so it has one round and no referee but the creator. An
  // entry without its own `creator_user_id` would fall to 10005.
  const personal = { ...practice, match_type: 2, match_level: MatchLevel.personal, address: '秦淮区夫子庙茶馆' };
  // The `map` at the end overwrites an icon set in an entry. Steps of 4 through 9 give nine
  // different ones: 1, 5, 9, 4, 8, 3, 7, 2, 6. A tenth match would begin again with 1.
  return [
    { ...ofZone, id: seeded.zoneMatch, title: '金陵赛区秋季双人赛', entry_count: 14, plan: { start_time: 26 * hour } },
    { ...ofZone, id: 3201, title: '馆际团体对抗赛', entry_count: 6, plan: { start_time: 3 * day } },
    { ...ofZone, id: 7201, title: '赛区新人赛', entry_mode: 1, entry_count: 18, plan: { start_time: 5 * day } },
    { ...ofVenue, id: seeded.venueMatch, title: '周三双人夜赛', entry_count: 12, plan: { start_time: 0 } },
    {
      ...ofVenue,
      id: seeded.laterVenueMatch,
      title: '月度单人积分赛',
      entry_mode: 1,
      entry_count: 22,
      plan: { start_time: 4 * hour },
    },
    {
      ...ofVenue,
      id: seeded.membersOnly,
      title: '老友内部赛',
      entry_count: 3,
      join_password: '135790',
      plan: { start_time: day },
    },
    {
      ...ofVenue,
      id: 1301,
      title: '湖畔双人赛',
      creator_id: 100_002,
      creator_user_id: 10005,
      address: '玄武湖环洲茶室',
      entry_count: 5,
      plan: { start_time: 2 * day },
    },
    { ...personal, id: 6401, title: '小鱼的牌桌', creator_id: 10003, creator_user_id: 10003 },
    { ...personal, id: 6402, title: '阿杰的牌桌', creator_id: 10006, creator_user_id: 10006, join_password: '112233' },
  ].map((match, i) => ({ ...match, icon: String(((i * 4) % 9) + 1) }));
}
