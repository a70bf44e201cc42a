/*
 * Moves matches through their stages from the server's side and checks what the details page on
 * one or two phones makes of it. A test signs in with `startAs`, opens a page by its match number,
 * then takes turns: a command to `control`, then an expectation about the text on the screen.
 * Expectations wait, so they also keep the steps in order; a command given too early would skip
 * the stage before it. The later tests leave pages lying on one another and check that a lower one
 * comes back with its own match.
 */
import { atRest, carnival, duplicate, expect, openPairs, type Phone, test, tournament } from './fixtures.ts';
import { TableView } from './table_view.ts';

// Stands outside the tests, so it holds for each of them in this file.
test.use({ isUnkind: true });

const [me, guest] = ['13800000001', '13800000007'];

/**
 * Found by path alone, which is the same for every match. Which match is shown has to be told from
 * its text, such as 紫金山杯 or 玄武湖.
 */
const details = (phone: Phone) => phone.at('/live-tournament-details-page');
const openMatch = (phone: Phone, id: number) => phone.open('/live-tournament-details-page', { matchId: id });

test('a match goes its way, and players and visitors see it without touching their phones', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  await openMatch(phone, duplicate);
  const other = await phone.another('b');
  await other.startAs(guest, control);
  await openMatch(other, duplicate);

  // Waits for the player's page first and the visitor's after it, each with eight seconds of its
  // own, so a step that fails can take up to sixteen.
  const follow = async (player: string | RegExp, visitor: string) => {
    await expect(details(phone)).toContainText(player, { timeout: 8000 });
    await expect(details(other)).toContainText(visitor, { timeout: 8000 });
  };
  await follow('开赛准备', '开赛倒计时');
  await control.goOn(duplicate);
  // One pattern for team, score and round, so they have to stand in this order. Separate checks
  // would pass in any order.
  await follow(/1队.*VS0 : 0.*第 1 轮 第 1 副牌进行中/, '比赛进行中');
  await control.pauseMatch(duplicate, true);
  await follow('第 1 副牌暂停', '比赛暂停');
  await control.pauseMatch(duplicate, false);
  await control.moveClock(5000); // the players take up their cards
  await follow('第 1 副牌进行中', '比赛进行中');
  // 600 seconds are ten minutes. As soon as one second has gone the countdown reads 00 : 09 : 59,
  // and the text below stops before the seconds because they run on.
  await control.addRest(duplicate, 600);
  await control.endRound(duplicate);
  await follow('轮间休息00 : 09 :', '轮间休息');
  await control.goOn(duplicate);
  await follow('第 2 轮', '比赛进行中');
  // Only the player's own page may change here: the match goes on, and the visitor has to keep
  // seeing that.
  await control.moveTeam(duplicate, me, 'is eliminated');
  await follow('已淘汰', '比赛进行中');
  await control.endMatch(duplicate);
  await follow('比赛结束', '比赛结束');
});

test('the match below another keeps to itself, also when the app was away', async ({ phone, control }) => {
  await phone.startAs(me, control);
  await openMatch(phone, openPairs);
  await expect(phone.button('报名')).toBeVisible();
  // Opened without going back, so the first match still lies below this one.
  await openMatch(phone, tournament);
  await expect(details(phone)).toContainText('紫金山杯');
  await phone.tell('resumed', false);
  await phone.tell('resumed', true);
  // The right text is there already and an expectation would pass at once. The wait gives a late
  // answer for the lower match time to overwrite it, if it could.
  await phone.page.waitForTimeout(6000); // every page has asked again by then
  await expect(details(phone)).toContainText('紫金山杯');
  await expect(phone.button('进入游戏')).toBeVisible();
  await phone.tell('back');
  await expect(details(phone)).toContainText('玄武湖');
  await expect(phone.button('报名')).toBeVisible();
});

test('a referee looks at two other matches above the tables, on a slow line, and finds each as it was', async ({
  phone,
  control,
}) => {
  await phone.startAs('13800000008', control);
  await control.setMatch(carnival, { entry_count: 8, isBusy: false });
  await control.goOn(carnival);
  await openMatch(phone, carnival);
  await phone.tap('进入裁判管理');
  await phone.tap(/^比赛管理/);
  const tables = phone.at('/judge-match-management-page');
  await expect(tables).toContainText('1号桌');
  // Set only after the tables have come, so they load at full speed. From here on a page's details
  // take at least a second and a half, which lets the next step leave it before they arrive.
  for (const question of ['getMatchDetail', 'getMatchScoreboard'] as const)
    await control.setFault(`hall ${question}`, { delay: 1500 });
  await openMatch(phone, duplicate);
  await phone.tell('back'); // before its details have come
  await openMatch(phone, openPairs);
  await expect(details(phone)).toContainText('玄武湖');
  await openMatch(phone, tournament);
  await expect(details(phone)).toContainText('紫金山杯');
  await phone.tell('resumed', false);
  await phone.tell('resumed', true);
  await phone.tell('back');
  await expect(details(phone)).toContainText('玄武湖');
  await phone.tell('back');
  // Asks for a place on the screen, since a page covered by others could have the right text as
  // well.
  await expect(tables).toBeInViewport();
  await tables.getByRole('button', { name: '暂停比赛' }).first().tap();
  await phone.tap('确认');
  await expect(tables).toContainText('暂停中');
  // One tap and one confirmation have to make exactly one request, also after all the pages that
  // were opened above the tables.
  expect((await control.look()).journal.filter(({ what }) => what.includes('stopMatch'))).toHaveLength(1);
});

test('the table is entered from the page of its match, and left to it', async ({ phone, control }) => {
  await phone.startAs(me, control);
  await openMatch(phone, duplicate);
  await control.goOn(duplicate);
  await phone.tap('进入游戏');
  const table = new TableView(phone);
  // The table has to be there before the match ends, or the end could arrive while it is still
  // opening.
  await table.shows('第 一 轮');
  await control.endMatch(duplicate);
  await table.panel('gameResult').getByRole('button', { name: '返回' }).tap();
  await expect(details(phone)).toContainText(/比赛结束.*已结束/);
  await expect(details(phone)).toBeInViewport();
});

test('back from the rounds of a team, the ranking is fresh and stands where it stood', async ({ phone, control }) => {
  // A running total of the journal, which is why the test expects 1 and later 2.
  const rankings = async () =>
    (await control.look()).journal.filter(({ what }) => what.includes('get_match_rank')).length;
  await phone.startAs(me, control);
  await control.goOn(tournament);
  await control.endRound(tournament);
  await openMatch(phone, tournament);
  await details(phone).getByRole('tab', { name: '排名' }).tap();
  const place = details(phone).getByText('51', { exact: true });
  const list = details(phone).locator('[class*=scroller]').last();
  // Row 51 of 103 lies near the middle. At 0.47 of the height, rows of equal height put about the
  // 49th at the top, and 51 a little below it. The height is read anew at each attempt, so rows
  // that came late are counted.
  await expect(async () => {
    await list.evaluate((rows) => rows.scrollTo(0, rows.scrollHeight * 0.47)); // of 103 teams
    await expect(place).toBeInViewport({ timeout: 2000 });
  }).toPass();
  // The row is brought to the middle before its place is noted, because the last line compares
  // that place to the exact pixel.
  await place.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  const { y } = (await place.boundingBox())!;
  const rounds = phone.at('/live-tournament-round-page');
  await place.locator('..').getByRole('button', { name: '详情' }).tap();
  await expect(rounds).toContainText('第1轮');
  expect(await rankings()).toBe(1);
  await phone.tell('back');
  await expect.poll(rankings).toBe(2);
  // The upper page has to be gone before the place is measured again.
  await expect(rounds).toHaveCount(0);
  await expect(place).toBeInViewport();
  expect((await place.boundingBox())?.y).toBe(y);
});

test('a finger turns the tabs of a match from the first on, and the browser leads back page by page', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  await phone.tap('我的');
  await phone.tap('设置');
  await phone.isAt('/setting-page');
  await openMatch(phone, openPairs);
  await details(phone).getByRole('tab', { name: '赛制' }).tap();
  for (const name of ['计分规则', '奖励']) {
    await atRest(() => details(phone).getByRole('tabpanel').first().boundingBox());
    // The finger goes 280 pixels to the left at one height, which brings the next tab: first 计分规则,
    // then 奖励.
    await phone.swipe([320, 560], [40, 560]);
    await expect(details(phone).getByRole('tab', { selected: true })).toHaveText(name);
  }

  // The browser's own history, not the phone's back button that the other tests use.
  const goBack = () => phone.page.evaluate(() => history.back());
  await goBack();
  await phone.isAt('/setting-page');
  await goBack();
  await phone.isAt('/main');
});
