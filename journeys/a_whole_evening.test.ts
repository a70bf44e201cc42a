/*
 * Plays a long row of deals and compares the table on the screen with the server's own state
 * before each step. One function checks that both agree, another waits for that and then makes the
 * move when it is seat 1's turn. Errors of the page are gathered on the way and must be none at
 * the end.
 */
import { formatCards } from '../src/cards/index.ts';
import { expect, practice, test, until } from './fixtures.ts';
import { openTable } from './table_view.ts';

test.use({ isUnkind: true });

// The longest journey by far. Files run by their names, so all others have gone their way beside it when it ends.

test('ten deals in a row at tenfold speed: the table always shows what the server knows', async ({
  phone,
  control,
}) => {
  test.setTimeout(600_000);
  const table = await openTable(phone, control, { speed: 10 });
  const errors: string[] = [];
  phone.page.on('pageerror', (error) => errors.push(String(error)));
  phone.page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  const server = async () => (await control.lookAtTable(practice))!;

  await control.setMatch(practice, { per_round_count: 20 });
  await control.setTable(practice, { seed: 100 });
  await control.setGameServer({ speed: 10 });
  await control.startDeal(practice);

  /** While somebody else plays, the table may be a play behind. */
  const agrees = async () => {
    const { deal, seats, phase } = await server();
    // Without a deal, or outside this phase, nothing is compared.
    if (!deal || phase !== 6) return true;
    // Once seat 1 has no cards left, the table is expected to show the hand of seat 3.
    const shown = deal.hands[1].length ? deal.hands[1] : deal.hands[3];
    // Both hands are sorted as text, so their order on the screen does not matter.
    const isSame = (await table.hand()).split(' ').sort().join() === formatCards(shown).split(' ').sort().join();
    const counts = await Promise.all(Object.values(seats).map((seat) => table.countOf(seat!.player.nick)));
    // A seat whose count is not shown gives undefined and is passed over.
    return isSame && counts.every((count, i) => count === undefined || count === deal.hands[i + 1].length);
  };
  const play = async () => {
    // The seed was set to 100 above; the loop ends when the server's has passed 110.
    for (let state = await server(); state.seed! <= 110; state = await server()) {
      await expect.poll(agrees, { intervals: [20], timeout: 5000 }).toBe(true);
      if (state.phase !== 6 || state.deal?.turn.sid !== 1) continue;
      const words = (await table.all()).map(({ what }) => what);
      // Where a hint is offered, it is taken and played; otherwise the turn is passed.
      for (const button of words.includes('提示') ? ['提示', '出牌'] : ['不出']) await table.tap(button);
    }
  };
  await until(play);
  expect(errors).toEqual([]);
});
