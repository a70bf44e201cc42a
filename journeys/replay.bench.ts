// The replay of a deal, the processor slowed four times: the main thread's work for a step and for a jump, beside a
// snapshot of the live table.
import { seedWorld } from '../dev/backend/areas/index.ts';
import { playPast } from '../dev/backend/match/past.ts';
import { TestPhone } from '../dev/backend/test_phone.ts';
import { browser, median, openApp, workAfter } from './measuring.ts';

const match = 6001;
const runs = 12;

const app = await openApp('replay');
const { phone, page, world } = app;
const show = (name: string, work: number[]) =>
  console.log(`${name}: ${median(work).toFixed(1)} ms, the longest ${Math.max(...work).toFixed(1)} ms`);

await phone.open('/game-view-gd', match);
await page.locator('canvas').waitFor();
await world.startDeal(match);
const snapshots: number[] = [];
for (let run = 0; run < runs; run++) {
  const work = await workAfter('WebSocketReceive', app, async () => {
    await world.goToMoment(match, 'follow');
    await page.waitForTimeout(500);
  });
  snapshots.push(Math.max(...work));
}
show('a snapshot of the live table', snapshots);
await page.reload();

const past = seedWorld();
await playPast(past);
const player = new TestPhone(past, '13800000001');
const { id, start_time } = player.hall('getAllHandRecordsV2', {}).records.find(({ game_type }) => game_type === 8)!;
const key = { matchid: id!, starttime: start_time!, teamid: 1, uid: player.uid, uid_close: null };
const [data] = player.hall('getMatchHandRecordsV2', key).records[0].games!;
await phone.open('/game-view-gd-replay', { data, isShowRealName: false });
await page.getByRole('button', { name: '暂停' }).tap();
await page.waitForTimeout(1000);

/** What a finger costs on any page doesn't count: the page itself presses the button, or sets the slider to a part. */
const pressed = (selector: string, parts: number[]) =>
  workAfter('pressed', app, async () => {
    for (const part of parts) {
      await page.evaluate(
        ([selector, part]) => {
          const control = document.querySelector<HTMLInputElement>(selector)!;
          performance.mark('pressed');
          if (control.type !== 'range') return control.click();
          const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
          set!.call(control, Number(control.max) * part);
          control.dispatchEvent(new Event('input', { bubbles: true }));
        },
        [selector, part] as const,
      );
      await page.waitForTimeout(500);
    }
  });
show('a step', await pressed('[aria-label="下一步"]', Array(runs).fill(1)));
show(
  'a jump to the middle, and back',
  await pressed(
    '[type=range]',
    Array(runs / 2)
      .fill([0.5, 0.1])
      .flat(),
  ),
);
await browser.close();
process.exit();
