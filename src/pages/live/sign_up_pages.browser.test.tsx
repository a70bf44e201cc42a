/*
 * Checks the list of tournaments and the dialog that adds a teammate, with spies in place of the
 * requests. The tests open the page or dialog on the shared stack, then change the answers, the
 * clock or the search field and look at what is shown. Those that depend on a refresh fake the
 * interval timers and move them on by a minute. They must bring back the real timers at the end,
 * since faked ones would otherwise reach into the next test.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { RealAuth } from '../../common/enums.ts';
import { KtEvent, MatchListEvent } from '../../common/events.ts';
import { KtTimeUtil } from '../../common/time.ts';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { SearchTeammateData, TeammateListItemData } from '../../models/users.ts';
import { stack } from '../../navigation/stack.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
// biome-ignore lint/style/noRestrictedImports: looks whether it is shown
import { KtLoading } from '../../ui/feedback/KtLoading.tsx';
import { button, openApp, toasted } from '../../ui/open_app.tsx';
import { KtAddTeammateDialog } from './KtAddTeammateDialog.tsx';
import LiveTournamentPage from './LiveTournamentPage.tsx';

openApp();

test('tournaments stand under their days, the nearest first', async () => {
  // Start times are in seconds, while `Date` counts milliseconds. Noon keeps each start well
  // inside its day.
  const noon = new Date().setHours(12, 0, 0, 0) / 1000;
  const inDays = (days: number) => noon + days * 86_400;
  const date = (days: number) => KtTimeUtil.timeFormat(inDays(days), 'MM-dd');
  // The starts are shuffled, so that the order on the page can't come from the answer. C begins a
  // minute after B on the same day, and A has no time, which puts it last.
  const starts = { C: inDays(0) + 60, F: inDays(5), A: null, D: inDays(1), B: inDays(0), E: inDays(2) };
  vi.spyOn(HttpApi, 'getOfflineQualificationCardCount').mockResolvedValue(3);
  const list = vi
    .spyOn(KtWsApi, 'getOfficialMatchesList')
    .mockResolvedValue(
      Object.entries(starts).map(([title, start_time]) => decode(MatchLiveListItemData, { title, start_time })),
    );
  stack.push({ kind: 'dialog', content: <LiveTournamentPage /> });
  await expect.element(page.getByText('后日赛事')).toBeInTheDocument();
  // Picks out the headings and the single letters of the titles in the order of the page. The
  // lookaheads tie a letter to the "未知" after it, and "定时开赛" to the A below it, so the same words
  // elsewhere aren't counted.
  const words = document.body.textContent.match(/\d\d-\d\d日赛事|.日赛事（ [\d-]+ ）|定时开赛(?=A)|[A-F](?=未知)/g);
  expect(words).toEqual([
    `今日赛事（ ${date(0)} ）`,
    'B',
    'C',
    `明日赛事（ ${date(1)} ）`,
    'D',
    `后日赛事（ ${date(2)} ）`,
    'E',
    `${date(5)}日赛事`,
    'F',
    '定时开赛', // at an hour that isn't known yet
    'A',
  ]);

  // Each break of the line ends with it, and nothing covers what is there.
  const wait = vi.spyOn(KtLoading, 'show');
  // The page may have asked more than once by now, so the refresh is counted from here: the event
  // must bring exactly one more request.
  const { length } = list.mock.calls;
  KtEvent.fire(new MatchListEvent());
  await vi.waitFor(() => expect(list).toHaveBeenCalledTimes(length + 1));
  expect(wait).not.toHaveBeenCalled();
});

test('tournaments fill up in front of whoever looks at them', async () => {
  // Timeouts and promises stay real, because the waiting for elements depends on them.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  let entry_count = 7;
  const list = async () => [decode(MatchLiveListItemData, { entry_count })];
  vi.spyOn(KtWsApi, 'getOfficialMatchesList').mockImplementation(list);
  vi.spyOn(HttpApi, 'getOfflineQualificationCardCount').mockResolvedValue(3);
  stack.push({ kind: 'dialog', content: <LiveTournamentPage /> });
  await expect.element(page.getByText('7队')).toBeVisible();
  // The mocked list reads this variable at every call, so the next refresh delivers 8 without a
  // new mock.
  entry_count = 8;
  vi.advanceTimersByTime(60_000);
  await expect.element(page.getByText('8队')).toBeVisible();
  vi.useRealTimers();
});

test('at midnight the days get other names', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // Hour 36 of today rolls over to noon tomorrow, which is why the heading first says "明日赛事".
  const start_time = new Date().setHours(36, 0, 0, 0) / 1000;
  vi.spyOn(KtWsApi, 'getOfficialMatchesList').mockResolvedValue([decode(MatchLiveListItemData, { start_time })]);
  vi.spyOn(HttpApi, 'getOfflineQualificationCardCount').mockResolvedValue(3);
  stack.push({ kind: 'dialog', content: <LiveTournamentPage /> });
  await expect.element(page.getByText('明日赛事')).toBeInTheDocument();
  // Waits for the number of cards as well, so that both answers are in before the clock jumps.
  await expect.element(page.getByText('x3')).toBeInTheDocument();
  // Hour 24 is the first moment of the next day. Setting the clock fires no timer, so the minute
  // after it is what lets the page notice.
  vi.setSystemTime(new Date().setHours(24, 0, 0, 0));
  vi.advanceTimersByTime(60_000);
  await expect.element(page.getByText('今日赛事')).toBeInTheDocument();
  vi.useRealTimers();
});

test('frequent teammates without a real name are known by their nicknames', async () => {
  // A real name wins over the nickname. An empty one and a missing one must both fall back to it.
  const people = [{ mname: '周正', mnick: '雨花台高手' }, { mname: '', mnick: '小鱼' }, { mnick: '阿杰' }];
  vi.spyOn(HttpApi, 'getTeammateList').mockResolvedValue(people.map((one) => decode(TeammateListItemData, one)));
  const match = Object.assign(new MatchDetailsProvider(1), { realAuthSwitch: 2, showRealNameSwitch: 2 });
  KtAddTeammateDialog.show({ match, onSelected: vi.fn() });
  await expect.element(page.getByRole('dialog')).toHaveTextContent(/周正0--未实名小鱼0--未实名阿杰0--未实名/);
});

test('only whoever the field means now can be added', async () => {
  vi.spyOn(HttpApi, 'getTeammateList').mockResolvedValue([]);
  // Keeps the way to answer each search under its keyword, so that the test decides when and in
  // which order the answers arrive.
  const answers: Record<string, (name: string) => void> = {};
  const search = vi.spyOn(HttpApi, 'searchTeammate').mockImplementation(
    (keyword) =>
      new Promise((resolve) => {
        answers[keyword] = (mnick) => resolve([decode(SearchTeammateData, { id: 7, mnick })]);
      }),
  );
  const onSelected = vi.fn();
  KtAddTeammateDialog.show({ match: new MatchDetailsProvider(1), onSelected });
  const field = page.getByRole('textbox');
  // Three entries in quick succession lead to a single search for the last one, as the calls at
  // the end show: neither 1 nor 10 was asked for.
  for (const text of ['1', '10', '100']) await field.fill(text);
  await vi.waitFor(() => expect(search).toHaveBeenCalled());
  await field.fill('1001');
  // This answer comes when the field already says 1001. It is out of date and must not offer 小鱼,
  // who could otherwise be added by mistake.
  answers[100]('小鱼');
  await vi.waitFor(() => expect(search).toHaveBeenCalledTimes(2));
  await expect.element(page.getByText('小鱼')).not.toBeInTheDocument();
  answers[1001]('阿杰');
  await expect.element(page.getByText('阿杰')).toBeVisible();
  await button('添加').click();
  await vi.waitFor(() => expect(onSelected).toHaveBeenCalledWith(expect.objectContaining({ uid: 7, name: '阿杰' })));
  expect(search.mock.calls).toEqual([['100'], ['1001']]);
});

test('a teammate who has just proved the name can be added without being looked for again', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const list = vi.spyOn(HttpApi, 'getTeammateList');
  const search = vi.spyOn(HttpApi, 'searchTeammate');
  // Changes the list and the search together, as both show whether somebody's name is proved. The
  // two people have different ids, 8 in the list and 7 in the search.
  const answer = (real_auth: number) => {
    list.mockResolvedValue([decode(TeammateListItemData, { teammate_user_id: 8, mnick: '阿杰', real_auth })]);
    search.mockResolvedValue([decode(SearchTeammateData, { id: 7, mnick: '小鱼', real_auth })]);
  };
  answer(0);
  const match = Object.assign(new MatchDetailsProvider(1), { realAuthSwitch: 2 });
  const onSelected = vi.fn();
  KtAddTeammateDialog.show({ match, onSelected });
  await page.getByRole('textbox').fill('1001');
  await button('添加').click();
  await toasted('该比赛需实名参赛，该用户未实名');
  answer(RealAuth.proved);
  vi.advanceTimersByTime(60_000);
  // This button belongs to the list and shows that the refresh has arrived. Clicking earlier could
  // still meet the old state.
  await expect.element(button('选择')).toBeVisible();
  await button('添加').click();
  // The id 7 proves that the person found by the search was added, though the field wasn't filled
  // in again.
  await vi.waitFor(() => expect(onSelected).toHaveBeenCalledWith(expect.objectContaining({ uid: 7 })));
  vi.useRealTimers();
});
