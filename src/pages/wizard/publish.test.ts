/*
 * Checks what is sent when an existing match is changed while someone else may have changed it
 * too. Before each test a new draft is begun from the same saved match. A test then edits the
 * draft, sets what the server would answer by now with `changeMeanwhile`, and publishes. Spies
 * replace the calls to the server, and the recorded arguments of `edit` show what would have been
 * sent.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { CreateMatchProvider, type MatchSettings } from '../../state/create_match/draft.ts';
import { settingsOf } from '../../state/create_match/prefill.ts';
import { publish } from './publish.ts';

const basics = { gameType: 1, matchType: 2, matchLevel: 3, creatorId: 1 };
const [hour, day] = [3600, 86_400];
/**
 * Seconds, as in the match data. It serves as the present, and the other moments are counted from
 * it.
 */
const monday = 1_800_000_000;
/** Sign-up ends when a match begins. */
const from = (start_time: number) => ({ entry_time: start_time - hour, entry_deadline: start_time, start_time });
/**
 * Three rounds have two breaks, after rounds 1 and 2. The match starts a day after the present, so
 * its sign-up, which opens an hour before the start, still lies ahead.
 */
const match = {
  id: 5,
  title: '月赛',
  address: '鼓楼',
  organizer: ['棋社'],
  max_entry_limit: 0,
  total_round: 3,
  per_round_count: 4,
  per_round_ready_time: [1, 2].map((round) => ({ round, seconds: 120 })),
  sign_switch: 1,
  random_assign_seat_switch: 1,
  public_switch: 2,
  ...from(monday + day),
} as MatchLiveListItemData;

const edit = vi.spyOn(HttpApi, 'editMatch');
const entries = vi.spyOn(KtWsApi, 'getMatchPlayerList');
let draft: CreateMatchProvider;
beforeEach(() => {
  // The clock is set first, so that everything built below sees the same present. Fake timers take
  // milliseconds, hence the factor.
  vi.useFakeTimers({ now: monday * 1000 });
  fakePlatform();
  // The reset drops recorded calls and one-time answers of the previous test; without it the
  // counts of calls would add up. It also drops the default answer, which is therefore set again.
  edit.mockReset().mockResolvedValue(match);
  // An empty list means that nobody has signed up, which lets a change go through.
  entries.mockResolvedValue([]);
  draft = new CreateMatchProvider();
  draft.begin(basics, settingsOf(match, basics));
});

/** Another manager saves this while the form is open. */
const changeMeanwhile = (theirs: Partial<MatchLiveListItemData>) =>
  vi.spyOn(KtWsApi, 'getMatchDetail').mockResolvedValue({ ...match, ...theirs });
const text = KtTimeUtil.timeFormat;
/**
 * The draft holds the text from `timeFormat`, whereas a request holds that text after `toBeijing`.
 */
const sentText = (seconds: number) => KtTimeUtil.toBeijing(text(seconds));
const nextWeek = from(monday + 7 * day);

// `mine` lists edits made one after another, `theirs` is a single patch to the saved match, and
// `sent` is what the request must hold. For example, my fourth round adds a break after round 3
// with 120 seconds, while their 60 seconds after round 1 stay.
test.each<[string, mine: Partial<MatchSettings>[], theirs: Partial<MatchLiveListItemData>, sent: object]>([
  [
    'a limit and a name',
    [{ maxEntryLimit: 16 }],
    { title: '重阳赛' },
    { title: '重阳赛', address: '鼓楼', max_entry_limit: 16, public_switch: 2 },
  ],
  [
    'the sign-in and another date',
    [{ signSwitch: 2 }],
    nextWeek,
    { sign_switch: 2, random_assign_seat_switch: 2, hours: nextWeek, signIn: nextWeek },
  ],
  [
    'the deadline and another date',
    [{ entryDeadline: text(monday + 7 * day - 60) }],
    nextWeek,
    { hours: { ...nextWeek, entry_deadline: monday + 7 * day - 60 } },
  ],
  [
    'another round and a shorter break',
    [{ totalRound: 4 }],
    { per_round_ready_time: [{ round: 1, seconds: 60 }] },
    { total_round: 4, per_round_ready_time: '[{"round":1,"seconds":60},{"round":3,"seconds":120}]' },
  ],
  [
    'a name that was typed in vain, and another one',
    [{ title: '月' }, { title: '月赛' }],
    { title: '周赛' },
    { title: '周赛' },
  ],
  ['a password, and none', [{ joinPassword: '123456' }], {}, { public_switch: 1, join_password: '123456' }],
])(
  'what two managers change at the same time counts both: %s',
  async (_, mine, theirs, { hours, signIn, ...sent }: Sent) => {
    // Applied one by one on purpose: a title changed to 月 and back to 月赛 counts as untouched, so
    // their 周赛 is sent.
    for (const values of mine) draft.change(values);
    // Has to come before `publish`, which reads the match anew.
    changeMeanwhile(theirs);
    await publish(draft);
    // Fields that a case doesn't name are left open. `hours` and `signIn` were taken out of
    // `sent`, since they are numbers that must first become texts.
    expect(edit).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ match_id: 5, ...sent }));
    const [form] = edit.mock.lastCall!;
    if (hours) expect(form).toMatchObject(asTexts(hours));
    // With sign-in switched on, its times follow those of the sign-up: for `nextWeek` it opens an
    // hour before the start and closes at the start.
    if (signIn)
      expect(form).toMatchObject({
        sign_start_time: sentText(signIn.entry_time),
        sign_end_time: sentText(signIn.entry_deadline),
      });
  },
);

type Hours = ReturnType<typeof from>;
type Sent = { hours?: Hours; signIn?: Hours };
/**
 * Keeps the keys and turns each moment into the text that a request holds.
 */
const asTexts = (hours: Hours) => Object.fromEntries(Object.entries(hours).map(([key, time]) => [key, sentText(time)]));

// Each case joins two changes that are fine alone. My deadline is a minute before the old start,
// but they move the start to two hours from now, which is earlier. `then` sets the deadline to the
// new start, and that passes.
test.each<[string, mine: Partial<MatchSettings>, theirs: Partial<MatchLiveListItemData>, then: Partial<MatchSettings>]>(
  [
    ['请填写6位数字密码', { address: '秦淮' }, { public_switch: 1 }, { joinPassword: '123456' }],
    [
      '报名截止时间需小于开赛时间',
      { entryDeadline: text(monday + day - 60) },
      from(monday + 2 * hour),
      { entryDeadline: text(monday + 2 * hour) },
    ],
  ],
)(
  'what both together leave open is asked for, and nothing is sent before: %s',
  async (question, mine, theirs, then) => {
    draft.change(mine);
    changeMeanwhile(theirs);
    await expect(publish(draft)).rejects.toThrow(question);
    expect(edit).not.toHaveBeenCalled();
    // The form shows what has changed.
    expect(draft).toMatchObject({ ...settingsOf({ ...match, ...theirs }, basics), ...mine });
    // The same draft goes on after the refusal, so only the open question has to be answered. The
    // single call counted below is this second attempt.
    draft.change(then);
    await publish(draft);
    expect(edit).toHaveBeenCalledOnce();
  },
);

test('whoever has signed up while the form was open plays the match that they have read about', async () => {
  draft.change({ title: '周赛' });
  changeMeanwhile({});
  // One entry is enough to refuse the change, so its content is left empty and the cast satisfies
  // the type.
  entries.mockResolvedValue([{}] as never);
  await expect(publish(draft)).rejects.toThrow('该赛事已经有人报名，不能做该操作');
  expect(edit).not.toHaveBeenCalled();
});

test('a change whose answer got lost is asked about, and only sent again if it was never made', async () => {
  draft.change({ title: '周赛' });
  changeMeanwhile({});
  // The first answer is lost while the saved match still has its old title, so this change was
  // never made.
  edit.mockRejectedValueOnce(new LostAnswerError('lost'));
  await expect(publish(draft)).rejects.toThrow('lost');

  // Here the server does make the change before the answer is lost: the match read afterwards
  // already has the new title, and `publish` succeeds with its id.
  edit.mockImplementationOnce(async () => {
    changeMeanwhile({ title: '周赛' });
    throw new LostAnswerError('lost');
  });
  await expect(publish(draft)).resolves.toMatchObject({ id: 5 });
  // One call was lost without effect and one was sent again. A third would mean that a change
  // already made had been repeated.
  expect(edit).toHaveBeenCalledTimes(2);
});
