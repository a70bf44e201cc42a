/*
 * Plays through the exchange of cards between two deals, from the payer's side, from that of a
 * winner who returns a card, and across broken connections. The server is put at a named moment,
 * then the table is read and tapped through TableView. A finished exchange is recognised by 27
 * cards in the hand and by the icons being gone. In the last test a snapshot of the scene is the
 * yardstick: whatever interrupts the app, the same picture must come back.
 */
import { atRest, expect, practice, test, until } from './fixtures.ts';
import { openTable, TableView } from './table_view.ts';

test.use({ isUnkind: true });

test('the last of a deal pays the highest card, gets one back and leads', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  await control.goToMoment(practice, 'payTribute');
  await table.shows('进贡', 'offline_btn_grey');
  for (const card of ['sA', 'h2']) {
    await table.tapCard(card); // too low, and wild
    await table.tap('进贡');
    // The refused card is still in the hand and selected. This second tap puts it back, so that s2
    // is later the one card offered.
    await table.tapCard(card);
  }
  await table.tapCard('s2');
  await table.shows('offline_btn_yellow');
  await table.tap('进贡');
  await table.shows('jin_gong_icon');
  await table.hides('进贡');
  await until(() => table.shows('出牌'));
  // Who leads has to play, so there is no 不出 to pass with.
  await table.hides('jin_gong_icon', 'huan_gong_icon', '不出');
  const hand = await table.hand();
  // One card paid and one received leaves the number at 27.
  expect(hand.split(' ').length).toBe(27);
  expect(hand).not.toContain('s2');
});

test('two winners return a card each; then everybody has 27 again', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  const opponent = await phone.another('b');
  await opponent.startAs('13800000006', control);
  const other = new TableView(opponent);
  await other.open();
  // The moment comes after both tables are open, so each phone sees the exchange from its start.
  await control.goToMoment(practice, 'returnDouble');
  await other.shows('进贡');
  await table.shows('jin_gong');
  await other.tapCard('big');
  await other.tap('进贡');
  await until(() => table.shows('还贡', 'jin_gong_icon'));
  await table.tapCard('d3');
  await table.tap('还贡');
  for (const view of [table, other]) {
    await until(() => expect.poll(async () => (await view.hand()).split(' ').length).toBe(27));
    await until(() => view.hides('huan_gong_icon', 'jin_gong_icon', '还贡'));
  }
  // Counts the word in the written hand. With none, `match` gives null and the length undefined,
  // which fails as well.
  expect((await table.hand()).match(/big/g)?.length).toBe(2);
});

test('whatever happens to the line or the app, the same tribute comes back', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  /** All but the clocks, which go on, and in which order the marks of a card were made. */
  const see = async () =>
    (await table.all())
      .filter(({ what }) => !/^\d+$|light|_bg$|point|Countdown/.test(what))
      .map((one) => JSON.stringify(one))
      .sort();
  // One snapshot serves three trials: a cut line, the app sent away and fetched back, and a
  // reload. Its entries hold places and selection too, so a card that comes back shifted or
  // selected fails.
  const survives = async () => {
    const before = await atRest(see);
    await table.outlives(control.cutLines);
    await expect.poll(see).toEqual(before);
    await table.outlives(async () => {
      await phone.tell('resumed', false);
      await phone.tell('resumed', true);
    });
    await expect.poll(see).toEqual(before);
    await phone.page.reload();
    await table.open();
    await expect.poll(see).toEqual(before);
  };

  for (const [moment, sign] of [
    ['payTribute', '进贡'],
    ['watchTribute', 'jin_gong'],
    ['resistTogether', 'kang_gong'],
  ] as const) {
    await control.goToMoment(practice, moment);
    // The sign must be seen before the snapshot, or that could still show the moment before.
    await table.shows(sign);
    await survives();
  }

  await control.goToMoment(practice, 'returnDouble');
  await until(() => table.shows('还贡', 'huan_gong_icon')); // the partner's, face down
  await survives();

  // In the middle of the exchange, the cards have their new owners already.
  await table.tapCard('d3');
  await table.tap('还贡');
  await table.hides('还贡');
  // Cut after the button has gone, while the cards may still be on their way. The new page of news
  // must lead to the finished hand, not to a second exchange.
  await control.cutLines();
  await expect.poll(async () => (await table.hand()).split(' ').length).toBe(27);
  await table.hides('huan_gong_icon', 'jin_gong_icon');
});
