// The panels above the card table, the processor slowed four times: the main thread's work per frame while results open,
// and while a ranking of 300 rows is scrolled above a running turn. Then the memory over a match of eight deals.
import { practice, tournament } from '../dev/backend/match/seeded_ids.ts';
import { TableState } from '../src/common/enums.ts';
import { browser, heap, median, openApp, workOfFrames } from './measuring.ts';
import { TableView } from './table_view.ts';

const app = await openApp('results');
const { phone, world, page } = app;
const table = new TableView(phone);
/**
 * `median` takes the value at index floor(length × part) of the sorted work. With 300 frames,
 * 0.999 gives index 299, the last one, so up to 1000 frames the third number is the true maximum;
 * beyond that the very longest frames drop out.
 */
const show = (name: string, work: number[]) => {
  const [half, most, longest] = [0.5, 0.95, 0.999].map((part) => median(work, part).toFixed(1));
  console.log(`${name}: ${half} ms a frame, 95 % below ${most} ms, the longest ${longest} ms`);
};
/**
 * Measures from just before the cause until half a second after the panel is visible, so the work
 * of its first frames counts as well. The panel must be closed beforehand, or the wait ends at
 * once.
 */
const opening = (name: string, cause: () => Promise<unknown>) =>
  workOfFrames(app, async () => {
    await cause();
    await table.panel(name).waitFor();
    await page.waitForTimeout(500);
  });

await world.setMatch(tournament, { entry_count: 300 });
await phone.open('/game-view-gd', tournament);
await table.panel('fristGameStart').waitFor();
await world.goOn(tournament);
await page.waitForTimeout(2000);

await world.setGameServer({ speed: 0.1 }); // nobody waits for the end of this turn
await world.goToMoment(tournament, 'follow');
await table.tap('btn_ranking');
const rows = table.panel('boardInfo').getByRole('listitem');
/**
 * A locator is looked up anew at each use, so this is the last row of the moment: scrolling to it
 * in the loop below reaches further down each time more rows have come.
 */
const last = rows.last();
await rows.first().waitFor();
while ((await rows.count()) < 300) await last.scrollIntoViewIfNeeded();
show(
  'a ranking of 300 rows is scrolled above a running turn',
  await workOfFrames(app, async () => {
    // The list stands at its end after loading, so the first finger movement, down from 150 to
    // 300, leads back towards the first rows, and the next one returns.
    for (const [from, to] of [
      [150, 300],
      [300, 150],
      [150, 300],
      [300, 150],
    ] as const) {
      for (let flick = 0; flick < 3; flick++) await phone.swipe([400, from], [400, to]);
      await page.waitForTimeout(1000);
    }
  }),
);
await table.panel('boardInfo').getByRole('button', { name: '关闭' }).tap();
await world.setGameServer({ speed: 1 });

show('a deal is settled', await opening('pairSettlement', () => world.endDeal(tournament, [1, 3, 2, 4])));
show('the result of a round opens', await opening('gameRoundResult', () => world.endTable(tournament)));
await world.endRound(tournament);
await page.waitForTimeout(15_000);
await world.goOn(tournament);
await page.waitForTimeout(2000);
show('the score sheet opens', await opening('gameResult', () => world.endMatch(tournament)));
await page.close();

const quick = await openApp('match', { speed: 10 });
await quick.phone.open('/game-view-gd', practice);
await quick.page.locator('canvas').waitFor();
await quick.world.setMatch(practice, { per_round_count: 8 });
await quick.world.setGameServer({ speed: 10 });
await quick.world.startDeal(practice, { seed: 1 });
await quick.world.playFor(practice, 1);
const heaps: string[] = [];
for (let game = 1; game <= 8; game++) {
  await quick.world.tellTable(practice, 'onMatchLiveServer2ClientMsg', {});
  await quick.world.tellTable(practice, 'onGetRankMsg', { context: '2' });
  // After the eighth deal no ninth raises the number above `game`, so the finished phase has to
  // end the last wait.
  const isPlayed = async () => {
    const { game: now, phase } = (await quick.world.lookAtTable(practice))!;
    return now > game || phase === TableState.finished;
  };
  while (!(await isPlayed())) await quick.page.waitForTimeout(100);
  await quick.page.evaluate(() => console.clear()); // it holds what was logged
  heaps.push((await heap(quick)).toFixed(1));
}
console.log(`heap after each deal of a match: ${heaps.join(', ')} MB`);
await browser.close();
// Leaving also runs the exit handler that stops the server started for the measurement.
process.exit();
