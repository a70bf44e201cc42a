/*
 * Sends requests that the app's own form code has built to a freshly seeded world, and checks what
 * that makes of them: matches and templates that are published, changed, entered, refused or
 * deleted. A request starts in form, goes out through a TestPhone, and its effect is read back by
 * a phone, often another one, or from the world itself. Two clocks matter: the faked timers, set
 * to today, and that of the world, which controls.moveClock moves on; after such a move a few
 * faked milliseconds pass before the tests look. Calls by http are awaited, while those by hall
 * answer at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MatchStatus, noLimit, RoundStatus, SignupStatus } from '../../../src/common/enums.ts';
import { KtTimeUtil } from '../../../src/common/time.ts';
import type { MatchLiveListItemData } from '../../../src/models/match.ts';
import { defaultsOf } from '../../../src/state/create_match/defaults.ts';
import { type BasicParam, type MatchSettings, noMatch } from '../../../src/state/create_match/draft.ts';
import { settingsOf } from '../../../src/state/create_match/prefill.ts';
import { requestOf } from '../../../src/state/create_match/request.ts';
import { MatchState } from '../../../src/table/model/table_messages.ts';
import { controls, seedWorld, type World } from '../areas/index.ts';
import { TestPhone } from '../test_phone.ts';
import { Visitor } from '../visitor.ts';
import { venueMatch } from './seeded_ids.ts';

/**
 * Counted in seconds, so it takes the factor 1000 where the timers want milliseconds. As a
 * constant it can also stand in the tables of test.each, which are built before beforeEach has
 * faked the clock.
 */
const today = 1_800_000_000;
let world: World;
beforeEach(() => {
  vi.useFakeTimers({ now: today * 1000 });
  world = seedWorld();
});
afterEach(() => vi.useRealTimers());

/**
 * The number is added to the telephone number: phone(2) has 13800000002. A call makes a new
 * TestPhone, but what was done before is kept in the world, so phone(2) can be called again for
 * the same person.
 */
const phone = (number: number) => new TestPhone(world, String(13800000000 + number));
const [venue, zone] = [100_001, 1001];

/**
 * Both belong to the same kinds of holder as the seeded ids above: level 3 goes with the venue,
 * level 2 with the zone. The two also differ in matchType, so type 7 can be tried in both
 * channels.
 */
const ofVenue = (gameType: number): BasicParam => ({ gameType, matchType: 2, matchLevel: 3, creatorId: venue });
const ofZone = (gameType: number): BasicParam => ({ gameType, matchType: 1, matchLevel: 2, creatorId: zone });
/**
 * For a match of one's own, checkOrganiser wants creator_id to be the user who asks. Here that is
 * 10_002, so phone(2) has to send it.
 */
const personal: BasicParam = { gameType: 6, matchType: 2, matchLevel: 4, creatorId: 10_002 };

/** What the form of a new match sends, after these changes. */
function form(basics: BasicParam, changes: Partial<MatchSettings> = {}) {
  // Later spreads win: a default replaces the empty value of noMatch, and a change replaces the
  // default.
  const settings = { ...noMatch, ...defaultsOf(basics, { name: '老城南', address: '秦淮区' }), ...changes };
  // The basics come last, so that no change can turn the match into one of another format or
  // owner.
  const request = requestOf({ ...settings, ...basics });
  // Settings without a value are left out altogether. Requests and matches that were read back
  // both pass here, so toEqual compares them without nulls on one side.
  return Object.fromEntries(Object.entries(request).filter(([, value]) => value !== null));
}

/**
 * The first page of what the venue manages. A test can put other conditions over these by its
 * second argument.
 */
const list = (one: TestPhone, of: object = {}) =>
  one.http('getMatchManagementList', {
    match_type: 2,
    match_level: 3,
    creator_id: venue,
    page: 1,
    pageSize: 20,
    ...of,
  });

/**
 * Differs from the defaults in many places at once, so that a setting which an edit loses shows
 * up. The prize covers places 1 to 3 and has no point_factor; readForm takes null from an empty
 * text there, too.
 */
const changes: Partial<MatchSettings> = {
  title: '改过的赛事',
  maxEntryLimit: 16,
  perRoundCount: 8,
  levelCardType: 2,
  outCardTime: 20,
  hiddenNickSwitch: 2,
  realAuthSwitch: 2,
  organizer: ['甲', '乙'],
  reward: [
    {
      rank_from: 1,
      rank_to: 3,
      point_factor: null,
      memo: null,
      reward_data: [{ type: 1, name: '奖杯', num: 1, image: null, id: -1 }],
    },
  ],
};

// Together these rows cover the five formats that readForm accepts: 1, 3, 6, 7 and 8.
test.each<[string, BasicParam]>([
  ['pairs', ofVenue(1)],
  ['teams of four', ofVenue(3)],
  ['an individual competition', ofVenue(6)],
  ['single players', ofVenue(7)],
  ['pairs that go on by themselves', ofVenue(8)],
  ['single players online', ofZone(7)],
  ['four friends', personal],
])('a match for %s is published, found and changed with exactly the settings of the form', async (_, basics) => {
  // Level 2 is the zone's, which phone(1) manages; phone(2) manages the venue and is also the
  // owner of the personal match.
  const organiser = phone(basics.matchLevel === 2 ? 1 : 2);
  // Takes a match back the way an editing form would, and makes a request of it again. noMatch is
  // laid over the defaults first: a setting missing from the reply then stays empty and fails the
  // comparison, where a default would hide the loss.
  const stored = (match: MatchLiveListItemData) => form(basics, { ...noMatch, ...settingsOf(match, basics) });
  // For types 6 and 7 the expected request gets a per_round_time of noLimit, which readForm fills
  // in from its usual rules when the form doesn't send one. A value that was sent would still win.
  const whole = (sent: object) => ([6, 7].includes(basics.gameType) ? { per_round_time: noLimit, ...sent } : sent);
  const found = (id: number) => phone(3).hall('getMatchDetail', { matchid: id }).match!;

  const sent = form(basics);
  const { id } = await organiser.http('createMatch', sent);
  expect(stored(found(id!))).toEqual(whole(sent));

  const changed = form(basics, changes);
  await organiser.http('editMatch', { ...changed, match_id: id! });
  expect(stored(found(id!))).toEqual(whole(changed));
  // The second edit goes back to the defaults. As change takes nothing but the kept fields from
  // the old match, the prizes of the first edit must be gone.
  const again = form(basics);
  await organiser.http('editMatch', { ...again, match_id: id! });
  expect(stored(found(id!))).toEqual(whole(again)); // no prize of before is left
});

/**
 * Consecutive user ids as one text: members(20_001, 3) is '20001,20002,20003'.
 */
const members = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i).join(',');

test.each([
  ['pairs', 1],
  ['teams of four', 3],
  ['single players', 7],
  ['pairs that go on by themselves', 8],
])('invited members sign up, and the match for %s begins at its hour', async (_, gameType) => {
  const organiser = phone(2);
  const { id } = await organiser.http('createMatch', form(ofVenue(gameType)));
  await organiser.http('inviteUser', { match_id: id!, target_ids: `10003,${members(20_001, 16)}` });
  // Seventeen are invited and sixteen enter: that makes 8 pairs, 4 teams of four or 16 single
  // players.
  expect((await list(organiser)).list[0]).toMatchObject({ id, entry_count: { 1: 8, 3: 4, 7: 16, 8: 8 }[gameType] });
  // Half an hour is enough to reach the start time that the form proposes by default. The 20
  // milliseconds let the timers that are then due run.
  controls.moveClock(world, 1_800_000);
  vi.advanceTimersByTime(20);
  const { match_status, round_status } = organiser.hall('getMatchScoreboard', { matchid: id! }).scoreboard;
  expect([match_status, round_status]).toEqual([MatchStatus.playing, RoundStatus.playing]);
  controls.endMatch(world, id!);
  vi.advanceTimersByTime(60_000);
  expect(organiser.hall('getMatchRank', { matchid: id! }).rank[0]).toMatchObject({ rank: 1 });
});

test('whoever publishes a match is its referee: they name others, who enter a substitute and send a team away', async () => {
  const [organiser, referee, player] = [phone(2), phone(6), phone(3)];
  const { id, referee_list } = await organiser.http('createMatch', form(ofVenue(8)));
  const match_id = id!;
  expect(referee_list).toEqual([organiser.uid]);
  await organiser.http('addMatchReferee', { match_id, user_id: referee.uid });
  // These eight make up teams 1 to 4 of two players, so the pair that the referee enters below
  // becomes team 5.
  await organiser.http('inviteUser', { match_id, target_ids: members(20_001, 8) });

  // Most people have no phone, and play all the same.
  const [substitute] = await referee.http('searchTeammate', { keyword: '13900020009' });
  expect(substitute).toMatchObject({ id: 20_009, mnick: expect.stringMatching(/./) });
  const signUp = (...uids: number[]) =>
    referee.http('matchSignUpByReferee', { match_id, user_ids: uids.join(), force_signup: 1 });
  // One member who already has a team is enough to refuse the whole entry, even with force_signup.
  // It leaves no team behind, or the next one wouldn't be number 5.
  await expect(signUp(player.uid, 20_001)).rejects.toThrow('已在其他队伍中');
  await signUp(player.uid, substitute.id!);

  // Asked on the player's own phone, as signup_status is that of whoever asks.
  const standing = () => player.hall('getMatchScoreboard', { matchid: match_id }).scoreboard.signup_status;
  expect(standing()).toBe(SignupStatus.signedIn); // nobody has to sign in
  await referee.http('matchCancelSignInByReferee', { match_id, team_ids: '1,5' });
  expect(standing()).toBe(SignupStatus.signingIn);
  // Team 1 isn't signed in again. When the match goes on, its players 20_001 and 20_002 therefore
  // have no seat, while team 5 plays.
  await referee.http('matchSignInByReferee', { match_id, team_ids: '5' });
  expect(standing()).toBe(SignupStatus.signedIn);
  controls.goOn(world, match_id);
  const seated = world.game.courses[match_id].rounds[0].seats.flatMap(({ uids }) => uids);
  // toSorted compares numbers as texts here, which does no harm: both sides are sorted alike, and
  // the order of the seats is not what counts.
  expect(seated.toSorted()).toEqual([player.uid, 20_009, 20_003, 20_004, 20_005, 20_006, 20_007, 20_008].toSorted());
});

test('who is invited finds the match by the message', async () => {
  const member = phone(3);
  const { id } = await phone(2).http('createMatch', form(ofVenue(7)));
  await phone(5).http('getUserInfo', {});
  await phone(1).http('inviteUser', { match_id: id!, target_ids: String(member.uid) }); // an administrator
  const [message] = await member.http('getSystemMessageGroupList', {});
  // The name in the message is longer than the one given to the form, 老城南, so it doesn't come from
  // there.
  expect(message).toMatchObject({ message_type: 29, ext: { match_id: id, target_title: '老城南掼蛋馆' } });
});

test('two friends sit down at their own table, and where nobody else comes others do', async () => {
  const { id } = await phone(2).http('createMatch', form(personal));
  // The first of the two is the one who made the match, now at the table under the same user id.
  // Coming to the table doesn't count as an entry, hence the 0 below.
  const friends = [10_002, 10_003].map((uid) => new Visitor(world, uid, id!));
  const { entry_count } = phone(2).hall('getMatchScoreboard', { matchid: id! }).scoreboard;
  expect(entry_count).toBe(0);
  friends.forEach((friend, i) => {
    friend.ask('sit', { sid: i + 1 });
    friend.ask('ready');
  });
  const [table] = world.game.courses[id!].tables;
  // Counts anew at each call, as the seats change while the timers run: still two after 9 seconds,
  // four after 24.
  const seated = () => Object.values(table.seats).length;
  vi.advanceTimersByTime(9000);
  expect(seated()).toBe(2);
  vi.advanceTimersByTime(15_000);
  expect(seated()).toBe(4);
  expect(world.game.courses[id!].state).toBe(MatchState.playing);
});

test('a changed match keeps whoever has signed up, and begins at its new hour', async () => {
  const organiser = phone(2);
  const basics = ofVenue(7);
  const { id } = await organiser.http('createMatch', form(basics));
  await organiser.http('inviteUser', { match_id: id!, target_ids: members(20_001, 8) });
  // An edit sends the whole form again, here with a start 36 hours from now.
  await organiser.http('editMatch', {
    ...form(basics, { startTime: KtTimeUtil.timeFormat(today + 36 * 3600) }),
    match_id: id!,
  });
  const status = () => organiser.hall('getMatchScoreboard', { matchid: id! }).scoreboard;
  // After one hour the default start has passed, yet the match must still wait. The next move
  // makes it 49 hours, which is beyond the 36.
  controls.moveClock(world, 3_600_000);
  vi.advanceTimersByTime(20);
  expect(status()).toMatchObject({ match_status: MatchStatus.signedUp, entry_count: 8 });
  controls.moveClock(world, 48 * 3_600_000);
  vi.advanceTimersByTime(20);
  expect(status().match_status).toBe(MatchStatus.playing);
  // change looks at the state of the match before the start time in the form, so the refusal names
  // the match that has begun, whatever hour is sent.
  const late = organiser.http('editMatch', { ...form(basics), match_id: id! });
  await expect(late).rejects.toThrow('赛事已开始，不能修改');
});

/**
 * How a case departs from a request that would be accepted. What it leaves out is filled in by the
 * test: phone(2) asks for a match of type 7 at the venue.
 */
type Refused = {
  who?: number;
  basics?: BasicParam;
  changes?: Partial<MatchSettings>;
  happen?: () => void;
  code?: number;
};
// What has to happen first is wrapped in functions, because this table is built before beforeEach
// has made a world. A case should break one rule alone: the form is read first, then come the
// organiser's rights, name and level, and the start time last, and the first refusal wins.
test.each<[string, Refused, string]>([
  ['by a member', { who: 3 }, '只有创建者和管理员才能操作'],
  ['by a stranger in the name of somebody', { who: 3, basics: personal }, '只能创建自己的赛事'],
  [
    'by somebody without a proved name',
    { happen: () => controls.proveName(world, '13800000002', '') },
    '请先完成实名认证',
  ],
  ['above the level', { happen: () => controls.setFormatLevel(world, 7, 1) }, '您当前等级不可创建该赛事类型'],
  [
    'for a time that has passed',
    { changes: { startTime: KtTimeUtil.timeFormat(today - 60) } },
    '开赛时间已过，请重新选择',
  ],
  ['without a name', { changes: { title: ' ' } }, '请填写赛事名称'],
  ['of a kind that is only played', { basics: ofVenue(2) }, '不支持该赛事类型'],
])('no match is made %s', async (_, { who = 2, basics = ofVenue(7), changes, happen }, message) => {
  happen?.();
  const before = world.matches.length;
  const { matchType, gameType } = basics;
  // For type 2 the form of type 1 is filled in and the number written over it. The list of formats
  // in readForm has no 2, so it is refused at once.
  const sent = { ...form(gameType === 2 ? ofVenue(1) : basics, changes), game_type: gameType, match_type: matchType };
  await expect(phone(who).http('createMatch', sent)).rejects.toThrow(message);
  // A refusal has to come before the match gets into the list: publish adds it after all its
  // checks.
  expect(world.matches).toHaveLength(before);
});

test('a deleted match is nowhere; its members hear of it, as they did of the new one, and get their cards back', async () => {
  const [organiser, member] = [phone(2), phone(3)];
  // An entry costs two of card 1, which the wallet is asked for below.
  const card = { qualificationType: 3, qualificationId: 1, qualificationNum: 2, qualificationTitle: '现场赛资格卡' };
  const { id } = await organiser.http('createMatch', form(ofVenue(7), card));
  const cards = async () => (await member.http('getWalletInfo', { type: 0 })).find((one) => one.id === 1)!.balance;
  const before = await cards();
  await member.http('uploadSignatureImage', {
    upload: new Blob(['x'], { type: 'image/png' }),
    source_id: id!,
    type: 1,
  });
  const team = { team_name: '', team_members: [{ uid: member.uid, name: '', icon: null }] };
  member.hall('matchSignup', { matchid: id!, ...team });
  expect(await cards()).toBe(before! - 2);
  const which = { match_id: id!, match_level: 3, creator_id: venue };
  await expect(member.http('deleteMatch', which)).rejects.toThrow('您不是该赛事的管理员');
  // splice empties the list while its length is checked. The single message expected after the
  // deletion is then a new one.
  expect(member.told.splice(0)).toHaveLength(1);
  await organiser.http('deleteMatch', which);
  expect(await cards()).toBe(before);
  expect(member.told).toHaveLength(1);
  // hall throws at once and gives no promise, so the call has to be wrapped in a function for
  // toThrow to catch it.
  expect(() => member.hall('getMatchDetail', { matchid: id! })).toThrow('赛事不存在');
  expect((await list(organiser)).list.map((match) => match.id)).not.toContain(id);
});

test('a match in play stays; once it is over it leaves the lists, but not the records', async () => {
  const organiser = phone(2);
  controls.goOn(world, venueMatch);
  const which = { match_id: venueMatch, match_level: 3, creator_id: venue };
  await expect(organiser.http('deleteMatch', which)).rejects.toThrow('赛事正在进行，不能删除');
  // Set by hand, so that the match is over without being played to its end; the deletion goes by
  // this state.
  world.game.courses[venueMatch].state = MatchState.over;
  await organiser.http('deleteMatch', which);
  const { matches } = organiser.hall('getCommunityMatchesList', {
    community_id: venue,
    match_type: 2,
    pageno: 0,
    pagesize: 20,
  });
  expect(matches.map(({ id }) => id)).not.toContain(venueMatch);
  expect(organiser.hall('getMatchRank', { matchid: venueMatch }).rank).not.toHaveLength(0);
});

test('templates belong to their venue, and keep everything but hours and password', async () => {
  const [organiser, stranger] = [phone(2), phone(7)];
  const basics = ofVenue(8);
  const owner = { creator_id: venue, match_level: 3 };
  const { id } = await organiser.http('createMatchTemplate', form(basics, { publicSwitch: 1, joinPassword: '123456' }));
  // Sent without the switch and the password, as an edit replaces the whole template.
  await organiser.http('editMatchTemplate', { ...form(basics, { title: '月赛' }), match_id: id! });
  // Asked for by phone(1), who didn't make it. For arrays toMatchObject also compares the length,
  // so the edit mustn't have added a second template.
  const { list } = await phone(1).http('getMatchTemplateList', owner);
  expect(list).toMatchObject([{ id, title: '月赛', per_round_count: 7, start_time: null, entry_time: null }]);
  await expect(stranger.http('getMatchTemplateList', owner)).rejects.toThrow('只有创建者和管理员才能操作');
  await expect(stranger.http('deleteMatchTemplate', { match_id: id! })).rejects.toThrow('只有创建者和管理员才能操作');
  await organiser.http('deleteMatchTemplate', { match_id: id! });
  expect((await organiser.http('getMatchTemplateList', owner)).list).toEqual([]);
});

test('a match may ask for the cards that its venue holds, of its own channel', async () => {
  // The titles are compared with their order. The same venue gives different cards for match_type
  // 2 and 1, and a place that holds none gives an empty list, not an error.
  const held = async (number: number, creator_id: number, match_type: number) =>
    (await phone(number).http('getPropList', { match_type, creator_type: 3, creator_id })).map(({ title }) => title);
  expect(await held(2, venue, 2)).toEqual(['现场赛资格卡', '千人大会主赛资格卡', '城市邀请赛资格卡']);
  expect(await held(2, venue, 1)).toEqual(['线上电子资格卡', '会员选拔赛体验卡']);
  expect(await held(3, 100_003, 2)).toEqual([]);
  const wallet = await phone(1).http('getMatchWalletInfo', { wallet_type: 2, target_id: zone });
  expect(wallet).toHaveLength(7);
  // toThrow is content with a part of the message, here the beginning of the refusal known from
  // the templates.
  await expect(phone(3).http('getMatchWalletInfo', { wallet_type: 1, target_id: venue })).rejects.toThrow('只有创建者');
});
