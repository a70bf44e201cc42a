/*
 * Breaks, silences or takes over the connection between the app and the card server, and checks
 * that each player ends up where they belong. Several tests bring a second phone with an account
 * of its own, as a spectator, a seat device or a friend, to see the same event from the other
 * side. Connections are counted by a listener that knows only those opened after it was attached,
 * so its place in a test decides what is counted.
 */
import { unkind } from '../dev/backend/world/manners.ts';
import { Decoder } from '../src/net/frame.ts';
import { expect, type Phone, practice, realCards, test, until } from './fixtures.ts';
import { openTable, TableView } from './table_view.ts';

test.use({ isUnkind: true });

const me = '13800000001';

test('whoever leads after a broken line can lead, whatever still lies on the table', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  const spectator = await phone.another('b');
  await spectator.startAs('13800000002', control);
  const view = new TableView(spectator);
  await view.open(practice);

  await control.goToMoment(practice, 'wind');
  await until(() => table.shows('出牌')); // the last opponent has passed
  await table.outlives(control.cutLines);
  await table.shows('出牌');
  const yellowButtons = async () => (await table.all()).filter(({ what }) => what === 'btn_yellow_small').length;
  expect(await yellowButtons()).toBe(1); // a hint, and no way to pass
  // The passes must be seen on the table that lost its line as well as by the spectator. The lead
  // below then clears them from both.
  for (const seen of [table, view]) await seen.shows('不出'); // said the opponents

  await table.tap('提示');
  await table.tap('出牌');
  await table.hides('不出', '出牌');
  await view.hides('不出');
});

/** When a phone opens its lines to card tables. */
function linesOf({ page }: Phone): number[] {
  // The array is returned empty and filled later by the listener, so a caller keeps the reference
  // and reads it when the time has come.
  const times: number[] = [];
  page.on('websocket', (line) => {
    if (line.url().endsWith('/game')) times.push(Date.now());
  });
  return times;
}

test('a server that restarts is not stormed, and lets the player in once it can', async ({ phone, control }) => {
  // Attached before the table is opened, as the first attempt counts, too.
  const lines = linesOf(phone);
  await openTable(phone, control);
  const [first, second, third] = lines;
  // The pauses must grow. Attempts at 0, 500 and 1500 ms, for example, leave gaps of 500 and 1000
  // and pass; a steady 500 would fail at the second check. The third line is the one that holds,
  // so there is no fourth.
  expect(second - first).toBeGreaterThan(450);
  expect(third - second).toBeGreaterThan(950);
  expect(lines).toHaveLength(3);
});

test('a server that forgets who wants to come in is asked again', async ({ phone, control }) => {
  await control.setManners(unkind({ but: ['dropsLines'] })); // a new line joins anyway
  let joins = 0;
  // The test sits between page and server. Only what the page sends is looked at; Playwright
  // passes the server's messages on by itself.
  await phone.page.routeWebSocket(/\/game$/, (line) => {
    const server = line.connectToServer();
    line.onMessage((frame) => {
      const [main, sub] = Decoder.gameDecode(new Uint8Array(frame as Buffer));
      // Frames other than 17/1 go through uncounted, as the condition stops before the counter.
      // The first 17/1 raises it to 1 and is swallowed; the second makes it 2 and is sent on.
      if (main !== 17 || sub !== 1 || ++joins > 1) server.send(frame);
    });
  });
  await openTable(phone, control);
  expect(joins).toBeGreaterThan(1);
});

test('two devices of one account do not fight for its line, and say why one has none', async ({ phone, control }) => {
  await control.placeSeatDevice('phone-b', realCards);
  const device = await phone.another('b');
  await device.startAs('13800000005', control);
  await device.shows('请扫码入座!');
  await phone.startAs(me, control);
  const [table, seat] = [new TableView(phone), new TableView(device)];
  await table.open(realCards);
  await table.shows('南风知意');

  const why = /^您的账号在其他设备上登录了/;
  // Attached once the table is open, so the list starts empty and a single attempt to win the line
  // back would show in it.
  const lines = linesOf(phone);
  await control.takeSeat('phone-b', me);
  await seat.shows('南风知意');
  await phone.shows(why);
  await table.hides('南风知意');
  // Time enough for an attempt to show up, if the phone made one.
  await phone.page.waitForTimeout(3000);
  expect(lines).toEqual([]);
  await seat.shows('南风知意');

  // Coming back to the app is what claims the line again: the table returns to the phone, and the
  // message moves to the device.
  await phone.tell('resumed', false);
  await phone.tell('resumed', true);
  await table.shows('南风知意');
  await phone.hides(why);
  await device.shows(why);
  await device.shows('请扫码入座!');

  await control.takeSeat('phone-b', me);
  await phone.shows(why);
  await phone.tap('确定');
  await phone.isAt('/main');
  await table.open(realCards);
  await table.shows('南风知意');
});

test('whoever opens a table while the line to the hall breaks finds it all the same', async ({ phone, control }) => {
  await phone.startAs(me, control);
  // With the reply three seconds late, there is room for the line to break before it arrives.
  await control.setFault('hall getMatchDetail', { heldBack: 3000 });
  const table = new TableView(phone);
  await table.open();
  await control.cutLines();
  await table.shows('sid_down');
});

test('friends get the seat of somebody who has left without a line', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  const friend = await phone.another('b');
  await friend.startAs('13800000002', control);
  const room = new TableView(friend);
  await room.open(practice);
  await table.tap('sid_down');
  await room.shows('南风知意');
  // Leaving gets no answer from here on, and the app must reach the main page all the same. The
  // seat is freed for the friend once the server speaks again, and the player is not pulled back
  // to the table.
  await control.setGameServer({ silent: true });
  await table.tap('replay_back');
  await phone.isAt('/main');
  await control.setGameServer({ silent: false });
  await room.hides('南风知意');
  await phone.isAt('/main');
});
