/*
 * Checks how gained experience makes a membership level, how both run out, and what a level
 * allows. Each test gets a fresh world and a fake clock; controls change the world directly, and a
 * phone asks over HTTP what its user would see.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { controls, seedWorld, type World } from './areas/index.ts';
import { duplicate } from './match/seeded_ids.ts';
import { TestPhone } from './test_phone.ts';

const tel = '13800000001';
const day = 86_400_000;
let world: World;
let phone: TestPhone;

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-11-12T12:00:00+08:00') });
  world = seedWorld();
  phone = new TestPhone(world, tel);
});
afterEach(() => vi.useRealTimers());

const standing = async () => {
  const { vip_level, vip_exp } = await phone.http('getUserInfo', {});
  return [vip_level, vip_exp];
};

test('a match played to its end lifts the level, which stays for a day longer than the experience', async () => {
  expect(await standing()).toEqual([0, 380]);
  controls.endMatch(world, duplicate);
  // The match brings 200: 380 + 200 = 580, which is enough for level 1.
  expect(await standing()).toEqual([1, 580]);
  expect(phone.told.map(({ cmd }) => cmd)).toContain('ZTSM_SERVER_API@user_info_update');

  const done = async () => {
    const { task_list } = await phone.http('getVipExpConfigList', {});
    return task_list!.filter(({ status }) => status).map(({ title }) => title);
  };
  expect(await done()).toEqual(['实名认证', '参加现场大赛']);
  const [latest] = (await phone.http('getVipExpRecordList', { page: 1, pageSize: 20 })).list;
  const { title } = world.matches.find(({ id }) => id === duplicate)!;
  expect(latest).toMatchObject({ exp: 200, title, is_expire: 0 });

  // The older 380 end here and the 200 of the match remain. They alone do not carry level 1, which
  // therefore falls a day later. After 27 + 1 + 2 = 30 days the 200 are gone as well.
  controls.moveClock(world, 27 * day); // the rest was gained three days before
  expect(await standing()).toEqual([1, 200]);
  controls.moveClock(world, day);
  expect(await standing()).toEqual([0, 200]);
  controls.moveClock(world, 2 * day);
  expect(await standing()).toEqual([0, 0]);
  expect(await done()).toEqual(['实名认证']);
});

// A level outlives its experience by one day: what ends in a day leaves two days, what ends now
// leaves one, and what ended two days ago leaves none.
test.each([
  ['never', null, [2, 0]],
  ['in a day', 1, [2, 86_400]],
  ['now', 0, [2, 0.1]],
  ['two days ago', -2, [0, 0]],
])('experience that ends %s', async (_, days, [level, secondsLeft]) => {
  controls.giveExperience(world, tel, 3000);
  controls.endExperience(world, tel, days);
  const { vip_level, vip_expire_time } = (await phone.http('getVipInfo', {})).user_info!;
  expect(vip_level).toBe(level);
  // Null and 0 pass through as they are. The 0.1 is there because it is truthy: it gives the
  // current second instead of 0.
  expect(vip_expire_time).toBe(secondsLeft && Math.trunc(Date.now() / 1000 + secondsLeft));
});

test('what a level may not do, the next one may', async () => {
  controls.setLimit(world, 'joined', 0, 0);
  const join = () => phone.http('joinCommunity', { community_id: 100_005 });
  await expect(join()).rejects.toMatchObject({ code: -1026 });
  // 380 + 500 = 880 lies above the 580 that gave level 1 before.
  controls.giveExperience(world, tel, 500);
  await join();
});
