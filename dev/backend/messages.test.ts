/*
 * Checks the messages that the system sends to users: the prizes after a match, and how messages
 * are marked as read. Controls bring about the messages in a fresh world, and several phones read
 * them, so that what one user does can be compared with what another sees.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MatchState } from '../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from './areas/index.ts';
import { openPairs, realCards } from './match/seeded_ids.ts';
import { TestPhone } from './test_phone.ts';
import { waitUntil } from './visitor.ts';

let world: World;
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
});
afterEach(() => vi.useRealTimers());

const tels = Array.from({ length: 8 }, (_, i) => String(13800000001 + i));

test('a match sends its prizes once, and they lie in the card bag as the message says', async () => {
  const phones = tels.map((tel) => new TestPhone(world, tel));
  const heldBy = async (phone: TestPhone) => {
    const cards = await phone.http('getWalletInfo', { type: 0 });
    return cards.find(({ title }) => title === '现场赛资格卡')?.balance ?? 0;
  };
  // Read before the match ends, because a prize is checked as the growth of this balance.
  const before = await Promise.all(phones.map(heldBy));
  controls.goOn(world, realCards);
  controls.endMatch(world, realCards);
  waitUntil(() => world.game.courses[realCards].state === MatchState.over);

  const prizes = await Promise.all(
    phones.map(async (phone, i) => {
      const { list } = await phone.http('getSystemMessageList', { message_group: 2, page: 1, pageSize: 20 });
      // An array has to match in length, too, so a second prize message would fail here.
      expect(list).toMatchObject([{ message_type: 34, status: 1, ext: { match_name: '金陵掼蛋公开赛' } }]);
      const { rank, prop_details } = list[0].ext!;
      expect(prop_details).toMatchObject([{ qty: (await heldBy(phone)) - before[i], type: 2 }]);
      return [rank, prop_details![0].qty];
    }),
  );
  // The default sort compares the pairs as text, which keeps the order of ranks as long as they
  // have one digit.
  expect(prizes.sort()).toEqual([[1, 8], [2, 6], [3, 6], ...[4, 5, 6, 7, 8].map((rank) => [rank, 1])]);
});

test('one message is read, or a whole group, and nothing of others', async () => {
  const [phone, other] = tels.map((tel) => new TestPhone(world, tel));
  // The fourth number is the sum of the three before it, as in 3 + 2 + 0 = 5.
  const unread = async (one = phone) => Object.values(await one.http('getUnreadCount', {})).slice(0, 4);
  for (const tel of tels.slice(0, 2)) {
    controls.sendSamples(world, tel, 'a notice', 'as usual', 3, openPairs);
    controls.sendSamples(world, tel, 'an invitation to the match', 'as usual', 2, openPairs);
  }
  expect(await unread()).toEqual([3, 2, 0, 5]);
  const [latest] = await phone.http('getSystemMessageGroupList', {});
  // The id belongs to a message of the first phone, so this must change nothing there.
  await other.http('setSystemMessageRead', { record_id: latest.id });
  expect(await unread()).toEqual([3, 2, 0, 5]);
  await phone.http('setSystemMessageRead', { record_id: latest.id });
  // The latest message was an invitation, so the second count falls from 2 to 1 and the sum from 5
  // to 4.
  expect(await unread()).toEqual([3, 1, 0, 4]);
  // Reading the group empties the first count and leaves the one unread invitation.
  await phone.http('setSystemMessageRead', { message_group: '1' });
  expect(await unread()).toEqual([0, 1, 0, 1]);
  expect(await unread(other)).toEqual([3, 2, 0, 5]);
});
