// A deal at the card table, the processor slowed four times: how soon a play is sent and a notice drawn, and the main
// thread's work of each frame beside a bare scene with as many sprites. Then the memory over ten deals at tenfold speed.
import type { Page } from '@playwright/test';
import { type Phone, practice } from './fixtures.ts';
import { bareScene, browser, countSprites, heap, median, openApp, slowed, workOfFrames } from './measuring.ts';
import { TableView } from './table_view.ts';

const runs = 15;

async function openTable(phone: Phone): Promise<TableView> {
  const table = new TableView(phone);
  await table.open(practice);
  await phone.page.waitForTimeout(2000);
  return table;
}

type Times = { sent: number[]; drawn: number[]; frames: number[] };

/**
 * From the end of a touch to the play on the wire, and from the notice of a play to the end of the frame that shows it.
 * How long a frame lasts tells what such times mean on this machine, which has no graphics chip.
 */
function watchPlays(page: Page): Promise<void> {
  return page.evaluate(() => {
    const times: Times = { sent: [], drawn: [], frames: [] };
    Object.assign(window, { times });
    const idOf = (data: unknown) => (data instanceof ArrayBuffer ? new DataView(data).getUint32(6) : 0);
    const [play, notice] = [(17 << 16) | 6, (17 << 16) | 4107];
    const sockets = new WeakSet<WebSocket>();
    let touched = 0;
    window.addEventListener('pointerup', () => (touched = performance.now()), true);
    let last = performance.now();
    const next = () => {
      times.frames.push(performance.now() - last);
      last = performance.now();
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
    const { send } = WebSocket.prototype;
    WebSocket.prototype.send = function (data) {
      send.call(this, data);
      if (idOf((data as Uint8Array).buffer?.slice(0)) === play) times.sent.push(performance.now() - touched);
      if (sockets.has(this)) return;
      sockets.add(this);
      this.addEventListener('message', ({ data, timeStamp }) => {
        if (idOf(data) !== notice) return;
        requestAnimationFrame(() => {
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => times.drawn.push(performance.now() - timeStamp);
          port2.postMessage(0);
        });
      });
    };
  });
}

const deal = await openApp('deal');
const { page, world } = deal;
const table = await openTable(deal.phone);
const show = (name: string, work: number[]) =>
  console.log(`${name}: ${median(work).toFixed(1)} ms a frame, 95 % below ${median(work, 0.95).toFixed(1)} ms`);

await world.startDeal(practice);
await page.waitForTimeout(4800);
show('cards are dealt', await workOfFrames(deal, () => page.waitForTimeout(3500)));
show('half a minute of play', await workOfFrames(deal, () => page.waitForTimeout(30_000)));
await world.setMatch(practice, { per_round_count: 20 });
await world.goToMoment(practice, 'returnDouble');
await table.shows('还贡');
await table.tapCard('d3');
await page.waitForTimeout(1500); // the partner has chosen a card, too
await table.tap('还贡');
show('tribute cards change hands', await workOfFrames(deal, () => page.waitForTimeout(2500)));
const bare = await bareScene(await countSprites(deal));
show('a bare scene with as many sprites', await workOfFrames(bare, () => bare.page.waitForTimeout(5000)));
await bare.page.close();

await page.bringToFront();
await watchPlays(page);
await page.waitForTimeout(3500); // the next heartbeat makes the line known
await slowed(deal, 4);
for (let run = 0; run < runs; run++) {
  await world.goToMoment(practice, 'follow');
  await table.tap('提示');
  await table.tap('出牌');
  await page.waitForTimeout(600);
}
await slowed(deal, 1);
const { sent, drawn, frames } = await page.evaluate(() => (window as unknown as { times: Times }).times);
console.log(`from the tap to the play on the wire: ${median(sent).toFixed(1)} ms`);
console.log(`from the notice to the redrawn table: ${median(drawn).toFixed(1)} ms`);
console.log(`one frame in ten lasts longer than ${median(frames, 0.9).toFixed(1)} ms`);
await page.close();

const quick = await openApp('deals', { speed: 10 });
await openTable(quick.phone);
await quick.world.setMatch(practice, { per_round_count: 20 });
await quick.world.setGameServer({ speed: 10 });
await quick.world.setTable(practice, { seed: 1 });
await quick.world.startDeal(practice);
await quick.world.playFor(practice, 1);
const heaps: string[] = [];
for (let played = 1; played <= 10; played++) {
  while (((await quick.world.lookAtTable(practice))!.seed ?? 0) <= played + 1) await quick.page.waitForTimeout(200);
  await quick.page.evaluate(() => console.clear()); // it holds what was logged
  heaps.push((await heap(quick)).toFixed(1));
}
console.log(`heap after each of ten deals: ${heaps.join(', ')} MB`);
await browser.close();
process.exit();
