/*
 * Runs the tab in a real browser against a simulated server and checks what the user gets to see.
 * One replaced `send` answers each command from the `hall` object, which a test fills before it
 * opens the tab and may change before a reload. Expectations mostly read the text on the page in
 * its order, so they cover the order of the sections as well as their content. `beforeEach` starts
 * each test with a fresh user, an empty hall and no guide.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsManager } from '../../api/ws_manager.ts';
import { KtEvent, RemoveGuideEvent, UACMainPageEvent } from '../../common/events.ts';
import { forgetMemory } from '../../common/preferences.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { button, held, logIn, openApp, opened, settled, toast } from '../../ui/open_app.tsx';
import { UnionAndCommunity } from './UnionAndCommunity.tsx';

const phone = openApp();

/** What the hall tells of this user. */
let hall: { unions: object[] | ApiError; communities: object[]; matches: object[] };
/** The venues come after that. */
let delay: Promise<void> | undefined;
/**
 * Each command gets the whole hall, and the caller picks its own part. `delay` holds up the venues
 * alone, but an `ApiError` in `unions` makes all commands fail, not just the one for zones.
 */
const send = vi.spyOn(KtWsManager, 'send').mockImplementation(async (cmd) => {
  if (cmd === 'get_community_list') await delay;
  if (hall.unions instanceof ApiError) throw hall.unions;
  return hall as never;
});

/**
 * Raised before each login, so the first test runs as user 8 and nothing stored for one user is
 * found by the next.
 */
let userId = 7;
beforeEach(async () => {
  logIn({ user_id: ++userId }); // nobody has seen anything yet
  await KtLocalStorage.setUserId(userId);
  // Without this the guide would start in each test and lie over what is to be tapped.
  await KtLocalStorage.removeGuide();
  hall = { unions: [], communities: [], matches: [] };
  delay = undefined;
});

/**
 * The training area is the last section to appear, so once it is visible, zones and venues are no
 * longer awaited. Returns the stack entry, with which a test can close the tab again.
 */
async function openTab() {
  const entry = stack.push({ kind: 'dialog', content: <UnionAndCommunity /> });
  await expect.element(page.getByText('训练区')).toBeVisible();
  return entry;
}
const reload = () => KtEvent.fire(new UACMainPageEvent());
/**
 * `named('区', 2)` gives 区1 and 区2 with the ids 1 and 2. `more` comes last and can override any of
 * the fields.
 */
const named = (letter: string, count: number, more = {}) =>
  Array.from({ length: count }, (_, i) => ({ _id: i + 1, title: `${letter}${i + 1}`, status: 2, ...more }));
/**
 * Picks out the titles that `named` makes and the words of the toggles, in the order of the page.
 * Headings such as 赛区 don't match, as no digit follows them.
 */
const shown = () => document.body.textContent!.match(/(?:区|馆)\d|展开|收起/g) ?? [];
const shows = (...rows: string[]) => vi.waitFor(() => expect(shown()).toEqual(rows));

test('two zones and five venues are enough at first, and stay unfolded when they are loaded anew', async () => {
  Object.assign(hall, { unions: named('区', 3), communities: named('馆', 5) });
  await openTab();
  const venues = ['馆1', '馆2', '馆3', '馆4', '馆5'];
  await shows('区1', '区2', '展开', ...venues);
  await page.getByText('展开').click();
  await shows('区1', '区2', '区3', '收起', ...venues);
  // The fourth zone shows at once because that list is unfolded. The sixth venue stays hidden and
  // brings a toggle of its own, which shows that the two lists fold separately.
  Object.assign(hall, { unions: named('区', 4), communities: named('馆', 6) });
  reload();
  await shows('区1', '区2', '区3', '区4', '收起', ...venues, '展开');
});

test('who had no zone when the tab came up gets no section for them until it comes up again', async () => {
  const tab = await openTab();
  // The empty table is drawn once zones and venues have both settled. By then it is decided that
  // there is no section for zones, and the reload can test that this holds.
  await vi.waitFor(() => expect(document.querySelector('img[src*=bg_desk]')).not.toBeNull());
  Object.assign(hall, { unions: named('区', 1), communities: named('馆', 1) });
  reload();
  await shows('馆1');
  // Closing unmounts the tab and with it the decision, so the next opening decides anew.
  tab.close();
  await settled();
  await openTab();
  await shows('区1', '馆1');
});

test('matches wait for what stands above them, and are not pushed away from a finger', async () => {
  const late = held<void>();
  Object.assign(hall, { communities: named('馆', 2), matches: [{ id: 1, title: '约战' }] });
  delay = late.promise;
  send.mockClear();
  // `openTab` can't be used here: it waits for the training area, which doesn't come while the
  // venues are held.
  stack.push({ kind: 'dialog', content: <UnionAndCommunity /> });
  // Proves that the matches are asked for without waiting for the venues; just showing them has to
  // wait.
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith('get_training_list', {}));
  await expect.element(page.getByText('创建赛馆')).toBeVisible();
  // A check for something absent would pass at once. The pause gives matches that come too early
  // the time to appear.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(document.body.textContent).not.toContain('约战');
  late.resolve();
  await expect.element(page.getByText('约战')).toBeVisible();
  await shows('馆1', '馆2');
});

test('only members see matches, and what the user has just created is new', async () => {
  const matches = ['甲', '乙', '丙'].map((title, id) => ({ id, title }));
  // Stored before the tab opens, since the cards look for the tag when they first appear.
  await KtLocalStorage.setCreateCommunityTag(1);
  hall.communities = [
    { _id: 1, title: '馆1', status: 1, matches, union_list: [{ title: '金陵' }, { title: '江南' }] },
    { _id: 2, title: '馆2', status: 3, matches, member_count: 12, max_member_num_limit: 50 },
  ];
  await openTab();
  await expect.element(page.getByText('新', { exact: true })).toBeVisible();
  // The page is read as one string: in `金陵10/0` the 1 is the id and `0/0` the members, and
  // `212/50` is id 2 with 12 of 50. Only the first zone, 金陵, is named. Venue 2 is under review, so
  // 训练区 follows it directly, without matches in between.
  expect(document.body.textContent).toMatch(
    /我创建馆1金陵10\/0开赛中:0新甲.*乙.*更多赛事审核中馆2212\/50开赛中:0训练区/,
  );
});

test('half a minute later it is new no more, although it still stands there', async () => {
  // Just the timeouts are faked, and they keep advancing with real time, so that the loading and
  // waiting of the page still work.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  await KtLocalStorage.setCreateCommunityTag(1);
  hall.communities = named('馆', 1);
  await openTab();
  const mark = page.getByText('新', { exact: true });
  await expect.element(mark).toBeVisible();
  // The same half minute that the card sets for its timer.
  vi.advanceTimersByTime(30_000);
  await expect.element(mark).not.toBeInTheDocument();
  vi.useRealTimers();
});

test('the last card of the training area is drawn as such, whoever comes after it', async () => {
  // Finds the rows by parts of their class names, since CSS modules add to them, and takes the
  // first character of each text.
  const last = () => [...document.querySelectorAll('[class*=match][class*=last]')].map((row) => row.textContent![0]);
  hall.matches = [{ id: 1, title: '甲' }];
  await openTab();
  // A single character means exactly one last row; two would be joined by a comma and not match.
  await vi.waitFor(() => expect(last().join()).toMatch(/^.$/));
  hall.matches = [...hall.matches, { id: 2, title: '乙' }];
  reload();
  await expect.element(page.getByText('乙')).toBeVisible();
  expect(last()).toHaveLength(1);
});

test('zones that were refused at first come by themselves, and push nothing away from a finger', async () => {
  const zones = named('区', 1);
  hall.unions = new ApiError(-1, '服务器繁忙');
  // Not awaited yet: the hall must first refuse and then be given zones, both while the tab is
  // opening.
  const isOpen = openTab();
  await vi.waitFor(() => expect(toast).toHaveBeenCalled());
  hall.unions = zones;
  await isOpen;
  // Read once and without retrying, so the zone has to be there as soon as the training area is.
  expect(shown()).toEqual(['区1']);
});

test('zones that cannot be had are no reason to trouble the user; matches are', async () => {
  hall.unions = new ApiError(-1, '服务器繁忙');
  await openTab();
  // All three loads fail here, yet exactly one message appears. It belongs to the matches, as
  // zones and venues fail quietly.
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['服务器繁忙']]));
});

test('a match that no card can show takes nothing else with it', async () => {
  // `rank_from` holds a word, which makes this a match that can't be converted. The failure has to
  // stay within the list of matches, and the zone must still be shown.
  Object.assign(hall, { unions: named('区', 1), matches: [{ id: 1, title: '约战', reward: [{ rank_from: '一' }] }] });
  await openTab();
  await vi.waitFor(() => expect(toast.mock.calls).toEqual([['请求失败']]));
  await shows('区1');
});

test('a new user is led through the sections that are there, once', async () => {
  const ended = vi.fn();
  const subscription = KtEvent.on(RemoveGuideEvent, ended);
  // Undoes what `beforeEach` stored, both in memory and on the phone, so that this user counts as
  // new.
  forgetMemory();
  phone.stored.clear();
  await openTab();
  // This user has no zones, so that step is missing: the tour begins with the venues, and one tap
  // leads on to the training area.
  await button('我知道了').click();
  await expect.element(page.getByText('快速加入和开启四人竞技赛!')).toBeVisible();
  // The event announces the end of the tour, so it must not come while a step is still open.
  expect(ended).not.toHaveBeenCalled();
  await button('跳过').click();
  await vi.waitFor(() => expect(ended).toHaveBeenCalledOnce());
  expect(await KtLocalStorage.needGuide()).toBe(false);
  subscription.cancel();
});

/**
 * A function, because `userId` changes before each test. A plain object would keep the number from
 * when the table was built.
 */
const own = () => ({ creator_user_id: userId });
// The columns are the case, what its match overrides, the user's role in the venue, the answer on
// having signed up, and whether the match opens at once. The second and fourth rows share role 1
// and differ in `match_level`: without it the manager is asked for the password like anyone else.
test.each([
  ['a match without a password', () => ({ join_password: '' }), 3, 0, true],
  ['whoever runs the venue', () => ({ match_level: 3 }), 1, 0, true],
  ['a member', () => ({ match_level: 3 }), 3, 0, false],
  ['whoever runs the venue, for a match of the platform', () => ({}), 1, 0, false],
  ['whoever made the match', own, 3, 0, true],
  ['a player', () => ({}), 3, 1, true],
])('%s: opens at once, or asks for the password', async (_, match, role, signUp, isOpen) => {
  vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(signUp);
  // The match has a password by default. `match()` is spread last, so the first row can replace it
  // with an empty one.
  hall.communities = [
    { _id: 1, title: '馆1', status: 2, role, matches: [{ id: 5, title: '夜赛', join_password: '***', ...match() }] },
  ];
  await openTab();
  await page.getByText('夜赛').click();
  if (isOpen) await opened('/live-tournament-details-page');
  else await expect.element(page.getByText('加入赛事')).toBeVisible();
});
