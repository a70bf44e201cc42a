/*
 * Follows a referee through calls, disputes, late results and pauses. The first test has a
 * player's phone beside the referee's and checks that what one does reaches the other. The second
 * takes the answers away from the referee's phone, and the third lets a round end under an open
 * question. `control` sets up matches and troubles beforehand, since the pages show only what has
 * happened in them. Progress overlays are waited out where the next tap would otherwise meet them.
 */
import { MatchState } from '../src/table/model/table_messages.ts';
import { carnival, expect, openPairs, realCards, realDuplicate, test, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

const [player, referee] = ['13800000001', '13800000008'];

test('a player calls, and the referee hears it within seconds, comes, and stops the table, then all, until all goes on', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  const other = await phone.another('b');
  await Promise.all([phone.startAs(referee, control), other.startAs(player, control)]);
  // The match is set up and running before either phone opens it.
  await control.setMatch(carnival, { entry_count: 8, isBusy: false });
  await control.goOn(carnival);
  const table = new TableView(other);
  await table.open(carnival);
  await phone.open('/live-tournament-details-page', { matchId: carnival });
  // Stands in for the phone's vibration and keeps the time of each shake in the page. `push`
  // returns the new length, so the function answers true as a working `vibrate` does. The handle
  // lets the test read the list later; a reload of the page would lose both.
  const shakes = await page.evaluateHandle(() => {
    const times: number[] = [];
    navigator.vibrate = () => times.push(Date.now()) > 0;
    return times;
  });
  const confirm = async (question: string) => {
    await expect(page.getByRole('dialog')).toContainText(question);
    await phone.tap('确认');
  };
  await phone.tap('进入裁判管理');
  await phone.tap(/^比赛管理/);
  await expect(page.getByText('1号桌', { exact: true })).toBeVisible();

  // Asks the player's table, not the referee's phone, whether the call is still sounding.
  const rings = async () => (await table.effects()).includes('call_tx');
  await table.tap('裁判');
  await other.tap('确定');
  // Taken right after the call is confirmed, so that the first shake can be held against it: less
  // than six seconds may lie between them. The poll for exactly one shake comes first, or there
  // might be no entry to read.
  const called = Date.now();
  await expect.poll(rings).toBe(true);
  await expect.poll(() => shakes.evaluate((times) => times.length)).toBe(1);
  expect((await shakes.evaluate((times) => times[0])) - called).toBeLessThan(6000);
  await phone.tap(/^赛事异常/);
  await phone.tap('关闭');
  await confirm('确定要处理1号桌的呼叫吗？');
  await phone.hides('呼叫裁判中');
  // Handling the call on the referee's phone must end the ringing at the player's table.
  await expect.poll(rings).toBe(false);

  await phone.tell('back');
  await phone.isAt('/judge-match-management-page');
  await phone.button('暂停比赛').first().tap();
  await confirm('确定要暂停1号桌比赛吗？');
  await other.shows('比赛暂停中');
  await expect(phone.button('恢复比赛').first()).toBeVisible();
  await phone.tap('暂停全部');
  await confirm('确定要暂停全部比赛吗？');
  // `nth(3)` is the fourth such note. The one table that was paused before can't be enough to
  // satisfy it by itself.
  await expect(page.getByText('暂停中').nth(3)).toBeVisible();
  // While the overlay fades, Playwright would look for a way past it, and turn to another tab.
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  await phone.tap('恢复全部');
  await confirm('确定要恢复全部比赛吗？');
  await until(() => other.hides('比赛暂停中'));
});

test('a referee whose line loses each answer hears all the same what was done', async ({ phone, control }) => {
  const { page } = phone;
  await control.setMatch(openPairs, { users: 4, referee_list: [10008] });
  await control.goToNextHour(openPairs);
  await control.goOn(realDuplicate);
  await control.needReferee(realDuplicate, 1, 'calls');
  await control.needReferee(realDuplicate, 2, 'disputes');
  await phone.startAs(referee, control);
  // `fetch` lets the request reach the server and take effect, then `abort` keeps the answer from
  // the page. To the phone it looks like a failure although the deed is done, and it must still
  // report success. Requests that don't match the pattern pass unhindered.
  await page.route(/match\/(match|stop|resume|send|change|set)/, async (route) => {
    await route.fetch();
    await route.abort();
  });
  const hears = async (words: string) => {
    await until(() => phone.shows(words));
    await expect(page.getByRole('progressbar')).toHaveCount(0); // as above
  };
  const confirm = async (button: string) => {
    await phone.tap(button);
    await phone.tap('确认');
  };

  await phone.open('/judge-team-management-page', openPairs);
  await phone.button('手动签到').first().tap();
  await hears('签到成功');
  await confirm('一键取消签到');
  await hears('取消签到成功');

  await phone.open('/judge-abnormal-event-page', realDuplicate);
  await confirm('关闭');
  await hears('处理成功');
  await page.getByRole('tab', { name: '成绩异议' }).tap();
  await phone.tap('结算');
  await confirm('无异议');
  await until(() => expect(phone.top).not.toContainText('成绩有异议'));

  await phone.open('/judge-match-management-page', realDuplicate);
  await confirm('暂停全部');
  await hears('暂停比赛成功');
  await confirm('恢复全部');
  await hears('正在恢复比赛');

  await phone.open('/judge-screen-casting-page', realDuplicate);
  await page.getByRole('radio', { name: '主要成绩排名' }).tap();
  await phone.tap('投屏');
  await hears('投屏成功');
});

test('tables that need a referee are those of the round that is played, however long their page is open', async ({
  phone,
  control,
}) => {
  const needs = (why: Parameters<typeof control.needReferee>[2]) => control.needReferee(realCards, 1, why);
  await control.setMatch(realCards, { users: 4 }); // the referee isn't one of them
  await control.goOn(realCards);
  await needs('calls');
  await phone.startAs(referee, control);
  await phone.open('/live-tournament-details-page', { matchId: realCards });
  await phone.tap('进入裁判管理');
  await phone.tap(/^比赛管理/);
  await phone.tap(/^赛事异常/);
  await phone.tap('暂停比赛');
  await control.endRound(realCards);
  // Read from the hall and not from the page, so the test knows for certain that the round is over
  // before it lets the match go on.
  const state = async () => (await control.matches()).find(({ id }) => id === realCards)?.state;
  await until(() => expect.poll(state).not.toBe(MatchState.playing));
  // Waiting starts before the match goes on and is awaited only afterwards, so that a note which
  // shows briefly isn't missed. The question about pausing was asked in the round before; it has
  // to close without being answered.
  const told = phone.page.getByText('该桌情况已变化，请重新确认').first().waitFor();
  await control.goOn(realCards);
  await told;
  await expect(phone.page.getByRole('dialog')).toHaveCount(0);

  // Each trouble has its own tab. Here the referee may settle the deal, but gets no button to
  // change the result.
  for (const [why, tab, words] of [
    ['is late', '成绩超时', '距上次提交成绩'],
    ['disputes', '成绩异议', '成绩有异议'],
  ] as const) {
    await needs(why);
    await phone.page.getByRole('tab', { name: tab }).tap();
    await phone.shows(words);
    await expect(phone.button('结算')).toBeVisible();
    await expect(phone.button('修改成绩')).toHaveCount(0);
  }
});
