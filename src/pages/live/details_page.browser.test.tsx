/*
 * Drives the match pages in a browser and checks the words that players, visitors and referees
 * read as a match moves on. One spy on KtWsManager.send plays the server: it answers from the
 * shared table `matches`. A test changes that table, lets the app notice through an event, a
 * resume, a tap or the passing of time, and waits for text on the top page. The HTTP calls that
 * matter are mocked test by test. Changing the table alone tells the app nothing, and several
 * tests rely on that gap.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { catchUp } from '../../api/ws_interceptor.ts';
import { KtWsManager } from '../../api/ws_manager.ts';
import { KtEvent, MatchListEvent, MatchScoreBoardDetailsEvent, NewsEvent } from '../../common/events.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError, LostAnswerError } from '../../net/api_error.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
// biome-ignore lint/style/noRestrictedImports: counts how often it is shown
import { KtLoading } from '../../ui/feedback/KtLoading.tsx';
import { button, held, openApp, opened, settled, toast, toasted, topPage } from '../../ui/open_app.tsx';
import { KtParameterActionUtil } from '../shared/scan_action.tsx';
import LiveTournamentDetailsPage from './LiveTournamentDetailsPage.tsx';
import LiveTournamentRoundPage from './LiveTournamentRoundPage.tsx';
import LiveTournamentSignInPage from './LiveTournamentSignInPage.tsx';
import LiveTournamentSignUpPage from './LiveTournamentSignUpPage.tsx';
import SignDeclarationPage from './SignDeclarationPage.tsx';

/**
 * The pages under test are the real ones. The handle that comes back lets tests send the app to
 * the background and wake it.
 */
const phone = openApp({
  pages: {
    '/live-tournament-details-page': LiveTournamentDetailsPage,
    '/live-tournament-round-page': LiveTournamentRoundPage,
    '/live-tournament-sign-in-page': LiveTournamentSignInPage,
    '/live-tournament-sign-up-page': LiveTournamentSignUpPage,
    '/sign-declaration-page': SignDeclarationPage,
  },
});

/**
 * Every part may be left out: `match` and `detail` go into the answer about details, `scoreboard`
 * and `rank` into the one for all other commands.
 */
type Match = { match?: object; detail?: object; scoreboard?: object; rank?: object[] };
/** What the hall knows of each match. It answers at once, or when the test lets it. */
let matches: Record<number, Match>;
/**
 * While this is set, requests wait in `late` until a test calls their resolver. Those already
 * waiting stay there when it is set back.
 */
let isSlow = false;
const late: (() => void)[] = [];
const send = vi.spyOn(KtWsManager, 'send').mockImplementation(async (cmd, params) => {
  // The table is read after the wait, so a late answer tells what is true when it is let go and
  // not when it was asked for.
  if (isSlow) await new Promise<void>((resolve) => late.push(resolve));
  const { matchid } = params as { matchid: number };
  // An id that isn't in the table gets this refusal. Setting `matches` to {} is how the tests call
  // a match off.
  if (!matches[matchid]) throw new ApiError(-1030, '赛事不存在');
  const { match, detail = {}, scoreboard = {}, rank = [] } = matches[matchid];
  // The match's own fields come last and override the defaults, so a test names just what it cares
  // about.
  const details = { id: matchid, title: `第${matchid}赛`, game_type: 8, match_type: 2, match_mode: 3, ...match };
  // Ranking, scoreboard and sign-up commands share one answer, and each caller picks its part of
  // it.
  return cmd === 'get_match_detail' ? { match: details, detail } : { scoreboard, rank, rouds: [] };
});

// The switch and the waiting list outlive a test and have to be reset. `matches` isn't touched
// here, since each test fills it itself, directly or through `costs`.
beforeEach(() => {
  isSlow = false;
  late.length = 0;
});

/**
 * The promise is dropped on purpose: tests wait for what the page says.
 */
const open = (id: number) => void KtRouter.goLiveTournamentDetailsPage(id);
/** What the page on top says, from its title to its bottom bar. */
const shows = (words: string | RegExp) => vi.waitFor(() => expect(topPage().textContent).toMatch(words));
/** The hall has something new to tell. */
const tell = (id: number, scoreboard: object) => {
  // The table has to change before the event fires. The event carries the id and no data, so the
  // page learns the rest by asking.
  matches[id].scoreboard = scoreboard;
  KtEvent.fire(new MatchScoreBoardDetailsEvent(id));
};

/**
 * The seat number from which the steps below expect "12号桌-东位".
 */
const seat = { sid_real: 10012 };
const team = { teamid: 3, team_name: '玄武湖队', groups: [{ uid: '7', name: '小鱼', ...seat }], rounds: [seat] };
/**
 * Signed in, with a seat and with opponents; the states below vary this one.
 */
const player = { signup_status: 3, team_data: team, vs_team_data: { teamid: 4 } };
const running = { match_status: 4, ...player };
/**
 * Here the other team is present but has no id, which reads as a bye. In `hidden` it is null, and
 * the round status decides: before a round the player is still sent to the seat, during one it
 * reads as a bye.
 */
const hasBye = { ...running, vs_team_data: {} };
/** Of the other team nothing is told. */
const hidden = { ...running, vs_team_data: null };
/** The team has signed up after the round had begun. */
const isLate = { ...hasBye, team_data: { teamid: 9, groups: [{ uid: '7' }], rounds: [] } };
/**
 * The state lies in `detail` inside the scoreboard, not beside the match status.
 */
const isOut = { detail: { state: 2, rank: 9 } };
const visitor = { signup_status: 5 };
// Walks one page through the states in turn. The steps share that page, so each has to clear away
// the one before.
test('board and bar follow the match through all that can happen', async () => {
  matches = { 1: {} };
  open(1);
  await shows('第1赛');
  const follows = async (scoreboard: object, ...words: string[]) => {
    read(MatchDetailsProvider, 1).scoreboard.clearAll(); // nothing is left of the step before
    tell(1, scoreboard);
    // The words are joined to one pattern and have to appear in this order, with anything in
    // between. They are pattern source themselves, so a step may write ".*" inside a word.
    await shows(new RegExp(words.join('.*')));
  };
  // 259,200 seconds are 72 hours. One second more is told in days, and the next step shows that
  // exactly 72 hours already run as a clock.
  await follows(
    { match_status: 1, signup_status: 1, start_lefttime: 259_201, entry_start_leftime: 9 },
    '开赛倒计时3天',
    '报名未开始',
  );
  await follows(
    { match_status: 2, signup_status: 1, start_lefttime: 259_200 },
    '72 : 00 : 00',
    '0队/无上限',
    '报名截止',
  );
  await follows({ match_status: 2, signup_status: 8 }, '开赛倒计时', '已退赛');
  // The sign-in has a clock of its own: 60 seconds read 00:01:00.
  await follows({ match_status: 3, signup_status: 4, sign_lefttime: 60 }, '开赛倒计时', '签到截止：00:01:00');
  await follows({ match_status: 3, ...player, start_lefttime: 60 }, '开赛准备', '请到12号桌-东位入座', '进入游戏');
  await follows({ ...running, round_status: 2, current_round: 1, current_game: 2 }, '3队', '第 1 轮 第 2 副牌进行中');
  // No current_game is given, and the page counts 0 instead of leaving a gap.
  await follows({ ...running, match_status: 5, round_status: 4, current_round: 1 }, '第 1 轮 第 0 副牌暂停');
  await follows({ match_status: 5, round_status: 5, ...visitor }, '比赛暂停', '报名已截止');
  await follows({ match_status: 4, round_status: 2, ...visitor }, '比赛进行中', '报名已截止');
  await follows({ ...running, round_status: 3, unfinished_table_num: 5 }, '本轮倒计时00', '等待剩余5桌');
  // The title has to be followed directly by the words about waiting, which proves that no clock
  // stands between them. The limit given is one second more than a day of 86,400.
  await follows({ ...running, round_status: 3, round_lefttime: 86_401 }, '第1赛等待剩余0桌'); // no limit, no clock
  // Between rounds break_lefttime counts: 90 seconds read 00 : 01 : 30. The next step takes its 30
  // seconds from round_lefttime.
  await follows({ ...running, round_status: 5, break_lefttime: 90 }, '轮间休息00 : 01 : 30');
  await follows({ ...running, round_status: 6, round_lefttime: 30 }, '开赛准备00 : 00 : 30', '入座');
  await follows({ ...hasBye, round_status: 6, round_lefttime: 30 }, '开赛准备00 : 00 : 30本轮轮空请等待');
  // Nothing is known of the opponents, yet the player must go to the table. The next step has the
  // same data during a round, where it means a bye.
  await follows({ ...hidden, round_status: 6, round_lefttime: 30 }, '请到12号桌-东位入座');
  await follows({ ...hidden, round_status: 2 }, '本轮轮空');
  await follows({ ...hasBye, match_status: 5, round_status: 4 }, '本轮轮空.*暂停');
  await follows({ ...hasBye, round_status: 3, unfinished_table_num: 5 }, '本轮轮空,请等待00', '等待剩余5桌');
  // A team without any round isn't told of a bye: it sees the clock and the tables that are still
  // playing.
  await follows({ ...isLate, round_status: 2, unfinished_table_num: 5 }, '本轮倒计时00', '等待剩余5桌');
  await follows({ ...isLate, match_status: 5, round_status: 4 }, '比赛暂停');
  // Being out outweighs the break that the others are having.
  await follows({ ...running, round_status: 5, ...isOut }, '第9名', '已淘汰');
  await follows({ match_status: 6, ...isOut }, '比赛结束', '已结束');
});

// Scores of the round before must not linger when the next scoreboard says nothing of opponents.
test('a team with a bye no longer reads what its last opponents have reached', async () => {
  const opponents = { teamid: 4, rounds: [{ ...seat, lvups: 3 }] };
  matches = { 1: { scoreboard: { ...running, round_status: 2, current_round: 1, vs_team_data: opponents } } };
  open(1);
  // The text runs together without gaps: "VS" and then the score, 0 against the 3 levels of the
  // opponents.
  await shows('VS0 : 3');
  tell(1, { ...hidden, match_status: 5, round_status: 4, current_round: 2, unfinished_table_num: 5 });
  // "0 : 0" is followed at once by "12号桌轮空", which gives "0 : 012号桌". The old 3 is gone.
  await shows('VS0 : 012号桌轮空');
});

test('with large letters on a narrow phone a waiting team still reads every word', async () => {
  // The width and the letter size belong to the document that later tests use too, so both are set
  // back at the end.
  await page.viewport(320, 568);
  document.documentElement.style.setProperty('--text-scale', '1.3');
  matches = { 1: { scoreboard: { ...running, round_status: 3, unfinished_table_num: 5 } } };
  open(1);
  await expect.element(page.getByText('桌完成比赛后，进行桌次编排')).toBeVisible();
  for (const words of ['等待剩余', '桌完成比赛后，进行桌次编排']) {
    const { scrollWidth, clientWidth } = page.getByText(words).element();
    // Text that is cut off would be wider inside than its box; equal widths mean that all of it
    // fits.
    expect(scrollWidth).toBe(clientWidth);
  }
  document.documentElement.style.removeProperty('--text-scale');
  await page.viewport(360, 800);
});

// Two details pages lie on the stack at once, with an answer for the lower one still on its way.
test('each page shows its own match, and no answer that comes late lands in another', async () => {
  matches = { 1: { scoreboard: { match_status: 6 } }, 2: { scoreboard: { match_status: 5 } } };
  open(1);
  await expect.element(page.getByText('比赛结束')).toBeVisible();
  isSlow = true;
  KtEvent.fire(new MatchScoreBoardDetailsEvent(1));
  // The request of match 1 has to be caught before the switch is set back, or it would be answered
  // at once.
  await vi.waitFor(() => expect(late).toHaveLength(1));
  isSlow = false;
  open(2);
  await shows('比赛暂停');
  // Let go while match 2 is on top. The page there must go on showing its own match.
  late[0]();
  // Forgets the earlier requests, so the list checked below holds just what the next event sets
  // off.
  send.mockClear();
  tell(2, { match_status: 4 });
  await shows('比赛进行中');
  expect(send.mock.calls.map(([, params]) => params)).toEqual([{ matchid: 2 }]); // the page below asks nothing

  // Changed without any event, so the new title can show up only if the lower page asks again when
  // it comes back.
  matches[1].match = { title: '重阳赛' };
  stack.pop();
  await settled();
  await shows(/重阳赛.*比赛结束/);
});

// Level 2 asks for membership of a zone, level 3 for that of a venue. Without it no sign-up check
// may go out.
test('matches of zones and venues are for those who belong there; anybody else is told, and led there', async () => {
  const signUp = page.getByRole('button', { name: '报名' });
  const checked = () => send.mock.calls.filter(([cmd]) => cmd === 'match_signup_check').length;
  const scoreboard = { match_status: 2, signup_status: 1 };
  matches = { 1: { match: { match_level: 2 }, scoreboard }, 2: { match: { match_level: 3 }, scoreboard } };
  // Role 0 reads as not belonging, and role 3 further down as belonging.
  const zone = vi.spyOn(HttpApi, 'getUnionDetail').mockResolvedValue({ role: 0 } as never);
  // The question itself fails here. The visitor is told of that and treated as no member, so an
  // error opens no way in.
  const venue = vi.spyOn(HttpApi, 'getCommunityDetail').mockRejectedValue(new ApiError(-1, '服务器繁忙'));
  open(1);
  await signUp.click();
  await expect.element(page.getByText('您还未加入该赛区，请以赛馆管理员加入后报名参赛！')).toBeVisible();
  await button('去加入').click();
  await opened('/union-detail-page');
  expect(venue).not.toHaveBeenCalled();

  open(2);
  await shows(/第2赛.*报名截止/);
  // The page of match 1 lies below with a button of the same name, so the last one is meant.
  await signUp.last().click();
  await expect.element(page.getByText('您还未加入该赛馆，请加入后报名参赛！')).toBeVisible();
  expect(toast.mock.calls).toEqual([['请求失败']]);
  await button('取消').click();
  expect(checked()).toBe(0);
  venue.mockResolvedValue({ role: 3 } as never);
  await signUp.last().click();
  await vi.waitFor(() => expect(checked()).toBe(1));
  // The second match must not have asked about a zone.
  expect(zone).toHaveBeenCalledOnce();
});

// Both halves hold back the answer about the signature, first to tap twice, then to leave the page
// meanwhile.
test('a second tap signs up no second time, and an answer that comes on another page opens nothing there', async () => {
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 1 } } };
  open(1);
  await shows('报名截止');
  // One answer for each tap, so a second question could be answered too and would show itself as a
  // second page.
  const answers = [held<object>(), held<object>()];
  const ask = vi.spyOn(HttpApi, 'getSignatureStatus');
  for (const { promise } of answers) ask.mockReturnValueOnce(promise as never);
  const declarations = () => stack.pages.filter(({ path }) => path === '/sign-declaration-page');

  await button('报名').click();
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
  await button('报名').click();
  // Leaves time for the second tap to take effect before the answers come.
  await new Promise((resolve) => setTimeout(resolve, 600));
  // Status 0 means not yet signed and leads to the declaration.
  for (const { resolve } of answers) resolve({ signature_status: 0 });
  await opened('/sign-declaration-page');
  expect(declarations()).toHaveLength(1);
  stack.pop();
  await settled();

  const late = held<object>();
  ask.mockReset().mockReturnValueOnce(late.promise as never);
  await button('报名').click();
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce());
  void KtRouter.goCardBagPage();
  await opened('/card-bag-page');
  late.resolve({ signature_status: 0 });
  // There is nothing to wait for when nothing should happen, so a short while has to pass before
  // the stack is counted.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(declarations()).toHaveLength(0);
  ask.mockRestore();
});

// Game type 3 has tabs for two rooms, and match 2 keeps the default type. If the rounds page
// followed the latest match, it would lose its tab.
test('the rounds of a team keep to their match, too', async () => {
  matches = { 1: { match: { game_type: 3 } }, 2: {} };
  open(1);
  await shows('第1赛');
  void KtRouter.goLiveTournamentRoundPage(1, 5);
  const closedRoom = page.getByRole('tab', { name: '闭室' });
  await expect.element(closedRoom).toBeVisible();
  open(2);
  await shows('第2赛');
  stack.pop();
  await settled();
  await expect.element(closedRoom).toBeVisible();
});

test('the ranking that somebody reads comes anew after each round, and not before', async () => {
  // Just the intervals are faked: polls come when the test says so, while timeouts go on for real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const leads = (teamid: number) => [{ rank: 1, teamid, groups: [] }];
  matches = { 1: { scoreboard: { ...running, round_status: 2, current_round: 1 }, rank: leads(3) } };
  open(1);
  await shows('第1赛');
  await page.getByRole('tab', { name: '排名' }).click();
  await shows('3队');
  send.mockClear();
  vi.advanceTimersByTime(10_000);
  // Ten seconds within a round bring no question about the ranking.
  expect(send.mock.calls.filter(([cmd]) => cmd === 'get_match_rank')).toEqual([]);
  matches[1].rank = leads(8);
  tell(1, { ...running, round_status: 3, current_round: 1 });
  // The new round status has to have arrived before time moves on, as the ranking follows from
  // that change.
  await vi.waitFor(() => expect(read(MatchDetailsProvider, 1).scoreboard.matchRoundStatus).toBe(3));
  vi.advanceTimersByTime(5000);
  vi.useRealTimers();
  await shows('8队');
});

test('details that were lost on the way are asked for again with the next poll', async () => {
  matches = { 1: { scoreboard: { match_status: 6 } } };
  // Only the next request is lost; those after it are answered from the table again. The page must
  // recover without an event.
  send.mockRejectedValueOnce(new LostAnswerError('网络异常'));
  open(1);
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('请求失败'));
  await shows('第1赛');
});

test('a match that the server refuses to show has its words in place of an empty page, until it can be shown', async () => {
  matches = { 1: {} };
  // mockRejectedValue replaces the implementation for good, so the answering one is kept to be put
  // back later.
  const answer = send.getMockImplementation()!;
  send.mockRejectedValue(new ApiError(-4404, '赛事已撤销'));
  open(1);
  await shows('赛事已撤销');
  // The refusal stands on the page itself and mustn't be told a second time in a toast.
  expect(toast).not.toHaveBeenCalled();
  send.mockImplementation(answer);
  await shows('第1赛');
});

test('a page that stood open learns of new referees when it or the app comes back, and of nothing old', async () => {
  const wait = vi.spyOn(KtLoading, 'show');
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 1 } }, 2: {} };
  open(1);
  await shows('报名');
  wait.mockClear();
  // The details bring along an outdated match and sign-up status. The page may take the referees
  // from them but must keep the status of the scoreboard, hence "报名截止" at the end.
  const appoint = (...referee_list: number[]) => {
    matches[1].match = { referee_list, match_status: 1, signup_status: 6 }; // as it stood when the day began
  };
  open(2);
  await shows('第2赛');
  // User 7 becomes a referee while the page is covered, so the page can learn of it only on its
  // return.
  appoint(7);
  stack.pop();
  await shows(/第1赛.*进入裁判管理/);
  phone.setResumed(false);
  // The list is emptied in the background; waking up has to undo the referee's button as well.
  appoint();
  phone.setResumed(true);
  await shows(/第1赛.*报名截止/);
  // The loading cover belongs to the opening of match 2. Coming back refreshes without one.
  expect(wait).toHaveBeenCalledTimes(1); // for the other match
});

// The number is what getHasSignup answers, and it is weighed against the scoreboard. With status 6
// and 7 it decides between "已结束" for 1 and the referee's console for 0. A fresh sign-up on the
// scoreboard outweighs a 0, and in the last row a team without the user in it outweighs a 1.
test.each<[who: string, scoreboard: object, sign_up: number, next: string]>([
  ['plays', { match_status: 4, signup_status: 3 }, 1, '进入游戏'],
  ['has just been signed up', { match_status: 2, signup_status: 2 }, 0, '已报名待签到'],
  ['was eliminated', { match_status: 4, signup_status: 9 }, 1, '已淘汰'],
  ['has played', { match_status: 6, signup_status: 7 }, 1, '已结束'],
  ['was sent away before the start', { match_status: 4, signup_status: 8 }, 0, '进入裁判管理'],
  ['has only looked on', { match_status: 6, signup_status: 7 }, 0, '进入裁判管理'],
  ['has missed the sign-in', { match_status: 4, signup_status: 6 }, 1, '进入裁判管理'],
  ['has missed the match', { match_status: 6, signup_status: 7, team_data: { teamid: 3 } }, 1, '进入裁判管理'],
])('a referee who %s finds the way that is open to them', async (_, scoreboard, sign_up, next) => {
  vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(sign_up);
  matches = { 1: { match: { referee_list: [7] }, scoreboard } };
  open(1);
  await shows(new RegExp(`第1赛.*${next}`));
});

test.each([
  ['has not signed up', 5, 0],
  ['has missed the sign-in', 6, 1],
])('news of a match say nothing new of whether a referee plays who %s', async (_, signup_status, sign_up) => {
  // The two cases differ in the server's answer, but for both the question is settled once and not
  // repeated with the news.
  const ask = vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(sign_up);
  matches = { 1: { match: { referee_list: [7] }, scoreboard: { match_status: 4, signup_status } } };
  open(1);
  await shows('进入裁判管理');
  // The question asked on opening has to be over before the calls are cleared, or it would be
  // counted against the news.
  await settled();
  ask.mockClear();
  matches[1].match = { referee_list: [7], title: '重阳赛' };
  KtEvent.fire(new NewsEvent());
  await shows('重阳赛');
  expect(ask).not.toHaveBeenCalled();
});

// The server still says 1 at first, so "已退赛" is right then. The next news must ask again, which
// makes this the opposite of the test above.
test('a referee whose entry was cancelled gets the console, though the server learns of it late', async () => {
  const ask = vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(1);
  matches = { 1: { match: { referee_list: [7] }, scoreboard: { match_status: 2, signup_status: 8 } } };
  open(1);
  await shows('已退赛');
  ask.mockResolvedValue(0);
  KtEvent.fire(new NewsEvent());
  await shows('进入裁判管理');
});

test('who becomes a referee on the way to the seat gets there', async () => {
  // Filled when the promise below is made, since its executor runs at once; the test then decides
  // when the scan is done.
  let scan!: (code: string) => void;
  const scanner = vi
    .spyOn(KtRouter, 'goQrcodeScannerPage')
    .mockReturnValue(new Promise((resolve) => (scan = resolve)) as never);
  const takeSeat = vi.spyOn(KtParameterActionUtil, 'takeSeat').mockReturnValue();
  vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(1);
  matches = { 1: { detail: { device_count: 9 }, scoreboard: running } };
  open(1);
  await button('扫码入座').click();
  await vi.waitFor(() => expect(scanner).toHaveBeenCalled());
  matches[1].match = { referee_list: [7] };
  KtEvent.fire(new MatchListEvent());
  // The role has to have changed before the scan ends, otherwise the test would prove nothing.
  await vi.waitFor(() => expect(read(MatchDetailsProvider, 1).isJudge).toBe(true));
  await settled();
  scan('seat');
  await vi.waitFor(() => expect(takeSeat).toHaveBeenCalled());
});

// Goes through the details, the awards and the ticket, and each has to pick up an edit by polling
// alone.
test('a match that is edited or put off says so on its open pages', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  vi.spyOn(HttpApi, 'getMatchQRCodeText').mockResolvedValue({ ticket_qrcode_text: 'T' } as never);
  const award = (rank: number) => ({ rank_from: rank, rank_to: rank, reward_data: [] });
  const edit = (hour: number, address: string) => {
    // Months count from 0, so this is January 2nd in local time. Dates are in milliseconds and
    // start_time in seconds, hence the division.
    const start_time = new Date(2027, 0, 2, hour, 30).getTime() / 1000;
    matches[1].match = { start_time, address, reward: [award(1)] };
    // No event is fired; a minute of polling is all that tells the page.
    vi.advanceTimersByTime(60_000);
  };
  matches = { 1: { match: { address: '一楼' }, scoreboard: { signup_status: 4 } } };
  open(1);
  await shows('一楼');
  edit(19, '二楼');
  await shows(/2027年01月02日 19:30.*二楼/);
  await page.getByRole('tab', { name: '奖励' }).click();
  await shows(/第 1 名/);
  matches[1].match = { ...matches[1].match, reward: [award(2)] };
  // Each attempt moves the time on by another minute, so the check doesn't depend on which poll
  // brings the award.
  await vi.waitFor(() => {
    vi.advanceTimersByTime(60_000);
    expect(topPage().textContent).toContain('第 2 名');
  });
  void KtRouter.goLiveTournamentSignInPage(1);
  await shows(/^签到.*二楼/);
  edit(20, '三楼');
  await shows(/^签到.*2027-01-02 20:30.*三楼/);
  vi.useRealTimers();
});

// The hall answers with whole seconds that have moved on meanwhile, and the clock must not jump
// because of it.
test('a clock runs on from where it is when only the details of its match are new', async () => {
  // Date is faked together with the intervals, so the time of day and the ticks move as one.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  matches = { 1: { scoreboard: { match_status: 2, start_lefttime: 280 } } };
  open(1);
  await shows('00 : 04 : 40');
  vi.advanceTimersByTime(4000);
  matches[1] = { match: { title: '重阳赛' }, scoreboard: { match_status: 2, start_lefttime: 276 } };
  KtEvent.fire(new MatchListEvent());
  await shows('重阳赛');
  // 280 seconds are 4:40, and four seconds later 276 are left, or 4:36. The pattern allows up to
  // three seconds less for time spent waiting; a clock started afresh from 280 would fail.
  expect(topPage().textContent).toMatch(/00 : 04 : 3[3-6]/);
  vi.useRealTimers();
});

test('in a pause, the clocks of those who wait stand still', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // The match is paused by match_status 5, while the round status still says what the players wait
  // for.
  const paused = { ...running, match_status: 5 };
  matches = { 1: { scoreboard: { ...paused, round_status: 3, round_lefttime: 300 } } };
  open(1);
  const stands = async () => {
    await shows('00 : 05 : 00');
    // Two seconds pass in which a running clock would drop to 4:58.
    vi.advanceTimersByTime(2000);
    await settled();
    expect(topPage().textContent).toContain('00 : 05 : 00');
  };
  await stands();
  tell(1, { ...paused, round_status: 6, round_lefttime: 300 });
  // Both states show the same 5:00, so this makes sure that the second one is there before its
  // clock is checked.
  await shows('开赛准备');
  await stands();
  vi.useRealTimers();
});

test('a match that is called off takes its buttons along, and one that has gone already says so', async () => {
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 1 } } };
  open(1);
  const signUp = page.getByRole('button', { name: '报名' });
  await expect.element(signUp).toBeVisible();
  // From here on the hall knows no match at all, neither the open one nor number 2.
  matches = {};
  KtEvent.fire(new MatchScoreBoardDetailsEvent(1));
  await shows(/第1赛.*已取消/);
  await expect.element(signUp).not.toBeInTheDocument();
  open(2);
  // The pattern spans the whole page: nothing but this sentence may stand there.
  await shows(/^该赛事不存在或已取消$/);
  expect(toast).not.toHaveBeenCalled();
  send.mockClear();
  // Waits in real time, since no timers are faked in this test.
  await new Promise((resolve) => setTimeout(resolve, 5500));
  expect(send).not.toHaveBeenCalled(); // a whole hall may have that page open
});

// Three stages: the page falls silent, is woken by news to a corrected rank, and polls again once
// the match has a new beginning.
test('a match that is over rests after a minute, and wakes with the news of a correction or a new beginning', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // Time passes in steps of five seconds with a short real pause after each, so answers can arrive
  // and be drawn between polls. 70 seconds make 14 steps.
  const pass = async (seconds: number) => {
    for (let i = 0; i < seconds; i += 5) {
      vi.advanceTimersByTime(5000);
      await new Promise((resolve) => setTimeout(resolve, 5));
    }
  };
  const over = (rank: number) => ({ ...running, match_status: 6, detail: { state: 1, rank } });
  matches = { 1: { scoreboard: over(3) } };
  open(1);
  await shows('比赛结束');
  await pass(70);
  send.mockClear();
  await pass(180);
  // Three minutes without a single request, after the first 70 seconds were left for it to calm
  // down.
  expect(send).not.toHaveBeenCalled();
  matches[1].scoreboard = over(2);
  KtEvent.fire(new NewsEvent());
  // The rank is read from the state, as the correction needn't change any word that the test could
  // wait for.
  await vi.waitFor(() => expect(read(MatchDetailsProvider, 1).scoreboard.rank).toBe(2));
  matches[1].scoreboard = { match_status: 2, signup_status: 1 };
  KtEvent.fire(new NewsEvent());
  await shows('报名截止');
  matches[1].scoreboard = running;
  // No event this time: one step has to be enough, which shows that polling has resumed.
  await pass(5);
  await shows('进入游戏');
  vi.useRealTimers();
});

test('a match that only seemed to be gone, as the hall was busy for long, comes back by itself', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // Kept aside so that the same match can vanish and return.
  const known = { 1: { scoreboard: { match_status: 2, signup_status: 1 } } };
  matches = known;
  open(1);
  await shows(/第1赛.*报名/);
  matches = {};
  KtEvent.fire(new MatchScoreBoardDetailsEvent(1));
  await shows(/第1赛.*已取消/);
  matches = known;
  // Nothing announces the return; the page has to ask again by itself within the minute.
  vi.advanceTimersByTime(60_000);
  await shows(/第1赛.*报名/);
  vi.useRealTimers();
});

test.each([
  ['ticket', KtRouter.goLiveTournamentSignInPage, /^签到.*第1赛/],
  ['declaration', KtRouter.goSignDeclarationPage, /^签署声明/],
])('an open %s goes with its match, and the page below says so, too', async (_, goOn, words) => {
  vi.spyOn(HttpApi, 'getMatchQRCodeText').mockResolvedValue({ ticket_qrcode_text: 'T' } as never);
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 2 } } };
  open(1);
  await shows('第1赛');
  void goOn(1);
  await shows(words);
  matches = {};
  phone.setResumed(false);
  // Waking up makes the open page ask, and the refusal closes it. The toast explains why, and the
  // page below has to have heard of it too.
  phone.setResumed(true);
  await toasted('该赛事不存在或已取消');
  await shows(/第1赛.*已取消/);
});

test.each([
  ['taken out', 1, /报名截止/],
  ['withdrawn', 8, /已退赛/],
])('the open ticket of a team that is %s goes, and not as if it had been checked', async (_, signup_status, words) => {
  vi.spyOn(HttpApi, 'getMatchQRCodeText').mockResolvedValue({ ticket_qrcode_text: 'T' } as never);
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 4 } } };
  open(1);
  await shows('第1赛');
  void KtRouter.goLiveTournamentSignInPage(1);
  await shows(/^签到.*第1赛/);
  // Changed without an event, so the open ticket has to find out by asking.
  matches[1].scoreboard = { match_status: 2, signup_status };
  await toasted('门票已失效');
  await shows(words);
});

test.each([
  [
    'comes out of a pocket',
    () => {
      phone.setResumed(false);
      phone.setResumed(true);
    },
  ],
  ['lay open while the line was away', catchUp],
])('a ticket that %s is that of the team in which the player is now', async (_, happen) => {
  const ask = vi.spyOn(HttpApi, 'getMatchQRCodeText').mockResolvedValue({ ticket_qrcode_text: 'T' } as never);
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 4 } } };
  void KtRouter.goLiveTournamentSignInPage(1);
  const code = page.getByLabelText('二维码');
  await expect.element(code).toBeVisible();
  // The code is a drawing and can't be read as text. Comparing its markup is enough to see that T
  // was replaced by U.
  const before = code.element().innerHTML;
  ask.mockResolvedValue({ ticket_qrcode_text: 'U' } as never);
  happen();
  await vi.waitFor(() => expect(code.element().innerHTML).not.toBe(before));
});

/** Fills in the form of the first match. */
async function nameTeam() {
  open(1);
  await shows('报名截止');
  // Has to be in place before the form opens the dialog, which offers this one teammate.
  vi.spyOn(HttpApi, 'getTeammateList').mockResolvedValue([{ teammate_user_id: 8, mnick: '小鱼' } as never]);
  void KtRouter.goLiveTournamentSignUpPage(1);
  await button('添加参赛同伴').click();
  await button('选择').click();
  await page.getByLabelText('团队名称').fill('小队');
}

/** The first match takes so many cards. */
function costs(num: number, entry_mode?: number): void {
  // No cards means free: the type changes along with the number. Entry mode 1 makes it a match for
  // single players, and team tests leave it out.
  const match = { entry_mode, qualification_type: num ? 3 : 1, qualification: { title: '资格卡', num } };
  // Replaces the whole table and fires nothing, so an open page goes on showing the old fee until
  // it asks again.
  matches = { 1: { match, scoreboard: { match_status: 2, signup_status: 1 } } };
}

test('a match that was free when its page was drawn takes no cards from a single player who has not read of them', async () => {
  // Spying on a method that is already spied on gives the same spy, so earlier calls are cleared
  // before this test counts.
  const signUp = vi.spyOn(KtWsApi, 'matchSignup').mockClear().mockResolvedValue({});
  vi.spyOn(HttpApi, 'getSignatureStatus').mockResolvedValue({ signature_status: 1 });
  costs(0, 1);
  open(1);
  await shows('免费');
  // The page still says "免费" when it is tapped. The sign-up has to check the fee itself and put
  // the new one before the player.
  costs(2, 1);
  await button('报名').click();
  await expect.element(page.getByText('报名费：资格卡*2')).toBeVisible();
  expect(signUp).not.toHaveBeenCalled();
  await button('继续报名').click();
  await opened('/sign-up-success-page');
});

/** Its page learns of it. */
async function rises() {
  costs(2, 1);
  KtEvent.fire(new MatchListEvent());
  // Waits for the state and not for text, because another page may lie on top when this is used.
  await vi.waitFor(() => expect(read(MatchDetailsProvider, 1).qualificationNum).toBe(2));
}

/**
 * Status 0 sends the tap to the declaration; it turns to 1 before the page is left, as if it had
 * been signed. `before` runs ahead of the tap and `meanwhile` while the declaration is open, so
 * the fee can rise on either side of it.
 */
async function signDeclaration(meanwhile: () => Promise<unknown>, before = () => {}) {
  const signature = vi.spyOn(HttpApi, 'getSignatureStatus').mockResolvedValue({ signature_status: 0 });
  before();
  await button('报名').click();
  await opened('/sign-declaration-page');
  await meanwhile();
  signature.mockResolvedValue({ signature_status: 1 });
  stack.pop();
  await shows('资格卡');
}

test.each<[string, () => Promise<unknown>]>([
  [
    'who else is in',
    async () => {
      await page.getByText('运动员').click();
      await expect.element(page.getByText('免费')).not.toBeInTheDocument();
      await rises();
    },
  ],
  [
    'who else is in on a second page of it',
    async () => {
      open(1);
      await shows('免费');
      await page.elementLocator(topPage()).getByText('运动员').click();
      await vi.waitFor(() => expect(topPage().textContent).not.toContain('免费'));
      await rises();
    },
  ],
  ['the declaration', () => signDeclaration(rises)],
  [
    'the declaration after a tap beside the old fee',
    () =>
      signDeclaration(
        async () => {},
        () => costs(2, 1),
      ),
  ],
])(
  'a match that was free takes no cards from whoever has read %s meanwhile, unless that is agreed to',
  async (_, read) => {
    // The `read` of a case hides the imported function of that name here; `rises` still uses the
    // imported one.
    const signUp = vi.spyOn(KtWsApi, 'matchSignup').mockClear().mockResolvedValue({});
    vi.spyOn(HttpApi, 'getSignatureStatus').mockResolvedValue({ signature_status: 1 });
    costs(0, 1);
    open(1);
    await shows('免费');
    await read();
    await button('报名').click();
    await expect.element(page.getByText('报名费：资格卡*2')).toBeVisible();
    expect(signUp).not.toHaveBeenCalled();
    await button('继续报名').click();
    await opened('/sign-up-success-page');
  },
);

test('a match whose fee rises while a tap beside the old one is checked takes no cards for that tap', async () => {
  const signUp = vi.spyOn(KtWsApi, 'matchSignup').mockClear().mockResolvedValue({});
  vi.spyOn(HttpApi, 'getSignatureStatus').mockResolvedValue({ signature_status: 1 });
  // Held back to keep the tap under way while the fee rises. Level 3 below is what makes the
  // sign-up ask the venue.
  const venue = held<never>();
  const ask = vi.spyOn(HttpApi, 'getCommunityDetail').mockClear().mockReturnValue(venue.promise);
  costs(0, 1);
  Object.assign(matches[1].match!, { match_level: 3 });
  open(1);
  await shows('免费');
  await button('报名').click();
  await vi.waitFor(() => expect(ask).toHaveBeenCalled());
  // The page already shows the new fee when the check ends, but the tap was made beside the old
  // one, so it can't count as consent.
  await rises();
  await settled();
  venue.resolve({ role: 3 } as never);
  await expect.element(page.getByText('报名费：资格卡*2')).toBeVisible();
  expect(signUp).not.toHaveBeenCalled();
});

// The fee is known from the start here; just the last look at it fails, by an error or by a
// promise that never settles.
test.each<[string, () => Promise<never>]>([
  ['is refused', () => Promise.reject(new ApiError(-1, '系统繁忙'))],
  ['stays without an answer', () => new Promise(() => {})],
])('a question about the fee that %s keeps nobody from signing up', async (_, answer) => {
  vi.spyOn(KtWsApi, 'matchSignup').mockResolvedValue({});
  vi.spyOn(HttpApi, 'addTeammate').mockResolvedValue(undefined as never);
  costs(2);
  await nameTeam();
  // Set after the form is filled, so that it meets the question asked on submitting and not one of
  // those before.
  vi.spyOn(KtWsApi, 'getMatchDetail').mockImplementationOnce(answer);
  await button('提交报名').click();
  await opened('/sign-up-success-page');
});

test('the form of a team names the whole fee', async () => {
  costs(2);
  const title = '第十二届金陵掼蛋公开赛南京赛区决赛资格卡';
  Object.assign(matches[1].match!, { qualification: { title, num: 2 } });
  await nameTeam();
  await shows(`报名费${title}*2`);
  // Looked up on the top page, because the details page below may name the fee as well. A title
  // that didn't wrap would be wider than its box.
  const { scrollWidth, clientWidth } = page.elementLocator(topPage()).getByText(`${title}*2`).element();
  expect(scrollWidth).toBeLessThanOrEqual(clientWidth);
});

test('a match that was free when its form was opened takes no cards unless that is agreed to', async () => {
  const signUp = vi.spyOn(KtWsApi, 'matchSignup').mockClear().mockResolvedValue({});
  vi.spyOn(HttpApi, 'addTeammate').mockResolvedValue(undefined as never);
  costs(0);
  await nameTeam();
  // Raised once the form is filled; the form was opened while the match was free.
  costs(2);
  await button('提交报名').click();
  await expect.element(page.getByText('报名费：资格卡*2')).toBeVisible();
  // Cancelling agrees to nothing, so the next attempt has to ask again.
  await button('取消').click();
  await button('提交报名').click();
  await expect.element(page.getByText('报名费：资格卡*2')).toBeVisible();
  // Raised while the question about 2 cards is open. Agreeing to 2 isn't agreeing to 3, so a new
  // question follows and nothing is sent yet.
  costs(3);
  await button('继续报名').click();
  await expect.element(page.getByText('报名费：资格卡*3')).toBeVisible();
  await settled();
  expect(signUp).not.toHaveBeenCalled();
  await button('继续报名').click();
  await opened('/sign-up-success-page');
  expect(signUp).toHaveBeenCalledOnce();
});

test('whoever a teammate has signed up meanwhile is led back from the form, and told', async () => {
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 1 } } };
  // After a refusal this answer decides what it means: with 0 the server's words are shown and the
  // form stays, with 1 the user is in already and is led back.
  const hasSignedUp = vi.spyOn(HttpApi, 'getHasSignup').mockResolvedValue(0);
  const signUp = vi.spyOn(KtWsApi, 'matchSignup').mockRejectedValue(new ApiError(-1, '队员已在其他队伍中'));
  await nameTeam();
  await button('提交报名').click();
  await toasted('队员已在其他队伍中');
  hasSignedUp.mockResolvedValue(1);
  signUp.mockRejectedValue(new ApiError(-1, '请勿重复报名'));
  matches[1].scoreboard = { match_status: 2, signup_status: 2 };
  await button('提交报名').click();
  await toasted('您已报名');
  await shows('已报名待签到');
});

test('a team that is in with the partner of the first try is not taken for that of the second', async () => {
  matches = { 1: { scoreboard: { match_status: 2, signup_status: 1 } } };
  const lost = new LostAnswerError('网络异常');
  // Neither the sign-up nor the question about it is answered, so the first try may have worked
  // without the form knowing.
  const hasSignedUp = vi.spyOn(HttpApi, 'getHasSignup').mockRejectedValue(lost);
  vi.spyOn(KtWsApi, 'matchSignup').mockRejectedValue(lost);
  await nameTeam();
  await button('提交报名').click();
  await toasted('网络异常');
  vi.spyOn(HttpApi, 'getTeammateList').mockResolvedValue([{ teammate_user_id: 9, mnick: '阿杰' } as never]);
  await button('换队友').click();
  await button('选择').click();
  hasSignedUp.mockResolvedValue(1);
  const groups = [
    { uid: '7', name: '我' },
    { uid: '8', name: '小鱼' },
  ];
  // The hall has the team with 小鱼 from the first try, while the form now names 阿杰. The toast has
  // to tell the partner from the scoreboard.
  matches[1].scoreboard = { match_status: 2, signup_status: 2, team_data: { teamid: 1, groups } };
  await settled();
  await button('提交报名').click();
  await toasted('您已报名，队友：小鱼');
  await shows('已报名待签到');
});

test('a withdrawal is told once, and again only after a new sign-up', async () => {
  matches = { 1: { scoreboard: { signup_status: 8 } } };
  open(1);
  const notice = page.getByText('您已被退出比赛');
  KtEvent.fire(new MatchScoreBoardDetailsEvent(1));
  // The same withdrawal arrives twice more after the opening; one notice has to do for all of
  // them.
  KtEvent.fire(new MatchScoreBoardDetailsEvent(1));
  await expect.element(notice).toBeVisible();
  await button('确认').click();
  // Counts the entries after the confirmation: a second notice would make it more than two.
  await vi.waitFor(() => expect(stack.entries).toHaveLength(2));
  // A new sign-up lies between the two withdrawals, and that is what allows the notice to come
  // again.
  tell(1, { signup_status: 2 });
  await expect.element(page.getByText('已报名待签到')).toBeVisible();
  tell(1, { signup_status: 8 });
  await expect.element(notice).toBeVisible();
});

test('before the first round, a player of the closed room is sent there', async () => {
  // This number leads to the closed room and to "南区1号位". It is given for the player as well as for
  // the round.
  const seat = { sid_real: 25001 };
  const team_data = { teamid: 1, groups: [{ uid: '7', ...seat }], rounds: [seat] };
  matches = { 1: { match: { game_type: 3 }, scoreboard: { ...player, match_status: 3, team_data } } };
  open(1);
  await shows('已编排桌次，请到南区1号位入座');
  await expect.element(page.getByAltText('闭室')).toBeVisible();
});

test('the other room stays chosen, and its clock goes on from where it is', async () => {
  // The first two sit in the open room and the other two, among them user 7, in the closed one.
  // The page therefore starts with the closed room.
  const groups = [1, 2, 7, 8].map((uid, i) => ({
    uid: String(uid),
    name: `选手${uid}`,
    sid_real: i < 2 ? 10001 : 25001,
  }));
  const scoreboard = {
    ...{ match_status: 4, round_status: 2, signup_status: 3, round_lefttime: 100 },
    team_data: { teamid: 1, groups, rounds: [{ sid_real: 25001, open: { lvups: 4 }, close: { lvups: 1 } }] },
  };
  matches = { 1: { match: { game_type: 3 }, scoreboard } };
  open(1);
  await expect.element(page.getByText('选手7')).toBeVisible(); // the user's own room
  // Kept before the spy takes its place, since the mock would otherwise call itself.
  const now = Date.now;
  // Ten seconds on, 100 become 90, and the clock reads 00:01:30.
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 10_000);
  await expect.element(page.getByText(/00:01:(30|29)/)).toBeVisible();
  await button('闭室').click();
  await expect.element(page.getByText('选手1')).toBeVisible();
  // After the switch the open room's 4 levels stand here instead of the 1 of the closed room.
  await expect.element(page.getByText('4 : 0')).toBeVisible();
  // The clock must not start again from 1:40 because of the switch, and there must be just one.
  expect(page.getByText(/00:01:[23]\d/).elements()).toHaveLength(1);
  tell(1, { ...scoreboard, current_game: 5 }); // the referee has given back the time
  await expect.element(page.getByText(/00:01:(40|3[6-9])/)).toBeVisible();
  await expect.element(page.getByText('选手1')).toBeVisible();
  vi.mocked(Date.now).mockRestore();
});

test('a match that a page below has loaded stands there at once, and nothing covers it', async () => {
  const wait = vi.spyOn(KtLoading, 'show').mockClear();
  matches = { 1: {} };
  // Stands in for a page below that follows the match while its details are loaded.
  const stopFollowing = read(MatchDetailsProvider, 1).listen(() => {});
  await KtWsApi.getMatchDetail(1);
  // Set after the first answer is in, so whatever the page shows must come from what was loaded
  // already.
  isSlow = true;
  open(1);
  await shows('第1赛');
  // The page still asks for fresh details; it just doesn't make anybody wait for them.
  await vi.waitFor(() => expect(late.length).toBeGreaterThan(0));
  expect(wait).not.toHaveBeenCalled();
  stopFollowing();
});
