/*
 * Keeps membership as dated records of experience and reports it to the phone. `begin` fills the
 * users' `experience` lists from past tournaments and gifts, so people and past matches must be in
 * the world before it runs. The answers judge those records by their `time` and `end`, in
 * milliseconds, while `checkLimit` takes the user's level to pick a number from `world.limits`.
 * The controls write to the same limits and records, so the next answer shows the change.
 */
import { RealAuth } from '../../../src/common/enums.ts';
import { placesOf } from '../match/history.ts';
import { teamSize } from '../match/signup.ts';
import { signedIn, type User } from '../world/accounts.ts';
import { type Answers, type Caller, refuse } from '../world/area.ts';
import { now } from '../world/basics.ts';
import { usableCards } from '../world/cards.ts';
import {
  type Experience,
  forever,
  gain,
  levelOf,
  membershipOf,
  month,
  Source,
  sourceOf,
  steps,
  worth,
} from '../world/experience.ts';
import { push } from '../world/hall_lines.ts';
import { page } from '../world/paging.ts';
import { byTel, findUser } from '../world/people.ts';
import { sum } from '../world/sum.ts';
import type { World } from './index.ts';
import { prerogatives } from './prerogatives.ts';

/** How many venues somebody may create and join, and how many administrators each of them may have, at each level. */
const limits = {
  created: [1, 2, 5, 10],
  joined: [5, 10, 20, 50],
  admins: [3, 5, 10, 20],
};
type Limit = keyof typeof limits;

/**
 * `setLimit` writes into the limits, so without the clone a change would reach the constant and
 * the next seed.
 */
export const seed = () => ({
  limits: structuredClone(limits),
  /** From which level on somebody may hold matches of a format, by `game_type`. The others are open to all. */
  formatLevels: {} as Partial<Record<number, number>>,
});

const day = 86_400_000;

/** Besides the experience from the last tournaments, the platform gave some people so much, to one of them for good. */
const gifts = [
  { uid: 10_001, exp: 380 },
  { uid: 10_005, exp: 900 },
  { uid: 10_007, exp: 2600 },
  { uid: 10_008, exp: 8000, end: forever },
];

/**
 * Passes over a uid that `findUser` doesn't find. It appends without looking for earlier records,
 * so a second run would give everything twice.
 */
export function begin(world: World): void {
  const give = (uid: number, gained: Omit<Experience, 'end'> & { end?: number }) =>
    findUser(world, uid)?.experience.push({ end: gained.time + month, ...gained });
  // Adds the fourth match first and the first one last, then come the gifts; `getVipExpRecordList`
  // turns this round and so begins with the gifts. `slice` copies, which keeps `reverse` from
  // reordering `pastMatches`.
  for (const match of world.pastMatches.slice(0, 4).reverse()) {
    const source = sourceOf(match);
    // `start_time` is in seconds, experience in milliseconds; a third of a day puts the gain 8
    // hours after the start.
    const gained = { source, title: match.title, exp: worth[source], time: match.start_time * 1000 + day / 3 };
    for (const { uids } of placesOf(match, teamSize(match))) for (const uid of uids) give(uid, gained);
  }
  for (const { uid, ...gift } of gifts)
    give(uid, { source: Source.gift, title: '会员活动奖励', time: now(world) - 3 * day, ...gift });
}

/** Refuses a user whose level doesn't allow so many. The phone shows the number. */
export function checkLimit(world: World, user: User, limit: Limit, count: number): void {
  // The limit itself still passes. With the seeded 1 for `created` at level 0, a count of 1
  // returns, and 2 is refused with -1025 and `creator_count: 1`.
  const most = world.limits[limit][levelOf(world, user)];
  if (count <= most) return;
  const code = { created: -1025, joined: -1026, admins: -1027 }[limit];
  refuse(code, '您当前等级的数量已达上限', { [limit === 'admins' ? 'creator_limit' : 'creator_count']: most });
}

export const controls = {
  limits: (world: World) => world.limits,
  /** For users of one level, 0 to 3. */
  setLimit(world: World, limit: Limit, level: number, count: number) {
    world.limits[limit][level] = count;
  },
  /** Only members of this level, 1 to 3, hold such matches. */
  setFormatLevel(world: World, gameType: number, level: number) {
    world.formatLevels[gameType] = level;
  },

  /** How far everybody has come. */
  members: (world: World) =>
    world.users
      .filter(({ tel }) => tel)
      .map((user) => ({ tel: user.tel, mnick: user.mnick, ...membershipOf(world, user) })),
  giveExperience(world: World, tel: string, exp: number) {
    gain(world, byTel(world, tel), Source.gift, '会员活动奖励', exp);
  },
  /** All experience of theirs runs out after so many days from now, or never. */
  endExperience(world: World, tel: string, days: number | null) {
    const user = byTel(world, tel);
    const end = days === null ? forever : now(world) + days * day;
    for (const one of user.experience) {
      // Experience that has run out stays as it is. For the rest, `time` moves back if it is less
      // than a `month` before the new `end`: with 3 days, a record earned today ends in 3 days and
      // begins a `month` before that.
      if (one.end > now(world)) Object.assign(one, { end, time: Math.min(one.time, end - month) });
    }
    push(world, user.user_id, 'ZTSM_SERVER_API@user_info_update');
  },
};

export const answers = {
  // The sums go by calendar month, so experience that ended earlier this month still counts as
  // expiring. The last of `steps` opens no level of its own and is just the upper bound of the one
  // before.
  getVipInfo(world, request) {
    const user = signedIn(world, request);
    const lists = prerogatives(world, request.home);
    const isNow = (time: number) => monthOf(time) === monthOf(now(world));
    return {
      month_new_exp: sum(user.experience, ({ exp, time }) => (isNow(time) ? exp : 0)),
      month_expire_exp: sum(user.experience, ({ exp, end }) => (isNow(end) ? exp : 0)),
      user_info: { _id: user.user_id, ...membershipOf(world, user) },
      rights_list: Object.fromEntries(lists.map((list) => [list[0].rights_id, list])),
      vip_config: steps.slice(0, -1).map((upgrade_exp, vip_level) => ({
        _id: String(vip_level),
        vip_level,
        upgrade_exp,
        upgrade_exp_limit: steps[vip_level + 1],
        rights_list: lists.map((list) => list[vip_level]),
      })),
    };
  },

  getVipExpConfigList(world, request) {
    const user = signedIn(world, request);
    // A task is done while an unexpired record of its source exists, so it opens again once the
    // last one runs out.
    const isDone = (source: number) => user.experience.some((one) => one.source === source && one.end > now(world));
    const task = (type: number, sign: string, title: string, desc: string, done = isDone(type)) => ({
      title,
      desc,
      type,
      image: `${request.home}/cdn/content/sign-${sign}.webp`,
      status: done ? 1 : 0,
    });
    const hasName = user.real_auth === RealAuth.proved;
    return {
      task_list: [
        task(Source.realName, 'name', '实名认证', `完成认证获得${worth[Source.realName]}经验`, hasName),
        task(Source.hallMatch, 'hall', '参加现场大赛', `每场获得${worth[Source.hallMatch]}经验`),
        task(Source.venueMatch, 'join', '参加赛馆比赛', `每场获得${worth[Source.venueMatch]}经验`),
        task(4, 'invite', '邀请好友', '好友注册后获得50经验', false),
      ],
    };
  },

  // Ids follow the stored order before the list is turned round: three records come out as 3, 2,
  // 1, and appending another doesn't renumber them.
  getVipExpRecordList(world, request) {
    const user = signedIn(world, request);
    const records = user.experience.map(({ source, exp, title, time, end }, i) => ({
      _id: String(i + 1),
      user_id: user.user_id,
      exp,
      title,
      source_type: source,
      create_time: Math.trunc(time / 1000),
      expire_time: Math.trunc(end / 1000),
      is_expire: end <= now(world) ? 1 : 0,
    }));
    return { list: page(records.reverse(), request.input) };
  },

  getWalletInfo: (world, request) => usableCards(world, signedIn(world, request)),
  getOnlineQualificationCardCount: (world, request) => ({ balance: countCards(world, request, 1) }),
  getOfflineQualificationCardCount: (world, request) => ({ balance: countCards(world, request, 2) }),
} satisfies Partial<Answers>;

/** As the calendar in China has it. */
const monthOf = (time: number) => new Date(time + 8 * 3_600_000).toISOString().slice(0, 7);

/**
 * Adds up balances, not cards: two cards of the channel with 2 and 3 left give 5.
 */
const countCards = (world: World, request: Caller, channel: number) =>
  usableCards(world, signedIn(world, request))
    .filter(({ use_channel }) => use_channel === channel)
    .reduce((sum, { balance }) => sum + balance, 0);
