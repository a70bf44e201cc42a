/*
 * Drives the real ranking, career, honour wall and match ranking pages in a browser, with only the
 * socket replaced. Each test fills `hall` with one function per command, opens a page through the
 * router and waits until the text on top matches. The spy looks into `hall` at every call, so a
 * test that assigns a new `hall` halfway changes what the next request gets. The order therefore
 * counts: `hall` has to be set before the page opens or the app is resumed.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { KtWsManager } from '../../api/ws_manager.ts';
import type { RankData } from '../../models/rankings.ts';
import type { UserHonorRankData, UserMatchRecordData } from '../../models/users.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import { ApiError } from '../../net/api_error.ts';
import { button, logIn, openApp, settled, toast, topPage } from '../../ui/open_app.tsx';
import AllRankListPage from './AllRankListPage.tsx';
import HonorWallPage from './HonorWallPage.tsx';
import MatchRankPage from './MatchRankPage.tsx';
import PersonRankDetailPage from './PersonRankDetailPage.tsx';

/**
 * Only these four routes are registered, which is enough for the ways followed here: ranking to
 * poster, career to honour wall, career to match ranking.
 */
const phone = openApp({
  pages: {
    '/all-rank-list-page': AllRankListPage,
    '/person-rank-detail-page': PersonRankDetailPage,
    '/honor-wall-page': HonorWallPage,
    '/match_rank_page': MatchRankPage,
  },
});

/** What the hall answers to each command, at once or when the test lets it. */
let hall: Record<string, (params: never) => unknown>;
const send = vi
  .spyOn(KtWsManager, 'send')
  .mockImplementation(async (cmd, params) => hall[cmd](params as never) as never);

// Clears the recorded calls but keeps the implementation, so the answers still come from `hall`
// while call checks start from nothing.
beforeEach(() => {
  send.mockClear();
});

/** What the page on top says. Blanks only keep the words apart here. */
const words = () => topPage().textContent.replace(/\s/g, '');
/**
 * Both sides lose their blanks before they are compared, so expected texts can be spaced for
 * reading. It asks again until the text is there, which makes it the way to wait for an answer to
 * be drawn.
 */
const shows = (text: string) => vi.waitFor(() => expect(words()).toContain(text.replace(/\s/g, '')));

/**
 * Scores fall by one from 900 while ranks rise from 1, so player 4 has rank 4 and 900 - 3 = 897
 * points.
 */
const players = (count: number, name = '牌友'): Partial<RankData>[] =>
  Array.from({ length: count }, (_, i) => ({ uid: i + 1, name: `${name}${i + 1}`, score: 900 - i, rank: i + 1 }));
/**
 * Rank 0 stands for no place, which the pages show as 未上榜.
 */
const own = { uid: 7, name: '小鱼', rank: 0 };

type Asked = { filter_type: number; pageno: number; pagesize: number };
const ranking = (all: unknown[]) => ({
  // Pages count from 0: with a size of 20, page 1 is the slice from 20 up to but not including 40.
  // Past the end the slice is empty, which is how the list runs out.
  get_rankings: ({ pageno, pagesize }: Asked) => ({
    my_rank: own,
    rankings: all.slice(pageno * pagesize, (pageno + 1) * pagesize),
  }),
});

/**
 * The podium puts the second on the left, the first in the middle and the third on the right, so
 * the text order is 2, 1, 3.
 */
const onPodium = '牌友2 899 牌友1 900 牌友3 898';
const titles = '名次 用户名 积分';
// The podium needs three players: two are listed as plain rows from rank 1. With exactly three
// nothing is left for the rows, and the column titles go too; the fourth player brings them back.
test.each([
  [0, ''],
  [2, `${titles} 1 牌友1 900 2 牌友2 899`],
  [3, onPodium],
  [4, `${onPodium} ${titles} 4 牌友4 897`],
])('the ranking of %i players', async (count, text) => {
  hall = ranking(players(count));
  void KtRouter.goAllRankListPage();
  await shows(`总积分 ${text} 未上榜 小鱼 0`);
});

/**
 * Builds the expected rows from the same `players`, both ends included: `rowsFrom(4, 9)` makes
 * nine players and drops three, giving ranks 4 to 9.
 */
const rowsFrom = (first: number, last: number) =>
  players(last)
    .slice(first - 1)
    .map(({ name, score, rank }) => `${rank} ${name} ${score}`)
    .join(' ');
// Unlike the page, the poster keeps the column titles when three players leave no rows. Of 50
// players it shows no more than nine, the podium and ranks 4 to 9.
test.each([
  [2, `${titles} ${rowsFrom(1, 2)}`],
  [3, `${onPodium} ${titles}`],
  [50, `${onPodium} ${titles} ${rowsFrom(4, 9)}`],
])('the poster of %i players: a tap on one of them closes it and opens nothing', async (count, text) => {
  hall = ranking(players(count));
  void KtRouter.goAllRankListPage();
  await shows('小鱼');
  await button('分享').click();
  const poster = page.getByRole('dialog');
  const said = () => poster.element().textContent?.replace(/\s/g, '');
  // The pattern is anchored at the start and runs on into the user's own line, so an extra row or
  // a tenth player would make it fail, where a plain search for the text would not.
  await vi.waitFor(() => expect(said()).toMatch(new RegExp(`^${text.replace(/\s/g, '')}未上榜小鱼0扫描二维码`)));
  // They can't be touched themselves: what lies under the finger there is the poster.
  const underFinger = () => {
    // Hit testing two pixels inside the name tells which element would really get the touch, which
    // a click sent straight to the name would not show.
    const { x, y } = poster.getByText('小鱼').element().getBoundingClientRect();
    return document.elementFromPoint(x + 2, y + 2)?.closest<HTMLElement>('[role=dialog]');
  };
  await vi.waitFor(() => {
    // Clicks only while the poster is still the third entry. Without that condition, a repeated
    // click could land on the page beneath and open a player.
    if (stack.entries.length === 3) underFinger()!.click(); // again until the poster has stood for a moment
    expect(stack.drawn).toHaveLength(2);
  });
});

test('with another filter, podium, rows and own place are those of the new choice, whatever still arrives', async () => {
  // Collects the resolvers of held requests, so the test decides when an answer for filter 1
  // arrives.
  const late: (() => void)[] = [];
  const lists = { 1: players(45), 2: players(45, '新秀') } as Record<number, unknown[]>;
  // The own score repeats the filter number, so 小鱼 2 can only come from an answer for filter 2.
  const answer = ({ filter_type, pageno }: Asked) => ({
    my_rank: { ...own, score: filter_type },
    rankings: lists[filter_type].slice(pageno * 20, (pageno + 1) * 20),
  });
  hall = {
    get_rankings: async (asked: Asked) => {
      // Only filter 1 is held back; filter 2 answers at once and so overtakes the first request.
      if (asked.filter_type === 1) await new Promise<void>((resolve) => late.push(resolve));
      return answer(asked);
    },
  };
  void KtRouter.goAllRankListPage();
  await vi.waitFor(() => expect(late).toHaveLength(1));
  // The button carries the name of the current choice, so the caller has to say what is chosen now
  // as well as what comes next.
  const choose = async (now: string, next: string) => {
    await button(now).click();
    await button(next).click();
    await settled(); // the menu has gone
  };
  await choose('总积分', '年度积分');
  await shows('新秀2 899 新秀1 900 新秀3 898');
  // Lets the answer for the first filter arrive after the second list is already drawn.
  late[0]();
  // Gives the late answer time to do harm. Checked at once, the absence of 牌友 would prove nothing.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('小鱼 2');
  expect(words()).not.toContain('牌友');

  // What can't be had leaves nothing of the choice before.
  hall = { get_rankings: () => Promise.reject(new ApiError(-1, '排行榜维护中')) };
  // Goes back to filter 1, but the new `hall` refuses at once, so the held promises play no part
  // here.
  await choose('年度积分', '总积分');
  await vi.waitFor(() => expect(toast).toHaveBeenCalledExactlyOnceWith('排行榜维护中'));
  await vi.waitFor(() => expect(words()).not.toMatch(/新秀|小鱼/));
});

/**
 * Both steps are needed: the app has to leave the resumed state before it can return to it.
 */
const comeBack = () => {
  phone.setResumed(false);
  phone.setResumed(true);
};

test('whoever comes back to the ranking sees what others have won since, or what was there if that can’t be had', async () => {
  hall = ranking(players(4));
  void KtRouter.goAllRankListPage();
  await shows(`${onPodium} ${titles} 4 牌友4 897`);
  hall = ranking(players(4, '新秀'));
  comeBack();
  await shows('新秀2 899 新秀1 900 新秀3 898');
  await shows('4 新秀4 897');
  // Forgets the earlier requests, so that the wait below can only be met by the one that this
  // return causes.
  send.mockClear();
  hall = { get_rankings: () => Promise.reject(new ApiError(-1, '排行榜维护中')) };
  comeBack();
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve, 100));
  await shows('新秀2 899 新秀1 900 新秀3 898');
  await shows('小鱼');
});

const card: Partial<UserHonorRankData> = { uid: 5, nick: '雨花台高手', name: '周正', real_auth: 4, rank: 12 };
// The real name needs all three: the wish for it, `real_auth` 4 and a name that isn't empty.
// Otherwise the nickname stands in. Rank 0 reads 未上榜, and missing points and win rate read 0 and
// 0.00%.
test.each([
  [card, true, '周正', 'NO. 12'],
  [card, false, '雨花台高手', 'NO. 12'],
  [{ ...card, real_auth: 2 }, true, '雨花台高手', 'NO. 12'],
  [{ ...card, name: '', rank: 0, reward: 3, champion: 0 }, true, '雨花台高手', '未上榜 3 次奖圈 0 积分 0.00% 总胜率'],
])('the card of %o, with the real name first: %s', async (card, priorityShowRealName, name, figures) => {
  hall = { user_honor_rank: () => card, user_match_record: () => ({ records: [] }) };
  void KtRouter.goPersonRankDetailPage(5, { priorityShowRealName });
  await shows(`${name} 5 积分榜排名 ${figures}`);
});

test('a career goes on while its page is out of sight', async () => {
  // The parameter `titles` hides the constant with the column titles. Match ids follow the
  // position, so 周赛 keeps id 1 when 月赛 joins it as 2.
  const play = (points: number, titles: string[]) => {
    hall = {
      user_honor_rank: () => ({ ...card, points }),
      user_match_record: () => ({ records: titles.map((title, i) => ({ matchid: i + 1, title })) }),
    };
  };
  play(80, ['周赛']);
  void KtRouter.goPersonRankDetailPage(5);
  await shows('80 积分');
  await shows('周赛');
  play(95, ['周赛', '月赛']);
  comeBack();
  await shows('95 积分');
  await shows('月赛');
});

// Rates that are empty or missing both read 0.00%, and rank 0 leaves no NO. on the poster.
test.each([
  [{ rank: 12, points: 80, win_rate: '61.20%' }, 'NO. 12 80 积分 61.20% 总胜率 0.00% 头游率'],
  [{ rank: 0, first_rate: '' }, '-- 积分 0.00% 总胜率 0.00% 头游率'],
])('players share their own career, and nobody else’s: %o', async (values, figures) => {
  hall = { user_honor_rank: () => ({ ...card, ...values }), user_match_record: () => ({ records: [] }) };
  const share = button('分享');
  void KtRouter.goPersonRankDetailPage(5, { priorityShowRealName: true });
  await shows('周正');
  // Checked only once the card is drawn; before that the button would be missing for everybody.
  // Logging in as player 5 then makes it appear on the page that is already open.
  expect(share.elements()).toHaveLength(0);
  logIn({ user_id: 5 });
  await share.click();
  const said = page.getByRole('dialog').element().textContent?.replace(/\s/g, '');
  expect(said).toContain(`5 周正 生涯数据 积分排名: ${figures}`.replace(/\s/g, ''));
});

test('the wall shows what was obtained first, under the nickname', async () => {
  // Odd ids get status 0 and even ones status 1, so the two kinds come mixed and the order on the
  // wall can't be just the order of the answer.
  const honor_list = [1, 2, 6, 3].map((honor_id) => ({
    honor_id,
    status: honor_id % 2 ? 0 : 1,
    desc: '进入奖圈3/10次',
  }));
  hall = { user_honor_rank: () => ({ ...card, honor_list }), user_match_record: () => ({ records: [] }) };
  void KtRouter.goPersonRankDetailPage(5, { priorityShowRealName: true });
  await page.getByText('Ta的荣誉墙').click();
  const each = (...names: string[]) => names.map((name) => `${name} 进入奖圈3/10次`).join(' ');
  await shows(`雨花台高手 的荣誉墙 ${each('元老级玩家', '官方赛冠军', '头游之王', '掼蛋之王')}`);
});

/**
 * Months count from 0, so 4 is May. The date is local and turned from milliseconds into seconds,
 * which gives 2026-05-01 in whatever time zone the test runs.
 */
const starttime = new Date(2026, 4, 1).getTime() / 1000;
const match: Partial<UserMatchRecordData> = { matchid: 9, title: '金陵杯', entry_count: 96, starttime };
const team = { rank: 4, teamid: 31, points: 80, groups: [{ uid: 1, name: '老陈' }] };
// Game type 7 is played alone and drops the team column. Without a game type the format reads 未知
// and the column stays; without a level the match counts as 官方赛.
test.each([
  [{ ...match, game_type: 8, match_level: 2 }, '赛区赛 非复式双人组队赛', '名次 队伍号 姓名 积分 4 31队 老陈 80'],
  [{ ...match, game_type: 7, match_level: 1 }, '官方赛 单人积分赛', '名次 姓名 积分 4 老陈 80'],
  [match, '官方赛 未知', '名次 队伍号 姓名 积分 4 31队 老陈 80'],
])('a match of the career opens its ranking: %o', async (match, kind, ranks) => {
  // Ranks are given for match 9 alone, so seeing them proves that the tapped match's id was handed
  // on.
  hall = {
    user_honor_rank: () => card,
    user_match_record: () => ({ records: [match] }),
    match_user_rank: ({ matchid }: { matchid: number }) => ({ ranks: matchid === 9 ? [team] : [] }),
  };
  void KtRouter.goPersonRankDetailPage(5);
  await button(/金陵杯/).click();
  await shows(`金陵杯 ${kind} 2026-05-01 96队 ${ranks}`);
});
