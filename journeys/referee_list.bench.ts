// The tables of a match with 300 of them, the processor slowed four times: the main thread's work when those in view arrive,
// as they do every five seconds, and that of the frames while the referee scrolls and they go on arriving.
import { carnival } from '../dev/backend/match/seeded_ids.ts';
import { median, uprightPhone, workAfter, workOfFrames } from './measuring.ts';

const opened = await uprightPhone('referee_list');
const { page, phone, world } = opened;
await world.goOn(carnival);
await phone.startAs('13800000008', world);
await phone.open('/live-tournament-details-page', { matchId: carnival });
await phone.tap('进入裁判管理');
await phone.tap(/^比赛管理/);
await page.getByText('1号桌', { exact: true }).waitFor();
await page.waitForTimeout(2000);

const arrivals = await workAfter('WebSocketReceive', opened, () => page.waitForTimeout(40_000));
const print = (what: string, work: number[]) =>
  console.log(
    `${what}: ${[0.5, 0.95, 0.99].map((part) => median(work, part).toFixed(1)).join(', ')} ms (half, 95 %, 99 % below)`,
  );
print('an answer arrives', arrivals);

const frames = await workOfFrames(opened, async () => {
  for (let swipe = 0; swipe < 30; swipe++) await phone.swipe([180, 640], [180, 240]);
});
print(`each of ${frames.length} frames while one scrolls`, frames);
process.exit();
