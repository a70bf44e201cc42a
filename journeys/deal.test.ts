/*
 * Plays at the practice table with taps and swipes, and compares the hand, the selection and the
 * buttons with what the turn allows. Control deals chosen cards or jumps to a named moment, so a
 * test need not play its way there. TableView gives cards back as text, such as "d6 c6", and their
 * order counts unless a test sorts them. The later tests cut the line, reload the page or silence
 * the server, and expect the same turn with nothing lost or doubled.
 */
import { atRest, expect, practice, test, until } from './fixtures.ts';
import { openTable } from './table_view.ts';

test.use({ isUnkind: true });

test('cards are dealt, selected with the fingers, put in order in every way, and played', async ({
  phone,
  control,
}) => {
  const table = await openTable(phone, control);
  const selects = (cards: string) => expect.poll(() => table.hand({ selected: true })).toBe(cards);
  // A full hand of 27, chosen to hold a mixed straight from d4 to s8, a run of diamonds from d9 to
  // dK, and four threes.
  const own = 'h2 d3 c3 h3 s3 d4 c5 s6 h7 s8 d9 d10 dJ dQ dK sA hA cA c9 s9 d7 c7 h10 sJ hQ big small';
  await control.setTable(practice, { wishes: [own] });
  await control.startDeal(practice);
  await until(() => table.shows('出牌', '提示', '一键理', '滑动可快速选中所需牌'));
  await table.hides('不出', '恢复');

  await table.tapCard('big');
  await table.tapCard('d4');
  await selects('big d4');
  await table.tap('出牌');
  await table.shows('不合法选牌');
  await phone.shows('牌型不合法');
  // A second tap takes the card out of the selection, which must also clear the complaint about
  // it.
  await table.tapCard('big');
  await table.hides('不合法选牌');
  await selects('d4');
  await phone.hides('牌型不合法');
  await table.tap('logo');
  await selects('');

  await table.tap('提示');
  await selects('c3');
  await table.tap('提示');
  await selects('h3');
  await table.tap('logo');

  // The finger goes from s8 down to d4 and back to c5, so d4 drops out again. The next swipe stops
  // at d4 and keeps all five.
  await table.swipe('s8', 'd4', 'c5');
  await selects('s8 h7 s6 c5');
  await table.tap('logo');
  await table.swipe('s8', 'd4');
  await table.tap('理牌');
  await table.shows('顺\n子');
  await selects('');
  // Cards put in order belong together: a tap on one selects the whole straight.
  await table.tapCard('h7');
  await selects('s8 h7 s6 c5 d4');
  await table.tap('恢复');
  await table.hides('顺\n子', '恢复');

  await table.tap('diamonds');
  await table.tap('一键理');
  await table.shows('同\n花\n顺', '顺\n子');
  await table.tap('diamonds');
  // Here h2 stands in for the missing dA above d10 to dK, even though d9 would complete a straight
  // flush without it.
  await selects('h2 dK dQ dJ d10');
  await table.tap('出牌');
  await table.hides('出牌', '提示');
  // 22 of the 27 cards remain. Both sides are sorted, since the arranging has changed their order
  // on the table.
  const left = own.split(' ').filter((card) => !['h2', 'dK', 'dQ', 'dJ', 'd10'].includes(card));
  await expect.poll(async () => (await table.hand()).split(' ').sort()).toEqual(left.sort());
});

test('every kind of turn offers what can be done in it', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  const selects = (cards: string) => expect.poll(() => table.hand({ selected: true })).toBe(cards);
  await control.goToMoment(practice, 'follow');
  await table.shows('不出', '提示', '出牌');
  await table.tap('提示');
  await selects('d6 c6');
  // A second hint does not repeat the first but goes on to the next higher pair.
  await table.tap('提示');
  await selects('d9 c9');
  // This leaves c9 alone, and a single card cannot follow a pair.
  await table.tapCard('d9');
  await table.tap('出牌');
  await table.shows('不合法选牌');
  await table.tap('不出');
  await table.hides('不合法选牌', '出牌');

  await control.goToMoment(practice, 'stuck');
  await table.shows('不出');
  await table.hides('提示', '出牌');

  await control.goToMoment(practice, 'readings');
  await table.swipe('d5', 'c5', 'c4', 'd4');
  // A swipe that starts and ends on the same card adds just this one to the selection.
  await table.swipe('h9', 'h9');
  await table.tap('出牌');
  // The selected cards can be read in two ways, so the table has to ask before it sends the play.
  await table.shows('选择牌型', '三连对', '钢板');
  await table.tap('钢板');
  await table.hides('选择牌型');
  await expect.poll(() => table.hand()).toBe('sQ cJ d10');

  await control.goToMoment(practice, 'lastCard');
  await table.tap('托管');
  await table.shows('托管中');
  await table.hides('托管');

  // The two aces are the whole hand of the player, so playing them ends the round for this seat.
  // The third hand is the partner's: s4 d9 h9 is then on show, sorted as d9 h9 s4.
  await control.goToMoment(practice, { hands: ['dA cA', 'c4 d7 hQ', 's4 d9 h9', 'h4 d8'] });
  await table.swipe('cA', 'dA');
  await table.tap('出牌');
  await table.shows('队友手牌', 'First');
  await table.hides('理牌', '一键理', '托管');
  await expect.poll(() => table.hand()).toBe('d9 h9 s4');
  await control.endDeal(practice, [1, 2, 4, 3]);
  await table.hides('队友手牌');
});

test('after a break the same turn is there, with what was selected, and nothing twice', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  /** All but the clocks, which go on. */
  const see = async () => (await table.all()).filter(({ what }) => !/^\d+$|light|_bg$/.test(what));
  const survives = async () => {
    // The picture is taken once nothing moves any more, as a card still on its way would make the
    // comparison fail.
    const before = await atRest(see);
    await table.outlives(control.cutLines);
    await expect.poll(see).toEqual(before);
    return before;
  };

  for (const moment of ['plays', 'follow', 'watching', 'lastCard'] as const) {
    await control.goToMoment(practice, moment);
    // The picture from before the cut is used again after the reload, so both ways back must lead
    // to the same table.
    const before = await survives();
    await phone.page.reload();
    await table.open();
    await expect.poll(see).toEqual(before);
  }

  // An own play stays above a high column.
  await control.goToMoment(practice, { hands: ['d3 c3 h3 s3 d3 c3 h3 s3 s5 s6 s7 s8 s9', 'c5 d7', 's4 d9', 'h4 d8'] });
  // s5 to s9 make the straight flush; the eight threes form the high column that it must stay
  // above.
  await table.tap('spades');
  await table.tap('出牌');
  await table.shows('同\n花\n顺');
  await survives();

  // Whoever let the server play the last card only looks on now.
  await control.goToMoment(practice, 'watching');
  const { seats } = (await control.lookAtTable(practice))!;
  // The seats are copied and only the flag of seat 1 is changed, so the others keep their state.
  await control.setTable(practice, { seats: { ...seats, 1: { ...seats[1]!, isTrusteeship: true } } });
  await table.outlives(control.cutLines);
  await table.shows('队友手牌');
  await table.hides('托管中');
});

test('a line cut in the middle of a deal leaves the whole hand, once', async ({ phone, control }) => {
  const table = await openTable(phone, control);
  // Splitting an empty hand gives one empty string, which would count as a card if it were not
  // filtered out.
  const cards = async () => (await table.hand()).split(' ').filter(Boolean).length;
  await control.startDeal(practice);
  // Looking every 50 ms catches the hand while it still grows, so the cut falls in the middle of
  // the deal.
  await until(() => expect.poll(cards, { intervals: [50] }).toBeGreaterThan(3));
  await control.tellTable(practice, 'onDealCardMsg', { state: 2 }); // and the level is announced once more
  await control.cutLines();
  await until(() => table.shows('出牌', '一键理'));
  // Fewer than 27 would mean cards lost with the line, more that some were dealt twice.
  expect(await cards()).toBe(27);
  expect(await table.effects()).not.toContain('jipai_arise');
});

test('a play that the line has lost is still to be made, and a tap without a line says so', async ({
  phone,
  control,
}) => {
  const table = await openTable(phone, control);
  await control.goToMoment(practice, 'follow');
  await table.tap('提示');
  // Silence comes before the play, so the app gets no answer to it, and then the line goes as
  // well.
  await control.setGameServer({ silent: true });
  await table.tap('出牌');
  await control.cutLines();
  await table.tap('不出');
  await phone.shows('请求失败');
  await control.setGameServer({ silent: false });
  // The play was never confirmed, so both cards must still be in the hand and selected.
  expect(await table.hand({ selected: true })).toBe('d6 c6');
  // A tap may come too early for the new line, so tapping and checking are repeated together until
  // d6 has left the hand.
  await expect(async () => {
    await table.tap('出牌'); // until there is a line again
    await expect.poll(() => table.hand(), { timeout: 5000 }).not.toContain('d6');
  }).toPass();
});
