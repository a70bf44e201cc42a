/*
 * Checks length limits from the phone's side, over HTTP and in the hall. Each row names a limit,
 * the title used in the refusal, and a function that sends a text; the test sends one at the
 * limit, then one beyond it.
 */
import { expect, test } from 'vitest';
import { seedWorld } from './areas/index.ts';
import { TestPhone } from './test_phone.ts';

const match = { match_type: 2, game_type: 6, match_level: 4, creator_id: 10_002, total_round: 1 };
const reward = (name: string) => JSON.stringify([{ rank_from: 1, rank_to: 1, reward_data: [{ name }] }]);

test.each<[string, number, title: string, (phone: TestPhone, text: string) => unknown]>([
  ['the name of a match', 60, '名称', (phone, title) => phone.http('createMatch', { ...match, title })],
  [
    'one of those who hold it',
    50,
    '主办单位',
    (phone, name) => phone.http('createMatch', { ...match, title: '赛', organizer: JSON.stringify(['甲', name]) }),
  ],
  [
    'a prize of a template',
    50,
    '奖品名称',
    (phone, name) => phone.http('createMatchTemplate', { ...match, title: '赛', reward: reward(name) }),
  ],
  [
    'what a venue says about itself',
    500,
    '简介',
    (phone, memo) => phone.http('editCommunity', { community_id: 100_001, memo }),
  ],
  ['a note in the hall', 50, '备注', (phone, remark) => phone.hall('modifyRemark', { dstuid: 10_001, remark })],
])('%s has at most %i characters, as people count them', async (_, limit, title, send) => {
  const phone = new TestPhone(seedWorld(), '13800000002');
  // Each family is one character to a reader but 8 UTF-16 units, so 50 of them have a `length` of
  // 400 and must still pass.
  await send(phone, '👨‍👩‍👧'.repeat(limit));
  // The async wrapper turns an error that `hall` throws at once into a rejection, as `http` gives.
  await expect(async () => send(phone, '长'.repeat(limit + 1))).rejects.toThrow(`${title}过长，最多${limit}个字`);
});
