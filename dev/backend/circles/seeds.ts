/*
 * Makes venues and zones for a world to start with, as new objects on each call. profile, circle
 * and venue each add a layer: texts and place, then id, date and cards, then members and limit.
 * Venues and zones are tied by number alone: zoneId holds jinling or delta, and the zones carry
 * the same two as their ids.
 */
import { firstCards } from '../world/cards.ts';
import type { Profile, Venue, Zone } from '../world/circles.ts';
import { firstPerson } from '../world/people.ts';

/** Regions by their national codes, as the app's own table has them. */
const regions = {
  玄武区: [320_000, 320_100, 320_102, '江苏省南京市玄武区'],
  秦淮区: [320_000, 320_100, 320_104, '江苏省南京市秦淮区'],
  鼓楼区: [320_000, 320_100, 320_106, '江苏省南京市鼓楼区'],
  姑苏区: [320_000, 320_500, 320_508, '江苏省苏州市姑苏区'],
  广陵区: [320_000, 321_000, 321_002, '江苏省扬州市广陵区'],
  渝中区: [500_000, 500_100, 500_103, '重庆市渝中区'],
} as const;
type Region = keyof typeof regions;

export const backgrounds = ['茶馆夜话', '城墙之下', '湖上清晨', '红木牌桌', '灯市', '雨巷', '江畔', '青石小院'].map(
  (title, i) => ({ id: i + 1, title, image: `/content/background-${i + 1}.webp`, create_time: 1_790_000_000 }),
);

/**
 * The background counts from 1, as its id does: 1 picks the first entry, while 0 or 9 would find
 * none and throw.
 */
function profile(title: string, memo: string, image: string, region: Region, background: number): Profile {
  const [province_id, city_id, area_id, address] = regions[region];
  const { id, image: picture } = backgrounds[background - 1];
  const place = { province_id, city_id, area_id, address };
  return { title, memo, image, ...place, background_id: id, background: picture };
}

/**
 * The age follows the last three digits of the id: 100_003 begins three days after the base date.
 * Each card is copied before its balance is multiplied, so no two circles share one.
 */
const circle = (id: number, profile: Profile, creator: number, ...admins: number[]) => ({
  id,
  profile,
  creator,
  admins,
  pinnedBy: [],
  since: Date.parse('2026-09-01T10:00:00+08:00') + (id % 1000) * 86_400_000,
  renamed: 0,
  cards: firstCards().map((card) => ({ ...card, balance: card.balance * 20 })),
});

/** So many people who only play, from one of them on. */
const people = (count: number, from = 0) => Array.from({ length: count }, (_, i) => firstPerson + from + i);

/**
 * Creator and admins lead the members even when `more` brings its own list, so that list must not
 * name them again. The second venue gets 1 + 2 + 47 = 50 members, exactly its limit.
 */
const venue = (about: Omit<Venue, 'members' | 'limit' | 'zoneId' | 'isOpen'>, more: Partial<Venue>): Venue => ({
  ...about,
  limit: 500,
  zoneId: null,
  isOpen: false,
  ...more,
  members: [about.creator, ...about.admins, ...(more.members ?? [])],
});

/**
 * The gap after the third name skips 10_004, so the next name stands for 10_005.
 */
const [first, chen, fish, , zhou, jie, he, luo] = Array.from({ length: 8 }, (_, i) => 10_001 + i);
const [jinling, delta] = [1001, 1002];

/** One of each kind: with several hundred members, full, empty, and one whose names don't fit and whose pictures are lost. */
export const seededVenues = (): Venue[] => [
  venue(
    circle(
      100_001,
      profile('老城南掼蛋馆', '每周三、周六晚七点开桌，茶水自取，新手有人带。', '4', '秦淮区', 1),
      chen,
      first,
    ),
    { members: [fish, zhou, ...people(386)], zoneId: jinling },
  ),
  venue(circle(100_002, profile('玄武湖牌友会', '湖边的老朋友，只打双下。', '9', '玄武区', 3), zhou), {
    members: [first, jie, ...people(47, 400)],
    limit: 50,
    zoneId: jinling,
  }),
  venue(circle(100_003, profile('小鱼的赛馆', '', '3', '鼓楼区', 2), fish), { cards: [] }),
  venue(
    circle(
      100_004,
      {
        ...profile(
          '江苏省掼蛋运动爱好者协会南京市秦淮区夫子庙街道老年活动中心第二掼蛋馆（周末场）',
          '本馆成立于二〇一六年，欢迎各位牌友。每月第一个周日举办月赛，第三个周日请裁判讲解规则；来馆请带好会员卡，停车在北门，雨天地滑请慢行。赛后照片贴在二楼走廊，有想要底片的可以找管理员老刘。',
          '/content/lost.webp',
          '秦淮区',
          5,
        ),
        background: '/content/lost.webp',
      },
      jie,
    ),
    { members: [he, ...people(12, 500)], limit: 2000 },
  ),
  venue(circle(100_005, profile('平江路掼蛋社', '苏州人也爱掼蛋，来了就开桌。', '12', '姑苏区', 6), he), {
    members: [zhou, ...people(64, 2000)],
    zoneId: delta,
    isOpen: true,
  }),
  venue(circle(100_006, profile('山城掼蛋馆', '渝中半岛，夜景配炸弹。', '17', '渝中区', 7), luo), {
    members: people(23, 2100),
  }),
  ...Array.from({ length: 28 }, (_, i) => {
    // Each town comes twice, at i and i + 14, and the ending keeps the two names apart.
    const name = `${towns[i % 14]}${i < 14 ? '掼蛋社' : '牌友之家'}`;
    const region = Object.keys(regions)[i % 5] as Region;
    const about = circle(100_101 + i, profile(name, '', String((i % 20) + 1), region, (i % 8) + 1), firstPerson + i);
    // The count stays between 6 and 45, below the step of 50, so these blocks of people don't
    // overlap: i = 3 gives 39 people from 3150 on.
    return venue(about, { members: people(6 + ((i * 11) % 40), 3000 + i * 50), zoneId: delta });
  }),
];

/**
 * Read only when seededVenues runs, after the module has loaded, so it may stand below it. The 14
 * used there is the number of these names.
 */
const towns = '瓜洲 周庄 同里 甪直 木渎 邵伯 溱潼 沙溪 千灯 锦溪 黎里 震泽 惠山 荡口'.split(' ');

/** The first one is run by one of the people, the second has more venues than a page shows. */
export const seededZones = (): Zone[] => [
  circle(
    jinling,
    profile('金陵赛区', '南京各赛馆的联赛：每季一届，积分带入年度总决赛。', '/content/zone-1.webp', '玄武区', 2),
    first,
    zhou,
  ),
  circle(delta, profile('长三角掼蛋联盟', '', '/content/zone-2.webp', '姑苏区', 7), he),
];
