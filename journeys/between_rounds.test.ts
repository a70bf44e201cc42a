/*
 * Plays a small tournament on one phone and checks what the table's panels say between rounds:
 * after a result, during the rest, at the next seat and once the match is over. The tests set up
 * through openTable, then take turns between moving the server on through control and reading
 * panels through TableView. In between, lines are cut, the app is sent away or the page is
 * reloaded, and the panels have to catch up. Order matters: a round must be on show before its
 * table or round is ended, so that each text belongs to the stage just reached.
 */
import { unkind } from '../dev/backend/world/manners.ts';
import type { Control } from '../dev/control.ts';
import { expect, type Phone, test, tournament, until } from './fixtures.ts';
import { TableView } from './table_view.ts';

test.use({ isUnkind: true });

const me = '13800000001';

test.describe.configure({ timeout: 240_000 }); // a match takes its time

/** The table of a small tournament. */
async function openTable(phone: Phone, control: Control): Promise<TableView> {
  // The match is resized before the app starts, so the phone meets these values on its first
  // visit. With three rounds there is still a next one after the first and after the second.
  await control.setMatch(tournament, { entry_count: 12, total_round: 3 });
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(tournament);
  return table;
}

/** Something happens while the app is away, and the server knows that it is. */
async function leaveFor(phone: Phone, control: Control, happen: () => Promise<unknown>): Promise<void> {
  // The app goes away before the lines are cut, and comes back only when the happening is over. In
  // any other order the phone could hear the news while it comes in, and the tests would no longer
  // show that it catches up.
  await phone.tell('resumed', false);
  await control.cutLines();
  await happen();
  await phone.tell('resumed', true);
}

test('a result that is told once leads through the rest to the next seat, and to the end, whatever the line does', async ({
  phone,
  control,
}) => {
  await control.setManners(unkind({ but: ['forgetsWhoWaits'] })); // the table is there all the time
  const table = await openTable(phone, control);
  await control.addRest(tournament, 600);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  await control.endTable(tournament);
  const result = table.panel('gameRoundResult');
  await expect(result).toContainText('等待 第一轮 结束');
  // Nothing happens in the meantime: only the absence and the cut line are tried, and the same
  // waiting text must stand afterwards.
  await table.outlives(() => leaveFor(phone, control, async () => {}));
  await expect(result).toContainText('等待 第一轮 结束');
  await control.endRound(tournament);
  const sheet = table.panel('gameResult');
  // The rest lasts 600 seconds, so its clock reads between 9:59 and 9:50 in the first ten seconds,
  // with or without a leading zero. A clock that started from another length would not match.
  await expect(sheet).toContainText(/休息中0?9:5\d/);
  // Here the unit is milliseconds: 600,000 of them are the whole rest of 600 seconds, which makes
  // the next seat due at once.
  await control.moveClock(600_000);
  await expect(result).toContainText(/第 二 轮开赛准备.*请移位到 \d+号桌-.位/);
  // The seat has been announced already, so after this cut it must be on show again without a new
  // step of the match.
  await table.outlives(control.cutLines);
  await expect(result).toContainText(/第 二 轮开赛准备.*请移位到 \d+号桌-.位/);
  await control.goOn(tournament);
  await table.shows('第 二 轮');
  await expect(result).toBeHidden();

  // The id is read while the second round is on. Inside the happening the table is shown under
  // this id and then ended, both while the phone is away.
  const { id } = (await control.lookAtTable(tournament))!;
  await leaveFor(phone, control, async () => {
    await control.showTable(tournament, id);
    await control.endTable(tournament);
  }); // told as soon as the phone is back, before its table
  await expect(result).toContainText('等待 第二轮 结束');
  await control.endMatch(tournament);
  await expect(sheet).toContainText('比赛结束');
});

test('whoever has missed the result learns what comes next all the same', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  await control.endTable(tournament);
  await expect(table.panel('gameRoundResult')).toBeVisible();
  // A reload empties the page's memory, so the result it was told is gone. The same waiting text
  // is then expected in another panel, gameResultGachaLook.
  await phone.page.reload();
  await table.open(tournament);
  await expect(table.panel('gameResultGachaLook')).toContainText('等待 第一轮 结束');
  await control.endRound(tournament);
  await until(() =>
    expect(table.panel('fristGameStart')).toContainText(/等待 第二轮 第 1 副开始.*当前座位号: \d+号桌-.位/),
  );
  // The second reload comes when the next seat is known already. The panel must give the same
  // round and seat as before, this time from a fresh start.
  await phone.page.reload();
  await table.open(tournament);
  await expect(table.panel('fristGameStart')).toContainText(/等待 第二轮 第 1 副开始.*当前座位号: \d+号桌-.位/);
});

test('whoever waits for a table asks for it, before the first round and between later ones', async ({
  phone,
  control,
}) => {
  const table = await openTable(phone, control);
  const wait = table.panel('fristGameStart');
  await expect(wait).toContainText('等待 第一轮');
  // Until here the panel only names the round. Moving the clock on by 250 seconds brings the seat,
  // which the pattern reads as a table number and one character for the place.
  await control.moveClock(250_000);
  await expect(wait).toContainText(/当前座位号: \d+号桌-.位/);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  // Set before the round ends, so that the pause that follows already goes by it.
  await control.setMatch(tournament, { per_round_ready_time: [{ round: 1, seconds: 30 }] });
  await control.endRound(tournament);
  await until(() => expect(table.panel('gameRoundResult')).toContainText('第 二 轮开赛准备'));
  // The cut moves the player from the result panel to the waiting one, which must name both the
  // coming round and the seat.
  await control.cutLines();
  await expect(wait).toContainText(/等待 第二轮 第 1 副开始.*当前座位号: \d+号桌-.位/);
  // No goOn is called after the first round, so the second one has to begin by itself.
  await until(() => table.shows('第 二 轮'));
});

test('the next seat is there at once, whether the hall answers or not, and is put right if it was a bye', async ({
  phone,
  control,
}) => {
  await control.setManners(unkind({ but: ['hidesOpponents'] })); // a bye is read before its round
  const table = await openTable(phone, control);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  // The hall falls silent before the round ends, so the next seat has to be shown without this
  // reply.
  await control.setFault('hall getMatchScoreboard', { reply: 'silence' });
  await control.moveTeam(tournament, me, 'rests');
  await control.endRound(tournament);
  const result = table.panel('gameRoundResult');
  // The team rests, yet the panel asks it to move to a seat as long as the hall is silent. Only
  // when the fault is lifted can the text turn into the bye, so the fault must stay until this has
  // been seen.
  await until(() => expect(result).toContainText(/第 二 轮开赛准备.*请移位到/));
  await control.setFault('hall getMatchScoreboard', null);
  await expect(result).toContainText('下一轮轮空');
});

test('whoever is out reads so until the end', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  await control.goOn(tournament);
  await table.shows('第 一 轮');
  await control.moveTeam(tournament, me, 'is eliminated');
  await control.endRound(tournament);
  const sheet = table.panel('gameResult');
  await expect(sheet).toContainText('总轮成绩单');
  // The match goes on for others, and its change of state reaches this table as well. It must not
  // replace the sheet of a player who is out.
  await control.tellTable(tournament, 'onMatchStateChangeNotifyMsg', {
    matchState: 8,
    currentTime: 1000,
    matchStateTimeEnd: 1020,
  });
  // Both checks below would pass at once if nobody waited; four seconds give a wrong panel the
  // time to appear.
  await phone.page.waitForTimeout(4000);
  await expect(sheet).toContainText('总轮成绩单');
  await expect(table.panel('gameRoundResult')).toBeHidden();
  await phone.page.reload();
  await table.open(tournament);
  await expect(table.panel('gameResultGachaLook')).toContainText('您已被淘汰');
});
