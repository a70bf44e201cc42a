/*
 * Plays whole matches through the app on one or two phones, while `control` moves the world behind
 * them: it starts and ends deals, tables, rounds and matches, cuts lines and shifts the clock.
 * Most steps change the world first and then wait for what the table or a panel shows, so their
 * order is part of what is tested. A second phone gives the view of a friend, a partner or the
 * organiser on the same match. `TableView` reads and taps the card table, and `panelNames` tells
 * which panels lie above it.
 */
import { unkind } from '../dev/backend/world/manners.ts';
import { noLimit } from '../src/common/enums.ts';
import { expect, type Phone, practice, test, tournament, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

const [me, friend, organiser] = ['13800000001', '13800000002', '13800000005'];

/**
 * Reads the page once and doesn't wait, unlike the expectations on a locator. So wait for a panel
 * or a page first, and then use the list to prove that nothing else is open: an empty list means
 * no panel at all, and a panel opened twice is listed twice.
 */
const panelNames = (phone: Phone) =>
  phone.page.locator('[data-panel]').evaluateAll((all) => all.map((one) => one.getAttribute('data-panel')));

test.describe.configure({ timeout: 240_000 }); // a match takes its time

test('a practice match: each deal is settled, and in the end everybody knows who has won', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(practice);
  await table.tap('邀请好友');
  const invitation = table.panel('share');
  await expect(invitation).toBeVisible();
  await control.startDeal(practice);
  await expect(invitation).toBeHidden(); // nobody is needed any more
  const other = await phone.another('b');
  await other.startAs(friend, control);
  const theirs = new TableView(other);
  await theirs.open(practice);

  const settlement = table.panel('pairSettlement');
  await theirs.tap('7'); // the head of 秦淮河畔
  const card = theirs.panel('playerInfo');
  await expect(card).toBeVisible();
  // The order of seats decides the score: with 2 and 4 in front, their pair gains 3 and the pair
  // of 1 and 3 gains 0. Both phones get the same result, but each sorts it its own way.
  await control.endDeal(practice, [2, 4, 1, 3]);
  await expect(settlement).toContainText('第 1 副');
  await expect(settlement).toContainText(/\+0\s*南风知意.*\+3\s*阿杰/s); // the own pair first, though it lost
  await expect(theirs.panel('pairSettlement')).toContainText(/\+3\s*阿杰.*\+0\s*南风知意/s); // the winners first
  await expect(card).toBeHidden();
  await until(() => table.shows('opponent_play')); // the next deal begins
  await expect(settlement).toBeHidden();

  // The second deal has begun by now, which is why the result counts 2 deals although one was
  // settled on screen.
  await control.endMatch(practice);
  const result = table.panel('gameResultGacha');
  await expect(result).toContainText('比赛结束，共 2 副');
  await expect(theirs.panel('gameResultGachaLook')).toContainText('比赛结束');
  await control.restartMatch(practice);
  await expect(result).toBeHidden();
  await table.tap('sid_down'); // they play once more
  await table.shows('准备');
  await control.startDeal(practice);
  await control.endMatch(practice);
  await result.getByRole('button', { name: '返回' }).tap();
  await expect(phone.at('/main')).toBeInViewport();
  // Leaving the table has to take its panels along; one left behind would lie above the main page.
  expect(await panelNames(phone)).toEqual([]);
});

test('a tournament: the first round, the tables that still play, the next seat, and the score sheet', async ({
  phone,
  control,
}) => {
  await control.setMatch(tournament, { per_round_count: noLimit }); // a round ends with a level
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  const wait = table.panel('fristGameStart');
  await expect(wait).toContainText('等待 第一轮 第 1 副开始');
  // 250 seconds are 4 minutes 10. With 05:00 left on the count-down, 50 seconds remain: late
  // enough for the seats, and still before the start.
  await control.moveClock(250_000); // a minute before the start the seats are drawn
  await expect(wait).toContainText('当前座位号: 1号桌-东位');
  await control.goOn(tournament);
  await table.shows('第 一 轮', ' 副');
  // The number that stands for no limit is a setting and mustn't reach the player as a total, as
  // in "deal 1 of so many".
  await table.hides(`/${noLimit}`);
  await control.endTable(tournament);
  // `panelNames` doesn't wait, so the first panel has to be there before the list is read.
  await phone.page.locator('[data-panel]').waitFor();
  expect(await panelNames(phone)).toEqual(['gameRoundResultOverlay']); // nothing says that the match is over, or goes on
  const result = table.panel('gameRoundResult');
  await expect(result).toContainText('等待 第一轮 结束');
  await expect(result).toContainText(/还有 5\d 桌未结束/);
  await control.endRound(tournament);
  await until(() => expect(result).toContainText('第 二 轮开赛准备'));
  await expect(result).toContainText(/请移位到 \d+号桌-.位 参加下一轮比赛/);
  await control.goOn(tournament);
  await table.shows('第 二 轮');
  await expect(result).toBeHidden();

  await control.endMatch(tournament);
  const sheet = table.panel('gameResult');
  await expect(sheet).toContainText('比赛结束');
  // The ranking opens above the score sheet, and closing it has to lead back to the sheet, not to
  // the bare table.
  await sheet.getByRole('button', { name: '查看排名' }).tap();
  const ranking = table.panel('matchRank');
  await expect(ranking).toContainText('当前比赛排名');
  await ranking.getByRole('button', { name: '关闭' }).tap();
  await expect(ranking).toBeHidden();
  await expect(sheet).toBeVisible();
});

test('whoever comes before the match has a game server waits for it, and then finds the table', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  await expect(table.panel('fristGameStart')).toContainText(/等待 第一轮 第 1 副开始.*0[45]:\d\d/);
  await control.goOn(tournament);
  await table.shows('第 一 轮', '南风知意');
});

test('a team that comes late learns what it waits for, and then where to sit', async ({ phone, control }) => {
  const [late, partner] = ['13800000007', '13800000008'];
  // Five teams fill two tables of two teams each and leave one team over. That is where the 2 in
  // the text on the board comes from, and why the late team has to wait.
  await control.setMatch(tournament, { entry_count: 5, per_round_ready_time: [{ round: 1, seconds: 600 }] });
  await control.goOn(tournament);
  await control.moveTeam(tournament, late, 'comes late'); // with the partner
  // The two of the late team look at different places: one stays on the page of the tournament,
  // the other opens the table and watches. Both have to learn the seat for the second round.
  await phone.startAs(late, control);
  await phone.open('/live-tournament-details-page', { matchId: tournament });
  const board = phone.at('/live-tournament-details-page');
  await expect(board).toContainText('等待剩余2桌完成比赛后');
  const other = await phone.another('b');
  await other.startAs(partner, control);
  const table = new TableView(other);
  await table.open(tournament);
  await table.shows('旁观中');

  await control.endTable(tournament);
  await expect(table.panel('gameResultGachaLook')).toContainText('等待 第一轮 结束');
  await control.endRound(tournament);
  const wait = table.panel('fristGameStart');
  await until(() => expect(wait).toContainText(/等待 第二轮 第 1 副开始.*当前座位号: \d号桌-.位/));
  await expect(board).toContainText(/请到\d号桌-.位入座/);
  await control.goOn(tournament);
  await table.shows('第 二 轮', '队友');
});

test('whatever happens to the line or the app, what belongs to the moment comes back, once', async ({
  phone,
  control,
}) => {
  // A new start forgets what was told, and without a server there is no line.
  await control.setManners(unkind({ but: ['tellsResultsOnce', 'namesServerLate'] }));
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  const breaks = [
    control.cutLines,
    async () => {
      await phone.tell('resumed', false);
      await phone.tell('resumed', true);
    },
    async () => {
      await phone.page.reload();
      await table.open(tournament);
    },
  ];
  // Shows that a panel has come, then goes through the three breaks one after the other, and after
  // each looks for the same text again. The list of names has to hold exactly one entry, such as
  // `fristGameStartOverlay`, so a panel that comes back twice fails as surely as one that is lost.
  const survives = async (name: string, text: string) => {
    await expect(table.panel(name)).toContainText(text);
    for (const happen of breaks) {
      await table.outlives(happen);
      await expect(table.panel(name)).toContainText(text);
      expect(await panelNames(phone)).toEqual([`${name}Overlay`]);
    }
  };
  // The three moments follow the course of a match: before the start, after a deal, after the
  // table's last deal. Each call of `control` has to come after the breaks of the moment before,
  // as it replaces the panel they are tried on.
  await survives('fristGameStart', '等待 第一轮');
  await control.goOn(tournament);
  await control.endDeal(tournament, [1, 3, 2, 4]);
  await survives('pairSettlement', '下一副牌即将开始');
  await control.endTable(tournament);
  await survives('gameRoundResult', '等待 第一轮 结束');
});

test('the organiser pauses a match from another phone: all clocks stand, and go on together', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(practice);
  await control.goToMoment(practice, 'follow');
  const other = await phone.another('b');
  await other.startAs(organiser, control);
  const theirs = new TableView(other);
  await theirs.open(practice);

  // Both pages share one browser, and a page in the background may get no frames. So the
  // organiser's comes to the front for the taps, and the player's returns before anything is read
  // from it.
  const choose = async (what: string) => {
    await other.page.bringToFront();
    await theirs.tap('menu');
    await theirs.tap(what);
    await phone.page.bringToFront();
  };
  /** What is left of the own turn. */
  const seconds = async () => {
    const words = (await table.all()).map(({ what }) => what);
    return Number(words[words.findIndex((word) => /^Countdown_\d/.test(word)) + 1]);
  };
  const pause = table.panel('pasue');
  await choose('暂停比赛');
  // After the reload the phone has nothing but what the table tells it, so the pause and the time
  // left must both come from there.
  await phone.page.reload();
  await table.open(practice);
  await expect(pause).toContainText('比赛暂停中');
  const before = await seconds();
  expect(before).toBeGreaterThan(0);
  await phone.page.waitForTimeout(3000);
  // Three seconds of real time pass between the two readings; a clock that ran on in secret would
  // differ.
  expect(await seconds()).toBe(before);

  await choose('恢复比赛');
  await expect(pause).toContainText('继续比赛');
  await control.pauseMatch(practice, true); // once more, in the middle of the count-down
  await expect(pause).toContainText('比赛暂停中');
  await choose('恢复比赛');
  // A table without the field counts as one that isn't paused.
  const isPaused = async () => Boolean((await control.lookAtTable(practice))!.paused);
  await until(() => expect.poll(isPaused).toBe(false)); // a busy phone is late, and a busy world, too
  await expect(pause).toBeHidden();
  await control.tellTable(practice, 'onMatchLivePauseNotifyMsg', { pauseState: 2, leftTime: 0 }); // came late
  // The late message mustn't stop the clock again: less time than during the pause proves that the
  // turn runs, and playing a card below proves that it can be used.
  await expect.poll(seconds).toBeLessThan(before);
  await table.tap('提示');
  await table.tap('出牌');
  await table.hides('出牌');
});

test('how many tables still play is true from the first look at a result, and stays so', async ({ phone, control }) => {
  // With a single round the end of the table is the end of the match for its players, so the score
  // sheet opens instead of the result of a round.
  await control.setMatch(tournament, { entry_count: 12, total_round: 1 });
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  await control.endTable(tournament);
  await phone.page.waitForTimeout(1000); // the result is on the phone, and is shown after a last look at the table
  const sheet = table.panel('gameResult');
  // Two different numbers in a row: the second shows that the open sheet follows the news and
  // doesn't keep the first.
  for (const unfinishedTableNum of [3, 2]) {
    await control.tellTable(tournament, 'onMatchLiveTableNotifyMsg', { unfinishedTableNum, matchState: 10 });
    await expect(sheet).toContainText(`还有 ${unfinishedTableNum} 桌未结束`);
  }
});

test('the board and the ranking, read to the last page in the own turn, leave the turn as it was', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  await control.goOn(tournament);
  await control.goToMoment(tournament, 'follow');
  await table.swipe('d6', 'c6');

  await table.tap('btn_ranking');
  const board = table.panel('boardInfo');
  const rows = board.getByRole('listitem');
  await expect(rows).toHaveCount(50);
  // The ranking comes in pages of 50: 103 teams give 50, 100 and then 103 rows, the last page
  // holding 3. The 206 people further down are the same 103 teams of two.
  for (const count of [100, 103]) {
    await rows.last().scrollIntoViewIfNeeded();
    await expect(rows).toHaveCount(count);
  }
  await board.getByRole('button', { name: '赛事信息' }).tap();
  await expect(board).toContainText('206 人 / 103 队');
  const clock = () => board.getByText(/^\d\d:\d\d:\d\d$/).textContent();
  const before = (await clock())!;
  await expect.poll(clock).not.toBe(before);
  await board.getByRole('button', { name: '赛事排名' }).tap();
  await board.getByRole('button', { name: '赛事信息' }).tap();
  // Both times have two digits in each place, so comparing them as text is right: "00:09:59" comes
  // before "00:10:00". Smaller means later, as the clock counts down.
  expect((await clock())! < before).toBe(true); // it has run on behind the ranking
  await board.getByRole('button', { name: '关闭' }).tap();

  // The ranking is asked for while the server gives no answer. The cards swiped at the start have
  // to stay selected through that, too.
  await control.setGameServer({ silent: true });
  await table.tap('btn_ranking');
  await phone.page.waitForTimeout(1500); // else a busy phone asks only after the silence
  await control.setGameServer({ silent: false });
  expect(await table.hand({ selected: true })).toBe('d6 c6');
  // A slow phone may have given up the silent line, and says so until it has another one.
  const isPlayed = async () => {
    await table.tap('出牌');
    await expect.poll(() => table.hand({ selected: true }), { timeout: 5000 }).toBe('');
  };
  await expect(isPlayed).toPass();
  await table.hides('出牌');
});

test('nobody to play with: opponents who give up, a bye, and the own team taken out of the match', async ({
  phone,
  control,
}) => {
  await control.setManners(unkind({ but: ['hidesOpponents'] })); // a bye is read before its round
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  await control.goOn(tournament);
  await control.moveTeam(tournament, '13800000003', 'gives up');
  const result = table.panel('gameRoundResult');
  await expect(result).toContainText('对手已弃权，等待 第一轮 结束');
  // The team is set to rest before the round ends, so that the news about the second round already
  // carries the bye.
  await control.moveTeam(tournament, me, 'rests');
  await control.endRound(tournament);
  await until(() => expect(result).toContainText('第 二 轮开赛准备'));
  await expect(result).toContainText('下一轮轮空,请等待');
  await control.goOn(tournament);
  await expect(table.panel('byeTips')).toContainText('本轮轮空,请等待');
  const pause = table.panel('pasue');
  await control.pauseMatch(tournament, true);
  await expect(pause).toBeVisible();
  await control.pauseMatch(tournament, false);
  await control.cutLines(); // the phone learns how long the pause lasts from the table that it finds
  await until(() => expect(pause).toBeHidden());
  await control.moveTeam(tournament, me, 'is withdrawn');
  // The player has to confirm the message before the app leaves the table for the main page.
  await table.panel('outTipsView').getByRole('button', { name: '确定' }).tap();
  await expect(phone.at('/main')).toBeInViewport();
});
