import { seededRandom, shuffled } from '../../../src/cards/index.ts';
import type { Match } from '../world/matches.ts';
import { firstPerson } from '../world/people.ts';
import { mainEvent } from './seeds.ts';

/** A tournament from before this world began. Who took part, and with what success, follows from its number. */
export type PastMatch = Pick<Match, 'id' | 'title' | 'match_type' | 'game_type'> & {
  match_level: number;
  match_attr: number;
  entry_count: number;
  start_time: number;
  icon: string;
  address: string;
};

const day = 86_400;
const [main, side, zone] = [
  [1, mainEvent],
  [1, 0],
  [2, 0],
];

/** So many days ago, with so many teams. */
const tournaments: [days: number, title: string, kind: number[], game_type: number, entry_count: number][] = [
  [5, '岁末掼蛋嘉年华', side, 8, 96],
  [19, '江苏省团体冠军赛总决赛', main, 3, 64],
  [33, '金鸡湖双人公开赛', zone, 1, 48],
  [47, '南京秋季万人海选', side, 7, 520],
  [68, '长三角城市邀请赛', main, 8, 160],
  [89, '淮安运河杯', zone, 8, 72],
  [110, '全国掼蛋公开赛杭州站', main, 1, 210],
  [131, '合肥巢湖双人赛', zone, 8, 40],
  [152, '盛夏夜场单人积分赛', side, 7, 136],
  [180, '全国掼蛋公开赛上海站', main, 8, 280],
  [208, '徐州云龙湖团体赛', zone, 4, 20],
  [243, '端午双人赛', side, 8, 88],
  [271, '全国掼蛋公开赛南京站', main, 8, 256],
  [299, '社区牌友联谊赛', zone, 7, 48],
  [334, '新春大联欢', side, 8, 130],
  [378, '跨年之夜双人赛', side, 1, 76],
  [401, '全国掼蛋总决赛', main, 8, 264],
  [430, '苏州平江路邀请赛', zone, 8, 44],
  [458, '成都站团体赛', main, 3, 80],
  [493, '中秋明月杯', side, 7, 260],
  [521, '扬州瘦西湖双人赛', zone, 1, 56],
  [556, '全国掼蛋公开赛武汉站', main, 8, 200],
  [591, '高校师生邀请赛', side, 4, 30],
  [626, '首届金陵杯', main, 8, 128],
];

export const pastMatches = (now: number): PastMatch[] =>
  tournaments.map(([days, title, [match_level, match_attr], game_type, entry_count], i) => ({
    id: 501 + i,
    title,
    match_type: 2,
    match_level,
    match_attr,
    game_type,
    entry_count,
    start_time: Math.trunc(now / 1000 / day - days) * day + 3600, // nine in the morning in China
    icon: String((i % 9) + 1),
    address: ['南京市玄武区龙蟠中路体育馆二楼', '苏州市工业园区文化中心', ''][i % 3],
  }));

/** Those who turn up at every tournament, each beside the usual partner. The first ones are users. */
const regulars = [
  ...Array.from({ length: 8 }, (_, i) => 10_001 + i),
  ...Array.from({ length: 24 * 24 }, (_, i) => firstPerson + i),
];

/** The teams of a past tournament, the best first. */
export function placesOf({ id, entry_count }: PastMatch, size: number): { id: number; uids: number[] }[] {
  const random = seededRandom(id);
  const groups = Array.from({ length: regulars.length / size }, (_, i) => regulars.slice(i * size, (i + 1) * size));
  const teams = shuffled(groups, random).slice(0, entry_count);
  return teams
    .map((uids, i) => ({ id: i + 1, uids, luck: random() + talent(uids[0]) }))
    .sort((a, b) => b.luck - a.luck);
}

/** From 0 to 1. */
export const talent = (uid: number) => seededRandom(uid)();
