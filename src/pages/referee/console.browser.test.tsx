/*
 * Runs the referee's console in a browser against a made-up server. Each test describes the
 * server's state in `hall`, opens pages through the router, and checks the texts, the requests
 * sent and the stack of pages. `send` answers the socket requests from `hall` at the moment they
 * come, so a test changes `hall` first and then causes a new request by an event, a timer or a
 * direct call. Requests over HTTP are replaced one by one where a test needs them. `beforeEach`
 * resets `hall`, `late` and the recorded requests, and must run before any page opens.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtWsManager } from '../../api/ws_manager.ts';
import { BoardMode } from '../../common/enums.ts';
import { KtEvent, ModifyGradesEvent } from '../../common/events.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveTableData } from '../../models/live_tables.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
// biome-ignore lint/style/noRestrictedImports: counts how often it is shown
import { KtLoading } from '../../ui/feedback/KtLoading.tsx';
import { button, held, openApp, settled, toast, toasted, topPage } from '../../ui/open_app.tsx';
import AbnormalEventPage from './AbnormalEventPage.tsx';
import JudgeManagementMatchManagement from './JudgeManagementMatchManagement.tsx';
import JudgeManagementPage from './JudgeManagementPage.tsx';
import JudgeManagementRanking from './JudgeManagementRanking.tsx';
import JudgeManagementScreenCasting from './JudgeManagementScreenCasting.tsx';
import { askToEndCall, askToPause, askToResume } from './table_questions.tsx';

/**
 * Counted by the fake phone below; a vibration is how the console tells of a new call.
 */
let vibrations = 0;
const phone = openApp({
  phone: { vibration: { available: async () => true, vibrate: async () => void vibrations++ } },
  pages: {
    '/judge-management-page': JudgeManagementPage,
    '/judge-match-management-page': JudgeManagementMatchManagement,
    '/judge-abnormal-event-page': AbnormalEventPage,
    '/judge-ranking-page': JudgeManagementRanking,
    '/judge-screen-casting-page': JudgeManagementScreenCasting,
  },
});
read(MatchDetailsProvider, 1).listen(() => {}); // as the match's own page beneath the console

/** What the hall knows. Of the tables it answers at once, or when the test lets it. */
let hall: { match: object; scoreboard: object; counts: object | ApiError; tables: Table[] };
/**
 * Only the number is required, so a test names just the fields that matter to it.
 */
type Table = { tableid: number } & Partial<MatchLiveTableData>;
/**
 * Null means that table lists are answered at once. With an array, each request leaves its release
 * function there, in the order of asking.
 */
let late: (() => void)[] | null = null;
/**
 * Stands in below `KtWsApi`, so its own handling of the answers still runs. Any command not named
 * here is taken for a request for the table list.
 */
const send = vi.spyOn(KtWsManager, 'send').mockImplementation(async (cmd, params) => {
  if (cmd === 'get_match_detail') {
    // An error put in place of the match or the counts is thrown, as a refusal by the server.
    if (hall.match instanceof ApiError) throw hall.match;
    return { match: { id: 1, ...hall.match }, detail: {} };
  }
  if (cmd === 'get_match_scoreboard') return { scoreboard: hall.scoreboard };
  if (cmd === 'match_live_table_count') {
    if (hall.counts instanceof ApiError) throw hall.counts;
    return { data: hall.counts };
  }
  const { tab_filter, tableid_list } = params as { tab_filter?: number; tableid_list?: number[] };
  // The tables are read only after this wait, so a late answer holds what `hall` has when it is
  // released.
  if (late) await new Promise<void>((resolve) => late?.push(resolve));
  // Tables above 5000 belong to the closed room, which is filter 2. The comparison with 5000 binds
  // first: 5009 with filter 2 gives true === true and stays, and 7 with filter 1 gives false ===
  // false and stays too. Without a filter all of them pass.
  const tdata = hall.tables.filter(({ tableid }) => !tab_filter || tableid > 5000 === (tab_filter === 2));
  // A request that lists table numbers gets only those; one without a list gets them all.
  return { data: { tdata: tdata.filter(({ tableid }) => tableid_list?.includes(tableid) ?? true) } };
});
/**
 * The parameters of each request with this command since the last `mockClear`, oldest first.
 */
const asked = (cmd: string) => send.mock.calls.filter(([name]) => name === cmd).map(([, params]) => params);
const hasSignup = vi.spyOn(HttpApi, 'getHasSignup');

beforeEach(() => {
  vibrations = 0;
  hall = {
    match: { game_type: 8, total_round: 2, card_playing_mode: 1, referee_list: [7] },
    scoreboard: { match_status: 4, round_status: 2, current_round: 1 },
    counts: {},
    tables: [],
  };
  late = null;
  hasSignup.mockResolvedValue(0);
  // Forgets the calls but keeps the answers given above.
  send.mockClear();
});

/**
 * Loads the match and its scoreboard first, so that the console opens with both known.
 */
async function openConsole() {
  await KtWsApi.getMatchDetail(1);
  await KtWsApi.getMatchScoreboard(1);
  void KtRouter.goJudgeManagementPage(1);
  await expect.element(page.getByText('裁判管理')).toBeVisible();
}
async function openTables() {
  await openConsole();
  await button(/^比赛管理/).click(); // perhaps with a count
  await vi.waitFor(() => expect(topPage().textContent).toContain('本轮'));
  // A click on what still slides in would scroll there, and so choose the next tab.
  await settled();
}

/**
 * The items as `textContent` gives them, run together without a gap.
 */
const tasks = '队伍管理比赛管理成绩排名广播消息投屏控制';

// User 7 is the one signed in, so creator 8 makes them a mere referee and creator 7 the organiser.
// One who plays in the match keeps only the adding of referees.
test.each([
  ['a referee', 8, 0, tasks],
  ['the organiser', 7, 0, `${tasks}添加裁判`],
  ['an organiser who plays', 7, 1, '添加裁判'],
])('in the console, %s finds what is theirs', async (_, creator_user_id, plays, items) => {
  hasSignup.mockResolvedValue(plays);
  hall.match = { ...hall.match, creator_user_id };
  await openConsole();
  // Compares the whole text, so that an item too many fails as well as one missing.
  await vi.waitFor(() => expect(topPage().textContent).toBe(`裁判管理${items}`));
});

test('a referee whom a busy server refuses to say whether they play gets the console once it can', async () => {
  // Only intervals are faked: the test can skip a minute, while timeouts go on in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Fails once; the next request falls back to the 0 that `beforeEach` has set.
  hasSignup.mockRejectedValueOnce(new ApiError(-1, '系统繁忙'));
  await openConsole();
  await vi.waitFor(() => expect(hasSignup).toHaveBeenCalled());
  await settled();
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(topPage().textContent).toBe(`裁判管理${tasks}`));
  vi.useRealTimers();
});

test('beneath the pages that it has opened, the console counts on and tells of each new call', async () => {
  hall.counts = { referee_count: 1, timeout_count: 2 };
  await openTables();
  await vi.waitFor(() => expect(vibrations).toBe(1));
  await expect.element(page.getByText('赛事异常3')).toBeVisible();
  // Notes the number of requests before the event, so that the wait ends with a new count and not
  // with an earlier one.
  const recount = async (counts: object) => {
    hall.counts = counts;
    const before = asked('match_live_table_count').length;
    KtEvent.fire(new ModifyGradesEvent(1));
    await vi.waitFor(() => expect(asked('match_live_table_count').length).toBeGreaterThan(before));
  };
  // The sum falls from 1 + 2 = 3 to 2. Although the calls for a referee rise from 1 to 2, the
  // phone stays still.
  await recount({ referee_count: 2 });
  await expect.element(page.getByText('赛事异常2')).toBeVisible();
  expect(vibrations).toBe(1);
  // Now the sum rises from 2 to 3, and the phone vibrates a second time.
  await recount({ referee_count: 2, objected_count: 1 });
  await vi.waitFor(() => expect(vibrations).toBe(2));
  await recount({});
  await vi.waitFor(() => expect(page.getByText('赛事异常').elements()).toHaveLength(0));
});

// The match is given as a function because these rows are built before `beforeEach` has filled
// `hall`.
test.each([
  ['is dismissed', '您已不是该赛事的裁判员', () => ({ ...hall.match, referee_list: [] })],
  ['has lost the match', '该赛事不存在或已取消', () => new ApiError(-1030, '赛事不存在')],
])(
  'a referee who %s hears so, and leaves the console with the question that is open there',
  async (_, words, match) => {
    void KtRouter.goJudgeManagementPage(3);
    await button('成绩排名').click();
    await settled();
    askToPause(3);
    // The refused count alone doesn't tell why; the two rows differ only in what the match itself
    // answers, and so do the words shown.
    hall.counts = new ApiError(-1, '您不是该赛事的裁判员');
    hall.match = match();
    KtEvent.fire(new ModifyGradesEvent(1));
    await toasted(words);
    // The console, the ranking above it and the open question are all gone, and one entry is left.
    expect(stack.entries).toHaveLength(1);
  },
);

test('each question names its table, and is sent once for that table or for all', async () => {
  const stop = vi.spyOn(HttpApi, 'stopMatch').mockResolvedValue(undefined);
  const resume = vi.spyOn(HttpApi, 'resumeMatch').mockRejectedValue(new ApiError(-1, '该桌已结束'));
  const handle = vi.spyOn(HttpApi, 'sendMatchCallRefereeFinish').mockResolvedValue(undefined);
  // Decoded as an answer would be, so that the fields not named here get the model's own defaults.
  const tableAt = (tableid: number, values = {}) => decode(MatchLiveTableData, { tableid, ...values });
  await openTables();
  // Tables 0 and 3 are the ones whose questions are confirmed. Table 5012 can be absent, since
  // both questions about it are cancelled.
  hall.tables = [tableAt(0), tableAt(3, { state: 8, is_call: true })] as Table[];
  // Waits until the dialog has gone, so that the next question can't be mistaken for this one.
  const ask = async (question: string, answer: string) => {
    await vi.waitFor(() => expect(document.querySelector('[role=dialog]')?.textContent).toContain(question));
    await button(answer).click();
    await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull());
  };
  askToPause(1, tableAt(5012));
  await ask('确定要暂停12号桌比赛吗？', '取消');
  // The same table 5012 is number 12 in both kinds of match, but only game type 3 has rooms to
  // name.
  hall.match = { ...hall.match, game_type: 3 };
  await KtWsApi.getMatchDetail(1);
  askToPause(1, tableAt(5012));
  await ask('确定要暂停闭室12号桌比赛吗？', '取消');
  hall.match = { ...hall.match, game_type: 8 };
  await KtWsApi.getMatchDetail(1);
  // Table 0 is a real table. Its number must not be taken for a missing one, which would pause the
  // whole match.
  askToPause(1, tableAt(0));
  await ask('确定要暂停0号桌比赛吗？', '确认');
  askToPause(1);
  await ask('确定要暂停全部比赛吗？', '确认');
  askToResume(1, tableAt(3, { state: 8 }));
  await ask('确定要恢复3号桌比赛吗？', '确认');
  askToEndCall(1, tableAt(3));
  await ask('确定要处理3号桌的呼叫吗？', '确认');
  await vi.waitFor(() =>
    expect(toast.mock.calls.flat()).toEqual(['暂停比赛成功', '暂停比赛成功', '该桌已结束', '处理成功']),
  );
  // Two pauses and no more, as the cancelled questions sent nothing. Table 0 goes out as 0, and
  // all tables as null.
  expect([stop, resume, handle].map(({ mock }) => mock.calls)).toEqual([
    [
      [1, 0],
      [1, null],
    ],
    [[1, 3]],
    [[1, 3]],
  ]);
  expect(stack.topPage?.path).toBe('/judge-match-management-page');
});

test('the tables are those of the chosen room, however late an answer comes', async () => {
  hall.match = { ...hall.match, game_type: 3 };
  hall.tables = [{ tableid: 7 }, { tableid: 5009 }];
  late = [];
  await openTables();
  await vi.waitFor(() => expect(late).toHaveLength(1));
  // Keeps the release of the first request, for the open room, to answer it after the second.
  const [openRoom] = late;
  await button('闭室').click();
  await vi.waitFor(() => expect(late).toHaveLength(2));
  late[1]();
  await expect.element(page.getByText('9号桌')).toBeVisible();
  openRoom();
  // That something doesn't appear can only be checked once the late answer has had time to arrive.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(page.getByText('7号桌').elements()).toHaveLength(0);
  expect(asked('match_live_table_list')).toMatchObject([{ tab_filter: 1 }, { tab_filter: 2 }]);
});

test('after the first list only the tables in view are asked for, in the next round too', async () => {
  hall.tables = [{ tableid: 7 }];
  await openTables();
  // Fires the event on each try: the list must have been laid out before a request can name what
  // is in view.
  const onlyInView = () =>
    vi.waitFor(() => {
      KtEvent.fire(new ModifyGradesEvent(1));
      expect(asked('match_live_table_list').at(-1)).toMatchObject({ tableid_list: [7] });
    });
  await onlyInView();
  hall.scoreboard = { ...hall.scoreboard, current_round: 2 };
  await KtWsApi.getMatchScoreboard(1);
  // A new round starts with the full list again, since its tables aren't known yet.
  await vi.waitFor(() => expect(asked('match_live_table_list').at(-1)).toMatchObject({ page_size: 999 }));
  await onlyInView();
});

test('tables that somebody scrolls to are asked for as soon as the list rests', async () => {
  hall.tables = Array.from({ length: 300 }, (_, i) => ({ tableid: i + 1 }));
  await openTables();
  await expect.element(page.getByText('1号桌', { exact: true })).toBeVisible();
  await new Promise((resolve) => setTimeout(resolve, 500)); // the places of the first ones are known by then
  // Also the index of the first request after the scrolling, which `latest` reads.
  const before = asked('match_live_table_list').length;
  topPage().querySelector('[class*=scroller]:has(article)')!.scrollTo(0, 20_000);
  const latest = () => asked('match_live_table_list')[before] as { tableid_list: number[] } | undefined;
  await vi.waitFor(() => expect(latest()?.tableid_list.length).toBeGreaterThan(2), { timeout: 1500 });
  // None of the first 50 tables is asked for, so the request follows the new place and not the
  // top.
  expect(Math.min(...latest()!.tableid_list)).toBeGreaterThan(50);
});

test('a pause leaves the tables where their referee has scrolled to', async () => {
  hall.tables = Array.from({ length: 300 }, (_, i) => ({ tableid: i + 1 }));
  await openTables();
  await expect.element(page.getByText('1号桌', { exact: true })).toBeVisible();
  // Looked up anew each time: if the pause replaced the list by a new element, that one would
  // stand at the top and the test would fail.
  const list = () => topPage().querySelector('[class*=scroller]:has(article)');
  list()!.scrollTo(0, 20_000);
  // Read back from the list, as the browser stops at its end if that comes before 20,000.
  const top = list()!.scrollTop;
  hall.scoreboard = { match_status: 5, round_status: 4 };
  await KtWsApi.getMatchScoreboard(1);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(list()?.scrollTop).toBe(top);
});

test('the button that floats above the tables leaves those of the last one free', async () => {
  hall.counts = { referee_count: 1 };
  hall.tables = Array.from({ length: 9 }, (_, i) => ({ tableid: i + 1, state: 4 }));
  await openTables();
  for (const tab of ['本轮', '第一轮']) {
    await page.getByRole('tab', { name: tab }).click();
    await settled();
    await expect.element(page.getByText('赛事异常1')).toBeVisible();
    const list = topPage().querySelector('[class*=scroller]:has(article)')!;
    // Scrolls on each try, because the list may grow while its rows are laid out.
    await vi.waitFor(() => {
      list.scrollTo(0, 20_000);
      expect(topPage().textContent).toContain('9号桌');
    });
    await settled();
    list.scrollTo(0, 20_000);
    const { right, bottom } = [...list.querySelectorAll('article button')].at(-1)!.getBoundingClientRect();
    // Asks the browser what lies at the lower right of the last button. If the floating button
    // covered that point, the element found would be outside the list.
    expect(list.contains(document.elementFromPoint(right - 20, bottom - 5))).toBe(true);
  }
});

test('a match that gets shorter takes the tabs of its last rounds along, and what was open there', async () => {
  hall.match = { ...hall.match, total_round: 100 };
  await openTables();
  await page.getByRole('tab', { name: '第100轮' }).click();
  // Rounds count from 0 in requests, so the tab of round 100 asks for 99.
  await vi.waitFor(() => expect(asked('match_live_table_list').at(-1)).toMatchObject({ roundid: 99 }));
  hall.match = { ...hall.match, total_round: 1 };
  await KtWsApi.getMatchDetail(1);
  // With that tab gone, the first round is chosen and its tables are asked for, without a tap.
  await vi.waitFor(() => expect(asked('match_live_table_list').at(-1)).toMatchObject({ roundid: 0 }));
  await expect.element(page.getByRole('tab', { name: '第一轮' })).toHaveAttribute('aria-selected', 'true');
});

test('a page of a match loads what no page below has loaded', async () => {
  // Match 2 is open on no other page, so this page has to fetch it. The three tabs are the kinds
  // that `abnormalEvents` lists for a match with cards; without them there would be one.
  void KtRouter.goJudgeAbnormalEventPage(2);
  await vi.waitFor(() => expect(page.getByRole('tab').elements()).toHaveLength(3));
});

test('the ranking is true again after the phone has slept', async () => {
  const rank = vi.spyOn(HttpApi, 'getMatchRankByRound');
  const winner = (name: string) => rank.mockResolvedValue([{ rank: 1, teamid: 1, groups: [{ name }] }] as never);
  await openConsole();
  winner('东风');
  await button('成绩排名').click();
  await expect.element(page.getByText('东风')).toBeVisible();
  winner('南风');
  // Sends the app to the background and back, with no event from the match itself.
  phone.setResumed(false);
  phone.setResumed(true);
  await expect.element(page.getByText('南风')).toBeVisible();
  expect(page.getByText('东风').elements()).toHaveLength(0);
});

test('a question whether to pause a table doesn’t reach into the next round', async () => {
  // An earlier test has replaced the same method, so its calls are cleared before the check that
  // none was made.
  const stop = vi.spyOn(HttpApi, 'stopMatch').mockClear().mockResolvedValue(undefined);
  hall.scoreboard = { ...hall.scoreboard, current_round: 1 };
  await openTables();
  askToPause(1, decode(MatchLiveTableData, { tableid: 3, round: 1 }));
  // The round changes while the question is open, after it was asked about round 1.
  hall.scoreboard = { ...hall.scoreboard, current_round: 2 };
  await KtWsApi.getMatchScoreboard(1);
  await button('确认').click();
  await toasted('该桌情况已变化，请重新确认');
  expect(stop).not.toHaveBeenCalled();
});

test('the ranking that a referee reads comes anew when the tables have ended a round', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const rank = vi.spyOn(HttpApi, 'getMatchRankByRound');
  const winner = (name: string) => rank.mockResolvedValue([{ rank: 1, teamid: 1, groups: [{ name }] }] as never);
  hall.scoreboard = { ...hall.scoreboard, unfinished_table_num: 1 };
  await openConsole();
  winner('东风');
  await button('成绩排名').click();
  await expect.element(page.getByText('东风')).toBeVisible();
  winner('南风');
  // No table is left to finish, which is how the end of a round shows while its number stays the
  // same.
  hall.scoreboard = { ...hall.scoreboard, unfinished_table_num: 0 };
  vi.advanceTimersByTime(5000);
  // A real pause between the two steps, so that the answers to the first five seconds arrive
  // before the next five pass.
  await new Promise((resolve) => setTimeout(resolve, 100));
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
  await expect.element(page.getByText('南风')).toBeVisible();
});

test('the page of the big screen follows other referees, but not while its own choice waits', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // The server's own mode: the page sets it by casting, and `castByOther` sets it behind the
  // page's back.
  let board_mode: number = BoardMode.realTimeStatus;
  vi.spyOn(HttpApi, 'getMatchDetail').mockImplementation(async () => ({ board_mode }) as never);
  vi.spyOn(HttpApi, 'setBoardModeByReferee').mockImplementation(async (_, mode) => {
    board_mode = mode;
  });
  const shown = (name: string) => expect.element(page.getByRole('radio', { checked: true })).toHaveTextContent(name);
  const castByOther = async (mode: number) => {
    board_mode = mode;
    vi.advanceTimersByTime(10_000);
    await new Promise((resolve) => setTimeout(resolve, 100));
  };
  void KtRouter.goJudgeScreenCastingPage(1);
  await settled();
  await castByOther(BoardMode.ranking);
  await shown('主要成绩排名');
  await page.getByRole('radio', { name: '赛事实时状态' }).click();
  // The server now says something else, but the choice just made hasn't been sent, and must stay
  // marked.
  await castByOther(BoardMode.seatInfo);
  await shown('赛事实时状态');
  await button('投屏').click();
  await toasted('投屏成功');
  // Once the choice has been cast, the page follows the others again.
  await castByOther(BoardMode.ranking);
  await shown('主要成绩排名');
  vi.useRealTimers();
});

test('a start is moved by a question that stays until it is done; then the tables come by themselves', async () => {
  const move = vi.spyOn(HttpApi, 'setMatchStartTimeByReferee');
  // A rest after the second round, with 90 seconds to go.
  hall.scoreboard = { match_status: 4, round_status: 6, current_round: 2, round_lefttime: 90 };
  hall.tables = [{ tableid: 7 }];
  await openTables();
  await expect.element(page.getByText('等待 第三轮 开始')).toBeVisible();
  await button('确认').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('请选择开赛时间'));
  await button('延迟 10 分钟').click();
  await button('确认').click();
  await expect.element(page.getByText('确定要延迟 10 分钟开赛吗？')).toBeVisible();
  // The first refusal must leave the question open, as the second tap on the same button needs it.
  move.mockRejectedValueOnce(new ApiError(-1, '比赛已开始'));
  await button('确定').click();
  await toasted('比赛已开始');
  move.mockResolvedValue(undefined);
  hall.scoreboard = { match_status: 4, round_status: 2, current_round: 3 };
  await button('确定').click();
  await expect.element(page.getByText('7号桌')).toBeVisible();
  // On a busy machine the tables are there before the second question is sent.
  await vi.waitFor(() => expect(stack.entries.map(({ kind }) => kind)).toEqual(['page', 'page', 'page']));
  // Both tries carry 2, the rounds begun when the question was opened, although the third already
  // plays at the second try.
  expect(move.mock.calls).toEqual([
    [1, 2, 10],
    [1, 2, 10],
  ]);
});

test('a refusal is told also when its question has been closed meanwhile', async () => {
  const move = vi.spyOn(HttpApi, 'setMatchStartTimeByReferee');
  const answer = held<void>();
  // The answer stays open until the test rejects it, which leaves time to close the question
  // first.
  move.mockReturnValue(answer.promise);
  hall.scoreboard = { match_status: 2, start_lefttime: 600 };
  await openTables();
  await button('立即开赛').click();
  await button('确认').click();
  await button('确定').click();
  await vi.waitFor(() => expect(move).toHaveBeenCalledWith(1, 0, 0));
  stack.pop();
  answer.reject(new ApiError(-1, '比赛已开始'));
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('比赛已开始'));
  // Closing the question took only the dialog away; the late refusal closes nothing more.
  expect(stack.topPage?.path).toBe('/judge-match-management-page');
});

test.each([
  ['refused', new ApiError(-1, '该轮比赛已经开始')],
  ['lost', new LostAnswerError('请求失败')],
])('the delay of a round that has begun is %s: the referee hears so, and the question goes', async (_, failure) => {
  hall.scoreboard = { match_status: 4, round_status: 6, current_round: 2, round_lefttime: 90 };
  hall.tables = [{ tableid: 7 }];
  await openTables();
  await button('延迟 10 分钟').click();
  await button('确认').click();
  vi.spyOn(HttpApi, 'setMatchStartTimeByReferee').mockImplementation(async () => {
    // Set before the failure is thrown, so the reload that follows finds the third round playing.
    // Its time left is 1800 seconds against 90 before, far more than the 300 that would prove a
    // delay of 10 minutes. Only the check for a begun round keeps the lost answer from being told
    // as a success.
    hall.scoreboard = { match_status: 4, round_status: 2, current_round: 3, round_lefttime: 1800 };
    throw failure;
  });
  await button('确定').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith(failure.message));
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull());
  await expect.element(page.getByText('7号桌')).toBeVisible();
});

test('a start that was put off is not put off again because the answer got lost', async () => {
  hall.scoreboard = { match_status: 2, start_lefttime: 300 };
  await openTables();
  await button('延迟 5 分钟').click();
  await button('确认').click();
  vi.spyOn(HttpApi, 'setMatchStartTimeByReferee').mockImplementation(async () => {
    // The start is now 580 seconds away instead of 300. That is about 280 more and above the 150
    // needed for 5 minutes, so the lost answer counts as a success and nothing is asked again.
    hall.scoreboard = { match_status: 2, start_lefttime: 580 };
    throw new LostAnswerError('请求失败');
  });
  await button('确定').click();
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('设置成功'));
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull());
});

test('a start that another referee has put off is not put off once more', async () => {
  const move = vi.spyOn(HttpApi, 'setMatchStartTimeByReferee').mockClear().mockResolvedValue(undefined);
  hall.scoreboard = { match_status: 2, start_lefttime: 300 };
  await openTables();
  await button('延迟 5 分钟').click();
  await button('确认').click();
  await expect.element(page.getByText('确定要延迟 5 分钟开赛吗？')).toBeVisible();
  // About 290 seconds later than when the question opened, so confirming it brings the warning and
  // no request.
  hall.scoreboard = { match_status: 2, start_lefttime: 590 };
  await button('确定').click();
  await toasted('开赛时间已变化，请重新确认');
  await vi.waitFor(() => expect(document.querySelector('[role=dialog]')).toBeNull());
  expect(move).not.toHaveBeenCalled();
});

test.each([
  ['is late', 0],
  ['falls due', 10],
])('while a start %s, the question whether to put it off stands for as long as it takes', async (_, start_lefttime) => {
  const move = vi.spyOn(HttpApi, 'setMatchStartTimeByReferee').mockClear().mockResolvedValue(undefined);
  hall.scoreboard = { match_status: 2, start_lefttime };
  await openTables();
  await button('延迟 5 分钟').click();
  await button('确认').click();
  await expect.element(page.getByText('确定要延迟 5 分钟开赛吗？')).toBeVisible();
  hall.scoreboard = { match_status: 2, start_lefttime: 0 };
  const { now } = Date;
  // Puts the clock a minute ahead through the real function saved above. A start due in 10 seconds
  // is then 50 seconds late; counted below zero, that would look like a delay of 50, more than the
  // 30 allowed. As lateness counts as 0, the question still holds.
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + 60_000);
  await button('确定').click();
  await toasted('设置成功');
  expect(move).toHaveBeenCalledExactlyOnceWith(1, 0, 5);
  clock.mockRestore();
});

test('a start that is late is waited for once, and then asked for every second while the referee may act', async () => {
  const wait = vi.spyOn(KtLoading, 'show');
  hall.scoreboard = { match_status: 2, start_lefttime: 0 };
  await openTables();
  await expect.element(page.getByText('开赛倒计时')).toBeVisible();
  // Drops the requests made while the page opened, so that only those of the expired clock count.
  send.mockClear();
  await vi.waitFor(() => expect(asked('get_match_scoreboard').length).toBeGreaterThan(3));
  // The overlay comes with the first wait only; the later loads leave the page free to use.
  expect(wait).toHaveBeenCalledOnce();
});
