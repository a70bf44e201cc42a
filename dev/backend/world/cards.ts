import type { World } from '../areas/index.ts';
import { now } from './basics.ts';

/** What lies in somebody's card bag. */
export type Card = {
  id: number;
  title: string;
  /** 5 is for the main event of a tournament. */
  type: number;
  /** What it can be used for: 1 online matches, 2 matches on the spot, 3 other things, such as tea at a venue. */
  use_channel: number;
  match_id?: number;
  match_title?: string;
  image: string;
  /** In seconds. 0: it never expires. */
  expire_time: number;
  balance: number;
};

const endOf = (day: string) => Date.parse(`${day}T23:59:59+08:00`) / 1000;

export const firstCards = (): Card[] => [
  card(1, '现场赛资格卡', 2, 'venue', 3, endOf('2030-12-31')),
  card(2, '线上电子资格卡', 1, 'online', 6),
  card(3, '赛馆茶位券', 3, 'tea', 2, endOf('2027-12-31')),
  card(4, '纪念扑克兑换券', 3, 'deck', 1),
  {
    ...card(5, '千人大会主赛资格卡', 2, 'main', 1, endOf('2027-12-31')),
    type: 5,
    match_id: 8002,
    match_title: '千人掼蛋大会',
  },
  card(6, '城市邀请赛资格卡', 2, 'city', 1),
  card(7, '会员选拔赛体验卡', 1, 'member', 2, endOf('2028-06-30')),
];

const card = (id: number, title: string, use_channel: number, image: string, balance: number, expire_time = 0) => ({
  id,
  title,
  type: 1,
  use_channel,
  image: `/content/card-${image}.webp`,
  expire_time,
  balance,
});

/** Those that can still be used. */
export const usableCards = (world: World, { cards }: { cards: Card[] }): Card[] =>
  cards.filter(({ balance, expire_time }) => balance > 0 && (!expire_time || expire_time * 1000 > now(world)));
