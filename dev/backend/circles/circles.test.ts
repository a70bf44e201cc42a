/*
 * Plays out the life of venues and zones on several phones that share one seeded world, and checks
 * both what each person may do and who is told of it. A phone asks through http, which answers
 * with a promise, or through hall, which answers at once; what it is told piles up until heard
 * empties it. Tests that count notices therefore have to empty the pile before the step they are
 * about. Controls and direct changes to the world set up states that would take many calls to
 * reach.
 */
import { beforeEach, expect, test } from 'vitest';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { membersOnly, venueMatch } from '../match/seeded_ids.ts';
import { TestPhone } from '../test_phone.ts';
import { findVenue } from '../world/circles.ts';

/**
 * Replaced before each test, and once per person in the test of permissions. A phone keeps the
 * world it was made with, so phones have to be made after the change.
 */
let world: World;
beforeEach(() => {
  world = seedWorld();
});

/**
 * Person n has the uid 10,000 + n: phone(5) is the one whom other calls name as 10005.
 */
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

/**
 * The answer depends on who asks: role and applied describe the phone's own standing. Role 1 is
 * the creator, 2 an administrator, 3 a member and 0 nobody of the venue.
 */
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
  // Two requests reach the creator, while b, who sent one of them, hears nothing of it.
  expect(heard(a, b)).toEqual([2, 0]);
  expect(await a.http('getCommunityReviewCount', venue)).toEqual({ count: 2 });
  // Asking alone changes no membership: the creator is still the only member.
  expect(await venueOf(b, community_id!)).toMatchObject({ role: 0, applied: 1, member_count: 1 });
  const { list } = await a.http('getCommunityMemberJoinApplicationList', { ...venue, page: 1, pageSize: 20 });
  expect(list).toMatchObject([{ user_id: b.uid, tel: '13800000002' }, { user_id: c.uid }]);
  for (const { id } of list) await a.http('reviewCommunityMemberJoinApplication', { id: id!, review_status: '1' });
  expect(heard(a, b, c)).toEqual([0, 2, 1]); // b also sees c come in
  expect(await venueOf(b, community_id!)).toMatchObject({ role: 3, applied: 0, member_count: 3 });

  // The second appointment changes nothing, so b and c are told once and not twice.
  for (let i = 0; i < 2; i++) await a.http('addCommunityAdmin', { ...venue, target_ids: String(b.uid) });
  expect(heard(a, b, c)).toEqual([0, 1, 1]);
  // An administrator may remove a plain member. The creator and the removed person hear of it; b,
  // who did it, does not.
  await b.http('removeCommunityMember', { ...venue, target_ids: String(c.uid) });
  expect(heard(a, b, c)).toEqual([1, 0, 1]);
  expect(await venueOf(c, community_id!)).toMatchObject({ role: 0, member_count: 2 });
  await b.http('quitCommunity', venue);
  expect(heard(a, b, c)).toEqual([1, 0, 0]);

  await c.http('joinCommunity', venue);
  // Throws away the notice of the new request, so that the next count is about the disbanding
  // alone.
  heard(a);
  await a.http('disbandCommunity', venue);
  // Here c only waits to be let in and is told all the same, while b has left and hears nothing.
  expect(heard(a, b, c)).toEqual([0, 0, 1]);
  await expect(venueOf(a, community_id!)).rejects.toThrow('未查到该赛馆');
  expect(c.hall('getCommunityList', { pageno: 0, pagesize: 999 }).communities).toHaveLength(2);
});

// The number is the person who acts. "read" lists those who also get a message, "see" those who
// are only told that something changed. Whoever acts is in neither.
test.each<[string, number, (one: TestPhone) => Promise<unknown>, { read: number[]; see: number[] }]>([
  [
    'a venue has a new name',
    2,
    (one) => one.http('editCommunity', { community_id: 100_001, title: '老城' }),
    { read: [1], see: [3, 5, 8] },
  ],
  [
    'a zone has a new name',
    1,
    (one) => one.http('editUnion', { ...world.zones[0].profile, union_id: 1001, title: '金陵' }),
    { read: [5], see: [2, 3, 6] },
  ],
  [
    'a venue asks to join a zone',
    6,
    (one) => one.http('joinUnion', { union_id: 1001, community_id: 100_004 }),
    { read: [1, 5], see: [7] },
  ],
  [
    'it asks no more',
    8,
    (one) => one.http('cancelUnionApply', { union_id: 1001, community_id: 100_006 }),
    { read: [], see: [1, 4, 5] },
  ],
])('everybody whose pages show it is told once, and some read of it: %s', async (_, by, change, expected) => {
  // These two add a second manager to the venues that ask and withdraw. Person 7 then shows that a
  // fellow manager sees the request without a message, and person 4 that he sees the withdrawal.
  findVenue(world, 100_004).admins.push(10_007);
  findVenue(world, 100_006).admins.push(10_004);
  const phones = Array.from({ length: 8 }, (_, i) => phone(i + 1));
  await change(phones[by - 1]);
  const told: typeof expected = { read: [], see: [] };
  for (const [i, one] of phones.entries()) {
    const { total } = await one.http('getUnreadCount', {});
    // Adds the person once per notice, so being told twice would put the number in the list twice
    // and fail the comparison.
    for (const _ of one.told) told[total ? 'read' : 'see'].push(i + 1);
  }
  expect(told).toEqual(expected);
});

test('a venue joins a zone, leaves and is sent away; the zone and its list follow', async () => {
  const [creator, other, applicant] = [phone(1), phone(5), phone(3)];
  const ids = { union_id: 1001, community_id: 100_003 };
  const zone = { union_id: 1001 };
  // In order: the venue's status and zone as the venue shows them, its status as the zone shows
  // it, the number of venues in the zone, and how many wait there. Status 0 is outside, 1 waits
  // and 2 belongs.
  const standing = async () => {
    const { member_status: ofVenue, union_id } = await venueOf(applicant, ids.community_id);
    const { member_status, member_count } = await applicant.http('getUnionDetail', ids);
    const { count } = await creator.http('getUnionReviewCount', zone);
    return [ofVenue, union_id, member_status, member_count, count];
  };
  // A review_result of 1 admits and 2 refuses. The first row must be the venue of this test
  // although another waits too, so the newest waiting request has to come first.
  const letIn = async (review_result: number) => {
    const { list } = await other.http('getUnionReviewList', { ...zone, page: 1, pageSize: 20 });
    expect(list![0]).toMatchObject({ status: 1, community_detail: { _id: ids.community_id } });
    await other.http('reviewJoinUnionApply', { id: list![0].id!, review_result });
  };

  expect(await standing()).toEqual([0, 0, 0, 2, 1]); // another venue waits already
  await applicant.http('joinUnion', ids);
  // The venue names the zone as soon as it asks, but the zone still counts two venues until
  // somebody decides.
  expect(await standing()).toEqual([1, 1001, 1, 2, 2]);
  expect(heard(creator, other)).toEqual([1, 1]);
  // A venue can wait at one zone at a time. Withdrawing the request below clears the way for the
  // next one.
  await expect(applicant.http('joinUnion', { ...ids, union_id: 1002 })).rejects.toThrow('该赛馆正在申请加入其他赛区');

  await applicant.http('cancelUnionApply', ids);
  expect(await standing()).toEqual([0, 0, 0, 2, 1]);
  expect(heard(creator, other)).toEqual([1, 1]); // nothing is left to decide

  await applicant.http('joinUnion', ids);
  heard(creator, other);
  await letIn(1);
  expect(await standing()).toEqual([2, 1001, 2, 3, 1]);
  // The deciding manager hears nothing, while the other manager and the applicant hear once each.
  expect(heard(creator, other, applicant)).toEqual([1, 0, 1]);
  expect(applicant.hall('getUnionList', {}).unions).toMatchObject([{ _id: 1001, role: 3, status: 2, member_count: 3 }]);
  await applicant.http('quitUnion', ids);
  expect(await standing()).toEqual([0, 0, 0, 2, 1]);

  await applicant.http('joinUnion', ids);
  await letIn(1);
  // Being sent away has to leave the same standing as quitting, so the venue can ask again at
  // once.
  await creator.http('removeUnionMember', ids);
  expect(await standing()).toEqual([0, 0, 0, 2, 1]);
  await applicant.http('joinUnion', ids);
  await letIn(2);
  const { list } = await creator.http('getUnionReviewList', { ...zone, page: 1, pageSize: 20 });
  // The venue that waits comes first, then the decided ones from the newest: one refusal and two
  // admissions. The withdrawn request is not listed.
  expect(list!.map(({ status }) => status)).toEqual([1, 4, 3, 3]);

  // Whoever only plays in a venue goes with it.
  const player = phone(6);
  await other.http('quitUnion', { ...zone, community_id: 100_002 });
  expect(heard(player)).toEqual([1]);
  expect(await player.http('getUnionDetail', zone)).toMatchObject({ role: 0 });
});

test('a request reaches everybody who may decide, tells who asks, and is settled for all by the first decision', async () => {
  const [chen, admin, applicant] = [phone(2), phone(1), phone(6)];
  await applicant.http('joinCommunity', { community_id: 100_001 });
  // The name changes after the request went out, and the message must still show the old one.
  await applicant.http('changeNickname', { nickname: '换了名字' });
  // The newest message comes first, so after the second request this finds that one and no longer
  // the refused one.
  const request = async (one: TestPhone) => (await one.http('getSystemMessageGroupList', {}))[0];
  const details = { user_id: applicant.uid, user_name: '阿杰', tel: '13800000006', real_auth: 4, mcountry: 156 };
  for (const one of [chen, admin]) {
    expect(await request(one)).toMatchObject({ message_type: 2, message_group: 3, operator_result: 1, ext: details });
  }
  // The id is taken from one manager's message and used by the other, so both messages have to
  // point to the same request.
  const id = (await request(chen)).ext!.record_id!;
  await admin.http('reviewCommunityMemberJoinApplication', { id, review_status: '2' });
  // Message result 3 stands for refused, although the request itself is stored with status 4.
  expect((await request(chen)).operator_result).toBe(3);
  await expect(chen.http('reviewCommunityMemberJoinApplication', { id, review_status: '1' })).rejects.toThrow('已处理');
  expect(await venueOf(applicant, 100_001)).toMatchObject({ role: 0, applied: 0 });

  // A refusal does not bar the person from asking again.
  await applicant.http('joinCommunity', { community_id: 100_001 });
  await applicant.http('cancelCommunityApply', { community_id: 100_001 });
  for (const one of [chen, admin]) expect((await request(one)).operator_result).toBe(4);
});

test('whoever is invited runs the zone from the answer on, and the answer may come twice', async () => {
  const [creator, invited] = [phone(1), phone(4)];
  const zone = { union_id: 1001 };
  const { tel, mnick } = await creator.http('getUserInfoByApplyManager', { ...zone, tel: '13800000004' });
  const invite = () => creator.http('addUnionAdmin', { ...zone, tel: tel!, nickname: mnick! });
  const role = async () => (await invited.http('getUnionDetail', zone)).role;
  await invite();
  // While the first invitation waits, a second to the same person is refused.
  await expect(invite()).rejects.toThrow('已邀请');
  expect(await role()).toBe(0);
  const [invitation] = await invited.http('getSystemMessageGroupList', {});
  expect(invitation).toMatchObject({ message_type: 30, operator_result: 1, ext: { union_id: 1001 } });
  // Accepting takes two calls, one for the role and one for the message. The pair is sent twice
  // and must neither fail nor tell the creator again.
  for (let i = 0; i < 2; i++) {
    await invited.http('reviewBecomeUnionAdmin', { ...zone, status: 1 });
    await invited.http('setSystemMessageRecord', { record_id: invitation.id!, status: 2 });
  }
  // Accepting again is harmless, but an accepted invitation can no longer be declined.
  await expect(invited.http('reviewBecomeUnionAdmin', { ...zone, status: 2 })).rejects.toThrow('该邀请已失效');
  expect(await role()).toBe(2);
  expect(heard(creator)).toEqual([1]);
  const { list } = await creator.http('getUnionAdminList', { ...zone, page: 1, pageSize: 20 });
  expect(list.map(({ user_id }) => user_id)).toEqual([creator.uid, 10_005, invited.uid]);
  await creator.http('cancelUnionAdmin', { ...zone, target_id: String(invited.uid) });
  // Once the role is taken away, the old invitation must not bring it back.
  await expect(invited.http('reviewBecomeUnionAdmin', { ...zone, status: 1 })).rejects.toThrow('该邀请已失效');
});

/**
 * The first three are named by their standing in venue 100001; person 4 has none there. Person 7
 * takes part for the sake of zone 1002.
 */
const [creator, admin, member, stranger] = [2, 1, 3, 4];
const venue = { community_id: 100_001 };
const zone = { union_id: 1002 };
const page = { page: 1, pageSize: 20 };
// The allowed people have to be listed in the order in which the loop tries them, 2, 1, 3, 4, 7,
// because the arrays are compared in order.
test.each<[string, number[], (one: TestPhone) => Promise<unknown>]>([
  ['disbands a venue', [creator], (one) => one.http('disbandCommunity', venue)],
  ['appoints', [creator], (one) => one.http('addCommunityAdmin', { ...venue, target_ids: '10005' })],
  ['dismisses', [creator], (one) => one.http('cancelCommunityAdmin', { ...venue, target_ids: '10001' })],
  [
    'removes an administrator',
    [creator],
    (one) => one.http('removeCommunityMember', { ...venue, target_ids: '10001' }),
  ],
  ['removes the creator', [], (one) => one.http('removeCommunityMember', { ...venue, target_ids: '10002' })],
  ['removes a member', [creator, admin], (one) => one.http('removeCommunityMember', { ...venue, target_ids: '10005' })],
  ['edits a venue', [creator, admin], (one) => one.http('editCommunity', { ...venue, memo: '新简介' })],
  [
    'sees who waits',
    [creator, admin],
    (one) => one.http('getCommunityMemberJoinApplicationList', { ...venue, ...page }),
  ],
  [
    'decides',
    [creator, admin],
    (one) => one.http('reviewCommunityMemberJoinApplication', { id: '1', review_status: '1' }),
  ],
  ['takes it out of its zone', [creator, admin], (one) => one.http('quitUnion', { ...venue, union_id: 1001 })],
  ['leaves', [admin, member], (one) => one.http('quitCommunity', venue)],
  ['joins', [stranger, 7], (one) => one.http('joinCommunity', venue)],
  [
    'looks up a phone number for a zone',
    [7],
    (one) => one.http('getUserInfoByApplyManager', { ...zone, tel: '13800000001' }),
  ],
  ['sends a venue away', [7], (one) => one.http('removeUnionMember', { ...zone, community_id: 100_101 })],
  ['sees which venues wait', [7], (one) => one.http('getUnionReviewList', { ...zone, ...page })],
])('only some may: %s', async (_, allowed, act) => {
  const results = [];
  for (const number of [creator, admin, member, stranger, 7]) {
    // An act that succeeds changes the world, for example by disbanding the venue, so each person
    // starts from a fresh one.
    world = seedWorld();
    if (
      await act(phone(number)).then(
        () => true,
        () => false,
      )
    )
      results.push(number);
  }
  expect(results).toEqual(allowed);
});

test('a level of membership has its limits, and a venue room for so many', async () => {
  const one = phone(4);
  // Turns a refusal into a value that can be compared, and a success into null.
  const refusal = (act: Promise<unknown>) =>
    act.then(
      () => null,
      ({ code, errorData }) => ({ code, errorData }),
    );
  // Level 0 may now join no venue. Creating one has a limit of its own, so the next call still
  // works.
  controls.setLimit(world, 'joined', 0, 0);
  expect(await refusal(one.http('joinCommunity', venue))).toEqual({ code: -1026, errorData: { creator_count: 0 } });
  await one.http('createCommunity', profile);
  // The same title again gives -1 and not -1025, so the name is checked before the limit.
  expect(await refusal(one.http('createCommunity', profile))).toMatchObject({ code: -1 }); // it is there already
  expect(await refusal(one.http('createCommunity', { ...profile, title: '另一个' }))).toEqual({
    code: -1025,
    errorData: { creator_count: 1 },
  });
  // Person 10001 is an administrator already, so two more would pass the limit of 2.
  controls.setLimit(world, 'admins', 0, 2);
  const all = { ...venue, target_ids: '10003,10005' };
  expect(await refusal(phone(2).http('addCommunityAdmin', all))).toEqual({
    code: -1027,
    errorData: { creator_limit: 2 },
  });
  controls.askRealNames(world, true);
  // The limit on joining is still 0, yet the answer is about the real name, so that check comes
  // first.
  expect(await refusal(one.http('joinCommunity', venue))).toMatchObject({ code: -1029 });
  controls.setLimit(world, 'joined', 0, 5);
  await expect(phone(8).http('joinCommunity', { community_id: 100_002 })).rejects.toThrow('该赛馆人数已满');
});

test('a name changes once, and what is not given stays', async () => {
  const one = phone(2);
  // Only the title and the province are sent. The image must stay as it was, and the province sent
  // as text comes back as a number.
  await one.http('editCommunity', { ...venue, title: '老城南', province_id: '500000' });
  const changed = { title: '老城南', is_edit_title: false, image: '4', province_id: 500_000 };
  expect(await venueOf(one, 100_001)).toMatchObject(changed);
  await expect(one.http('editCommunity', { ...venue, title: '又一个' })).rejects.toThrow('名称只能更改一次');
  // Sending the current title again is no change of name. An empty memo counts as given and clears
  // the text, unlike a field left out.
  await one.http('editCommunity', { ...venue, title: '老城南', memo: '' });
  expect(await venueOf(one, 100_001)).toMatchObject({ ...changed, memo: '' });
});

test('a venue that is not there has no matches, and the page has one thing to say', () => {
  const matches = (community_id: number) =>
    phone(2).hall('getCommunityMatchesList', { community_id, match_type: 2, pageno: 0, pagesize: 20 }).matches;
  // Shows that the same question does find matches for a known venue, so the empty list below
  // means something.
  expect(matches(100_001)).not.toHaveLength(0);
  expect(matches(123_456)).toEqual([]);
});

test('members are found by name and number, those who run the venue first', async () => {
  const one = phone(1);
  const rows = async (keywords: string, number = 1) =>
    (await one.http('getCommunityMemberList', { ...venue, keywords, page: number, pageSize: 20 })).list;
  expect((await rows('')).slice(0, 3).map(({ role }) => role)).toEqual([1, 2, 3]);
  // With 20 rows to a page, ten on page 20 mean 19 × 20 + 10 = 390 members.
  expect(await rows('', 20)).toHaveLength(10);
  expect(await rows('小鱼')).toMatchObject([{ user_id: 10_003 }]);
  expect(await rows('20386')).toMatchObject([{ user_id: 20_386 }]);
});

test('a venue that is disbanded takes along the matches that have not begun, and leaves the others', async () => {
  const one = phone(2);
  // Lets one match of the venue begin, so that there is one of each kind when the venue goes.
  controls.goOn(world, venueMatch);
  const titles = () =>
    one.hall('getOfficialMatchesList', { match_type: 2, pageno: null, pagesize: null, only_recommend: 0 });
  const before = titles().matches.length;
  await one.http('disbandCommunity', venue);
  expect(world.matches.filter(({ creator_id }) => creator_id === 100_001).map(({ id }) => id)).toEqual([venueMatch]);
  // The match that goes on can still be opened, but has no venue to show any more.
  expect(one.hall('getMatchDetail', { matchid: venueMatch }).detail.community_info).toBeNull();
  expect(titles().matches).toHaveLength(before);
});

test('a match of a venue is for its members, and a personal one for whoever knows its password', async () => {
  const [member, stranger] = [phone(3), phone(4)];
  // What creator_id means depends on the level: the calls with level 3 pass a venue, the one with
  // level 4 a person.
  const enter = (password: string, match_level: number, creator_id: number) =>
    stranger.http('getMatchDetailByPassword', { password, match_level, creator_id });
  expect(await enter('135790', 3, 100_001)).toMatchObject({ id: membersOnly });
  // The password is right but belongs to another venue's match, and the answer is the same as for
  // a wrong one.
  await expect(enter('135790', 3, 100_002)).rejects.toThrow('密码错误');
  expect(await enter('112233', 4, stranger.uid)).toMatchObject({ id: 6402 });
  member.hall('matchSignupCheck', { matchid: membersOnly });
  // Finding the match by its password above did not make the stranger a member, so signing up
  // still fails. hall throws at once, which is why the call is wrapped in a function.
  expect(() => stranger.hall('matchSignupCheck', { matchid: membersOnly })).toThrow('您还未加入老城南掼蛋馆');
});
