import { isYes, VipLevel } from '../common/enums.ts';
import { day, KtTimeUtil } from '../common/time.ts';
import type { VipInfoData } from '../models/vip.ts';
import { Holder } from './holder.ts';

/** A prerogative as the pages of the membership show it. */
export type VipPrerogativeItemData = {
  icon: string | null;
  title: string | null;
  desc: string | null;
  labelType: number | null;
  /** 1 online, else offline. */
  sceneType: number | null;
  isShowVip: number | null;
  isLock: boolean;
  /** What it gives at each level, where the server tells it. */
  levelDescList: { level: number | null; desc: string | null }[];
};

type VipLevelData = {
  rightsList: VipPrerogativeItemData[];
  /** The experience at which the level begins, and that at which it ends. */
  upgradeExp: number;
  upgradeExpLimit: number;
};
const unknownLevel: VipLevelData = { rightsList: [], upgradeExp: 0, upgradeExpLimit: 0 };

/** The user's membership, and what each level asks and gives. */
export class VipInfoProvider extends Holder<VipInfoProvider> {
  monthNewExp: number | null = null;
  monthExpireExp: number | null = null;
  vipLevel: number | null = null;
  vipExp: number | null = null;
  /** Without an end. Else `leftDays` tells how far off it is; from 0 down the membership is over. */
  isInfinite: boolean | null = null;
  leftDays: number | null = null;
  private levels: VipLevelData[] = [];

  /** Until the first answer the pages say nothing of how the user stands, rather than something wrong. */
  get isKnown(): boolean {
    return this.isInfinite !== null;
  }

  levelOf = (level: number | null): VipLevelData => this.levels[Math.min(level ?? 0, VipLevel.highest)] ?? unknownLevel;

  initData({ month_new_exp, month_expire_exp, user_info, vip_config, rights_list }: VipInfoData): void {
    this.levels = (vip_config ?? []).map((config) => ({
      rightsList: (config.rights_list ?? []).map((right) => ({
        icon: right.icon,
        title: right.title,
        desc: right.desc,
        labelType: right.label_type,
        sceneType: right.scene_type,
        isShowVip: right.is_show_vip,
        isLock: isYes(right.is_lock),
        levelDescList: (rights_list?.[right.rights_id ?? ''] ?? []).map(({ vip_level: level, desc }) => ({
          level,
          desc,
        })),
      })),
      upgradeExp: config.upgrade_exp ?? 0,
      upgradeExpLimit: config.upgrade_exp_limit ?? 0,
    }));
    const end = user_info?.vip_expire_time ?? 0;
    this.set({
      monthNewExp: month_new_exp,
      monthExpireExp: month_expire_exp,
      vipLevel: user_info?.vip_level ?? null,
      vipExp: user_info?.vip_exp ?? null,
      isInfinite: end === 0,
      leftDays: end === 0 ? this.leftDays : Math.ceil((end - KtTimeUtil.getNowBySecond()) / day),
    });
  }
}
