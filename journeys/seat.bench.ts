// From "确定入座" on the player's phone to the table on the seat's device, whose processor is slowed four times. The button
// itself waits 300 ms for a second tap.
import type { Container } from 'pixi.js';
import { Phone, realCards } from './fixtures.ts';
import { browser, median, openApp, slowed } from './measuring.ts';

declare const __PIXI_STAGE__: Container;

const runs = 5;

const { phone, page, world } = await openApp('seat');
await world.placeSeatDevice('phone-device', realCards);
const device = new Phone(await page.context().newPage(), 'seat', 'device');
await device.startAs('13800000005', world);
const devtools = await device.page.context().newCDPSession(device.page);
await page.setViewportSize({ width: 360, height: 800 });
const code = (await world.codes()).find(({ about }) => about.startsWith('seat'))!.text;

const times: number[] = [];
for (let run = 0; run < runs; run++) {
  // The first run measures the page as startAs left it; every later one reloads it, so that the
  // device asks for a player again.
  if (run) await device.page.reload();
  await device.page.getByText('请扫码入座!').waitFor();
  await device.page.waitForTimeout(3000); // its pictures are there
  await page.bringToFront();
  await phone.scan(code);
  await phone.button('确定入座').waitFor();
  // Not awaited yet, because the listener has to be in place before the tap. Capturing lets it
  // note the time before handlers further down do their work. Both pages use Date.now(), as
  // performance.now() counts from each page's own start.
  const tapped = page.evaluate(
    () =>
      new Promise<number>((resolve) =>
        addEventListener('click', () => resolve(Date.now()), { capture: true, once: true }),
      ),
  );
  await device.page.bringToFront();
  await slowed({ page: device.page, devtools }, 4);
  const shown = device.page.evaluate(async () => {
    // A hidden part hides its children too, so the search stops there.
    const shows = (part: Container): boolean =>
      part.visible && ((part as { text?: string }).text === '比赛进行中' || part.children.some(shows));
    while (document.querySelector('[data-panel="scanToSeatOverlay"]') || !shows(__PIXI_STAGE__))
      await new Promise(requestAnimationFrame);
    return Date.now();
  });
  await phone.tap('确定入座');
  times.push((await shown) - (await tapped));
  // The reload of the next run and its scan happen at full speed again.
  await slowed({ page: device.page, devtools }, 1);
}
console.log(`from the tap on the phone to the table on the device: ${median(times)} ms; ${times.join(', ')}`);
await browser.close();
process.exit();
