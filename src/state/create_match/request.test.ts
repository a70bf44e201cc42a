/*
 * Follows a match from the form to the server and back. newDraft begins a draft with the defaults,
 * requestOf turns it into a request, and sent strips what is null, so that tests compare just what
 * goes out. saved plays the server's part and gives the request back as a stored match, which
 * settingsOf and begin must turn into a draft that sends the same again. The messages of checklist
 * and canStillBeEntered are tried as well. Times depend on the clock, which is set to the same
 * evening before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { noLimit } from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { ValidateUtil } from '../../common/validation.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { canStillBeEntered, checklist } from './checks.ts';
import { defaultsOf } from './defaults.ts';
import { type BasicParam, CreateMatchProvider, type MatchDraft, type MatchSettings } from './draft.ts';
import { settingsOf } from './prefill.ts';
import { requestOf } from './request.ts';

/**
 * Months count from 0, so this is 1 May. Half an hour later it is already 2 May, which makes the
 * default times cross midnight.
 */
const evening = new Date(2025, 4, 1, 23, 45);
// Set anew for each test, because one of them moves the clock forward.
beforeEach(() => vi.useFakeTimers({ now: evening }));
/**
 * Swedish format happens to be the one the form uses: 2025-05-01 23:45:00.
 */
const inBeijing = new Intl.DateTimeFormat('sv', { timeZone: 'Asia/Shanghai', dateStyle: 'short', timeStyle: 'medium' });

const venue = { matchLevel: 3, creatorId: 100001, matchType: 2 };
const online = { ...venue, matchType: 1 };
const personal = { ...venue, matchLevel: 4 };

/**
 * Has to be called inside a test: the default times are taken from the clock, which isn't faked
 * before that. A draft of its own keeps changes from reaching other tests.
 */
function newDraft(gameType: number, basics: Omit<BasicParam, 'gameType'> = venue): CreateMatchProvider {
  const draft = new CreateMatchProvider();
  const all = { ...basics, gameType };
  draft.begin(all, defaultsOf(all, { name: '棋社', address: '鼓楼区' }));
  return draft;
}

/**
 * Only null is dropped. Zero and empty text are sent, such as vip_free_level 0 and an icon of ''.
 */
const sent = (draft: MatchDraft): Record<string, unknown> =>
  Object.fromEntries(Object.entries(requestOf(draft)).filter(([, value]) => value !== null));

// What is sent of a new match, for each format. A dash isn't sent at all.
const table = `
  game_type                   1          3          6         7          8
  match_type                  2          2          2         2          2
  match_level                 3          3          3         3          3
  creator_id                  100001     100001     100001    100001     100001
  entry_mode                  2          2          1         1          2
  title                       棋社赛事   棋社赛事   棋社赛事  棋社赛事   棋社赛事
  address                     鼓楼区     鼓楼区     鼓楼区    鼓楼区     鼓楼区
  start_time                  later      later      -         later      later
  entry_time                  now        now        -         now        now
  entry_deadline              later      later      -         later      later
  qualification_type          1          1          -         1          1
  qualification               empty      empty      -         empty      empty
  vip_free_level              0          0          -         0          0
  max_entry_limit             0          0          4         0          0
  sign_switch                 1          1          -         1          1
  icon_type                   2          2          2         2          2
  icon                        empty      empty      empty     empty      empty
  organizer                   ["棋社"]   ["棋社"]   ["棋社"]  ["棋社"]   ["棋社"]
  card_playing_mode           2          2          2         2          2
  total_round                 4          4          1         4          4
  per_round_count             4          4          6         4          7
  level_card_type             1          1          1         1          3
  per_round_mode              -          -          1         1          2
  per_over_option             -          -          A         A          A
  per_round_time              -          -          -         -          2147483647
  over_graded                 -          -          1         -          -
  player_match_type           -          -          1         -          -
  match_mode                  -          -          1         -          -
  drag_card_switch            -          -          1         -          -
  spectator_show_hand_switch  -          -          1         -          -
  eliminate_switch            -          -          -         1          -
  eliminate                   -          -          -         halves     -
  per_round_ready_time        countdown  countdown  -         countdown  countdown
  pay_tribute_switch          -          -          1         1          1
  out_card_time               15         15         15        15         15
  random_assign_seat_switch   2          2          1         2          2
  hidden_nick_switch          1          1          1         1          1
  public_switch               2          2          2         2          2
  real_auth_switch            1          1          1         1          1
  show_realname_switch        1          1          1         1          1
  rule_explain                swiss      rooms      -         random     swiss
  score_rule                  match      levels     rises     points     points`;

/**
 * Stands in for table cells that are empty, long or contain spaces, as rows are split at white
 * space. The times are reckoned from evening and not from the current time, because this object is
 * built before the clock is faked.
 */
const words: Record<string, string> = {
  now: inBeijing.format(evening),
  later: inBeijing.format(evening.getTime() + 1_800_000),
  empty: '',
  halves: '[{"round":1,"percent":50},{"round":2,"percent":50},{"round":3,"percent":50}]',
  swiss: '首轮随机，瑞士移位',
  rooms: '分开室和闭室，首轮随机，瑞士移位',
  random: '每轮随机',
  match: '排名依次根据场分、平均得分率、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。',
  levels: '排名依次根据级差分、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。',
  rises: '排名根据升级数确定名次。',
  points: '排名依次根据总积分、级差分、胜轮数、升级数、对手分和上一轮排名确定名次。',
  countdown: '[{"round":1,"seconds":120},{"round":2,"seconds":120},{"round":3,"seconds":120}]',
};

test.each([1, 3, 6, 7, 8])('a new match of format %i is sent whole', (gameType) => {
  const rows = table
    .trim()
    .split('\n')
    .map((row) => row.trim().split(/\s+/));
  // The first row is both heading and data: format 6 is found at index 3, and its game_type is
  // still expected in the request.
  const column = rows[0].indexOf(String(gameType));
  // The lookup needs ?? because the word empty stands for '', which || would pass over.
  const expected = rows.filter((row) => row[column] !== '-').map((row) => [row[0], words[row[column]] ?? row[column]]);
  // of the rules for scores, the last line tells the formats apart
  const settings = Object.entries(sent(newDraft(gameType))).map(([key, value]) => [
    key,
    String(value).split('\n').at(-1),
  ]);
  // Whole objects are compared, so a field that is sent in spite of its dash fails too. Values
  // have become text on both sides, so 4 and '4' count as equal here.
  expect(Object.fromEntries(settings)).toEqual(Object.fromEntries(expected));
});

const aids = { straight_flush_tips_switch: 2, play_card_tips_switch: 2, sort_card_switch: 2 };
/**
 * Undefined says that a field must not be sent: a missing key reads as undefined, while a value
 * that was sent would differ.
 */
const noAids = { straight_flush_tips_switch: undefined, play_card_tips_switch: undefined, sort_card_switch: undefined };
const noSignIn = { sign_switch: undefined, sign_start_time: undefined, sign_end_time: undefined };

// A row lists only the fields that its change is about; the rest of the request isn't looked at.
test.each<[gameType: number, basics: typeof venue, changes: Partial<MatchSettings>, request: object]>([
  // Online there is no place to be at, and the table helps.
  [7, online, {}, { address: undefined, ...noSignIn, ...aids }],
  [7, venue, {}, noAids],
  [1, online, {}, { address: undefined, ...noSignIn, ...noAids }],
  [6, personal, {}, { title: '棋社的赛事', address: undefined, organizer: undefined }],
  // Sign-in has the times of sign-up, until others are chosen.
  [1, venue, { signSwitch: 2 }, { sign_switch: 2, sign_start_time: words.now, sign_end_time: words.later }],
  [1, venue, { publicSwitch: 1, joinPassword: '012345' }, { public_switch: 1, join_password: '012345' }],
  [1, venue, { publicSwitch: 2, joinPassword: '012345' }, { public_switch: 2, join_password: undefined }],
  [6, venue, { openIcon: true, icon: 'files/a.png' }, { icon: 'files/a.png' }],
  [6, venue, { openIcon: false, icon: 'files/a.png' }, { icon: '' }],
  [
    8,
    venue,
    { qualificationType: 3, qualificationId: 12, qualificationTitle: '银卡', qualificationNum: 2, vipFreeLevel: 3 },
    { qualification_type: 3, qualification: '{"id":12,"num":2,"title":"银卡"}', vip_free_level: 3 },
  ],
  // What is only half entered stays on the screen.
  [7, venue, { organizer: ['甲', '', '乙', ''] }, { organizer: '["甲","乙"]' }],
  [
    7,
    venue,
    {
      perRoundReadyTime: [
        { round: 1, seconds: null },
        { round: 2, seconds: 0 },
        { round: 3, seconds: 15 },
      ],
    },
    { per_round_ready_time: '[{"round":3,"seconds":15}]' },
  ],
  [7, venue, { totalRound: 1 }, { per_round_ready_time: undefined, eliminate: undefined }],
  [
    1,
    venue,
    { reward: [{ rank_from: 1, rank_to: 2, point_factor: null, memo: null, reward_data: null }] },
    { reward: '[{"rank_from":1,"rank_to":2,"point_factor":"","memo":"","reward_data":[]}]' },
  ],
])('format %i in %o with %o', (gameType, basics, changes, request) => {
  const draft = newDraft(gameType, basics);
  draft.change(changes);
  const all = sent(draft);
  expect(Object.fromEntries(Object.keys(request).map((key) => [key, all[key]]))).toEqual(request);
});

// An empty problem means that the form passes. Where two things are wrong, as with title and
// address both empty, one message is expected, so the order of the checks counts. With the clock
// at 1 May 23:45, 09:00 on that day is past and 3 May lies after the default start. Several rows
// come in pairs, to show that a bad value does no harm once its switch is off.
test.each<[problem: string, gameType: number, changes: Partial<MatchSettings>, basics?: typeof venue]>([
  ['', 1, {}],
  ['请填写赛事名称', 1, { title: '', address: '' }],
  ['请填写比赛地址', 6, { address: null }],
  ['', 6, { address: null, organizer: [] }, personal],
  ['', 7, { address: null }, online],
  ['请填写开赛时间', 7, { startTime: null, entryTime: null }],
  ['报名时间需小于报名截止时间', 7, { entryDeadline: '2025-05-01 09:00:00' }],
  ['开赛时间已过，请重新选择', 7, { startTime: '2025-05-01 09:00:00' }],
  ['签到截止时间需小于等于开赛时间', 1, { signSwitch: 2, signEndTime: '2025-05-03 09:00:00' }],
  ['', 1, { signSwitch: 1, signEndTime: '2025-05-03 09:00:00' }],
  ['主办单位过长，最多50个字', 1, { organizer: ['甲', '长'.repeat(51)] }],
  ['请选择会员等级或资格卡', 3, { qualificationOption: 2 }],
  ['', 3, { qualificationOption: 2, vipFreeLevel: 1 }],
  ['请填写资格卡数量', 3, { qualificationOption: 2, qualificationType: 3, qualificationNum: 0 }],
  ['请填写签到截止时间', 8, { signSwitch: 2, signEndTime: '' }],
  ['', 8, { signSwitch: 1, signEndTime: '' }],
  ['请填写每轮计副数', 8, { perRoundCount: null }],
  ['请填写副数', 6, { perRoundCount: null }],
  ['', 6, { playerMatchType: 3, perRoundMode: 2, perRoundCount: null }],
  ['', 7, { perRoundCount: noLimit }],
  ['请填写主办单位', 1, { organizer: ['', ''] }],
  ['请填写6位数字密码', 6, { publicSwitch: 1 }],
  ['请填写6位数字密码', 6, { publicSwitch: 1, joinPassword: '12345a' }],
  ['', 6, { publicSwitch: 1, joinPassword: '012345' }],
])('"%s" of format %i with %o', (problem, gameType, changes, basics) => {
  const draft = newDraft(gameType, basics);
  draft.change(changes);
  expect(ValidateUtil.check(checklist(draft))).toBe(problem);
});

// Sign-up closes after 10 minutes and play starts after 60, so 5, 15 and 90 minutes fall before,
// between and after them. At 90 both are past, and the start is what gets reported.
test.each([
  ['', 7, 5],
  ['报名截止时间已过，请重新选择', 7, 15],
  ['开赛时间已过，请重新选择', 7, 90],
  ['', 6, 90],
])('"%s" of format %i, whose form has stood open for %i minutes', (problem, gameType, minutes) => {
  const draft = newDraft(gameType);
  const start = KtTimeUtil.getNow();
  const [entryDeadline, startTime] = [10, 60].map((after) =>
    KtTimeUtil.timeFormatByMilliSecond(start + after * 60_000),
  );
  // Format 6 has no start time, so its form doesn't go stale.
  if (gameType === 7) draft.change({ startTime, entryDeadline });
  vi.setSystemTime(start + minutes * 60_000);
  expect(ValidateUtil.check(canStillBeEntered(draft))).toBe(problem);
});

test('the names that a form begins with fit, however long that of the venue is', () => {
  // One such family is a single character on the screen but eight units in a string, so a cut that
  // counts units could split it.
  const names = { name: '👨‍👩‍👧'.repeat(60), address: '路'.repeat(200) };
  const draft = new CreateMatchProvider();
  const all = { gameType: 7, ...venue };
  draft.begin(all, defaultsOf(all, names));
  expect(ValidateUtil.check(checklist(draft))).toBe('');
  // The ending has to survive, so it is the venue's name that must be shortened and not the
  // finished title.
  expect(draft.title).toMatch(/赛事$/);
});

/**
 * Many values differ from those of a new match, such as 3 rounds instead of 4, so that a setting
 * lost on the way back shows. The two lists by round stop at 2, one short of the total. There is
 * no password, because a match that is read back asks for it again and the two requests couldn't
 * be equal.
 */
const everythingElse: Partial<MatchSettings> = {
  title: '名称很长的比赛',
  startTime: '2025-06-01 10:00:00',
  entryTime: '2025-05-20 08:00:00',
  entryDeadline: '2025-06-01 09:00:00',
  maxEntryLimit: 64,
  signSwitch: 2,
  signStartTime: '2025-06-01 08:00:00',
  signEndTime: '2025-06-01 09:30:00',
  qualificationOption: 2,
  qualificationType: 3,
  qualificationId: 12,
  qualificationTitle: '银卡',
  qualificationNum: 2,
  vipFreeLevel: 3,
  cardPlayingMode: 1,
  totalRound: 3,
  playerMatchType: 3,
  perRoundMode: 2,
  perOverOption: '10',
  overGraded: 4,
  perRoundCount: 8,
  perRoundTime: 1200,
  levelCardType: 2,
  payTributeSwitch: 2,
  outCardTime: 20,
  eliminateSwitch: 2,
  eliminate: [
    { round: 1, percent: 20 },
    { round: 2, percent: 80 },
  ],
  perRoundReadyTime: [
    { round: 1, seconds: null },
    { round: 2, seconds: 15 },
  ],
  reward: [
    {
      rank_from: 1,
      rank_to: 3,
      point_factor: 0,
      memo: '',
      reward_data: [{ type: 1, name: '茶', num: 2, image: '', id: -1 }],
    },
  ],
  organizer: ['甲', '乙'],
  openIcon: true,
  icon: 'files/a.png',
  realAuthSwitch: 2,
  showRealnameSwitch: 2,
  hiddenNickSwitch: 2,
};

/** The match as the server keeps it: form texts have become numbers, lists and times. */
function saved(draft: MatchDraft): MatchLiveListItemData {
  const read = (value: unknown) => {
    // Zero and empty text come back as null, the hardest case for settingsOf: a vip_free_level of
    // 0 has to be restored from its fallback.
    if (typeof value !== 'string' || value === '') return value || null;
    // Form times are Beijing time: 2025-06-01 10:00:00 becomes 1748743200 seconds.
    if (/^\d{4}-/.test(value)) return new Date(`${value}+08:00`).getTime() / 1000;
    // Lists and objects were sent as JSON text. Other text stays text, even the level '10'.
    return /^[[{]/.test(value) ? JSON.parse(value) : value;
  };
  const values = Object.entries(requestOf(draft)).map(([key, value]) => [key, read(value)]);
  return { ...Object.fromEntries(values), id: 5 };
}

test.each([
  [1, venue],
  [3, venue],
  [6, venue],
  [6, personal],
  [7, venue],
  [7, online],
  [8, venue],
])('a match of format %i in %o that is opened again is still the same', (gameType, basics) => {
  const draft = newDraft(gameType, basics);
  draft.change(everythingElse);
  // Turns off one of the aids that are on by default online, so that an off switch has to survive
  // as well. The comparison is by identity, so the table must pass this very object.
  if (basics === online) draft.change({ sortCardSwitch: 1 });
  const match = saved(draft);
  const again = new CreateMatchProvider();
  // left by another match, and never sent with this one
  again.change({ address: '别处', straightFlushTipsSwitch: 2, joinPassword: '123456' });
  const all = { ...basics, gameType };
  again.begin(all, settingsOf(match, all));
  // Checked apart, because the id isn't part of the request: the two are equal below although the
  // first draft has none.
  expect(again.matchId).toBe(5);
  expect(sent(again)).toEqual(sent(draft));

  // Begins the same draft once more, so the times of the edited match have to give way to new
  // ones.
  again.begin(all, settingsOf(match, all, { isTemplate: true }), { isTemplate: true });
  const times = { start_time: words.later, entry_time: words.now, entry_deadline: words.later };
  const signIn = { sign_start_time: words.now, sign_end_time: words.later };
  // A template differs from its match in the times alone. Format 6 has none, and sign-in times are
  // sent offline only.
  expect(sent(again)).toEqual({
    ...sent(draft),
    ...(gameType !== 6 && { ...times, ...(basics.matchType === 2 && signIn) }),
  });
});

/** What a server may leave out, as matches usually have it. */
const usual: Record<string, unknown> = {
  card_playing_mode: 2,
  player_match_type: 1,
  per_round_mode: 1,
  level_card_type: 1,
  out_card_time: 15,
  pay_tribute_switch: 1,
  eliminate_switch: 1,
  hidden_nick_switch: 1,
  public_switch: 2,
  real_auth_switch: 1,
  show_realname_switch: 1,
};

test.each([1, 3, 6, 7, 8])('a match of format %i that is told without what is usual is sent whole', (gameType) => {
  const draft = newDraft(gameType);
  // Drops a field only where it has the usual value. Format 8 has per_round_mode 2, so that is
  // still told, while format 7 loses its 1 and must get it back from settingsOf.
  const told = Object.entries(saved(draft)).filter(([key, value]) => usual[key] !== value);
  const all = { ...venue, gameType };
  const again = new CreateMatchProvider();
  again.begin(all, settingsOf(Object.fromEntries(told) as MatchLiveListItemData, all));
  expect(sent(again)).toEqual(sent(draft));
});

test('a match with a password asks for it again', () => {
  const draft = newDraft(1);
  draft.change({ publicSwitch: 1, joinPassword: '123456' });
  const all = { ...venue, gameType: 1 };
  // saved reads the draft before begin refills it, so the password does go into the stored match.
  // It still has to be entered again, while publicSwitch 1 must come back, or no password would be
  // asked for.
  draft.begin(all, settingsOf(saved(draft), all));
  expect(ValidateUtil.check(checklist(draft))).toBe('请填写6位数字密码');
});
