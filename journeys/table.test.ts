/*
 * Plays at the table with one or two phones: sitting down, pausing, watching, leaving, calling the
 * referee, and coming back after a lost line. `TableView` acts on the drawn table, `phone` on the
 * ordinary page around it, and `control` changes the server's side. The tests set a refusal, a
 * silence or a held request first and then open the table or cut its lines, since that is when the
 * phone meets it. What returns is compared with what was there before, or checked by tapping on.
 */
import type { Route } from '@playwright/test';
import { atRest, expect, practice, realCards, test, until } from './fixtures.ts';
import { countFrames, TableView } from './table_view.ts';

test.use({ isUnkind: true });

const [me, friend] = ['13800000001', '13800000002'];

test('a player sits down, stands up again, gets ready with the others, and the deal is counted down', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open();
  // Words and names of pictures are looked for alike; `sid_down` marks a seat that can be taken.
  await table.shows('在线选拔练习赛', '阿杰', '秦淮河畔', '山城棒棒', 'sid_down');
  await table.hides('准备', '队友');

  await table.tap('sid_down');
  await table.shows('南风知意', '队友', '准备');
  await table.tap('stand_up_icon');
  await table.shows('sid_down');
  // Standing up must undo all that sitting down brought, the button for standing up included.
  await table.hides('南风知意', '队友', '准备', 'stand_up_icon');

  await table.tap('sid_down');
  await table.tap('准备');
  await until(() => table.shows('5', '己方'));
});

test('a table at rest lets the phone sleep, and what happens then is seen at once', async ({ phone, control }) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open();
  await table.shows('阿杰', '秦淮河畔', '山城棒棒');
  // Turned into text, two screenshots can be compared with `===`.
  const seen = async () => (await phone.page.screenshot()).toString();
  // Waits for the picture to hold still and demands that no frames are drawn before something
  // happens. Without that check a table that redraws all the time would pass as well.
  const changes = async (happen: () => Promise<unknown>) => {
    const before = await atRest(seen);
    expect(await countFrames(phone.page)).toBe(0);
    await happen();
    await expect.poll(async () => (await seen()) === before).toBe(false);
  };
  await changes(() => control.tellTable(practice, 'onPlayerStandMsg', { sid: 2 }));
  await control.goToMoment(practice, 'follow');
  await table.shows('出牌');
  // The pause halts the clocks, so the table can come to rest in the middle of a deal. Its panel
  // must be visible first, or the picture could still be changing.
  await control.pauseMatch(practice, true);
  await expect(table.panel('pasue')).toBeVisible();
  await changes(() => table.tap('提示'));
  await control.goToMoment(practice, 'returnDouble'); // lights and dots move around those who are to pay
  await expect(table.panel('pasue')).toBeVisible();
  await changes(() => control.pauseMatch(practice, false));
  await expect(table.panel('pasue')).toBeHidden();
  expect(await countFrames(phone.page)).toBeGreaterThan(10); // their clocks go on
});

test('whatever happens to the line or the app, the same table comes back', async ({ phone, control }) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open();
  await table.shows('sid_down');

  // Notes everything on the table and expects the same after three troubles: cut lines, a trip to
  // the background, and a reload. After the first two the table must come back by itself; after
  // the reload the test opens it again. It runs for a player who stands, sits, and is ready.
  const survives = async () => {
    await table.shows('阿杰', '秦淮河畔', '山城棒棒');
    const before = await atRest(() => table.all());
    const isBack = () => expect.poll(() => table.all()).toEqual(before);
    await table.outlives(control.cutLines);
    await isBack();
    await table.outlives(async () => {
      await phone.tell('resumed', false);
      await phone.tell('resumed', true);
    });
    await isBack();
    await phone.page.reload();
    await table.open();
    await isBack();
  };
  await survives();
  await table.tap('sid_down');
  await table.shows('准备');
  await table.hides('Img_hand');
  await survives();
  await table.tap('准备');
  // The button must be gone before `survives` takes its picture, or it would compare with a state
  // that is about to pass.
  await table.hides('准备');
  await survives();
});

test('whoever joins as a deal starts sees the table as it stands, also when a message fails', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const errors: string[] = [];
  phone.page.on('pageerror', ({ message }) => errors.push(message));
  let isHeld = true;
  let askForTable: (() => void) | undefined;
  // Puts the test between phone and server, so that one request can be held while the server's own
  // messages still reach the phone.
  await phone.page.routeWebSocket(/game/, (line) => {
    const server = line.connectToServer();
    line.onMessage((frame) => {
      const send = () => server.send(frame);
      // Four bytes from offset 6 are read as one number, with 17 in the upper half and 3 in the
      // lower: 0x00110003. A frame with this number is kept back as a function that sends it
      // later; the others pass at once.
      if (isHeld && (frame as Buffer).readUInt32BE(6) === ((17 << 16) | 3)) askForTable = send;
      else send();
    });
  });
  const table = new TableView(phone);
  await table.open();
  // The request must have been caught before the deal starts, so that both messages below arrive
  // ahead of its answer.
  await expect.poll(() => askForTable).toBeDefined();
  await control.tellTable(practice, 'onGameStartMsg', { state: 2, games: 3 });
  await control.tellTable(practice, 'onDealFlopCardsMsg', { sid: 2, cards: [0x103], cardstype: 1, leftcardsnum: 3 });
  await phone.page.waitForTimeout(500);
  isHeld = false; // a slow phone may ask again, on its next line
  askForTable!();
  await table.shows('sid_down', '阿杰');
  // Nothing that the two early messages may have begun to show can remain once the table's real
  // state has come.
  await table.hides('5', '3', 'card_back');
  expect(errors).toEqual([]);

  // Sent after the errors were checked, since this message is the one meant to fail. The table
  // must go on all the same, which taking a seat proves.
  await control.tellTable(practice, 'onDealFlopCardsMsg', { sid: 2, cards: [0x103], cardstype: 99 });
  await table.tap('sid_down');
  await table.shows('准备');
});

test('somebody watches: the list of spectators, the card of a player, and the way back', async ({ phone, control }) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open();
  await table.tap('sid_down');
  await table.tap('准备');

  const other = await phone.another('b');
  await other.startAs(friend, control);
  const view = new TableView(other);
  await view.open();
  // The mark appears once the second phone has arrived as a spectator, so the tap is tried until
  // it succeeds.
  await until(() => table.tap('旁观中'));
  await phone.shows('老陈爱掼蛋');

  await view.tap('7'); // the head of 秦淮河畔
  const card = other.page.getByRole('dialog');
  await expect(card).toContainText('秦淮河畔');
  await card.getByRole('button', { name: '关闭' }).tap();
  await expect(card).toBeHidden();

  await view.tap('replay_back');
  await expect(other.at('/main')).toBeInViewport();
  // The first phone must notice by itself that the spectator has gone.
  await table.hides('旁观中');
});

test('whoever runs the match can make a player stand up before the first deal', async ({ phone, control }) => {
  await phone.startAs('13800000005', control);
  const table = new TableView(phone);
  await table.open();
  await table.tap('7'); // the head of 秦淮河畔
  await phone.tap('强制站起');
  await table.hides('秦淮河畔');
});

test('a player can always leave: refused, full, unheard of, silent or broken', async ({ phone, control }) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  // Each way of being turned away ends here: the button for going back works, and the canvas is
  // taken from the page.
  const leave = async () => {
    await table.tap('replay_back');
    await expect(phone.page.locator('canvas')).toHaveCount(0);
  };

  await control.setGameServer({ refusesLogins: true });
  await table.open();
  await leave();
  await control.setGameServer({ refusesLogins: false });

  await control.refusePlayers(practice, 1);
  await table.open();
  await leave();

  await control.refusePlayers(practice, 4);
  // With 4 the app itself says that the match is over and closes the table after the confirmation;
  // with 1 above, the player leaves by the button.
  await table.open();
  await phone.shows('比赛已结束，返回大厅！');
  await phone.tap('确定');
  await expect(phone.page.locator('canvas')).toHaveCount(0);

  await control.setGameServer({ silent: true });
  // Null lifts the refusal, so that silence is the one trouble left.
  await control.refusePlayers(practice, null);
  await table.open();
  await leave();
  await table.open();
  await control.setGameServer({ silent: false }); // what it had not answered is asked again
  await table.shows('sid_down');

  // Three bytes do not even reach offset 6, where the frames of this line carry their kind. After
  // this and the next two, sitting down must still work.
  await control.sendRawFrame([1, 2, 3]);
  await control.sendRawFrame([0, 0, 0, 12, 0, 2, 0, 17, 0x10, 0x03, 0, 0, 255, 255]); // a snapshot that is none
  await control.sendRawFrame([0, 0, 0, 12, 0, 0, 0, 99, 0, 99, 0, 0]); // a message that nobody knows
  await table.tap('sid_down');
  await table.shows('准备');
  await leave();

  // From here on the card pictures cannot be loaded, so the app has to give up and return to the
  // main page by itself.
  await phone.page.route('**/poker1.png', (route) => route.abort());
  await phone.open('/game-view-gd', practice);
  await phone.shows('请求失败'); // nobody is left with blank cards
  await expect(phone.at('/main')).toBeInViewport();

  // A handler that does nothing leaves the request open for good: neither success nor failure
  // comes, and the button for going back is the way out.
  await phone.page.route('**/poker1.atlas', () => {}); // a network that has stopped
  await phone.open('/game-view-gd', practice);
  await phone.tap('返回');
  await expect(phone.at('/main')).toBeInViewport();
});

test('whoever is refused in the middle of a deal sees no table that seems to go on, and sees it again once let in', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open();
  const pause = table.panel('pasue');
  // Brings the deal to a paused moment and then cuts the lines, so that what shows afterwards must
  // come from the state fetched on the new line.
  const comeInAnew = async () => {
    await control.goToMoment(practice, 'follow');
    await control.pauseMatch(practice, true);
    await control.cutLines();
    await table.shows('出牌');
    await expect(pause).toBeVisible();
  };
  // The refusal has to be set before this is called: a phone that is already in meets it when the
  // cut makes it log in again. Cards, name and pause must vanish, while the way out stays.
  const isOut = async () => {
    await control.cutLines();
    await table.hides('出牌', '南风知意');
    await expect(pause).toBeHidden();
    await table.shows('replay_back');
  };
  await comeInAnew();
  await control.setGameServer({ refusesLogins: true });
  await isOut();
  await phone.shows('请求失败');

  await control.setGameServer({ refusesLogins: false });
  await comeInAnew();
  await control.refusePlayers(practice, 4);
  await isOut();
  await phone.shows('比赛已结束，返回大厅！');
  await control.refusePlayers(practice, null);
  await comeInAnew();
  // Nobody taps the notice away; being let in again has to remove it.
  await phone.hides('比赛已结束，返回大厅！');

  // Ends the pause by a single message, which shows that the table follows live news again.
  await control.tellTable(practice, 'onMatchLivePauseNotifyMsg', { pauseState: 0 });
  await expect(pause).toBeHidden();
});

test('a table that was left while it loaded leaves the next one alone', async ({ phone, control }) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  const errors: string[] = [];
  phone.page.on('pageerror', ({ message }) => errors.push(message));
  await expect(phone.at('/main')).toBeVisible();

  // The loading that was left behind once succeeds and once fails; neither may touch the table
  // opened after it.
  for (const end of ['continue', 'abort'] as const) {
    let answer = () => {};
    const slowNetwork = async (route: Route) => {
      await new Promise<void>((resolve) => {
        // Keeps the resolver outside, so the test decides when the old request is answered.
        answer = resolve;
      });
      await route[end]();
    };
    // With `times: 1` the first table's request is held and the second table loads without
    // hindrance.
    await phone.page.route('**/poker1.atlas', slowNetwork, { times: 1 });
    await phone.open('/game-view-gd', practice);
    await phone.tap('返回');
    await table.open();
    await table.shows('sid_down');
    // The late answer comes when the next table already stands. The half second after it gives any
    // harm time to show before the seat is tried.
    answer();
    await phone.page.waitForTimeout(500);
    await table.tap('sid_down');
    await table.shows('准备');
    await table.tap('replay_back');
    await expect(phone.page.locator('canvas')).toHaveCount(0);
  }
  expect(errors).toEqual([]);
});

test('a table that closes by itself leaves what is said about the account meanwhile', async ({ phone, control }) => {
  await phone.startAs(me, control);
  let lose = () => {};
  const line = new Promise<void>((resolve) => {
    lose = resolve;
  });
  // The picture fails only when `lose` is called, so the table closes after the notice about the
  // account has appeared.
  await phone.page.route('**/poker1.png', (route) => line.then(() => route.abort()));
  await phone.open('/game-view-gd', practice);
  await control.signIn(me, 'another phone');
  const notice = /^您的账号在其他设备上登录了/;
  await phone.shows(notice);
  lose();
  await expect(phone.at('/game-view-gd')).toHaveCount(0);
  // The closing table may take away its own messages, but this notice has to outlast it.
  await phone.shows(notice);
});

test('where real cards are played, a player calls the referee, and the bell rings on after a restart', async ({
  phone,
  control,
}) => {
  await phone.startAs(me, control);
  const table = new TableView(phone);
  await table.open(realCards);
  await table.shows('比赛进行中', '东', '1号桌-东位', '队友');
  // Compares the whole list of sounds: one `call_tx` means a single ring, and an empty list means
  // silence.
  const rings = (wanted: string[]) => expect.poll(() => table.effects()).toEqual(wanted);

  await table.tap('裁判');
  // Cancelling must not call anybody; the call is made by the second question, which is confirmed.
  await phone.tap('取消');
  await table.tap('裁判');
  await phone.tap('确定');
  await rings(['call_tx']);
  await phone.page.reload();
  await table.open(realCards);
  // The call is known to the server, so the bell must ring again without another tap after the
  // restart.
  await rings(['call_tx']);
  await control.tellTable(realCards, 'onMatchLiveCallNotifyMsg', { isCall: false });
  await rings([]);
});

test('a referee who was called on a dead line is called again on the next one', async ({ phone, control }) => {
  await phone.startAs(me, control);
  let isDead = false;
  await phone.page.routeWebSocket(/game/, (line) => {
    const server = line.connectToServer();
    // Drops what the phone sends while the line stays open, so the phone gets no sign that its
    // call was lost.
    line.onMessage((frame) => {
      if (!isDead) server.send(frame);
    });
  });
  const table = new TableView(phone);
  await table.open(realCards);
  await table.shows('比赛进行中');
  await table.tap('裁判');
  // Waiting for the button first keeps the dead time short, with just the confirmation falling
  // into it.
  await phone.button('确定').waitFor();
  isDead = true; // soon the phone would notice
  await phone.tap('确定');
  await phone.hides('确定要呼叫裁判吗？');
  // The flag is shared by all lines, so it must be off before the cut; otherwise the repeated call
  // on the new line would be dropped too.
  isDead = false;
  await control.cutLines();
  await expect.poll(() => table.effects()).toEqual(['call_tx']);
});
