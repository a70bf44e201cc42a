// Pages where people linger, for a minute each and all at once, every one on a phone of its own: the frames that the phone is
// woken for and those that the card table draws, the main thread's time, and what goes over the line.
import type { WebGLRenderer } from 'pixi.js';
import { seedWorld } from '../dev/backend/areas/index.ts';
import { playPast } from '../dev/backend/match/past.ts';
import { practice, realCards, tournament } from '../dev/backend/match/seeded_ids.ts';
import { TestPhone } from '../dev/backend/test_phone.ts';
import { browser, uprightPhone } from './measuring.ts';
import { TableView } from './table_view.ts';

/**
 * Exists only on the phone, and only where a renderer has been set up, hence the `typeof` check in
 * `measure`.
 */
declare const __PIXI_RENDERER__: WebGLRenderer | undefined;

type Opened = Awaited<ReturnType<typeof uprightPhone>> & { table: TableView };
type Counts = { woken: number; drawn: number };
/**
 * Lives on the phone too: `measure` puts it on `window`, and only functions that run in the page
 * may use it.
 */
declare const counts: Counts;

const minute = 60_000;

const matchPage = ({ phone }: Opened) => phone.open('/live-tournament-details-page', { matchId: tournament });

/** A deal that has been played, as a list of them hands it to the replay. */
async function playedDeal() {
  // This world is in the bench's own process, apart from those of the phones. It is played out
  // just to obtain a record.
  const past = seedWorld();
  await playPast(past);
  const player = new TestPhone(past, '13800000001');
  const { id, start_time } = player.hall('getAllHandRecordsV2', {}).records.find(({ game_type }) => game_type === 8)!;
  const key = { matchid: id!, starttime: start_time!, teamid: 1, uid: player.uid, uid_close: null };
  return player.hall('getMatchHandRecordsV2', key).records[0].games![0];
}

/**
 * Each entry takes a phone from the main page to the state in which it lingers, and resolves once
 * it is there. The names serve as choices for `PAGES` and as rows of the result.
 */
const pages: { [name: string]: (opened: Opened) => Promise<unknown> } = {
  'the main page': async () => {},
  'a match before its start': matchPage,
  async 'a match that is played'(opened) {
    await opened.world.goOn(tournament);
    await matchPage(opened);
  },
  async 'a table before its match'({ table }) {
    await table.open(tournament);
    await table.panel('fristGameStart').waitFor();
  },
  async 'a table between two rounds'({ table, world }) {
    await table.open(tournament);
    // The table is opened first, so that the player sits there when the round starts and sees its
    // result when the table ends.
    await world.goOn(tournament);
    await table.shows('第 一 轮');
    await world.endTable(tournament);
    await table.panel('gameRoundResult').waitFor();
  },
  'a free seat': ({ table }) => table.open(practice),
  async 'a seat device that waits'({ phone, world, page }) {
    await world.placeSeatDevice('phone-a', realCards);
    // The app starts anew, now with the seat device in place.
    await page.reload();
    await phone.shows('请扫码入座!');
  },
  async 'a seat device beside real cards'(opened) {
    await pages['a seat device that waits'](opened);
    await opened.world.takeSeat('phone-a', '13800000001');
    await opened.table.shows('比赛进行中');
  },
  async 'a stopped replay'({ phone }) {
    await phone.open('/game-view-gd-replay', { data: await playedDeal(), isShowRealName: false });
    await phone.tap('暂停');
  },
  async 'a paused deal'({ table, world }) {
    await table.open(practice);
    await world.goToMoment(practice, 'follow');
    await world.pauseMatch(practice, true);
    await table.panel('pasue').waitFor();
  },
  async 'a table in play'({ table, world }) {
    await table.open(practice);
    await world.startDeal(practice);
  },
};

/**
 * Opens the page and returns the measuring as a function, so that all pages can be brought up
 * first and then measured over the same minute.
 */
async function measure(name: string): Promise<() => Promise<object>> {
  // The position in `pages` gives every phone a name of its own, whichever pages are chosen. A
  // name that isn't there gets -1 and fails at the call of `pages[name]`.
  const opened = await uprightPhone(`page-${Object.keys(pages).indexOf(name)}`);
  const { page, phone, world, devtools } = opened;
  await page.addInitScript(() => {
    const counts: Counts = { woken: 0, drawn: 0 };
    Object.assign(window, { counts });
    const ask = window.requestAnimationFrame;
    window.requestAnimationFrame = (run) =>
      ask.call(window, (time) => {
        // Counts callbacks, not frames: two that run in one frame add two.
        counts.woken++;
        run(time);
      });
  });
  // Socket frames sent and HTTP requests both count as asked. Bytes include both directions of a
  // socket, but of HTTP only the data received.
  let asked = 0;
  let bytes = 0;
  page.on('websocket', (socket) => {
    socket.on('framesent', ({ payload }) => {
      asked++;
      bytes += Buffer.byteLength(payload);
    });
    socket.on('framereceived', ({ payload }) => {
      bytes += Buffer.byteLength(payload);
    });
  });
  // Without this the devtools session reports no network events.
  await devtools.send('Network.enable');
  devtools.on('Network.requestWillBeSent', () => asked++);
  devtools.on('Network.dataReceived', ({ dataLength }) => {
    bytes += dataLength;
  });
  await phone.startAs('13800000001', world);
  await page.locator('[data-path="/main"]').waitFor();
  await pages[name]({ ...opened, table: new TableView(phone) });

  // The total of seconds spent on tasks so far, so only a difference of two readings tells
  // anything: 12.5 and then 15.75 give "3.25 s".
  const worked = async () =>
    (await devtools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value;
  return async () => {
    await page.evaluate(() => {
      // Resets the same object in place. The wrapped `requestAnimationFrame` holds on to it and
      // would go on counting into the old one if it were replaced.
      Object.assign(counts, { woken: 0, drawn: 0 });
      if (typeof __PIXI_RENDERER__ === 'undefined') return;
      const { render } = __PIXI_RENDERER__;
      // Wrapped only now, since the renderer comes with the opened page. A plain `function` passes
      // on the renderer as `this`. Pages without one return above and keep `drawn` at 0.
      __PIXI_RENDERER__.render = function (this: WebGLRenderer, ...what: unknown[]) {
        counts.drawn++;
        return render.apply(this, what as never);
      } as typeof render;
    });
    // Drops what opening the page has cost.
    [asked, bytes] = [0, 0];
    const before = await worked();
    await page.waitForTimeout(minute);
    const work = `${((await worked()) - before).toFixed(2)} s`;
    return { ...(await page.evaluate(() => counts)), work, asked, KB: Math.round(bytes / 1024) };
  };
}

const wanted = process.env.PAGES?.split(',') ?? Object.keys(pages);
const measured: [string, () => Promise<object>][] = [];
// One after another, so that the phones don't start up all at once.
for (const name of wanted) measured.push([name, await measure(name)]);
await new Promise((resolve) => setTimeout(resolve, 10_000)); // what comes ahead of its need has come
/**
 * All minutes overlap: ten pages take about one minute here, not ten.
 */
const rows = await Promise.all(measured.map(async ([name, run]) => [name, await run()] as const));
console.table(Object.fromEntries(rows));
await browser.close();
process.exit();
