/*
 * Follows a half-filled form through the phone's storage and back into the draft. A form is
 * opened, changed and kept; then it returns either through restoreDraft, after an interruption, or
 * through openDraft with the same basics, after it was put aside. The tests share one draft holder
 * and switch user, clock or time zone between keeping and reading. Each of them starts by filling
 * the form anew.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { forgetMemory } from '../../common/preferences.ts';
import { fakePlatform } from '../../platform/fake.ts';
import { UserInfoProvider } from '../account.ts';
import { CommunityDetailsProvider } from '../circles.ts';
import { read } from '../holder.ts';
import { CreateMatchProvider, type MatchSettings } from './draft.ts';
import { forgetDraft, formOf, keepDraft, putDraftAside, restoreDraft } from './keeping.ts';
import { openDraft } from './opening.ts';

const draft = read(CreateMatchProvider);
/**
 * Creator 1 is the venue whose title and address are set before each test.
 */
const basics = { gameType: 7, matchType: 2, matchLevel: 3, creatorId: 1 };
let phone: ReturnType<typeof fakePlatform>;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2025, 4, 1, 9) });
  phone = fakePlatform();
  forgetMemory();
  // The default title comes from here: 棋社 becomes 棋社赛事, which is how the tests recognise an
  // untouched form.
  Object.assign(read(CommunityDetailsProvider, 1), { title: '棋社', address: '鼓楼区' });
  read(UserInfoProvider).userId = 7;
});

async function fill(values: Partial<MatchSettings>) {
  await openDraft(basics);
  draft.change(values);
  keepDraft(draft);
}

/** Another user has the phone meanwhile, and fills in the same form. */
async function somebodyElse() {
  // The user is switched before anything is read or kept, and back only at the end, so that this
  // form is kept for user 8. It must neither show nor replace what user 7 has left.
  read(UserInfoProvider).userId = 8;
  expect(await restoreDraft()).toBe(false);
  await openDraft(basics);
  expect(draft).toMatchObject({ title: '棋社赛事', isChanged: false });
  keepDraft(draft);
  read(UserInfoProvider).userId = 7;
}

test('a form in which somebody was interrupted comes back to them, once, with all that was in it', async () => {
  // An unfinished award and an empty organizer row are never sent, yet they have to survive here.
  const openReward = { rank_from: 1, rank_to: 2, point_factor: null, memo: null, reward_data: [] };
  await fill({ title: '重阳赛', organizer: ['甲', ''], openReward });
  await somebodyElse();
  expect(await restoreDraft()).toBe(true);
  const startTime = '2025-05-01 09:30:00';
  expect(draft).toMatchObject({ ...basics, title: '重阳赛', organizer: ['甲', ''], openReward, startTime });
  expect(draft.isChanged).toBe(true);
  // The first call has used the interrupted form up.
  expect(await restoreDraft()).toBe(false);
});

test('a form that was put aside goes on when it is opened again: the hours that nobody chose are new ones', async () => {
  await fill({ title: '重阳赛' });
  await putDraftAside();
  await somebodyElse();
  expect(await restoreDraft()).toBe(false);
  // Another format is another form, so the one put aside stays out of it.
  await openDraft({ ...basics, gameType: 8 });
  expect(draft.title).toBe('棋社赛事');
  // By now the default start, 09:30 on 1 May, has passed; the new hours count from this clock,
  // while the typed title stays.
  vi.setSystemTime(new Date(2025, 4, 3, 9));
  await openDraft(basics);
  expect(draft).toMatchObject({ title: '重阳赛', startTime: '2025-05-03 09:30:00', isChanged: true });
});

test('the moments of a match are kept together, or are new together once its start has passed', async () => {
  const [startTime, entryDeadline] = ['2025-05-04 09:00:00', '2025-05-02 18:00:00'];
  await fill({ startTime });
  // A change of its own, after the start: choosing the start sets the deadline to the same hour,
  // and this then moves it.
  draft.change({ entryDeadline });
  keepDraft(draft);
  // The deadline of 2 May is over but the start isn't, so all three times stay, even the entryTime
  // that nobody picked.
  vi.setSystemTime(new Date(2025, 4, 3, 9));
  await openDraft(basics);
  expect(draft).toMatchObject({ startTime, entryDeadline, entryTime: '2025-05-01 09:00:00' });
  // Exactly the chosen start, which already counts as passed: the deadline is dropped along with
  // it.
  vi.setSystemTime(new Date(2025, 4, 4, 9));
  await openDraft(basics);
  const start = '2025-05-04 09:30:00';
  expect(draft).toMatchObject({ startTime: start, entryDeadline: start, entryTime: '2025-05-04 09:00:00' });
});

test('a form that is opened in another time zone still means the same hour', async () => {
  onTestFinished(() => void vi.unstubAllEnvs());
  // Set before the form is filled, because the hour is turned into a timestamp by the zone in
  // force when it is kept. Tokyo is an hour ahead of Shanghai, so 09:00 reads as 10:00.
  vi.stubEnv('TZ', 'Asia/Shanghai');
  await fill({ startTime: '2025-05-04 09:00:00' });
  vi.stubEnv('TZ', 'Asia/Tokyo');
  expect(await restoreDraft()).toBe(true);
  expect(draft.startTime).toBe('2025-05-04 10:00:00');
});

test.each([
  ['published or thrown away', () => forgetDraft(formOf(draft))],
  [
    'changed back',
    () => {
      // The title equals the default again, so nothing differs from the form's beginning and
      // keeping it has to remove the stored copy.
      draft.change({ title: '棋社赛事' });
      keepDraft(draft);
    },
  ],
])('nothing is left of a form that was %s', async (_, end) => {
  await fill({ title: '重阳赛' });
  end();
  // The whole storage is compared, so a leftover under any key fails the test.
  expect([...phone.stored]).toEqual([]);
});
