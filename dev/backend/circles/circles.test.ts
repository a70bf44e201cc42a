import { beforeEach, expect, test } from 'vitest';
import { seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';

let world: World;
beforeEach(() => {
  world = seedWorld();
});

const phone = (number: number) => new TestPhone(world, String(13800000000 + number));

const profile = {
  title: '新街口掼蛋馆',
  memo: '',
  image: '5',
  province_id: '320000',
  city_id: '320100',
  area_id: '320102',
  address: '江苏省南京市玄武区',
  background_id: '1',
  background: '/content/background-1.webp',
};

const venueOf = (one: TestPhone, community_id: number) => one.http('getCommunityDetail', { community_id });

/** What the phones have been told since they were last asked. */
const heard = (...phones: TestPhone[]) => phones.map(({ told }) => told.splice(0).length);

test('a venue from its first day to its last: whoever is concerned hears of each step, and finds it so', async () => {
  const [a, b, c] = [phone(4), phone(2), phone(8)];
  const { _id: community_id } = await a.http('createCommunity', profile);
  const venue = { community_id: community_id! };
  expect(a.hall('getCommunityList', { pageno: 0, pagesize: 999 }).communities).toMatchObject([
    { _id: community_id, status: 1, role: 1, member_count: 1 },
  ]);

  for (const one of [b, c]) await one.http('joinCommunity', venue);
  expect(heard(a, b)).toEqual([2, 0]);
  expect(await a.http('getCommunityReviewCount', venue)).toEqual({ count: 2 });
  expect(await venueOf(b, community_id!)).toMatchObject({ role: 0, applied: 1, member_count: 1 });
  const { list } = await a.http('getCommunityMemberJoinApplicationList', { ...venue, page: 1, pageSize: 20 });
  expect(list).toMatchObject([{ user_id: b.uid, tel: '13800000002' }, { user_id: c.uid }]);
  for (const { id } of list) await a.http('reviewCommunityMemberJoinApplication', { id: id!, review_status: '1' });
  expect(heard(a, b, c)).toEqual([0, 1, 1]);
  expect(await venueOf(b, community_id!)).toMatchObject({ role: 3, applied: 0, member_count: 3 });

  await a.http('addCommunityAdmin', { ...venue, target_ids: String(b.uid) });
  expect(heard(a, b, c)).toEqual([0, 1, 0]);
  await b.http('removeCommunityMember', { ...venue, target_ids: String(c.uid) });
  expect(heard(a, b, c)).toEqual([1, 0, 1]);
  expect(await venueOf(c, community_id!)).toMatchObject({ role: 0, member_count: 2 });
  await b.http('quitCommunity', venue);
  expect(heard(a, b, c)).toEqual([1, 0, 0]);

  await c.http('joinCommunity', venue);
  heard(a);
  await a.http('disbandCommunity', venue);
  expect(heard(a, b, c)).toEqual([0, 0, 1]);
  await expect(venueOf(a, community_id!)).rejects.toThrow('未查到该赛馆');
  expect(c.hall('getCommunityList', { pageno: 0, pagesize: 999 }).communities).toHaveLength(2);
});
