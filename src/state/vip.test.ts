/*
 * Checks how VipInfoProvider turns an answer into days left and into levels. Both tests fill the
 * same holder through `show`, so the order of the answers matters.
 */
import { expect, test, vi } from 'vitest';
import { decode } from '../models/fields.ts';
import { VipInfoData } from '../models/vip.ts';
import { read } from './holder.ts';
import { VipInfoProvider } from './vip.ts';

const membership = read(VipInfoProvider);
const show = (data: object) => membership.initData(decode(VipInfoData, data));

test('a membership ends on the day that its last second falls in, and one without an end says so each time', () => {
  const now = 1_700_000_000;
  // The holder reads the clock itself, so time has to stand still for exact seconds.
  vi.useFakeTimers({ now: now * 1000 });
  const endsIn = (seconds: number) => {
    show({ user_info: { vip_level: 2, vip_expire_time: now + seconds } });
    return membership.leftDays;
  };
  show({ user_info: { vip_level: 2, vip_expire_time: 0 } });
  // An end of 0 leaves `leftDays` as it was, which is null only before the first dated answer.
  expect([membership.isInfinite, membership.leftDays]).toEqual([true, null]);
  // Days are rounded up: 86,401 seconds are just over one day and give 2, while -86,401 gives -1.
  expect([1, 86_400, 86_401, 0, -86_401].map(endsIn)).toEqual([1, 1, 2, 0, -1]);
  expect(membership.isInfinite).toBe(false);
  show({});
  expect([membership.isInfinite, membership.vipLevel]).toEqual([true, null]);
  vi.useRealTimers();
});

test('each level has its own range and prerogatives; those say what they give elsewhere', () => {
  show({
    vip_config: [
      { upgrade_exp: 0, upgrade_exp_limit: 999, rights_list: [{ title: '创建赛馆', rights_id: 7, is_lock: 2 }] },
      { upgrade_exp: 1000, upgrade_exp_limit: 4999, rights_list: [{ title: '选拔赛', rights_id: 8, is_lock: 1 }] },
    ],
    rights_list: { 7: [{ vip_level: 0, desc: '1个' }, { vip_level: 1 }] },
  });
  // No level counts as level 0. Only two levels were sent, so level 2 gets the empty one with its
  // limits of 0.
  const [free, silver, gold] = [null, 1, 2].map(membership.levelOf);
  expect([silver.upgradeExp, silver.upgradeExpLimit, gold.upgradeExpLimit]).toEqual([1000, 4999, 0]);
  expect(free.rightsList[0]).toMatchObject({
    isLock: false,
    levelDescList: [
      { level: 0, desc: '1个' },
      { level: 1, desc: null },
    ],
  });
  expect(silver.rightsList[0]).toMatchObject({ isLock: true, levelDescList: [] });
  expect(gold.rightsList).toEqual([]);
});
