// From a code in the scan window to its text, with the processor slowed four times. Chromium films what stands here.
import { writeFileSync } from 'node:fs';
import encodeQR from 'qr';
import sharp from 'sharp';
import { film, median, openApp, slowed } from './measuring.ts';

const runs = 9;
const [width, height] = [1080, 1920];
/** As a seat device shows it, half as wide as the window, and in the middle of it. */
const code = encodeQR('u:10009,m:7001,d:5f0c1d9a4b7e2638,s:10001,t:7,etype:6,as long as that of a seat', 'svg', {
  ecc: 'quartile',
});

/** A hall in which nothing can be read; the upper left corner tells the measurement when the code is there. */
const hall = sharp({
  create: { width, height, channels: 3, background: '#6b5f52', noise: { type: 'gaussian', mean: 110, sigma: 25 } },
});
const desk = await hall.blur(8).jpeg({ quality: 60 }).toBuffer();
const size = 340;
const device = await sharp(desk)
  .composite([
    { input: { create: { width: 60, height: 60, channels: 3, background: '#fff' } }, left: 0, top: 0 },
    {
      input: await sharp(Buffer.from(code)).resize(size).png().toBuffer(),
      left: (width - size) / 2,
      top: 845 - size / 2,
    },
  ])
  .jpeg()
  .toBuffer();
writeFileSync(film, Buffer.concat([...Array(60).fill(desk), ...Array(120).fill(device)]));

const app = await openApp('scanner', { camera: '' });
const { page } = app;
await page.context().grantPermissions(['camera']);
await page.setViewportSize({ width: 360, height: 800 });
await slowed(app, 4);

const times: number[] = [];
for (let run = 0; run < runs; run++) {
  await page.getByRole('button', { name: '扫描二维码' }).tap();
  times.push(
    await page.evaluate(async () => {
      const until = async <T>(find: () => T | null | undefined | false) => {
        for (;;) {
          const found = find();
          if (found) return found;
          await new Promise(requestAnimationFrame);
        }
      };
      const video = await until(() => document.querySelector('video'));
      const context = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
      const start = await new Promise<number>((resolve) => {
        const look = () => {
          context.drawImage(video, 20, 20, 1, 1, 0, 0, 1, 1);
          if (context.getImageData(0, 0, 1, 1).data[0] > 240) resolve(performance.now());
          else video.requestVideoFrameCallback(look);
        };
        video.requestVideoFrameCallback(look);
      });
      // The page below can be touched again as soon as the text has been handed over.
      await until(() => !document.querySelector('[data-path="/main"]')?.hasAttribute('inert'));
      return performance.now() - start;
    }),
  );
  await page.waitForTimeout(3000);
}
console.log(
  `a code in the window is read after ${median(times).toFixed(0)} ms; the slowest ${Math.max(...times).toFixed(0)} ms`,
);
process.exit();
