/*
 * Builds the table of membership rights, one row for each right and one cell for each level. Fixed
 * online rights come first, then those at venues, which are worked out from the world's limits and
 * format levels on each call, so changes by the controls show at once.
 */
import type { Caller } from '../world/area.ts';
import type { World } from './index.ts';

/** What it gives at the levels 0 to 3; null is not open there. */
type Prerogative = { title: string; tag: 0 | 1 | 2; sign: string; of: (string | null)[] };

const levels = [0, 1, 2, 3];
const [free, permanent] = [1, 2] as const;

/**
 * Order matters: the position gives `rights_id`, and the length of this list divides the scenes.
 * These seven get ids 1 to 7 and scene 1, so the first venue right has id 8 and scene 2.
 */
const online: Prerogative[] = [
  { title: '在线选拔赛', tag: free, sign: 'selection', of: ['免费赛', '白银赛', '黄金赛', '黑金赛'] },
  { title: '牌局回放', tag: permanent, sign: 'replay', of: levels.map(() => '保留30天') },
  { title: '牌局收藏', tag: permanent, sign: 'collection', of: levels.map(() => '随时回看') },
  { title: '头像框', tag: 0, sign: 'frame', of: [null, '银色边框', '金色边框', '黑金边框'] },
  { title: '会员标识', tag: 0, sign: 'badge', of: [null, '白银标识', '黄金标识', '黑金标识'] },
  { title: '资格卡', tag: 0, sign: 'ticket', of: [null, '每月1张', '每月3张', '每月8张'] },
  { title: '专属客服', tag: 0, sign: 'service', of: [null, null, '优先接入', '一对一服务'] },
];

/**
 * A level has all formats if it reaches every entry of `formatLevels`. With a single format set to
 * 2, levels 0 and 1 show part of them and 2 and 3 show all; with none set, every level does.
 */
const atVenues = ({ limits, formatLevels }: World): Prerogative[] => [
  { title: '创建赛馆', tag: permanent, sign: 'found', of: limits.created.map((count) => `最多${count}个`) },
  { title: '加入赛馆', tag: permanent, sign: 'join', of: limits.joined.map((count) => `最多${count}个`) },
  { title: '赛馆管理员', tag: 0, sign: 'staff', of: limits.admins.map((count) => `每馆${count}人`) },
  {
    title: '创建赛事',
    tag: 0,
    sign: 'match',
    of: levels.map((level) => (Object.values(formatLevels).every((from) => level >= from!) ? '全部赛制' : '部分赛制')),
  },
];

/** Every prerogative as it is at each level. What venues are promised is what the platform goes by. */
export const prerogatives = (world: World, home: Caller['home']) =>
  [...online, ...atVenues(world)].map(({ title, tag, sign, of }, i) =>
    of.map((given, vip_level) => ({
      _id: `${i + 1}-${vip_level}`,
      rights_id: i + 1,
      vip_level,
      title,
      desc: given ?? '未开放',
      icon: `${home}/cdn/content/sign-${sign}.webp`,
      scene_type: i < online.length ? 1 : 2,
      label_type: tag,
      is_show: 1,
      is_show_vip: ['frame', 'badge'].includes(sign) ? 1 : 0,
      is_lock: given === null ? 1 : 0,
    })),
  );
