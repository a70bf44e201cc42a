// An hour of a referee's phone over 300 tables, in a few minutes: what it asks the hall for, what that weighs, and whether
// its memory stays as it is. The referee looks at the tables, at others every minute, and now and then at those that need
// somebody.
import { setTimeout as wait } from 'node:timers/promises';
import { carnival } from '../dev/backend/match/seeded_ids.ts';
import { heap, median, uprightPhone } from './measuring.ts';

const referee = '13800000008';

const opened = await uprightPhone('referee');
const { page, phone, world } = opened;
await page.routeWebSocket('**/clock', () => {}); // the phone's clock is moved here
await page.clock.install();

let asked = 0;
let bytes = 0;
const unanswered = new Set<string>();
page.on('websocket', (socket) => {
  socket.on('framesent', ({ payload }) => {
    asked++;
    bytes += Buffer.byteLength(payload);
    unanswered.add(JSON.parse(String(payload)).id);
  });
  socket.on('framereceived', ({ payload }) => {
    bytes += Buffer.byteLength(payload);
    unanswered.delete(JSON.parse(String(payload)).id);
  });
});

/** The phone and the world live on for so many seconds. However busy this machine is, every answer comes in time. */
async function pass(seconds: number): Promise<void> {
  for (let second = 0; second < seconds; second++) {
    await page.clock.runFor(1000);
    await world.moveClock(1000);
    while (unanswered.size) await wait(5);
  }
}

await world.setMatch(carnival, { per_round_count: 99 });
await world.goOn(carnival);
await phone.startAs(referee, world);
await pass(10);
await phone.open('/live-tournament-details-page', { matchId: carnival });
await pass(5);
await phone.open('/judge-management-page', carnival);
await pass(5);

const before = bytes;
await phone.open('/judge-match-management-page', carnival);
const settle = page.getByRole('button', { name: '结算' });
while (!(await settle.count())) await pass(1);
console.log(`the list of all tables: ${((bytes - before) / 1024).toFixed()} KB`);

const list = phone.at('/judge-match-management-page').locator('[class*=scroller]').last();
const requests: number[] = [];
const weights: number[] = [];
const heaps = [await heap(opened)];
for (let minute = 1; minute <= 60; minute++) {
  [asked, bytes] = [0, 0];
  await list.evaluate((element, part) => element.scrollTo(0, element.scrollHeight * part), (minute * 0.37) % 1);
  await pass(60);
  requests.push(asked);
  weights.push(bytes / 1024);
  if (minute % 10) continue;
  await phone.open('/judge-abnormal-event-page', carnival);
  await pass(20);
  await phone.tell('back');
  await pass(5);
  heaps.push(await heap(opened));
}
const most = (values: number[]) => Math.max(...values).toFixed();
console.log(`a minute over the tables: ${median(requests)} requests, at most ${most(requests)}`);
console.log(`they and their answers weigh ${median(weights).toFixed()} KB, at most ${most(weights)} KB`);
console.log(`memory, every ten minutes: ${heaps.map((value) => value.toFixed(1)).join(', ')} MB`);
process.exit();
