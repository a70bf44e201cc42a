import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { loseGraphics, openTable } from './table_view.ts';

/** Ends the process that draws, and with it go all pictures on canvases. */
async function crash(page: Page): Promise<void> {
  const devtools = await page.context().browser()!.newBrowserCDPSession();
  await devtools.send('Browser.crashGpuProcess' as never);
}

test('a table that loses its graphics on the own turn comes back with cards and words, and is played on', async ({
  phone,
  control,
}) => {
  const table = await openTable(phone, control);
  await control.goToMoment(6001, 'wind');
  await control.setGameServer({ speed: 0.001 });
  await table.shows('出牌');
  await phone.page.waitForTimeout(1000);
  /** The own cards, names and buttons as they are really seen, beside all clocks. */
  const hand = async () => (await phone.page.screenshot({ clip: { x: 0, y: 0, width: 115, height: 800 } })).toString();
  const before = await hand();
  for (const lose of [loseGraphics, crash]) {
    await lose(phone.page);
    await phone.page.waitForTimeout(500);
    await expect.poll(async () => (await hand()) === before).toBe(true);
  }
  await table.tap('提示');
  await table.tap('出牌');
  await table.hides('出牌');
});
