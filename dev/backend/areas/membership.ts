import { signedIn, type User } from '../accounts.ts';
import { type Answers, type Caller, refuse } from '../area.ts';
import { usableCards } from '../cards.ts';
import { page } from '../paging.ts';
import { now } from './basics.ts';
import type { World } from './index.ts';

/** The experience at which each level begins, and the end of the last. */
const steps = [0, 1000, 5000, 20_000, 100_000];

export const levelRange = (level: number) => ({
  vip_upgrade_exp: steps[level],
  vip_upgrade_exp_limit: steps[level + 1] - 1,
});

/** How many venues somebody may create and join, and how many administrators each of them may have, at each level. */
const limits = {
  created: [1, 2, 5, 10],
  joined: [5, 10, 20, 50],
  admins: [3, 5, 10, 20],
};
type Limit = keyof typeof limits;

export const seed = () => ({
  limits: structuredClone(limits),
  /** From which level on somebody may hold matches of a format, by `game_type`. The others are open to all. */
  formatLevels: {} as Partial<Record<number, number>>,
});

/** Refuses a user whose level doesn't allow so many. The phone shows the number. */
export function checkLimit(world: World, { vip_level }: User, limit: Limit, count: number): void {
  const most = world.limits[limit][vip_level];
  if (count <= most) return;
  const code = { created: -1025, joined: -1026, admins: -1027 }[limit];
  refuse(code, '您当前等级的数量已达上限', { [limit === 'admins' ? 'creator_limit' : 'creator_count']: most });
}

export function checkFormat({ formatLevels }: World, { vip_level }: User, gameType: number): void {
  if (vip_level < (formatLevels[gameType] ?? 0)) refuse(-1028, '您当前等级不可创建该赛事类型');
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
};

type Right = { title: string; scene_type: number; label_type: number; icon: string; of: (string | null)[] };

/** What a member may do, at each level; null is not open to it. */
const rights = ({ limits }: World): Right[] => [
  {
    title: '创建赛馆',
    scene_type: 2,
    label_type: 2,
    icon: 'union/icon_create_community',
    of: limits.created.map((count) => `${count}个`),
  },
  {
    title: '加入赛馆',
    scene_type: 2,
    label_type: 2,
    icon: 'union/icon_people_community',
    of: limits.joined.map((count) => `${count}个`),
  },
  {
    title: '会员选拔赛',
    scene_type: 1,
    label_type: 1,
    icon: 'scene_module/icon_game_handle',
    of: [null, '白银赛', '黄金赛', '黑金赛'],
  },
  {
    title: '参赛资格卡',
    scene_type: 1,
    label_type: 0,
    icon: 'scene_module/icon_ticket_grey',
    of: [null, '每月1张', '每月3张', '每月8张'],
  },
];

export const answers = {
  getVipInfo(world, request) {
    const user = signedIn(world, request);
    const lists = rights(world).map((right, i) =>
      steps.slice(0, -1).map((_, level) => rightOf(request.home, right, i + 1, level)),
    );
    const month = new Date(now(world)).toISOString().slice(0, 7);
    return {
      month_new_exp: user.expRecords
        .filter(({ time }) => new Date(time).toISOString().startsWith(month))
        .reduce((sum, { exp }) => sum + exp, 0),
      month_expire_exp: 0,
      user_info: user,
      rights_list: Object.fromEntries(lists.map((list, i) => [i + 1, list])),
      vip_config: steps.slice(0, -1).map((upgrade_exp, vip_level) => ({
        _id: String(vip_level),
        vip_level,
        upgrade_exp,
        upgrade_exp_limit: steps[vip_level + 1] - 1,
        rights_list: lists.map((list) => list[vip_level]),
      })),
    };
  },

  getVipExpConfigList(world, request) {
    const user = signedIn(world, request);
    const image = `${request.home}/cdn/assets/images/main/scene_module/icon_ticket_grey.png`;
    return {
      task_list: [
        { title: '实名认证', desc: '完成认证获得100经验', type: 2, image, status: user.real_auth === 4 ? 1 : 0 },
        { title: '参加现场大赛', desc: '每场获得200经验', type: 5, image, status: 0 },
        { title: '参加赛馆比赛', desc: '每场获得50经验', type: 6, image, status: 0 },
      ],
    };
  },

  getVipExpRecordList(world, request) {
    const user = signedIn(world, request);
    const records = user.expRecords.map(({ exp, title, time }, i) => ({
      _id: String(i + 1),
      user_id: user.user_id,
      exp,
      title,
      create_time: Math.trunc(time / 1000),
    }));
    return { list: page(records.reverse(), request.input) };
  },

  getWalletInfo: (world, request) => usableCards(world, signedIn(world, request)),
  getOnlineQualificationCardCount: (world, request) => ({ balance: countCards(world, request, 1) }),
  getOfflineQualificationCardCount: (world, request) => ({ balance: countCards(world, request, 2) }),
} satisfies Partial<Answers>;

const countCards = (world: World, request: Caller, channel: number) =>
  usableCards(world, signedIn(world, request))
    .filter(({ use_channel }) => use_channel === channel)
    .reduce((sum, { balance }) => sum + balance, 0);

function rightOf(home: Caller['home'], right: Right, rights_id: number, vip_level: number) {
  const { title, scene_type, label_type, icon, of } = right;
  return {
    _id: `${rights_id}-${vip_level}`,
    rights_id,
    vip_level,
    title,
    desc: of[vip_level] ?? '未开放',
    icon: `${home}/cdn/assets/images/main/${icon}.png`,
    scene_type,
    label_type,
    is_show: 1,
    is_show_vip: vip_level > 0 ? 1 : 0,
    is_lock: of[vip_level] === null ? 1 : 0,
  };
}
