// The replay of a deal, the processor slowed four times: the main thread's work for a step and for a jump, beside a
// snapshot of the live table; and from the tap on a deal to its table in the preview, where the first card is played after
// a second and a half. Then the memory after twenty previews that were each continued on the full page.
import type { Container } from 'pixi.js';
import { seedWorld } from '../dev/backend/areas/index.ts';
import { playPast } from '../dev/backend/match/past.ts';
import { practice } from '../dev/backend/match/seeded_ids.ts';
import { TestPhone } from '../dev/backend/test_phone.ts';
import { browser, heap, median, openApp, slowed, uprightPhone, workAfter } from './measuring.ts';

/**
 * Exists in the browser's page, not in this process. It may only be read within a function that is
 * evaluated there.
 */
declare const __PIXI_STAGE__: Container | undefined;

const runs = 12;
const previews = 20;

const app = await openApp('replay');
const { phone, page, world } = app;
const show = (name: string, work: number[]) =>
  console.log(`${name}: ${median(work).toFixed(1)} ms, the longest ${Math.max(...work).toFixed(1)} ms`);

await phone.open('/game-view-gd', practice);
await page.locator('canvas').waitFor();
await world.startDeal(practice);
const snapshots: number[] = [];
for (let run = 0; run < runs; run++) {
  const work = await workAfter('WebSocketReceive', app, async () => {
    await world.goToMoment(practice, 'follow');
    await page.waitForTimeout(500);
  });
  // More than one message may arrive in the half second. The heaviest of them stands for the
  // snapshot, so that small ones don't lower the median.
  snapshots.push(Math.max(...work));
}
show('a snapshot of the live table', snapshots);
await page.reload();

/**
 * A second world within this process supplies the recorded deal. The page never asks for it: the
 * data is handed over with the route when the replay is opened.
 */
const past = seedWorld();
await playPast(past);
const player = new TestPhone(past, '13800000001');
const { id, start_time } = player.hall('getAllHandRecordsV2', {}).records.find(({ game_type }) => game_type === 8)!;
const key = { matchid: id!, starttime: start_time!, teamid: 1, uid: player.uid, uid_close: null };
const [data] = player.hall('getMatchHandRecordsV2', key).records[0].games!;
await phone.open('/game-view-gd-replay', { data, isShowRealName: false });
// A replay that plays by itself would mix its own work into that of the steps. The second after
// the pause lets what has begun come to its end.
await phone.tap('暂停');
await page.waitForTimeout(1000);

/** What a finger costs on any page doesn't count: the page itself presses the button, or sets the slider to a part. */
const pressed = (selector: string, parts: number[]) =>
  workAfter('pressed', app, async () => {
    for (const part of parts) {
      await page.evaluate(
        ([selector, part]) => {
          const control = document.querySelector<HTMLInputElement>(selector)!;
          // Bears the name that `workAfter` is told to look for, and is set just before the press,
          // so that finding the element isn't counted.
          performance.mark('pressed');
          if (control.type !== 'range') return control.click();
          // Calls the setter of the prototype, past one that a framework may have put on the
          // element itself. Otherwise such a framework could take the value for known and ignore
          // the event.
          const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!;
          set!.call(control, Number(control.max) * part);
          control.dispatchEvent(new Event('input', { bubbles: true }));
        },
        [selector, part] as const,
      );
      await page.waitForTimeout(500);
    }
  });
// Twelve presses of the button. The 1 is there only to give the loop something to go through, as a
// button leaves before the part is used.
show('a step', await pressed('[aria-label="下一步"]', Array(runs).fill(1)));
// Six pairs of 0.5 and 0.1, flattened to twelve jumps. Because the two alternate, each one really
// moves the slider: with a maximum of 40 it goes to 20, then to 4, and so on.
show(
  'a jump to the middle, and back',
  await pressed(
    '[type=range]',
    Array(runs / 2)
      .fill([0.5, 0.1])
      .flat(),
  ),
);
await page.close();

const upright = await uprightPhone('previews');
const list = upright.page;
list.setDefaultTimeout(60_000);
await upright.phone.startAs('13800000001', upright.world);
await upright.phone.open('/match-record-more-list-page', [8]);
await list.getByText('初冬双人组队赛').tap();
await list.getByText('南风知意').first().tap();
const replay = list.getByText('回放').first();
await replay.waitFor();
await list.waitForTimeout(2000);
// Must be in place before the first preview, or its context would go unnoticed. The weak
// references keep nothing alive by themselves. `held` leaves out contexts that were collected,
// where `deref` gives undefined, as well as those that were lost.
await list.evaluate(() => {
  const { getContext } = HTMLCanvasElement.prototype;
  const contexts: WeakRef<WebGL2RenderingContext>[] = [];
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, ...kind: unknown[]) {
    const context = getContext.apply(this, kind as never);
    if (context instanceof WebGL2RenderingContext) contexts.push(new WeakRef(context));
    return context;
  } as typeof getContext;
  Object.assign(window, { held: () => contexts.filter((one) => one.deref()?.isContextLost() === false).length });
});

const times: number[] = [];
const heaps: string[] = [];
for (let run = 1; run <= previews; run++) {
  await slowed(upright, 4);
  // Not awaited yet, because it has to listen before the tap comes. The clock starts with the
  // click in the capture phase, ahead of the handlers further down, and stops at the first look,
  // one per frame, that finds both a canvas and something on the stage.
  const stands = list.evaluate(async () => {
    const start = await new Promise<number>((resolve) =>
      addEventListener('click', () => resolve(performance.now()), { capture: true, once: true }),
    );
    while (!document.querySelector('canvas') || !__PIXI_STAGE__?.children?.length)
      await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await replay.tap();
  times.push(await stands);
  // Only the opening is measured on the slowed processor; the way through the full page and back
  // may run fast.
  await slowed(upright, 1);
  await upright.phone.tap('全屏');
  await upright.phone.button('下一步').waitFor();
  await list.waitForTimeout(500);
  await upright.phone.tap('返回');
  // An old canvas still in the document would satisfy the next run's search at once and make its
  // time far too short.
  await list.locator('canvas').waitFor({ state: 'detached' });
  await list.evaluate(() => console.clear()); // it holds what was logged
  // Taken after runs 5, 10, 15 and 20. Values that go on rising mean that previews leave something
  // behind.
  if (run % 5 === 0) heaps.push((await heap(upright)).toFixed(1));
}
const held = await list.evaluate(() => (window as unknown as { held: () => number }).held());
// The first opening is told apart from the median of the other nineteen, as it may include loading
// that later ones are spared.
console.log(
  `from the tap to the table in the preview: ${times[0].toFixed()} ms the first time, then ${median(times.slice(1)).toFixed()} ms`,
);
console.log(`heap after 5, 10, 15 and ${previews} of them: ${heaps.join(', ')} MB; graphics contexts held: ${held}`);
await browser.close();
process.exit();
