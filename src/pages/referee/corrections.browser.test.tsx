/*
 * Drives the referee's settlement, sign-in and new-referee pages in a browser, with spies standing
 * in for the server. A test sets the answers first, then opens a page through the router, because
 * a page may load its data as soon as it opens. It then acts by role and label as a referee would,
 * and checks toasts, dialogs, the topmost path and the arguments of requests. The holder of match
 * 1001 and the spies outlive a single test. Where the order of answers matters, a held promise
 * lets the test decide when the server replies.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, ManageSelfMatchPlayerEvent } from '../../common/events.ts';
import { decode } from '../../models/fields.ts';
import { type MatchLiveTableData, MatchTableGameData } from '../../models/live_tables.ts';
import type { MatchLiveListItemData } from '../../models/match.ts';
import type { MatchScoreboardData } from '../../models/scoreboard.ts';
import { type LiveSignUpData, StaffCheckMatchTicketData } from '../../models/staff.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { httpManager } from '../../net/http.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { button, held, openApp, opened, toast, toasted } from '../../ui/open_app.tsx';
import JudgeManagementTeamManagement from './JudgeManagementTeamManagement.tsx';
import NewRefereePage from './NewRefereePage.tsx';
import SettleListPage from './SettleListPage.tsx';

openApp({
  pages: {
    '/judge-new-judge-page': NewRefereePage,
    '/judge-settlement-page': SettleListPage,
    '/judge-team-management-page': JudgeManagementTeamManagement,
  },
});

const dialog = (name: string | RegExp) => page.getByRole('dialog', { name });
const topPath = () => stack.topPage?.path;

const match = read(MatchDetailsProvider, 1001);
match.listen(() => {}); // as the match's own page beneath
const look = (gameType: number) => {
  match.initDetailsData({ id: 1001, game_type: gameType } as MatchLiveListItemData);
  match.initScoreBoardData({ match_status: 3 } as MatchScoreboardData);
};

beforeEach(() => {
  // This forgets the recorded calls but keeps the implementations. Counts therefore start at zero
  // in each test, while an answer set by an earlier test stays in force until it is replaced or
  // reset.
  vi.clearAllMocks();
  look(1);
});

// A disputed deal: B1 was out first

const uids = ['A1', 'A2', 'B1', 'B2'];
/**
 * One table with one deal, decoded like an answer of the server. `game` is spread last, so a test
 * can replace the finishing order or add fields such as `team_data`.
 */
const table = (game: object) =>
  decode(MatchTableGameData, {
    groups: uids.map((uid) => ({ uid, name: uid })),
    data: [{ finished_uid_open: ['B1', 'A1', 'A2', 'B2'], ...game }],
  });
const deals = vi.spyOn(KtWsApi, 'getMatchTableGameList');
const changeScore = vi.spyOn(HttpApi, 'changeScoreByReferee');
const members = uids.map((uid) => ({ teamId: uid.startsWith('A') ? 1 : 2, uid }));

/**
 * The disputed table goes both into the answer of the list and straight into the holder, so the
 * page knows of the dispute whichever it reads. The round in the table's record counts from 1 and
 * the one in the route from 0: round 2 there and round 1 here are the same, and the heading says 第
 * 二 轮.
 */
async function openSettlement(game = {}, teams = members) {
  deals.mockResolvedValue(table(game));
  const tables = [{ tableid: 5, round: 2, hand: 1, is_call: true }] as MatchLiveTableData[];
  vi.spyOn(KtWsApi, 'getMatchLiveTableList').mockResolvedValue(tables);
  match.judgeTables.setObjectedTables(tables);
  const room = { isOpen: null, isFromObjectedList: true };
  void KtRouter.goJudgeSettlementPage({ matchId: 1001, round: 1, tableId: 5, members: teams, ...room });
  await expect.element(page.getByText('第 二 轮 第 1 副')).toBeVisible();
}

// The order starts as B1, A1, A2, B2. Giving A2 the first place sends B1 to the third, which A2
// had, and the other two stay: A2, A1, B1, B2. A swap keeps the four places distinct, so no
// half-made order can be sent.
test('a new order swaps two places, stays after a failure, and is loaded once it counts', async () => {
  await openSettlement();
  await button('改游次').click();
  const places = dialog('第 二 轮 第 1 副修改成绩');
  await places.getByRole('radiogroup', { name: 'A2' }).getByRole('radio', { name: '头游' }).click();
  const placeOf = (name: string) => places.getByRole('radiogroup', { name }).getByRole('radio', { checked: true });
  await expect.element(placeOf('B1')).toHaveTextContent('三游');

  // A refusal must leave the dialog open with the chosen order in it, so that the second press
  // sends the same string without choosing again.
  changeScore.mockRejectedValueOnce(new ApiError(-1, '没有网络'));
  await button('修改成绩').click();
  await toasted('没有网络');
  await expect.element(placeOf('A2')).toHaveTextContent('头游');

  // The page has loaded the deals at least once by now, so only a rise above this count shows that
  // the correction made it load them again.
  const loads = deals.mock.calls.length;
  changeScore.mockResolvedValueOnce(null);
  await button('修改成绩').click();
  await vi.waitFor(() => expect(deals.mock.calls.length).toBeGreaterThan(loads));
  expect(changeScore.mock.calls).toEqual(Array(2).fill([1001, 'A2,A1,B1,B2']));
  expect(places.query()).toBeNull();
  expect(topPath()).toBe('/judge-settlement-page');
});

test('an open settlement shows what another referee has corrected', async () => {
  // Only the interval timers are faked, and before the page opens, since an interval that was
  // started with the real clock could not be moved by hand. Timeouts stay real for whatever else
  // waits.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await openSettlement({ team_data: [{ teamid: 1, match_point_rate: 0.5 }] });
  await expect.element(page.getByText('50%')).toBeVisible();
  deals.mockResolvedValue(table({ team_data: [{ teamid: 1, match_point_rate: 0.8 }] }));
  // Ten seconds must contain at least one tick of the page's interval; that tick fetches the rate
  // of 0.8 and turns 50% into 80%.
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  await expect.element(page.getByText('80%')).toBeVisible();
});

test('whose dialog was closed meanwhile finds the page still open', async () => {
  await openSettlement();
  const answer = held<null>();
  changeScore.mockReturnValueOnce(answer.promise);
  await button('改游次').click();
  await button('修改成绩').click();
  await vi.waitFor(() => expect(changeScore).toHaveBeenCalled());
  // The dialog is on top, so this closes it while its request is still out. When the answer comes,
  // its success must not close one thing more, which would now be the settlement page itself.
  stack.back();
  answer.resolve(null);
  // Nothing on the screen tells that a page was not closed, so the test gives a wrong step back
  // some time to happen before it looks at the path.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(topPath()).toBe('/judge-settlement-page');
});

test('a settlement that no list of disputes has opened knows what is disputed, too', async () => {
  const disputes = vi.spyOn(KtWsApi, 'getMatchLiveTableList');
  // Earlier tests have left disputed tables in the shared holder. With null the page has to ask
  // for them itself, which is also why openSettlement, which fills them in, is not used here.
  match.judgeTables.objectedTables = null;
  deals.mockResolvedValue(table({}));
  disputes.mockResolvedValue([{ tableid: 5, round: 2, hand: 1, is_call: true }] as MatchLiveTableData[]);
  const room = { isOpen: null, isFromObjectedList: true };
  void KtRouter.goJudgeSettlementPage({ matchId: 1001, round: 1, tableId: 5, members, ...room });
  await expect.element(button('无异议')).toBeVisible();
});

const noTeams = members.map(({ uid }) => ({ teamId: 0, uid }));
// Changing the order needs all four players in the finishing list. Changing the rate needs both
// teams in it: B1 and A1 still stand for teams 2 and 1, but B1 and B2 for team 2 alone. Where
// every teamId is 0 there is no team to give a rate to, though the order can still be changed.
test.each([
  ['with all four', {}, members, ['无异议', '改游次', '改得分率']],
  ['when one of them is missing', { finished_uid_open: ['B1', 'A1'] }, members, ['无异议', '改得分率']],
  ['when one team is missing', { finished_uid_open: ['B1', 'B2'] }, members, ['无异议']],
  ['without teams', {}, noTeams, ['无异议', '改游次']],
])('what can be corrected of a deal %s', async (_, game, teams, names) => {
  await openSettlement(game, teams);
  const actions = page.getByRole('button').elements();
  // Buttons without text are dropped; the rest must match in number and order, so an action too
  // many fails as well.
  expect(actions.map((element) => element.textContent).filter(Boolean)).toEqual(names);
});

// Words that are no number and numbers outside 0 to 100 get different messages, and the box stays
// open for the next try.
test('a rate is asked for until it is one', async () => {
  const changeRate = vi.spyOn(KtWsApi, 'changeGameScore').mockResolvedValue({});
  await openSettlement();
  await button('改得分率').click();
  const enter = async (text: string) => {
    await page.getByRole('textbox').fill(text);
    await button('确认').click();
  };
  await enter('一半');
  await toasted('请输入有效的得分率');
  await enter('100.5');
  await toasted('请输入0-100内的值');
  await enter('100 ');
  // The space is trimmed and 100 percent is sent as the share '1.0'. Round 1 and deal 0, which the
  // page counts from 0, go out as 2 and 1, after the match and table 5; the 2 before the rate is
  // the team.
  await vi.waitFor(() => expect(changeRate).toHaveBeenCalledWith(1001, 5, 2, 1, 2, '1.0'));
});

// The door

const team = (id: number, status: number, ...members: number[]) =>
  ({ team_id: id, team_leader: members[0], status, team_members: members.map((uid) => ({ uid })) }) as LiveSignUpData;
/**
 * These two spies are shared by the tests below. One that needs the real method or a clean queue
 * of answers calls mockReset, because clearing the calls does not remove an implementation.
 */
const search = vi.spyOn(HttpApi, 'searchTeammate');
const signUp = vi.spyOn(HttpApi, 'matchSignUpByReferee');

/**
 * Without arguments the door has an empty list of teams, which is still a successful answer and
 * differs from a list that could not be loaded.
 */
async function openDoor(...teams: LiveSignUpData[]) {
  vi.spyOn(KtWsApi, 'getMatchScoreboard').mockResolvedValue({} as MatchScoreboardData);
  vi.spyOn(HttpApi, 'getLiveSignUpList').mockResolvedValue(teams);
  void KtRouter.goJudgeSignInPage(1001);
  await expect.element(page.getByText('队伍管理')).toBeVisible();
}

test('a team is made of those whom the fields name now', async () => {
  // One held answer for each keyword, so that the searches of the two fields can end in whatever
  // order the test wants. A keyword appears here once its search has really been sent.
  const answers: Record<string, ReturnType<typeof held<never>>> = {};
  search.mockImplementation((keyword) => {
    answers[keyword] = held();
    return answers[keyword].promise;
  });
  // Answers a keyword with players of these ids; without ids the search has succeeded and found
  // nobody.
  const answer = (keyword: string, ...ids: number[]) => answers[keyword].resolve(ids.map((id) => ({ id })) as never);
  const [first, second] = ['队员 1', '队员 2'].map((name) => page.getByRole('textbox', { name }));
  await openDoor();
  await button('新建队伍').click();
  await button('确认').click();
  await toasted('请输入队员1的手机号或ID');

  // Typing in one field leaves the search of the other alone.
  await first.fill('10001');
  await second.fill('10002');
  await vi.waitFor(() => expect(Object.keys(answers)).toEqual(['10001', '10002']));
  answer('10001', 10001);
  // The first field had found its player, but new text makes that result worthless: confirming now
  // has to wait for the search of 1000 instead of using 10001.
  await first.fill('1000');
  answer('10002', 10002);
  // Whoever is quicker than the search hears nothing before it has ended.
  await button('确认').click();
  await vi.waitFor(() => expect(Object.keys(answers)).toContain('1000'));
  // The one toast is that of the empty form above. The press on the button has said nothing yet,
  // as the search for 1000 is still open.
  expect(toast).toHaveBeenCalledOnce();
  expect(page.getByText(/该选手不存在/).query()).toBeNull();
  answer('1000');
  await toasted('请输入正确的队员1手机号或ID');
  await expect.element(page.getByText(/该选手不存在/)).toBeVisible();

  // The country code, spaces and hyphens are removed before the search. This number belongs to
  // player 10002, whom the second field holds already, so the duplicate is found by id although
  // the two texts differ.
  await first.fill('+86 138-0000-0002');
  await vi.waitFor(() => expect(Object.keys(answers)).toContain('13800000002'));
  answer('13800000002', 10002);
  await expect.element(dialog('新建队伍').getByText('10002').first()).toBeVisible();
  await button('确认').click();
  await toasted('请勿重复添加队员');
  expect(signUp).not.toHaveBeenCalled();

  await first.fill('10007');
  await vi.waitFor(() => expect(Object.keys(answers)).toContain('10007'));
  answer('10007', 7);
  // The text 10007 finds the player with id 7, which proves that the sign-up sends the id found
  // and not what was typed. The match is exact because a 7 may also occur within a longer number.
  await expect.element(dialog('新建队伍').getByText('7', { exact: true })).toBeVisible();
  signUp.mockResolvedValue();
  // Counts the event that a successful sign-up must fire exactly once.
  const own = vi.fn();
  const subscription = KtEvent.on(ManageSelfMatchPlayerEvent, own);
  await button('确认').click();
  await toasted('添加成功');
  subscription.cancel();
  expect(signUp).toHaveBeenCalledWith(1001, [7, 10002]);
  expect(own).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(dialog('新建队伍').query()).toBeNull());
});

const notFound = '该选手不存在，请输入正确的ID或手机号';
// The last column counts searches. After a lost answer nobody knows the result, so pressing the
// button searches again, which makes 2; a refusal is final and leaves it at 1. A refusal with an
// empty message falls back to the words for an unknown player.
test.each([
  ['a broken line', new LostAnswerError('请求失败'), '请求失败', 2],
  ['a refusal', new ApiError(-1, '该选手没有报名'), '该选手没有报名', 1],
  ['a refusal without words', new ApiError(-1, ''), notFound, 1],
])('after %s, a lost ticket says why there is none', async (_, failure, words, searches) => {
  const answer = held<never>();
  const find = vi.spyOn(HttpApi, 'searchTeamUserByReferee').mockReturnValue(answer.promise);
  look(6);
  await openDoor();
  await button('补打签到').click();
  const lostTicket = dialog('补打签到');
  await lostTicket.getByRole('textbox').fill('10001');
  await vi.waitFor(() => expect(find).toHaveBeenCalledWith(1001, '10001'));
  // While the search is open the dialog must not yet give a reason.
  expect(lostTicket.getByText('•').query()).toBeNull();
  answer.reject(failure);
  await expect.element(lostTicket.getByText('•')).toHaveTextContent(`• ${words}`);
  // What the server has decided isn't asked again.
  await button('去补打').click();
  // A search that must not happen leaves no sign to wait for, so it gets 400 ms to show up before
  // the count.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(find).toHaveBeenCalledTimes(searches);
});

test('whoever is quicker than the search gets the ticket once it has ended', async () => {
  const found = { uid: 10001, name: '甲' } as Awaited<ReturnType<typeof HttpApi.searchTeamUserByReferee>>;
  const find = vi.spyOn(HttpApi, 'searchTeamUserByReferee').mockReset().mockResolvedValue(found);
  look(6);
  await openDoor();
  await button('补打签到').click();
  await dialog('补打签到').getByRole('textbox').fill('138 0000 0001');
  await button('去补打').click();
  await opened('/live-tournament-sign-in-page');
  expect(stack.topPage?.extra).toMatchObject({ userId: 10001 });
  // Typing and pressing the button share one search: a second call would fail this comparison. The
  // spaces are gone from the keyword.
  expect(find.mock.calls).toEqual([[1001, '13800000001']]);
});

test('a referee who could not be looked for is not called unknown', async () => {
  void KtRouter.goJudgeNewRefereePage(1001);
  const field = page.getByRole('textbox');
  const searchFor = async (text: string) => {
    await field.fill(text);
    await userEvent.keyboard('{Enter}');
  };
  // The two answers are used up in order: first a lost one, then an empty list. Only the empty
  // list may say that nobody was found.
  search.mockReset().mockRejectedValueOnce(new LostAnswerError('请求失败')).mockResolvedValueOnce([]);
  await searchFor('138-0000-0001');
  await toasted('请求失败');
  expect(page.getByText(/未查到任何信息/).query()).toBeNull();
  await searchFor('10002 ');
  await expect.element(page.getByText(/未查到任何信息/)).toBeVisible();
  expect(search.mock.calls).toEqual([['13800000001'], ['10002']]);
});

test('a team whose sign-up was answered by nothing is in all the same, or can be sent again', async () => {
  search.mockImplementation(async (keyword) => [{ id: Number(keyword) }] as never);
  signUp.mockReset(); // only its line fails
  // The failure sits one layer lower than elsewhere, so the real sign-up code runs, including what
  // it does after a lost answer. Each post fails here; only what `get` reports changes.
  vi.spyOn(httpManager, 'post').mockRejectedValue(new LostAnswerError('请求失败'));
  const teams = vi.spyOn(httpManager, 'get').mockResolvedValue({ list: [] });
  await openDoor();
  await button('新建队伍').click();
  const fields = page.getByRole('textbox');
  await fields.nth(0).fill('10001');
  await fields.nth(1).fill('10002');
  await expect.element(dialog('新建队伍').getByText('10002').first()).toBeVisible();
  await button('确认').click();
  await toasted('请求失败');
  await expect.element(fields.nth(1)).toHaveValue('10002');
  // The post fails again, but the list now has a team of both players, so the sign-up counts as
  // made. They stand in the reverse order of the fields, which must not matter.
  teams.mockResolvedValue({ list: [team(1, 2, 10002, 10001)] });
  await button('确认').click();
  await toasted('添加成功');
  await vi.waitFor(() => expect(dialog('新建队伍').query()).toBeNull());
});

// `now` is what the list says of the team after the lost answer, null meaning that it is no longer
// listed. The last column counts the questions left open: a team that still waits can be cancelled
// again, so its question stays, while for one that plays it closes.
test.each<[string, Partial<LiveSignUpData> | null, string, number]>([
  ['is gone', null, '取消报名成功', 0],
  ['has withdrawn', { status: 8 }, '取消报名成功', 0],
  ['still waits', {}, '请求失败', 1],
  ['plays', { status: 3, state: 3 }, '请求失败', 0],
])('after a lost answer, a team that %s tells whether it was taken out', async (_, now, words, questions) => {
  const before = team(1, 2, 10001, 10002);
  // The list changes only when the cancellation is sent. A look at the team before that still
  // finds it waiting, so the request does go out.
  vi.spyOn(KtWsApi, 'matchCancelSignup').mockImplementation(async () => {
    vi.spyOn(HttpApi, 'getLiveSignUpList').mockResolvedValue(now ? [{ ...before, ...now }] : []);
    throw new LostAnswerError('请求失败');
  });
  await openDoor(before);
  await button('取消报名').click();
  await button('确定').click();
  await toasted(words);
  await vi.waitFor(() => expect(dialog('提示').elements()).toHaveLength(questions));
});

test.each<[string, Partial<LiveSignUpData> | null]>([
  ['第1队已签到', { status: 3 }],
  ['第1队已退赛', { status: 8 }],
  ['第1队已取消', null],
])('%s: whoever is about to cancel its sign-up hears so instead', async (words, now) => {
  const cancel = vi.spyOn(KtWsApi, 'matchCancelSignup').mockResolvedValue({});
  const before = team(1, 2, 10001, 10002);
  await openDoor(before);
  await button('取消报名').click();
  // The team changes while the question is already open. Confirming therefore has to look at the
  // list again before anything is sent, and the toast tells what has become of the team.
  vi.spyOn(HttpApi, 'getLiveSignUpList').mockResolvedValue(now ? [{ ...before, ...now }] : []);
  await button('确定').click();
  await toasted(words);
  await vi.waitFor(() => expect(dialog('提示').query()).toBeNull());
  expect(cancel).not.toHaveBeenCalled();
});

test('nothing is said of the teams at the door before they are known', async () => {
  vi.spyOn(KtWsApi, 'getMatchScoreboard').mockResolvedValue({} as MatchScoreboardData);
  const teams = vi.spyOn(HttpApi, 'getLiveSignUpList').mockRejectedValue(new LostAnswerError('请求失败'));
  void KtRouter.goJudgeSignInPage(1001);
  // An unknown number is shown as dashes, since a 0 would claim that nobody is missing.
  await expect.element(page.getByText('未签到: -- 队')).toBeVisible();
  await button('一键签到').click();
  await toasted('请求失败');
  teams.mockResolvedValue([team(1, 3, 10001, 10002)]);
  await button('一键签到').click();
  await toasted('已经全部签到');
  // The exact list rules out a second notice of the failure, and any word of all being signed in
  // before the list had arrived.
  expect(toast.mock.calls.flat()).toEqual(['请求失败', '已经全部签到']);
});

test('teams are let in one beside the other, but none twice at a time', async () => {
  const answer = held<null>();
  const signIn = vi.spyOn(HttpApi, 'matchSignInByReferee').mockReturnValue(answer.promise);
  await openDoor(team(1, 2, 10001, 10002), team(2, 2, 10003, 10004));
  // Clicks the element directly, without waiting for the button to be ready, so a tap on a busy
  // row really reaches the page. The pause lets a request that the tap may cause show up.
  const tap = async (row: number) => {
    (button('手动签到').elements()[row] as HTMLElement).click();
    await new Promise((resolve) => setTimeout(resolve, 350));
  };
  await expect.element(button('手动签到').first()).toBeVisible();
  await tap(0);
  await tap(0);
  await tap(1);
  // The answer is held back, so both sign-ins are open at once. The second tap on team 1 adds no
  // call, yet team 2 is not blocked by it.
  expect(signIn.mock.calls).toEqual([
    [1001, [1]],
    [1001, [2]],
  ]);
  answer.resolve(null);
  await toasted('签到成功');
});

// A valid ticket of another match is accepted too, but the toast then names that match.
test.each([
  [1001, '验票成功'],
  [1002, '验票成功，该票属于赛事“隔壁赛”'],
])('the ticket of match %i at the door of 1001: %s', async (id, words) => {
  const record = decode(StaffCheckMatchTicketData, { match_detail: { id, title: '隔壁赛' }, signup_record: {} });
  const check = vi.spyOn(HttpApi, 'staffCheckMatchTicket').mockResolvedValue(record);
  await openDoor();
  await button('扫码签到').click();
  await opened('/qrcode-scanner-page');
  // Closes the scanner with a result, as a scanned code would, so no camera is needed.
  stack.topPage!.close('scene_1');
  await toasted(words);
  expect(check).toHaveBeenCalledWith('scene_1');
});
