import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import type { Match } from './matches.ts';

/** They play in no other match. */
const [me, friend, referee] = ['13800000007', '13800000008', '13800000006'];
const pairs = 1002; // two hours before the first round
const single = 7003;

let world: World;
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
});
afterEach(() => vi.useRealTimers());

const sign = (phone: TestPhone, source_id: number) =>
  phone.http('uploadSignatureImage', { upload: new Blob(['x']), source_id, type: 1 });

const signUp = (phone: TestPhone, matchid: number, uids = [phone.uid]) =>
  phone.hall('matchSignup', {
    matchid,
    team_name: '两个人',
    team_members: uids.map((uid) => ({ uid, name: '', icon: null })),
  });

const status = (phone: TestPhone, matchid: number) =>
  phone.hall('getMatchScoreboard', { matchid }).scoreboard.signup_status;

test('a player signs up, signs in with the ticket, and sits down in the first round; each hour comes by itself', async () => {
  const phone = new TestPhone(world, me);
  expect(status(phone, single)).toBe(1);
  expect((await phone.http('getSignatureStatus', { source_id: single, type: 1 })).signature_status).toBe(0);
  await sign(phone, single);
  signUp(phone, single);
  expect(status(phone, single)).toBe(2);
  controls.goToNextHour(world, single);
  expect(status(phone, single)).toBe(4);
  const { ticket_qrcode_text } = await phone.http('getMatchQRCodeText', { match_id: single });
  await new TestPhone(world, referee).http('staffCheckMatchTicket', { qrcode_text: ticket_qrcode_text! });
  expect(phone.told).toMatchObject([{ params: { qrcode_value: { match_id: single } } }]);
  expect(status(phone, single)).toBe(3);
  controls.moveClock(world, 3_600_000);
  vi.advanceTimersByTime(20);
  expect(phone.hall('getMatchScoreboard', { matchid: single }).scoreboard).toMatchObject({
    match_status: 4,
    signup_status: 3,
    round_status: 2,
    start_lefttime: 0,
    team_data: { teamid: 12 },
  });
});

test.each<[string, string, Partial<Match>, ((phone: TestPhone) => unknown)?]>([
  ['before the hour', '报名尚未开始', { plan: { entry_time: 60, start_time: 7200 } }],
  ['after the hour', '报名已截止', { plan: { entry_deadline: 0, start_time: 60 } }],
  ['to a full match', '报名队伍已满', { max_entry_limit: 7 }],
  ['without a verified name', '该比赛需实名参赛，请先完成实名认证', { real_auth_switch: 2 }],
  ['without the declaration', '请先签署参赛运动员声明', {}, () => (world.signatures = [])],
  ['twice', '您已报名，请勿重复报名', {}, (phone) => signUp(phone, pairs, [phone.uid, 10008])],
  ['with a partner who plays elsewhere', '山城棒棒已在其他队伍中', {}, () => partnerSignsUp()],
  ['with too many', '队伍人数不符合比赛要求', {}, (phone) => signUp(phone, pairs, [phone.uid, 10008, 10005])],
  ['for others', '参赛队员有误', {}, (phone) => signUp(phone, pairs, [10005, phone.uid])],
])('nobody signs up %s', async (_, message, rules, happen) => {
  controls.setMatch(world, pairs, rules);
  const phone = new TestPhone(world, me);
  await sign(phone, pairs);
  expect(() => {
    happen?.(phone);
    signUp(phone, pairs, [phone.uid, 10008]);
  }).toThrow(message);
  const { users } = phone.hall('getMatchPlayerList', { matchid: pairs, skip_count: 0, page_size: 20 });
  const entries = users.filter(({ team_members }) => team_members!.some(({ uid }) => uid === phone.uid));
  expect(entries).toHaveLength(message.startsWith('您已报名') ? 1 : 0);
});

function partnerSignsUp() {
  world.signatures.push({ userId: 10008, matchId: pairs });
  signUp(new TestPhone(world, friend), pairs, [10008, 10005]);
}
