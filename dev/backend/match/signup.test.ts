/*
 * Plays sign-up and sign-in through from outside: phones send requests to one seeded world, and
 * `controls` moves its clock or steps in for what no player does. A player has to `sign` the
 * declaration before `signUp`, and a referee's phone checks the tickets. Refusals come in two
 * ways, since `hall` calls throw at once and `http` calls reject a promise. Timers are fake, so
 * scheduled work waits until a test advances them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MatchStatus, RoundStatus, SignupStatus } from '../../../src/common/enums.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import type { Match } from '../world/matches.ts';
import { sum } from '../world/sum.ts';
import { openPairs, openSingles, withPassword } from './seeded_ids.ts';

const { open, signedUp, signedIn, signingIn, entryClosed, signInClosed, over, withdrawn, eliminated } = SignupStatus;
const [me, friend, referee] = ['13800000001', '13800000008', '13800000006'];

let world: World;
// The clock is faked before the world is made, so that its times and timers belong to the fake one
// from the beginning. A new world for each test keeps sign-ups from reaching the next.
beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  world = seedWorld();
});
afterEach(() => vi.useRealTimers());

/**
 * `source_id` is the match: a signature counts for one user and one match.
 */
const sign = (phone: TestPhone, source_id: number) =>
  phone.http('uploadSignatureImage', { upload: new Blob(['x'], { type: 'image/png' }), source_id, type: 1 });

/**
 * The backend wants the sender first in `uids`, and as many as play together; the default suits
 * singles.
 */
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
  expect(status(phone, openSingles)).toBe(open);
  expect((await phone.http('getSignatureStatus', { source_id: openSingles, type: 1 })).signature_status).toBe(0);
  await sign(phone, openSingles);
  signUp(phone, openSingles);
  expect(status(phone, openSingles)).toBe(signedUp);
  // The sign-in of `openSingles` opens after two hours and the match starts after three, so the
  // hour added further down reaches the start.
  controls.goToNextHour(world, openSingles);
  expect(status(phone, openSingles)).toBe(signingIn);
  const { ticket_qrcode_text } = await phone.http('getMatchQRCodeText', { match_id: openSingles });
  await new TestPhone(world, referee).http('staffCheckMatchTicket', { qrcode_text: ticket_qrcode_text! });
  expect(phone.told).toMatchObject([{ params: { qrcode_value: { match_id: openSingles } } }]);
  expect(status(phone, openSingles)).toBe(signedIn);
  controls.moveClock(world, 3_600_000);
  vi.advanceTimersByTime(20);
  // Eleven teams are seeded, so `nextTeamId` gave this one 12.
  expect(phone.hall('getMatchScoreboard', { matchid: openSingles }).scoreboard).toMatchObject({
    match_status: MatchStatus.playing,
    signup_status: signedIn,
    round_status: RoundStatus.playing,
    start_lefttime: 0,
    team_data: { teamid: 12 },
  });
});

test('at each hour of a match, everybody is told what they can do', async () => {
  const phones = [me, friend, referee].map((tel) => new TestPhone(world, tel));
  // `late` is the friend, who doesn't get signed in; `early` is the referee, who plays too and
  // checks even their own ticket. `me` stays outside, to show what those see who haven't signed
  // up.
  const [, late, early] = phones;
  for (const phone of [late, early]) {
    await sign(phone, openSingles);
    signUp(phone, openSingles);
  }
  const seen = () => {
    const boards = phones.map((phone) => phone.hall('getMatchScoreboard', { matchid: openSingles }).scoreboard);
    return [boards[0].match_status, ...boards.map(({ signup_status }) => signup_status)];
  };
  // The steps add up to 120, 150, 175 and 180 minutes, and the last is the start.
  const after = (minutes: number) => {
    controls.moveClock(world, minutes * 60_000);
    vi.advanceTimersByTime(20);
    return seen();
  };
  expect(seen()).toEqual([MatchStatus.signingUp, open, signedUp, signedUp]);
  const signIn = (tel: string) =>
    early.http('staffCheckMatchTicket', { qrcode_text: controls.ticket(world, openSingles, tel) });
  await expect(signIn(referee)).rejects.toThrow('未到签到时间');
  expect(after(120)).toEqual([MatchStatus.signingUp, open, signingIn, signingIn]); // the sign-in is open
  await signIn(referee);
  await expect(signIn(referee)).rejects.toThrow('该门票已验过');
  expect(after(30)).toEqual([MatchStatus.signedUp, entryClosed, signingIn, signedIn]); // the sign-up is over
  expect(after(25)).toEqual([MatchStatus.signedUp, entryClosed, signInClosed, signedIn]); // and the sign-in, too
  await expect(signIn(friend)).rejects.toThrow('签到已截止');
  expect(after(5)).toEqual([MatchStatus.playing, entryClosed, signInClosed, signedIn]);
  controls.moveTeam(world, openSingles, referee, 'is eliminated');
  expect(seen()).toEqual([MatchStatus.playing, entryClosed, signInClosed, eliminated]);
  controls.moveTeam(world, openSingles, friend, 'is withdrawn');
  controls.pauseMatch(world, openSingles, true);
  expect(seen()).toEqual([MatchStatus.paused, entryClosed, withdrawn, eliminated]);
  // The end is set directly, without playing the rounds. Being withdrawn or eliminated outlasts
  // it, so just the outsider's status turns to `over`.
  world.game.courses[openSingles].state = MatchState.over;
  expect(seen()).toEqual([MatchStatus.over, over, withdrawn, eliminated]);
});

test('where people sign in until the last moment, they have their seats a minute before the first round', async () => {
  const minutes = 60;
  // In seconds: 60, 540, 600 and 600. The sign-in ends at the very start, so seats are drawn while
  // people may still come.
  const plan = {
    sign_start_time: minutes,
    entry_deadline: 9 * minutes,
    sign_end_time: 10 * minutes,
    start_time: 10 * minutes,
  };
  controls.setMatch(world, openSingles, { plan });
  const [early, late] = [me, friend].map((tel) => new TestPhone(world, tel));
  const door = new TestPhone(world, referee);
  const signIn = (tel: string) =>
    door.http('staffCheckMatchTicket', { qrcode_text: controls.ticket(world, openSingles, tel) });
  // The 20 ms come first because seats are drawn by a timer; without them the board could still
  // show the state before the draw.
  const seen = (phone: TestPhone) => {
    vi.advanceTimersByTime(20);
    const { sign_lefttime, team_data } = phone.hall('getMatchScoreboard', { matchid: openSingles }).scoreboard;
    return { sign_lefttime, hasSeat: Boolean(team_data?.groups?.[0]?.sid_real) };
  };
  for (const phone of [early, late]) {
    await sign(phone, openSingles);
    signUp(phone, openSingles);
  }
  vi.advanceTimersByTime(2 * minutes * 1000);
  await signIn(me);
  expect(seen(early)).toEqual({ sign_lefttime: 480, hasSeat: false });
  // Now it is minute 9. Whoever has signed in has a seat, and the other still has 600 - 540 = 60
  // seconds.
  vi.advanceTimersByTime(7 * minutes * 1000);
  expect(seen(early)).toEqual({ sign_lefttime: 0, hasSeat: true });
  expect(seen(late)).toEqual({ sign_lefttime: 60, hasSeat: false });
  // Seats are drawn already, so `drawAgain` has them drawn once more, now with the friend.
  await signIn(friend);
  expect(seen(late)).toEqual({ sign_lefttime: 0, hasSeat: true });
  vi.advanceTimersByTime(minutes * 1000);
  const { seats } = world.game.courses[openSingles].rounds[0];
  expect(seats.flatMap(({ uids }) => uids)).toEqual(expect.arrayContaining([early.uid, late.uid]));
});

test('the list of entries says who has come; whoever was withdrawn can be signed up again', async () => {
  const phone = new TestPhone(world, me);
  // Behind the eleven seeded entries, the twelfth row is the player's, or `undefined` before the
  // sign-up.
  const entry = () =>
    phone.hall('getMatchPlayerList', { matchid: openSingles, skip_count: 0, page_size: 20 }).users.slice(11)[0]?.status;
  await sign(phone, openSingles);
  signUp(phone, openSingles);
  expect(entry()).toBe(2);
  controls.moveTeam(world, openSingles, me, 'is withdrawn');
  expect([entry(), status(phone, openSingles)]).toEqual([withdrawn, withdrawn]);
  expect(await phone.http('getHasSignup', { match_id: openSingles })).toEqual({ sign_up: 0 });
  // The first signature still counts. `addTeam` drops the withdrawn team before it adds the new
  // one, so the row stays the twelfth.
  signUp(phone, openSingles);
  expect(entry()).toBe(2);
  world.game.courses[openSingles].teams[11].hasSignedIn = true;
  expect([entry(), status(phone, openSingles)]).toEqual([signedIn, signedIn]);
});

test('a match with a password is found by it, and tells it only to those who are in', async () => {
  const phone = new TestPhone(world, me);
  const { matches } = phone.hall('getOfficialMatchesList', {
    match_type: 2,
    pageno: null,
    pagesize: null,
    only_recommend: 0,
  });
  const protectedOnes = matches.filter(({ join_password }) => join_password);
  // Exactly one: the venue's and the personal match with a password don't come up in this list.
  expect(protectedOnes).toMatchObject([{ id: withPassword, join_password: '******' }]);
  const find = (password: string) =>
    phone.http('getMatchDetailByPassword', { match_level: 1, creator_id: 0, password, match_id: withPassword });
  const invitation = () => phone.http('getMatchDetail', { match_id: withPassword });
  await expect(find('123456')).rejects.toThrow('密码错误');
  expect(await invitation()).toMatchObject({ join_password: null, share_code: '708003' });
  expect(await find('246810')).toMatchObject({ id: withPassword, title: '老友双人赛' });
  // Finding the match by its password is enough to be told it, even without a sign-up.
  expect(await invitation()).toMatchObject({ join_password: '246810' });
});

test('a sign-up costs a card, and card bag and counts agree before and after', async () => {
  const phone = new TestPhone(world, me);
  const silver = 7101;
  // Compares both counts with the sums over the wallet at each call, so they are checked before
  // and after the sign-up alike.
  const bag = async () => {
    const cards = await phone.http('getWalletInfo', { type: 0 });
    const held = (channel: number) =>
      sum(
        cards.filter(({ use_channel }) => use_channel === channel),
        ({ balance }) => balance!,
      );
    const { balance: online } = await phone.http('getOnlineQualificationCardCount', {});
    const { balance: venue } = await phone.http('getOfflineQualificationCardCount', {});
    expect([online, venue]).toEqual([held(1), held(2)]);
    return { online, venue };
  };
  const before = await bag();
  await sign(phone, silver);
  signUp(phone, silver);
  expect(await bag()).toEqual({ ...before, online: before.online - 1 });
  controls.moveClock(world, 10 * 365 * 86_400_000);
  expect((await bag()).venue).toBe(1); // the others have ended
  expect(await new TestPhone(world, '13800000004').http('getWalletInfo', { type: 0 })).toEqual([]);
});

test('a sign-up whose answer gets lost is made all the same', async () => {
  const phone = new TestPhone(world, me);
  await sign(phone, openSingles);
  controls.setFault(world, 'hall matchSignup', { reply: 'lost' });
  expect(() => signUp(phone, openSingles)).toThrow('No answer');
  // A new phone knows nothing of the lost call, so this status comes from the world.
  expect(status(new TestPhone(world, me), openSingles)).toBe(signedUp);
});

/**
 * `message` has to be the first refusal that the request meets, so a case must pass the checks
 * that come before its own. `rules` replace fields of the seeded match, and `partners` follow the
 * player in the team.
 */
type Case = { message: string; rules?: Partial<Match>; happen?: (phone: TestPhone) => unknown; partners?: number[] };
const card = { id: 1, title: '现场赛资格卡', num: 4 };

// The order of checks shows in the last two: `[10001, 10001]` has the right length but only one
// different id, so it fails before the size is looked at, while three different ids get as far as
// the size.
test.each<[string, Case]>([
  ['before the hour', { message: '报名尚未开始', rules: { plan: { entry_time: 60, start_time: 7200 } } }],
  ['after the hour', { message: '报名已截止', rules: { plan: { entry_deadline: 0, start_time: 60 } } }],
  ['to a full match', { message: '报名队伍已满', rules: { max_entry_limit: 7 } }],
  [
    'without a proved name',
    {
      message: '该比赛需实名参赛，请先完成实名认证',
      rules: { real_auth_switch: 2 },
      // The player's name is proved in the seeded world, which is why the next case gets past this
      // check to the partner's.
      happen: () => controls.proveName(world, me, ''),
    },
  ],
  ['with a partner without one', { message: 'Anna尚未实名认证', rules: { real_auth_switch: 2 }, partners: [10004] }],
  ['without the cards', { message: '您的现场赛资格卡不足', rules: { qualification_type: 3, qualification: card } }],
  [
    'below the level that it is for',
    { message: '该赛事仅限白银会员及以上报名', rules: { qualification_type: 0, vip_free_level: 1 } },
  ],
  ['without the declaration', { message: '请先签署参赛运动员声明', happen: () => (world.signatures = []) }],
  ['twice', { message: '您已报名，请勿重复报名', happen: (phone) => signUp(phone, openPairs, [phone.uid, 10008]) }],
  ['with a partner who plays elsewhere', { message: '山城棒棒已在其他队伍中', happen: () => friendSignsUp() }],
  ['with too many', { message: '队伍人数不符合比赛要求', partners: [10008, 10005] }],
  ['with themselves', { message: '参赛队员有误', partners: [10001] }],
])('nobody signs up %s', async (_, { message, rules = {}, happen, partners = [10008] }) => {
  controls.setMatch(world, openPairs, rules);
  const phone = new TestPhone(world, me);
  await sign(phone, openPairs);
  // Runs after `sign`, since one case removes the signatures and another needs them to sign up
  // first. Nobody awaits it, so its work must be done when it returns.
  happen?.(phone);
  const entries = () => phone.hall('getMatchPlayerList', { matchid: openPairs, skip_count: 0, page_size: 20 }).users;
  // Taken after `happen`, which may have added a team itself.
  const before = entries();
  expect(() => signUp(phone, openPairs, [phone.uid, ...partners])).toThrow(message);
  expect(entries()).toEqual(before);
});

function friendSignsUp() {
  // Put in directly, because an upload would have to be awaited.
  world.signatures.push({ userId: 10008, matchId: openPairs });
  signUp(new TestPhone(world, friend), openPairs, [10008, 10005]);
}
